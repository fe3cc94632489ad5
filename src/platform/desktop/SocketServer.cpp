/*
 * Serves game clients over WebSocket and requests over HTTP, plain or encrypted, and can relay
 * connections with an artificial delay. Everything is asynchronous work on one io_context that
 * moves only during Run, so handlers run one after another and the sessions need no locks. A
 * listener accepts in a loop and starts a session for each connection. A session lives by the
 * shared_ptr that its pending operations hold: one that starts no further operation is destroyed,
 * and its connection closes.
 */
#include "net/SocketServer.h"

#include <boost/asio.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <deque>
#include <limits>
#include <random>
#include <zlib.h>

#include "base/Limits.h"
#include "base/Log.h"

namespace pino {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
namespace websocket = beast::websocket;
using asio::ip::tcp;
using boost::system::error_code;
using PlainStream = beast::tcp_stream;
using EncryptedStream = beast::ssl_stream<beast::tcp_stream>;

namespace {

// For a handshake or a request's header; slower steps get a multiple of it.
constexpr std::chrono::seconds patience{30};
// 256 KiB: the largest message of a game client, and the largest HTTP body unless a path allows
// more.
constexpr std::size_t maxRequestSize = 256 << 10;
// More than this waiting for one client: it does not read. And for all clients together.
constexpr std::size_t maxOutboxSize = 16 << 20, maxTotalOutboxSize = 256 << 20;
// Large requests of all clients together: nobody knows yet who sends them.
constexpr std::size_t maxTotalBodySize = 64 << 20;

// The first step of every connection.
template <class Stream, class Next>
void Secure(Stream& stream, Next next) {
    // A plain stream goes on at once, an encrypted one after its handshake. If that fails or takes
    // too long, next is not called, and the session it holds goes with it.
    if constexpr (std::same_as<Stream, EncryptedStream>) {
        beast::get_lowest_layer(stream).expires_after(patience);
        stream.async_handshake(asio::ssl::stream_base::server, [next](error_code error) {
            if (!error) next();
        });
    } else {
        next();
    }
}

// --- Game

template <class Stream>
class SocketSession : public GameSession, public std::enable_shared_from_this<SocketSession<Stream>> {
public:
    SocketSession(Stream&& aStream, IGameService& aService, WaitingLimit& total)
        : stream(std::move(aStream)), service(aService), waiting(maxOutboxSize, &total) {}

    // Apart from the constructor, because shared_from_this works only once a shared_ptr owns the
    // session.
    void Start() {
        Secure(stream.next_layer(), [self = this->shared_from_this()] { self->Accept(); });
    }

protected:
    void SendBytes(std::string message) override {
        if (isClosing) return;
        const bool isTooMuch = !waiting.Add(message.size());
        // The message that goes over a limit is not queued; the client is dropped instead.
        if (isTooMuch) return Cut();
        outbox.push_back(std::move(message));
        // A stream allows one write at a time. Only a message that finds the outbox empty starts
        // writing; the others are picked up when the one before is done.
        if (outbox.size() == 1) Write();
    }
    void CloseConnection() override {
        if (isClosing) return;
        isClosing = true;
        // Otherwise Write closes after the last queued message.
        if (outbox.empty()) CloseNow();
    }

private:
    void Accept() {
        // The WebSocket's own timeouts take over. The deadline set for the handshake would end the
        // connection in the middle of a game.
        beast::get_lowest_layer(stream).expires_never();
        // Asks silent clients for a sign of life, so that one whose network failed is noticed.
        stream.set_option(websocket::stream_base::timeout{patience, 2 * patience, true});
        stream.read_message_max(maxRequestSize);
        stream.binary(true);
        stream.async_accept([self = this->shared_from_this()](error_code error) {
            // Nothing was announced yet, so OnDisconnected is not called either.
            if (error) return;
            Guarded("game client connected", [&] { self->service.OnConnected(*self); });
            self->Read();
        });
    }

    // One read is pending from Accept until the first error, and that error leads to End. So the
    // service hears of the end once, whoever caused it.
    void Read() {
        stream.async_read(buffer, [self = this->shared_from_this()](error_code error, std::size_t) {
            if (error) return self->End();
            const auto bytes = self->buffer.data();
            // A flat_buffer holds the message in one piece, so no copy is needed. The view is
            // valid until the buffer is cleared below.
            const std::string_view message(static_cast<const char*>(bytes.data()), bytes.size());
            // While closing, messages are dropped but reading goes on, because End is reached only
            // from here.
            if (!self->isClosing && !HandOn(self->service, *self, message)) self->Cut();
            self->buffer.clear();
            self->Read();
        });
    }

    void Write() {
        // The operation reads straight from the outbox, so the message stays at the front until it
        // is sent.
        stream.async_write(asio::buffer(outbox.front()),
                           [self = this->shared_from_this()](error_code error, std::size_t size) {
                               if (error || self->isCut) return; // reading fails too and ends the session
                               self->outbox.pop_front();
                               // Not reached after a cut: Forget has given back the whole room by
                               // then, and this message would be subtracted twice.
                               self->waiting.Remove(size);
                               if (!self->outbox.empty())
                                   self->Write();
                               else if (self->isClosing)
                                   self->CloseNow();
                           });
    }

    void CloseNow() {
        // The empty handler still has a use: it keeps the session alive until the closing is done.
        stream.async_close(websocket::close_code::normal, [self = this->shared_from_this()](error_code) {});
    }
    // Ends the connection without a farewell. The pending read then fails and calls End.
    void Cut() {
        Forget();
        beast::get_lowest_layer(stream).close();
    }
    // What waited leaves its room to the others, who may all be told something before this session ends.
    void Forget() {
        // The second call does nothing, as when End follows Cut.
        if (std::exchange(isCut, true)) return;
        isClosing = true;
        waiting.RemoveAll();
        // Shortening a deque at its back leaves the front where it is, so a running write keeps
        // its bytes.
        if (!outbox.empty()) outbox.resize(1); // the first one may be on its way
    }
    void End() {
        // First, so that whatever the service sends to this session from OnDisconnected is
        // ignored.
        Forget();
        Guarded("game client disconnected", [&] { service.OnDisconnected(*this); });
    }

    websocket::stream<Stream> stream;
    IGameService& service;
    beast::flat_buffer buffer;
    std::deque<std::string> outbox;
    WaitingLimit waiting;
    // isClosing: nothing new is accepted for sending, but the queue may still empty itself. isCut:
    // the queue is given up as well. The second implies the first.
    bool isClosing = false, isCut = false;
};

// --- HTTP

struct WebService {
    HttpHandler answer;
    // May be empty; then maxRequestSize holds for every path.
    SocketServer::LargestBody largestBody;
    WaitingLimit& bodies;
    // Requests that IsFromOutside recognizes get a 403.
    bool isPrivate = false;
};

// Long text shrinks to a tenth. Pictures and the page's program are packed already.
bool IsWorthPacking(const HttpResponse& answer) {
    const std::string& type = answer.contentType; // without one it is JSON
    // A body of exactly 1000 bytes stays as it is. "image/svg+xml" is packed by its ending,
    // "image/png" is not.
    return answer.body.size() > 1000 && (type.empty() || type.starts_with("text/") || type.ends_with("json") || type.ends_with("xml"));
}

std::string Gzip(const std::string& text) {
    // Added to the window size, this makes zlib write the gzip format instead of its own.
    constexpr int gzipFormat = 16;
    z_stream stream{};
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, MAX_WBITS + gzipFormat, MAX_MEM_LEVEL, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::bad_alloc();
    // The most that packing can need; cut to the true size afterwards.
    std::string packed(deflateBound(&stream, text.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(text.data()));
    stream.avail_in = uInt(text.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = uInt(packed.size());
    deflate(&stream, Z_FINISH); // there is room for all of it
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

// A page of another site names itself, or uses a name of its own for this machine.
bool IsFromOutside(const http::request<http::string_body>& message) {
    const std::string host(message[http::field::host]), origin(message[http::field::origin]);
    return !IsThisMachine(host.substr(0, host.rfind(':'))) || (!origin.empty() && origin != "http://" + host);
}

template <class Stream>
class HttpSession : public std::enable_shared_from_this<HttpSession<Stream>> {
public:
    HttpSession(Stream&& aStream, const WebService& aService)
        : stream(std::move(aStream)), service(aService) {}

    void Start() {
        Secure(stream, [self = this->shared_from_this()] { self->Read(); });
    }

private:
    void Read() {
        // The parser and the claim on room belong to one request, so each request on a kept
        // connection gets new ones. The buffer stays: it may already hold the start of the next
        // request.
        large.reset();
        parser.emplace();
        parser->body_limit(std::numeric_limits<std::uint64_t>::max()); // until the header tells what it is about
        beast::get_lowest_layer(stream).expires_after(patience);
        http::async_read_header(stream, buffer, *parser,
                                [self = this->shared_from_this()](error_code error, std::size_t) {
                                    if (!error) self->ReadBody();
                                });
    }

    void ReadBody() {
        std::size_t most = maxRequestSize;
        // The path decides how much may come. If asking fails, no operation is started and the
        // connection ends without an answer.
        if (service.largestBody && !Guarded("HTTP header", [&] {
                most = service.largestBody({std::string(parser->get().target())});
            }))
            return;
        // Whoever sends more than usual says so first.
        const std::uint64_t length = parser->content_length().value_or(0);
        // If a path allows 8 MiB, a request that announces 1 MiB gets the limit of 8 MiB; one
        // without a length, such as a chunked one, gets 256 KiB.
        parser->body_limit(length ? most : std::min(most, maxRequestSize));
        // Answered with the body unread, which makes Answer end the connection.
        if (length > most) return Answer({.status = 413});
        // The announced size is claimed before a byte of the body is read. Bodies up to 256 KiB
        // are not counted.
        if (length > maxRequestSize && !large.emplace(most, &service.bodies).Add(length)) return Answer({.status = 503});
        beast::get_lowest_layer(stream).expires_after(4 * patience); // pictures take their time on slow lines
        http::async_read(stream, buffer, *parser,
                         [self = this->shared_from_this()](error_code error, std::size_t) {
                             if (!error) self->Handle();
                         });
    }

    // May run many times for one request, since AskAgain comes back here. So the message is only
    // read and nothing is moved out of the parser.
    void Handle() {
        const auto& message = parser->get();
        std::optional<HttpResponse> answer;
        if (message.method() != http::verb::get && message.method() != http::verb::post) {
            answer = HttpResponse{.status = 405};
        } else if (service.isPrivate && IsFromOutside(message)) {
            answer = HttpResponse{.status = 403};
        } else if (!Guarded("HTTP request", [&] {
                       HttpRequest request{std::string(message.target())};
                       // Qualified, because the member ReadBody hides the free function.
                       pino::ReadBody(message.body(), std::string(message[http::field::content_type]), request);
                       answer = service.answer(request);
                   })) {
            answer = HttpResponse{.status = 500};
        }
        // The service has three ways: ask again soon, answer now, or give no answer, which leaves
        // the connection open and silent.
        if (answer && answer->status == HttpResponse::ASK_AGAIN)
            AskAgain();
        else if (answer)
            Answer(std::move(*answer));
        else
            WaitForEnd();
    }

    void Answer(HttpResponse answer) {
        const bool isPacked = IsWorthPacking(answer) && parser->get()[http::field::accept_encoding].find("gzip") != std::string_view::npos;
        if (isPacked) answer.body = Gzip(answer.body);
        // A member, because async_write reads from it after this method has returned.
        response = {http::status(answer.status), parser->get().version(), std::move(answer.body)};
        if (isPacked) response.set(http::field::content_encoding, "gzip");
        if (!answer.contentType.empty()) response.set(http::field::content_type, answer.contentType);
        // 31,536,000 seconds are 365 days, during which a browser need not ask again. With
        // "no-cache" it asks before each use.
        response.set(http::field::cache_control, answer.isLasting ? "max-age=31536000, immutable" : "no-cache");
        // If part of the body is still unread, its bytes would be taken for the next request, so
        // the connection is not kept.
        response.keep_alive(parser->is_done() && parser->get().keep_alive());
        // Last, because it derives the length field from the final body.
        response.prepare_payload();
        http::async_write(stream, response, [self = this->shared_from_this()](error_code error, std::size_t) {
            if (error) return;
            if (self->response.keep_alive())
                self->Read();
            else
                self->Tcp().shutdown(tcp::socket::shutdown_send, error);
        });
    }

    void AskAgain() {
        // The wait is the server's doing, so the client's deadline is lifted.
        beast::get_lowest_layer(stream).expires_never();
        auto timer = std::make_shared<asio::steady_timer>(stream.get_executor(), std::chrono::milliseconds(10));
        // Asks the service again after 10 milliseconds. The handler holds the timer too, which
        // would otherwise be cancelled when this method returns.
        timer->async_wait([self = this->shared_from_this(), timer](error_code) { self->Handle(); });
    }

    // Never answers: the client gives up some time.
    void WaitForEnd() {
        beast::get_lowest_layer(stream).expires_never();
        // Completes when the client closes or sends something; either way the handler lets go of
        // the session.
        stream.async_read_some(buffer.prepare(1),
                               [self = this->shared_from_this()](error_code, std::size_t) {});
    }

    tcp::socket& Tcp() { return beast::get_lowest_layer(stream).socket(); }

    Stream stream;
    const WebService& service;
    beast::flat_buffer buffer;
    std::optional<http::request_parser<http::string_body>> parser;
    // The claim of a body above maxRequestSize, held until the next request is read or the session
    // ends.
    std::optional<WaitingLimit> large;
    http::response<http::string_body> response;
};

// --- A far network

// One way of a connection that is handed on: what comes in goes out some time later, in its order.
class SlowWay : public std::enable_shared_from_this<SlowWay> {
public:
    using Socket = std::shared_ptr<tcp::socket>;
    SlowWay(Socket aSource, Socket aTarget, double theSeconds)
        : source(std::move(aSource)), target(std::move(aTarget)), timer(source->get_executor()), seconds(theSeconds) {}

    void Read() {
        source->async_read_some(asio::buffer(chunk), [self = shared_from_this()](error_code error, std::size_t size) {
            // Copied, because the next read overwrites chunk. The empty piece waits in the queue
            // like the others, so the end arrives after all the data.
            self->Keep(std::string(self->chunk.data(), size)); // nothing: the end
            if (!error) self->Read();
        });
    }

private:
    using Time = std::chrono::steady_clock::time_point;

    void Keep(std::string bytes) {
        // With 2 seconds each piece travels for 0.5 to 2 seconds.
        std::uniform_real_distribution<> delay(seconds / 4, seconds);
        const auto travel = std::chrono::duration<double>(delay(random));
        // No piece overtakes the one before: if that is due at 1.5 seconds and this one would be
        // at 0.9, both are due at 1.5.
        due = std::max(due, std::chrono::steady_clock::now() + std::chrono::duration_cast<Time::duration>(travel));
        waiting.emplace_back(due, std::move(bytes));
        // Only a piece that finds the queue empty starts Write; the rest follow from there.
        if (waiting.size() == 1) Write();
    }

    void Write() {
        timer.expires_at(waiting.front().first);
        timer.async_wait([self = shared_from_this()](error_code error) {
            // The reference stays valid while Keep appends, because a deque does not move its
            // elements then.
            const std::string& bytes = self->waiting.front().second;
            // Passes on the end of this direction only; the other may still have bytes on their
            // way. Nothing is read after the end, so the queue needs no further care.
            if (bytes.empty()) return void(self->target->shutdown(tcp::socket::shutdown_send, error));
            asio::async_write(*self->target, asio::buffer(bytes), [self](error_code, std::size_t) {
                self->waiting.pop_front();
                if (!self->waiting.empty()) self->Write();
            });
        });
    }

    // Shared with the SlowWay of the opposite direction, which has them the other way round.
    Socket source, target;
    asio::steady_timer timer;
    const double seconds;
    std::minstd_rand random{std::random_device()()};
    std::array<char, 16 << 10> chunk;
    std::deque<std::pair<Time, std::string>> waiting;
    Time due;
};

} // namespace

struct SocketServer::Implementation {
    // Calls start(stream) for every new connection.
    template <class F>
    int Listen(const std::string& address, int port, F start) {
        const tcp::endpoint endpoint(asio::ip::make_address(address), static_cast<unsigned short>(port));
        auto acceptor = std::make_shared<tcp::acceptor>(context, endpoint);
        // For port 0 the system chooses one, and the caller learns here which.
        const int used = acceptor->local_endpoint().port();
        Accept(std::move(acceptor), std::move(start));
        return used;
    }

    int ListenHttp(const std::string& address, int port, WebService service) {
        // Sessions keep a reference to this entry. A deque leaves its elements in place when more
        // are added at the end, which a vector would not.
        const WebService& kept = webServices.emplace_back(std::move(service));
        return Listen(address, port, [&kept]<class Stream>(Stream&& stream) {
            std::make_shared<HttpSession<Stream>>(std::move(stream), kept)->Start();
        });
    }

    template <class F>
    void Accept(std::shared_ptr<tcp::acceptor> acceptor, F start) {
        // The handler holds the acceptor, which nobody else owns, and passes it on to the next
        // round.
        acceptor->async_accept([this, acceptor, start](error_code error, tcp::socket socket) {
            if (error) {
                // Mostly too many open files: waiting for some to close beats asking again and again.
                log::Error("Cannot accept a connection: {}", error.message());
                auto timer = std::make_shared<asio::steady_timer>(context, std::chrono::seconds(1));
                timer->async_wait([this, acceptor, start, timer](error_code) { Accept(acceptor, start); });
                return;
            }
            // Small messages leave at once instead of being gathered. If this fails, the
            // connection is used anyway.
            socket.set_option(tcp::no_delay(true), error);
            // Settled by the constructor for all listeners of this server.
            if (tls)
                start(EncryptedStream(PlainStream(std::move(socket)), *tls));
            else
                start(PlainStream(std::move(socket)));
            Accept(acceptor, start);
        });
    }

    std::optional<asio::ssl::context> tls;
    std::deque<WebService> webServices;
    WaitingLimit waiting{maxTotalOutboxSize}, bodies{maxTotalBodySize};
    // The 1 tells asio that a single thread runs this context, so Run must not be called from two
    // at once.
    asio::io_context context{1}; // the last member: what is still open refers to the others
};

SocketServer::SocketServer(const std::optional<Encryption>& encryption)
    : implementation(std::make_unique<Implementation>()) {
    // Without it tls stays empty, and every listener speaks plain.
    if (!encryption) return;
    auto& tls = implementation->tls.emplace(asio::ssl::context::tls_server);
    // Leaves TLS 1.2 and newer.
    tls.set_options(asio::ssl::context::default_workarounds | asio::ssl::context::no_tlsv1 |
                    asio::ssl::context::no_tlsv1_1);
    tls.use_certificate_chain_file(encryption->certificateChain);
    tls.use_private_key_file(encryption->privateKey, asio::ssl::context::pem);
}

SocketServer::~SocketServer() = default;

// The sessions keep references to service, so it has to outlive them. They share one total for
// what waits to be sent.
int SocketServer::ListenGame(const std::string& address, int port, IGameService& service) {
    return implementation->Listen(address, port, [&service, &total = implementation->waiting]<class Stream>(Stream&& stream) {
        std::make_shared<SocketSession<Stream>>(std::move(stream), service, total)->Start();
    });
}

int SocketServer::ListenHttp(const std::string& address, int port, HttpHandler handler,
                             LargestBody largestBody) {
    return implementation->ListenHttp(address, port, {std::move(handler), std::move(largestBody), implementation->bodies});
}

int SocketServer::ListenPrivately(int port, HttpHandler handler) {
    // This address is reached only from the same machine, but a browser there may carry a request
    // of another site's page. The last value, isPrivate, has those refused.
    return implementation->ListenHttp("127.0.0.1", port, {std::move(handler), {}, implementation->bodies, true});
}

// Relays each connection to port target on this machine and delays both directions by up to the
// given seconds.
int SocketServer::HandOn(const std::string& address, int port, int target, double seconds) {
    return implementation->Listen(address, port, [target, seconds]<class Stream>(Stream&& stream) {
        // The bare socket is taken out of the stream, since the relay does its own timing.
        auto client = std::make_shared<tcp::socket>(beast::get_lowest_layer(stream).release_socket());
        auto server = std::make_shared<tcp::socket>(client->get_executor());
        // The copies in the handler keep both sockets open while connecting. If that fails they go
        // with it, and the client sees its connection close.
        server->async_connect({asio::ip::address_v4::loopback(), static_cast<unsigned short>(target)}, [=](error_code error) {
            if (error) return;
            // One for each direction; together they keep the sockets alive until both have ended.
            std::make_shared<SlowWay>(client, server, seconds)->Read();
            std::make_shared<SlowWay>(server, client, seconds)->Read();
        });
    });
}

// Handles what happens during the given time. With zero or less it does only what is ready now and
// returns, which suits a caller with a loop of its own.
void SocketServer::Run(double seconds) {
    // A context that once ran out of work counts as stopped and would return at once without this.
    implementation->context.restart();
    if (seconds > 0)
        implementation->context.run_for(
            std::chrono::duration_cast<std::chrono::nanoseconds>(std::chrono::duration<double>(seconds)));
    else
        implementation->context.poll();
}

} // namespace pino
