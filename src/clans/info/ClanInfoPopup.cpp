/*
 * Shows a clan to anybody who looks at it, lets him apply if he is not in it, and lists its past
 * quarters in a second popup. A popup first shows what is known at once, then registers its
 * listeners and dispatches a request event. The commands below ask the server or the backend, turn
 * the answer into records and dispatch those as events. Such an event names no popup as its
 * receiver, so a view compares the cid before it takes the data.
 */
#include "clans/info/ClanInfoPopup.h"

#include <nlohmann/json.hpp>

#include "base/Dates.h"
#include "base/Encoding.h"
#include "clans/ClanRequests.h"
#include "clans/ClanTexts.h"
#include "connection/server/IServer.h"
#include "connection/server/Questions.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/screens/ScreenModel.h"
#include "core/text/MessageCode.h"
#include "core/text/Times.h"
#include "events/ClanEvent.h"
#include "runtime/layout/LayoutElement.h"
#include "runtime/text/LocalizedText.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/lists/PageItemScrollerView.h"
#include "ui/lists/Waiting.h"
#include "ui/players/ShowPlayer.h"

namespace pino {

// --- The clan

void ClanInfoPopupView::Init(ClanMembershipPtr clan) {
    membership = std::move(clan);
    ShowClan(Object(), "Text_Name_Clan", membership->clanInfo);
    SetLabelText(Object(), "Text_Tag", "[" + membership->clanInfo->tag + "]");
    // The content is filled by OnDetails. Until then it is hidden, and OfferToApply takes its
    // activity as the sign whether the details have been read.
    RequireChild(Object(), "Container_Content").SetActive(false);
    RequireChild(Object(), "Button_Apply").SetActive(false);
    OnClick(*this, "Button_Apply", &ClanInfoPopupView::Apply);
    OnClick(*this, "Button_History", [this] {
        dispatcher->Dispatch(ClanEvent::HISTORY, membership);
    });
}

void ClanInfoPopupView::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ClanEvent::REQUESTED_DETAILS_RECEIVED, this, &ClanInfoPopupView::OnDetails);
    dispatcher->UpdateListener(toAdd, ClanEvent::CLANS_CHANGED, this, &ClanInfoPopupView::OfferToApply);
    // The listeners are in place before the request goes out, so even an immediate answer is
    // heard. On removal, or while Init has set no membership, nothing is asked.
    if (!toAdd || !membership) return;
    OfferToApply();
    AskForList(Object(), *dispatcher, Event(ClanEvent::REQUEST_DETAILS, membership));
}

void ClanInfoPopupView::OnDetails(const ClanMembershipPtr& details) {
    // Details of another clan may arrive while this popup is open, asked for elsewhere.
    if (details->clanInfo->cid != membership->clanInfo->cid) return;
    if (details->clanData.members == 0) { // dissolved since he found it
        TellOfClan(GetWorld(), IconType::NEGATIVE, {"lang/clan/message/dissolved"});
        // The invitation is removed before the event goes out, so that whoever listens already
        // finds it gone.
        user->RemoveClanInvitation(details->clanInfo->cid);
        dispatcher->Dispatch(ClanEvent::INVITATION_UPDATED);
        return Object().Destroy();
    }
    // This refers to the shared record, which may be the user's own membership. Only these four
    // values are taken over, since the answer fills no others: copying the whole clanData would
    // wipe what the own membership knows besides, such as chips and memberSlots.
    ClanData& data = membership->clanData;
    data.focus = details->clanData.focus;
    data.biography = details->clanData.biography;
    data.members = details->clanData.members;
    data.foundationDate = details->clanData.foundationDate;

    const Culture& culture = GetWorld().System<Localisation>().GetCulture();
    SetLabelText(RequireChild(Object(), "Text_Members"), "Text_Value", std::to_string(data.members));
    SetLabelText(RequireChild(Object(), "Text_Founded"), "Text_Value", culture.Date(*data.foundationDate, DateFormat::DATE));
    SetLabelTerm(RequireChild(Object(), "Text_Focus"), "Text_Value", ToTerm(data.focus));
    SetLabelText(Object(), "Text_Clan_Bio", data.biography);
    // At the table a long one is scrolled, or it would hide the own clock.
    if (!IsLobbyScreen(screens->Screen())) RequireChild(Object(), "Container_Bio").Require<LayoutElement>().SetPreferredHeight(64);
    HideLoading(Object());
    RequireChild(Object(), "Container_Content").SetActive(true);
    // Has to follow the activation of Container_Content. The other way round the button would stay
    // hidden until the next CLANS_CHANGED.
    OfferToApply();
}

// Until the clan is known its place is kept: who wants to see its past would hit it otherwise.
void ClanInfoPopupView::OfferToApply() {
    // A member sees neither button nor place. Anybody else sees the place while the details are
    // missing and the button once they are there. As CLANS_CHANGED leads here too, joining the
    // clan with the popup open takes the button away.
    const bool isRead = RequireChild(Object(), "Container_Content").IsActive(), isMember = bool(user->GetClan(membership->clanInfo->cid));
    RequireChild(Object(), "Button_Apply").SetActive(isRead && !isMember);
    RequireChild(Object(), "Place_Apply").SetActive(!isRead && !isMember);
}

void ClanInfoPopupView::Apply() {
    dispatcher->Dispatch(ClanEvent::APPLY, membership);
    Object().Destroy();
}

// The event may carry a bare clan or a membership. A bare clan is wrapped in a new membership, but
// if the user belongs to a clan with this cid, his own record is shown instead.
void ClanInfoPopupCommand::Execute() {
    const auto* clan = FindData<ClanInfoPtr>();
    const ClanMembershipPtr shown = clan ? ClanMembership::Of(*clan) : Data<ClanMembershipPtr>();
    const ClanMembershipPtr own = user->GetClan(shown->clanInfo->cid);
    Library::Make<ClanInfoPopupView>(TemplateId::POPUP_CLAN_INFO, *world).Init(own ? own : shown);
}

void ClanRequestDetailsCommand::Execute() {
    questions->Ask(ServerCommandTypes::CLAN_REQUEST_DETAILS, {Int(Data<ClanMembershipPtr>()->clanInfo->cid)},
                   {this, &ClanRequestDetailsCommand::OnDetails});
}

void ClanRequestDetailsCommand::OnDetails(const TypedArray& answer) {
    // The answer goes into a new membership around the same clanInfo, so no known record changes
    // before the view has compared the cid. The values are read from index 1 on: focus, biography,
    // members and the founding time in seconds.
    auto details = ClanMembership::Of(Data<ClanMembershipPtr>()->clanInfo);
    details->clanData.focus = ToFocus(answer.Get<Short>(1));
    details->clanData.biography = DecodeBase64Text(answer.Get<Utf>(2));
    // Works on the decoded text, as the line ends cannot be found in its Base64 form. "a\rb"
    // becomes "a\nb".
    std::ranges::replace(details->clanData.biography, '\r', '\n');
    details->clanData.members = answer.Get<Short>(3);
    details->clanData.foundationDate = Clock::WallTime(std::chrono::seconds(answer.Get<Long>(4)));
    dispatcher->Dispatch(ClanEvent::REQUESTED_DETAILS_RECEIVED, details);
}

void ClanSendApplicationCommand::Execute() {
    Send(ClanSendApplicationParameters{.cid = Data<ClanMembershipPtr>()->clanInfo->cid});
}

void ClanSendApplicationCommand::OnComplete(const Json&) {
    // The server hears of the application only here, after the backend has taken it.
    server->Send(ServerCommandTypes::CLAN_PLAYER_APPLICATION, {Int(Data<ClanMembershipPtr>()->clanInfo->cid)});
    auto& notice = TellOfClan(*world, IconType::POSITIVE, {"lang/clan/message/application_sent"});
    notice.endsAt = {ClanEvent::INVITATION_UPDATED}; // the answer is there
    // Registered under the notice and not under this command, which calls Release a few lines
    // below while the notice stays open. Other message codes leave the notice alone.
    dispatcher->AddListener(ServerCommandTypes::MESSAGE_POPUP, &notice, [&notice](const Event& message) {
        if (FindMessageCode(message.Data<TypedArray>().Get<Utf>(0)) == MessageCode::CLAN_APPLICATION_DENIED) notice.Object().Destroy();
    });
    dispatcher->Dispatch(ClanEvent::APPLICATION_SENT);
    Release();
}

// --- Its past

void ClanHistoryPopupView::Init(ClanInfoPtr newClan) {
    clan = std::move(newClan);
    ShowClan(Object(), "Text_Clan", clan);
    // Hidden while waiting, or a list that has not come yet would look like a clan without
    // records.
    RequireChild(Object(), "Text_No_Records").SetActive(false);
}

void ClanHistoryPopupView::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ClanEvent::HISTORY_RECEIVED, this, &ClanHistoryPopupView::OnReceived);
    if (toAdd && clan) AskForList(Object(), *dispatcher, Event(ClanEvent::HISTORY_REQUESTED, clan));
}

void ClanHistoryPopupView::OnReceived(const ClanHistory& history) {
    if (history.cid != clan->cid) return;
    RequireChild(Object(), "Text_No_Records").SetActive(history.quarters.empty());
    Object().GetInChildren<PageItemScrollerView>()->SetData(ToItems(history.quarters), TemplateId::CLAN_HISTORY_ITEM, TemplateId::NONE, 0);
}

void ClanHistoryItemView::Show(const ClanHistoryItem& quarter) {
    // The label is written even without a date, because a row that is filled again would otherwise
    // keep the quarter it showed before.
    SetLabelText(Object(), "Text_Quarter", quarter.date ? WriteQuarter(LocalDate(*quarter.date), 1) : "");
    SetLabelNumber(Object(), "Text_Rank", quarter.rank);
    SetLabelNumber(Object(), "Text_Score", quarter.score);
    SetLabelNumber(Object(), "Text_Rounds", quarter.rounds);
}

void ClanHistoryPopupCommand::Execute() {
    Library::Make<ClanHistoryPopupView>(TemplateId::POPUP_CLAN_HISTORY, *world).Init(Data<ClanMembershipPtr>()->clanInfo);
}

void ClanRequestHistoryCommand::Execute() { Send(ClanHistoryParameters{.cid = Data<ClanInfoPtr>()->cid}); }

void ClanRequestHistoryCommand::OnComplete(const Json& answer) {
    // The cid is taken from the request, since the quarters are read without one and
    // ClanHistoryPopupView::OnReceived needs it for its comparison. An empty "content" gives no
    // quarters, and the view then shows Text_No_Records.
    ClanHistory history{.cid = Data<ClanInfoPtr>()->cid, .quarters = {}};
    for (const Json& node : Member(answer, "content"))
        history.quarters.push_back({.rank = ReadInt(node, "rank"),
                                    .score = ReadInt(node, "score"),
                                    .rounds = ReadInt(node, "roundsPlayed"),
                                    .date = ReadDate(ReadText(node, "date"))});
    dispatcher->Dispatch(ClanEvent::HISTORY_RECEIVED, history);
    // Comes last, as the lines above still use the command's event data and its dispatcher.
    Release();
}

} // namespace pino
