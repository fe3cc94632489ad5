/*
 * Fills a page with lists of people: conversations, recent players, friends online and offline,
 * and the ignored. The mediator asks for the kinds of players the page needs, waits until every
 * list is known, fills them all at once and afterwards only those an event has changed. The view
 * has two forms, fold-out sections or separate columns, and picks one by what it finds among its
 * children. SetLists has to name the lists before the mediator registers, since both request and
 * display go by them.
 */
#include "social/friends/FriendsPage.h"

#include <sstream>

#include "connection/user/Contacts.h"
#include "connection/user/LoginData.h"
#include "events/ChatEvent.h"
#include "events/PlayerEvent.h"
#include "game/table/RecentPlayersModel.h"
#include "integrations/social/IFacebookService.h"
#include "people/chat/ChatModel.h"
#include "social/chat/ClanConversationView.h"
#include "ui/Labels.h"
#include "ui/lists/FoldOutPage.h"
#include "ui/lists/PageItemScrollerView.h"
#include "ui/lists/PlayerItem.h"
#include "ui/lists/Waiting.h"

namespace pino {

namespace {

// Ties a list to its name in SetLists and in the scene, its texts, and the request that brings its
// people.
struct ListKind {
    FriendList list;
    std::string_view name;
    const char* term;
    const char* emptyTerm;
    PlayerType players; // that must be asked for
};
// KindOf uses the enum value as an index, so the rows must stand in the order of FriendList.
constexpr ListKind kinds[]{
    {FriendList::RECENT_CONVERSATIONS, "Recent_Conversations", "lang/lobby/friends_screen/recent_conversation",
     "lang/lobby/friends_screen/no_messages", PlayerType::CHAT},
    {FriendList::RECENT_PLAYERS, "Recent_Players", "lang/lobby/friends_screen/recent_players",
     "lang/lobby/friends_screen/nobody_met", PlayerType::RECENT},
    {FriendList::ONLINE, "Online", "lang/lobby/friends_screen/online",
     "lang/lobby/friends_screen/nobody_online", PlayerType::FRIENDS},
    {FriendList::OFFLINE, "Offline", "lang/lobby/friends_screen/offline",
     "lang/lobby/friends_screen/nobody_offline", PlayerType::FRIENDS},
    {FriendList::IGNORED, "Ignored", "lang/lobby/friends_screen/ignored",
     "lang/lobby/friends_screen/nobody_ignored", PlayerType::IGNORE}};

const ListKind& KindOf(FriendList list) { return kinds[std::size_t(list)]; }

} // namespace

// --- The page

void FriendsPageView::SetLists(const std::string& names) {
    // Names are separated by white space and their order is kept: "Online Offline" gives two
    // lists, in that order. An unknown name throws, and a second call appends to the first.
    std::istringstream words(names);
    for (std::string name; words >> name;) {
        const auto kind = std::ranges::find(kinds, name, &ListKind::name);
        if (kind == std::end(kinds)) throw std::invalid_argument("no list of friends is called " + name);
        lists.push_back(kind->list);
    }
}

void FriendsPageView::OnInstantiate() {
    // Null when the page has columns instead of sections; later methods choose their path by this
    // pointer.
    sections = Object().GetInChildren<FoldOutPage>();
    if (!sections) {
        for (auto* column : Object().GetAllInChildren<PageItemScrollerView>()) column->keepsPosition = true;
        return;
    }
    sections->keepsPosition = true;
    sections->Init({FriendList::RECENT_CONVERSATIONS, FriendList::RECENT_PLAYERS, FriendList::ONLINE, FriendList::OFFLINE, FriendList::IGNORED});
}

void FriendsPageView::Fill(FriendList list, const std::vector<ChatPartner>& people) {
    std::vector<PageItemScrollerView::Row> rows;
    for (const ChatPartner& one : people) {
        if (one.Player())
            rows.push_back({std::make_shared<PlayerItem>(*one.Player()), TemplateId::FRIENDS_BROWSER_FRIEND});
        else if (!sections)
            rows.push_back({std::make_shared<ClanConversationItem>(one.Clan()), TemplateId::CLAN_CONVERSATION});
    }
    const ListKind& kind = KindOf(list);
    // Read again when OFFLINE is filled, so ONLINE has to come first in the lists. With two
    // friends online and none offline the text says that nobody is offline; with none at all it is
    // the hint for those without friends.
    if (list == FriendList::ONLINE) isAnyFriendOnline = !people.empty();
    if (!sections) {
        SceneObject& column = ContainerOf(list);
        if (list == FriendList::OFFLINE) // how to find friends is for those who have none
            SetLabelTerm(column, "Text_No_Data", isAnyFriendOnline ? kind.emptyTerm : "lang/lobby/friends_screen/nobody");
        return column.Require<PageItemScrollerView>().SetData(std::move(rows));
    }
    std::vector<DataItemPtr> items;
    for (const auto& row : rows) items.push_back(row.data);
    sections->SetFoldOut(list, {.items = std::move(items),
                                .term = kind.term,
                                .itemTemplate = TemplateId::FRIENDS_BROWSER_FRIEND,
                                .header = list == FriendList::ONLINE ? invitation : TemplateId::NONE,
                                .addPlaceHolders = true,
                                .emptyTerm = kind.emptyTerm});
}

void FriendsPageView::ShowFailure(const std::function<void()>& askAgain) {
    // The qualified name is needed, as the member would hide the free function. Sections get one
    // notice for the page, columns one each.
    if (sections) return pino::ShowFailure(Object(), askAgain);
    for (const FriendList list : lists) pino::ShowFailure(ContainerOf(list), askAgain);
}

SceneObject& FriendsPageView::ContainerOf(FriendList list) const {
    return RequireChild(Object(), "Container_" + std::string(KindOf(list).name));
}

// --- What it shows

void FriendsPageMediator::OnRegister() {
    if (facebook && loginData->loginType == LoginType::FACEBOOK) // a page that embeds the client logs in without it
        view->invitation = TemplateId::FACEBOOK_BUTTONS_ROW;
    else if (dispatcher->IsAnswered(PlayerEvent::INVITE_FRIENDS))
        view->invitation = TemplateId::FRIENDS_BROWSER_INVITE_ITEM;
    Show({}); // what is known already; the answer tells what has become of them
    Request();
}

void FriendsPageMediator::Request() {
    std::vector<PlayerType> types;
    // Lists may share a request: ONLINE and OFFLINE both need FRIENDS, which is asked for once.
    for (const FriendList list : view->Lists())
        if (std::ranges::find(types, KindOf(list).players) == types.end()) types.push_back(KindOf(list).players);
    dispatcher->Dispatch(PlayerEvent::PLAYER_STATUS_REQUESTED, types);
}

void FriendsPageMediator::UpdateListeners(bool toAdd) {
    view->onShow.UpdateListener(toAdd, this, &FriendsPageMediator::Request);
    dispatcher->UpdateListener(toAdd, ChatEvent::CHAT_MESSAGE_UPDATE, this, &FriendsPageMediator::OnConversations);
    dispatcher->UpdateListener(toAdd, PlayerEvent::HISTORY_PLAYERS_UPDATED, this, &FriendsPageMediator::OnRecentPlayers);
    dispatcher->UpdateListener(toAdd, PlayerEvent::FRIEND_PLAYERS_UPDATED, this, &FriendsPageMediator::OnFriends);
    dispatcher->UpdateListener(toAdd, PlayerEvent::IGNORED_PLAYERS_UPDATED, this, &FriendsPageMediator::OnIgnored);
    dispatcher->UpdateListener(toAdd, PlayerEvent::PLAYER_REQUEST_FAILED, this, &FriendsPageMediator::OnFailure);
    dispatcher->UpdateListener(toAdd, ChatEvent::CHAT_MESSAGE_UNREAD_UPDATE, this, &FriendsPageMediator::OnUnread);
}

// No value means that the answer is still awaited, while an empty vector means that there is
// nobody. Show depends on this difference.
std::optional<std::vector<ChatPartner>> FriendsPageMediator::PeopleIn(FriendList list) const {
    const auto partners = [](const std::vector<RequestedPlayer>& players) {
        return std::vector<ChatPartner>(players.begin(), players.end());
    };
    switch (list) {
    case FriendList::RECENT_CONVERSATIONS: return chat->RecentChatPartners();
    case FriendList::RECENT_PLAYERS: return partners(recentPlayers->GetPlayers());
    case FriendList::ONLINE:
        if (contacts->Friends()) return partners(contacts->OnlineFriends());
        break;
    case FriendList::OFFLINE:
        if (contacts->Friends()) return partners(contacts->OfflineFriends());
        break;
    case FriendList::IGNORED:
        if (contacts->Ignored()) return partners(*contacts->Ignored());
        break;
    }
    return std::nullopt;
}

// Nothing is filled until all lists are known. On a page with Online and Ignored, the friends
// alone change nothing; when the ignored arrive, both are filled, though only IGNORED was
// reported. This is also why an empty `changed` works at the start. If a later call finds a list
// unknown again, the next complete one refills everything.
void FriendsPageMediator::Show(std::initializer_list<FriendList> changed) {
    const auto& lists = view->Lists();
    const bool wasComplete = isComplete;
    isComplete = std::ranges::all_of(lists, [this](FriendList list) { return PeopleIn(list).has_value(); });
    if (!isComplete) return;
    for (const FriendList list : lists)
        if (!wasComplete || std::ranges::find(changed, list) != changed.end()) view->Fill(list, *PeopleIn(list));
}

void FriendsPageMediator::OnFailure() {
    // Once the lists are complete, a failed request leaves them as they are.
    if (!isComplete) view->ShowFailure([this] { Request(); });
}

void FriendsPageMediator::OnConversations() { Show({FriendList::RECENT_CONVERSATIONS}); }
void FriendsPageMediator::OnRecentPlayers() { Show({FriendList::RECENT_PLAYERS}); }
void FriendsPageMediator::OnFriends() { Show({FriendList::ONLINE, FriendList::OFFLINE}); }
void FriendsPageMediator::OnIgnored() { Show({FriendList::IGNORED}); }

// Whoever writes is there, whatever was known of him.
void FriendsPageMediator::OnUnread(const std::string& chatId) {
    if (!contacts->Friends()) return;
    const auto found = std::ranges::find(*contacts->Friends(), chatId, &RequestedPlayer::Uid);
    // The id may belong to a clan or a stranger, who is not found here, and a friend already
    // online needs no refill.
    if (found == contacts->Friends()->end() || found->IsOnline()) return;
    // The status is set before OnFriends, which reads both friend lists anew and so can show him
    // among those online.
    found->status->SetOnline(true);
    OnFriends();
}

} // namespace pino
