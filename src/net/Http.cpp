/*
 * Holds the parts of HTTP that need no socket: reading and writing addresses and forms, the end of
 * a transfer, and a client that is answered by a function. InProcessHttpClient::Send only queues a
 * transfer; Step later asks the handler and hands the outcome to HttpTransfer::Finish, which
 * stores it and calls back once. ReadForm serves queries as well as plain bodies, while ReadBody
 * also takes multipart forms apart.
 */
#include "net/Http.h"

#include <algorithm>
#include <stdexcept>

#include "base/Encoding.h"
#include "base/Log.h"

namespace pino {

namespace {

std::string ValueOf(const std::vector<std::pair<std::string, std::string>>& fields, std::string_view name) {
    // The first of several equal names wins; a missing one reads like an empty value.
    const auto found = std::ranges::find(fields, name, &std::pair<std::string, std::string>::first);
    return found == fields.end() ? "" : found->second;
}

// Where the path begins: behind the host, if there is one.
std::string_view PathOn(std::string_view url) {
    if (const auto scheme = url.find("://"); scheme != url.npos && scheme < url.find_first_of("/?#")) {
        url.remove_prefix(scheme + 3);
        url.remove_prefix(std::min(url.find_first_of("/?#"), url.size()));
    }
    return url;
}

// The value of name="value" in the headers of a part.
std::string Attribute(std::string_view headers, std::string_view name) {
    // The leading "; " keeps "name" from being found inside "filename".
    const std::string start = "; " + std::string(name) + "=\"";
    const auto begin = headers.find(start);
    if (begin == headers.npos) return "";
    headers.remove_prefix(begin + start.size());
    return std::string(headers.substr(0, headers.find('"')));
}

std::string_view Header(std::string_view headers, std::string_view name) {
    const auto begin = headers.find(name);
    if (begin == headers.npos) return "";
    headers.remove_prefix(begin + name.size());
    return headers.substr(0, headers.find("\r\n"));
}

} // namespace

// --- HttpRequest

std::string HttpRequest::Path() const {
    const std::string_view path = PathOn(url);
    // Cut first, then unescaped: an escaped question mark stays part of the path.
    const std::string plain = UnescapeUrl(path.substr(0, path.find_first_of("?#")));
    return plain.empty() ? "/" : plain;
}

std::string HttpRequest::Query(std::string_view name) const {
    std::string_view query = PathOn(url);
    query = query.substr(0, query.find('#'));
    const auto begin = query.find('?');
    return begin == query.npos ? "" : ValueOf(ReadForm(query.substr(begin + 1)), name);
}

std::string HttpRequest::Form(std::string_view name) const {
    return ValueOf(form, name);
}

// --- HttpTransfer

void HttpTransfer::Abort() {
    if (!isAborted.exchange(true) && onAbort) onAbort();
}

void HttpTransfer::Finish(HttpResponse anAnswer) {
    if (isDone) return;
    isDone = true;
    response = std::move(anAnswer);
    if (response.error.empty()) progress = 1;
    onAbort = nullptr;
    // Taken out of the member, so that the callback and what it holds are released after the call.
    // It may already read Response.
    if (const Callback callback = std::exchange(onDone, nullptr)) {
        Guarded("HTTP answer", [&] { callback(response); });
    }
}

// --- InProcessHttpClient

std::shared_ptr<HttpTransfer> InProcessHttpClient::Send(HttpRequest request, HttpTransfer::Callback onDone) {
    auto transfer = std::make_shared<HttpTransfer>(std::move(request), std::move(onDone));
    // Without a clock Now is 0, so a positive patience never runs out.
    pending.push_back({transfer, Now() + transfer->request.longestSilence});
    return transfer;
}

void InProcessHttpClient::Step() {
    // Takes the whole list away first: what callbacks send meanwhile lands in a new one and waits
    // for the next Step.
    for (Pending& item : std::exchange(pending, {})) {
        HttpTransfer& transfer = *item.transfer;
        const auto fail = [&](const char* error) { transfer.Finish({.error = error}); };
        // For requests of this client Abort only sets the flag; the callback hears of it at the
        // next Step, with the same error as for a time-out.
        if (transfer.isAborted || Now() >= item.end) {
            fail(http_errors::ABORTED);
        } else if (!IsWebAddress(transfer.request.url)) {
            fail(http_errors::BAD_ADDRESS);
        } else if (!isReachable) {
            fail(http_errors::CANNOT_CONNECT);
        } else {
            std::optional<HttpResponse> answer;
            // Handled requests without an answer skip the handler and only wait for their end. A
            // handler that fails gives status 500.
            if (!item.isHandled && !Guarded("HTTP request", [&] { answer = handler(transfer.request); })) {
                answer = HttpResponse{.status = 500};
            }
            const bool isLater = answer && answer->status == HttpResponse::ASK_AGAIN;
            // ASK_AGAIN clears the mark, so the handler is asked once more at the next Step.
            item.isHandled = !isLater;
            if (!answer || isLater)
                pending.push_back(std::move(item));
            else if (answer->body.size() > transfer.request.maxAnswerSize)
                fail(http_errors::TOO_LARGE);
            else
                transfer.Finish(std::move(*answer));
        }
    }
}

// --- Addresses and forms

bool IsWebAddress(std::string_view url) {
    const auto startsWith = [&](std::string_view scheme) {
        return url.size() > scheme.size() &&
               std::equal(scheme.begin(), scheme.end(), url.begin(),
                          [](char a, char b) { return a == (b >= 'A' && b <= 'Z' ? b - 'A' + 'a' : b); });
    };
    return startsWith("http://") || startsWith("https://");
}

bool IsThisMachine(std::string_view host) {
    return host == "localhost" || host == "::1" || host == "[::1]" ||
           (host.starts_with("127.") && host.find_first_not_of("0123456789.") == host.npos);
}

bool LeadsHere(std::string_view url) {
    if (!IsWebAddress(url)) return false;
    const std::size_t start = url.find("://") + 3;
    std::string_view host = url.substr(start, url.find_first_of("/?#", start) - start);
    host.remove_prefix(host.rfind('@') + 1); // 0 without a user name
    // The colon of the port is searched behind a closing bracket: "[::1]:80" gives "[::1]".
    // Without a bracket npos + 1 is 0, and the search starts at the front.
    return IsThisMachine(host.substr(0, host.find(':', host.find(']') + 1)));
}

bool IsSafeAddress(std::string_view url) {
    // In "http:" index 4 is the colon, in "https:" the s. IsWebAddress goes first, as it makes
    // sure that the index exists.
    const bool isEncrypted = IsWebAddress(url) && url[4] != ':';
    return isEncrypted || LeadsHere(url);
}

std::string WithoutQuery(std::string_view url) {
    url = url.substr(0, url.find_first_of("?#"));
    const auto scheme = url.find("://");
    if (scheme == url.npos) return std::string(url);
    const auto host = scheme + 3;
    const auto user = url.substr(host, url.find('/', host) - host).rfind('@');
    if (user == url.npos) return std::string(url);
    return std::string(url.substr(0, host)) + std::string(url.substr(host + user + 1));
}

std::string WriteForm(const std::vector<std::pair<std::string, std::string>>& fields) {
    std::string text;
    for (const auto& [name, value] : fields) {
        if (!text.empty()) text += '&';
        text += EscapeUrl(name) + '=' + EscapeUrl(value);
    }
    return text;
}

std::vector<std::pair<std::string, std::string>> ReadForm(std::string_view text) {
    std::vector<std::pair<std::string, std::string>> fields;
    while (!text.empty()) {
        const std::string_view field = text.substr(0, text.find('&'));
        text.remove_prefix(std::min(field.size() + 1, text.size()));
        if (field.empty()) continue;
        // Only the first equals sign separates: "a=b=c" gives "b=c". A field without one is a name
        // with an empty value.
        const auto equals = std::min(field.find('='), field.size());
        fields.emplace_back(UnescapeUrl(field.substr(0, equals)),
                            UnescapeUrl(field.substr(std::min(equals + 1, field.size()))));
    }
    return fields;
}

// Multipart fields are added to the form that is there, a plain body replaces it. When it throws,
// parts read before stay in the request.
void ReadBody(std::string_view body, std::string_view contentType, HttpRequest& request) {
    static constexpr std::string_view boundaryName = "boundary=";
    const auto boundaryStart = contentType.find(boundaryName);
    if (!contentType.starts_with("multipart/form-data") || boundaryStart == contentType.npos) {
        request.form = ReadForm(body);
        return;
    }
    // Each part: two dashes, the boundary, headers, an empty line, the content. Two dashes follow the last boundary.
    const std::string boundary =
        "\r\n--" + std::string(contentType.substr(boundaryStart + boundaryName.size()));
    // The first boundary has no line break before it, so two characters fewer are skipped. With
    // "boundary=x" that is "--x", 3 of 5.
    body.remove_prefix(std::min(boundary.size() - 2, body.size()));
    while (body.starts_with("\r\n")) {
        const auto headersEnd = body.find("\r\n\r\n");
        const auto end = body.find(boundary, headersEnd);
        if (headersEnd == body.npos || end == body.npos)
            throw std::invalid_argument("multipart form cut short");
        const std::string_view headers = body.substr(0, headersEnd);
        const std::string_view content = body.substr(headersEnd + 4, end - headersEnd - 4);
        const std::string name = Attribute(headers, "name"), fileName = Attribute(headers, "filename");
        if (fileName.empty())
            request.form.emplace_back(name, content);
        else
            request.file = {name, fileName, std::string(Header(headers, "Content-Type: ")),
                            std::string(content)};
        body.remove_prefix(end + boundary.size());
    }
}

} // namespace pino
