/*
 * Carries binary messages over websockets between the caller's thread and one network thread.
 * Calls on a connection are posted to that thread, where a socket resolves the host, connects,
 * secures the line if it is encrypted, opens the websocket and then reads and writes. Events
 * return through a locked inbox that the caller empties, in which CLOSED is the last one. What
 * belongs to a socket needs no lock, since one thread runs its handlers. Connections share the
 * network with the transport, so its thread is joined once the last of them lets go.
 */
#include "net/WebSocketTransport.h"

#include <utility> // Boost forgets it

#include <boost/asio.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <deque>
#include <mutex>
#include <thread>

#include "base/Limits.h"
#include "net/Http.h"
#include "protocol/Codec.h"

namespace pino {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using asio::ip::tcp;
using boost::system::error_code;

namespace {

constexpr std::chrono::seconds connectTimeOut{30}, addressTimeOut{3}; // while there is another address
// More than this waiting on either side: somebody does not read.
constexpr std::size_t maxInboxSize = 64 << 20, maxOutboxSize = 16 << 20;

// What the network thread leaves for the main thread.
class Inbox {
public:
    explicit Inbox(std::function<void()> anOnNews) : onNews(std::move(anOnNews)) {}

    // False when nothing more fits.
    bool Push(ConnectionEvent event) {
        {
            const std::lock_guard lock(mutex);
            // True, so that the reader does not take it for a full inbox. This also drops a second
            // CLOSED, which Fail causes when the operations it aborts report their errors.
            if (isClosed) return true;
            if (!waiting.Add(event.message.size())) return false;
            isClosed = event.kind == ConnectionEvent::CLOSED;
            events.push_back(std::move(event));
        }
        // After the lock is gone: a callback that looks into the inbox would otherwise wait for
        // itself. It runs in the network thread.
        onNews();
        return true;
    }
    // Nothing that was on its way arrives.
    void Cut() {
        const std::lock_guard lock(mutex);
        if (isClosed) return;
        isClosed = true;
        // Their sizes stay counted in waiting, which no longer matters: Push adds nothing once
        // isClosed is set.
        events.clear();
        events.push_back({ConnectionEvent::CLOSED});
    }
    bool IsEmpty() const {
        const std::lock_guard lock(mutex);
        return events.empty();
    }
    std::optional<ConnectionEvent> Pop() {
        const std::lock_guard lock(mutex);
        if (events.empty()) return {};
        ConnectionEvent event = std::move(events.front());
        events.pop_front();
        // Measured on the event that was moved out, as the one in the queue has lost its text by
        // then.
        waiting.Remove(event.message.size());
        return event;
    }

private:
    const std::function<void()> onNews;
    mutable std::mutex mutex;
    std::deque<ConnectionEvent> events;
    WaitingLimit waiting{maxInboxSize};
    bool isClosed = false;
};

// Lives in the network thread, as long as it has something to do.
class Socket {
public:
    virtual ~Socket() = default;
    virtual void Start() = 0;
    virtual void Send(std::string message) = 0;
    // After what was sent before.
    virtual void Close() = 0;
    virtual void Cut() = 0;
};

// The handlers hold a shared pointer to the socket, so it lives until its last pending operation
// ends. It therefore has to be made with make_shared, and Start can't be part of the constructor,
// where shared_from_this does not work yet.
template <class Stream>
class SocketOver : public Socket, public std::enable_shared_from_this<SocketOver<Stream>> {
    static constexpr bool isEncrypted = !std::same_as<Stream, beast::tcp_stream>;

public:
    template <class... StreamArguments>
    SocketOver(std::shared_ptr<Inbox> anInbox, std::string aHost, int aPort, asio::io_context& context,
               StreamArguments&... arguments)
        : inbox(std::move(anInbox)),
          host(std::move(aHost)),
          port(std::to_string(aPort)),
          resolver(context),
          stream(context, arguments...) {}

    void Start() override { resolver.async_resolve(host, port, Then(&SocketOver::OnResolved)); }
    void Send(std::string message) override {
        if (!waiting.Add(message.size())) return Fail();
        outbox.push_back(std::move(message));
        // A websocket takes one write at a time. With A, B and C sent in a row, A starts the
        // writing, and OnWritten goes on with B and then C. Before the opening they just wait for
        // OnOpened.
        if (isOpen && outbox.size() == 1) Write();
    }
    void Close() override {
        isClosing = true;
        // Before the opening there is no websocket to say goodbye on. With messages still in the
        // outbox nothing happens here: OnWritten calls this again after the last one.
        if (!isOpen)
            Cut();
        else if (outbox.empty())
            stream.async_close(websocket::close_code::normal, Then(&SocketOver::OnClosed));
    }
    void Cut() override {
        resolver.cancel();
        // Otherwise the handler of the aborted connect would go on to the next address.
        addresses.clear();
        Tcp().close();
    }

private:
    beast::tcp_stream& Tcp() { return beast::get_lowest_layer(stream); }

    // A handler that goes on only after success.
    template <class... Args>
    auto Then(void (SocketOver::*next)(Args...)) {
        // Cancelled operations come here with an error too, so a chain of steps ends with CLOSED
        // whatever stopped it.
        return [self = this->shared_from_this(), next](error_code error, Args... args) {
            if (error)
                self->inbox->Push({ConnectionEvent::CLOSED});
            else
                (self.get()->*next)(args...);
        };
    }

    void OnResolved(tcp::resolver::results_type found) {
        for (const auto& entry : found) addresses.push_back(entry.endpoint());
        Connect();
    }

    // One address after the other. Some networks swallow without a word what goes to those of the newer kind.
    void Connect() {
        // Never empty here: a successful resolve finds at least one address, and the handler below
        // checks before it comes back.
        const tcp::endpoint address = addresses.front();
        addresses.pop_front();
        // Taken off the list first, so empty means that this is the last one. Of three silent
        // addresses the first two get 3 seconds each and the last 30, 36 in all. The limit runs on
        // through the TLS handshake until OnSecured lifts it.
        Tcp().expires_after(addresses.empty() ? connectTimeOut : addressTimeOut);
        Tcp().async_connect(address, [self = this->shared_from_this(), address](error_code error) {
            if (!error) return self->OnConnected(address);
            if (self->addresses.empty()) return self->Fail();
            // The next address may be of the other IP version, which needs a socket opened anew.
            self->Tcp().close();
            self->Connect();
        });
    }

    void OnConnected(tcp::endpoint endpoint) {
        error_code ignored;
        // Small messages leave at once instead of being gathered. The connection works without it,
        // so an error does not matter.
        Tcp().socket().set_option(tcp::no_delay(true), ignored);
        if constexpr (isEncrypted) {
            auto& tls = stream.next_layer();
            // The name asked for, for machines that have several.
            if (!SSL_set_tlsext_host_name(tls.native_handle(), host.c_str())) return Fail();
            // The context checks who signed the certificate; this checks that it was issued for
            // this host. It has to be set before the handshake.
            tls.set_verify_callback(asio::ssl::host_name_verification(host));
            tls.async_handshake(asio::ssl::stream_base::client, Then(&SocketOver::OnSecured));
        } else {
            // The host was judged by its name; this looks at the address it really led to. Nothing
            // goes unencrypted to another machine.
            if (!endpoint.address().is_loopback()) return Fail();
            OnSecured();
        }
    }

    void OnSecured() {
        // The websocket has timeouts of its own from here on. The limit for connecting would
        // otherwise break off a later read.
        Tcp().expires_never();
        stream.set_option(websocket::stream_base::timeout::suggested(beast::role_type::client));
        stream.read_message_max(maxMessageSize);
        stream.binary(true);
        // The colons of an IPv6 address would run into the one before the port: "::1" with port
        // 8080 becomes "[::1]:8080".
        const bool isVersion6 = host.find(':') != host.npos;
        stream.async_handshake((isVersion6 ? '[' + host + ']' : host) + ':' + port, "/",
                               Then(&SocketOver::OnOpened));
    }

    void OnOpened() {
        isOpen = true;
        // Before the first read, so that no message can precede OPENED.
        inbox->Push({ConnectionEvent::OPENED});
        if (!outbox.empty()) Write();
        Read();
    }

    void Read() { stream.async_read(buffer, Then(&SocketOver::OnRead)); }
    void OnRead(std::size_t) {
        if (!inbox->Push({ConnectionEvent::MESSAGE, beast::buffers_to_string(buffer.data())})) return Fail();
        // A read appends to the buffer: without this the next message would begin with the text of
        // this one.
        buffer.clear();
        Read();
    }

    // The buffer only points to the text, so the message stays at the front until OnWritten.
    // Adding others behind it does not move it.
    void Write() { stream.async_write(asio::buffer(outbox.front()), Then(&SocketOver::OnWritten)); }
    void OnWritten(std::size_t size) {
        outbox.pop_front();
        waiting.Remove(size);
        if (!outbox.empty())
            Write();
        else if (isClosing)
            Close();
    }

    // Only a connection that is being destroyed closes its socket this way, so nobody waits for an
    // event.
    void OnClosed() {}
    void Fail() {
        inbox->Push({ConnectionEvent::CLOSED});
        Tcp().close();
    }

    const std::shared_ptr<Inbox> inbox;
    const std::string host, port;
    tcp::resolver resolver;
    std::deque<tcp::endpoint> addresses; // that are still to be tried
    websocket::stream<Stream> stream;
    beast::flat_buffer buffer;
    std::deque<std::string> outbox;
    WaitingLimit waiting{maxOutboxSize};
    bool isOpen = false, isClosing = false;
};

} // namespace

struct WebSocketTransport::Network {
    explicit Network(const Options& options) : alwaysEncrypt(options.alwaysEncrypt), onNews(options.onNews) {
        tls.set_options(asio::ssl::context::default_workarounds | asio::ssl::context::no_tlsv1 |
                        asio::ssl::context::no_tlsv1_1);
        tls.set_verify_mode(asio::ssl::verify_peer);
        tls.set_default_verify_paths();
        if (!options.trustedCertificates.empty()) tls.load_verify_file(options.trustedCertificates);
        // Last, when the TLS settings are complete. If one of them throws, no thread is running
        // yet.
        thread = std::thread([this] { context.run(); });
    }
    ~Network() {
        // The work guard keeps run from returning by itself, so a join without this would wait
        // forever.
        context.stop();
        thread.join();
    }

    const bool alwaysEncrypt;
    const std::function<void()> onNews;
    // Declared before the context and so destroyed after it: handlers left in there may still own
    // sockets that were made with these settings.
    asio::ssl::context tls{asio::ssl::context::tls_client};
    asio::io_context context{1};
    asio::executor_work_guard<asio::io_context::executor_type> work{context.get_executor()};
    std::thread thread;
};

class WebSocketTransport::Connection : public IGameConnection {
public:
    Connection(std::shared_ptr<Network> aNetwork, const std::string& host, int port)
        : network(std::move(aNetwork)) {
        if (!network->alwaysEncrypt && IsThisMachine(host)) {
            socket = std::make_shared<SocketOver<beast::tcp_stream>>(inbox, host, port, network->context);
        } else {
            socket = std::make_shared<SocketOver<beast::ssl_stream<beast::tcp_stream>>>(
                inbox, host, port, network->context, network->tls);
        }
        // Posted like the other calls, so that the socket is touched by the network thread alone.
        Post([](Socket& self) { self.Start(); });
    }
    ~Connection() override {
        // The socket goes along: the network thread destroys it.
        asio::post(network->context, [kept = std::move(socket)] { kept->Close(); });
    }

    void Send(std::string message) override {
        Post([kept = std::move(message)](Socket& self) mutable { self.Send(std::move(kept)); });
    }
    void Cut() override {
        // At once and on the caller's thread: the next event is CLOSED even if the network thread
        // is busy or has stopped.
        inbox->Cut();
        Post([](Socket& self) { self.Cut(); });
    }
    std::optional<ConnectionEvent> NextEvent() override { return inbox->Pop(); }
    bool HasEvent() const override { return !inbox->IsEmpty(); }

private:
    template <class F>
    void Post(F action) {
        asio::post(network->context, [kept = socket, todo = std::move(action)]() mutable { todo(*kept); });
    }

    // The sockets must not hold this: if the network thread let go of it last, it would have to
    // join itself.
    const std::shared_ptr<Network> network;
    const std::shared_ptr<Inbox> inbox = std::make_shared<Inbox>(network->onNews);
    std::shared_ptr<Socket> socket;
};

WebSocketTransport::WebSocketTransport(const Options& options)
    : network(std::make_shared<Network>(options)) {}
WebSocketTransport::~WebSocketTransport() {
    // Connections may outlive the transport. What they post from now on is no longer run, and is
    // destroyed with the context.
    network->context.stop();
}

std::unique_ptr<IGameConnection> WebSocketTransport::Connect(const std::string& host, int port) {
    return std::make_unique<Connection>(network, host, port);
}

} // namespace pino
