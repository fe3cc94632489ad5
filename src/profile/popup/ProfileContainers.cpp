#include "profile/popup/ProfileContainers.h"

#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "connection/user/WelcomeData.h"
#include "core/text/PlayerNames.h"
#include "events/AppEvent.h"
#include "events/LoginEvent.h"
#include "events/ProfileEvent.h"
#include "profile/popup/ProfilePopup.h"
#include "runtime/input/Button.h"
#include "runtime/text/Text.h"
#include "ui/AvatarView.h"
#include "ui/Labels.h"
#include "ui/players/SkillRatingView.h"

namespace pino {

namespace {

void Connect(SceneObject& place, std::string_view name, Signal<>& signal, Component& receiver) {
    RequireChild(place, name).Require<Button>().onClick.AddListener(&receiver, [&signal] { signal.Dispatch(); });
}

// As the language writes large numbers.
std::string ShownId(const KavrinUser& user, World& world) {
    const Culture& culture = world.System<Localisation>().GetCulture();
    const auto number = culture.ReadNumber(user.Uid());
    return number ? culture.Number(*number) : user.Uid();
}

} // namespace

// --- The name

template <class View>
void NameMediator<View>::UpdateListeners(bool toAdd) {
    this->dispatcher->UpdateListener(toAdd, ProfileEvent::NAME_CHANGED_INIT, this->view, &View::ShowName);
    this->dispatcher->UpdateListener(toAdd, ProfileEvent::NAME_CHANGED_FAIL, this, &NameMediator::OnFailed);
}

template <class View>
void NameMediator<View>::OnFailed() {
    this->view->ShowName(user->Name());
}

// --- Who he is

void ProfileContainerBasicView::OnInstantiate() {
    Connect(Object(), "Avatar", onAvatarButtonClicked, *this);
    Connect(Object(), "Skill_Stars_Background", onStarsClicked, *this);
}

void ProfileContainerBasicView::UpdateData(const KavrinUser& user) {
    RequireChild(Object(), "Avatar").GetInChildren<AvatarView>()->Init(user.Info());
    pino::ShowName(RequireChild(Object(), "Text_Profil_Name").Require<Text>(), *user.Info());
    SetLabelText(Object(), "Text_Trust", std::to_string(user.TrustInPercent()) + "%");
    SetLabelText(Object(), "Text_ID", "ID " + ShownId(user, GetWorld()));
    Object().GetInChildren<SkillRatingView>()->SetStars(PlayerInfo{.skill = float(user.skill)}.Stars());
}

void ProfileContainerBasicView::ShowName(const std::string& name) { SetLabelText(Object(), "Text_Profil_Name", name); }

void ProfileContainerBasicMediator::UpdateListeners(bool toAdd) {
    NameMediator::UpdateListeners(toAdd);
    dispatcher->UpdateListener(toAdd, AppEvent::USER_CHANGED, this, &ProfileContainerBasicMediator::Refresh);
    dispatcher->UpdateListener(toAdd, ProfileEvent::AVATAR_CHANGED_SUCCESS, this, &ProfileContainerBasicMediator::Refresh);
    view->onAvatarButtonClicked.UpdateListener(toAdd, this, &ProfileContainerBasicMediator::OnAvatar);
    view->onStarsClicked.UpdateListener(toAdd, this, &ProfileContainerBasicMediator::OnStars);
}

void ProfileContainerBasicMediator::Refresh() { view->UpdateData(*user); }

void ProfileContainerBasicMediator::OnAvatar() { dispatcher->Dispatch(ProfileEvent::CUSTOMIZE, CustomizeSection::AVATAR); }

void ProfileContainerBasicMediator::OnStars() { dispatcher->Dispatch(ProfileEvent::STAR_RATING); }

// --- His account

void ProfileContainerPersonalView::Init(const KavrinUser& user, const LoginData& login) {
    ShowName(user.Name());
    SetLabelText(Object(), "Text_Entered_Mail", login.mail);
    SetLabelText(Object(), "Text_ID", ShownId(user, GetWorld()));
    const bool hasPassword = login.loginType != LoginType::FACEBOOK && login.loginType != LoginType::APPLE;
    RequireChild(Object(), "Container_Password").SetActive(hasPassword);
}

void ProfileContainerPersonalView::ShowName(const std::string& name) { SetLabelText(Object(), "Text_Entered_Name", name); }

void ProfileContainerPersonalMediator::UpdateListeners(bool toAdd) {
    NameMediator::UpdateListeners(toAdd);
    dispatcher->UpdateListener(toAdd, ProfileEvent::EMAIL_CHANGED_SUCCESS, this, &ProfileContainerPersonalMediator::Refresh);
}

void ProfileContainerPersonalMediator::Refresh() { view->Init(*user, *loginData); }

void ProfileContainerClaimAnonymousView::Init(const KavrinUser& user, int reward) {
    ShowName(user.Name());
    SetLabelText(Object(), "Text_ID", ShownId(user, GetWorld()));
    SetLabelTerm(Object(), "Text_Subline", "lang/lobby/profile_popup/claim_subline", {reward});
}

void ProfileContainerClaimAnonymousView::ShowName(const std::string& name) { SetLabelText(Object(), "Text_Name_Value", name); }

void ProfileContainerClaimAnonymousMediator::OnRegister() {
    view->Init(*user, welcome->claimAnonymousChips.rewardClaimAnonymous);
}

void ProfileContainerClaimAnonymousMediator::UpdateListeners(bool toAdd) {
    NameMediator::UpdateListeners(toAdd);
    for (const LoginEvent done : {LoginEvent::REGISTER_SUCCESS, LoginEvent::LOGIN_SUCCESS})
        dispatcher->UpdateListener(toAdd, done, this, &ProfileContainerClaimAnonymousMediator::CloseProfile);
}

void ProfileContainerClaimAnonymousMediator::CloseProfile() {
    if (auto* profile = Object().GetInParents<ProfilePopupView>()) profile->Object().Destroy();
}

void ProfileContainerVerifyView::OnInstantiate() { Connect(Object(), "Button_Verify", onVerify, *this); }

void ProfileContainerVerifyMediator::UpdateListeners(bool toAdd) {
    view->onVerify.UpdateListener(toAdd, this, &ProfileContainerVerifyMediator::OnVerify);
}

void ProfileContainerVerifyMediator::OnVerify() { dispatcher->Dispatch(ProfileEvent::VERIFY, false); }

} // namespace pino
