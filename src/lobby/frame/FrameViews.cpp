#include "lobby/frame/FrameViews.h"

#include "connection/user/KavrinUser.h"
#include "connection/user/UserEvent.h"
#include "core/context/AppEvent.h"
#include "lobby/LobbyButtonEvent.h"
#include "lobby/LobbyContext.h"
#include "lobby/tables/GamelistModel.h"
#include "protocol/ServerCommandTypes.h"
#include "runtime/text/LocalizedText.h"
#include "runtime/text/Text.h"

namespace pino {

void LobbyContext::MapFrame() {
    mediationBinder.Bind<UserBarView>().To<UserBarMediator>();
    mediationBinder.Bind<WaitingTableView>().To<WaitingTableMediator>();
}

void UserBarView::Show(const std::string& name, int chips) {
    const Culture& culture = GetWorld().System<Localisation>().GetCulture();
    Object().FindDeepChild("Text_Name")->Require<Text>().SetText(name);
    Object().FindDeepChild("Text_Chips")->Require<Text>().SetText(culture.Number(std::max(chips, 0)));
}

void UserBarMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, AppEvent::USER_CHANGED, this, &UserBarMediator::Refresh);
    dispatcher->UpdateListener(toAdd, UserEvent::CHIPS_CHANGED, this, &UserBarMediator::Refresh);
}

void UserBarMediator::Refresh() { view->Show(user->Info()->name, user->Chips()); }

void WaitingTableView::OnInstantiate() {
    Object().FindDeepChild("Button_Leave")->Require<Button>().onClick.AddListener(this, [this] { onLeave.Dispatch(); });
}

void WaitingTableView::Show(bool isWaiting, int players, int seats) {
    Object().FindDeepChild("Waiting")->SetActive(isWaiting);
    Object().FindDeepChild("Invitation")->SetActive(!isWaiting);
    Object().FindDeepChild("Text_Waiting")->Require<LocalizedText>().SetTerm("lang/lobby/waiting", {players, seats});
}

void WaitingTableMediator::UpdateListeners(bool toAdd) {
    for (const GamelistEvent event : {GamelistEvent::MY_ENTRY_CHANGED, GamelistEvent::NEW_LIST})
        dispatcher->UpdateListener(toAdd, event, this, &WaitingTableMediator::Refresh);
    for (const ServerCommandTypes event : {ServerCommandTypes::PLAYER_JOINED, ServerCommandTypes::PLAYER_LEFT})
        dispatcher->UpdateListener(toAdd, event, this, &WaitingTableMediator::Refresh);
    view->onLeave.UpdateListener(toAdd, this, &WaitingTableMediator::OnLeave);
}

void WaitingTableMediator::Refresh() {
    const auto& mine = model->MyEntry();
    view->Show(mine != nullptr, mine ? static_cast<int>(mine->players.size()) : 0, mine ? mine->maxPlayers : 0);
}

void WaitingTableMediator::OnLeave() { dispatcher->Dispatch(LobbyButtonEvent::TABLE_LEAVE); }

} // namespace pino
