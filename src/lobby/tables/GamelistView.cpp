/*
 * Draws the live list of tables and keeps it in step with the model. The list's mediator asks for
 * the list and passes the model's events on to the view, which mostly just marks itself outdated;
 * its next frame then fits the layout, resizes the list, tells which rows are in sight and scrolls
 * to the own table. Each row is bound to one entry and listens to that entry's signals itself, so
 * a change within a table never passes through the list. Rows are reused for other tables, so
 * whatever belongs to the former entry has to go in Bind.
 */
#include "lobby/tables/GamelistView.h"

#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/popups/IPopup.h"
#include "core/popups/PopupEvent.h"
#include "core/popups/TimeShown.h"
#include "core/screens/ScreenModel.h"
#include "core/text/Numbers.h"
#include "events/AppEvent.h"
#include "events/LobbyEvent.h"
#include "events/UserEvent.h"
#include "game/rules/Table.h"
#include "game/table/TableSurroundings.h"
#include "lobby/tables/SeatViews.h"
#include "runtime/draw/Canvas.h"
#include "runtime/input/Input.h"
#include "runtime/text/Localisation.h"
#include "runtime/text/Text.h"
#include "ui/Appear.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/lists/Waiting.h"
#include "ui/tooltips/Tooltips.h"

namespace pino {

namespace {

// From here on the tables stand in one line each, below the titles of their columns.
constexpr float leastWideWidth = 540;
// And from here on, as on upright tablets, in two lines with the names of who is there.
constexpr float leastNamedWidth = 330;
// What tells that the player waits at a table covers so much of the list's lower end.
constexpr float coveredHeight = 54;

} // namespace

// --- The list

void GamelistView::OnInstantiate() {
    // The list asks this view for the size, template and content of its rows, and calls back when
    // a cell is shown, so that the range in sight follows the scrolling.
    list = Object().GetInChildren<RecyclingList>();
    list->SetSource(*this);
    list->onCellShown.AddListener(this, &GamelistView::TellVisible);
    columns = &RequireChild(Object(), "Columns");
    hint = &RequireChild(Object(), "Text_Empty");
}

void GamelistView::OnShown() {
    isOutdated = true;
    if (entries) Appear(list->Object());
}

void GamelistView::Create(const std::vector<GamelistEntryPtr>& newEntries) {
    // Only the first list appears with an effect here; OnShown does it for a view that already has
    // one. The view keeps a pointer to the caller's vector, not a copy, so that vector must
    // outlive it, and its changes count here at once.
    if (!entries) Appear(list->Object());
    HideLoading(Object());
    entries = &newEntries;
    ReloadData();
}

// True when the rows are other ones: the window became wider, or the phone was turned.
bool GamelistView::FitWidth() {
    const float width = Object().Size().x;
    // A width of 600 gives one line with column titles, 400 the two lines with names, 300 the
    // narrow row.
    const TemplateId fitting = width >= leastWideWidth    ? TemplateId::GAMELIST_ENTRY_DESKTOP
                               : width >= leastNamedWidth ? TemplateId::GAMELIST_ENTRY_TABLET
                                                          : TemplateId::GAMELIST_ENTRY_MOBILE;
    const bool isWide = fitting == TemplateId::GAMELIST_ENTRY_DESKTOP;
    // The exchange stores the new template in any case. The titles are compared too, because at
    // the first call they may not fit the width although the template already does.
    if (std::exchange(row, fitting) == fitting && columns->IsActive() == isWide) return false;
    columns->SetActive(isWide);
    RectSettings place = list->Object().Rectangle();
    place.SetOffsets({0, 0}, {0, isWide ? -columns->Size().y : 0});
    list->Object().SetRectangle(place);
    return true;
}

void GamelistView::ReloadData() {
    // This comes before the reload, since CellSize and CellTemplate go by the row chosen here.
    // OnFrame does the rest, such as the hint for an empty list.
    FitWidth();
    list->Reload();
    isOutdated = true;
}

void GamelistView::ResizeData() {
    isOutdated = true;
    // An added or removed table shifts the row numbers, so the range told before is withdrawn as
    // {-1, -1}. As `told` is reset too, the next TellVisible reports the range even if its numbers
    // are the same as before. The list itself waits for OnFrame, so several changes in one frame
    // cost one resize.
    onVisibilityChanged.Dispatch(told = {});
}

void GamelistView::OnFrame() {
    if (!isOutdated || !entries) return;
    // Without entries the mark stays set until Create brings them. It is cleared before the work,
    // so that a change made meanwhile is taken up in the next frame.
    isOutdated = false;
    const bool isTurned = FitWidth();
    if (isTurned) list->ReloadInPlace();
    else list->Resize(*entries, [](const SceneObject& cell) { return cell.Require<GamelistEntryView>().Entry(); });
    hint->SetActive(entries->empty());
    TellVisible();
    // The exchange stands first, or a turned window would skip it and leave the wish set for a
    // later frame. Scrolling comes last, because GoTo measures the rows as they are now.
    if ((std::exchange(isSought, false) || isTurned) && mine) GoTo(mine);
}

void GamelistView::Seek(const GamelistEntryPtr& entry) {
    // The model tells MY_ENTRY_CHANGED before NEW_LIST or ENTRY_ADDED, when the list still has its
    // old rows; so the scrolling is left to OnFrame. The entry may be null, and then nothing is
    // sought.
    mine = entry;
    isSought = isOutdated = true;
}

void GamelistView::GoTo(const GamelistEntryPtr& entry) {
    const int index = static_cast<int>(std::ranges::find(*entries, entry) - entries->begin());
    // An entry that is not in the list gets the index behind the last row.
    if (index == CellCount()) return;
    const float height = CellSize(index), start = list->Position();
    const float end = start + list->Area().ViewSize().y - coveredHeight;
    // It scrolls only if the row is not well in sight. With rows of 64 without gaps, a view of 500
    // and the list at 0, the usable end is 446 and CellAt(382) is row 5: rows 0 to 5 stay where
    // they are, while row 6 would reach to 448 and is brought to the middle.
    if (index < list->CellAt(start + height / 2) || index > list->CellAt(end - height))
        list->GlideTo(index, 0.3, {.ofView = 0.5f, .ofCell = 0.5f}).With(Ease::OUT_CUBIC);
}

float GamelistView::CellSize(int) { return row == TemplateId::GAMELIST_ENTRY_DESKTOP ? 52 : 64; }

std::string GamelistView::CellTemplate(int) { return std::string(InfoOf(row).path); }

void GamelistView::FillCell(SceneObject& cell, int index) {
    cell.Require<GamelistEntryView>().Bind((*entries)[index]);
}

// A table that closes keeps its row while it is in sight.
void GamelistView::TellVisible() {
    // The marks are taken from the remembered entries, not by row number, since another table may
    // stand in that row by now. They are set anew even if the range is the same.
    ForgetVisible();
    const VisibleRows rows{list->FirstVisible(), list->LastVisible()};
    // A range of -1 marks nothing. The check against CellCount is needed because the entries may
    // already be fewer than the rows the list last laid out.
    for (int i = std::max(rows.first, 0); i <= rows.last && i < CellCount(); ++i) {
        inSight.push_back((*entries)[i]);
        inSight.back()->visible = true;
    }
    if (rows != std::exchange(told, rows)) onVisibilityChanged.Dispatch(rows);
}

void GamelistView::ForgetVisible() {
    for (const auto& entry : inSight) entry->visible = false;
    inSight.clear();
}

void GamelistScrollView::OnPointerWheel(const PointerEvent& event) {
    turned -= event.wheel.y * GetWorld().System<Input>().wheelSpeed;
    // The cast cuts towards zero and the rest is kept: 1.5 moves one row and leaves 0.5, while
    // -0.75 moves none until more is turned.
    const int rows = static_cast<int>(turned);
    turned -= static_cast<float>(rows);
    if (rows != 0) Step(rows);
}

void GamelistScrollView::Step(int rows) {
    auto& list = Object().Require<RecyclingList>();
    // Half a row is added to round to the nearest one: at position 100 with rows of 64, 132 lies
    // in row 2. This relies on CellSize being the same for every row.
    const int nearest = list.CellAt(list.Position() + Object().GetInParents<GamelistView>()->CellSize(0) / 2);
    if (nearest >= 0) list.JumpTo(nearest + rows);
}

void GamelistMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, AppEvent::ENTERED_LOBBY, this, &GamelistMediator::Subscribe);
    dispatcher->UpdateListener(toAdd, AppEvent::ENTERED_TUTORIAL, this, &GamelistMediator::Unsubscribe);
    dispatcher->UpdateListener(toAdd, AppEvent::LEFT_TUTORIAL, this, &GamelistMediator::Subscribe);
    dispatcher->UpdateListener(toAdd, ScreenEvent::SCREEN_CHANGED, this, &GamelistMediator::OnScreenChanged);
    dispatcher->UpdateListener(toAdd, PopupEvent::CLOSED, this, &GamelistMediator::OnPopupClosed);
    dispatcher->UpdateListener(toAdd, GamelistEvent::NEW_LIST, this, &GamelistMediator::OnNewList);
    dispatcher->UpdateListener(toAdd, GamelistEvent::ENTRY_ADDED, view, &GamelistView::ResizeData);
    dispatcher->UpdateListener(toAdd, GamelistEvent::ENTRY_REMOVED, view, &GamelistView::ResizeData);
    dispatcher->UpdateListener(toAdd, GamelistEvent::MY_ENTRY_CHANGED, view, &GamelistView::Seek);
    view->onVisibilityChanged.UpdateListener(toAdd, this, &GamelistMediator::OnVisibilityChanged);
}

void GamelistMediator::OnRegister() {
    // It asks for the list even if others follow already. OnRemove is different: only when the
    // last follower goes is the server's news ended. Both calls must pass the same pointer.
    model->SetFollower(this, true);
    Subscribe();
}

void GamelistMediator::Subscribe() { AskForList(Object(), *dispatcher, Event(LobbyEvent::GAMELIST_VISIBLE)); }

void GamelistMediator::Unsubscribe() { dispatcher->Dispatch(LobbyEvent::GAMELIST_INVISIBLE); }

// Whoever comes back begins at the top, where the tables are that wait for players.
void GamelistMediator::OnScreenChanged() {
    if (screens->Screen() == AppScreen::MENU) view->ReloadData();
}

void GamelistMediator::OnPopupClosed(IPopup* popup) {
    if (popup->isFullScreen) view->ReloadData();
}

void GamelistMediator::OnRemove() {
    if (model->SetFollower(this, false)) Unsubscribe();
}

// --- A row

void GamelistEntryView::OnInstantiate() {
    seats = RequireChild(Object(), "Seats").Children();
    // Who presses a free seat twice doesn't ask about the player who has it then: himself.
    for (SceneObject* seat : seats) RequireChild(*seat, "Taken").AddComponent<TimeShown>();
    time = &Object().AddComponent<TimeShown>();
    tooltips = Object().GetAllInChildren<TooltipCreatorView>();
    Object().Require<Button>().onClick.AddListener(&onClicked, &Signal<>::Dispatch);
    OnClick(*this, "Container_Elements", onPrerequisites);
    GetWorld().System<Localisation>().onLanguageChanged.AddListener(this, &GamelistEntryView::SetDirty);
}

// A new row is filled before anybody could tell: it is corrected before it is drawn.
void GamelistEntryView::SetTerms(float newTribute, int newMaxBet) {
    tribute = newTribute;
    maxBet = newMaxBet;
    isDirty = true;
    OnFrame();
}

void GamelistEntryView::Listen(bool toAdd) {
    // It works on the current entry, so Bind calls it with false before the entry is replaced;
    // otherwise the old table would go on marking this row.
    if (!entry) return;
    entry->onChanged.UpdateListener(toAdd, this, &GamelistEntryView::SetDirty);
    entry->onPlayersChanged.UpdateListener(toAdd, this, &GamelistEntryView::SetDirty);
    entry->onPlayerJoined.UpdateListener(toAdd, this, &GamelistEntryView::OnPlayerJoined);
}

void GamelistEntryView::Bind(GamelistEntryPtr newEntry) {
    // The list may fill a cell again with the table it already shows; then neither the click nor
    // the time shown is touched.
    if (newEntry == entry) return;
    // Nobody joins the table that has just come under his finger.
    GetWorld().System<Input>().DropClick(Object());
    if (entry) time->Restart();
    Listen(false);
    entry = std::move(newEntry);
    Listen(true);
    isDirty = true;
    // A player who joined the former table must not make a seat of the new one appear.
    hasNewcomer = false;
    OnFrame(); // a new row is never seen empty
}

void GamelistEntryView::OnFrame() {
    // Without an entry the mark stays, so terms set before the first Bind are drawn with it.
    if (!isDirty || !entry) return;
    isDirty = false;
    ShowSeats(seats, entry.get());
    const std::size_t taken = entry->players.size();
    // The newcomer is taken to be the last of the players: with three there, seat 2 appears. The
    // bounds matter because a table may hold more players than the row has seats.
    if (std::exchange(hasNewcomer, false) && taken > 0 && taken <= seats.size())
        Appear(RequireChild(*seats[taken - 1], "Taken"));
    ShowValues();
    ShowState();
    for (TooltipCreatorView* tooltip : tooltips) tooltip->Refresh();
}

void GamelistEntryView::ShowValues() {
    const Culture& culture = GetWorld().System<Localisation>().GetCulture();
    const int pot = rules::Jackpot(entry->chips, entry->maxPlayers, tribute);
    const bool hasStake = entry->chips > 0;
    SetLabelText(Object(), "Text_Jackpot", hasStake ? culture.Number(pot) : "");
    RequireChild(Object(), "Content_Chips").SetActive(hasStake);
    if (!explainsItself) {
        SetLabelText(Object(), "Text_First", std::to_string(entry->rounds));
        SetLabelText(Object(), "Text_Fee", hasStake ? culture.Number(entry->chips) : "–");
    } else {
        const auto& texts = GetWorld().System<Localisation>();
        const std::string rounds = texts.Translate("lang/lobby/table/rounds", {entry->rounds}) + " · ", stake = culture.Number(entry->chips);
        if (hasStake)
            RequireChild(Object(), "Text_Terms").Require<Text>().SetText(Markup() + (rounds + texts.Translate("lang/lobby/table/stake", {stake})), rounds + stake);
        else
            SetLabelText(Object(), "Text_Terms", rounds + texts.Translate("lang/lobby/table/no_stake"));
    }
    // What a table asks for.
    const int stars = StarsOf(entry->requiredExperience);
    RequireChild(Object(), "Content_Skill").SetActive(stars > 1);
    SetLabelText(Object(), "Text_Skill", std::to_string(stars));
    RequireChild(Object(), "Content_Trust").SetActive(entry->requiredTrust > 0);
    SetLabelText(Object(), "Text_Trust", std::to_string(entry->requiredTrust) + "%");
    const bool isAmerican = entry->countryRules == CountryRules::AMERICAN;
    RequireChild(Object(), "Icon_Privacy").SetActive(entry->privacy == GamePrivacy::PRIVATE);
    RequireChild(Object(), "Icon_Clan").SetActive(entry->privacy == GamePrivacy::CLAN_INTERNAL);
    RequireChild(Object(), "Icon_American").SetActive(isAmerican);
    RequireChild(Object(), "Icon_Rules").SetActive(!entry->customRules.empty() && !isAmerican);
    // The sign for details stands in where no demand, privacy or custom rule shows: a public table
    // of one star gets it, one that asks for 50% trust does not.
    const bool isPlain = stars <= 1 && entry->requiredTrust == 0 && entry->privacy == GamePrivacy::PUBLIC && entry->customRules.empty();
    RequireChild(Object(), "Icon_Details").SetActive(isPlain);
}

void GamelistEntryView::ShowState() {
    // A stake above `maxBet` only dims the row; it can still be clicked, as can a full table.
    const bool isMine = entry->IsPlayersGame(), isOpen = entry->IsJoinable() && entry->chips <= maxBet;
    RequireChild(Object(), "Mine").SetActive(isMine && !entry->closed);
    const bool isAsked = entry->isJoining || (entry->isRefused && !isMine);
    RequireChild(Object(), "Terms").SetActive(!isAsked); // in whose place stands what he waits for
    RequireChild(Object(), "Asking").SetActive(isAsked);
    SetLabelTerm(Object(), "Asking", !entry->isJoining                          ? "lang/lobby/table/refused"
                                     : entry->privacy == GamePrivacy::PRIVATE ? "lang/lobby/table/asking"
                                                                              : "lang/generic/loading");
    // A closed table takes no clicks unless it still shows an answer or a wait; it is dimmed in
    // either case.
    const bool isGone = entry->closed && !isAsked; // a refusal can still be read
    for (Button* button : Object().GetAllInChildren<Button>()) button->SetInteractable(!isGone);
    Object().Require<Group>().SetAlpha((isOpen || isMine) && !entry->closed ? 1 : 0.6f);
}

void GamelistEntryMediator::UpdateListeners(bool toAdd) {
    ShowTerms();
    dispatcher->UpdateListener(toAdd, UserEvent::CHIPS_CHANGED, this, &GamelistEntryMediator::ShowTerms);
    view->onClicked.UpdateListener(toAdd, this, &GamelistEntryMediator::OnClicked);
    view->onPrerequisites.UpdateListener(toAdd, this, &GamelistEntryMediator::OnPrerequisites);
}

void GamelistEntryMediator::ShowTerms() {
    // The lower limit counts: with a maximum bet of 500 but 300 chips, a table for 400 is dimmed.
    // UpdateListeners calls this itself, as the event only tells of later changes.
    view->SetTerms(surroundings->ChipsTribute(), std::min(user->MaxBet(), user->Chips()));
}

} // namespace pino
