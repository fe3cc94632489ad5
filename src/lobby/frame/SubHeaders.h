#pragma once
#include "events/PageEvents.h"
#include "events/ScreenEvent.h"
#include "wiring/BaseMediator.h"
#include "wiring/BaseView.h"

namespace pino {

class ScreenModel;

// Tabs in the lobby's header, for the pages of clans, tournaments or the league.
class CompetitionHeaderView : public BaseView {
public:
    void OnInstantiate() override;
    // Tells it as a tap would, unless it is on already. Tabs of other headers do nothing.
    void Select(std::string_view tab);
    Signal<const std::string&> onSelected; // the tab's name
};

class CompetitionHeaderMediator : public BaseMediator<CompetitionHeaderView> {
public:
    void UpdateListeners(bool toAdd) override;
    void OnRegister() override { OnScreenChanged(); } // after a tournament the lobby opens at its page

private:
    void OnScreenChanged();
    void OnClanSection(ClanSection section);
    void OnSelected(const std::string& tab);
    Inject<ScreenModel> screens{this};
};

// The same for the pages with friends. Each tap counts, also on the page that is shown.
class FriendsHeaderView : public BaseView {
public:
    void OnInstantiate() override;
    Signal<FriendPageData> onPageButtonClicked;

private:
    FriendPage previousPage = FriendPage::HISTORY;
};

class FriendsHeaderMediator : public BaseMediator<FriendsHeaderView> {
public:
    void UpdateListeners(bool toAdd) override;

private:
    void OnClicked(const FriendPageData& pages);
};

// Shows the one of its children that belongs to the screen.
class LobbyHeaderView : public BaseView {
public:
    void SetHeader(std::string_view name);
};

class LobbyHeaderMediator : public BaseMediator<LobbyHeaderView> {
public:
    void UpdateListeners(bool toAdd) override;
    void OnRegister() override { OnScreenChanged(); }

private:
    void OnScreenChanged();
    Inject<ScreenModel> screens{this};
};

} // namespace pino
