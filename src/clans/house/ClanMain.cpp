/*
 * Holds the clan area together, as a popup with tabs on phones and as a paged view on desktops,
 * and opens it. Both forms keep a ClanChoice, which remembers the clan on show, and hand its
 * membership to their pages through IClanView. The arrows of the house page turn the choice, after
 * which the pages and the outside are told. When the user's clans change, both start again from
 * the first clan on the house page. The commands at the end choose the form by the mobile flow.
 */
#include "clans/house/ClanMain.h"

#include "clans/house/ClanHouse.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/scenes/RoomModel.h"
#include "core/screens/ScreenModel.h"
#include "core/views/PopupContainer.h"
#include "events/CompetitionEvent.h"
#include "events/ShopEvent.h"
#include "runtime/input/InputField.h"
#include "runtime/templates/Templates.h"
#include "ui/Labels.h"
#include "ui/lists/DataItem.h"
#include "ui/pickers/Pager.h"

namespace pino {

namespace {

struct ClanAreaPage {
    ClanSection section;
    const char* tab;
    TemplateId mobile;
};
// The order here is the order of the pages on phones, since ClanMainPopupView takes its indexes
// from it.
constexpr ClanAreaPage clanPages[]{{ClanSection::HOME, "Button_House", TemplateId::CLAN_HOUSE},
                                   {ClanSection::LEAGUE, "Button_League", TemplateId::CLAN_LEAGUE},
                                   {ClanSection::SEARCH, "Button_Search", TemplateId::CLAN_SEARCH},
                                   {ClanSection::INBOX, "Button_Invitations", TemplateId::CLAN_INBOX}};

} // namespace

// --- The user's clans

void ClanChoice::Init(const KavrinUser& newUser) {
    // The user is only pointed to and must outlive the choice. Calling this again goes back to the
    // first clan.
    user = &newUser;
    shown = user->FirstClan();
}

bool ClanChoice::Turn(int places) {
    const auto& clans = user->Clans();
    // Also keeps the remainder below from dividing by zero. The callers tell nobody when they get
    // false.
    if (clans.empty()) return false;
    const int count = int(clans.size()), index = int(std::ranges::find(clans, shown) - clans.begin());
    // Goes round in a circle. The count is added because a negative remainder stays negative in
    // C++: of three clans, one step back from 0 gives (0 - 1 + 3) % 3 = 2, and one forward from 2
    // gives 0. If the shown clan is no longer in the list, the index equals the count and the
    // result still lies within it.
    shown = clans[std::size_t((index + places + count) % count)];
    return true;
}

// --- Phones

void ClanMainPopupView::OnInstantiate() {
    TabPopupView::OnInstantiate();
    SetStretchedPopupParent(Object(), PopupContainer::LOBBY_PAGE);
}

void ClanMainPopupView::Init(const KavrinUser& aUser, ClanSection section) {
    user = &aUser;
    // Chosen before any page is made, because OnPageMade hands the shown clan to it.
    choice.Init(*user);
    std::vector<TemplateId> templates;
    for (const ClanAreaPage& page : clanPages) {
        // A page without a template loses its tab and takes no index. If the league were missing,
        // the search would move from 2 to 1, so sections, templates and pages stay in step.
        if (GetWorld().System<Templates>().Exists(PathOf(page.mobile))) {
            sections.push_back(page.section);
            templates.push_back(page.mobile);
        } else {
            RequireChild(Object(), page.tab).DestroyNow();
        }
    }
    // Makes a place for each page before the first one can arrive; OnPageMade writes to it by
    // index.
    pages.resize(sections.size());
    TabPopupView::Init(templates);
    SetScreen(section);
}

void ClanMainPopupView::SetScreen(ClanSection section) {
    const auto found = std::ranges::find(sections, section);
    // A section without a page here is ignored, and the present page stays.
    if (found != sections.end()) TabPopupView::SetScreen(int(found - sections.begin()), true);
}

void ClanMainPopupView::OnPageMade(int index, SceneObject& page) {
    pages[std::size_t(index)] = &page;
    // ShowMembership reaches only the pages that exist already, so a new one gets the current clan
    // here.
    page.Require<IClanView>().SetMembership(choice.Shown());
    if (auto* house = page.Get<ClanHouseView>()) {
        house->onPreviousClan.AddListener(this, [this] { Turn(-1); });
        house->onNextClan.AddListener(this, [this] { Turn(1); });
    }
}

void ClanMainPopupView::Turn(int places) {
    if (!choice.Turn(places)) return;
    onMembershipChanged.Dispatch();
    ShowMembership();
}

void ClanMainPopupView::Refresh() {
    // The clan on show may be the one that has gone, so the choice begins anew before the pages
    // hear of it.
    choice.Init(*user);
    SetScreen(ClanSection::HOME);
    onMembershipChanged.Dispatch();
    ShowMembership();
}

void ClanMainPopupView::ShowMembership() {
    // Tabs that nobody has opened yet have no page to tell.
    for (const auto& page : pages)
        if (page) page->Require<IClanView>().SetMembership(choice.Shown());
}

void ClanMainPopupMediator::OnInstantiate() {
    isFullScreen = true;
    hasBlocker = false;
    isExclusive = false;
}

void ClanMainPopupMediator::UpdateListeners(bool toAdd) {
    view->onMembershipChanged.UpdateListener(toAdd, this, &ClanMainPopupMediator::Tell);
    dispatcher->UpdateListener(toAdd, ScreenEvent::SCREEN_REQUEST, this, &ClanMainPopupMediator::OnScreenRequest);
    dispatcher->UpdateListener(toAdd, ClanEvent::SCREEN, this, &ClanMainPopupMediator::OnSection);
    dispatcher->UpdateListener(toAdd, ClanEvent::CLANS_CHANGED, this, &ClanMainPopupMediator::Refresh);
    dispatcher->UpdateListener(toAdd, ClanEvent::DATA_CHANGED, this, &ClanMainPopupMediator::OnDataChanged);
    dispatcher->UpdateListener(toAdd, ShopEvent::JUMP_TO_CATEGORY, this, &ClanMainPopupMediator::Leave);
}

// Whoever looks for other clans is called home, but not because the connection is back; nobody else loses his place, or what
// he writes.
void ClanMainPopupMediator::OnDataChanged() {
    // Anywhere but in the search, or during a reconnection, the pages just draw the new data. The
    // clan on show and the open tab remain.
    if (view->Section() != ClanSection::SEARCH || rooms->isReconnecting) return view->ShowMembership();
    const auto fields = Object().GetAllInChildren<InputField>();
    // One selected field is enough to leave everything as it is, even the pages' data.
    if (std::ranges::none_of(fields, [](const InputField* field) { return field->IsSelected(); })) Refresh();
}

void ClanMainPopupMediator::OnScreenRequest(AppScreen screen) {
    if (screen == AppScreen::COMPETITION) Leave();
}

// --- Desktops

void ClanMainView::UpdateListeners(bool toAdd) {
    const auto on = [&](EnumValue event, auto listener) { dispatcher->UpdateListener(toAdd, event, this, listener); };
    on(ClanPageEvent::HOUSE, [this] { SetScreen(ClanSection::HOME); });
    on(ClanPageEvent::LEAGUE, [this] { SetScreen(ClanSection::LEAGUE); });
    on(ClanPageEvent::SEARCH, [this] { SetScreen(ClanSection::SEARCH); });
    on(ClanPageEvent::INBOX, [this] { SetScreen(ClanSection::INBOX); });
    on(ClanEvent::SCREEN, &ClanMainView::SetScreen);
    on(ClanEvent::CLANS_CHANGED, &ClanMainView::ReturnHome);
    on(CompetitionEvent::MAIN, [this] { SetScreen(ClanSection::NONE); });
    // Runs after the listeners are in place, so the view can hear what its own start sets off.
    if (toAdd) Init();
}

void ClanMainView::Init() {
    choice.Init(*user);
    SetScreen(ClanSection::HOME);
    Tell();
}

// The header goes with it.
void ClanMainView::ReturnHome() {
    choice.Init(*user);
    // Sent as an event and not called directly: this view hears it too, through its own listener,
    // and SetScreen then shows the clan chosen above.
    dispatcher->Dispatch(ClanEvent::SCREEN, ClanSection::HOME);
    Tell();
}

void ClanMainView::SetScreen(ClanSection section) {
    // A page's index is one less than its section's number, so the pages of the Pager must keep
    // the order of ClanSection.
    SceneObject* shown = Object().Require<Pager>().SetPage(int(section) - 1);
    page = shown ? shown->Get<IClanView>() : nullptr;
    // Without a page for the section nothing is handed on. The choice is kept, and the next page
    // gets it.
    if (!page) return;
    page->SetMembership(choice.Shown());
    if (auto* house = shown->Get<ClanHouseView>()) {
        house->onPreviousClan.AddListener(this, [this] { Turn(-1); });
        house->onNextClan.AddListener(this, [this] { Turn(1); });
    }
}

void ClanMainView::Turn(int places) {
    if (!choice.Turn(places)) return;
    Tell();
    // Only the present page is told; any other receives the membership from SetScreen when it
    // opens.
    page->SetMembership(choice.Shown());
}

// --- The ways there

void ClanScreenCommand::Execute() {
    if (SceneObject* open = world->Find(InfoOf(TemplateId::POPUP_CLAN_MAIN).name)) open->Destroy(); // below the card that leads there
    if (config->IsMobileFlow())
        Library::Make<ClanMainPopupView>(TemplateId::POPUP_CLAN_MAIN, *world).Init(*user, ClanSection::HOME);
    else
        dispatcher->Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::COMPETITION);
    // Noted in both flows, after the popup is made or the screen requested.
    screens->SetCompetitionScreen(CompetitionSubScreen::CLAN);
}

void ClanInboxCommand::Execute() {
    // Must go out before the popup is made: an open clan popup closes on this request, and the new
    // one would do the same.
    dispatcher->Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::COMPETITION);
    if (config->IsMobileFlow())
        return Library::Make<ClanMainPopupView>(TemplateId::POPUP_CLAN_MAIN, *world).Init(*user, ClanSection::INBOX);
    dispatcher->Dispatch(CompetitionEvent::CLANS);
    // Only desktops come here. The section cannot be named at once, because the page that listens
    // for it is not there yet; phones pass it to Init instead.
    StartRoutine(OpenInbox());
}

// The page is there at the end of the frame.
Routine ClanInboxCommand::OpenInbox() {
    co_await EndOfFrame();
    dispatcher->Dispatch(ClanEvent::SCREEN, ClanSection::INBOX);
}

} // namespace pino
