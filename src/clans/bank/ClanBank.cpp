/*
 * Shows a clan's bookings page by page with a graph, and buys or sells places for members. The
 * popup asks with TRANSACTIONS_REQUESTED; ClanTransactionsRequestCommand fetches the page, turns
 * the JSON into items and dispatches TRANSACTIONS_RECEIVED, which SetItems takes up. `page` holds
 * what is on view and `awaited` the number last asked for, so the two differ while an answer is
 * under way. The commands for places ask first and trade only once confirmed, since the clan may
 * change in between.
 */
#include "clans/bank/ClanBank.h"

#include <nlohmann/json.hpp>

#include "base/Dates.h"
#include "base/Log.h"
#include "clans/ClanRequests.h"
#include "clans/ClanRules.h"
#include "clans/ClanTexts.h"
#include "connection/backend/BackendErrorType.h"
#include "connection/user/WelcomeData.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/text/Icons.h"
#include "core/text/Numbers.h"
#include "events/ClanEvent.h"
#include "runtime/input/Button.h"
#include "runtime/layout/ScrollBar.h"
#include "runtime/templates/Theme.h"
#include "runtime/text/Text.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/graphs/LineGraph.h"
#include "ui/lists/PageItemScrollerView.h"
#include "ui/lists/Waiting.h"
#include "ui/players/ShowPlayer.h"

namespace pino {

// --- The popup

void ClanBankingPopupView::Init(ClanMembershipPtr newMembership) {
    // Has to come first: the role and the balance shown below are read from it.
    membership = std::move(newMembership);
    const auto leaveFor = [this](ClanEvent event) {
        dispatcher->Dispatch(event, membership);
        Leave();
    };
    // The handlers hold a copy of leaveFor, as the local one is gone when a button is pressed.
    OnClick(*this, "Button_Donate", [leaveFor] { leaveFor(ClanEvent::DONATION); });
    OnClick(*this, "Button_Donation_Plea", [leaveFor] { leaveFor(ClanEvent::DONATION_PLEA); });
    // Pages count from the newest bookings, so left leads to newer ones and right to older ones.
    OnClick(*this, "Button_Left", [this] { Request(page.currentPage - 1); });
    OnClick(*this, "Button_Right", [this] { Request(page.currentPage + 1); });
    RequireChild(Object(), "Graph_Scrollbar").Require<ScrollBar>().onValueChanged.AddListener(this, &ClanBankingPopupView::Pick);
    ShowRole();
    ShowBalance(membership->clanData.chips);
    ShowParts(false);
}

void ClanBankingPopupView::UpdateListeners(bool toAdd) {
    ClanDialogView::UpdateListeners(toAdd);
    dispatcher->UpdateListener(toAdd, ClanEvent::TRANSACTIONS_RECEIVED, this, &ClanBankingPopupView::SetItems);
    dispatcher->UpdateListener(toAdd, ClanEvent::DATA_CHANGED, this, &ClanBankingPopupView::OnDataChanged);
    // Comes after the listeners are added, so the answer finds SetItems ready. Before Init there
    // is no clan to ask for.
    if (toAdd && membership) Request(0);
}

void ClanBankingPopupView::ShowRole() {
    RequireChild(Object(), "Button_Donation_Plea").SetActive(IsOfficerOrLeader(membership->clanRole));
}

// Whoever looks at older bookings goes on with them.
void ClanBankingPopupView::OnDataChanged() {
    ShowRole();
    // The first item is the clan's newest booking only on the first page, hence the test of
    // `awaited` below. If the clan has 500 chips and the newest balance is 450, a booking is
    // missing and the page is fetched again.
    const int newest = page.items.empty() ? 0 : page.items.front()->balance;
    if (awaited <= firstPage && membership->clanData.chips != newest) Request(0);
}

void ClanBankingPopupView::ShowParts(bool isThere) {
    RequireChild(Object(), "Text_No_Bookings").SetActive(isThere && page.items.empty());
    // If pages count from 1, page 3 of 3 has no older one. If they count from 0, the last is page
    // 2 and still offers one; the answer is then empty and SetItems keeps the page on view.
    const bool hasOlder = page.currentPage < page.totalPages && page.totalPages > 1, hasNewer = page.currentPage > firstPage;
    const auto offer = [&](const char* name, bool hasPage) {
        SceneObject& button = RequireChild(Object(), name);
        button.SetActive(hasOlder || hasNewer);
        // Out of sight, but both keep their places: who turns several pages presses the same spot.
        button.Require<Button>().SetInteractable(isThere && hasPage);
    };
    offer("Button_Left", hasNewer);
    offer("Button_Right", hasOlder);
    RequireChild(Object(), "Graph_Scrollbar").SetActive(page.items.size() > 1); // else there is nothing to pick
}

// `page` stays as it is until the answer comes. ShowParts(false) locks both buttons meanwhile, so
// they cannot ask for a second page.
void ClanBankingPopupView::Request(int number) {
    awaited = number;
    ShowParts(false);
    ShowLoading(Object());
    AskForList(Object(), *dispatcher, Event(ClanEvent::TRANSACTIONS_REQUESTED, ClanPage{number, membership->clanInfo->cid}));
}

void ClanBankingPopupView::SetItems(const ClanTransactionsData& newPage) {
    // The event carries no promise about whose bookings these are, so those of another clan are
    // dropped.
    if (newPage.cid != membership->clanInfo->cid) return;
    auto& list = *Object().GetInChildren<PageItemScrollerView>();
    // Must be compared before `page` is replaced below.
    list.keepsPosition = newPage.currentPage == page.currentPage; // somebody has given something
    // Page 0 is asked for first; if the answer calls itself page 1, counting starts there.
    if (page.items.empty()) firstPage = newPage.currentPage; // no other has been asked for yet
    if (newPage.items.empty()) TellOfClan(GetWorld(), IconType::NEGATIVE, {"lang/lobby/statistic/no_data"}); // the last one stays
    else page = newPage;
    // After an empty answer this goes back to the page on view: from page 2, a vain request for 3
    // leaves 2.
    awaited = page.currentPage;
    if (!page.items.empty()) {
        for (const ClanTransactionPtr& booking : page.items)
            booking->player->clan = membership->clanInfo;
        // Marks the newest booking before SetData hands the rows over, so its row can show the
        // mark.
        WriteValues(0);
        list.SetData(ToItems(page.items), TemplateId::CLAN_TRANSACTION_ITEM, TemplateId::NONE, 0);
        DrawGraph();
    } else {
        HideLoading(Object());
    }
    // Comes last because it reads the page numbers and items set above.
    ShowParts(true);
}

// The newest booking comes first in the list, and last in the graph.
void ClanBankingPopupView::DrawGraph() {
    const Color color = GetWorld().System<Theme>().GetColor("positive");
    LineGraph::Line line{.points = {}, .color = color, .width = 1.5f, .pointSize = 3};
    // With three bookings the oldest stands at x = 1 and the newest at x = 3.
    for (auto booking = page.items.rbegin(); booking != page.items.rend(); ++booking)
        line.points.push_back({float(line.points.size() + 1), float((*booking)->balance)});
    auto& graph = *Object().GetInChildren<LineGraph>();
    graph.SetRange(line.points.size() > 1 ? Vec2{1, float(line.points.size())} : Vec2{0.5f, 1.5f}); // one stands in the middle
    // The line is moved away here, so the range has to be taken from its points beforehand.
    graph.SetLines({std::move(line)});
    // The right end of the bar is the newest booking, which matches WriteValues(0) in SetItems.
    RequireChild(Object(), "Graph_Scrollbar").Require<ScrollBar>().ShowValue(1);
}

void ClanBankingPopupView::Pick(float value) {
    const int count = int(page.items.size());
    if (count == 0) return;
    // The bar runs from oldest to newest, the list the other way. With five bookings, 0.25 gives 4
    // - 1 = 3, the second oldest; 1 gives 0, the newest.
    const int index = count - 1 - int(std::nearbyint(float(count - 1) * value));
    WriteValues(index);
    auto& list = *Object().GetInChildren<RecyclingList>();
    list.JumpTo(index, index == count - 1 ? ListAim{1, 1} : index == count - 2 ? ListAim{0.75f, 1} : ListAim{0.5f, 0.5f});
    // The rows on view have to be drawn again, since only a flag in their items has changed.
    list.RefreshCells();
}

// Needs a valid index, so both callers first make sure that there are bookings. Clearing all flags
// first keeps exactly one booking selected.
void ClanBankingPopupView::WriteValues(int index) {
    for (const ClanTransactionPtr& booking : page.items) booking->selected = false;
    page.items[std::size_t(index)]->selected = true;
    ShowBalance(page.items[std::size_t(index)]->balance);
}

// Shows the clan's own chips until a page has come, then the balance after the selected booking.
void ClanBankingPopupView::ShowBalance(int chips) {
    SetLabelText(RequireChild(Object(), "Transaction_Value"),
                 (GetWorld().System<Localisation>().GetCulture().Number(chips) + " ") + Icon(TextIcon::CHIP));
}

void ClanTransactionItemView::Show(const ClanTransactionPtr& booking) {
    const Culture& culture = GetWorld().System<Localisation>().GetCulture();
    const Theme& theme = GetWorld().System<Theme>();
    const auto chips = [&](int amount) { return (culture.Number(amount) + " ") + Icon(TextIcon::CHIP); };
    // A booking without a date still gets its row, with this label left blank.
    SetLabelText(Object(), "Text_Date",
                 booking->date ? culture.Date(*booking->date, DateFormat::DATE) + "\n" + culture.Date(*booking->date, DateFormat::TIME) : "");
    ShowPlayer(Object(), booking->player);
    SetLabelText(RequireChild(Object(), "Text_Change"), chips(booking->change));
    RequireChild(Object(), "Text_Change").Require<Text>().SetColor(theme.GetColor(ColorOfSign(booking->change)));
    SetLabelText(RequireChild(Object(), "Text_Balance"), chips(booking->balance));
    SetLabelTerm(Object(), "Text_Reason", ToTerm(booking->reason));
    RequireChild(Object(), "Image_Selected").SetActive(booking->selected);
}

void ClanBankingPopupCommand::Execute() {
    Library::Make<ClanBankingPopupView>(config->ForFlow(TemplateId::POPUP_CLAN_BANKING, TemplateId::POPUP_CLAN_BANKING_DESKTOP), *world)
        .Init(Data<ClanMembershipPtr>());
}

// --- Its pages

void ClanTransactionsRequestCommand::Execute() {
    const auto [page, cid] = Data<ClanPage>();
    Send(ClanTransactionsRequestParameters{.page = page, .cid = cid});
}

void ClanTransactionsRequestCommand::OnComplete(const Json& answer) {
    // The clan's id is taken from the request, not from the answer; SetItems compares it with its
    // own.
    ClanTransactionsData page{.cid = Data<ClanPage>().cid,
                              .currentPage = ReadInt(answer, "currentPage"),
                              .totalPages = ReadInt(answer, "totalPages")};
    for (const Json& node : Member(answer, "content")) {
        auto player = PlayerInfo::FreeSeat(); // of whom nothing can be read: the chips have moved all the same
        // `player` is replaced only by somebody who could be read. It must not be null, since
        // SetItems and AreSame reach through it without a test.
        Guarded("who has moved a clan's chips", [&] {
            if (const auto known = PlayerInfo::Read(node, true)) player = known;
        });
        // Keeps the reason within the table of ToTerm: -1 becomes DONATION and 12 becomes
        // CLAN_RENAMING.
        const int reason = std::clamp(ReadInt(node, "type"), 0, int(ClanTransactionReason::CLAN_RENAMING));
        page.items.push_back(std::make_shared<ClanTransactionItem>(ClanTransactionItem{.date = ReadDate(ReadText(node, "created")),
                                                                                       .player = player,
                                                                                       .change = ReadInt(node, "delta"),
                                                                                       .balance = ReadInt(node, "total"),
                                                                                       .reason = ClanTransactionReason(reason)}));
    }
    dispatcher->Dispatch(ClanEvent::TRANSACTIONS_RECEIVED, page);
    Release();
}

// --- Places for members

void ClanMemberSlotCommand::Ask(const char* term, int chips) {
    // Remembered for OnConfirm: if the question was asked at 14 places and there are 15 by then,
    // Execute asks again with the new price.
    slotsAsked = Slots();
    AskAboutClan(*world, Data<ClanMembershipPtr>()->clanInfo->cid, IconType::FRIENDS, {term, {chips}})
        .onConfirm.AddListener(this, &ClanMemberSlotCommand::OnConfirm);
}

// Somebody else may have bought or sold one since: the next has another price.
void ClanMemberSlotCommand::OnConfirm() { Slots() == slotsAsked ? Trade() : Execute(); }

void ClanMemberSlotCommand::OnComplete(const Json&) {
    TellOfClan(*world, IconType::POSITIVE, {SuccessTerm()});
    Release();
}

// The price of the place after the last: with 14 places, that of the 15th. It is worked out anew
// at each call, so Trade uses the present number.
int ClanBuyMemberSlotCommand::Price() const { return SlotBuyCosts(welcome->clans, Slots() + 1); }

void ClanBuyMemberSlotCommand::Execute() { Ask("lang/clan/message/buy_member_seat", Price()); }

void ClanBuyMemberSlotCommand::Trade() {
    const auto& membership = Data<ClanMembershipPtr>();
    // The chips are checked only after the confirmation. If they fall short, no request is sent
    // and the shortage is told with its price.
    if (membership->clanData.chips >= Price()) Pay(ClanBuyMemberSlotParameters{}, membership->clanInfo->cid);
    else dispatcher->Dispatch(ClanEvent::NOT_ENOUGH_CHIPS, ClanShortage{membership, Price()});
}

void ClanBuyMemberSlotCommand::OnError(int errorCode) {
    log::Error("ClanBuyMemberSlotCommand::OnError {}", errorCode);
    ClanMemberSlotCommand::OnError(errorCode);
}

void ClanSellMemberSlotCommand::Execute() {
    // At twelve places none can be sold, so the error is dispatched at once, without a question or
    // a request.
    if (Slots() == leastClanSlots)
        return dispatcher->Dispatch(BackendResponseEvent::ERROR, int(BackendErrorType::ERROR_CLAN_SLOT_NOT_FOR_SALE));
    // Selling concerns the last place itself, so its number is Slots() and not one more.
    Ask("lang/clan/message/sell_member_seat", SlotSellCosts(welcome->clans, Slots()));
}

void ClanSellMemberSlotCommand::Trade() { Pay(ClanSellMemberSlotParameters{}, Data<ClanMembershipPtr>()->clanInfo->cid); }

} // namespace pino
