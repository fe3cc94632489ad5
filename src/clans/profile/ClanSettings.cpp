/*
 * Two popups and their commands change a clan's rules and its status text. The settings popup
 * copies the clan's roles into its own data, lets the dropdowns write there and sends that copy on
 * saving, so the clan's record stays untouched until the backend has agreed. It follows changes of
 * the clan meanwhile, but fills the dropdowns anew only when the roles differ from those last
 * shown. The status popup just sends its text. All forms end with FORM_ACCEPTED, which carries the
 * key of the event that started the command.
 */
#include "clans/profile/ClanSettings.h"

#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "clans/ClanRequests.h"
#include "clans/ClanTexts.h"
#include "connection/server/Questions.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/text/Times.h"
#include "events/ClanEvent.h"
#include "runtime/input/Button.h"
#include "runtime/input/InputField.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/inputs/KavrinDropDown.h"

namespace pino {

// --- Who may do what

void ClanSettingsPopupView::Init(ClanMembershipPtr membership) {
    // UpdateData at the end reads the clan through this, so it has to come first.
    data.membership = std::move(membership);
    OnClick(*this, "Button_Save", &ClanSettingsPopupView::Save);
    OnClick(*this, "Button_Cancel", [this] { Object().Destroy(); });
    OnClick(*this, "Button_Club_League", &ClanSettingsPopupView::OnLeague);
    OnClick(*this, "Button_Monthly_Donation_Request", [this] { dispatcher->Dispatch(ClanEvent::DONATION_END); });
    UpdateData();
}

void ClanSettingsPopupView::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ClanEvent::DATA_CHANGED, this, &ClanSettingsPopupView::OnDataChanged);
    dispatcher->UpdateListener(toAdd, ClanEvent::CLANS_CHANGED, this, &ClanSettingsPopupView::OnClansChanged);
    // The league's part is shown only if something answers its event, or its button would lead
    // nowhere.
    if (toAdd) RequireChild(Object(), "Container_League").SetActive(dispatcher->IsAnswered(ClanEvent::LEAGUE_SUBSCRIPTION));
}

void ClanSettingsPopupView::OnDataChanged(const ClanMembershipPtr& changed) {
    if (changed == data.membership) UpdateData();
}

// He may have left it, or be in it by another right.
void ClanSettingsPopupView::OnClansChanged() {
    const auto membership = user->GetClan(data.membership->clanInfo->cid);
    if (!membership) return Object().Destroy();
    // The user may hold a new object for the same clan. OnDataChanged compares objects, so keeping
    // the old one would make the popup deaf to further news.
    data.membership = membership;
    UpdateData();
}

void ClanSettingsPopupView::UpdateData() {
    const ClanData& clan = data.membership->clanData;
    // A lower role value has more rights. If roleSetting is 1, roles 0 and 1 may change things
    // here and role 2 may only look.
    const bool isUsable = data.membership->clanRole <= clan.roleSetting;
    // Clans change all the time, such as by a donation. What the player has begun to choose stays.
    const Rules now{data.membership->clanRole, clan.roleSetting, clan.roleInviteMembers, clan.roleInviteGuests, clan.rolePromoteOfficers};
    // Stores the new rules and compares the old ones. At first there are none, so the first call
    // always fills the dropdowns. A donation leaves all five equal, and a choice not yet saved
    // survives it.
    if (std::exchange(rules, now) != now) ShowRules(clan, isUsable);
    // Without a recurring donation there is nothing to cancel, so the button cannot be used
    // whatever the role.
    ShowButton("Button_Monthly_Donation_Request",
               clan.recurringDonation ? "lang/clan/settings/cancel" : "lang/clan/settings/inactive",
               isUsable && clan.recurringDonation.has_value());
    ShowButton("Button_Club_League", clan.isLeagueSubscriptionActive ? "lang/clan/settings/end" : "lang/clan/settings/enlist", isUsable);
    const double left = clan.LeagueRemainingTime(GetWorld().GetClock());
    SceneObject& time = RequireChild(Object(), "Text_Club_Time");
    // Time that has run out, 0 or less, hides the line.
    time.SetActive(left > 0);
    SetLabelTerm(time, "lang/clan/settings/league_time", TextValues{ToTimeLeft(left)});
}

void ClanSettingsPopupView::ShowRules(const ClanData& clan, bool areUsable) {
    // Overwrites what the player has chosen but not saved. UpdateData calls this only when the
    // rules themselves have changed, as his choice was made against the old ones.
    data.roleSetting = clan.roleSetting;
    data.roleInviteMembers = clan.roleInviteMembers;
    data.roleInviteGuests = clan.roleInviteGuests;
    data.roleInviteOfficers = clan.rolePromoteOfficers;
    // The number is how many roles are offered, counted from 0: 3 offers the roles 0 to 2, 2 only
    // 0 and 1.
    ShowRole("Dropdown_Invite_Members", data.roleInviteMembers, 3, areUsable);
    ShowRole("Dropdown_Invite_Guests", data.roleInviteGuests, 3, areUsable);
    ShowRole("Dropdown_Promote_Officers", data.roleInviteOfficers, 2, areUsable);
    // Only the leader decides who may change the settings, even where roleSetting lets others use
    // the rest.
    ShowRole("Dropdown_Club_Settings", data.roleSetting, 2, data.membership->clanRole == ClanRole::LEADER);
    // The dropdowns now show the clan's own rules, so there is nothing to save until one of them
    // is changed.
    RequireChild(Object(), "Button_Save").Require<Button>().SetInteractable(false);
}

void ClanSettingsPopupView::ShowRole(const char* name, ClanRole& value, int options, bool isUsable) {
    const auto& texts = GetWorld().System<Localisation>();
    std::vector<std::string> roles;
    // A role's place in the list is its number. ShowValue and the listener below rely on that when
    // they turn one into the other.
    for (int role = 0; role < options; ++role) roles.push_back(texts.GetCulture().Upper(texts.Translate(ToTerm(ClanRole(role), true))));
    auto& dropdown = RequireChild(Object(), name).Require<KavrinDropDown>();
    dropdown.SetOptions(std::move(roles));
    dropdown.ShowValue(int(value));
    dropdown.SetInteractable(isUsable);
    // Keeps a reference to value beyond this call. It therefore has to be a field of data, which
    // lives as long as the popup, and never a local variable.
    const auto choose = [this, &value](int role) {
        value = ClanRole(role);
        HoldChoice(Object());
        RequireChild(Object(), "Button_Save").Require<Button>().SetInteractable(true);
    };
    // This runs again for the same dropdown whenever the rules change, so the earlier listener is
    // to go before the next one is added.
    dropdown.onValueChanged.RemoveListener(this, choose);
    dropdown.onValueChanged.AddListener(this, choose);
}

void ClanSettingsPopupView::ShowButton(const char* name, const char* term, bool isUsable) {
    SceneObject& button = RequireChild(Object(), name);
    SetLabelTerm(button, term);
    button.Require<Button>().SetInteractable(isUsable);
}

void ClanSettingsPopupView::OnLeague() {
    const bool isActive = data.membership->clanData.isLeagueSubscriptionActive;
    // The button has one listener for both ways and looks at the state at the moment of the click,
    // as news may have changed it since the popup opened.
    dispatcher->Dispatch(isActive ? ClanEvent::LEAGUE_UNSUBSCRIPTION : ClanEvent::LEAGUE_SUBSCRIPTION);
}

void ClanSettingsPopupCommand::Execute() {
    Library::Make<ClanSettingsPopupView>(TemplateId::POPUP_CLAN_SETTINGS, *world).Init(Data<ClanMembershipPtr>());
}

void ClanSettingsChangedCommand::Execute() {
    const auto& data = Data<ClanSettingsData>();
    Send(ClanChangeSettingsParameters{.role_settings = int(data.roleSetting),
                                      .role_inv_members = int(data.roleInviteMembers),
                                      .role_inv_guests = int(data.roleInviteGuests),
                                      .role_inv_officers = int(data.roleInviteOfficers)});
}

void ClanSettingsChangedCommand::OnComplete(const Json&) {
    const auto& data = Data<ClanSettingsData>();
    // The membership is shared, so the accepted roles are at once in the record that others read,
    // before the awaited news arrives. Note that roleInviteOfficers goes into rolePromoteOfficers,
    // the reverse of ShowRules.
    ClanData& clan = data.membership->clanData;
    clan.roleSetting = data.roleSetting;
    clan.roleInviteMembers = data.roleInviteMembers;
    clan.roleInviteGuests = data.roleInviteGuests;
    clan.rolePromoteOfficers = data.roleInviteOfficers;
    questions->AwaitNews(ServerCommandTypes::CLAN_DATA_CHANGED, {Int(data.membership->clanInfo->cid)});
    dispatcher->Dispatch(ClanEvent::FORM_ACCEPTED, TriggeringEvent().Key());
    Release();
}

// --- What it has to say

void ClanChangeStatusPopupView::OnInstantiate() {
    OnClick(*this, "Button_Confirm", [this] {
        SendForm(*this, ClanEvent::STATUS_CHANGE_REQUEST, RequireChild(Object(), "Input_Status").Require<InputField>().GetText());
    });
}

void ClanChangeStatusPopupView::Init(const std::string& status) {
    RequireChild(Object(), "Input_Status").Require<InputField>().SetText(status);
}

void ClanChangeStatusPopupCommand::Execute() {
    Library::Make<ClanChangeStatusPopupView>(TemplateId::POPUP_CHANGE_CLAN_STATUS, *world)
        .Init(Data<ClanMembershipPtr>()->clanData.status);
}

void ClanChangeStatusCommand::Execute() { Send(ClanChangeStatusParameters{.status = EncodeBase64(Data<std::string>())}); }

void ClanChangeStatusCommand::OnComplete(const Json&) {
    // The event carries only the text, so the clan is looked up now. If the player has left it
    // meanwhile, there is no news to wait for, but the form is still accepted.
    if (const auto own = user->MyClan()) questions->AwaitNews(ServerCommandTypes::CLAN_DATA_CHANGED, {Int(own->clanInfo->cid)});
    dispatcher->Dispatch(ClanEvent::FORM_ACCEPTED, TriggeringEvent().Key());
    Release();
}

} // namespace pino
