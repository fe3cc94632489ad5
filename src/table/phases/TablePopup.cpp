/*
 * What the dialogs of a table share: their place among the popups, hiding during a pause, names
 * that follow a change of player, and labels for numbers and rounds. Names are updated through the
 * seats map, which ShowPlayer or a derived view has to fill.
 */
#include "table/phases/TablePopup.h"

#include "core/views/PopupContainer.h"
#include "runtime/draw/Canvas.h"
#include "runtime/motion/Tweens.h"
#include "runtime/templates/Theme.h"
#include "runtime/text/Text.h"
#include "table/seats/PlayersView.h"
#include "ui/Labels.h"

namespace pino {

void TablePopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::GAME);
}

void TablePopupView::SetPaused(bool isPaused) {
    Group& group = Object().Require<Group>();
    group.SetInteractable(!isPaused); // keys, too
    group.SetBlocksPointer(!isPaused);
    Object().MarkLayout(); // gives back the names that it covers
    // Input is switched off at once above, so no press gets through during the 0.15 seconds of
    // fading.
    Tweens(Object()).Fade(isPaused ? 0 : 1, 0.15);
}

void TablePopupView::OnPlayerChanged(const CardPlayerPtr& player) {
    // A seat that is not named in this dialog is passed over.
    if (const auto shown = seats.find(player->seat); shown != seats.end()) shown->second->SetPlayer(player->info);
}

void TablePopupView::ShowPlayer(const CardPlayer& player) {
    auto* sign = Object().GetInChildren<SeatPlayerView>();
    sign->SetPlayer(player.info);
    // Replaces the whole map: after a second call the former seat no longer changes the sign.
    seats = {{player.seat, sign}};
    SetLabelTerm(Object(), "Player_Hand", HandTypeTerm(player.handType));
}

Button& TablePopupView::Connect(const char* name, Signal<>& signal) {
    Button& button = Object().FindDeepChild(name)->Require<Button>();
    // The signal is captured by reference, so it must live as long as the listener, as a member of
    // the view does.
    button.onClick.AddListener(this, [&signal] { signal.Dispatch(); });
    return button;
}

void ShowSignedNumber(SceneObject& label, int number, bool hasPlus) {
    const char* color = number > 0 ? "positive" : number < 0 ? "negative" : "text";
    auto& text = label.Require<Text>();
    // With hasPlus, 5 becomes "+5", while 0 stays without a sign.
    text.SetText((hasPlus && number > 0 ? "+" : "") + label.GetWorld().System<Localisation>().GetCulture().Number(number));
    text.SetColor(label.GetWorld().System<Theme>().GetColor(color));
}

void ShowRoundsLeft(SceneObject& label, int rounds) {
    // The last round is the one with 0 rounds left, or fewer.
    const char* term = rounds > 0 ? "game/popups/table_info/rounds" : "game/popups/table_info/last_round";
    SetLabelTerm(label, term, TextValues{rounds});
}

} // namespace pino
