#pragma once
#include <atomic>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/Clock.h"

namespace pino {

struct HttpFile {
    std::string field, name, contentType, data;
};

// A GET; a POST when it has a form or a file. The same record tells a service what was asked.
struct HttpRequest {
    // http or https. Values in it are escaped by EscapeUrl. Holds sessions: log it only by WithoutQuery.
    std::string url;
    std::vector<std::pair<std::string, std::string>> form = {};
    std::optional<HttpFile> file = {}; // sent as a multipart form
    std::size_t maxAnswerSize = 32 << 20;
    // Without encryption requests only reach this machine, also where a redirect leads. Except for what anybody may see, as
    // pictures: other people's addresses of them are what they are.
    bool isPublic = false;
    double longestSilence = 30; // seconds without a byte: then it ends with an error
    // For what must not happen twice: on a used connection that ends before the answer, requests are silently sent again.
    bool needsFreshConnection = false;

    bool IsPost() const { return !form.empty() || file; }
    // "/gateway_js.php"
    std::string Path() const;
    // Empty when there is no such value.
    std::string Query(std::string_view name) const;
    std::string Form(std::string_view name) const;
};

struct HttpResponse {
    // From a handler: the answer is being worked on, and the same request is to be handled again in a moment.
    static constexpr int ASK_AGAIN = 102;

    int status = 0; // 0 when no answer came
    std::string body = {};
    // Why no whole answer came: "Cannot connect to destination host", "Request aborted" and others. Empty for
    // every answer, whatever its status.
    std::string error = {};
    std::string contentType = {}; // of what a service answers to browsers
    bool isLasting = false;       // they need not ask for it again

    bool IsOk() const { return error.empty() && status >= 200 && status < 300; }
};

// A request on its way. Nobody needs to keep it.
class HttpTransfer : public std::enable_shared_from_this<HttpTransfer> {
public:
    using Callback = std::function<void(const HttpResponse&)>;

    HttpTransfer(HttpRequest aRequest, Callback anOnDone)
        : request(std::move(aRequest)), onDone(std::move(anOnDone)) {}

    // How much of the answer is here, 0 to 1; 1 when its length is unknown.
    float Progress() const { return progress; }
    // Ends with the error "Request aborted", unless it has ended already. A time-out is a caller that aborts.
    void Abort();
    bool IsDone() const { return isDone; }
    const HttpResponse& Response() const { return response; }

    // --- For the clients

    const HttpRequest request;
    std::atomic<float> progress = 0;
    std::atomic<bool> isAborted = false;
    std::function<void()> onAbort;
    // Main thread.
    void Finish(HttpResponse anAnswer);

private:
    Callback onDone;
    HttpResponse response;
    bool isDone = false;
};

class IHttpClient {
public:
    virtual ~IHttpClient() = default;
    // Calls `onDone` exactly once, on the main thread and never before Send has returned. Requests run side
    // by side and end in any order.
    virtual std::shared_ptr<HttpTransfer> Send(HttpRequest request, HttpTransfer::Callback onDone = {}) = 0;
};

// The logic of a web service. None: no answer, the client waits until it gives up.
using HttpHandler = std::function<std::optional<HttpResponse>(const HttpRequest&)>;

// Answers requests by a handler in the same process, whatever host they name. They wait for Step; without a clock for ever,
// if there is no answer.
class InProcessHttpClient : public IHttpClient {
public:
    explicit InProcessHttpClient(HttpHandler aHandler, const Clock* aClock = nullptr) : handler(std::move(aHandler)), clock(aClock) {}
    std::shared_ptr<HttpTransfer> Send(HttpRequest request, HttpTransfer::Callback onDone = {}) override;
    void Step();

    // While false, requests fail as without a network.
    bool isReachable = true;

private:
    struct Pending {
        std::shared_ptr<HttpTransfer> transfer;
        double end; // of its patience
        bool isHandled = false;
    };
    double Now() const { return clock ? clock->FrameTime() : 0; }
    HttpHandler handler;
    const Clock* clock;
    std::vector<Pending> pending;
};

namespace http_errors {
constexpr const char* CANNOT_CONNECT = "Cannot connect to destination host";
constexpr const char* CANNOT_RESOLVE = "Cannot resolve destination host";
constexpr const char* ABORTED = "Request aborted";
constexpr const char* BAD_ADDRESS = "Neither http nor https";
constexpr const char* NOT_ENCRYPTED = "Not encrypted";
constexpr const char* TOO_LARGE = "Answer too large";
} // namespace http_errors

bool IsWebAddress(std::string_view url);
// "localhost", or a number that means it.
bool IsThisMachine(std::string_view host);
bool LeadsHere(std::string_view url); // to a service on this machine
// Encrypted, or on this machine.
bool IsSafeAddress(std::string_view url);
// For logs: without what follows "?" or "#", and without a user name.
std::string WithoutQuery(std::string_view url);
// "a=1&b=x%20y", as in the query of an address and in the body of a form.
std::string WriteForm(const std::vector<std::pair<std::string, std::string>>& fields);
std::vector<std::pair<std::string, std::string>> ReadForm(std::string_view text);
// Fills form and file from the body of a request. Throws std::invalid_argument.
void ReadBody(std::string_view body, std::string_view contentType, HttpRequest& request);

} // namespace pino
