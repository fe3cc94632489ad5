#include "lobby/quickplay/QuickJoinPopup.h"

#include "connection/user/KavrinUser.h"
#include "core/popups/PopupModel.h"
#include "core/screens/OtherPlaces.h"
#include "core/views/PopupContainer.h"
#include "events/LobbyButtonEvent.h"
#include "events/LobbyEvent.h"
#include "integrations/ads/IAdService.h"
#include "lobby/tables/GamelistModel.h"
#include "lobby/tables/SeatViews.h"
#include "profile/Settings.h"
#include "protocol/ServerCommandTypes.h"
#include "runtime/layout/Screen.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"

namespace pino {

void QuickJoinPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetStretchedPopupParent(Object(), PopupContainer::LOBBY_PAGE); // what the other players' cards lead to opens in front of it
    OnClick(*this, "Button_Back", onClickBack);
    seats = RequireChild(Object(), "Seats").Children();
    Refresh();
    SetLabelTerm(Object(), "Text_Status", "lang/lobby/gamelistbrowser/quickjoin_players", {1, 3}); // the player himself
}

void QuickJoinPopupView::Init(int newMaxBet, bool newAllowsCustomRules) {
    maxBet = newMaxBet;
    allowsCustomRules = newAllowsCustomRules;
    ShowTerms();
}

void QuickJoinPopupView::Listen(bool toAdd) {
    if (!entry) return;
    entry->onPlayerJoined.UpdateListener(toAdd, this, &QuickJoinPopupView::Refresh);
    entry->onPlayersChanged.UpdateListener(toAdd, this, &QuickJoinPopupView::Refresh);
}

void QuickJoinPopupView::SetMyEntry(GamelistEntryPtr newEntry) {
    if (newEntry == entry) return;
    Listen(false);
    const bool begins = !newEntry && entry->IsFull(); // it leaves the list before the game is there
    entry = std::move(newEntry);
    Listen(true);
    if (!begins) Refresh();
}

void QuickJoinPopupView::Refresh() {
    if (entry && entry->players.empty()) return; // a table that stays in the list is empty there once its game begins
    ShowSeats(seats, entry.get());
    RequireChild(Object(), "Container_Hourglass").SetActive(!entry || !entry->IsFull());
    RequireChild(Object(), "Text_Ready").SetActive(entry && entry->IsFull());
    ShowTerms();
    if (!entry) return SetLabelTerm(Object(), "Text_Status", "lang/lobby/quickjoin/status_searching");
    SetLabelTerm(Object(), "Text_Status", "lang/lobby/gamelistbrowser/quickjoin_players",
                 {static_cast<int>(entry->players.size()), entry->maxPlayers});
}

// What he would agree to, until there is a table that says what it asks for.
void QuickJoinPopupView::ShowTerms() {
    const int stake = entry ? entry->chips : maxBet;
    const char* const term = !entry ? "lang/lobby/quickjoin/max_bet" : stake > 0 ? "lang/game/ui/chips" : "lang/lobby/table/no_stake";
    SetLabelTerm(Object(), "Text_Max_Bet", term, {stake});
    const bool isSpecial = entry ? !entry->customRules.empty() : allowsCustomRules;
    SetLabelTerm(Object(), "Text_Custom_Rules", isSpecial ? "lang/lobby/quickjoin/custom_rules_active"
                                                          : "lang/lobby/quickjoin/custom_rules_inactive");
}

// --- Its place in the lobby

void QuickJoinPopupMediator::OnRegister() {
    view->Init(std::min(user->MaxBet(), settings->QuickPlayMaxBet()), settings->QuickPlayAllowsCustomRules());
    ShowBanner();
    if (tables->SetFollower(this, true)) dispatcher->Dispatch(LobbyEvent::GAMELIST_VISIBLE);
    StartRoutine(Search());
}

// On a phone that lies it would cover the way back, and on any the page that he reads meanwhile.
void QuickJoinPopupMediator::ShowBanner() {
    const Screen& screen = view->GetWorld().System<Screen>();
    const bool hasRoom = popups->Top() == this && (screen.IsPortrait() || !screen.IsMobile());
    if (hasRoom && ads->IsDue(AdId::SELECT_TABLE)) ads->ShowBanner({});
    else ads->HideBanner();
}

// How long it looks is the server's business. But the table that it has found may close: nobody waits for a seat that he was not
// promised. It also leaves the list right before its game begins.
Routine QuickJoinPopupMediator::Search() {
    constexpr double patience = 15;
    for (;;) {
        dispatcher->Dispatch(LobbyEvent::QUICK_JOIN_VISIBLE);
        co_await Seconds(0, [this] { return view->HasTable(); });
        do {
            co_await Seconds(0, [this] { return !view->HasTable(); });
            co_await Until([this] { return view->HasTable(); }, patience);
        } while (view->HasTable());
        view->Refresh(); // it no longer says that he sits somewhere
    }
}

void QuickJoinPopupMediator::OnRemove() {
    ads->HideBanner();
    if (tables->SetFollower(this, false)) dispatcher->Dispatch(LobbyEvent::GAMELIST_INVISIBLE);
}

void QuickJoinPopupMediator::UpdateListeners(bool toAdd) {
    view->onClickBack.UpdateListener(toAdd, this, &QuickJoinPopupMediator::Close);
    view->GetWorld().System<Screen>().onOrientationChanged.UpdateListener(toAdd, this, &QuickJoinPopupMediator::ShowBanner);
    dispatcher->UpdateListener(toAdd, PopupEvent::CHANGE, this, &QuickJoinPopupMediator::ShowBanner);
    dispatcher->UpdateListener(toAdd, GamelistEvent::MY_ENTRY_CHANGED, this, &QuickJoinPopupMediator::OnMyEntryChanged);
    dispatcher->UpdateListener(toAdd, LobbyEvent::QUICK_JOIN_FAILED, this, &QuickJoinPopupMediator::OnFailed);
    for (const EnumValue place : otherPlaces) dispatcher->UpdateListener(toAdd, place, this, &QuickJoinPopupMediator::Close);
    // Whatever the server refuses ends the search; its own message says why.
    using enum ServerCommandTypes;
    for (const ServerCommandTypes refusal :
         {ERROR, BANNED_FROM_NEW_GAME, NOT_ENOUGH_CHIPS, NOT_ENOUGH_EXPERIENCE, NOT_ENOUGH_TRUST})
        dispatcher->UpdateListener(toAdd, refusal, this, &QuickJoinPopupMediator::OnFailed);
}

void QuickJoinPopupMediator::Close() {
    dispatcher->Dispatch(LobbyButtonEvent::TABLE_LEAVE, true);
    Go().Destroy();
}

} // namespace pino
