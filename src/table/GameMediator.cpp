/*
 * Links the events of the game to the view of the cards and answers those that need the state of
 * the round. Plain card movements go straight to the view; a played card, a won trick, or a change
 * of phase, player or pause ends in UpdateHand, which works out afresh from the model whether the
 * own hand takes a card and which cards are dimmed. Taps run the other way, from the view to the
 * dispatcher. The events that end the round or leave the table destroy the object, and with it
 * this round's view.
 */
#include "table/GameMediator.h"

#include "events/AppEvent.h"
#include "events/ServerEvent.h"
#include "game/commands/ShowEvent.h"
#include "game/round/Anouncing.h"
#include "game/round/Calling.h"
#include "game/round/Playing.h"
#include "game/rules/Tricks.h"
#include "protocol/ServerCommandTypes.h"
#include "table/PauseEvents.h"

namespace pino {

// Runs once to add and once to remove: toAdd is handed to every call, so whatever is listed here
// is also released again. `show` binds a method of the view, `listen` one of this class.
void GameMediator::UpdateListeners(bool toAdd) {
    const auto show = [&](EnumValue event, auto function) { dispatcher->UpdateListener(toAdd, event, view, function); };
    const auto listen = [&](EnumValue event, auto function) { dispatcher->UpdateListener(toAdd, event, this, function); };

    show(CardEvent::CREATED, &GameView::CreateCards);
    show(CardEvent::DESTROYED, &GameView::DestroyCards);
    show(CardEvent::SORTED, &GameView::SortCards);
    show(CardEvent::MOVED, &GameView::MoveCards);
    show(CardEvent::FLIPPED, &GameView::FlipCards);
    show(CardEvent::DEALED, &GameView::DealCards);
    show(CardEvent::SYNCHRONIZED, &GameView::SynchronizeCards);
    listen(CardEvent::PLAYED, &GameMediator::OnPlayedCard);
    listen(CardEvent::WON, &GameMediator::OnWonTrick);

    listen(GameEvent::ACTIVE_PLAYER, &GameMediator::OnPhaseOrPlayerChanged);
    listen(PinoEvent::PHASE_CHANGED, &GameMediator::OnPhaseOrPlayerChanged);
    listen(ShowEvent::GIVE_BACK, &GameMediator::UpdateHand);
    for (const EnumValue event : pauseEvents) listen(event, &GameMediator::UpdateHand);

    for (const ShowEvent event : {ShowEvent::SCORE, ShowEvent::REPLAY_VOTE}) listen(event, &GameMediator::ClearHands);

    // The next round has cards of its own; otherwise the table is left.
    for (const EnumValue event :
         {EnumValue(ServerCommandTypes::ROUND_START), EnumValue(GameEvent::CLOSE), EnumValue(ServerEvent::RECONNECT),
          EnumValue(AppEvent::RESTART_TUTORIAL), EnumValue(AppEvent::ENTERED_TOURNAMENT), EnumValue(AppEvent::ENTERED_LOBBY),
          EnumValue(AppEvent::RESTARTED_AUTO_LOGIN)})
        listen(event, &GameMediator::OnClosed);
    listen(AppEvent::UNLOAD_SCENE, &GameMediator::OnSceneUnloaded);

    view->onCardTapped.UpdateListener(toAdd, this, &GameMediator::OnTappedCard);
}

void GameMediator::OnPhaseOrPlayerChanged() {
    // BLANK hides the marks, so none are seen before something is announced.
    view->ShowTrump(anouncing->IsAnnounced() ? anouncing->Trump() : CardSuit::BLANK);
    UpdateHand();
}

// Holds no state of its own, so it can be called after any event, however often.
void GameMediator::UpdateHand() {
    // Whoever has called a card gives none before it has come.
    view->SetTakesCards(TakesCards(), gameModel->Phase() != GamePhase::CALLING || calling->calledCardReceived);
    ShowForbidden();
}

bool GameMediator::TakesCards() const {
    const CardPlayerPtr& player = gameModel->activePlayer;
    if (!player || !player->isMe) return false;
    switch (gameModel->Phase()) {
        case GamePhase::DABB:
        case GamePhase::TRADING:
            return !gameModel->paused; // the dialog that they go to is out of sight
        // While the called card is awaited, the hand is open; once it has come, only as long as
        // the discard pile is empty, so that one card goes back and not two.
        case GamePhase::CALLING:
            // First the called card lies there, then the one that goes back.
            return !calling->calledCardReceived || gameModel->discard.IsEmpty();
        case GamePhase::PLAYING:
            return !playing->HasPlayed(player);
        default:
            return false;
    }
}

void GameMediator::ShowForbidden() {
    // Outside the user's own turn in PLAYING the list stays empty, and is still passed on: that is
    // what gives cards dimmed earlier their normal look back.
    Cards forbidden;
    const CardPlayerPtr& player = gameModel->activePlayer;
    if (player && player->isMe && gameModel->Phase() == GamePhase::PLAYING && !playing->HasPlayed(player))
        for (const CardPtr& card : gameModel->hands[0].GetCards())
            if (!playing->IsLegalCard(card)) forbidden.push_back(card);
    view->ShowForbidden(forbidden);
}

void GameMediator::OnPlayedCard(const Moves& moves) {
    view->PlayCards(moves);
    OnPhaseOrPlayerChanged();
}

void GameMediator::OnWonTrick(const Moves& moves) {
    // This locks the hand in the view until the trick is gone. What UpdateHand allows right after
    // it is only remembered there and takes effect with the unlocking.
    view->WonCards(moves);
    UpdateHand();
    const Cards& trick = playing->LastTrick();
    if (trick.empty()) return;
    std::vector<CardFace> faces;
    for (const CardPtr& card : trick) faces.push_back(card->Face());
    // TrickWinner gives an index into the faces. They were copied in the order of the trick, so
    // the same index finds the card; an empty trick has left above, as it has no winner.
    view->ShowWinning(trick[rules::TrickWinner(faces, anouncing->Trump())], trick);
}

void GameMediator::OnClosed() { Object().Destroy(); }

void GameMediator::OnSceneUnloaded(Scenes scene) {
    if (scene == Scenes::TUTORIAL_SCENE) Object().Destroy();
}

// Who gives up, or fails before the last trick, leaves cards in them: what comes after the round lies in their place.
void GameMediator::ClearHands() {
    for (CardStack& hand : gameModel->hands) view->DestroyCards({&hand, hand.GetCards()});
}

// The view has closed the hand before it reports the tap. UpdateHand opens it again if the model
// still wants a card after the dispatch; without it, a tap that changed nothing would leave the
// hand closed.
void GameMediator::OnTappedCard(const CardAction& action) {
    dispatcher->Dispatch(CardEvent::TAPPED, action);
    UpdateHand();
}

} // namespace pino
