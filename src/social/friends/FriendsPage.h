#pragma once
#include <map>

#include "people/chat/ChatPartner.h"
#include "ui/lists/DataItem.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class ChatModel;
class Contacts;
class FoldOutPage;
class IFacebookService;
class RecentPlayersModel;
struct LoginData;

// The lists of people on the friends' screen.
enum class FriendList { RECENT_CONVERSATIONS, RECENT_PLAYERS, ONLINE, OFFLINE, IGNORED };

// A page of the friends' screen with some of the lists: on phones sections of one FoldOutPage, on desktops a
// PageItemScrollerView for each, in the child "Container_Online" and so on. <FriendsPageView lists="Online Offline"/>
class FriendsPageView : public BaseView {
public:
    Signal<> onShow; // each time it is looked at

    void SetLists(const std::string& names);
    const std::vector<FriendList>& Lists() const { return lists; }
    void Fill(FriendList list, const std::vector<ChatPartner>& people);
    void ShowFailure(const std::function<void()>& askAgain); // no list is there yet
    TemplateId invitation = TemplateId::NONE; // the first section with friends begins with a way to invite more

    void OnInstantiate() override;
    void OnShown() override { onShow.Dispatch(); }

private:
    SceneObject& ContainerOf(FriendList list) const; // on desktops
    std::vector<FriendList> lists;
    FoldOutPage* sections = nullptr; // or none
    bool isAnyFriendOnline = false;
};

class FriendsPageMediator : public BaseMediator<FriendsPageView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void Request();
    std::optional<std::vector<ChatPartner>> PeopleIn(FriendList list) const; // none while nobody knows
    void Show(std::initializer_list<FriendList> changed);
    void OnConversations();
    void OnRecentPlayers();
    void OnFriends();
    void OnIgnored();
    void OnFailure();
    void OnUnread(const std::string& chatId);

    Inject<ChatModel> chat{this};
    Inject<Contacts> contacts{this};
    Inject<IFacebookService> facebook{this}; // or none
    Inject<LoginData> loginData{this};
    Inject<RecentPlayersModel> recentPlayers{this};
    bool isComplete = false; // it is shown once all of it is known
};

} // namespace pino
