#pragma once
#include "events/PageEvents.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

// The lobby's screen with friends; beside a Pager with a page for each FriendPage. The tabs in the lobby's header turn it.
class FriendsScreenView : public BaseView {
public:
    void SetPage(FriendPage page);
};

class FriendsScreenMediator : public BaseMediator<FriendsScreenView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void OnPage(const FriendPageData& pages) { view->SetPage(pages.current); }
};

} // namespace pino
