#pragma once
#include "base/Clock.h"
#include "core/assets/AssetIds.h"
#include "wiring/EventDispatcher.h"
#include "wiring/Inject.h"

namespace pino {

class ContextModel;

// How long players wait for what, for the operators: measured between the events that everybody hears.
class TrackingModel : public Injectable, public Tracked {
public:
    enum Wait {
        REQUEST_BACKEND, // for the welcome answer
        REQUEST_SERVER,  // for the login to the game server
        ROOM_JOIN,       // from asking for the lobby to any room
        GAME_LOAD,       // for the scenes
        LOBBY_LOAD       // ... and AppEvent::TRACK_LOADING_TIME tells that it is there
    };
    void OnInjected() override;
    double Milliseconds(Wait wait) const { return std::floor(watches[wait].Elapsed() * 1000); }

    std::string ToText() const;

    double analyticsInitTime = 0;             // milliseconds
    std::pair<std::string, int> roundsPlayed; // by which user, when somebody looked last

private:
    void Measure(Wait wait, EnumValue from, EnumValue to);
    void OnSceneLoading(const Scenes& scene);
    void OnContexts();
    void OnLobby();

    Inject<Clock> clock{this};
    Inject<ContextModel> contexts{this};
    Inject<EventDispatcher> dispatcher{this};
    std::vector<Stopwatch> watches;
};

} // namespace pino
