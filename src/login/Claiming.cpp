/*
 * Turns an account that only this device knows into one with a mail or Facebook login. The check
 * suggests it, the popup's OK asks for it with CLAIM_REQUESTED, and once the account has its new
 * login, UseNewAccountCommand logs the player in again through the usual login events. The popup
 * and the check share loginData->hasAnsweredClaim, so that an answered question is not put again.
 */
#include "login/Claiming.h"

#include "connection/preferences/CookieService.h"
#include "connection/server/IServer.h"
#include "connection/user/LoginData.h"
#include "connection/user/WelcomeData.h"
#include "core/assets/Library.h"
#include "core/scenes/RoomModel.h"
#include "core/views/PopupContainer.h"
#include "events/AppEvent.h"
#include "events/LoginEvent.h"
#include "events/ProfileEvent.h"
#include "events/ScreenEvent.h"
#include "login/MailLogin.h"
#include "login/RegisterPopups.h"
#include "ui/Labels.h"

namespace pino {

void CheckClaimSuggestionCommand::Execute() {
    if (loginData->hasAnsweredClaim) return; // a lost connection or a new name has logged him in anew
    if (rooms->currentRoom == RoomType::LOBBY && cookies->GetInt(CookieType::ANONYMOUS_LOGIN_COUNT) >= 2)
        dispatcher->Dispatch(ProfileEvent::CLAIM_SUGGESTED);
}

void SaveProfilePopupView::OnInstantiate() {
    DecisionPopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::APP);
}

void SaveProfilePopupView::Init(int reward) {
    SetLabelTerm(Object(), "Text_Subline", "lang/login/save_profile/subline", {reward});
    // A reward of 0 hides the line, though its text has been set by then.
    RequireChild(Object(), "Text_Subline").SetActive(reward > 0);
}

void SaveProfilePopupMediator::OnRegister() {
    view->Init(welcome->claimAnonymousChips.rewardClaimAnonymous);
}

void SaveProfilePopupMediator::UpdateListeners(bool toAdd) {
    DecisionPopupMediator::UpdateListeners(toAdd);
    // It comes again. What lay over it may have led the player to another page.
    for (const EnumValue end : {EnumValue(AppEvent::ENTERED_TUTORIAL), EnumValue(AppEvent::RESTARTED_AUTO_LOGIN),
                                EnumValue(ScreenEvent::SCREEN_CHANGED), EnumValue(ProfileEvent::LOGOUT)})
        dispatcher->UpdateListener(toAdd, end, this, &SaveProfilePopupMediator::Leave);
}

void SaveProfilePopupMediator::OnCancel() {
    // OnOk comes through here too, so that either answer counts as one and the check stays silent
    // afterwards.
    loginData->hasAnsweredClaim = true;
    Object().Destroy();
}

void SaveProfilePopupMediator::OnOk() {
    OnCancel();
    dispatcher->Dispatch(ProfileEvent::CLAIM_REQUESTED);
}

void ClaimAnonymousMailCommand::Execute() {
    Library::Make<RegisterPopupView>(TemplateId::POPUP_REGISTER, *world).EnableAnonymousClaimMode();
}

bool UseNewAccountCommand::IsFree() const { return rooms->currentRoom == RoomType::LOBBY && !rooms->hasSeat; }

Routine UseNewAccountCommand::LogIn(LoginType type) {
    // A copy, since loginData may hold another session when the pause ends; the comparison below
    // relies on the old value.
    const std::string session = loginData->session;
    server->Send(ServerCommandTypes::RELOAD_MY_USER); // the chips for it are his already, whatever becomes of the login
    // Who sits at a table or is outside the lobby waits here; otherwise the login follows at once.
    if (!IsFree()) co_await AwaitPause();
    if (loginData->session != session) co_return; // he has logged in anew meanwhile
    // Whatever is not MAIL takes the Facebook way, so a further login type would need its own
    // branch here.
    if (type == LoginType::MAIL) dispatcher->Dispatch(LoginEvent::MAIL_LOGIN, StoredMailLogin(*cookies));
    else dispatcher->Dispatch(LoginEvent::FACEBOOK_LOGIN, LoginEventData{.autoLogin = true});
}

} // namespace pino
