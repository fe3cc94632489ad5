/*
 * Puts the players into the four seats, moves a single turn indicator between them and shows the
 * announced game beside its declarer. Init binds seat objects to players, and the later calls find
 * their seat through SeatOf, so for a player who was never seated they do nothing. An announcement
 * travels in two steps: the mediator stores it on ANOUNCE_RECEIVE, and the next PHASE_CHANGED
 * draws it. ROUND_START takes it away again.
 */
#include "table/seats/PlayersView.h"

#include "game/round/Anouncing.h"
#include "game/round/Bidding.h"
#include "game/table/GameModel.h"
#include "protocol/ServerCommandTypes.h"
#include "runtime/draw/Shape.h"
#include "runtime/text/Icon.h"
#include "runtime/text/Text.h"
#include "table/cards/CardIconView.h"
#include "table/seats/BiddingReachedView.h"
#include "table/seats/BubbleView.h"
#include "ui/Labels.h"
#include "ui/players/ShowPlayer.h"

namespace pino {

static constexpr const char* freeSeat = "lang/game/buttons/freeseat";

void SeatPlayerView::SetPlayer(const std::shared_ptr<PlayerInfo>& player) {
    SetLabelText(Object(), "Text_Name", "");
    ShowPlayer(Object(), player);
    // Comes after ShowPlayer, so that the term for a free seat replaces any name written before.
    if (player->IsFree()) SetLabelTerm(Object(), "Text_Name", freeSeat);
}

std::string SeatName(const PlayerInfo& player, const Localisation& texts) {
    return player.IsFree() ? texts.Translate(freeSeat) : player.name;
}

// --- Seats

void PlayersView::OnFirstShown() {
    SceneObject& indicator = RequireChild(Object(), "Active_Indicator");
    // Once SetActivePlayer has hung the indicator below a seat, its parent is another one, and the
    // first showing must not hide it.
    if (indicator.Parent() == &Object()) indicator.SetActive(false); // nobody's turn yet
}

void PlayersView::Init(const CardPlayers& players) {
    for (int i = 0; i < 4; ++i) seats[i] = {Object().FindDeepChild("Player_View_" + std::to_string(i)), nullptr};
    const bool areFour = players.size() == 4;
    if (!areFour && seats[2].object) seats[2].object->Destroy();
    // With three players the indices 0, 1 and 2 go to the seats 0, 1 and 3, and the object of seat
    // 2 has been destroyed above. Players beyond the fourth are left out.
    for (std::size_t i = 0; i < players.size() && i < 4; ++i)
        SetPlayer(!areFour && i == 2 ? 3 : static_cast<int>(i), players[i]);
}

void PlayersView::SetPlayer(int seat, const CardPlayerPtr& player) {
    seats[seat].player = player;
    const SceneObject* place = seats[seat].object.Get();
    if (!place) return;
    place->GetInChildren<BiddingReachedView>()->SetPlayer(player);
    // Only the bubble may be missing from a seat. The other components are used without a check.
    if (auto* bubble = place->GetInChildren<BubbleView>()) bubble->SetPlayer(player);
    place->GetInChildren<SeatPlayerView>()->SetPlayer(player->info);
    ShowIcon(*place, false);
}

SceneObject* PlayersView::SeatOf(const CardPlayerPtr& player) const {
    // A seat without a player holds null, so a null player must not be compared, or he would be
    // found at the first empty seat.
    for (const Seat& seat : seats)
        if (player && seat.player == player) return seat.object.Get();
    return nullptr;
}

void PlayersView::SetActivePlayer(const CardPlayerPtr& player) {
    const SceneObject* seat = SeatOf(player);
    if (!seat) return;
    SceneObject& indicator = RequireChild(Object(), "Active_Indicator");
    indicator.SetActive(true);
    // There is one indicator for all seats. It is stretched after the move, to fill its new
    // parent.
    indicator.SetParent(seat->FindDeepChild("Active_Pos"));
    indicator.SetRectangle(RectSettings::Stretched());
}

void PlayersView::OnPlayerChanged(const CardPlayerPtr& player) {
    // The CardPlayer stays the same object and keeps his seat, only his info is shown anew.
    if (const SceneObject* seat = SeatOf(player)) seat->GetInChildren<SeatPlayerView>()->SetPlayer(player->info);
}

// --- The announced game

void PlayersView::SetAnounce(const CardPlayerPtr& player, PinoGameType type) {
    declarer = player;
    gameType = type;
    isAnnounced = true;
}

void PlayersView::OnPhaseChanged() {
    const SceneObject* seat = SeatOf(declarer);
    if (!isAnnounced || !seat) return;
    ShowIcon(*seat, true);
    const CardSuit trump = rules::TrumpOf(gameType);
    SceneObject& icon = *seat->FindDeepChild("Game_Type_Icon");
    icon.GetInChildren<CardIconView>()->Init(trump);
    auto& sign = *icon.GetInChildren<Icon>();
    // A game with a trump shows its suit, one without shows a sign instead: a trophy for DURCH, a
    // ban for the others.
    sign.Object().SetActive(trump == CardSuit::BLANK);
    if (trump == CardSuit::BLANK) sign.SetIcon(gameType == PinoGameType::DURCH ? "trophy" : "ban");
}

void PlayersView::ResetPlayersIcons() {
    // Without this the next change of phase would bring the old game back, as the declarer and the
    // type are kept.
    isAnnounced = false;
    for (const Seat& seat : seats)
        if (seat.object) ShowIcon(*seat.object, false);
}

void PlayersView::ShowIcon(const SceneObject& seat, bool isShown) {
    for (const char* name : {"Game_Type_Icon", "Game_Type_Icon_BG"}) seat.FindDeepChild(name)->SetActive(isShown);
}

// ---

void PlayersMediator::OnRegister() {
    OnSetup();
    // Needs the seats that OnSetup fills, since it looks for the declarer among them.
    view->OnPhaseChanged();
}

void PlayersMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, PinoEvent::PHASE_CHANGED, view, &PlayersView::OnPhaseChanged);
    dispatcher->UpdateListener(toAdd, PinoEvent::ANOUNCE_RECEIVE, this, &PlayersMediator::OnReceiveAnounce);
    dispatcher->UpdateListener(toAdd, GameEvent::SETUP, this, &PlayersMediator::OnSetup);
    dispatcher->UpdateListener(toAdd, GameEvent::ACTIVE_PLAYER, view, &PlayersView::SetActivePlayer);
    dispatcher->UpdateListener(toAdd, GameEvent::PLAYER_CHANGED, view, &PlayersView::OnPlayerChanged);
    dispatcher->UpdateListener(toAdd, ServerCommandTypes::ROUND_START, view, &PlayersView::ResetPlayersIcons);
}

void PlayersMediator::OnSetup() {
    // Before the model has players the seats stay as they are, and SETUP fills them later.
    if (!gameModel->localPlayers.empty()) view->Init(gameModel->localPlayers);
}

void PlayersMediator::OnReceiveAnounce() { view->SetAnounce(bidding->Winner(), anouncing->GameType()); }

} // namespace pino
