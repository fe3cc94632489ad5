/*
 * Chooses the header for the screen and keeps its tabs in step with the page. For competitions
 * control runs in a circle: a change of screen or clan section selects a tab, the tab going on is
 * told by onSelected, and the mediator dispatches the event for its name, just as after a tap.
 * Friends' tabs report clicks instead, together with the page before.
 */
#include "lobby/frame/SubHeaders.h"

#include "core/assets/AssetIds.h"
#include "core/config/AppConfig.h"
#include "core/screens/ScreenModel.h"
#include "events/ClanEvent.h"
#include "events/CompetitionEvent.h"
#include "events/LobbyButtonEvent.h"
#include "runtime/input/Toggle.h"
#include "runtime/templates/Templates.h"
#include "ui/Appear.h"
#include "ui/ButtonViews.h"

namespace pino {

namespace {

// The tabs of several headers in one table, with events of different enums held as EnumValue. The
// names must stay unique, because OnSelected dispatches for every row that matches.
const struct {
    std::string_view tab;
    EnumValue event;
} competitionTabs[] = {{"Button_Back", CompetitionEvent::MAIN},
                       {"Button_Home", ClanPageEvent::HOUSE},
                       {"Button_League", ClanPageEvent::LEAGUE},
                       {"Button_Search_Clans", ClanPageEvent::SEARCH},
                       {"Button_Inbox", ClanPageEvent::INBOX},
                       {"Button_Back_Tournaments", CompetitionEvent::MAIN},
                       {"Button_Upcoming_Tournaments", TournamentPageEvent::UPCOMING},
                       {"Button_Finished_Tournaments", TournamentPageEvent::FINISHED},
                       {"Button_Back_League", CompetitionEvent::MAIN}};

} // namespace

void CompetitionHeaderView::OnInstantiate() {
    for (Toggle* tab : Object().GetAllInChildren<Toggle>())
        tab->onValueChanged.AddListener(this, [this, tab](bool on) {
            // Only going on counts. Otherwise the tab that goes off would tell its event as well.
            if (on) onSelected.Dispatch(tab->Object().Name());
        });
    // A page that is not there is not offered.
    SceneObject* league = Object().FindDeepChild("Button_League");
    // A header for other pages may lack this tab, hence the test for null below.
    const std::string page(InfoOf(TemplateId::PAGE_CLAN_LEAGUE_SCREEN).path);
    if (league && !GetWorld().System<Templates>().Exists(page)) league->SetActive(false);
}

void CompetitionHeaderView::Select(std::string_view tab) {
    if (SceneObject* found = Object().FindDeepChild(tab)) found->Require<Toggle>().SetOn(true);
}

void CompetitionHeaderMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ScreenEvent::SCREEN_CHANGED, this, &CompetitionHeaderMediator::OnScreenChanged);
    dispatcher->UpdateListener(toAdd, ClanEvent::SCREEN, this, &CompetitionHeaderMediator::OnClanSection);
    view->onSelected.UpdateListener(toAdd, this, &CompetitionHeaderMediator::OnSelected);
}

// On CLAN this puts on Button_Home, and OnSelected then dispatches ClanPageEvent::HOUSE. The names
// differ between the headers, so each mediator can try the same name and only the header that has
// the tab reacts.
void CompetitionHeaderMediator::OnScreenChanged() {
    if (screens->Screen() != AppScreen::COMPETITION) return;
    switch (screens->CompetitionScreen()) {
    case CompetitionSubScreen::CLAN: return view->Select("Button_Home");
    case CompetitionSubScreen::TOURNAMENT: return view->Select("Button_Upcoming_Tournaments");
    case CompetitionSubScreen::LEAGUE: return view->Select("Button_Main_League");
    default: return;
    }
}

// Leaving the sections is a selection too: NONE puts on Button_Back, which leads to
// CompetitionEvent::MAIN. There is no default, so a compiler can warn when a section is added to
// the enum and not handled here.
void CompetitionHeaderMediator::OnClanSection(ClanSection section) {
    switch (section) {
    case ClanSection::NONE: return view->Select("Button_Back");
    case ClanSection::HOME: return view->Select("Button_Home");
    case ClanSection::LEAGUE: return view->Select("Button_League");
    case ClanSection::SEARCH: return view->Select("Button_Search_Clans");
    case ClanSection::INBOX: return view->Select("Button_Inbox");
    }
}

// A tab without a row in the table, such as Button_Main_League, is lit but dispatches nothing.
void CompetitionHeaderMediator::OnSelected(const std::string& tab) {
    for (const auto& [name, event] : competitionTabs)
        if (name == tab) dispatcher->Dispatch(event);
}

// --- Friends

void FriendsHeaderView::OnInstantiate() {
    static constexpr std::pair<std::string_view, FriendPage> tabs[] = {{"Button_History", FriendPage::HISTORY},
                                                                       {"Button_Friend", FriendPage::FRIEND},
                                                                       {"Button_Ignore", FriendPage::IGNORE},
                                                                       {"Button_Search", FriendPage::SEARCH}};
    for (const auto& [name, page] : tabs)
        if (SceneObject* tab = Object().FindDeepChild(name))
            tab->Require<ToggleButtonView>().onClick.AddListener(this, [this, page] {
                // The exchange remembers the new page and hands out the old one. A first tap on
                // the search gives HISTORY and SEARCH, a second one SEARCH and SEARCH.
                onPageButtonClicked.Dispatch({std::exchange(previousPage, page), page});
            });
}

void FriendsHeaderMediator::UpdateListeners(bool toAdd) {
    view->onPageButtonClicked.UpdateListener(toAdd, this, &FriendsHeaderMediator::OnClicked);
}

void FriendsHeaderMediator::OnClicked(const FriendPageData& pages) {
    dispatcher->Dispatch(LobbyButtonEvent::PAGE_FRIENDS, pages);
}

// --- Which one is there

// In the place of another one it is there at once: the bar must not blink.
void LobbyHeaderView::SetHeader(std::string_view name) {
    // Has to be asked before the loop, which itself switches the children. From no header to
    // "Clans" it appears with the effect, from "Standard" to "Clans" without. A name that no child
    // has hides them all.
    const bool hadOne = std::ranges::any_of(Object().Children(), &SceneObject::IsActive);
    for (SceneObject* header : Object().Children()) {
        const bool toShow = header->Name() == name;
        if (toShow && !hadOne) Appear(*header);
        header->SetActive(toShow);
    }
}

void LobbyHeaderMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ScreenEvent::SCREEN_CHANGED, this, &LobbyHeaderMediator::OnScreenChanged);
}

void LobbyHeaderMediator::OnScreenChanged() {
    const AppScreen screen = screens->Screen();
    if (screen == AppScreen::FRIEND) return view->SetHeader("Social");
    if (Object().GetWorld().System<AppConfig>().IsMobileFlow()) {
        // Chips fly there and are counted there: the balance stays.
        if (screen == AppScreen::SLOTMACHINE) return view->SetHeader("Slots");
        // Any other screen leaves the mobile header as it was, while the desktop below sets one
        // for every screen.
        if (IsLobbyScreen(screen) || screen == AppScreen::TOURNAMENT) view->SetHeader("Standard");
        return;
    }
    // The sub-screen is asked only on the competition screen, so it cannot decide the header of
    // another one: the shop gives NONE and so "Standard".
    switch (screen == AppScreen::COMPETITION ? screens->CompetitionScreen() : CompetitionSubScreen::NONE) {
    case CompetitionSubScreen::CLAN: return view->SetHeader("Clans");
    case CompetitionSubScreen::TOURNAMENT: return view->SetHeader("Tournaments");
    case CompetitionSubScreen::LEAGUE: return view->SetHeader("League");
    default: return view->SetHeader("Standard");
    }
}

} // namespace pino
