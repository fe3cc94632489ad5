/*
 * Keeps texts in memory and in one JSON file. The constructor loads the file; later changes go
 * into memory and into `unwritten`, and Write lays these over what the file holds by then.
 * `unwritten` is emptied only after a successful write or by Clear, so a failed change is tried
 * again with the next one.
 */
#include "connection/preferences/PreferenceStore.h"

#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <nlohmann/json.hpp>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include "base/AssetFiles.h"
#include "base/Json.h"
#include "base/Log.h"

namespace pino {

namespace {

// Written beside the old file and moved over it: a crash leaves one of both whole.
bool Replace(const std::filesystem::path& file, const std::string& text) {
    // In the same folder, so that rename stays within one file system and swaps the file in one
    // step.
    const std::filesystem::path next = file.string() + ".new" + std::to_string(getpid()); // another window may write, too
    const int out = open(next.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, S_IRUSR | S_IWUSR);
    if (out < 0) return false;
    // The mode given to open counts only for a new file; one left over from a crash would keep its
    // own.
    fchmod(out, S_IRUSR | S_IWUSR);
    // A short write counts as failed. fsync comes before the rename, or a power cut could leave
    // the new name on missing data.
    const bool isWritten = write(out, text.data(), text.size()) == ssize_t(text.size()) && fsync(out) == 0;
    close(out);
    if (isWritten && rename(next.c_str(), file.c_str()) == 0) return true;
    // unlink may change errno, which Write logs afterwards.
    const int reason = errno;
    unlink(next.c_str()); // no later window would write over it
    errno = reason;
    return false;
}

} // namespace

template <class Store>
FileStore<Store>::FileStore(std::filesystem::path aFile) : file(std::move(aFile)) {
    std::error_code none;
    if (!std::filesystem::exists(file, none)) return;
    if (auto stored = Read()) {
        this->values = std::move(*stored);
        return;
    }
    // Moved away, or the next Write would replace it.
    log::Error("{} is damaged: starting anew, it is kept as .damaged", file.filename().string());
    std::filesystem::rename(file, file.string() + ".damaged", none);
}

template <class Store>
auto FileStore<Store>::Read() const -> std::optional<Values> {
    const auto json = ParseJson(ReadFile(file).value_or(""));
    if (!json.is_object()) return {};
    Values stored;
    // Other values are skipped, and the next Write, which starts from here, drops them from the
    // file.
    for (const auto& [key, value] : json.items())
        if (value.is_string()) stored[key] = value;
    return stored;
}

template <class Store>
void FileStore<Store>::SetAll(const std::map<std::string, std::string>& entries) {
    for (const auto& [key, value] : entries) {
        if (this->Get(key) == value) continue;
        // Named with its class: the virtual Set would call SetAll again without end.
        MemoryStore<Store>::Set(key, value);
        unwritten[key] = value;
    }
    if (!unwritten.empty()) Write();
}

template <class Store>
void FileStore<Store>::Clear() {
    // The file must go before Write, which would otherwise merge the old entries back in.
    MemoryStore<Store>::Clear();
    unwritten.clear();
    std::error_code none;
    std::filesystem::remove(file, none);
    Write();
}

template <class Store>
void FileStore<Store>::Write() {
    std::error_code ignored;
    std::filesystem::create_directories(file.parent_path(), ignored);
    const int folder = open(file.parent_path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    // The lock is on the folder, because the file itself is replaced each time. It holds from
    // reading to renaming, until close.
    flock(folder, LOCK_EX); // another window may do the same at this instant
    // With a=1, b=2 in memory, b=3 written by another window and a=5 unwritten, the file gets a=5,
    // b=3; memory here keeps b=2.
    Values all = Read().value_or(this->values);
    for (const auto& [key, value] : unwritten) all[key] = value;
    // Invalid UTF-8 is replaced; by default dump would throw.
    const std::string text = nlohmann::json(all).dump(1, ' ', false, nlohmann::json::error_handler_t::replace);
    // The former state is kept, so a row of failures is logged once.
    const bool wasFailing = this->isFailing.exchange(!Replace(file, text));
    if (!this->isFailing) unwritten.clear();
    if (this->isFailing && !wasFailing)
        log::Error("cannot write {}: {}", file.filename().string(), std::strerror(errno));
    close(folder);
}

// The bodies are only in this file, so another kind of store needs its own line here.
template class FileStore<IPreferenceStore>;
template class FileStore<ISecretStore>;

} // namespace pino
