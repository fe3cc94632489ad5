#pragma once
#include <deque>

#include "events/ServerEvent.h"
#include "runtime/Routine.h"
#include "wiring/Inject.h"

namespace pino {

class EventDispatcher;
class IServer;
class World;

// Watches the connection while the player is logged in: one PING is under way at a time, and its answers tell
// how the connection is. Changes are told as BAD_PING, GOOD_PING or TIME_OUT, then as
// CONNECTION_QUALITY_CHANGED.
class Pinger : public Injectable, public Tracked {
public:
    void OnInjected() override;

    void Start();
    // Also by itself after TIME_OUT; a late answer starts it again.
    void Stop();

    // In seconds.
    struct Thresholds {
        double pingInterval = 2.5;
        double warningAfter = 5, disconnectAfter = 17; // of silence beyond the interval
        double badPing = 1;                            // mean of the last answers
        std::size_t sampleSize = 2;
    } thresholds;

    double answerDelay = 0; // for developers: answers count as this much later, until the next login

private:
    void OnPong();
    void HearPong();
    static Routine HearLater(Ref<Pinger> self);
    void SetQuality(ConnectionQuality newQuality);
    static Routine Ping(Ref<Pinger> self);
    static Routine Watch(Ref<Pinger> self);
    bool Check();
    bool IsMeasured() const;
    double SecondsToCheck() const;
    double Now() const;

    Inject<EventDispatcher> dispatcher{this};
    Inject<IServer> server{this};
    Inject<World> world{this};

    bool isAsking = false; // a PING has gone out, and no answer has come
    bool isGivenUp = false;
    double lastPing = 0, lastPong = 0;
    std::deque<double> roundTrips;
    ConnectionQuality quality = ConnectionQuality::PERFECT;
    RoutineHandle pinging, checking;
};

} // namespace pino
