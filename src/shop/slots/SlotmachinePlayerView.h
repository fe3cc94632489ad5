#pragma once
#include "connection/user/KavrinUser.h"
#include "events/PlayerEvent.h"
#include "events/SlotmachineEvent.h"
#include "shop/slots/SlotMachineModel.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

// Somebody at the machine, and how many chips he has won there: TemplateId::SLOTMACHINE_PLAYER.
class SlotmachinePlayerView : public BaseView {
public:
    bool Shows(const SlotMachinePlayer& player) const;
    void SetSlotmachinePlayer(const SlotMachinePlayer& player, const KavrinUser& user);
    // Lets the number rise from his row when he is the one.
    void OtherPlayerScores(const SlotPlayerScoredData& scored);
    void OnInstantiate() override;
    void OnShown() override;
    Signal<const std::shared_ptr<PlayerInfo>&> onSlotplayerClicked;

private:
    Routine WatchActivity();
    std::optional<SlotMachinePlayer> slotMachinePlayer;
    Ref<SceneObject> number; // that rises
};

class SlotmachinePlayerMediator : public BaseMediator<SlotmachinePlayerView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void OnClicked(const std::shared_ptr<PlayerInfo>& player) { dispatcher->Dispatch(PlayerEvent::PLAYER_CLICKED, player); }
};

// The first of the players, a row for each.
void ShowSlotmachinePlayers(SceneObject& container, const SlotMachineModel& model, const KavrinUser& user, int most);

} // namespace pino
