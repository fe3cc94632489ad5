/*
 * Puts random delays between a client and a practice service that live in the same process. Game
 * messages wait in two queues, one for each direction, until the clock reaches their arrival time;
 * web requests are held back by the answer ASK_AGAIN. No threads are involved: the queues move
 * when somebody asks the connection for events, and the service and both transports advance in
 * Step(). The delays are drawn from one generator with a fixed seed and measured in the real time
 * of the clock passed in.
 */
#pragma once
#include <deque>
#include <map>

#include "app/Servers.h"
#include "base/Random.h"
#include "net/InProcessTransport.h"
#include "practice/House.h"
#include "practice/PracticeService.h"

namespace pino {

// A practice service at the end of a slow line, on the clock that the test moves. Messages of the game keep their order;
// requests overtake one another.
class FarServers : public Servers, public IGameTransport {
public:
    explicit FarServers(const Clock& aClock, PracticeOptions options = {}) : clock(aClock), service(aClock, std::move(options)) {}

    double delay = 0; // what the client says and hears takes up to so many seconds each way
    double opensAfter = 0; // seconds, a connection to the game server

    IHttpClient& Web() override { return web; }
    IGameTransport& Game() override { return *this; }
    PracticeService* Practice() override { return &service; }
    std::unique_ptr<IGameConnection> Connect(const std::string& host, int port) override {
        return std::make_unique<Connection>(*this, game.Connect(host, port));
    }
    void Step() override {
        service.Step();
        game.Step();
        web.Step();
    }

private:
    // With a delay of 2 and a draw of 0.25 this is half a second from now; with a delay of 0 it is
    // now.
    double Later() { return clock.RealTime() + delay * random.Unit(); }

    template <class T>
    class Line {
    public:
        // Nothing put here arrives before this time, even if its own delay is shorter.
        explicit Line(FarServers& itsOwner, double wait = 0) : owner(itsOwner), last(owner.clock.RealTime() + wait) {}
        void Put(T what) {
            // Keeps the order: if the message before arrives at 5.0 and this one draws 4.2, it
            // arrives at 5.0 too.
            last = std::max(last, owner.Later());
            onWay.emplace_back(last, std::move(what));
        }
        bool HasArrived() const { return !onWay.empty() && onWay.front().first <= owner.clock.RealTime(); }
        std::optional<T> Take() {
            if (!HasArrived()) return {};
            T what = std::move(onWay.front().second);
            onWay.pop_front();
            return what;
        }

    private:
        FarServers& owner;
        std::deque<std::pair<double, T>> onWay;
        double last;
    };

    class Connection : public IGameConnection {
    public:
        // The wait holds for the way back alone. With opensAfter at 3, no event is seen for three
        // seconds, while what the client sends sets out at once.
        Connection(FarServers& itsOwner, std::unique_ptr<IGameConnection> aReal) : real(std::move(aReal)), there(itsOwner), back(itsOwner, itsOwner.opensAfter) {}
        void Send(std::string message) override { there.Put(std::move(message)); }
        void Cut() override { real->Cut(); }
        bool HasEvent() const override { return Move(), back.HasArrived(); }
        std::optional<ConnectionEvent> NextEvent() override { return Move(), back.Take(); }

    private:
        // The delay of an event begins when it is fetched here. Since HasEvent() is const and has
        // to move things as well, both lines are mutable.
        void Move() const {
            while (auto message = there.Take()) real->Send(std::move(*message));
            while (auto event = real->NextEvent()) back.Put(std::move(*event));
        }
        const std::unique_ptr<IGameConnection> real;
        mutable Line<std::string> there;
        mutable Line<ConnectionEvent> back;
    };

    struct OnWay {
        double arrival, polled;
        std::optional<HttpResponse> answer;
    };
    // A request is known by its address, so the caller has to poll with the same object until the
    // answer comes.
    std::optional<HttpResponse> Answer(const HttpRequest& request) {
        const double now = clock.RealTime();
        std::erase_if(requests, [&](const auto& each) { return each.second.polled < now - 1; }); // given up
        // An entry that exists is kept, but Later() draws a number at each poll all the same, so
        // the count of polls changes the delays that follow.
        OnWay& own = requests.try_emplace(&request, OnWay{Later(), now, {}}).first->second;
        own.polled = now;
        if (now < own.arrival) return HttpResponse{HttpResponse::ASK_AGAIN};
        // The answer has come back by now, as arrival was set anew when the service gave it.
        if (own.answer) {
            auto answer = std::move(own.answer);
            requests.erase(&request);
            return answer;
        }
        // The request has reached the service, which is asked again at later polls as long as it
        // has no final answer.
        auto answer = service.OnHttp(request);
        if (!answer || answer->status == HttpResponse::ASK_AGAIN) return answer;
        own.answer = std::move(answer);
        own.arrival = Later();
        return HttpResponse{HttpResponse::ASK_AGAIN};
    }

    const Clock& clock;
    Random random{1};
    // Stands before the two transports, which are built with it.
    PracticeService service;
    InProcessTransport game{service};
    InProcessHttpClient web{[this](const HttpRequest& request) { return Answer(request); }, &service.House().clock};
    std::map<const HttpRequest*, OnWay> requests;
};

} // namespace pino
