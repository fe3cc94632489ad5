/*
 * Turns password proofs into PBKDF2 hashes, either at once or on one worker thread. With the
 * worker, nobody waits for a result: Find queues the task and throws NotReady, and the same
 * question asked again later collects the hash. The mutex guards the tasks, the queue and the end
 * flag; the hashing itself runs without it.
 */
#include "practice/login/Hasher.h"

#include <array>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <openssl/evp.h>
#include <stdexcept>
#include <thread>

#include "base/Crypto.h"
#include "base/Encoding.h"
#include "base/Log.h"

namespace pino::practice {

namespace {

// Another number of rounds gives other hashes, so those already stored would no longer match.
constexpr int passwordRounds = 20000, randomRounds = 1;
// More than this waiting: somebody tries passwords.
constexpr std::size_t mostWaiting = 1000;
using Time = std::chrono::steady_clock;
constexpr std::chrono::minutes keptFor{1}; // for clients that went away meanwhile

std::string Hash(std::string_view proof, std::string_view salt, int rounds) {
    std::array<unsigned char, 32> hash;
    if (PKCS5_PBKDF2_HMAC(proof.data(), int(proof.size()),
                          reinterpret_cast<const unsigned char*>(salt.data()), int(salt.size()), rounds,
                          EVP_sha256(), int(hash.size()), hash.data()) != 1) {
        throw std::runtime_error("this system cannot hash passwords");
    }
    return ToHex({reinterpret_cast<const char*>(hash.data()), hash.size()});
}

} // namespace

// An empty hash marks a task that is waiting or in work, a filled one a task that is finished.
struct Hasher::Worker {
    struct Task {
        std::string proof, salt, hash = {};
        Time::time_point added = Time::now();
    };

    std::mutex mutex;
    std::condition_variable wake;
    std::map<std::string, Task> tasks;
    std::deque<std::string> waiting; // keys of tasks
    bool isOver = false;
    // Declared last: the thread starts at once and uses the members above, which must exist by
    // then.
    std::thread thread{[this] { Run(); }};

    // The hash in work is still finished, tasks in the queue are dropped.
    ~Worker() {
        {
            const std::lock_guard lock(mutex);
            isOver = true;
        }
        wake.notify_one();
        thread.join();
    }

    void Run() {
        std::unique_lock lock(mutex);
        while (true) {
            wake.wait(lock, [&] { return isOver || !waiting.empty(); });
            if (isOver) return;
            const std::string key = std::move(waiting.front());
            waiting.pop_front();
            // A copy, so that hashing needs no lock and Find can go on meanwhile.
            const Task task = tasks.at(key);
            lock.unlock();
            // Not empty, so a failed task counts as finished too and the client is not kept
            // asking.
            std::string hash = "none"; // fits no password
            Guarded("hashing a password", [&] { hash = Hash(task.proof, task.salt, passwordRounds); });
            lock.lock();
            // The entry is still there, since Find removes only tasks that have a hash.
            tasks.at(key).hash = std::move(hash);
        }
    }

    std::string Find(std::string_view proof, std::string_view salt) {
        // The line break keeps salt and proof apart: "ab" with "c" and "a" with "bc" would
        // otherwise share a key.
        const std::string key = Sha256(std::string(salt) + '\n' + std::string(proof));
        const std::lock_guard lock(mutex);
        std::erase_if(tasks, [&](const auto& entry) {
            return !entry.second.hash.empty() && Time::now() - entry.second.added > keptFor && entry.first != key;
        });
        const auto found = tasks.find(key);
        if (found == tasks.end()) {
            if (waiting.size() >= mostWaiting) throw std::runtime_error("too many passwords at once");
            tasks.emplace(key, Task{std::string(proof), std::string(salt)});
            waiting.push_back(key);
            wake.notify_one();
            throw NotReady();
        }
        if (found->second.hash.empty()) throw NotReady();
        // Handed out once: the same question after this is hashed anew.
        return tasks.extract(found).mapped().hash;
    }
};

Hasher::Hasher(bool isAside) : worker(isAside ? std::make_unique<Worker>() : nullptr) {}
Hasher::~Hasher() = default;

std::string Hasher::HashPassword(std::string_view proof, std::string_view salt) {
    return worker ? worker->Find(proof, salt) : Hash(proof, salt, passwordRounds);
}

std::string Hasher::HashRandom(std::string_view proof, std::string_view salt) {
    return Hash(proof, salt, randomRounds);
}

} // namespace pino::practice
