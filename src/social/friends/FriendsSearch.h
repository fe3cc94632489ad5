#pragma once
#include "people/RequestedPlayer.h"
#include "runtime/input/Keys.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class FoldOutPage;
class InputField;
class KavrinUser;

// Where a name is typed: "InputField" and "Button_Search".
class FriendSearchbar : public Component, public IKeyHandler {
public:
    bool enableLiveSearch = false; // searches while somebody types
    Signal<const std::string&> onSearchClicked;

    void OnInstantiate() override;
    bool OnKey(const KeyEvent& event) override;

private:
    void Search();
    InputField* input = nullptr;
};

// Finds players by their names. Below it stand a FriendSearchbar and a list: on phones a FoldOutPage, on
// desktops a PageItemScrollerView.
class FriendsSearchView : public BaseView {
public:
    Signal<const std::string&> onSearch;
    void ShowResult(const std::vector<RequestedPlayer>& players);
    void Clear(); // until there is a new one
    void OnInstantiate() override;

private:
    FoldOutPage* sections = nullptr; // or none
};

class FriendsSearchMediator : public BaseMediator<FriendsSearchView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void Search(const std::string& text);
    Inject<KavrinUser> user{this};
};

} // namespace pino
