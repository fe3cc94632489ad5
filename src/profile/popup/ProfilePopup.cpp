/*
 * Opens the player's profile page and fills it with the containers that suit his account. The
 * command instantiates the popup at once for a verified player; otherwise it sends a request first
 * and opens the page with the answer. The mediator turns login data, config and user into a
 * ProfileKind, from which the view builds its content. After that it listens for events that close
 * the page, and remembers whether name or avatar changed, because that decides whether a deep link
 * follows the closing.
 */
#include "profile/popup/ProfilePopup.h"

#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/links/IDeeplinkService.h"
#include "core/views/PopupContainer.h"
#include "events/ClanEvent.h"
#include "events/CompetitionEvent.h"
#include "events/LevelEvent.h"
#include "events/LoginEvent.h"
#include "events/ProductCategory.h"
#include "events/ProfileEvent.h"
#include "events/SettingsEvent.h"
#include "events/ShopEvent.h"
#include "integrations/social/IFacebookService.h"
#include "profile/AccountRequests.h"
#include "runtime/layout/LayoutElement.h"
#include "ui/Labels.h"
#include "wiring/BaseContext.h"

namespace pino {

// The order here is the order on the page. A verified, signed-in player without a clan gets
// BASIC_DETAILS, line, CUSTOMIZE, line, PERSONAL_DATA, line, SOCIAL: seven entries. A clan makes
// it eight, since the details are then a container of their own.
std::vector<TemplateId> ProfileContainers(const ProfileKind& kind) {
    using enum TemplateId;
    std::vector<TemplateId> containers;
    if (kind.hasClan)
        containers = {CONTAINER_BASIC_CLANS, CONTAINER_DETAILS};
    else
        containers = {CONTAINER_BASIC_DETAILS};
    containers.insert(containers.end(), {DIVIDING_LINE, CONTAINER_CUSTOMIZE});
    // No dividing line goes before it, so it joins the CUSTOMIZE section. Anonymous players get
    // CONTAINER_CLAIM_ANONYMOUS further down instead.
    if (!kind.verified && !kind.isAnonymous) containers.push_back(CONTAINER_VERIFY);
    containers.insert(containers.end(), {DIVIDING_LINE, kind.isAnonymous ? CONTAINER_CLAIM_ANONYMOUS : CONTAINER_PERSONAL_DATA});
    containers.insert(containers.end(), {DIVIDING_LINE, CONTAINER_SOCIAL});
    return containers;
}

// --- Opening

void ProfilePopupCommand::Execute() {
    // Nothing is opened on this path; OnComplete does that once the answer is in.
    if (!loginData->verified) return Send(VerificationStatusParameters{});
    if (SceneObject* open = world->Find(InfoOf(Id()).name)) open->Destroy(); // a link leaves what was being read
    Library::Instantiate(Id(), *world);
}

void ProfilePopupCommand::OnComplete(const Json& answer) {
    // Stored before the check below, so the answer counts even if the popup can no longer be
    // shown.
    SetVerified(ReadInt(answer, "verified") == 1);
    if (Context().IsDestroyed()) return Fail(); // he is at a table meanwhile
    if (!world->Find(InfoOf(Id()).name)) Library::Instantiate(Id(), *world); // else he has pressed again while it took its time
    Release();
}

TemplateId ProfilePopupCommand::Id() const {
    return config->ForFlow(TemplateId::POPUP_PROFILE, TemplateId::POPUP_PROFILE_DESKTOP);
}

// --- The popup

void ProfilePopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPagePopupParent(Object(), PopupContainer::LOBBY);
}

void ProfilePopupView::Init(const ProfileKind& kind) {
    SceneObject& page = RequireChild(RequireChild(Object(), "scroller"), "Content");
    // Has to run first: the buttons looked up below are inside these containers.
    for (const TemplateId container : ProfileContainers(kind)) Library::Instantiate(container, page);
    if (!kind.isMobile) RequireChild(page, "Button_Share").Parent()->Destroy();
    if (!kind.isMobile || !kind.isInNetwork) return;
    // His friends are in the network: he invites them there.
    SceneObject& invite = RequireChild(page, "Button_Invite_Friends");
    SceneObject& networks = *Library::Instantiate(TemplateId::FRIENDS_BROWSER_FB_INVITE_ITEM, *invite.Parent());
    networks.SetSiblingIndex(0);
    SetLabelTerm(networks, "Button_Facebook", "lang/lobby/profile_popup/invite");
    networks.Require<LayoutElement>().SetPreferredWidth(145); // as wide as its neighbour
    invite.Destroy();
}

void ProfilePopupMediator::OnInstantiate() {
    BecomePage();
}

void ProfilePopupMediator::OnRegister() {
    view->Init({.isAnonymous = loginData->loginType == LoginType::ANONYMOUS,
                .verified = loginData->verified,
                .hasClan = config->hasClans && user->MyClan(),
                .isMobile = config->IsMobileFlow(),
                .isInNetwork = facebook && loginData->loginType == LoginType::FACEBOOK});
    // Comes after Init, so that the containers exist when the request goes out.
    dispatcher->Dispatch(ProfileEvent::UPDATE_REQUEST);
}

void ProfilePopupMediator::UpdateListeners(bool toAdd) {
    for (const EnumValue end :
         {EnumValue(LoginEvent::FACEBOOK_CANVAS_LOGIN), EnumValue(LoginEvent::FACEBOOK_LOGIN),
          EnumValue(LoginEvent::REGISTER_SUCCESS), EnumValue(ClanEvent::CLANS_CHANGED),
          EnumValue(LevelEvent::AVATAR_PUBLISHED), EnumValue(ProfileEvent::VERIFY_UPDATE)})
        dispatcher->UpdateListener(toAdd, end, view, &ProfilePopupView::OnClickClose);
    dispatcher->UpdateListener(toAdd, ShopEvent::JUMP_TO_CATEGORY, this, &ProfilePopupMediator::OnShop);
    for (const auto& [page, scene] : {std::pair(EnumValue(CompetitionEvent::LEAGUE), "league"), {CompetitionEvent::CLANS, "clans"},
                                      {CompetitionEvent::TOURNAMENTS, "tournament"}, {ClanEvent::INBOX, "inbox"}})
        dispatcher->UpdateListener(toAdd, page, this, [this, scene = scene] { GoOn(scene); });
    // A success only sets hasChanges and leaves the page open, so several changes can be made
    // before it is closed.
    for (const EnumValue success : {EnumValue(ProfileEvent::NAME_CHANGED_SUCCESS), EnumValue(ProfileEvent::AVATAR_CHANGED_SUCCESS)})
        dispatcher->UpdateListener(toAdd, success, this, &ProfilePopupMediator::OnChanged);
}

void ProfilePopupMediator::OnShop(const ProductCategory& category) {
    // GoOn appends this to "scene=", so the category becomes a parameter of its own: for a member
    // X the link ends in scene=shop&category=X.
    GoOn(std::string("shop&category=").append(EnumValue(category).Member()));
}

// After a change he logs in anew, at once, which ends in the menu: from there the link leads on to where he wanted to go.
void ProfilePopupMediator::GoOn(const std::string& scene) {
    view->OnClickClose();
    // Without a change no new login is due, and no link is sent from here.
    if (!hasChanges) return;
    dispatcher->Dispatch(ProfileEvent::CHANGES_READ);
    links->DispatchDeeplink("dl://?action=goto&scene=" + scene);
}

// Sent on each removal, whether or not anything was changed.
void ProfilePopupMediator::OnRemove() { dispatcher->Dispatch(SettingsEvent::UPDATE); }

} // namespace pino
