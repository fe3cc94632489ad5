/*
 * Keeps the user's clans in step with the game server and tells him what has changed. The commands
 * read their answers by position, change the membership that KavrinUser holds, and raise events
 * such as DATA_CHANGED for open views. ClanUpdateService requests lists of members, regularly and
 * after changes, and ClanMembersReceivedCommand takes in the answers. Popups for applications and
 * invitations first wait for the news service and then check the screen.
 */
#include "clans/ClanNews.h"

#include "base/Encoding.h"
#include "base/Log.h"
#include "clans/ClanRules.h"
#include "clans/ClanTexts.h"
#include "clans/inbox/ClanInbox.h"
#include "connection/server/IServer.h"
#include "connection/user/KavrinUser.h"
#include "core/popups/NewsService.h"
#include "core/screens/ScreenModel.h"
#include "events/ClanEvent.h"
#include "people/PlayerNews.h"

namespace pino {

// --- Members

void ClanUpdateService::Init() {
    // A loop that still runs is kept, or each login would add another.
    if (!RoutineRunner::IsRunning(running)) running = world->Routines().Start(Refresh(this));
}

void ClanUpdateService::RequestUpdate(int cid) { server->Send(ServerCommandTypes::CLAN_MEMBERS, {Int(0), Int(cid)}); }

// Static and with a Ref, since the routine can outlast the service; the Ref is tested after each
// wait, before it is used.
Routine ClanUpdateService::Refresh(Ref<ClanUpdateService> self) {
    for (;;) {
        // A service that is gone also fulfils the condition, or the routine would wait for clans
        // that never come.
        co_await Seconds(10, [self] { return !self || !self->user->Clans().empty(); });
        if (!self) co_return;
        for (const ClanMembershipPtr& clan : self->user->Clans()) self->RequestUpdate(clan->clanInfo->cid);
    }
}

void ClanMembersReceivedCommand::Execute() {
    const auto& answer = Data<TypedArray>();
    const auto membership = user->GetClan(answer.Get<Int>(0));
    if (!membership) return;
    std::vector<ClanMemberPtr> members;
    // Behind the clan's id come three arrays for each member: size 7 gives i = 1 and i = 4. An
    // incomplete group at the end is left out.
    for (std::size_t i = 1; i + 2 < answer.Size(); i += 3)
        Guarded("a clan's member", [&] {
            members.push_back(ClanMember::Read(answer.Get<TypedArray>(i), answer.Get<TypedArray>(i + 1),
                                               answer.Get<TypedArray>(i + 2), world->GetClock()));
        });
    const auto me = std::ranges::find_if(members, [this](const ClanMemberPtr& member) { return user->IsMe(*member->playerInfo); });
    // Read before the list is moved away, as `me` points into it. If the user is not listed, his
    // known role stands and nothing is raised below.
    const ClanRole role = me == members.end() ? membership->clanRole : (*me)->role;
    membership->UpdateMembers(std::move(members));
    // He has passed on the lead, and the answer has got lost. A higher rank is told by its own message: here it would be an
    // older one, which was on its way. So is that he is a guest, once he has become a member.
    if (role > membership->clanRole && role != ClanRole::GUEST)
        dispatcher->Dispatch(ServerCommandTypes::CLAN_MEMBER_STATUS_CHANGED, TypedArray{answer.Get<Int>(0), Short(role)});
}

// --- The clan

bool ClanNewsCommand::LearnsFromMessages() const { return IsLobbyScreen(screens->Screen()) && !IsInboxShown(*screens, *world); }

void ClanNewsCommand::Tell(IconType icon, ClanText text) {
    // The popup is built inside the function, so that function owns the text and needs nothing of
    // this command.
    newsService->Tell([&world = *world, icon, text = std::move(text)] { return &TellOfClan(world, icon, text).Object(); });
}

Wait ClanNewsCommand::WhileWriting() const {
    return Seconds(0, [this] { return !newsService->IsWriting(); });
}

void ClanCreatedClanCommand::Execute() {
    const auto& answer = Data<TypedArray>();
    user->AddClan(ClanMembership::Read(answer.Get<TypedObject>(0), ClanRole(answer.Get<Short>(1)), world->GetClock()));
}

void ClanDataChangedCommand::Execute() {
    const auto& clan = Data<TypedArray>().Get<TypedObject>(0);
    const auto membership = user->GetClan(ClanInfo::Read(clan).cid);
    if (!membership) return;
    membership->Update(clan, world->GetClock());
    updates->RequestUpdate(membership->clanInfo->cid); // somebody may have come, left or another rank
    world->System<PlayerNews>().Add(membership->clanInfo);
    dispatcher->Dispatch(ClanEvent::DATA_CHANGED, membership);
}

// --- The user in it

void ClanMemberStatusChangedCommand::Execute() {
    const auto& news = Data<TypedArray>();
    const auto membership = user->GetClan(news.Get<Int>(0));
    if (!membership) return;
    // The order counts: the exchange stores the new role, which `now` then reads.
    const ClanRole before = std::exchange(membership->clanRole, ClanRole(news.Get<Short>(1))), now = membership->clanRole;
    updates->RequestUpdate(membership->clanInfo->cid);
    dispatcher->Dispatch(ClanEvent::DATA_CHANGED, membership); // he may do other things now
    // Three steps are told: officer to member, member to officer, officer to leader. A leader who
    // becomes an officer gets no popup, though views are still told by DATA_CHANGED.
    const bool isDegraded = before == ClanRole::OFFICER && now == ClanRole::MEMBER;
    const bool isPromoted = (before == ClanRole::OFFICER && now == ClanRole::LEADER) || (before == ClanRole::MEMBER && now == ClanRole::OFFICER);
    if (!isDegraded && !isPromoted) return;
    Tell(IconType::FRIENDS,
         {isPromoted ? "lang/clan/promote/got_promoted" : "lang/clan/degrade_player/got_degraded",
          {membership->clanInfo->name, Term{ToTerm(before)}, Term{ToTerm(now)}}});
}

void ClanKickMemberCommand::Execute() {
    const int cid = Data<TypedArray>().Get<Int>(0);
    // Looked up before the clan is removed, for its name. A clan that is not found still gives a
    // message, only without a name.
    const auto membership = user->GetClan(cid);
    Tell(IconType::POSITIVE, membership ? ClanText{"lang/clan/message/kicked", {ShortName(membership->clanInfo->name)}}
                                        : ClanText{"lang/message/codes/CLAN_KICKED"});
    user->RemoveClan(cid);
}

void ClanReceivedApplicationsCommand::Execute() {
    const auto& news = Data<TypedArray>();
    const int count = std::max<int>(news.Get<Short>(1), 0);
    // Kept in the command, because TellOf and Show need it after Execute has returned.
    membership = user->GetClan(news.Get<Int>(0));
    if (!membership) return;
    const int before = std::exchange(membership->clanData.numApplications, count);
    dispatcher->Dispatch(ClanEvent::DATA_CHANGED, membership);
    // From 2 to 3 there is something to tell; from 3 to 1 only the number changes.
    if (count > before) StartRoutine(TellOf(count));
}

Routine ClanReceivedApplicationsCommand::TellOf(int count) {
    co_await WhileWriting();
    // The number may have changed during the wait: if 3 follows 2, the routine for 2 ends here and
    // the one for 3 tells.
    const bool isLatest = membership->clanData.numApplications == count;
    if (!isLatest || !MayInviteMembers(*membership) || !LearnsFromMessages()) co_return;
    auto& popup = TellOfInbox(*world, {"lang/clan/message/new_player_application", {ShortName(membership->clanInfo->name)}});
    popup.onConfirm.AddListener(this, &ClanReceivedApplicationsCommand::Show);
    // `open` is the number at the last event. From 3 to 2 the popup stays, from 2 back to 3 it
    // closes, and at 0 it closes too. Events that leave the number as it was do nothing.
    dispatcher->AddListener(ClanEvent::DATA_CHANGED, &popup, [&popup, clan = membership, open = std::make_shared<int>(count)] {
        const int before = std::exchange(*open, clan->clanData.numApplications);
        if (*open > before || *open == 0) popup.Object().Destroy(); // a newer one tells of all, or somebody has answered them
    });
}

void ClanReceivedApplicationsCommand::Show() {
    dispatcher->Dispatch(ClanEvent::APPLICATIONS, membership);
    dispatcher->Dispatch(ClanEvent::INBOX);
}

void ClanInvitationReceivedCommand::Execute() {
    const auto& news = Data<TypedArray>();
    const auto host = PlayerInfo::Read(news.Get<TypedArray>(0));
    auto invitation = ClanMembership::Of(ClanInfo::Read(news.Get<TypedArray>(1)));
    // The message brings the role separately from the clan's info, so it is set by hand.
    invitation->clanRole = ClanRole(news.Get<Short>(2));
    // Stored before the popup is considered, so the invitation is kept even when none is shown.
    user->AddClanInvitation(invitation);
    dispatcher->Dispatch(ClanEvent::INVITATION_UPDATED);
    StartRoutine(TellOf({"lang/clan/message/invitation_received", {host->name, ShortName(invitation->clanInfo->name)}}));
}

Routine ClanInvitationReceivedCommand::TellOf(ClanText invitation) {
    co_await WhileWriting();
    // Asked after the wait, as he may have changed screens meanwhile.
    if (!LearnsFromMessages()) co_return; // the lobby tells him once he is there
    reminders->hasSeenInbox = true; // or the same would be told again, if he has come back just now
    TellOfInbox(*world, invitation)
        .onConfirm.AddListener(this, &ClanInvitationReceivedCommand::Show);
}

void ClanInvitationReceivedCommand::Show() { dispatcher->Dispatch(ClanEvent::INBOX); }

} // namespace pino
