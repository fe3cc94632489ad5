/*
 * Lists the people of a clan in sections by role, below a row with the number of its places.
 * ClanMembersView listens to the membership it shows and sets its sections anew when the members
 * change, while headlines and rows take their contents from the same shared records. The popup
 * command opens the view first and then requests an update, so members already known appear
 * without waiting. The buttons change no record themselves: they dispatch events that carry the
 * clan or the intended change.
 */
#include "clans/members/ClanMembers.h"

#include "clans/ClanNews.h"
#include "clans/ClanRules.h"
#include "clans/ClanTexts.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/text/Times.h"
#include "events/ClanEvent.h"
#include "runtime/draw/Canvas.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/players/ShowPlayer.h"
#include "ui/players/SkillRatingView.h"

namespace pino {

// --- The list

void ClanMembersView::Init(ClanMembershipPtr newMembership) {
    membership = std::move(newMembership);
    minSlots = 0;
    keepsPosition = true;
    // The roles name the sections and give their order. Build sets the sections by the same roles,
    // and FillCell turns the section of a cell back into a ClanRole.
    FoldOutPage::Init({ClanRole::LEADER, ClanRole::OFFICER, ClanRole::MEMBER, ClanRole::GUEST});
    membership->onMembersChanged.AddListener(this, &ClanMembersView::Build);
    // With no members known yet, building is left to the listener above.
    if (!membership->members.empty()) Build();
}

void ClanMembersView::UpdateListeners(bool toAdd) {
    // The user's rights can change while the members stay the same, and the headlines work out
    // their buttons only when they are initialised.
    dispatcher->UpdateListener(toAdd, ClanEvent::DATA_CHANGED, this, &ClanMembersView::Rebuild);
    dispatcher->UpdateListener(toAdd, ClanEvent::CLANS_CHANGED, this, &ClanMembersView::OnClansChanged);
}

void ClanMembersView::OnClansChanged() {
    if (!user->GetClan(membership->clanInfo->cid)) Object().Destroy(); // it has dismissed him
}

void ClanMembersView::Build() {
    for (const ClanRole role : {ClanRole::LEADER, ClanRole::OFFICER, ClanRole::MEMBER, ClanRole::GUEST}) {
        std::vector<ClanMemberPtr> members;
        std::ranges::copy_if(membership->members, std::back_inserter(members), [&](const auto& member) { return member->role == role; });
        std::ranges::stable_sort(members, [](const auto& a, const auto& b) { return a->IsBefore(*b); });
        // A role that nobody holds is set as well, with an empty list. Skipping it would leave the
        // last one who held it in his old section.
        SetFoldOut(role, {.items = ToItems(members),
                          .term = ToTerm(role, true),
                          .itemTemplate = TemplateId::CLAN_FRIEND_ITEM,
                          .foldoutTemplate = TemplateId::CLAN_FRIEND_FOLDOUT});
    }
}

std::vector<FoldOutPage::Cell> ClanMembersView::Cells() const {
    std::vector<Cell> cells = FoldOutPage::Cells();
    // The places stand before all sections, so what FoldOutPage::Cells() puts at index 0 is found
    // at index 1 here.
    cells.insert(cells.begin(), Custom(TemplateId::CLAN_MEMBER_SLOTS, std::make_shared<ItemOf<ClanMembershipPtr>>(membership)));
    return cells;
}

void ClanMembersView::FillCell(SceneObject& cell, int index) {
    FoldOutPage::FillCell(cell, index);
    // Only headlines have this view. Other cells are complete after the base class has filled
    // them.
    if (auto* headline = cell.Get<ClanFriendsFoldoutView>()) headline->Init(membership, ClanRole(SectionAt(index)));
}

void ClanMembersPopupCommand::Execute() {
    const auto& membership = Data<ClanMembershipPtr>();
    Library::Make<ClanMembersView>(config->ForFlow(TemplateId::POPUP_CLAN_MEMBERS, TemplateId::POPUP_CLAN_MEMBERS_DESKTOP), *world)
        .Init(membership);
    // By now Init has registered for onMembersChanged, so the update finds the view listening.
    updates->RequestUpdate(membership->clanInfo->cid);
}

// --- Its rows

void ClanFriendsFoldoutView::OnInstantiate() {
    const auto connect = [this](const char* button, const ClanRoleChangeData& change) {
        // Holds a reference to toAdd or toRemove, not a copy: Init fills these fields anew, and a
        // click has to send what they contain by then. They live as long as the view.
        OnClick(*this, button, [this, &change] {
            dispatcher->Dispatch(ClanEvent::MEMBER_ROLE_CHANGE_REQUEST, change);
        });
    };
    connect("Button_Add", toAdd);
    connect("Button_Remove", toRemove);
}

void ClanFriendsFoldoutView::Init(ClanMembershipPtr membership, ClanRole role) {
    using enum ClanMemberAction;
    // What adding and removing mean beside this role. At the officers, for instance, Button_Add
    // promotes a member and Button_Remove degrades an officer, while at the guests they invite and
    // dismiss.
    const auto [add, remove] = role == ClanRole::LEADER    ? std::pair(PROMOTE_TO_CHAIRMAN, LEAVE_LEADERSHIP)
                               : role == ClanRole::OFFICER ? std::pair(PROMOTE_TO_OFFICER, DEGRADE_TO_MEMBER)
                               : role == ClanRole::MEMBER  ? std::pair(INVITE_MEMBER, KICK_MEMBER)
                                                           : std::pair(INVITE_GUEST, KICK_GUEST);
    toAdd = {membership, role, add};
    toRemove = {membership, role, remove};
    const auto isOffered = [&](ClanMemberAction action) {
        // The user's own role and the settings of the clan decide. ClanRoleChangePopupCommand asks
        // the same again, as the answer may change while the button is visible.
        return HasPermission(membership->clanData, membership->clanRole, action, role);
    };
    RequireChild(Object(), "Button_Add").SetActive(isOffered(add));
    RequireChild(Object(), "Button_Remove").SetActive(isOffered(remove));
}

ClanFriendView::~ClanFriendView() = default;

void ClanFriendView::Show(const ClanMemberPtr& newMember) {
    // A row may be given another member. Without leaving the former one first, his updates would
    // go on redrawing this row.
    if (member) member->onUpdate.RemoveListener(this, &ClanFriendView::ShowMember);
    member = newMember;
    member->onUpdate.AddListener(this, &ClanFriendView::ShowMember);
    ShowMember();
}

void ClanFriendView::ShowMember() {
    ShowPlayer(Object(), member->playerInfo);
    SetLabelText(Object(), "Text_Trust", member->playerInfo->TrustInPercent());
    Object().GetInChildren<SkillRatingView>()->SetStars(member->playerInfo->Stars());
    SceneObject& lastOnline = RequireChild(Object(), "Text_Last_Online");
    lastOnline.SetActive(!member->IsOnline());
    if (!member->IsOnline())
        SetLabelTerm(lastOnline, "lang/clan/message/member_inactive", TextValues{ToTimeLeft(member->lastOnline)});
    // Who plays another of the house's games is as far away as who is not there.
    const bool isHere = member->IsOnline() && member->status->gameId == int(AppConfig::gameId);
    Object().Require<Group>().SetAlpha(isHere ? 1 : 0.7f);
    RequireChild(Object(), "Image_BG").Require<Group>().SetAlpha(isHere ? 1 : 0.6f);
}

void ClanMemberSlotsView::OnInstantiate() {
    const auto connect = [this](const char* button, ClanEvent event) {
        // The event is copied because the parameter is gone when the click comes. Value() is read
        // at the click, so it is the clan the row shows then.
        OnClick(*this, button, [this, event] {
            dispatcher->Dispatch(event, Value());
        });
    };
    connect("Button_Add", ClanEvent::MEMBER_SLOT_BUY);
    connect("Button_Remove", ClanEvent::MEMBER_SLOT_SELL);
}

void ClanMemberSlotsView::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ClanEvent::DATA_CHANGED, this, &ClanMemberSlotsView::OnChanged);
}

void ClanMemberSlotsView::OnChanged() {
    if (!GetData()) return; // a spare one
    const ClanData& clan = Value()->clanData;
    const bool isOfficer = IsOfficerOrLeader(Value()->clanRole);
    SetLabelText(Object(), "Text_Members", fmt::format("{} / {}", clan.members, clan.memberSlots));
    RequireChild(Object(), "Button_Add").SetActive(isOfficer);
    // With exactly leastClanSlots places nothing more can be sold, with one more the button is
    // there.
    RequireChild(Object(), "Button_Remove").SetActive(isOfficer && clan.memberSlots > leastClanSlots);
}

} // namespace pino
