#pragma once
#include "runtime/input/Selectable.h"
#include "wiring/BaseView.h"

namespace pino {

// The one place that knows whether the player has something in front of him that he can press, and brings him to his
// table, the lobby or the login when not: after a popup over an empty scene, a scene that never comes, whatever a later
// feature forgets.
class Guide : public BaseView {
public:
    // As long as a command waits for something, the screen changes or a table opens, the next thing may be on its way.
    static constexpr double idleSeconds = 1, longestWait = 12;

    void OnFrame() override;

private:
    Routine LookAround();
    bool HasNews() const;
    void Look();
    bool HasWayOn();
    bool HasNewCover();
    bool IsUnderWay() const;
    void LeadOn();

    Inject<class HeldCommands> commands{this};
    Inject<class IServer> server{this};
    Inject<class PopupModel> popups{this};
    Inject<struct RoomModel> rooms{this};
    Inject<class SceneLoader> scenes{this};
    Inject<class ScreenModel> screens{this};
    Inject<class TransitionService> transition{this};

    RoutineHandle look;
    Ref<Selectable> wayOn; // found last time
    Ref<SceneObject> cover;
    std::uint64_t seen = 0;       // World::Changes() then
    double lastWay = 0, lastWork = 0;
    bool isOnWay = true;
    int attempts = 0; // to lead on from the same room
};

} // namespace pino
