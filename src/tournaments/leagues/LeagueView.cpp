/*
 * Shows rankings page by page and lets the user turn pages, find his own row and share it.
 * Choosing a ranking clears the list and requests page 0; the mediator passes the request to the
 * dispatcher, and the answer comes back to SetData or OnRequestFailed. What was asked for last is
 * kept in awaited, and answers to anything else are ignored. After a page has settled,
 * OfferButtons decides which buttons can be pressed. The mediator also carries sharing, ratings
 * and the number of friends between the view and the client.
 */
#include "tournaments/leagues/LeagueView.h"

#include <algorithm>

#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/popups/PopupView.h"
#include "events/AppEvent.h"
#include "events/ClanEvent.h"
#include "events/CompetitionEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/PlayerEvent.h"
#include "events/ShopEvent.h"
#include "runtime/input/Toggle.h"
#include "ui/KavrinButton.h"
#include "ui/Labels.h"
#include "ui/inputs/KavrinDropDown.h"
#include "ui/lists/DataItem.h"
#include "ui/lists/Waiting.h"
#include "ui/players/ShowPlayer.h"

namespace pino {

using enum LeagueMode;

namespace {

// The order counts: the first is shown when the view opens, and the positions are those of the
// drop-down. A null subline hides the headline.
constexpr LeagueKind playerLeagues[] = {
    {LEAGUE, "Toggle_Quarter", "lang/lobby/league/league", nullptr, "lang/lobby/league/score", "lang/lobby/league/rank"},
    {CHIPS, "Toggle_Chips", "lang/lobby/league/chips", "lang/lobby/league/chips_subline", "lang/lobby/league/chips",
     "lang/lobby/league/rank"},
    {STARS, "Toggle_Rating", "lang/lobby/league/stars", "lang/lobby/league/stars_subline", "lang/lobby/league/score",
     "lang/lobby/league/rank"},
    {HOF_CHIPS, "Toggle_Monthly", "lang/lobby/league/chips_hof", "lang/lobby/league/chips_hof_subline",
     "lang/lobby/league/chips", "lang/lobby/league/month"},
    {HOF_LEAGUE, "Toggle_Hall_of_Fame", "lang/lobby/league/league_hof", "game/popups/league_specific/league_hof_subline",
     "lang/lobby/league/score", "lang/lobby/league/quarter"},
    {FRIENDS, "Toggle_Friends", "lang/lobby/league/friends", "lang/lobby/league/friends_subline",
     "game/popups/league_specific/average", "lang/lobby/league/rank"}};

// From here on phones and tablets have room for a desktop's rows.
constexpr float leastWideWidth = 540;

} // namespace

std::span<const LeagueKind> LeagueView::Kinds() const { return playerLeagues; }

void LeagueView::OnInstantiate() {
    isMobile = GetWorld().System<AppConfig>().IsMobileFlow();
    isWide = !isMobile;
    list = Object().GetInChildren<RecyclingList>();
    list->onCellShown.AddListener(this, &LeagueView::OnCellShown);
    const auto connect = [&](const char* name, auto&& onClick) {
        auto& button = RequireChild(Object(), name).Require<KavrinButton>();
        button.onClick.AddListener(this, onClick);
        return &button;
    };
    // The arrows do not check the range themselves; ShowPageButtons switches them off at either
    // end.
    leftButton = connect("Button_Left", [this] { Request(currentPage - 1); });
    rightButton = connect("Button_Right", [this] { Request(currentPage + 1); });
    myRankButton = connect("Button_My_Rank", [this] { OnClickMyRank(); });
    shareButton = &RequireChild(Object(), "Button_Share").Require<KavrinButton>();
    shareButton->onLinkClick.AddListener(this, &LeagueView::OnShareLeague);

    if (SceneObject* found = Object().FindDeepChild("Dropdown_Category")) {
        categories = &found->Require<KavrinDropDown>();
        categories->onValueChanged.AddListener(this, &LeagueView::OnModeChanged);
    }
    std::vector<const LeagueKind*> all;
    for (const LeagueKind& kind : Kinds()) {
        all.push_back(&kind);
        SceneObject* found = Object().FindDeepChild(kind.toggle);
        if (!found) continue;
        // The kind is captured by reference, and Offer keeps pointers to the same entries, so what
        // Kinds() returns must outlive the view. Toggles that go off are ignored, or changing from
        // one to another would choose twice.
        found->Require<Toggle>().onValueChanged.AddListener(this, [this, &kind](bool isOn) {
            if (isOn) Choose(kind);
        });
    }
    Offer(std::move(all));
}

// Positions in the drop-down are positions in offered, so both are replaced together. Without a
// drop-down the list is still needed, by OnModeChanged and ChooseAgain. It must not be empty when
// they run, since at() throws.
void LeagueView::Offer(std::vector<const LeagueKind*> kinds) {
    offered = std::move(kinds);
    if (!categories) return;
    std::vector<std::string> names;
    for (const LeagueKind* kind : offered) names.emplace_back(kind->name);
    categories->SetOptions(names);
}

// --- What is asked for

void LeagueView::OnModeChanged(int index) { Choose(*offered.at(std::size_t(index))); }

// Loads the present ranking anew, or the first one if the present one is no longer offered. The
// toggle is set silently, because OnModeChanged below makes the request and a second one would
// follow otherwise.
void LeagueView::ChooseAgain() {
    const auto found = std::ranges::find(offered, mode, &LeagueKind::mode);
    const int index = found == offered.end() ? 0 : int(found - offered.begin());
    if (categories) categories->ShowValue(index);
    if (SceneObject* toggle = Object().FindDeepChild(offered.at(std::size_t(index))->toggle)) toggle->Require<Toggle>().SetOnSilently(true);
    OnModeChanged(index);
}

void LeagueView::SetFriendsCount(int count) {
    // The new number is stored in either case, but a request is made only if it differs and the
    // friends are on show.
    if (std::exchange(friendsCount, count) != count && mode == FRIENDS) ChooseAgain();
}

void LeagueView::Choose(const LeagueKind& kind) {
    mode = kind.mode;
    // Clearing comes before Request, which sets the page buttons from the page counts: with both
    // at 0 the arrows stay off until the answer.
    Clear();
    RequireChild(Object(), "Container_Headline").SetActive(kind.about != nullptr);
    if (kind.about) SetLabelTerm(Object(), "Text_Headline", kind.about);
    for (const char* name : {"Columns", "Columns_Wide"}) {
        SceneObject* columns = Object().FindDeepChild(name);
        if (!columns) continue;
        SetLabelTerm(*columns, "Text_Value", kind.value);
        SetLabelTerm(*columns, "Text_Number", kind.place);
    }
    if (SceneObject* title = Object().FindDeepChild("Text_Category")) SetLabelTerm(*title, kind.name);
    const bool areClans = mode == CLAN_LEAGUE || mode == CLAN_LEAGUE_HOF;
    if (SceneObject* rating = Object().FindDeepChild("Text_Rating")) SetLabelTerm(*rating, areClans ? "" : "lang/lobby/league/skill");
    for (KavrinButton* button : {myRankButton, shareButton}) button->SetInteractable(false);
    Request(0);
}

// Another ranking's rows do not stay below this one's name.
void LeagueView::Clear() {
    data = nullptr;
    currentPage = totalPages = 0;
    list->Reload();
    SetLabelText(Object(), "Text_Page", "1");
    RequireChild(Object(), "Text_No_Data").SetActive(false);
}

// The page number moves on at once, so quick presses add up: from page 2, two presses to the right
// ask for 3 and then 4, and only 4 is awaited. The user's own page has no number yet, so
// currentPage stays.
void LeagueView::Request(int page) {
    if (page == LeagueRequestData::myPage) myRankButton->SetInteractable(false);
    else currentPage = page;
    ShowPageButtons();
    ShowLoading(Object());
    // Set before the dispatch, so that an answer given at once is recognised.
    awaited = {mode, page, Cid()};
    onPageRequest.Dispatch(*awaited);
}

// What he sees is still good.
void LeagueView::KeepPage() {
    if (data) currentPage = data->currentPage;
    ShowPageButtons();
    offering = StartRoutine(OfferButtons());
}

void LeagueView::OnClickMyRank() {
    const int row = MyRow();
    if (mode == FRIENDS && row >= 0) return GoToMyRow(row); // all are on this page
    Request(mode == FRIENDS ? 0 : LeagueRequestData::myPage);
}

void LeagueView::OnRequestFailed(const LeagueRequestData& failed) {
    // An empty awaited differs from any request, so a failure after the answer is ignored too. It
    // is not reset here: a page that comes after its failure was told is still shown.
    if (awaited != failed) return; // he has chosen another one, or has tried again and got it
    KeepPage();
    ShowFailure(Object(), [this, page = failed.page] { Request(page); }, data != nullptr);
}

void LeagueView::OnShareLeague() {
    const int row = MyRow();
    if (row < 0) return;
    // The user is not among his friends, so 12 friends make a ranking of 13. Other rankings pass
    // no count.
    onShareLeague.Dispatch({data->items[std::size_t(row)], mode == FRIENDS ? friendsCount + 1 : 0, mode});
}

// --- What is shown

void LeagueView::ShowPageButtons() {
    // Before the first answer totalPages is 0 and the right arrow is off, since 0 < -1 is false.
    leftButton->SetInteractable(currentPage > 0);
    rightButton->SetInteractable(currentPage < totalPages - 1);
    RequireChild(Object(), "Text_Page").SetActive(totalPages > 1);
    // Without a clan there may be nothing to press below its league: the rows have that room. So it is below an empty ranking on phones.
    const bool isEmpty = isMobile && data && data->items.empty();
    myRankButton->Object().Parent()->SetActive(totalPages > 1 || (myRankButton->Object().IsActive() && !isEmpty));
}

// A player's row was marked when the answer was read. For clans isMe would fit any clan of the
// user, so the clan of this view is compared instead.
bool LeagueView::IsMine(const LeagueItem& item) const { return item.player ? item.isMe : item.clan && item.clan->cid == Cid(); }

int LeagueView::MyRow() const {
    if (!data) return -1;
    const auto found = std::ranges::find_if(data->items, [this](const LeagueItem& item) { return IsMine(item); });
    return found == data->items.end() ? -1 : int(found - data->items.begin());
}

bool LeagueView::IsInSight(int row) const { return row >= 0 && row >= list->FirstVisible() && row <= list->LastVisible(); }

void LeagueView::SetData(std::shared_ptr<const LeagueData> page) {
    // The second check is for a clan that has changed since the request: the page is the awaited
    // one, but of the wrong clan.
    if (page->request != awaited || page->request.cid != Cid()) return; // he has turned on meanwhile, or has it already
    const bool isMyPage = page->request.page == LeagueRequestData::myPage;
    // He has no page of his own. The rows on show stay, and awaited is emptied so that the same
    // answer cannot count twice.
    if (isMyPage && page->items.empty()) {
        awaited.reset();
        HideLoading(Object());
        KeepPage();
        return onNotRanked.Dispatch(mode);
    }
    // This cannot go round in circles: Request(0) sets currentPage to 0, and an empty first page
    // is then shown as empty.
    if (page->items.empty() && currentPage > 0) return Request(0); // a new season has begun, with fewer players
    // Compared before data is replaced below. If a desktop already shows his page, its cells are
    // just refreshed and the list need not be built anew. Page must not be used after the move.
    const bool isSamePage = !isMobile && isMyPage && data && data->request.mode == mode &&
                            data->currentPage == page->currentPage && data->items.size() == page->items.size();
    data = std::move(page);
    awaited.reset();
    HideLoading(Object());
    currentPage = data->currentPage;
    totalPages = data->totalPages;
    RequireChild(Object(), "Text_No_Data").SetActive(data->items.empty());
    SetLabelNumber(Object(), "Text_Page", currentPage + 1);
    list->SetSource(*this);
    isSamePage ? list->RefreshCells() : list->Reload();
    ShowPageButtons();

    const int row = MyRow();
    // The page has rows, but none of them is his.
    if (isMyPage && row < 0) onNotRanked.Dispatch(mode);
    // Phones glide to his row whenever it is on the page; desktops do so if he asked for it and it
    // is not wholly in view.
    if (row >= 0 && Object().IsRunning() && (isMobile || (isMyPage && !list->ShowsAllOf(row)))) GoToMyRow(row);
    // An older routine could still be waiting and would then decide about the buttons a second
    // time.
    GetWorld().Routines().Stop(offering);
    offering = StartRoutine(OfferButtons());
}

void LeagueView::GoToMyRow(int row) {
    Tween glide = list->GlideTo(row, isMobile ? 0.2 : 0.5, {0.5f, 0.5f, true});
    // On desktops the first look at the buttons comes after one frame, while the glide takes half
    // a second. So they are judged again at its end, when his row is in sight.
    glide.With(isMobile ? Ease::OUT_QUART : Ease::OUT_SINE).Then(this, [this] {
        list->RefreshCells();
        offering = StartRoutine(OfferButtons());
    });
}

// On phones they wait until the list stands still.
Routine LeagueView::OfferButtons() {
    shareButton->SetInteractable(false);
    if (isMobile) {
        myRankButton->SetInteractable(false);
        co_await Seconds(0.5);
    } else {
        co_await NextFrame();
    }
    // Another ranking may have been chosen during the wait, and then there is nothing to offer.
    if (!data) co_return;
    myRankButton->SetInteractable(IsShareable(mode) && (!isMobile || !data->items.empty()));
    shareButton->SetInteractable(IsShareable(mode) && IsInSight(MyRow()));
}

// Who scrolls to his place may share it.
void LeagueView::OnCellShown(SceneObject&, int row) {
    // While OfferButtons is waiting it decides by itself at the end; switching the button on here
    // would come too early.
    if (row == MyRow() && !RoutineRunner::IsRunning(offering)) shareButton->SetInteractable(IsShareable(mode));
}

void LeagueView::OnShown() {
    onShown.Dispatch();
    if (data) offering = StartRoutine(OfferButtons());
}

// A phone may be turned.
void LeagueView::OnRectChanged() {
    const bool fits = Object().Size().x >= leastWideWidth;
    // Desktops return before the exchange and so stay wide. Phones start narrow and go on only
    // when the width crosses 540, not at each change of size.
    if (!isMobile || std::exchange(isWide, fits) == fits) return;
    RequireChild(Object(), "Columns").SetActive(!isWide);
    RequireChild(Object(), "Columns_Wide").SetActive(isWide);
    if (data) list->ReloadInPlace();
}

std::string LeagueView::CellTemplate(int index) {
    const bool isClan = !data->items[std::size_t(index)].player;
    const TemplateId mobile = isClan ? TemplateId::LEAGUE_ITEM_CLAN_MOBILE : TemplateId::LEAGUE_ITEM_MOBILE;
    const TemplateId desktop = isClan ? TemplateId::LEAGUE_ITEM_CLAN_DESKTOP : TemplateId::LEAGUE_ITEM_DESKTOP;
    return PathOf(isMobile ? mobile : desktop);
}

void LeagueView::FillCell(SceneObject& cell, int index) {
    const LeagueItem& item = data->items[std::size_t(index)];
    SceneObject* row = &cell;
    if (isMobile) {
        // A phone's cell holds both layouts. One is hidden and the other shown each time, because
        // the cell may have been filled before the phone was turned.
        RequireChild(cell, isWide ? "Narrow" : "Wide").SetActive(false);
        row = &RequireChild(cell, isWide ? "Wide" : "Narrow");
        row->SetActive(true);
    }
    row->Require<LeagueItemView>().Init(item, IsMine(item));
}

// --- The rest of the client

void LeagueMediator::OnRegister() {
    // The friends are counted before the first ranking is requested.
    CountFriends();
    if (const SceneObject* me = Object().FindDeepChild("FullImage")) ShowPlayer(*me, user->Info());
    view->OnModeChanged(0);
    RequestRating();
}

// The same pairs serve for adding and removing, so a listener put here is also taken away again.
void LeagueMediator::UpdateListeners(bool toAdd) {
    view->onPageRequest.UpdateListener(toAdd, this, &LeagueMediator::OnPageRequest);
    view->onShareLeague.UpdateListener(toAdd, this, &LeagueMediator::OnShareLeague);
    view->onNotRanked.UpdateListener(toAdd, this, &LeagueMediator::OnNotRanked);
    dispatcher->UpdateListener(toAdd, LeagueEvent::LEAGUE_DATA_RECEIVED, view, &LeagueView::SetData);
    dispatcher->UpdateListener(toAdd, LeagueEvent::LEAGUE_DATA_ERROR, view, &LeagueView::OnRequestFailed);
    dispatcher->UpdateListener(toAdd, CompetitionEvent::ELO_SCORE_UPDATED, this, &LeagueMediator::OnRating);
    // The rating is written in the style of the language, so it is asked for again when that
    // changes.
    dispatcher->UpdateListener(toAdd, AppEvent::LANGUAGE_CHANGED, this, &LeagueMediator::RequestRating);
    dispatcher->UpdateListener(toAdd, PlayerEvent::FRIEND_PLAYERS_UPDATED, this, &LeagueMediator::CountFriends);
    dispatcher->UpdateListener(toAdd, ShopEvent::JUMP_TO_CATEGORY, this, &LeagueMediator::OnShop);
    view->onShown.UpdateListener(toAdd, this, &LeagueMediator::RequestRating);
}

void LeagueMediator::CountFriends() { view->SetFriendsCount(int(user->friends.size())); }

void LeagueMediator::RequestRating() { dispatcher->Dispatch(CompetitionEvent::ELO_SCORE_REQUESTED); }

void LeagueMediator::OnShop() {
    if (Object().Get<PopupView>()) Object().Destroy(); // it would cover the shop
}

void LeagueMediator::OnPageRequest(const LeagueRequestData& request) {
    dispatcher->Dispatch(LeagueEvent::LEAGUE_MODE_CHANGED, request);
}

// The same place goes out under one of two events, by the kind of league.
void LeagueMediator::OnShareLeague(const LeagueSharingData& place) {
    IsClanLeague(place.leagueMode) ? dispatcher->Dispatch(ClanEvent::SHARE_LEAGUE, place)
                                   : dispatcher->Dispatch(LobbyButtonEvent::SHARE_LEAGUE, place);
}

void LeagueMediator::OnNotRanked(LeagueMode mode) {
    if (!Object().IsRunning()) return; // he did not want to wait
    // The clan's event carries no mode, and LeagueNotRankedCommand tells a clan from a player by
    // that.
    IsClanLeague(mode) ? dispatcher->Dispatch(LeagueEvent::CLAN_NOT_RANKED)
                       : dispatcher->Dispatch(LeagueEvent::NOT_RANKED, mode);
}

void LeagueMediator::OnRating(const LeagueEloScoreData& rating) {
    // Views without a panel for the rating get the event too, and ShowRating requires its labels.
    if (Object().FindDeepChild("Text_Elo_Value")) ShowRating(Object(), rating, 2);
}

} // namespace pino
