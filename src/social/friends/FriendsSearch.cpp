/*
 * Carries a typed name from the search bar to a request for players and shows whoever is found.
 * The bar hands its trimmed text to the view's onSearch, the mediator turns it into
 * FRIENDS_REQUESTED, and SEARCH_PLAYERS_RECEIVED goes straight to ShowResult. Results stand in a
 * FoldOutPage if the view has one, otherwise in a PageItemScrollerView.
 */
#include "social/friends/FriendsSearch.h"

#include "base/Encoding.h"
#include "connection/user/KavrinUser.h"
#include "core/config/AppConfig.h"
#include "events/PlayerEvent.h"
#include "runtime/World.h"
#include "runtime/input/Input.h"
#include "social/friends/FriendsPage.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/inputs/KavrinInputField.h"
#include "ui/lists/FoldOutPage.h"
#include "ui/lists/PageItemScrollerView.h"
#include "ui/lists/PlayerItem.h"
#include "ui/lists/Waiting.h"

namespace pino {

void FriendSearchbar::OnInstantiate() {
    input = &RequireChild(Object(), "InputField").Require<InputField>();
    MakeSearchField(*input);
    OnClick(*this, "Button_Search", &FriendSearchbar::Search);
    // An edit that empties the field is passed on too, and the mediator has a case of its own for
    // empty text.
    input->onEdited.AddListener(this, [this] {
        if (enableLiveSearch) Search();
    });
}

void FriendSearchbar::Search() { onSearchClicked.Dispatch(std::string(Trimmed(input->GetText()))); }

// Wherever the player is on its page, but not behind a popup.
bool FriendSearchbar::OnKey(const KeyEvent& event) {
    if (!event.Pressed(Key::RETURN) || !GetWorld().System<Input>().IsReachable(input->Object())) return false;
    Search();
    return true;
}

void FriendsSearchView::OnInstantiate() {
    Object().GetInChildren<FriendSearchbar>()->onSearchClicked.AddListener(this, [this](const std::string& text) { onSearch.Dispatch(text); });
    sections = Object().GetInChildren<FoldOutPage>();
    if (sections) sections->Init({FriendList::ONLINE});
}

void FriendsSearchView::ShowResult(const std::vector<RequestedPlayer>& players) {
    std::vector<DataItemPtr> items;
    for (const RequestedPlayer& player : players) items.push_back(std::make_shared<PlayerItem>(player));
    // The result borrows the section of FriendList::ONLINE, the one that Init was given. The
    // header is chosen by players, as items may already have been moved from at that point.
    if (sections)
        return sections->SetFoldOut(FriendList::ONLINE, {.items = std::move(items),
                                                         .term = "lang/lobby/friends_screen/online",
                                                         .itemTemplate = TemplateId::FRIENDS_BROWSER_FRIEND,
                                                         .header = players.empty() ? TemplateId::FRIENDS_BROWSER_NO_SEARCH_RESULTS : TemplateId::NONE});
    auto& list = *Object().GetInChildren<PageItemScrollerView>();
    if (items.empty()) return list.SetNoResult(TemplateId::FRIENDS_BROWSER_NO_SEARCH_RESULTS);
    list.SetData(items, TemplateId::FRIENDS_BROWSER_FRIEND);
}

void FriendsSearchView::Clear() { sections ? sections->Clear() : Object().GetInChildren<PageItemScrollerView>()->Clear(); }

void FriendsSearchMediator::UpdateListeners(bool toAdd) {
    view->onSearch.UpdateListener(toAdd, this, &FriendsSearchMediator::Search);
    dispatcher->UpdateListener(toAdd, PlayerEvent::SEARCH_PLAYERS_RECEIVED, view, &FriendsSearchView::ShowResult);
}

void FriendsSearchMediator::Search(const std::string& text) {
    const Event question(PlayerEvent::FRIENDS_REQUESTED, RequestPlayerData{PlayerType::SEARCH, text});
    // The old list is cleared only when a search will really be made. Without premium time the
    // question still goes out, but RequestPlayersCommand answers it with the premium tour, so the
    // list stays as it is.
    if (!text.empty() && user->HasPremium()) {
        view->Clear();
        AskForList(view->Object(), *dispatcher, question);
    } else if (!text.empty()) {
        dispatcher->Dispatch(question); // is answered by what premium time is good for
    } else if (!Object().GetWorld().System<AppConfig>().IsMobileFlow()) {
        HideLoading(view->Object()); // whatever he looked for before is not shown any more
        // A LOBBY request also raises the search counter in RequestPlayersCommand, so a late
        // answer to the previous search is dropped.
        dispatcher->Dispatch(PlayerEvent::FRIENDS_REQUESTED, RequestPlayerData{PlayerType::LOBBY});
    }
}

} // namespace pino
