/*
 * Finds out whether the player has an account and a confirmed mail address, and leads him to
 * whichever is lacking. The checks stand in front of other commands: a missing account dispatches
 * VERIFY and fails, while an unconfirmed address is asked about at the service. VerifyPopupCommand
 * then picks the popup that fits the kind of login and the room. Answers about the address pass
 * through SetVerified, which keeps LoginData::verified and the game server in step.
 */
#include "profile/account/Verification.h"

#include "connection/server/IServer.h"
#include "connection/user/LoginData.h"
#include "core/assets/Library.h"
#include "core/popups/MessagePopupView.h"
#include "core/scenes/RoomModel.h"
#include "core/screens/ScreenModel.h"
#include "core/views/PopupContainer.h"
#include "events/ProfileEvent.h"
#include "events/ScreenEvent.h"
#include "events/TableEvents.h"
#include "profile/AccountRequests.h"
#include "profile/account/ClaimSelection.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"
#include "ui/inputs/MailField.h"

namespace pino {

namespace {

void Tell(World& world, IconType icon, const std::string& messageTerm, const TextValues& values = {}) {
    ShowMessagePopup(world, MessagePopupMode::OKAY, icon, "lang/generic/attention", messageTerm, values);
}

} // namespace

void VerificationCommand::SetVerified(bool isVerified) {
    loginData->verified = isVerified;
    // Confirming is rewarded with chips, so the server is told to reload the user; an address
    // still unconfirmed changes nothing there.
    if (isVerified) server->Send(ServerCommandTypes::RELOAD_MY_USER);
}

void AccountCheckCommand::Execute() {
    if (!loginData->LacksAccount()) return;
    // The payload true marks a feature as the reason. Fail then stops the sequence, whereas the
    // plain return above lets it go on.
    dispatcher->Dispatch(ProfileEvent::VERIFY, true);
    Fail();
}

void VerificationCheckCommand::Execute() {
    // A confirmed address is not asked about again; the command then ends without a request.
    if (!loginData->verified) Send(VerificationStatusParameters{});
}

void VerificationCheckCommand::OnComplete(const Json& answer) {
    SetVerified(ReadInt(answer, "verified") == 1);
    // The competition screen is left for the menu when the address turns out unconfirmed; on other
    // screens the player stays where he is.
    if (!loginData->verified && screens->Screen() == AppScreen::COMPETITION) dispatcher->Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::MENU);
    // Else the profile is as it was. Closed, it might log in anew for a new name, and a photo not yet saved would be lost.
    if (loginData->verified) dispatcher->Dispatch(ProfileEvent::VERIFY_UPDATE);
    Release();
}

void VerifyPopupCommand::Execute() {
    // Matters only to a player who is logged in with an account. A guest gets the feature text in
    // the lobby whatever the payload says, and at a table just the advice to do it in the lobby.
    const bool isForFeature = Data<bool>();
    if (loginData->loginType != LoginType::ANONYMOUS)
        Library::Instantiate(isForFeature ? TemplateId::POPUP_VERIFY_FEATURE : TemplateId::POPUP_VERIFY, *world);
    else if (rooms->currentRoom == RoomType::GAME || rooms->currentRoom == RoomType::TRAINING)
        ShowMessagePopup(*world, MessagePopupMode::OKAY, IconType::NEGATIVE, "lang/generic/attention", "lang/login/claim_anonymous_selection/in_lobby")
            .endsAt = {GameEvent::CLOSE}; // else it lies over his cards when he comes back to them
    else
        Library::Make<ClaimAnonymousSelectionPopupView>(TemplateId::POPUP_CLAIM_SELECTION, *world).SetText(true);
}

void VerificationMailCommand::Execute() { Send(VerificationMailParameters{.lang = localisation->Language()}); }

void VerificationMailCommand::OnComplete(const Json&) {
    Tell(*world, IconType::POSITIVE, "lang/login/verify_email/success", {Term{"game/links/email"}});
    Release();
    dispatcher->Dispatch(ProfileEvent::VERIFY_UPDATE);
}

// He may have opened the first letter in the meantime, and is not asked any longer.
void VerificationMailCommand::OnError(int errorCode) {
    // For this command the error is good news, so the flag is set and VERIFY_UPDATE dispatched as
    // after a success. The base still handles the code afterwards, as it does for other errors.
    if (errorCode == int(BackendErrorType::ERROR_EMAIL_ALREADY_VERIFIED)) {
        SetVerified(true);
        dispatcher->Dispatch(ProfileEvent::VERIFY_UPDATE);
    }
    BackendRequestCommand::OnError(errorCode);
}

// --- The popup

void VerifyPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::APP);
    OnClick(*this, "Button_Verify", onVerify);
    OnClick(*this, "Button_Change_Mail", onChangeMail);
}

void VerifyPopupMediator::OnRegister() {
    SetLabelText(Object(), "Text_Entered_Mail", ShownAddress(loginData->mail));
    // ChangeEmailCommand puts a hash of the typed password into its request, so a login that has
    // no password is not offered the change.
    RequireChild(Object(), "Button_Change_Mail").SetActive(loginData->HasPassword());
}

void VerifyPopupMediator::UpdateListeners(bool toAdd) {
    view->onVerify.UpdateListener(toAdd, this, &VerifyPopupMediator::OnVerify);
    view->onChangeMail.UpdateListener(toAdd, this, &VerifyPopupMediator::OnChangeMail);
}

void VerifyPopupMediator::OnVerify() {
    dispatcher->Dispatch(ProfileEvent::VERIFY_MAIL);
    Object().Destroy();
}

void VerifyPopupMediator::OnChangeMail() {
    dispatcher->Dispatch(ProfileEvent::EMAIL_BUTTON_CLICKED);
    Object().Destroy();
}

} // namespace pino
