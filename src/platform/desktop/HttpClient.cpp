/*
 * Runs HTTP requests through curl's multi interface on a thread of its own and hands the answers
 * back through the MainQueue. Send puts a transfer into a list guarded by a mutex and wakes the
 * thread, which makes a Job of it, drives it and posts its result. Jobs and their curl handles
 * belong to that thread while it runs. Whether a transfer ends with an answer, an error or an
 * abort, it goes the same way through the worker's Finish.
 */
#include "net/HttpClient.h"

#include <curl/curl.h>
#include <mutex>
#include <stdexcept>
#include <thread>

#include "base/MainQueue.h"

namespace pino {

namespace {

template <class T, auto release>
using Handle = std::unique_ptr<T, decltype([](T* handle) { release(handle); })>;

// One request inside curl. Never moves: curl holds pointers into it.
struct Job {
    std::shared_ptr<HttpTransfer> transfer;
    // curl reads form in place while it sends, so the text must stay unchanged as long as the
    // request runs. body gathers the answer.
    std::string form, body;
    // Set by the callbacks before they make curl stop. Result looks at them first, for curl's own
    // code would tell only that a callback gave up.
    bool isTooLarge = false, isRefused = false;
    Handle<curl_slist, curl_slist_free_all> headers;
    Handle<curl_mime, curl_mime_free> mime;
    Handle<CURL, curl_easy_cleanup> easy; // the last member: goes first

    explicit Job(std::shared_ptr<HttpTransfer> aTransfer);
    HttpResponse Result(CURLcode code);

private:
    void SetBody(const HttpRequest& request);
    static std::size_t OnData(char* data, std::size_t, std::size_t size, Job* job);
    static int OnConnected(void* job, char* peer, char* self, int peerPort, int ownPort);
    static int OnProgress(Job* job, curl_off_t total, curl_off_t received, curl_off_t, curl_off_t);
};

Job::Job(std::shared_ptr<HttpTransfer> aTransfer) : transfer(std::move(aTransfer)), easy(curl_easy_init()) {
    // StartAdded catches this and makes it the transfer's answer.
    if (!easy) throw std::runtime_error("no more requests possible");
    const HttpRequest& request = transfer->request;
    CURL* const curl = easy.get();
    curl_easy_setopt(curl, CURLOPT_URL, request.url.c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    // A redirect may not lead to other protocols either, such as local files.
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(curl, CURLOPT_ACCEPT_ENCODING, "");
    // Keeps curl from using signals for its timeouts, which do not go well with threads.
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, &Job::OnData);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, &Job::OnProgress);
    curl_easy_setopt(curl, CURLOPT_XFERINFODATA, this);
    // curl calls OnProgress only with this switched off.
    curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(curl, CURLOPT_LOW_SPEED_LIMIT, 1L);
    // Ends a request that moves less than one byte a second for longestSilence seconds. A long
    // transfer that keeps moving has no limit in time.
    curl_easy_setopt(curl, CURLOPT_LOW_SPEED_TIME, long(request.longestSilence));
    curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, std::min(long(request.longestSilence), 30L)); // however much is to be sent
    curl_easy_setopt(curl, CURLOPT_PRIVATE, this);
    curl_easy_setopt(curl, CURLOPT_PREREQFUNCTION, &Job::OnConnected);
    curl_easy_setopt(curl, CURLOPT_PREREQDATA, this);
    curl_easy_setopt(curl, CURLOPT_FRESH_CONNECT, long(request.needsFreshConnection));
    // Seconds unused. Another network or a sleeping computer ends connections without a word: a request there gets no answer.
    curl_easy_setopt(curl, CURLOPT_MAXAGE_CONN, 10L);
    if (LeadsHere(request.url)) curl_easy_setopt(curl, CURLOPT_PROXY, ""); // the system's may stand elsewhere
    if (request.IsPost()) SetBody(request);
}

void Job::SetBody(const HttpRequest& request) {
    CURL* const curl = easy.get();
    // Without it curl asks for leave before a large body, and waits a second for servers that do not answer that.
    headers.reset(curl_slist_append(nullptr, "Expect:"));
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers.get());
    // Fields alone go as one text. With a file the request has several parts: the fields first,
    // the file last.
    if (!request.file) {
        form = WriteForm(request.form);
        curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(form.size()));
        curl_easy_setopt(curl, CURLOPT_POSTFIELDS, form.c_str());
        return;
    }
    // curl copies what curl_mime_data gets, unlike the text of CURLOPT_POSTFIELDS above.
    mime.reset(curl_mime_init(curl));
    for (const auto& [name, value] : request.form) {
        curl_mimepart* part = curl_mime_addpart(mime.get());
        curl_mime_name(part, name.c_str());
        curl_mime_data(part, value.data(), value.size());
    }
    curl_mimepart* part = curl_mime_addpart(mime.get());
    curl_mime_name(part, request.file->field.c_str());
    curl_mime_filename(part, request.file->name.c_str());
    curl_mime_type(part, request.file->contentType.c_str());
    curl_mime_data(part, request.file->data.data(), request.file->data.size());
    curl_easy_setopt(curl, CURLOPT_MIMEPOST, mime.get());
}

// The unnamed argument is curl's item size, which is 1. Taking fewer bytes than offered makes curl
// end the transfer. With a limit of 1000 and 900 bytes received, a piece of 100 still fits, one of
// 101 does not.
std::size_t Job::OnData(char* data, std::size_t, std::size_t size, Job* job) {
    job->isTooLarge = job->body.size() + size > job->transfer->request.maxAnswerSize;
    if (job->isTooLarge) return 0;
    job->body.append(data, size);
    return size;
}

// Before anything is sent, also behind a redirect.
int Job::OnConnected(void* data, char* peer, char*, int, int) {
    Job& job = *static_cast<Job*>(data);
    const char* scheme = nullptr;
    curl_easy_getinfo(job.easy.get(), CURLINFO_SCHEME, &scheme);
    const bool isEncrypted = scheme && curl_strequal(scheme, "https");
    // Without encryption a request passes only if it is public or the peer is this machine. What
    // counts is the address curl has connected to, not the name in the URL.
    job.isRefused = !isEncrypted && !job.transfer->request.isPublic && !IsThisMachine(peer);
    return job.isRefused ? CURL_PREREQFUNC_ABORT : CURL_PREREQFUNC_OK;
}

// Called on the worker's thread. 50 of 200 bytes give 0.25; if the total is unknown, progress
// jumps to 1 with the first bytes. Returning 0 lets the transfer go on.
int Job::OnProgress(Job* job, curl_off_t total, curl_off_t received, curl_off_t, curl_off_t) {
    if (total > 0)
        job->transfer->progress = float(received) / float(total);
    else if (received > 0)
        job->transfer->progress = 1;
    return 0;
}

// An HTTP status such as 404 is an answer like 200; error is filled only when no complete answer
// came. The body is moved out, so call this once for a job.
HttpResponse Job::Result(CURLcode code) {
    if (isTooLarge) return {.error = http_errors::TOO_LARGE};
    if (isRefused) return {.error = http_errors::NOT_ENCRYPTED};
    switch (code) {
        case CURLE_OK:
            break;
        case CURLE_COULDNT_CONNECT:
            return {.error = http_errors::CANNOT_CONNECT};
        case CURLE_COULDNT_RESOLVE_HOST:
            return {.error = http_errors::CANNOT_RESOLVE};
        case CURLE_UNSUPPORTED_PROTOCOL:
            return {.error = http_errors::BAD_ADDRESS};
        default:
            return {.error = curl_easy_strerror(code)};
    }
    long status = 0;
    curl_easy_getinfo(easy.get(), CURLINFO_RESPONSE_CODE, &status);
    return {.status = int(status), .body = std::move(body)};
}

} // namespace

// The thread uses a plain this, which holds because the destructor joins it before the members go.
// Transfers and posted answers may outlive the client and therefore hold the worker weakly.
class HttpClient::Worker : public std::enable_shared_from_this<Worker> {
public:
    explicit Worker(MainQueue& aQueue) : queue(aQueue) {
        // Set up once for the whole program, by whichever worker comes first.
        static const CURLcode global = curl_global_init(CURL_GLOBAL_DEFAULT);
        multi.reset(curl_multi_init());
        if (global != CURLE_OK || !multi) throw std::runtime_error("no HTTP");
        thread = std::thread([this] { Run(); });
    }
    ~Worker() {
        // The flag comes before the wakeup, or the thread could wake, find nothing to stop for and
        // sleep on.
        isStopped = true;
        Wake();
        thread.join();
        // Handles have to leave multi before either is cleaned up.
        for (const auto& job : jobs) curl_multi_remove_handle(multi.get(), job->easy.get());
    }

    void Add(std::shared_ptr<HttpTransfer> transfer) {
        // Set before the thread can see the transfer. An abort just wakes the thread, which then
        // finds isAborted.
        transfer->onAbort = [weak = weak_from_this()] {
            if (const auto worker = weak.lock()) worker->Wake();
        };
        {
            const std::lock_guard lock(mutex);
            added.push_back(std::move(transfer));
        }
        Wake();
    }

private:
    // curl allows this call from other threads, also while the worker is polling.
    void Wake() { curl_multi_wakeup(multi.get()); }

    void Run() {
        constexpr int longest = 3'600'000; // milliseconds; curl itself knows when one of its requests needs attention
        while (!isStopped) Work(longest);
        // What the client has said last, such as a changed setting, still arrives, though nobody waits for the answer.
        using Clock = std::chrono::steady_clock;
        const auto end = Clock::now() + std::chrono::seconds(1);
        // At least one round runs, which takes up transfers added just before the stop. After that
        // it goes on only while a POST is open, for about a second at most.
        do Work(20);
        while (Clock::now() < end && std::ranges::any_of(jobs, [](const auto& job) { return job->transfer->request.IsPost(); }));
    }

    // One round, which sleeps at its end until a socket is ready, Wake is called or patience, in
    // milliseconds, is over. New transfers come before the aborted ones are sorted out, so that
    // one aborted while still in the list is answered as ABORTED and not sent.
    void Work(int patience) {
        StartAdded();
        std::erase_if(jobs, [&](const std::unique_ptr<Job>& job) {
            if (!job->transfer->isAborted) return false;
            curl_multi_remove_handle(multi.get(), job->easy.get());
            Finish(*job->transfer, {.error = http_errors::ABORTED});
            return true;
        });
        int running = 0, left = 0;
        curl_multi_perform(multi.get(), &running);
        while (const CURLMsg* message = curl_multi_info_read(multi.get(), &left)) {
            // End takes the handle out of multi, which makes message invalid. Its fields are read
            // before that, as arguments.
            if (message->msg == CURLMSG_DONE) End(message->easy_handle, message->data.result);
        }
        // A wakeup that came since the last poll makes this return at once, so a transfer added
        // during the round does not wait.
        curl_multi_poll(multi.get(), nullptr, 0, patience, nullptr);
    }

    void StartAdded() {
        std::vector<std::shared_ptr<HttpTransfer>> batch;
        {
            const std::lock_guard lock(mutex);
            // Swapped under the lock and set up outside it, so that Send does not wait for curl.
            batch.swap(added);
        }
        for (const auto& transfer : batch) {
            try {
                auto job = std::make_unique<Job>(transfer);
                curl_multi_add_handle(multi.get(), job->easy.get());
                jobs.push_back(std::move(job));
            } catch (const std::exception& error) {
                // One transfer that cannot start does not stop the rest of the batch.
                Finish(*transfer, {.error = error.what()});
            }
        }
    }

    void End(CURL* easy, CURLcode code) {
        const auto job = std::ranges::find(jobs, easy, [](const auto& item) { return item->easy.get(); });
        curl_multi_remove_handle(multi.get(), easy);
        // The answer is taken out of the job before the job is erased.
        Finish(*(*job)->transfer, (*job)->Result(code));
        jobs.erase(job);
    }

    void Finish(HttpTransfer& transfer, HttpResponse response) {
        // The callback runs where the queue is worked off, not on this thread. kept holds the
        // transfer until then. If the worker is gone by that time, the answer is dropped, as it is
        // for requests finished during the destructor.
        queue.Post([weak = weak_from_this(), kept = transfer.shared_from_this(),
                    answer = std::move(response)]() mutable {
            if (!weak.expired()) kept->Finish(std::move(answer));
        });
    }

    MainQueue& queue;
    Handle<CURLM, curl_multi_cleanup> multi;
    std::vector<std::unique_ptr<Job>> jobs; // of the thread
    // Guards added, the list both sides touch.
    std::mutex mutex;
    std::vector<std::shared_ptr<HttpTransfer>> added;
    std::atomic<bool> isStopped = false;
    std::thread thread;
};

HttpClient::HttpClient(MainQueue& aQueue) : worker(std::make_shared<Worker>(aQueue)) {}
HttpClient::~HttpClient() = default;

// Returns at once. The caller may use the transfer to abort; onDone comes later, through the
// queue.
std::shared_ptr<HttpTransfer> HttpClient::Send(HttpRequest request, HttpTransfer::Callback onDone) {
    auto transfer = std::make_shared<HttpTransfer>(std::move(request), std::move(onDone));
    worker->Add(transfer);
    return transfer;
}

} // namespace pino
