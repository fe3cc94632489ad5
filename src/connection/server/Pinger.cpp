#include "connection/server/Pinger.h"

#include <numeric>

#include "connection/server/IServer.h"
#include "runtime/World.h"
#include "wiring/EventDispatcher.h"

namespace pino {

void Pinger::OnInjected() {
    dispatcher->AddListener(ServerCommandTypes::PING, this, &Pinger::OnPong);
}

void Pinger::Start() {
    Stop();
    lastPing = lastPong = Now();
    roundTrips.clear();
    answerDelay = 0;
    // The warning has gone with the last connection: a slow one is to be told of again.
    if (quality == ConnectionQuality::BAD) quality = ConnectionQuality::PERFECT;
    pinging = world->Routines().Start(Ping(this));
    checking = world->Routines().Start(Watch(this));
}

void Pinger::Stop() {
    world->Routines().Stop(pinging);
    world->Routines().Stop(checking);
    pinging = checking = {};
    isAsking = isGivenUp = false;
}

double Pinger::Now() const {
    return world->GetClock().FrameTime();
}

Routine Pinger::Ping(Ref<Pinger> self) {
    co_await Seconds(self->thresholds.pingInterval);
    if (!self) co_return;
    self->server->Send(ServerCommandTypes::PING);
    self->lastPing = self->Now();
    self->isAsking = true;
}

void Pinger::OnPong() {
    if (answerDelay > 0) world->Routines().Start(HearLater(this));
    else HearPong();
}

Routine Pinger::HearLater(Ref<Pinger> self) {
    co_await Seconds(self->answerDelay);
    if (self) self->HearPong();
}

void Pinger::HearPong() {
    if (isGivenUp) { // the network was away for a while, and the connection lives on
        Start();
        return SetQuality(ConnectionQuality::GOOD);
    }
    if (checking.expired()) return;
    lastPong = Now();
    if (!std::exchange(isAsking, false)) return; // the next question is on its way already
    roundTrips.push_back(lastPong - lastPing);
    if (roundTrips.size() > thresholds.sampleSize) roundTrips.pop_front();
    pinging = world->Routines().Start(Ping(this));
    Check();
}

Routine Pinger::Watch(Ref<Pinger> self) {
    while (self && self->Check()) co_await UntilDue([self] { return self ? self->SecondsToCheck() : 0; });
}

bool Pinger::IsMeasured() const {
    return roundTrips.size() >= thresholds.sampleSize;
}

// Until the silence says something new; each answer tells by itself how the connection is.
double Pinger::SecondsToCheck() const {
    if (server->IsRetained()) return 0;
    const bool isWarned = quality == ConnectionQuality::BAD || !IsMeasured();
    return lastPong - Now() + thresholds.pingInterval + (isWarned ? thresholds.disconnectAfter : thresholds.warningAfter);
}

// False once the connection counts as gone.
bool Pinger::Check() {
    // Answers wait with all other messages while a table loads its pictures: that is no silence.
    if (server->IsRetained()) {
        lastPing = lastPong = Now();
        return true;
    }
    const double silence = Now() - lastPong - thresholds.pingInterval;
    if (silence > thresholds.disconnectAfter) {
        Stop();
        isGivenUp = true;
        // Also when the last connection ended like this: else nobody would hear of it.
        if (quality == ConnectionQuality::DISCONNECTED) dispatcher->Dispatch(ServerEvent::TIME_OUT);
        SetQuality(ConnectionQuality::DISCONNECTED);
        return false;
    }
    if (!IsMeasured()) return true;
    const double mean = std::accumulate(roundTrips.begin(), roundTrips.end(), 0.0) / double(roundTrips.size());
    if (silence > thresholds.warningAfter || mean > thresholds.badPing)
        SetQuality(ConnectionQuality::BAD);
    else if (mean < thresholds.badPing)
        SetQuality(ConnectionQuality::GOOD);
    return true;
}

void Pinger::SetQuality(ConnectionQuality newQuality) {
    if (newQuality == quality) return;
    const ConnectionQuality previous = std::exchange(quality, newQuality);
    if (newQuality == ConnectionQuality::GOOD) dispatcher->Dispatch(ServerEvent::GOOD_PING);
    if (newQuality == ConnectionQuality::BAD) dispatcher->Dispatch(ServerEvent::BAD_PING);
    if (newQuality == ConnectionQuality::DISCONNECTED) dispatcher->Dispatch(ServerEvent::TIME_OUT);
    dispatcher->Dispatch(ServerEvent::CONNECTION_QUALITY_CHANGED,
                         ConnectionQualityChangedEventData{previous, newQuality});
}

} // namespace pino
