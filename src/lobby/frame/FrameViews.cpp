#include "lobby/frame/FrameViews.h"

#include "core/popups/PopupEvent.h"
#include "core/screens/ScreenModel.h"
#include "events/LobbyButtonEvent.h"
#include "lobby/screens/LobbyPages.h"
#include "lobby/tables/GamelistModel.h"
#include "protocol/ServerCommandTypes.h"
#include "runtime/World.h"
#include "runtime/input/Toggle.h"
#include "ui/Labels.h"

namespace pino {

// --- The frame as a whole

void FrameMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, PopupEvent::CHANGE, this, &FrameMediator::Refresh);
    dispatcher->UpdateListener(toAdd, ScreenEvent::SCREEN_CHANGED, this, &FrameMediator::Refresh);
}

void FrameMediator::Refresh() { Object().SetActive(IsLobbyVisible(*screens, *popups)); }

// --- Tabs

void LobbyFooterView::OnInstantiate() {
    const auto pages = OfferedPages(GetWorld());
    for (Toggle* tab : Object().GetAllInChildren<Toggle>()) {
        const auto page = std::ranges::find(pages, tab->Object().Name(), &LobbyPage::tab);
        tab->Object().SetActive(page != pages.end());
        if (page == pages.end()) continue;
        tabs.emplace_back(page->screen, tab);
        tab->onClick.AddListener(this, [this, screen = page->screen] { onScreenButtonClicked.Dispatch(screen); });
    }
}

void LobbyFooterView::SetScreen(AppScreen screen) {
    for (const auto& [page, tab] : tabs)
        if (page == screen) tab->SetOnSilently(true);
}

void LobbyFooterMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ScreenEvent::SCREEN_CHANGED, this, &LobbyFooterMediator::OnScreenChanged);
    view->onScreenButtonClicked.UpdateListener(toAdd, this, &LobbyFooterMediator::OnClicked);
}

void LobbyFooterMediator::OnScreenChanged() { view->SetScreen(screens->Screen()); }

// --- Waiting at a table

void WaitingTableView::OnInstantiate() {
    RequireChild(Object(), "Button_Leave").Require<Button>().onClick.AddListener(this, [this] { onLeave.Dispatch(); });
}

void WaitingTableView::Show(bool isWaiting, int players, int seats) {
    RequireChild(Object(), "Waiting").SetActive(isWaiting);
    if (SceneObject* invitation = Object().FindDeepChild("Invitation")) invitation->SetActive(!isWaiting);
    SetLabelTerm(Object(), "Text_Waiting", "lang/lobby/waiting", {players, seats});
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
