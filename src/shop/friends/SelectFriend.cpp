/*
 * Lets the player choose who gets what he buys. The shop's item draws the receiver kept in
 * ShopService and turns its two buttons into dispatcher events; it changes no receiver itself. The
 * popup asks for the friends as soon as its mediator is registered and fills its list when they
 * have come. A press on a row goes from the row through the popup's signal to the mediator, which
 * dispatches the chosen player to the rest of the shop.
 */
#include "shop/friends/SelectFriend.h"

#include "connection/user/Contacts.h"
#include "connection/user/KavrinUser.h"
#include "core/text/PlayerNames.h"
#include "core/views/PopupContainer.h"
#include "events/PlayerEvent.h"
#include "events/ShopEvent.h"
#include "runtime/text/Text.h"
#include "shop/catalogue/ShopService.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/lists/DataItem.h"
#include "ui/lists/Waiting.h"
#include "ui/players/ShowPlayer.h"

namespace pino {

// --- In the shop

void SelectFriendItemView::OnInstantiate() {
    OnClick(*this, "Button_Select", &SelectFriendItemView::OnSelect);
    OnClick(*this, "Button_Remove", &SelectFriendItemView::OnRemove);
}

void SelectFriendItemView::SelectFriend(const std::shared_ptr<PlayerInfo>& receiver) {
    SceneObject& selected = RequireChild(Object(), "Container_Selected");
    selected.SetActive(receiver != nullptr);
    // Both halves are switched before the early return, so exactly one of them is active, with or
    // without a receiver.
    RequireChild(Object(), "Container_Unselected").SetActive(!receiver);
    if (!receiver) return;
    ShowPlayer(selected, receiver);
    ShowName(RequireChild(selected, "Text_Friend_Name").Require<Text>(), *receiver);
}

void SelectFriendItemMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ShopEvent::SELECTED_FOR_A_FRIEND, this, &SelectFriendItemMediator::Refresh);
    dispatcher->UpdateListener(toAdd, ShopEvent::UNSELECTED_FOR_A_FRIEND, this, &SelectFriendItemMediator::Refresh);
    // A failed selection puts the former receiver back and tells so with RELOADED_PRODUCTS alone;
    // without this listener the item would go on showing the wrong friend.
    dispatcher->UpdateListener(toAdd, ShopEvent::RELOADED_PRODUCTS, this, &SelectFriendItemMediator::Refresh);
    view->onSelectFriend.UpdateListener(toAdd, this, &SelectFriendItemMediator::OnSelect);
    view->onUnselectFriend.UpdateListener(toAdd, this, &SelectFriendItemMediator::OnUnselect);
}

void SelectFriendItemMediator::Refresh() { view->SelectFriend(shop->forAFriendReceiver); }
void SelectFriendItemMediator::OnSelect() { dispatcher->Dispatch(ShopEvent::FRIEND_SELECT_POPUP_REQUESTED); }
void SelectFriendItemMediator::OnUnselect() { dispatcher->Dispatch(ShopEvent::UNSELECTED_FOR_A_FRIEND); }

// --- The list

void SelectFriendPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::LOBBY);
    list = &RequireChild(Object(), "scroller").Require<RecyclingList>();
    list->SetSource(*this);
}

void SelectFriendPopupView::SetSelectableFriends(std::vector<RequestedPlayer> players) {
    friends = std::move(players);
    // The new friends must be stored before the reload, since CellCount and FillCell read them
    // from there.
    HideLoading(Object());
    list->Reload();
}

std::string SelectFriendPopupView::CellTemplate(int) { return PathOf(TemplateId::FRIENDS_SELECTABLE_FRIEND); }

void SelectFriendPopupView::FillCell(SceneObject& cell, int index) {
    cell.Require<SelectableFriendView>().Init(*this, friends[std::size_t(index)].playerInfo);
}

void SelectableFriendView::OnInstantiate() {
    Object().Require<Button>().onClick.AddListener(this, &SelectableFriendView::OnClick);
}

void SelectableFriendView::Init(SelectFriendPopupView& aPopup, std::shared_ptr<PlayerInfo> aPlayer) {
    // Filling a cell again replaces popup and player together, so a press reports the player who
    // is shown now.
    popup = &aPopup;
    player = std::move(aPlayer);
    ShowPlayer(Object(), player);
}

void SelectableFriendView::OnClick() {
    // Not set before Init: a press then does nothing.
    if (!popup) return;
    popup->onFriendSelected.Dispatch(player);
    popup->OnClickClose();
}

void SelectFriendPopupMediator::OnRegister() { Request(); }

void SelectFriendPopupMediator::Request() {
    dispatcher->Dispatch(PlayerEvent::PLAYER_STATUS_REQUESTED, std::vector{PlayerType::FOR_A_FRIEND});
}

void SelectFriendPopupMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, PlayerEvent::FRIEND_PLAYERS_UPDATED, this, &SelectFriendPopupMediator::OnFriends);
    dispatcher->UpdateListener(toAdd, PlayerEvent::PLAYER_REQUEST_FAILED, this, &SelectFriendPopupMediator::OnFailure);
    view->onFriendSelected.UpdateListener(toAdd, this, &SelectFriendPopupMediator::OnSelected);
}

void SelectFriendPopupMediator::OnFriends() {
    // No list at all counts as an empty one. This is a copy, so taking the player out leaves
    // Contacts as it was.
    auto friends = contacts->Friends().value_or(Contacts::Players());
    std::erase_if(friends, [&](const RequestedPlayer& each) { return user->IsMe(*each.playerInfo); }); // some services count him among them
    // Asked only after the player is taken out: a list of one, himself, becomes empty and ends as
    // "no friends".
    if (!friends.empty()) return view->SetSelectableFriends(std::move(friends));
    dispatcher->Dispatch(ShopEvent::FRIEND_SELECT_NO_FRIENDS);
    Object().Destroy();
}

void SelectFriendPopupMediator::OnFailure() {
    // A failure counts only while nothing is listed; friends who are shown already stay. Trying
    // again goes through Request, as at the start.
    if (view->CellCount() == 0) ShowFailure(Object(), [this] { Request(); });
}

void SelectFriendPopupMediator::OnSelected(const std::shared_ptr<PlayerInfo>& receiver) {
    dispatcher->Dispatch(ShopEvent::SELECTED_FOR_A_FRIEND, receiver);
}

} // namespace pino
