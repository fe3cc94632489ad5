#pragma once
#include "core/assets/ContentService.h"
#include "core/popups/PopupMediator.h"
#include "profile/levels/LevelItem.h"
#include "runtime/draw/SpritePtr.h"
#include "wiring/Command.h"

namespace pino {

class Leveling;
struct RoomModel;

// Back in the lobby: takes over what the last tables have brought, and celebrates each new level.
class LevelUpCommand : public Command {
public:
    void Execute() override;

private:
    void OnPictures(const ContentService::Pictures& itemPictures);
    void ShowNext();
    void OnSeen();

    Inject<ContentService> content{this};
    Inject<Leveling> leveling{this};
    Inject<RoomModel> rooms{this};
    Inject<World> world{this};
    ContentService::Pictures pictures; // of what they unlock
};

// One new level, page by page: its medal, the chips that come with it, and each thing that can be used from now on.
class LevelupPopupView : public BaseView {
public:
    struct Reward {
        LevelItem item;
        SpritePtr picture; // or none
    };
    void OnInstantiate() override;
    void OnShown() override;
    void Init(LevelUp newLevelUp, std::vector<Reward> newRewards);
    void Continue(); // what the page's button does

    Signal<int> onChipsReward;
    Signal<> onContinueToLobby;

private:
    enum class Phase { INIT, MEDAL, CHIPS, REWARDS };
    void SetPhase(Phase newPhase);
    Routine ShowMedal();
    Routine ShowChips();
    Routine ShowRewards();
    void Close();

    LevelUp levelUp;
    std::vector<Reward> rewards;
    std::size_t seenRewards = 0;
    Phase phase = Phase::INIT;
    bool next = false; // the player has seen the reward
};

class LevelupPopupMediator : public PopupMediator<LevelupPopupView> {
public:
    void OnInstantiate() override;
    void UpdateListeners(bool toAdd) override;
    void Close() override { view->Continue(); }

private:
    void OnChips(int chips);
};

} // namespace pino
