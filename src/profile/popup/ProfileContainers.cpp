/*
 * Fills the parts of the profile and turns their buttons into events. Each view finds its children
 * by name and reports clicks through signals. Its mediator hands it the injected data and connects
 * signals and dispatcher events in UpdateListeners, where one list serves both adding and
 * removing. Nothing of the user's data is changed here: requests leave through the dispatcher, and
 * the answers come back as events that fill the view again. The parts that bear a name share
 * NameMediator for this.
 */
#include "profile/popup/ProfileContainers.h"

#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "connection/user/WelcomeData.h"
#include "core/config/ClientSetup.h"
#include "core/text/PlayerNames.h"
#include "events/AppEvent.h"
#include "events/ClanEvent.h"
#include "events/CompetitionEvent.h"
#include "events/LevelEvent.h"
#include "events/LoginEvent.h"
#include "events/PremiumTour.h"
#include "events/ProfileEvent.h"
#include "events/SettingsEvent.h"
#include "events/StatisticEvent.h"
#include "events/UserEvent.h"
#include "game/table/GameConfig.h"
#include "profile/Settings.h"
#include "profile/inventory/Inventory.h"
#include "profile/levels/Leveling.h"
#include "profile/popup/ProfilePopup.h"
#include "runtime/draw/Image.h"
#include "runtime/input/Button.h"
#include "runtime/input/Toggle.h"
#include "runtime/text/Text.h"
#include "ui/AvatarView.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/inputs/KavrinDropDown.h"
#include "ui/inputs/MailField.h"
#include "ui/players/SkillRatingView.h"

namespace pino {

namespace {

// As the language writes large numbers.
std::string ShownId(const KavrinUser& user, World& world) {
    // The uid is text; one that cannot be read as a number is shown as it is.
    const Culture& culture = world.System<Localisation>().GetCulture();
    const auto number = culture.ReadNumber(user.Uid());
    return number ? culture.Number(*number) : user.Uid();
}

} // namespace

// --- The name

template <class View>
void NameMediator<View>::UpdateListeners(bool toAdd) {
    // The event for a new name goes straight to the view, without asking the user object. Members
    // of the base need `this->` here, because the base depends on the template parameter.
    this->dispatcher->UpdateListener(toAdd, ProfileEvent::NAME_CHANGED_INIT, this->view, &View::ShowName);
    this->dispatcher->UpdateListener(toAdd, ProfileEvent::NAME_CHANGED_FAIL, this, &NameMediator::OnFailed);
}

template <class View>
void NameMediator<View>::OnFailed() {
    // Relies on the user object still holding the old name when the refusal arrives, for that is
    // what is put back.
    this->view->ShowName(user->Name());
}

// --- Who he is

void ProfileContainerBasicView::OnInstantiate() {
    OnClick(*this, "Avatar", onAvatarButtonClicked);
    OnClick(*this, "Skill_Stars_Background", onStarsClicked);
    OnClick(*this, "Button_Trust", onTrustClicked);
}

void ProfileContainerBasicView::UpdateData(const KavrinUser& user) {
    auto& avatar = *RequireChild(Object(), "Avatar").GetInChildren<AvatarView>();
    avatar.Init(user.Info());
    // The same label that ShowName writes when only the name changes.
    avatar.SetNameLabel(&RequireChild(Object(), "Text_Profil_Name").Require<Text>());
    SetLabelText(Object(), "Text_Trust", std::to_string(user.TrustInPercent()) + "%");
    // A temporary PlayerInfo with nothing but the skill applies the rule for stars that other
    // players get, so both displays agree. The picture row and the number below use this one
    // result.
    const int stars = PlayerInfo{.skill = float(user.skill)}.Stars();
    Object().GetInChildren<SkillRatingView>()->SetStars(stars);
    SetLabelText(Object(), "Text_Skill", std::to_string(stars));
}

void ProfileContainerBasicView::ShowName(const std::string& name) {
    // Works on a copy, so the PlayerInfo held by the avatar keeps the old name. The avatar must
    // have got its player from UpdateData before, since the pointer is followed unchecked.
    PlayerInfo renamed = *Object().GetInChildren<AvatarView>()->Player(); // clan and premium time stay
    renamed.name = name;
    // The qualifier is needed: inside the class, the member ShowName hides the free function of
    // that name.
    pino::ShowName(RequireChild(Object(), "Text_Profil_Name").Require<Text>(), renamed);
}

void ProfileContainerBasicMediator::UpdateListeners(bool toAdd) {
    // The base connects the two name events; without this call a new name would not be shown here
    // until the next Refresh.
    NameMediator::UpdateListeners(toAdd);
    dispatcher->UpdateListener(toAdd, AppEvent::USER_CHANGED, this, &ProfileContainerBasicMediator::Refresh);
    dispatcher->UpdateListener(toAdd, ProfileEvent::AVATAR_CHANGED_SUCCESS, this, &ProfileContainerBasicMediator::Refresh);
    view->onAvatarButtonClicked.UpdateListener(toAdd, this, &ProfileContainerBasicMediator::OnAvatar);
    view->onStarsClicked.UpdateListener(toAdd, this, &ProfileContainerBasicMediator::OnStars);
    view->onTrustClicked.UpdateListener(toAdd, this, &ProfileContainerBasicMediator::OnTrust);
}

void ProfileContainerBasicMediator::Refresh() { view->UpdateData(*user); }

void ProfileContainerBasicMediator::OnAvatar() { dispatcher->Dispatch(ProfileEvent::CUSTOMIZE, CustomizeSection::AVATAR); }

void ProfileContainerBasicMediator::OnStars() { dispatcher->Dispatch(ProfileEvent::STAR_RATING); }

void ProfileContainerBasicMediator::OnTrust() {
    dispatcher->Dispatch(AppEvent::PREMIUM_TOUR, PremiumTourData{PremiumTriggerType::TRUST_BUTTON, PremiumTourType::RESET_TRUST});
}

// --- His clan, what he has played

void ProfileContainerClansView::OnInstantiate() {
    // The first entry is the button itself.
    auto& menu = RequireChild(Object(), "Dropdown_Clan").Require<KavrinDropDown>();
    // The listener below tells the entries apart by position: 0 cancels, 1 is the clan page, 2
    // leaves the clan. A new order here needs new numbers there.
    menu.SetOptions({"lang/generic/cancel", "lang/lobby/profile_popup/clan_page", "lang/lobby/profile_popup/clan_leave"});
    menu.onValueChanged.AddListener(this, [this, &menu](int entry) {
        // Returns to entry 0 before anything is dispatched, so the menu does not go on showing the
        // last choice. The captured reference names the menu itself, not a local, and thus stays
        // valid after OnInstantiate returns.
        menu.ShowValue(0);
        if (entry == 1) onClanHouse.Dispatch();
        if (entry == 2) onLeaveClan.Dispatch();
    });
}

void ProfileContainerClansView::Init(const ClanMembership& clan) {
    struct Role {
        ClanRole role;
        const char *item, *term;
    };
    // Pairs each role with its item and its term. For an OFFICER, Item_Officer is switched on, the
    // other three off, and Text_Position gets the officer term. A role missing from this table
    // would hide all four items and leave the old text.
    static constexpr Role roles[]{{ClanRole::LEADER, "Item_Chairman", "lang/clan/roles/leader"},
                                  {ClanRole::OFFICER, "Item_Officer", "lang/clan/roles/officer"},
                                  {ClanRole::MEMBER, "Item_Member", "lang/clan/roles/member"},
                                  {ClanRole::GUEST, "Item_Guest", "lang/clan/roles/guest"}};
    // The membership must come with its clanInfo, which is followed unchecked for the name.
    Object().GetInChildren<AvatarView>()->Init(clan.clanInfo);
    SetLabelText(Object(), "Text_Clan_Name", clan.clanInfo->name);
    for (const auto& [role, item, term] : roles) {
        RequireChild(Object(), item).SetActive(role == clan.clanRole);
        if (role == clan.clanRole) SetLabelTerm(Object(), "Text_Position", term);
    }
}

void ProfileContainerClansMediator::Refresh() {
    // Without a clan the view is left as it was; nothing here clears or hides it.
    if (const auto clan = user->FirstClan()) view->Init(*clan);
}

void ProfileContainerClansMediator::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ClanEvent::DATA_CHANGED, this, &ProfileContainerClansMediator::Refresh); // also his role
    view->onClanHouse.UpdateListener(toAdd, this, &ProfileContainerClansMediator::OnClanHouse);
    view->onLeaveClan.UpdateListener(toAdd, this, &ProfileContainerClansMediator::OnLeave);
}

void ProfileContainerClansMediator::OnClanHouse() { dispatcher->Dispatch(CompetitionEvent::CLANS); }

void ProfileContainerClansMediator::OnLeave() {
    // Asks for the clan anew at the click, so a membership that has ended meanwhile sends nothing.
    // The type is spelled out so that the event carries a ClanMembershipPtr whatever FirstClan
    // returns.
    if (const auto clan = user->FirstClan()) dispatcher->Dispatch<ClanMembershipPtr>(ClanEvent::LEAVE, clan);
}

void ProfileContainerDetailsView::OnInstantiate() { OnClick(*this, "Button_Statistic", onStatistics); }

void ProfileContainerDetailsMediator::OnRegister() {
    // Read once at registration; a later change of the setting would not reach the button.
    RequireChild(Object(), "Button_Statistic").Require<Button>().SetInteractable(config->statisticEnabled);
}

void ProfileContainerDetailsMediator::UpdateListeners(bool toAdd) {
    view->onStatistics.UpdateListener(toAdd, this, &ProfileContainerDetailsMediator::OnStatistics);
}

void ProfileContainerDetailsMediator::OnStatistics() { dispatcher->Dispatch(StatisticEvent::STATISTICS, user->Info()); }

// --- What he has chosen

void ProfileContainerCustomizeView::OnInstantiate() {
    constexpr const char* buttons[]{"Button_Avatar", "Button_Cards", "Button_Tables", "Button_Decks"}; // as the sections
    // The index becomes the section: Button_Cards is at 1 and sends CustomizeSection(1). It is
    // captured by value, since the loop variable is gone when the click comes.
    for (int i = 0; i < int(std::size(buttons)); ++i)
        OnClick(*this, buttons[i], [this, i] { onSection.Dispatch(CustomizeSection(i)); });
    auto& toggle = RequireChild(Object(), "Button_Use_Host_Skin").Require<Toggle>();
    toggle.onClick.AddListener(this, [this, &toggle] { onUseHostSkin.Dispatch(toggle.IsOn()); });
}

void ProfileContainerCustomizeView::UpdateSelection(const Leveling& leveling, const Settings& settings) {
    RequireChild(Object(), "Button_Use_Host_Skin").Require<Toggle>().SetOnSilently(settings.UsesHostSkin());
    // Searches inside the given button first, because the image name Image_Item is shared by
    // several buttons.
    const auto show = [&](const char* button, const std::string& id, const char* image = "Image_Item") {
        RequireChild(RequireChild(Object(), button), image).Require<Image>().SetSprite(leveling.GetThumbNail(id));
    };
    show("Button_Tables", leveling.selectedTableId);
    show("Button_Cards", leveling.selectedCardBackId);
    show("Button_Avatar", leveling.selectedShape);
    // The avatar is made of two images: the shape in Image_Item and the frame in Image_Item_2.
    show("Button_Avatar", leveling.selectedFrame, "Image_Item_2");
    // Without a frame the second image is hidden rather than left with whatever sprite the line
    // above gave it.
    RequireChild(Object(), "Image_Item_2").SetActive(leveling.selectedFrame != Leveling::noFrame);
}

void ProfileContainerCustomizeView::ShowDeck(CardDeck deck) {
    // Apart from UpdateSelection, since this sprite depends on the deck in the settings and not on
    // the leveling, and has its own event.
    RequireChild(RequireChild(Object(), "Button_Decks"), "Image_Item").Require<Image>().SetSprite(ToDeckSprite(deck, GetWorld()));
}

// Shows what is known at once, then asks for the atlas; ITEM_ATLAS_LOADED calls Refresh again, so
// thumbnails that are not there yet can follow.
void ProfileContainerCustomizeMediator::OnRegister() {
    Refresh();
    ShowDeck();
    dispatcher->Dispatch(LevelEvent::LOAD_ITEM_ATLAS);
    if (!leveling->RawAvatar()) dispatcher->Dispatch(LevelEvent::REQUEST_AVATARS); // for the page behind these buttons
}

void ProfileContainerCustomizeMediator::UpdateListeners(bool toAdd) {
    // The events belong to different enums; EnumValue wraps them so that one loop can connect them
    // all.
    for (const EnumValue change :
         {EnumValue(LevelEvent::ITEM_ATLAS_LOADED), EnumValue(LevelEvent::ITEM_SELECTED), EnumValue(UserEvent::PREMIUM_CHANGED)})
        dispatcher->UpdateListener(toAdd, change, this, &ProfileContainerCustomizeMediator::Refresh);
    dispatcher->UpdateListener(toAdd, SettingsEvent::DECK_CHANGED, this, &ProfileContainerCustomizeMediator::ShowDeck);
    view->onSection.UpdateListener(toAdd, this, &ProfileContainerCustomizeMediator::OnSection);
    view->onUseHostSkin.UpdateListener(toAdd, this, &ProfileContainerCustomizeMediator::OnUseHostSkin);
}

void ProfileContainerCustomizeMediator::Refresh() { view->UpdateSelection(*leveling, *settings); }

void ProfileContainerCustomizeMediator::ShowDeck() { view->ShowDeck(settings->Deck()); }

void ProfileContainerCustomizeMediator::OnSection(CustomizeSection section) { dispatcher->Dispatch(ProfileEvent::CUSTOMIZE, section); }

void ProfileContainerCustomizeMediator::OnUseHostSkin(bool isUsed) { dispatcher->Dispatch(SettingsEvent::CHANGE_USE_HOST_SKIN, isUsed); }

// --- His account

void ProfileContainerPersonalView::Init(const KavrinUser& user, const LoginData& login) {
    ShowName(user.Name());
    SetLabelText(Object(), "Text_Entered_Mail", ShownAddress(login.mail));
    SetLabelText(Object(), "Text_ID", ShownId(user, GetWorld()));
    RequireChild(Object(), "Container_Mail").SetActive(!login.mail.empty()); // a social network may tell none
    // Depends on the password alone, not on the address: a login with an address but no password
    // shows the mail without the button to edit it.
    for (const char* name : {"Button_Edit_Mail", "Container_Password"}) RequireChild(Object(), name).SetActive(login.HasPassword());
}

void ProfileContainerPersonalView::ShowName(const std::string& name) { SetLabelText(Object(), "Text_Entered_Name", name); }

void ProfileContainerPersonalMediator::UpdateListeners(bool toAdd) {
    NameMediator::UpdateListeners(toAdd);
    // Refresh reads the address from loginData, which must therefore hold the new one before this
    // event is dispatched.
    dispatcher->UpdateListener(toAdd, ProfileEvent::EMAIL_CHANGED_SUCCESS, this, &ProfileContainerPersonalMediator::Refresh);
}

void ProfileContainerPersonalMediator::Refresh() { view->Init(*user, *loginData); }

void ProfileContainerClaimAnonymousView::Init(const KavrinUser& user, int reward) {
    ShowName(user.Name());
    SetLabelText(Object(), "Text_ID", ShownId(user, GetWorld()));
    // A reward of 500 is put into the subline as its number; at 0 or below, a text without a
    // number stands there instead.
    if (reward > 0) SetLabelTerm(Object(), "Text_Subline", "lang/lobby/profile_popup/claim_subline", {reward});
    else SetLabelTerm(Object(), "Text_Subline", "lang/login/register/claim_message");
}

void ProfileContainerClaimAnonymousView::ShowName(const std::string& name) { SetLabelText(Object(), "Text_Name_Value", name); }

void ProfileContainerClaimAnonymousMediator::OnRegister() {
    // Name, ID and reward are filled in once; afterwards only the name is kept up to date, through
    // NameMediator.
    view->Init(*user, welcome->claimAnonymousChips.rewardClaimAnonymous);
}

void ProfileContainerClaimAnonymousMediator::UpdateListeners(bool toAdd) {
    NameMediator::UpdateListeners(toAdd);
    // Registering and logging in both end the state this part was made for.
    for (const LoginEvent done : {LoginEvent::REGISTER_SUCCESS, LoginEvent::LOGIN_SUCCESS})
        dispatcher->UpdateListener(toAdd, done, this, &ProfileContainerClaimAnonymousMediator::CloseProfile);
}

void ProfileContainerClaimAnonymousMediator::CloseProfile() {
    // Destroys the whole popup and not just this part, since the parts beside it were also filled
    // for the former state. Outside a ProfilePopupView nothing happens.
    if (auto* profile = Object().GetInParents<ProfilePopupView>()) profile->Object().Destroy();
}

void ProfileContainerVerifyView::OnInstantiate() { OnClick(*this, "Button_Verify", onVerify); }

void ProfileContainerVerifyMediator::UpdateListeners(bool toAdd) {
    view->onVerify.UpdateListener(toAdd, this, &ProfileContainerVerifyMediator::OnVerify);
}

void ProfileContainerVerifyMediator::OnVerify() { dispatcher->Dispatch(ProfileEvent::VERIFY, false); }

void ProfileContainerLogoutView::OnInstantiate() {
    // Without a child of that name the container itself is the button, and must then have a Button
    // component.
    SceneObject* button = Object().FindDeepChild("Button_Logout");
    (button ? *button : Object()).Require<Button>().onClick.AddListener(this, [this] { onLogout.Dispatch(); });
}

void ProfileContainerLogoutMediator::OnRegister() {
    // A session given at launch removes this part altogether, so no logout is offered from here.
    if (!setup->launch.sessionId.empty()) Object().Destroy();
}

void ProfileContainerLogoutMediator::UpdateListeners(bool toAdd) {
    view->onLogout.UpdateListener(toAdd, this, &ProfileContainerLogoutMediator::OnLogout);
}

void ProfileContainerLogoutMediator::OnLogout() { dispatcher->Dispatch(ProfileEvent::LOGOUT_BUTTON_CLICKED); }

} // namespace pino
