/*
 * Carries out changes of roles in a clan, from choosing a person to telling the others. A dialog
 * opens for one action and dispatches REQUEST_PLAYERS; ClanRequestPlayersCommand answers with
 * fitting members or with people found by a search. A click on a row hands person, action and
 * membership to ClanChangeRoleCommand, which asks for confirmation and sends the change to the
 * backend. Only when that succeeds are the local records altered and the server told. The action
 * travels through all these steps and decides at each what is asked, shown and sent.
 */
#include "clans/members/ClanRoles.h"

#include "clans/ClanNews.h"
#include "clans/ClanRequests.h"
#include "clans/ClanRules.h"
#include "clans/ClanTexts.h"
#include "connection/backend/BackendErrorType.h"
#include "connection/server/IServer.h"
#include "connection/server/Questions.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/WelcomeData.h"
#include "core/assets/Library.h"
#include "events/ClanEvent.h"
#include "events/CompetitionEvent.h"
#include "events/PlayerEvent.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/inputs/SearchBar.h"
#include "ui/lists/PageItemScrollerView.h"
#include "ui/lists/Waiting.h"
#include "ui/players/ShowPlayer.h"
#include "ui/players/SkillRatingView.h"

namespace pino {

using enum ClanMemberAction;

namespace {

// Reads role and settings from the shared membership at the moment of the call, so a change
// prepared earlier is judged by the present rights.
bool IsPermitted(const ClanRoleChangeData& change) {
    const ClanMembership& own = *change.membership;
    return HasPermission(own.clanData, own.clanRole, change.action, change.roleToManipulate);
}

} // namespace

void ClanRoleChangePopupCommand::Execute() {
    const auto& change = Data<ClanRoleChangeData>();
    // The button may have been shown before the rights changed, so they are tested again before a
    // dialog opens.
    if (!IsPermitted(change))
        TellOfClan(*world, IconType::NEGATIVE, {"lang/clan/message/permission_denied"});
    else if (change.action == INVITE_MEMBER || change.action == INVITE_GUEST)
        Library::Make<ClanInvitePopupView>(TemplateId::POPUP_CLAN_INVITE, *world).Init(change);
    else
        Library::Make<ClanPromotePopupView>(TemplateId::POPUP_CLAN_PROMOTE, *world).Init(change);
}

// --- Whom it is about

bool ClanRoleDialogView::MayAct() const { return user->GetClan(change.membership->clanInfo->cid) && IsPermitted(change); }

void ClanPromotePopupView::Init(const ClanRoleChangeData& newChange) {
    change = newChange;
    // Selects the texts. DEGRADE_TO_MEMBER, for example, leads to
    // "lang/clan/degrade_player/headline" and "lang/clan/degrade_player/empty". What is neither a
    // promotion nor a degradation uses those of a dismissal.
    const std::string kind = change.action == PROMOTE_TO_OFFICER || change.action == PROMOTE_TO_CHAIRMAN ? "promote"
                             : change.action == DEGRADE_TO_MEMBER                                        ? "degrade_player"
                                                                                                         : "kick_player";
    SetLabelTerm(Object(), "Text_Popup_Headline", "lang/clan/" + kind + "/headline");
    SetLabelTerm(Object(), "Text_No_Data", "lang/clan/" + kind + "/empty");
}

void ClanPromotePopupView::UpdateListeners(bool toAdd) {
    ClanDialogView::UpdateListeners(toAdd);
    dispatcher->UpdateListener(toAdd, ClanEvent::MEMBERS_RECEIVED, this, &ClanPromotePopupView::OnMembers);
    // Before Init there is no clan to listen to or to ask about.
    if (!change.membership) return;
    // When the members change while the dialog is open, it asks again, so that somebody just
    // promoted or dismissed does not stay in the list.
    change.membership->onMembersChanged.UpdateListener(toAdd, this, &ClanPromotePopupView::Ask);
    if (toAdd) Ask();
}

void ClanPromotePopupView::Ask() {
    AskForList(Object(), *dispatcher,
               Event(ClanEvent::REQUEST_PLAYERS, ClanSearchData{.membership = change.membership, .clanMemberAction = change.action}));
}

void ClanPromotePopupView::OnMembers(const std::vector<ClanMemberPtr>& members) {
    std::vector<ClanMemberRoleData> rows;
    // A row carries action and membership along with the member, as a click on it passes on
    // nothing else.
    for (const ClanMemberPtr& member : members) rows.push_back({member, change.action, change.membership});
    auto& list = *Object().GetInChildren<PageItemScrollerView>();
    // The list is set again after each change of the members, and the user may be far down in it.
    list.keepsPosition = true;
    list.SetData(ToItems(rows), TemplateId::CLAN_MEMBER_ITEM, TemplateId::NONE, 0);
}

void ClanInvitePopupView::Init(const ClanRoleChangeData& newChange) {
    change = newChange;
    Object().GetInChildren<SearchBar>()->onSearchClicked.AddListener(this, &ClanInvitePopupView::Search);
}

void ClanInvitePopupView::UpdateListeners(bool toAdd) {
    ClanDialogView::UpdateListeners(toAdd);
    dispatcher->UpdateListener(toAdd, ClanEvent::REQUESTED_PLAYERS_RECEIVED, this, &ClanInvitePopupView::OnPlayers);
}

void ClanInvitePopupView::Search(const std::string& text) {
    if (text.empty()) return;
    // The former results go before the new ones are requested, or somebody from the old search
    // could be invited while the new one is running.
    Object().GetInChildren<PageItemScrollerView>()->Clear();
    AskForList(Object(), *dispatcher,
               Event(ClanEvent::REQUEST_PLAYERS,
                     ClanSearchData{.membership = change.membership, .search = text, .clanMemberAction = change.action}));
}

void ClanInvitePopupView::OnPlayers(const std::vector<RequestedPlayer>& players) {
    // The people found are not members of this clan, so a record is made for each. GUEST only
    // fills its role here: the role offered in the invitation follows from the action.
    std::vector<ClanMemberRoleData> rows;
    for (const RequestedPlayer& player : players)
        rows.push_back({ClanMember::Make(player.playerInfo, ClanRole::GUEST), change.action, change.membership});
    auto& list = *Object().GetInChildren<PageItemScrollerView>();
    if (rows.empty()) list.SetNoResult(TemplateId::FRIENDS_BROWSER_NO_SEARCH_RESULTS);
    else list.SetData(ToItems(rows), TemplateId::CLAN_MEMBER_ITEM, TemplateId::NONE, 0);
}

void ClanMemberItemView::OnInstantiate() {
    // Both buttons dispatch the same event, since the action in the data says what is meant. Show
    // leaves exactly one of them visible.
    for (const char* button : {"Button_Add", "Button_Remove"})
        OnClick(*this, button, [this] {
            dispatcher->Dispatch(ClanEvent::MEMBER_ROLE_CHANGE, Value());
        });
}

void ClanMemberItemView::Show(const ClanMemberRoleData& data) {
    ShowPlayer(Object(), data.clanMember->playerInfo);
    Object().GetInChildren<SkillRatingView>()->SetStars(data.clanMember->playerInfo->Stars());
    RequireChild(Object(), "Button_Add").SetActive(data.ToAdd());
    RequireChild(Object(), "Button_Remove").SetActive(!data.ToAdd());
}

// --- Who comes into question

void ClanRequestPlayersCommand::Execute() {
    // Invitations look among the players at large, while changes to somebody who already belongs
    // to the clan choose from its members.
    switch (Wish().clanMemberAction) {
    case INVITE_MEMBER:
    case INVITE_GUEST: return Search();
    case LEAVE_LEADERSHIP:
    case NO_ACTION_ALLOWED:
    case INVITE_APPLICATIONS: return;
    default: return AskForMembers();
    }
}

void ClanRequestPlayersCommand::AskForMembers() {
    // Listens before it requests, so that an update which comes at once is not missed.
    Listen(true);
    updates->RequestUpdate(Wish().membership->clanInfo->cid);
}

// Whatever the answer changes: it is here. Who is dismissed gets none, and the clan would keep its listener for ever.
void ClanRequestPlayersCommand::Listen(bool toAdd) {
    ClanMembership& clan = *Wish().membership;
    clan.onMembersUpdate.UpdateListener(toAdd, this, &ClanRequestPlayersCommand::OnMembers);
    clan.onMembersChanged.UpdateListener(toAdd, this, &ClanRequestPlayersCommand::OnMembers);
    dispatcher->UpdateListener(toAdd, ServerCommandTypes::CLAN_KICK_MEMBER, this, &ClanRequestPlayersCommand::StopListening);
}

void ClanRequestPlayersCommand::OnMembers() {
    const ClanMembership& clan = *Wish().membership;
    // One update may raise both signals of the clan. Leaving them before the dispatch keeps it at
    // one answer for a request, also if a receiver asks anew straight away.
    StopListening();
    std::vector<ClanMemberPtr> candidates;
    std::ranges::copy_if(clan.members, std::back_inserter(candidates), [this](const auto& member) { return IsCandidate(*member); });
    dispatcher->Dispatch(ClanEvent::MEMBERS_RECEIVED, candidates);
}

// Tests both sides: whether the member has the role that the action starts from, and whether the
// user's own role allows it. Roles are compared by rank, the smaller value standing higher. If
// rolePromoteOfficers is OFFICER, leader and officers may promote a member, but a plain member may
// not.
bool ClanRequestPlayersCommand::IsCandidate(const ClanMember& member) const {
    const ClanRole own = Wish().membership->clanRole;
    switch (Wish().clanMemberAction) {
    case KICK_MEMBER: return member.role == ClanRole::MEMBER && IsOfficerOrLeader(own);
    case KICK_GUEST: return member.role == ClanRole::GUEST && own < ClanRole::GUEST;
    case PROMOTE_TO_OFFICER: return member.role == ClanRole::MEMBER && own <= Wish().membership->clanData.rolePromoteOfficers;
    case PROMOTE_TO_CHAIRMAN: return member.role == ClanRole::OFFICER && own == ClanRole::LEADER && !user->IsMe(*member.playerInfo);
    case DEGRADE_TO_MEMBER: return member.role == ClanRole::OFFICER && own == ClanRole::LEADER;
    default: return true;
    }
}

void ClanRequestPlayersCommand::Search() {
    if (Wish().search.empty()) return;
    // Waits for a single answer: OnPlayers removes this listener before it does anything else, so
    // a later search by somebody else is not taken for this one.
    dispatcher->AddListener(PlayerEvent::CLAN_PLAYERS_RECEIVED, this, &ClanRequestPlayersCommand::OnPlayers);
    dispatcher->Dispatch(PlayerEvent::FRIENDS_REQUESTED,
                         RequestPlayerData{.playerType = PlayerType::SEARCH, .searchString = Wish().search, .clan = true});
}

void ClanRequestPlayersCommand::OnPlayers(const std::vector<RequestedPlayer>& players) {
    dispatcher->RemoveListener(PlayerEvent::CLAN_PLAYERS_RECEIVED, this, &ClanRequestPlayersCommand::OnPlayers);
    std::vector<RequestedPlayer> others;
    std::ranges::copy_if(players, std::back_inserter(others), [this](const RequestedPlayer& player) {
        // Drops people who are in this clan already. Those without a clan or in another one
        // remain.
        return !player.playerInfo->clan || player.playerInfo->clan->cid != Wish().membership->clanInfo->cid;
    });
    dispatcher->Dispatch(ClanEvent::REQUESTED_PLAYERS_RECEIVED, others);
}

// --- The change

void ClanChangeRoleCommand::Execute() {
    if (!user->MyClan()) return dispatcher->Dispatch(CompetitionEvent::CLANS);
    // Kept as a copy because confirmation, answer and error come later and all work on it. The
    // action can also be replaced below without altering the data of the event.
    change = Data<ClanMemberRoleData>();
    if (change.clanMember->isInvited) {
        TellOfClan(*world, IconType::NEGATIVE, {"lang/errors/codes/ERROR_CLAN_USER_ALREADY_INVITED"});
        return;
    }
    // The question is worded before ToFinalAction replaces the action, so it speaks of what was
    // asked for. If the result is NO_ACTION_ALLOWED, the same text is shown as a notice and
    // nothing can be confirmed.
    const ClanText question = AskForRole(change, welcome->clans);
    change.clanMemberAction = ToFinalAction(change);
    if (change.clanMemberAction == NO_ACTION_ALLOWED) {
        TellOfClan(*world, IconType::NEGATIVE, question).SetHeadlineTerm("lang/generic/info");
        return;
    }
    // Nothing is sent before the user confirms: Change runs from there.
    AskAboutClan(*world, change.membership->clanInfo->cid, IconType::FRIENDS, question).onConfirm.AddListener(this, &ClanChangeRoleCommand::Change);
}

void ClanChangeRoleCommand::Change() {
    const std::string& uid = change.clanMember->playerInfo->uid;
    const int role = int(ToClanRole(change.clanMemberAction));
    switch (change.clanMemberAction) {
    case INVITE_MEMBER:
    case INVITE_GUEST:
        // The chips of the clan are compared, not those of the user. Were the cost 500, a clan
        // with 499 would end in NOT_ENOUGH_CHIPS without a request, while one with exactly 500
        // could invite.
        if (change.membership->clanData.chips < welcome->clans.inviteMemberCost)
            return dispatcher->Dispatch(ClanEvent::NOT_ENOUGH_CHIPS, ClanShortage{change.membership, welcome->clans.inviteMemberCost});
        return Pay(ClanInviteParameters{.uid = uid, .role = role}, change.membership->clanInfo->cid);
    case KICK_MEMBER:
    // A dismissal sends the uid alone, as no new role follows from it.
    case KICK_GUEST: return Send(ClanKickParameters{.uid = uid});
    default: return Send(ClanChangeRoleParameters{.uid = uid, .role = role});
    }
}

void ClanChangeRoleCommand::OnComplete(const Json&) {
    TellOfClan(*world, IconType::POSITIVE, TellOfRole(change.clanMemberAction, change.clanMember->playerInfo->name));
    // A change that began with an application settles it, so the application is removed now that
    // the backend has agreed.
    if (change.clanApplication) dispatcher->Dispatch(ClanEvent::APPLICATION_REMOVE, change.clanApplication);
    TellTheOthers();
    Release();
}

// Brings the local records into line with what the backend has accepted and passes the news to the
// server. An invitation returns early, because nobody's role in the clan has changed until it is
// accepted.
void ClanChangeRoleCommand::TellTheOthers() {
    const std::string& uid = change.clanMember->playerInfo->uid;
    const auto role = Short(ToClanRole(change.clanMemberAction));
    switch (change.clanMemberAction) {
    case INVITE_MEMBER:
    case INVITE_GUEST:
        // The row shares this record, so a second click on it ends at the test for isInvited in
        // Execute.
        change.clanMember->isInvited = true;
        server->Send(ServerCommandTypes::CLAN_INVITE_PLAYER, {uid, role});
        return dispatcher->Dispatch(ClanEvent::PLAYER_INVITED, uid);
    case KICK_MEMBER:
    case KICK_GUEST:
        // The uid is a reference into the member's playerInfo. It outlasts the removal because
        // change still holds the member.
        change.membership->RemoveMember(uid);
        server->Send(ServerCommandTypes::CLAN_KICK_MEMBER, TypedArray{uid});
        break;
    case PROMOTE_TO_CHAIRMAN:
        if (const auto own = user->MyClan()) {
            // Who makes another the chairman becomes an officer himself. The role is set before
            // DATA_CHANGED goes out, since its listeners work out their buttons from it.
            own->clanRole = ClanRole::OFFICER;
            dispatcher->Dispatch(ClanEvent::DATA_CHANGED, own); // he may do less now
        }
        // The new chairman is announced like any other change of role.
        [[fallthrough]];
    default:
        server->Send(ServerCommandTypes::CLAN_MEMBER_STATUS_CHANGED, {uid, role});
    }
    questions->AwaitNews(ServerCommandTypes::CLAN_DATA_CHANGED, {Int(change.membership->clanInfo->cid)}); // to all: who is what in it now
}

// Alters neither members nor roles, as no success has been reported. With -1 the server is still
// asked to spread CLAN_DATA_CHANGED, without naming a person or a role.
void ClanChangeRoleCommand::OnError(int errorCode) {
    Fail();
    if (errorCode == -1) server->Send(ServerCommandTypes::CLAN_DATA_CHANGED, {Int(change.membership->clanInfo->cid)}); // it may have happened
    // Who has only been invited may still say no: his application waits for that.
    if (errorCode == int(BackendErrorType::ERROR_CLAN_USER_ALREADY_MEMBER) && change.clanApplication)
        dispatcher->Dispatch(ClanEvent::APPLICATION_REMOVE, change.clanApplication);
}

} // namespace pino
