/*
 * Lists who wants to join the user's clan and who invites him, and sends his answers. The pages
 * only show rows and dispatch events; the commands ask the service, and their results come back to
 * the pages as events, too. A removed application leaves the page at once, before the service has
 * answered. The request and the removal share applicationsKnownAt in the membership, which keeps
 * an older list from bringing the row back. At the end stands the reminder of open invitations,
 * which stays silent for whoever has the inbox in sight.
 */
#include "clans/inbox/ClanInbox.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "clans/ClanRequests.h"
#include "clans/ClanRules.h"
#include "clans/ClanTexts.h"
#include "connection/server/IServer.h"
#include "connection/server/Questions.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "core/assets/Library.h"
#include "core/popups/NewsService.h"
#include "core/popups/TimeShown.h"
#include "core/screens/ScreenModel.h"
#include "events/ClanEvent.h"
#include "events/ProfileEvent.h"
#include "runtime/input/Input.h"
#include "runtime/layout/Screen.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/lists/PageItemScrollerView.h"
#include "ui/lists/Waiting.h"
#include "ui/players/ShowPlayer.h"
#include "ui/players/SkillRatingView.h"

namespace pino {

// --- The page

void ClanInboxView::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ClanEvent::APPLICATIONS_RECEIVED, this, &ClanInboxView::SetApplications);
    dispatcher->UpdateListener(toAdd, ClanEvent::APPLICATION_REMOVE, this, &ClanInboxView::RemoveApplication);
    dispatcher->UpdateListener(toAdd, ClanEvent::PLAYER_INVITED, this, &ClanInboxView::OnPlayerInvited);
    dispatcher->UpdateListener(toAdd, ClanEvent::INVITATION_UPDATED, this, &ClanInboxView::ShowInvitations);
    dispatcher->UpdateListener(toAdd, AppEvent::REQUEST_FAILED, this, &ClanInboxView::OnFailure);
    // Until this is set, SetMembership and OnShown ask for nothing. A clan handed over earlier is
    // only kept, and the lines below show and request its applications.
    isRegistered = toAdd;
    if (!toAdd) return;
    Show(applications);
    ShowInvitations();
    AskForApplications();
}

void ClanInboxView::SetMembership(ClanMembershipPtr newMembership) {
    // Compares the pointers, not the contents. The same clan handed over again keeps its rows and
    // only asks anew; another one loses them, and with isAnswered false EmptyTerm() speaks of
    // loading until its own list is there.
    const bool isOther = newMembership != membership;
    membership = std::move(newMembership);
    if (!isRegistered) return;
    if (isOther) {
        isAnswered = false;
        applications.clear();
        Show(applications);
    }
    AskForApplications();
}

void ClanInboxView::OnShown() {
    if (isRegistered) AskForApplications();
}

void ClanInboxView::AskForApplications() { AskForList(Object(), *dispatcher, Event(ClanEvent::APPLICATIONS, membership)); }

void ClanInboxView::OnFailure(const EnumValue& asked) {
    // RemoveApplication has taken the row away without waiting for the service, so only a new list
    // can bring it back.
    if (asked == ClanEvent::APPLICATION_REMOVE) return AskForApplications(); // its row is gone already
    if (asked != ClanEvent::APPLICATIONS) return;
    if (!isAnswered) return ShowNoAnswer();
    // Ends a wait that is still running, so that there is one at most. After failures at 0 and at
    // 10 seconds the next look comes at 40, not at 30 and 40.
    StopRoutines(); // a later look, of which he knows nothing
    StartRoutine(LookAgain());
}

// Asks once. Should that fail as well, OnFailure starts the next wait, so the page goes on trying
// every half minute until an answer comes.
Routine ClanInboxView::LookAgain() {
    co_await Seconds(30);
    AskForApplications();
}

void ClanInboxView::AskAgain() {
    // Must come before Show, which reads it through EmptyTerm(). It also lets another failure
    // offer the button again instead of waiting unseen.
    isAnswered = false;
    Show(applications);
    AskForApplications();
}

// Each news of the clan asks again. Whoever is about to answer goes on, unless the rows are others.
void ClanInboxView::SetApplications(const std::vector<ClanApplicationPtr>& list) {
    const auto isSame = [](const auto& a, const auto& b) { return AreSame(a, b); };
    // The exchange stands on the left so that it always runs. The first answer counts as news even
    // when it is empty and equals the empty list here, because the text for loading has to give
    // way; a second empty answer changes nothing.
    const bool isNews = !std::exchange(isAnswered, true) || !std::ranges::equal(applications, list, isSame);
    applications = list;
    if (isNews) Show(applications);
}

// Looks for the uid, not the pointer: after an answer without news the rows still hold the former
// records, while the list holds the new ones. Nothing is drawn when nobody was removed.
void ClanInboxView::RemoveApplication(const ClanApplicationPtr& application) {
    if (std::erase_if(applications, [&](const auto& known) { return known->playerInfo->uid == application->playerInfo->uid; }))
        Show(applications);
}

// From his card, or by a search: that is the answer, too.
void ClanInboxView::OnPlayerInvited(const std::string& uid) {
    const auto found = std::ranges::find(applications, uid, [](const auto& known) { return known->playerInfo->uid; });
    if (found == applications.end()) return;
    // Keeps a pointer of its own, because the dispatch below leads to RemoveApplication, which
    // erases the entry that found points to.
    const ClanApplicationPtr answered = *found;
    answered->invited = true;
    dispatcher->Dispatch(ClanEvent::APPLICATION_REMOVE, answered);
}

void ClanInboxView::ShowInvitations() { Show(user->ClanInvitations()); }

void ClanInboxFoldOutView::FillCell(SceneObject& cell, int index) {
    FoldOutPage::FillCell(cell, index);
    const SceneObject* again = cell.FindDeepChild("Button_Again");
    if (!again) return;
    auto& onClick = again->Require<Button>().onClick;
    onClick.RemoveListener(this, &ClanInboxFoldOutView::AskAgain); // the cell may come back
    onClick.AddListener(this, &ClanInboxFoldOutView::AskAgain);
}

void ClanInboxMobileView::ShowNoAnswer() {
    auto& page = *Object().GetInChildren<ClanInboxFoldOutView>();
    // Set before the footer with the button is shown: calling an empty std::function throws.
    page.askAgain = [this] { AskAgain(); };
    page.SetFoldOut(ClanInboxType::APPLICATION, {.term = "lang/clan/menu/applications", .footer = TemplateId::NO_ANSWER});
}
void ClanInboxMobileView::Show(const std::vector<ClanApplicationPtr>& list) {
    Object().GetInChildren<ClanInboxFoldOutView>()->SetFoldOut(
        ClanInboxType::APPLICATION, {.items = ToItems(list),
                                     .term = "lang/clan/menu/applications",
                                     .itemTemplate = TemplateId::CLAN_APPLICATION_ITEM,
                                     .addPlaceHolders = true,
                                     .emptyTerm = EmptyTerm()});
}
// Invitations come from the user himself and not by a request, so there is no emptyTerm here to
// tell of loading.
void ClanInboxMobileView::Show(const std::vector<ClanMembershipPtr>& list) {
    Object().GetInChildren<ClanInboxFoldOutView>()->SetFoldOut(
        ClanInboxType::INVITATION, {.items = ToItems(list),
                                    .term = "lang/clan/menu/invites",
                                    .itemTemplate = TemplateId::CLAN_INVITATION_ITEM,
                                    .addPlaceHolders = true});
}

// Each change sets a whole list anew; without this a column could jump while the user works
// through it.
void ClanInboxDesktopView::OnInstantiate() {
    for (auto* column : Object().GetAllInChildren<PageItemScrollerView>()) column->keepsPosition = true;
}

// Phones hand the clan over again when it has changed.
void ClanInboxDesktopView::UpdateListeners(bool toAdd) {
    // OnShown does nothing before the base class has registered, so the order of these two lines
    // starts no second request.
    dispatcher->UpdateListener(toAdd, ClanEvent::DATA_CHANGED, this, &ClanInboxDesktopView::OnShown);
    ClanInboxView::UpdateListeners(toAdd);
}

void ClanInboxDesktopView::ShowNoAnswer() {
    SceneObject& place = RequireChild(Object(), "Container_Applications");
    // The text for loading or for an empty list would otherwise stand beside the failure.
    RequireChild(place, "Text_No_Data").SetActive(false);
    ShowFailure(place, [this] { AskAgain(); });
}
void ClanInboxDesktopView::Show(const std::vector<ClanApplicationPtr>& list) {
    SceneObject& place = RequireChild(Object(), "Container_Applications");
    SetLabelTerm(place, "Text_No_Data", EmptyTerm());
    place.Require<PageItemScrollerView>().SetData(ToItems(list), TemplateId::CLAN_APPLICATION_ITEM_DESKTOP);
}
void ClanInboxDesktopView::Show(const std::vector<ClanMembershipPtr>& list) {
    RequireChild(Object(), "Container_Invitations").Require<PageItemScrollerView>().SetData(ToItems(list), TemplateId::CLAN_INVITATION_ITEM_DESKTOP);
}

// --- Who wants to join

void ClanApplicationsPopupCommand::Execute() {
    Library::Make<ClanApplicationsPopupView>(TemplateId::POPUP_CLAN_APPLICATIONS, *world).SetMembership(user->MyClan());
}

void ClanApplicationsPopupView::Show(const std::vector<ClanApplicationPtr>& list) {
    // The base class calls this on registering and for a new clan, too, before any list is known.
    // Such calls are skipped, so the popup never shows an empty column as if it were the answer.
    if (!isAnswered) return;
    auto& column = *Object().GetInChildren<PageItemScrollerView>();
    column.keepsPosition = true;
    column.SetData(ToItems(list), TemplateId::CLAN_APPLICATION_ITEM, TemplateId::NONE, 0);
}

void ClanApplicationItemView::OnInstantiate() {
    const auto connect = [this](const char* button, ClanEvent event, bool isInvited) {
        OnClick(*this, button, [this, event, isInvited] {
            // The record itself carries the decision, so it is written before the dispatch.
            // ClanRemoveApplicationCommand reads it only once the service has answered.
            Value()->invited = isInvited;
            dispatcher->Dispatch(event, Value());
        });
    };
    connect("Button_Add", ClanEvent::APPLICATION_RESPONSE, true);
    connect("Button_Remove", ClanEvent::APPLICATION_REMOVE, false);
    TimeShown::GiveTimeToRead(Object()); // somebody else has moved up under the finger
}

void ClanApplicationItemView::Show(const ClanApplicationPtr& application) {
    ShowPlayer(Object(), application->playerInfo);
    Object().GetInChildren<SkillRatingView>()->SetStars(application->playerInfo->Stars());
}

void ClanRequestApplicationsCommand::Execute() {
    // The time of the question, not of the answer: a list can't know of decisions made after it
    // was asked for.
    askedAt = clock->RealTime();
    const auto* membership = FindData<ClanMembershipPtr>();
    // Each news of the clan asks again, unseen. Who has just lost the right to know hears of that from the game server.
    if (membership && *membership && MayInviteMembers(**membership))
        return Send(ClanShowApplicationsParameters{}, BackendErrors::QUIET);
    // Without a clan or the right to invite, an empty list answers at once, so the page does not
    // stay at loading.
    dispatcher->Dispatch(ClanEvent::APPLICATIONS_RECEIVED, std::vector<ClanApplicationPtr>());
}

void ClanRequestApplicationsCommand::OnComplete(const Json& answer) {
    const auto& own = Data<ClanMembershipPtr>();
    if (own != user->MyClan()) return Fail(); // it has dismissed him meanwhile
    // Drops a list that was asked for before the last decision or before a newer list. With a
    // removal finished at 12, one asked for at 10 may still hold the applicant and is dropped; one
    // asked for at 12 or later counts.
    if (askedAt < own->applicationsKnownAt) return Release();
    own->applicationsKnownAt = askedAt;
    std::vector<ClanApplicationPtr> applications;
    for (const RequestedPlayer& player : RequestedPlayer::ReadAll(Member(answer, "applicants")))
        applications.push_back(std::make_shared<ClanApplication>(ClanApplication{player.playerInfo, own}));
    dispatcher->Dispatch(ClanEvent::APPLICATIONS_RECEIVED, applications);
    // Only a page that isn't full gives the true number. If a page held 20, then 20 rows could
    // stand for 35 applicants, but 19 are all there are.
    if (const int count = int(applications.size()); count < ClanShowApplicationsParameters().itemsPerPage) CorrectBadge(count);
    Release();
}

// The game server tells how many are open, except after a decision whose answer was lost.
void ClanRequestApplicationsCommand::CorrectBadge(int count) {
    const auto& own = Data<ClanMembershipPtr>();
    // Dispatches only when the number was another one. The desktop inbox asks again on
    // DATA_CHANGED, and without this check its request and this event would call each other
    // forever.
    if (std::exchange(own->clanData.numApplications, count) != count) dispatcher->Dispatch(ClanEvent::DATA_CHANGED, own);
}

void ClanApplicationResponseSendCommand::Execute() {
    const auto& application = Data<ClanApplicationPtr>();
    const ClanMembership& own = *application->membership;
    // Concerns applicants who have a clan already. A role equal to roleInviteGuests is enough to
    // go on; one above it is refused, with a message that says why.
    if (application->playerInfo->clan && own.clanRole > own.clanData.roleInviteGuests) {
        TellOfClan(*world, IconType::NEGATIVE,
                   {"lang/clan/message/invite_already_has_main_clan_no_guests", {application->playerInfo->name}})
            .SetHeadlineTerm("lang/generic/info");
        return dispatcher->Dispatch(ClanEvent::APPLICATION_REMOVE, application);
    }
    // Nothing is sent from here: the event carries the new role, the action and the application on
    // to whoever handles it.
    dispatcher->Dispatch(ClanEvent::MEMBER_ROLE_CHANGE,
                         ClanMemberRoleData{ClanMember::Make(application->playerInfo, ClanRole::MEMBER),
                                            ClanMemberAction::INVITE_MEMBER, application->membership, application});
}

void ClanRemoveApplicationCommand::Execute() {
    // No time of asking reaches infinity, so ClanRequestApplicationsCommand::OnComplete drops each
    // list that arrives during the removal. Both OnComplete and OnError must put a real time back,
    // or no list of this clan would count again.
    KnownAt() = INFINITY; // until the service knows it, too
    Send(ClanRemoveApplicationParameters{.uid = Data<ClanApplicationPtr>()->playerInfo->uid});
}

void ClanRemoveApplicationCommand::OnComplete(const Json&) {
    // Comes before APPLICATIONS is dispatched below, so the new question is not older than this
    // time and its list counts.
    KnownAt() = clock->RealTime();
    const auto& application = Data<ClanApplicationPtr>();
    server->Send(ServerCommandTypes::CLAN_PLAYER_APPLICATION_RESPONSE,
                 {Int(application->membership->clanInfo->cid), application->playerInfo->uid, application->invited});
    dispatcher->Dispatch(ClanEvent::APPLICATIONS, application->membership); // lists that came meanwhile did not count
    Release();
}

void ClanRemoveApplicationCommand::OnError(int errorCode) {
    // Set before the base class goes on, because a reported failure makes the inbox ask again, and
    // that list has to count.
    KnownAt() = clock->RealTime();
    BackendRequestCommand::OnError(errorCode);
}

// --- Who invites

void ClanInvitationItemView::OnInstantiate() {
    OnClick(*this, "Button_Clan", [this] { dispatcher->Dispatch(ClanEvent::INFO, Value()); });
    OnClick(*this, "Button_Add", [this] { dispatcher->Dispatch(ClanEvent::INVITATION_ANSWER, ClanInvitationAnswer{Value(), true}); });
    OnClick(*this, "Button_Remove", [this] { dispatcher->Dispatch(ClanEvent::INVITATION_ANSWER, ClanInvitationAnswer{Value(), false}); });
    TimeShown::GiveTimeToRead(Object()); // here, too, the next one moves up
}

void ClanInvitationItemView::Show(const ClanMembershipPtr& invitation) {
    ShowClan(Object(), "Text_Name", invitation->clanInfo);
    SetLabelTerm(Object(), "Text_Focus", ToTerm(invitation->clanRole));
}

void ClanInvitationAnswerCommand::Execute() {
    const auto& [membership, answer] = Data<ClanInvitationAnswer>();
    // Only accepting needs a verified account; declining goes through without one.
    if (answer && !loginData->verified) return dispatcher->Dispatch(ProfileEvent::VERIFY, true);
    Change(ClanInvitationResponseParameters{.cid = membership->clanInfo->cid, .response = int(answer)});
}

void ClanInvitationAnswerCommand::OnComplete(const Json&) {
    const auto& [membership, answer] = Data<ClanInvitationAnswer>();
    user->RemoveClanInvitation(membership->clanInfo->cid);
    if (membership->clanRole != ClanRole::GUEST)
        for (const ClanMembershipPtr& other : std::vector(user->ClanInvitations()))
            if (other->clanRole != ClanRole::GUEST) user->RemoveClanInvitation(other->clanInfo->cid);
    // Joins before INVITATION_UPDATED goes out, so that its listeners already find the user in the
    // clan.
    if (answer) Join();
    dispatcher->Dispatch(ClanEvent::INVITATION_UPDATED);
    Release();
}

// The clan has changed its mind, or is no more: there is nothing left to answer.
void ClanInvitationAnswerCommand::OnError(int errorCode) {
    // With this error the invitation goes, while others leave it there for another try. The base
    // class handles the error in both cases.
    if (errorCode == int(BackendErrorType::ERROR_CLAN_NO_INVITATION)) {
        user->RemoveClanInvitation(Data<ClanInvitationAnswer>().clanMembership->clanInfo->cid);
        dispatcher->Dispatch(ClanEvent::INVITATION_UPDATED);
    }
    MembershipCommand::OnError(errorCode);
}

// A guest may become a member: what is known of the clan stays until the service tells more.
void ClanInvitationAnswerCommand::Join() {
    const auto& invitation = Data<ClanInvitationAnswer>().clanMembership;
    const int cid = invitation->clanInfo->cid;
    server->Send(ServerCommandTypes::CLAN_INVITATION_RESPONSE, {Int(cid), true});
    questions->AwaitNews(ServerCommandTypes::CLAN_DATA_CHANGED, {Int(cid)}); // the invitation has told him little
    const auto known = user->GetClan(cid);
    // A clan he is already in keeps its fuller record and only takes over the role from the
    // invitation. The invitation itself serves as the record only where none is known.
    if (known) known->clanRole = invitation->clanRole;
    user->AddClan(known ? known : invitation);
    // Captures the world and a copy of the name but not the command, which OnComplete releases
    // soon after.
    news->Tell([&world = *world, name = ShortName(invitation->clanInfo->name)] {
        return &TellOfClan(world, IconType::POSITIVE, {"lang/clan/message/invitation_accepted", {name}}).Object();
    });
}

bool IsInboxShown(const ScreenModel& screens, World& world) {
    const auto find = [&](TemplateId page) {
        const SceneObject* inbox = world.Find(InfoOf(page).name);
        return inbox && inbox->IsRunning() ? inbox : nullptr;
    };
    if (find(TemplateId::PAGE_CLAN_INBOX)) return screens.Screen() == AppScreen::COMPETITION; // or on its way into sight
    const SceneObject* inbox = find(TemplateId::CLAN_INBOX); // on phones it lies beside the other pages
    const float middle = inbox ? world.System<Input>().PlaceOnScreen(*inbox).x : 0;
    // The page counts as shown while its middle lies within the screen. At a width of 400 a middle
    // of 200 is in sight, while 600 or -200 belongs to a page beside it. Without an inbox the
    // middle is 0, which fails the first test.
    return middle > 0 && middle < world.System<Screen>().Size().x;
}

void ClanInvitationsNewCommand::Execute() {
    // BeginClanRemindersCommand noted hasSeenInbox earlier; IsInboxShown is asked again because he
    // may have gone there since.
    if (reminders->hasSeenInbox || user->ClanInvitations().empty() || IsInboxShown(*screens, *world)) return;
    TellOfInbox(*world, {"lang/clan/message/open_invites", {user->ClanInvitations().size()}})
        .onConfirm.AddListener(this, &ClanInvitationsNewCommand::Show);
}

void ClanInvitationsNewCommand::Show() { dispatcher->Dispatch(ClanEvent::INBOX); }

} // namespace pino
