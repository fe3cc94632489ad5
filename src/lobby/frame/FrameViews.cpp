#include "lobby/frame/FrameViews.h"

#include <sstream>

#include "core/popups/PopupEvent.h"
#include "core/popups/TimeShown.h"
#include "core/scenes/RoomModel.h"
#include "events/AppEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/LobbyEvent.h"
#include "lobby/screens/LobbyPages.h"
#include "lobby/tables/GamelistModel.h"
#include "protocol/ServerCommandTypes.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"

namespace pino {

// --- The frame as a whole

void FrameMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, PopupEvent::CHANGE, this, &FrameMediator::Refresh);
    dispatcher->UpdateListener(toAdd, ScreenEvent::SCREEN_CHANGED, this, &FrameMediator::Refresh);
}

void FrameMediator::Refresh() { Object().SetActive(IsLobbyVisible(*screens, *popups)); }

void HidesWhenLow::OnRectChanged() {
    std::istringstream list(names);
    for (std::string name; list >> name;) RequireChild(Object(), name).SetActive(Object().Size().y >= below);
}

// --- Waiting at a table

void WaitingTableView::OnInstantiate() {
    OnClick(*this, "Button_Leave", onLeave);
    RequireChild(Object(), "Button_Leave").AddComponent<TimeShown>(); // it may come over the table that he has just pressed
}

void WaitingTableView::Show(bool isWaiting, int players, int seats) {
    RequireChild(Object(), "Waiting").SetActive(isWaiting);
    SetLabelTerm(Object(), "Text_Waiting", "lang/lobby/waiting", {players, seats});
    if (instead.empty()) return;
    if (SceneObject* other = Object().FindNearest(instead)) other->SetActive(!isWaiting);
}

void WaitingTableMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, GamelistEvent::MY_ENTRY_CHANGED, this, &WaitingTableMediator::OnMyEntryChanged);
    dispatcher->UpdateListener(toAdd, GamelistEvent::NEW_LIST, this, &WaitingTableMediator::Refresh);
    for (const EnumValue event : {EnumValue(GamelistEvent::SEAT_WANTED), EnumValue(LobbyEvent::QUICK_JOIN_VISIBLE)})
        dispatcher->UpdateListener(toAdd, event, this, &WaitingTableMediator::OnSeatWanted);
    dispatcher->UpdateListener(toAdd, LobbyButtonEvent::TABLE_LEAVE, this, &WaitingTableMediator::OnLeaving);
    for (const ServerCommandTypes event : {ServerCommandTypes::PLAYER_JOINED, ServerCommandTypes::PLAYER_LEFT})
        dispatcher->UpdateListener(toAdd, event, this, &WaitingTableMediator::Refresh);
    dispatcher->UpdateListener(toAdd, ServerCommandTypes::PRIVATE_GAME_RESPONSE, this, &WaitingTableMediator::OnHostAnswered);
    dispatcher->UpdateListener(toAdd, AppEvent::ENTERED_LOBBY, this, &WaitingTableMediator::OnEnteredLobby);
    view->onLeave.UpdateListener(toAdd, this, &WaitingTableMediator::OnLeave);
}

void WaitingTableMediator::Refresh() {
    const auto& mine = model->MyEntry();
    view->Show(mine && !isLeaving, mine ? static_cast<int>(mine->players.size()) : 0, mine ? mine->maxPlayers : 0);
    Follow(mine || model->isOpening || model->IsJoining());
}

// A seat may come that he has given up already: it goes again.
void WaitingTableMediator::OnMyEntryChanged() {
    isLeaving &= bool(model->MyEntry());
    Refresh();
}

void WaitingTableMediator::OnSeatWanted() {
    isLeaving = false;
    Refresh();
}

void WaitingTableMediator::OnLeaving() {
    isLeaving = true;
    Refresh();
}

// Also while no list of tables is open.
void WaitingTableMediator::Follow(bool toFollow) {
    if (model->SetFollower(this, toFollow))
        dispatcher->Dispatch(toFollow ? LobbyEvent::GAMELIST_VISIBLE : LobbyEvent::GAMELIST_INVISIBLE);
}

// Whoever has closed the list since he asked for his seat hears of it by a new one.
void WaitingTableMediator::OnHostAnswered() { Follow(true); }

// So does he who asked for another seat as his table began, and was let go there.
void WaitingTableMediator::OnEnteredLobby() {
    isLeaving = false;
    if (IsGameRoom(rooms->previousRoom)) Follow(true);
}

void WaitingTableMediator::OnLeave() { dispatcher->Dispatch(LobbyButtonEvent::TABLE_LEAVE); }

} // namespace pino
