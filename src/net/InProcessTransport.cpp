/*
 * Links each client connection to a service session through two queues in one shared Link, without
 * threads. Connect only sets the link up; Step announces new sessions, hands waiting messages to
 * the service, then removes closed sessions and reports them. The client takes its events by
 * NextEvent. Closing from either side goes through Link::Close.
 */
#include "net/InProcessTransport.h"

#include <deque>

#include "base/Log.h"

namespace pino {

// Shared by both ends; each may go first.
struct InProcessTransport::Link {
    std::deque<ConnectionEvent> toClient;
    std::deque<std::string> toService;
    bool isOpen = true;

    void Close() {
        // CLOSED comes once and stays the last event, since nothing is queued for the client after
        // isOpen is false.
        if (isOpen) toClient.push_back({ConnectionEvent::CLOSED});
        isOpen = false;
    }
};

class InProcessTransport::Connection : public IGameConnection {
public:
    explicit Connection(std::shared_ptr<Link> aLink) : link(std::move(aLink)) {}
    // Unlike Cut, this leaves queued messages for the next Step to hand on.
    ~Connection() override { link->Close(); }

    void Send(std::string message) override {
        if (link->isOpen) link->toService.push_back(std::move(message));
    }
    void Cut() override {
        if (!link->isOpen) return;
        // Nothing that was on its way arrives.
        link->toService.clear();
        link->toClient.clear();
        link->Close();
    }
    std::optional<ConnectionEvent> NextEvent() override {
        if (link->toClient.empty()) return {};
        ConnectionEvent event = std::move(link->toClient.front());
        link->toClient.pop_front();
        return event;
    }

    bool HasEvent() const override { return !link->toClient.empty(); }

private:
    std::shared_ptr<Link> link;
};

class InProcessTransport::Session : public GameSession {
public:
    explicit Session(std::shared_ptr<Link> aLink) : link(std::move(aLink)) {}
    void SendBytes(std::string message) override {
        if (link->isOpen) link->toClient.push_back({ConnectionEvent::MESSAGE, std::move(message)});
    }
    void CloseConnection() override {
        // Ends the message loop in Step. What the service sent before stays queued for the client,
        // followed by CLOSED.
        link->toService.clear();
        link->Close();
    }

    const std::shared_ptr<Link> link;
    bool isAnnounced = false;
};

InProcessTransport::InProcessTransport(IGameService& aService) : service(aService) {}

InProcessTransport::~InProcessTransport() {
    for (const auto& session : sessions) session->link->Close();
}

std::unique_ptr<IGameConnection> InProcessTransport::Connect(const std::string& host, int) {
    auto link = std::make_shared<Link>();
    // A refused connection gets no session: CLOSED is its only event, and the service hears
    // nothing.
    if (isReachable && !host.ends_with(".invalid"))
        sessions.push_back(std::make_unique<Session>(link));
    else
        link->Close();
    return std::make_unique<Connection>(std::move(link));
}

void InProcessTransport::Step() {
    // By index, because a callback may connect another client and let the vector grow. Sessions
    // themselves stay where they are, being held by pointer.
    for (std::size_t i = 0; i < sessions.size(); ++i) {
        Session& session = *sessions[i];
        Link& link = *session.link;
        if (!session.isAnnounced) {
            session.isAnnounced = true;
            // Queued before OnConnected, so that OPENED precedes what the service sends from
            // there.
            if (link.isOpen) link.toClient.push_back({ConnectionEvent::OPENED});
            Guarded("game client connected", [&] { service.OnConnected(session); });
        }
        while (!link.toService.empty()) {
            // Taken out before HandOn, which may close the session and clear the queue.
            const std::string message = std::move(link.toService.front());
            link.toService.pop_front();
            if (!HandOn(service, session, message)) session.CloseConnection();
        }
    }
    // First all are told, then they go: the service may still send to one of them.
    std::vector<std::unique_ptr<Session>> closed;
    std::erase_if(sessions, [&](std::unique_ptr<Session>& session) {
        if (session->link->isOpen) return false;
        closed.push_back(std::move(session));
        return true;
    });
    for (const auto& session : closed) {
        Guarded("game client disconnected", [&] { service.OnDisconnected(*session); });
    }
}

} // namespace pino
