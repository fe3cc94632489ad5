#include "shop/slots/SlotmachinePlayerView.h"

#include "core/assets/Library.h"
#include "runtime/draw/Canvas.h"
#include "runtime/input/Button.h"
#include "ui/Labels.h"
#include "ui/players/ShowPlayer.h"
#include "ui/players/SkillRatingView.h"

namespace pino {

void SlotmachinePlayerView::OnInstantiate() {
    Object().Require<Button>().onClick.AddListener(this, [this] {
        if (slotMachinePlayer) onSlotplayerClicked.Dispatch(slotMachinePlayer->player.playerInfo);
    });
}

void SlotmachinePlayerView::SetSlotmachinePlayer(const SlotMachinePlayer& player, const KavrinUser& user) {
    const auto& info = player.player.playerInfo;
    if (number && slotMachinePlayer->player.playerInfo->uid != info->uid) number->Destroy(); // somebody else has won that
    slotMachinePlayer = player;
    ShowPlayer(Object(), info);
    if (auto* stars = Object().GetInChildren<SkillRatingView>()) stars->SetStars(info->Stars());
    if (SceneObject* frame = Object().FindDeepChild("Image_Self")) frame->SetActive(user.IsMe(*info));
    SetLabelNumber(Object(), "Text_Total_Score", player.score);
    OnShown();
}

void SlotmachinePlayerView::OnShown() {
    StopRoutines();
    if (slotMachinePlayer) StartRoutine(WatchActivity());
}

Routine SlotmachinePlayerView::WatchActivity() {
    for (;; co_await Seconds(0.25)) Object().Require<Group>().SetAlpha(slotMachinePlayer->IsActive() ? 1 : 0.5f);
}

void SlotmachinePlayerView::OtherPlayerScores(const SlotPlayerScoredData& scored) {
    if (!slotMachinePlayer || slotMachinePlayer->player.playerInfo->name != scored.name || !slotMachinePlayer->IsActive()) return;
    if (number) number->Destroy(); // many come at once when the device has slept
    number = Library::Instantiate(TemplateId::SLOTMACHINE_PLAYER_SCORE, RequireChild(Object(), "Container_Score"));
    if (!number) return;
    SetLabelNumber(Object(), "Text_Total_Score", slotMachinePlayer->score);
    SetLabelText(*number, "Text", "+" + GetWorld().System<Localisation>().GetCulture().Number(scored.score));
    number->Destroy(1);
}

void SlotmachinePlayerMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, SlotmachineEvent::PLAYER_SCORED, view, &SlotmachinePlayerView::OtherPlayerScores);
    view->onSlotplayerClicked.UpdateListener(toAdd, this, &SlotmachinePlayerMediator::OnClicked);
}

void ShowSlotmachinePlayers(SceneObject& container, const SlotMachineModel& model, const KavrinUser& user, int most) {
    const auto count = std::min(model.players.size(), std::size_t(most));
    const auto rows = container.Children();
    for (std::size_t i = 0; i < count; ++i) {
        SceneObject* row = i < rows.size() ? rows[i] : Library::Instantiate(TemplateId::SLOTMACHINE_PLAYER, container);
        if (row) row->Require<SlotmachinePlayerView>().SetSlotmachinePlayer(model.players[i], user);
    }
    for (std::size_t i = count; i < rows.size(); ++i) rows[i]->Destroy(); // fewer than at the last visit
}

} // namespace pino
