/*
 * Two pairs of view and mediator, and the row of a list. The views know neither shop nor
 * dispatcher: they report presses through signals, and their mediators turn these into events and
 * bring back what is to be shown.
 */
#pragma once
#include "core/popups/PopupMediator.h"
#include "people/RequestedPlayer.h"
#include "runtime/layout/RecyclingList.h"

namespace pino {

class Contacts;
class KavrinUser;
class ShopService;

// The part of the shop where the player chooses whom he buys for.
class SelectFriendItemView : public BaseView {
public:
    void OnInstantiate() override;
    void SelectFriend(const std::shared_ptr<PlayerInfo>& receiver); // none: the player himself
    Signal<> onSelectFriend, onUnselectFriend;

private:
    void OnSelect() { onSelectFriend.Dispatch(); }
    void OnRemove() { onUnselectFriend.Dispatch(); }
};

class SelectFriendItemMediator : public BaseMediator<SelectFriendItemView> {
public:
    // The events tell only of later changes, so the receiver of the moment is drawn at once.
    void OnRegister() override { Refresh(); }
    void UpdateListeners(bool toAdd) override;

private:
    void Refresh();
    void OnSelect();
    void OnUnselect();
    Inject<ShopService> shop{this};
};

// The friends who can be given something.
class SelectFriendPopupView : public BasePopupView, public IListSource {
public:
    void OnInstantiate() override;
    void SetSelectableFriends(std::vector<RequestedPlayer> players);
    Signal<std::shared_ptr<PlayerInfo>> onFriendSelected;

    // 0 until the first SetSelectableFriends; the mediator's OnFailure takes that as "nothing to
    // show yet".
    int CellCount() override { return int(friends.size()); }
    float CellSize(int) override { return 52; }
    std::string CellTemplate(int index) override;
    void FillCell(SceneObject& cell, int index) override;

private:
    // The index of a cell is the index in here, so any change needs a reload of the list.
    std::vector<RequestedPlayer> friends;
    // Found in OnInstantiate, which must have run before friends are set.
    RecyclingList* list = nullptr;
};

// One of them.
class SelectableFriendView : public Component {
public:
    void OnInstantiate() override;
    void Init(SelectFriendPopupView& aPopup, std::shared_ptr<PlayerInfo> aPlayer);

private:
    void OnClick();
    Ref<SelectFriendPopupView> popup;
    // Shared, so the row keeps its player even when the popup's list is replaced.
    std::shared_ptr<PlayerInfo> player;
};

class SelectFriendPopupMediator : public PopupMediator<SelectFriendPopupView> {
public:
    void OnRegister() override;
    void UpdateListeners(bool toAdd) override;

private:
    void Request();
    void OnFriends();
    void OnFailure();
    void OnSelected(const std::shared_ptr<PlayerInfo>& receiver);
    Inject<Contacts> contacts{this};
    Inject<KavrinUser> user{this};
};

} // namespace pino
