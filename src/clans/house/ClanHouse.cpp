/*
 * Shows one clan of the user, or the ways to find or found one, and lets him leave it. The view
 * keeps the membership it was last given and draws everything from it; changed data, a changed
 * language or a new membership all end in Refresh. Its buttons change nothing themselves but
 * dispatch events, most of them with the current membership. Turning to another clan is left to
 * the owner of the page, who hears the arrow signals and answers with SetMembership. Leaving is a
 * command of its own: it asks, checks again, and removes the clan only after the backend has
 * agreed.
 */
#include "clans/house/ClanHouse.h"

#include "base/Encoding.h"
#include "clans/ClanRequests.h"
#include "clans/ClanRules.h"
#include "clans/ClanTexts.h"
#include "clans/inbox/ClanBadges.h"
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "core/text/PlayerNames.h"
#include "events/ChatEvent.h"
#include "events/PageEvents.h"
#include "runtime/input/Button.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/players/ClanView.h"

namespace pino {

namespace {

// With room for twelve letters. Half a name would read like a misprint.
std::string AuthorOf(const ClanData& data) {
    // If the limit of twelve takes nothing away from the usual short form, the name is shown as it
    // is. Otherwise it is cut to eleven, and the ellipsis brings it back to twelve.
    const std::string name = ShortName(data.statusPlayerName, 12);
    return name == ShortName(data.statusPlayerName) ? name : ShortName(name, 11) + "…";
}

} // namespace

void ClanHouseView::OnInstantiate() {
    Connect("Button_Members", ClanEvent::MEMBERS);
    Connect("Button_Settings", ClanEvent::SETTINGS);
    Connect("Button_Profile", ClanEvent::PROFILE);
    Connect("Button_Banking", ClanEvent::BANKING);
    Connect("Button_Leave", ClanEvent::LEAVE);
    OnClick(*this, "Button_Chat", [this] { dispatcher->Dispatch(ChatEvent::CHAT, membership); });
    OnClick(*this, "Button_Create_Clan", [this] { dispatcher->Dispatch(ClanEvent::CREATE); });
    OnClick(*this, "Button_Search_Clan", [this] { dispatcher->Dispatch(ClanEvent::SCREEN, ClanSection::SEARCH); });
    OnClick(*this, "Button_Status", &ClanHouseView::ChangeStatus);
    OnClick(*this, "Button_Status_Small", &ClanHouseView::ChangeStatus);
    OnClick(*this, "Button_Clan_Left", onPreviousClan);
    OnClick(*this, "Button_Clan_Right", onNextClan);
    GetWorld().System<Localisation>().onLanguageChanged.AddListener(this, &ClanHouseView::Refresh); // numbers and dates
}

void ClanHouseView::Connect(const char* button, ClanEvent event) {
    // The membership is read at the click, not when the button is connected, so the buttons follow
    // when the page turns to another clan.
    OnClick(*this, button, [this, event] {
        dispatcher->Dispatch(event, membership);
    });
}

void ClanHouseView::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ClanEvent::DATA_CHANGED, this, &ClanHouseView::Refresh);
    dispatcher->UpdateListener(toAdd, ClanEvent::CLANS_CHANGED, this, &ClanHouseView::OnClansChanged);
    // A view that stops listening needs no drawing. One that starts catches up with whatever
    // changed before.
    if (!toAdd) return;
    Refresh();
    OnClansChanged();
}

void ClanHouseView::SetMembership(ClanMembershipPtr newMembership) {
    membership = std::move(newMembership);
    // The badges count for a clan of their own, so they must turn along with the page. The
    // membership may be null, and Refresh then shows the page without a clan.
    for (auto* badge : Object().GetAllInChildren<ClanNewMessageInfoView>(true)) badge->SetMembership(membership);
    Refresh();
}

// More than one clan to turn to.
void ClanHouseView::OnClansChanged() {
    // With one clan or none both arrows are hidden; from two on both are shown.
    for (const char* arrow : {"Button_Clan_Left", "Button_Clan_Right"})
        RequireChild(Object(), arrow).SetActive(user->Clans().size() > 1);
}

void ClanHouseView::Refresh() {
    // One of the two containers is always visible, never both. Everything after the return relies
    // on there being a clan.
    RequireChild(Object(), "Container_Clan").SetActive(membership != nullptr);
    RequireChild(Object(), "Container_No_Clan").SetActive(!membership);
    if (!membership) return;
    const ClanData& data = membership->clanData;
    const auto show = [&](const char* detail, const std::string& text) { // who has just joined it knows little more than its name
        // No member slots means that the details have not come yet. The page then shows an
        // ellipsis instead of "0/0"; DATA_CHANGED draws it again later.
        SetLabelText(RequireChild(Object(), detail), "Text_Value", data.memberSlots > 0 ? text : "…");
    };
    const auto& texts = GetWorld().System<Localisation>();
    SetLabelText(RequireChild(Object(), "Text_Clan_Tag"), ClanTag(*membership->clanInfo));
    SetLabelText(Object(), "Text_Clan_Name", ShortName(membership->clanInfo->name));
    show("Clan_Details_Members", fmt::format("{}/{}", data.members, data.memberSlots));
    show("Clan_Details_Focus", texts.Translate(ToTerm(data.focus)));
    show("Clan_Details_Chips", texts.GetCulture().Number(data.chips));
    // Who may not invite sees 0 here, however many applications there are.
    show("Clan_Details_Applications", std::to_string(MayInviteMembers(*membership) ? data.numApplications : 0));
    RequireChild(Object(), "Clan_Avatar").Require<ClanView>().Init(membership->clanInfo);
    ShowStatus(data);
}

void ClanHouseView::ShowStatus(const ClanData& data) {
    const bool mayChange = IsOfficerOrLeader(membership->clanRole);
    RequireChild(Object(), "Button_Status").Require<Button>().SetInteractable(mayChange);
    // The large button also carries the text, so everybody sees it once there is a status. Without
    // one only those who may write it do, and they find the hint in it.
    RequireChild(Object(), "Button_Status").SetActive(mayChange || !data.status.empty());
    RequireChild(Object(), "Button_Status_Small").SetActive(mayChange);
    if (data.status.empty()) SetLabelTerm(Object(), "Text_Status", "lang/clan/status/hint");
    else SetLabelText(Object(), "Text_Status", data.status);
    SceneObject& date = RequireChild(Object(), "Text_Status_Date");
    // The line needs both a text and a date. It is filled only if there is a date, because the
    // optional is read there.
    date.SetActive(!data.status.empty() && data.statusDate);
    if (data.statusDate)
        SetLabelTerm(date, "lang/clan/status/date",
                     {AuthorOf(data),
                      GetWorld().System<Localisation>().GetCulture().Date(*data.statusDate, DateFormat::DATE_TIME)});
}

void ClanHouseView::ChangeStatus() {
    // Asked again at the click, as the role may have changed since the page was drawn.
    if (IsOfficerOrLeader(membership->clanRole)) dispatcher->Dispatch(ClanEvent::STATUS, membership);
}

// --- Leaving

void ClanLeaveCommand::Execute() {
    const auto& membership = Data<ClanMembershipPtr>();
    // A leader who gets past the next test has nobody else to lead. He is warned with other words
    // and another icon than a plain member.
    const bool isLeader = membership->clanRole == ClanRole::LEADER;
    if (LeadsOthers(*membership))
        return void(TellOfClan(*world, IconType::NEGATIVE, {"lang/clan/message/leader_cannot_leave"}));
    auto& question = AskAboutClan(*world, membership->clanInfo->cid, isLeader ? IconType::NEGATIVE : IconType::FRIENDS,
                                  {isLeader ? "lang/clan/message/leader_leave" : "lang/clan/leave_clan/confirm",
                                   {ShortName(membership->clanInfo->name)}});
    if (isLeader) question.SetRisky(); // the clan ends with him
    question.onConfirm.AddListener(this, &ClanLeaveCommand::Leave);
}

void ClanLeaveCommand::Leave() {
    const auto& membership = Data<ClanMembershipPtr>();
    // Execute runs into its own first test and explains why he cannot leave, instead of asking
    // again.
    if (LeadsOthers(*membership)) return Execute(); // somebody has joined meanwhile
    Change(ClanLeaveParameters{.cid = membership->clanInfo->cid});
}

void ClanLeaveCommand::OnComplete(const Json&) {
    // Copied before RemoveClan takes the clan from the user, so the number does not hang on the
    // membership.
    const int cid = Data<ClanMembershipPtr>()->clanInfo->cid;
    TellOfClan(*world, IconType::POSITIVE, {"lang/clan/leave_clan/success"});
    server->Send(ServerCommandTypes::CLAN_LEAVE_CLAN, {Int(cid)});
    user->RemoveClan(cid);
    Release();
}

} // namespace pino
