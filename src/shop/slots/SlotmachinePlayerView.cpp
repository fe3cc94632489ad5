/*
 * Shows the players at the machine as rows, each with a total, a mark for the user himself and a
 * number when he wins. ShowSlotmachinePlayers matches the rows to the model's order and moves a
 * player's existing row rather than filling another. Each row keeps its player in
 * slotMachinePlayer, which the click, the fading and the scoring read.
 */
#include "shop/slots/SlotmachinePlayerView.h"

#include <algorithm>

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

bool SlotmachinePlayerView::Shows(const SlotMachinePlayer& player) const {
    // Rows are matched by uid, and a row that has had no player yet matches nobody.
    return slotMachinePlayer && slotMachinePlayer->player.playerInfo->uid == player.player.playerInfo->uid;
}

void SlotmachinePlayerView::SetSlotmachinePlayer(const SlotMachinePlayer& player, const KavrinUser& user) {
    const auto& info = player.player.playerInfo;
    // This must run before the new player is stored, since Shows compares with the old one.
    if (number && !Shows(player)) number->Destroy(); // somebody else has won that
    slotMachinePlayer = player;
    ShowPlayer(Object(), info);
    if (auto* stars = Object().GetInChildren<SkillRatingView>()) stars->SetStars(info->Stars());
    if (SceneObject* frame = Object().FindDeepChild("Image_Self")) frame->SetActive(user.IsMe(*info));
    SetLabelNumber(Object(), "Text_Total_Score", player.score);
    OnShown();
}

void SlotmachinePlayerView::OnShown() {
    // SetSlotmachinePlayer comes through here at each update, so without this stop the watching
    // routines would pile up.
    StopRoutines();
    if (slotMachinePlayer) StartRoutine(WatchActivity());
}

Routine SlotmachinePlayerView::WatchActivity() {
    // The body runs before the first wait, so a row is faint or clear at once and then checked
    // four times a second. No event is needed when a player becomes inactive.
    for (;; co_await Seconds(0.25)) Object().Require<Group>().SetAlpha(slotMachinePlayer->IsActive() ? 1 : 0.5f);
}

void SlotmachinePlayerView::OtherPlayerScores(const SlotPlayerScoredData& scored) {
    // The scoring message is matched by name, unlike in Shows, and inactive players get no number.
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
    // With no players this is 0, the loop is skipped and all rows are removed below.
    const int count = std::min(int(model.players.size()), most);
    auto rows = container.Children();
    for (int i = 0; i < count; ++i) {
        const SlotMachinePlayer& player = model.players[std::size_t(i)];
        // A row goes where its player goes, and with it the number that rises from it.
        auto row = std::find_if(rows.begin() + i, rows.end(),
                                [&](const SceneObject* one) { return one->Require<SlotmachinePlayerView>().Shows(player); });
        if (row == rows.end()) {
            // New rows are made only while there are fewer than needed. With rows A, B, C and
            // players D, A, B, the row of C is reused for D, while A and B keep theirs.
            if (int(rows.size()) < count) rows.push_back(&Library::Make<SlotmachinePlayerView>(TemplateId::SLOTMACHINE_PLAYER, container).Object());
            // Taken anew in both cases, because push_back may have invalidated the iterators.
            row = rows.end() - 1; // else of the last one, who has made room
        }
        // Moves the found row to place i and shifts those between by one, so their order stays: A,
        // B, C becomes C, A, B when C comes first.
        std::rotate(rows.begin() + i, row, row + 1);
        rows[std::size_t(i)]->SetSiblingIndex(i);
        rows[std::size_t(i)]->Require<SlotmachinePlayerView>().SetSlotmachinePlayer(player, user);
    }
    for (std::size_t i = std::size_t(count); i < rows.size(); ++i) rows[i]->Destroy(); // fewer than at the last visit
}

} // namespace pino
