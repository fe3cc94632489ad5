/*
 * Carries game connections over the page's web sockets. Each Connection registers its event queue
 * under its number; the page pushes events there, and the game takes them out one by one with
 * NextEvent. Ending a connection removes the queue from the map, so later reports from the page
 * are ignored.
 */
#include "net/WebSocketTransport.h"

#include <deque>

#include "net/Http.h"
#include "platform/browser/Bridge.h"

namespace pino {

namespace {

// The service may run unencrypted on this very machine; every other host must prove who it is.
std::string SocketAddress(const std::string& host, int port, bool alwaysEncrypt) {
    const bool isVersion6 = host.find(':') != host.npos;
    return (IsThisMachine(host) && !alwaysEncrypt ? "ws://" : "wss://") + (isVersion6 ? '[' + host + ']' : host) + ':' +
           std::to_string(port) + '/';
}

// The queues belong to their connections, so an entry must be erased before its connection is
// destroyed.
std::map<int, std::deque<ConnectionEvent>*> inboxes; // by the number that the page knows the socket by
int lastSocket = 0;

} // namespace

CALLED_BY_PAGE void page_on_socket(int id, int kind, const char* data, std::size_t size) {
    if (const auto found = inboxes.find(id); found != inboxes.end())
        found->second->push_back({ConnectionEvent::Kind(kind), std::string(data, size)});
}

struct WebSocketTransport::Network {
    bool alwaysEncrypt;
};

class WebSocketTransport::Connection : public IGameConnection {
public:
    explicit Connection(const std::string& address) {
        // Registered before opening, or an event reported during the call would be lost.
        inboxes[id] = &events;
        page_socket_open(id, address.c_str());
    }
    ~Connection() override { End(); }

    void Send(std::string message) override { page_socket_send(id, message.data(), message.size()); }
    void Cut() override {
        if (!End()) return;
        // Replaces whatever was not read yet: the next event is CLOSED. After an earlier end the
        // queue is left alone, so closing is not told twice.
        events.assign(1, {ConnectionEvent::CLOSED});
    }
    std::optional<ConnectionEvent> NextEvent() override {
        if (events.empty()) return {};
        ConnectionEvent event = std::move(events.front());
        events.pop_front();
        if (event.kind == ConnectionEvent::CLOSED) End();
        return event;
    }
    bool HasEvent() const override { return !events.empty(); }

private:
    // False when it has ended before.
    bool End() {
        page_socket_close(id);
        // The map entry is what marks a connection as open, so only the first call returns true.
        return inboxes.erase(id) > 0;
    }

    const int id = ++lastSocket;
    std::deque<ConnectionEvent> events;
};

WebSocketTransport::WebSocketTransport(const Options& options)
    : network(std::make_shared<Network>(options.alwaysEncrypt || PageSetting("service").starts_with("https:"))) {}
WebSocketTransport::~WebSocketTransport() = default;

std::unique_ptr<IGameConnection> WebSocketTransport::Connect(const std::string& host, int port) {
    return std::make_unique<Connection>(SocketAddress(host, port, network->alwaysEncrypt));
}

} // namespace pino
