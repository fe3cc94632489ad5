/*
 * Fades hints in and out over the table and keeps them in the right layer among the popups. What
 * the hint model wants and whether the table is paused are two separate flags, from which the
 * views work out whether to appear. The mediators announce a hint when they are registered, and
 * destroy it as soon as an event shows that the player has acted or that the moment has passed.
 */
#include "table/phases/GameHints.h"

#include "core/assets/Library.h"
#include "core/popups/IPopup.h"
#include "core/popups/PopupEvent.h"
#include "core/popups/PopupModel.h"
#include "core/views/PopupContainer.h"
#include "game/cards/CardMove.h"
#include "runtime/World.h"
#include "runtime/draw/Canvas.h"
#include "runtime/motion/Tweens.h"
#include "table/phases/TableDialog.h"
#include "ui/Labels.h"

namespace pino {

void GameHintView::OnInstantiate() {
    if (SceneObject* container = GetWorld().Find("Game_Hint_Container")) {
        Object().SetParent(container);
        Object().SetRectangle(RectSettings::Stretched());
        container->MoveToFront();
    }
    // A canvas of its own lets StayInSight move the hint between layers. It has to exist before
    // the listeners are added, since that calls StayInSight at once.
    front = &Object().AddComponent<Canvas>();
    // Matches isShown, which starts as false: the first Appear(true) then really fades it in.
    Object().Require<Group>().SetAlpha(0);
    SetLabelTerm(Object(), "Text_Message", term);
}

void GameHintView::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, PopupEvent::CHANGE, this, &GameHintView::StayInSight);
    // For popups that are open already no change will be reported.
    if (toAdd) StayInSight();
}

// Before pages and behind the table's questions. Other dialogs, as its menu, may keep the player for long: it is in front of them.
void GameHintView::StayInSight() {
    auto& place = *Object().GetInChildren<TableDialogFitter>();
    const IPopup* dialog = popups->FindActiveBlocker();
    // It is the dialog that is behind, not the hint. A closable menu that is not full screen gives
    // true, and the hint goes in front of it; a full-screen page, a table question that cannot be
    // closed, or no dialog at all gives false.
    const bool isBehind = dialog && !dialog->isFullScreen && (dialog->isClosable || !IsAtTable(dialog->Go()));
    place.dialog = isBehind ? &dialog->Go() : nullptr;
    front->SetLayer(isBehind ? Layer::APP_POPUP : Layer::POPUP);
    front->SetOrder(isBehind ? 1 : -3);
    place.title = nullptr;
    // The last running full-screen popup in the list wins. Without one the title stays null.
    for (const IPopup* popup : popups->OpenPopups())
        if (popup->isFullScreen && popup->Go().IsRunning()) place.title = popup->Go().FindDeepChild("Text_Popup_Headline");
    place.Object().MarkLayout();
}

void GameHintView::Show() {
    isVisible = true;
    Appear(!isPaused);
}

void GameHintView::Hide() {
    isVisible = false;
    Appear(false);
}

void GameHintView::SetPaused(bool paused) {
    isPaused = paused;
    Appear(isVisible && !isPaused);
}

// Asking for the state it already has must do nothing: the turn hint calls this in each frame, and
// would otherwise cancel its fade and begin it anew every time.
void GameHintView::Appear(bool toAppear) {
    if (isShown == toAppear) return;
    isShown = toAppear;
    Tweens(Object()).Cancel();
    Tweens(Object()).Fade(toAppear ? 1 : 0, 0.3);
}

// --- Your turn

void YourTurnHintView::OnInstantiate() {
    GameHintView::OnInstantiate();
    waitingSince = GetWorld().GetClock().FrameTime();
}

// Show only sets the flag for this hint, so it is here that it appears. If the wait began at
// second 100, it is seen from 110 on, and from then on it gives way to covering dialogs and
// returns after them frame by frame.
void YourTurnHintView::OnFrame() {
    if (isVisible && !isPaused && GetWorld().GetClock().FrameTime() - waitingSince >= patience) Appear(!IsCovered());
}

// The table's dialogs lie in its place, unless it is elsewhere; half a hint looks broken.
bool YourTurnHintView::IsCovered() {
    if (Object().GetInChildren<TableDialogFitter>()->IsElsewhere()) return false;
    if (!dialogs) dialogs = FindPopupContainer(GetWorld(), PopupContainer::GAME); // once: this is asked each frame
    return dialogs && dialogs->GetInChildren<TableDialogFitter>(false);
}

void YourTurnHintView::SetPaused(bool paused) {
    // The mediator reports the state after each pause event, changed or not. Without this check a
    // repeated report would start the ten seconds over.
    if (isPaused == paused) return;
    isPaused = paused;
    waitingSince = GetWorld().GetClock().FrameTime();
    if (isPaused) Appear(false);
}

void YourTurnHintMediator::OnRegister() {
    GameHintMediator::OnRegister();
    // The turn may be over by the time the hint is made. The check is needed here, as an event
    // that has already passed will not end it.
    if (!table->activePlayer || !table->activePlayer->isMe || !IsGameRoom(rooms->currentRoom)) End();
}

void YourTurnHintMediator::UpdateListeners(bool toAdd) {
    GameHintMediator::UpdateListeners(toAdd);
    // The player's own answers are listed beside the server's messages, so the hint goes as soon
    // as he has decided. EnumValue lets events of different enums share one list.
    for (const EnumValue event :
         {EnumValue(PinoEvent::DABB_SEND_RETURN), EnumValue(PinoEvent::ANOUNCE_SEND), EnumValue(PinoEvent::MELDING_SEND),
          EnumValue(PinoEvent::MELDING_SEND_SEEN), EnumValue(PinoEvent::CALLING_REQUEST_CARD), EnumValue(PinoEvent::TRADING_SEND),
          EnumValue(PinoEvent::BIDDING_REQUEST_CALL), EnumValue(PinoEvent::BIDDING_REQUEST_PASS), EnumValue(PinoEvent::GIVE_UP_ANSWERED),
          EnumValue(ServerCommandTypes::PINO_CALLING_TRADE), EnumValue(GameEvent::ACTIVE_PLAYER), EnumValue(ServerCommandTypes::END_ROUND),
          EnumValue(ServerEvent::TIME_OUT)}) // nobody can play without a connection
        dispatcher->UpdateListener(toAdd, event, this, &YourTurnHintMediator::End);
    dispatcher->UpdateListener(toAdd, CardEvent::MOVED, this, &YourTurnHintMediator::OnCardMoved);
    dispatcher->UpdateListener(toAdd, PinoEvent::PHASE_CHANGED, this, &YourTurnHintMediator::OnPhaseChanged);
}

// He has played, or given a card back, also while the server's answer is on its way.
void YourTurnHintMediator::OnCardMoved(const CardMove& move) {
    // Compared by address: moves to other piles leave the hint standing.
    if (move.target == &table->discard) End();
}

void YourTurnHintMediator::OnPhaseChanged() {
    if (table->Phase() == GamePhase::END) End();
}

// --- A card for the called one

void CallingTradeBackHintMediator::OnRegister() {
    GameHintMediator::OnRegister();
    // The phase may have changed before the listeners were there, so it is checked once by hand.
    OnPhaseChanged();
}

void CallingTradeBackHintMediator::UpdateListeners(bool toAdd) {
    GameHintMediator::UpdateListeners(toAdd);
    dispatcher->UpdateListener(toAdd, CardEvent::MOVED, this, &CallingTradeBackHintMediator::OnCardMoved);
    dispatcher->UpdateListener(toAdd, PinoEvent::PHASE_CHANGED, this, &CallingTradeBackHintMediator::OnPhaseChanged);
}

void CallingTradeBackHintMediator::OnCardMoved() {
    // Looks at the pile and not at the move: whichever card moved, the hint ends once something
    // lies there.
    if (!table->discard.IsEmpty()) End(); // he has given it
}

void CallingTradeBackHintMediator::OnPhaseChanged() {
    if (table->Phase() != GamePhase::CALLING) End();
}

} // namespace pino
