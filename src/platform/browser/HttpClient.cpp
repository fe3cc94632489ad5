/*
 * Sends HTTP requests through the page and brings their answers back to the main queue. Worker
 * files each transfer under a new number, which the page repeats when it reports progress or an
 * answer. End takes the entry out and passes the result to Finish, which posts it, so callbacks
 * run later from the queue. Refused addresses and aborted requests take the same way.
 */
#include "net/HttpClient.h"

#include "base/MainQueue.h"
#include "platform/browser/Bridge.h"

namespace pino {

namespace {

struct Request {
    std::shared_ptr<HttpTransfer> transfer;
    std::function<void(HttpResponse)> finish;
};
std::map<int, Request> requests; // on their way, by the number that the page knows them by
int lastRequest = 0;

void End(int id, HttpResponse answer) {
    // Extracting first makes sure that a request finishes once: an answer that comes after an
    // abort finds no entry and is dropped.
    if (const auto ended = requests.extract(id)) ended.mapped().finish(std::move(answer));
}

void Start(const HttpRequest& request, int id) {
    page_request_begin(id, request.file.has_value());
    for (const auto& [name, value] : request.form) page_request_field(id, name.c_str(), value.c_str());
    if (const auto& file = request.file)
        page_request_file(id, file->field.c_str(), file->name.c_str(), file->contentType.c_str(), file->data.data(),
                          file->data.size());
    page_request_send(id, request.url.c_str(), request.IsPost(), double(request.maxAnswerSize), request.longestSilence);
}

} // namespace

CALLED_BY_PAGE void page_on_progress(int id, float progress) {
    if (const auto found = requests.find(id); found != requests.end()) found->second.transfer->progress = progress;
}

CALLED_BY_PAGE void page_on_answer(int id, int status, bool isTooLarge, const char* data, std::size_t size) {
    // The size is checked before the status, so an oversized answer is an error even with status
    // 200. A 404 is no error here: it arrives with its status and body.
    if (isTooLarge)
        End(id, {.error = http_errors::TOO_LARGE});
    else if (status == 0)
        End(id, {.error = http_errors::CANNOT_CONNECT});
    else
        End(id, {.status = status, .body = std::string(data, size)});
}

class HttpClient::Worker : public std::enable_shared_from_this<Worker> {
public:
    explicit Worker(MainQueue& aQueue) : queue(aQueue) {}

    void Add(const std::shared_ptr<HttpTransfer>& transfer) {
        const int id = ++lastRequest;
        // Filed before the address checks, because End reports a refusal only for a number it
        // finds. The weak pointer keeps a waiting request from holding the worker alive.
        requests[id] = {transfer, [weak = weak_from_this(), transfer](HttpResponse answer) {
                            if (const auto worker = weak.lock()) worker->Finish(transfer, std::move(answer));
                        }};
        const HttpRequest& request = transfer->request;
        if (!IsWebAddress(request.url)) return End(id, {.error = http_errors::BAD_ADDRESS});
        if (!request.isPublic && !IsSafeAddress(request.url)) return End(id, {.error = http_errors::NOT_ENCRYPTED});
        // Set only once the address has passed, so a refused request never reaches the page. It
        // captures the number alone; capturing the transfer would make it own itself.
        transfer->onAbort = [id] {
            page_request_abort(id);
            End(id, {.error = http_errors::ABORTED});
        };
        Start(request, id);
    }

private:
    // Answers come when the main queue runs, never from inside Send.
    void Finish(const std::shared_ptr<HttpTransfer>& transfer, HttpResponse response) {
        queue.Post([weak = weak_from_this(), transfer, answer = std::move(response)]() mutable {
            // Once the client is gone, answers still in the queue are dropped without calling
            // back.
            if (!weak.expired()) transfer->Finish(std::move(answer));
        });
    }

    MainQueue& queue;
};

HttpClient::HttpClient(MainQueue& aQueue) : worker(std::make_shared<Worker>(aQueue)) {}
HttpClient::~HttpClient() = default;

std::shared_ptr<HttpTransfer> HttpClient::Send(HttpRequest request, HttpTransfer::Callback onDone) {
    auto transfer = std::make_shared<HttpTransfer>(std::move(request), std::move(onDone));
    worker->Add(transfer);
    return transfer;
}

} // namespace pino
