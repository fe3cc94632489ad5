/*
 * Shows how the players stand after a round, with numbers that count up. The popup makes one row
 * for each player, and the row fills in his picture, points and, where wanted, chips. Pressing OK
 * does not close the popup: it waits there until the next round starts or the result of the game
 * comes.
 */
#include "table/phases/PlayerResultView.h"

#include "core/assets/Library.h"
#include "protocol/ServerCommandTypes.h"
#include "runtime/input/Button.h"
#include "runtime/motion/Tweens.h"
#include "table/seats/PlayersView.h"
#include "ui/ChipsCounterView.h"
#include "ui/Labels.h"

namespace pino {

void CountUp(SceneObject& label, int number, bool hasPlus) {
    constexpr double seconds = 1;
    constexpr float largest = 1.1f;
    // Holds the label by reference, so the label must live as long as the counting. The number and
    // the plus are copied.
    const auto show = [&label, number, hasPlus](float part) {
        ShowSignedNumber(label, ChipsCounterView::ValueAt(0, number, part), hasPlus);
        const float size = ChipsCounterView::SizeAt(0, number, part, largest);
        label.SetScale({size, size, 1});
    };
    // Sets text and size at once, so the template's own text does not show before the first step.
    show(0);
    if (number > 0) Tweens(label).Value(0, 1, seconds, &label, show);
}

void PlayerResultView::Init(const CardPlayer& player) {
    Object().Require<SeatPlayerView>().SetPlayer(player.info);
    RequireChild(Object(), "Mine").SetActive(player.isMe);
    CountUp(RequireChild(Object(), "Player_Points"), player.points);
    SetClickable(false);
}

void PlayerResultView::SetClickable(bool isClickable) {
    // The template must have a Button somewhere below, since the pointer is used unchecked.
    Button& picture = *Object().GetInChildren<Button>();
    picture.disabledTint = {}; // it is no less there
    picture.SetInteractable(isClickable);
}

void PlayerResultView::Init(const CardPlayer& player, int chips, bool isChipsGame) {
    Init(player);
    RequireChild(Object(), "Chips_Container").SetActive(isChipsGame);
    CountUp(RequireChild(Object(), "Player_Chips"), chips, true);
}

// ---

void IntermediateResultPopupView::OnInstantiate() {
    TablePopupView::OnInstantiate();
    Connect("Button_Ok", onOk);
    // The next round begins when everybody has read the last one's result.
    onOk.AddListener(this, [this] {
        // Also runs when the popup is closed by Close, which sends the same signal as the button.
        RequireChild(Object(), "Button_Ok").SetActive(false);
        RequireChild(Object(), "Button_Please_Wait").SetActive(true);
    });
}

// Meant to be called once, as each call adds its rows to those already there.
void IntermediateResultPopupView::Init(const CardPlayers& players, int remainingRounds) {
    ShowRoundsLeft(RequireChild(Object(), "Remaining_Rounds"), remainingRounds);
    for (const CardPlayerPtr& player : players) {
        auto& row = Library::Make<PlayerResultView>(TemplateId::PLAYER_RESULT_SCORE, RequireChild(Object(), "Player_Content"));
        row.Init(*player);
        seats[player->seat] = &row.Object().Require<SeatPlayerView>();
    }
}

void IntermediateResultPopupMediator::UpdateListeners(bool toAdd) {
    TablePopupMediator::UpdateListeners(toAdd);
    view->onOk.UpdateListener(toAdd, this, &IntermediateResultPopupMediator::OnOk);
    // Either notice ends the waiting, since after the last round no other one starts.
    dispatcher->UpdateListener(toAdd, ServerCommandTypes::ROUND_START, this, &IntermediateResultPopupMediator::End);
    dispatcher->UpdateListener(toAdd, ServerCommandTypes::GAME_RESULT, this, &IntermediateResultPopupMediator::End);
}

} // namespace pino
