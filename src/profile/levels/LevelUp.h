#pragma once
#include <deque>

#include "core/popups/PopupMediator.h"
#include "profile/levels/LevelItem.h"
#include "wiring/Command.h"

namespace pino {

class Leveling;
struct RoomModel;

// Back in the lobby: takes over what the last tables have brought, and celebrates each new level.
class LevelUpCommand : public Command {
public:
    void Execute() override;

private:
    void ShowNext();

    Inject<Leveling> leveling{this};
    Inject<RoomModel> rooms{this};
    Inject<World> world{this};
    std::deque<LevelUp> levelUps;
};

// One new level: its number, the chips that come with it, and what can be used from now on.
class LevelupPopupView : public BasePopupView {
public:
    void OnInstantiate() override;
    void Init(const LevelUp& levelUp);
    Signal<> onContinueToLobby;

private:
    void OnContinue();
};

class LevelupPopupMediator : public PopupMediator<LevelupPopupView> {
public:
    void OnInstantiate() override { priority = 2; }
    void Close() override { view->closeButton->onClick.Dispatch(); } // whoever waits for it goes on
};

} // namespace pino
