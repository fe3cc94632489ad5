/*
 * Opens the two support forms, turns their signals into events and sends what was written to the
 * service. A mediator listens to its form and dispatches the finished letter; the matching command
 * makes a request of it and goes through SendAndTrack in their common base. While the request is
 * on its way, a logout counts as a failure, like an error from the service. In both cases GiveBack
 * opens a form again, filled from the data the command still holds, while success is announced by
 * an event.
 */
#include "social/support/SupportCommands.h"

#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "connection/user/KavrinUser.h"
#include "connection/user/LoginData.h"
#include "core/assets/Library.h"
#include "core/files/ImageUploadService.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/NewsService.h"
#include "events/AppEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/ProfileEvent.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "profile/AccountRequests.h"

namespace pino {

namespace {

void Tell(World& world, IconType icon, const char* headline, const char* message) {
    auto& popup = ShowMessagePopup(world, MessagePopupMode::OKAY, icon, headline, message);
    popup.priority = PopupPriority::NOTICE; // above the form
}

} // namespace

void UserReportingPopupCommand::Execute() {
    Library::Make<UserReportingPopupView>(TemplateId::POPUP_USER_REPORTING, *world).Init(loginData->mail);
}

// --- The forms

void UserReportingPopupMediator::UpdateListeners(bool toAdd) {
    view->onSendMessage.UpdateListener(toAdd, this, &UserReportingPopupMediator::Send);
    view->onTooLarge.UpdateListener(toAdd, this, &UserReportingPopupMediator::TellTooLarge);
    view->onAddScreenshot.UpdateListener(toAdd, this, &UserReportingPopupMediator::ChooseScreenshot);
    view->onEmailInvalid.UpdateListener(toAdd, this, &UserReportingPopupMediator::TellMailInvalid);
    view->onMessageTooShort.UpdateListener(toAdd, this, &UserReportingPopupMediator::TellTooShort);
    view->onCancel.UpdateListener(toAdd, this, &UserReportingPopupMediator::Cancel);
}

void UserReportingPopupMediator::ChooseScreenshot() {
    // The chosen picture goes straight to the view, not back through the mediator.
    files->CreateDialog({view, &UserReportingPopupView::AddScreenshot}, {}, UserReportingPopupView::screenshotPixels);
}
void UserReportingPopupMediator::Send(const UserReportingData& report) { dispatcher->Dispatch(LobbyButtonEvent::USER_REPORTING_MESSAGE, report); }
// Of the two forms this one alone has pictures, so the refusal is shown from here; a bad address
// or a short message concerns both and goes out as an event.
void UserReportingPopupMediator::TellTooLarge() {
    Tell(Object().GetWorld(), IconType::NEGATIVE, "lang/generic/attention", "lang/lobby/contact_support/max_filesize_exceeded");
}
void UserReportingPopupMediator::TellMailInvalid() { dispatcher->Dispatch(AppEvent::EMAIL_INVALID); }
void UserReportingPopupMediator::TellTooShort() { dispatcher->Dispatch(AppEvent::MESSAGE_TOO_SHORT); }
void UserReportingPopupMediator::Cancel() { dispatcher->Dispatch(LobbyButtonEvent::CUSTOMER_SUPPORT_CANCEL); }

void CustomerSupportMessagePopupMediator::OnRegister() {
    const auto& culture = Object().GetWorld().System<Localisation>().GetCulture();
    const auto number = culture.ReadNumber(user->Uid());
    // A uid that does not read as a number is shown as it is.
    view->SetUid(number ? culture.Number(*number) : user->Uid());
    view->Init(loginData->mail);
}

void CustomerSupportMessagePopupMediator::UpdateListeners(bool toAdd) {
    view->onSendMessage.UpdateListener(toAdd, this, &CustomerSupportMessagePopupMediator::Send);
    view->onEmailInvalid.UpdateListener(toAdd, this, &CustomerSupportMessagePopupMediator::TellMailInvalid);
    view->onMessageTooShort.UpdateListener(toAdd, this, &CustomerSupportMessagePopupMediator::TellTooShort);
    view->onCancel.UpdateListener(toAdd, this, &CustomerSupportMessagePopupMediator::Cancel);
}

void CustomerSupportMessagePopupMediator::Send(const CustomerSupportMessageData& message) {
    dispatcher->Dispatch(LobbyButtonEvent::CUSTOMER_SUPPORT_MESSAGE, message);
}
void CustomerSupportMessagePopupMediator::TellMailInvalid() { dispatcher->Dispatch(AppEvent::EMAIL_INVALID); }
void CustomerSupportMessagePopupMediator::TellTooShort() { dispatcher->Dispatch(AppEvent::MESSAGE_TOO_SHORT); }
void CustomerSupportMessagePopupMediator::Cancel() { dispatcher->Dispatch(LobbyButtonEvent::CUSTOMER_SUPPORT_CANCEL); }

// --- To the service

void SupportCommand::SendAndTrack(const BackendRequest& request) {
    Send(request);
    WatchLogout(true);
    analytics->Track(AnalyticsEventType::CONTACT_SUPPORT_SEND);
}

// Whoever logs in again, as after a lost connection, hears of no answer.
void SupportCommand::WatchLogout(bool isOnItsWay) {
    // True adds the listener and false removes it. Both endings remove it first, so a logout after
    // them does not bring back a letter that has been dealt with.
    dispatcher->UpdateListener(isOnItsWay, ProfileEvent::LOGOUT, this, &SupportCommand::GiveBack);
}

void SupportCommand::OnComplete(const Json& answer) {
    WatchLogout(false);
    dispatcher->Dispatch(AppEvent::CONTACT_SUPPORT_SUCCESS);
    BackendRequestCommand::OnComplete(answer);
}

void SupportCommand::OnError(int errorCode) {
    WatchLogout(false);
    GiveBack();
    BackendRequestCommand::OnError(errorCode);
}

// Form needs a Restore that takes a Letter. The body stands in this source file, so commands in
// other source files cannot instantiate it.
template <class Form, class Letter>
void SupportCommand::Reopen(TemplateId form, const Letter& letter) {
    // The letter is copied and the world captured without the command, so the lambda does not
    // depend on the command still being there when it runs.
    const auto open = [&world = *world, form, letter] {
        auto& popup = Library::Make<Form>(form, world);
        // The name also goes into UserReportingPopupView::PicturesName, so the pictures of a
        // returned form are kept apart from those of a newly opened one.
        popup.Object().SetName(popup.Object().Name() + "_RETURNED"); // he may be at another letter by now
        popup.Restore(letter);
        return &popup.Object();
    };
    if (world->Find("POPUP_BANNED")) open(); // no lobby awaits him
    else news->Tell(open);
}

void UserReportingCommand::Execute() {
    const auto& report = Data<UserReportingData>();
    auto attachments = Json::array();
    // All pictures travel as one text holding a JSON array, with an object for each that has its
    // name and its Base64 content; with no pictures the text is "[]".
    for (const Screenshot& screenshot : report.screenshots) attachments.push_back({{"name", screenshot.name}, {"content", screenshot.png}});
    SendAndTrack(SupportReportParameters{.title = report.title, .body = report.body, .mail = report.mail, .attachments = {attachments.dump()}});
}

void UserReportingCommand::GiveBack() {
    Reopen<UserReportingPopupView>(TemplateId::POPUP_USER_REPORTING, Data<UserReportingData>());
}

void CustomerSupportMessageCommand::Execute() {
    const auto& message = Data<CustomerSupportMessageData>();
    // The encoding goes into the request alone: GiveBack reads the command's own data, so the
    // player gets legible text back.
    SendAndTrack(CustomerSupportParameters{
        .mail = EncodeBase64(message.mail), .subject = EncodeBase64(message.subject), .message = EncodeBase64(message.message)});
}

void CustomerSupportMessageCommand::GiveBack() {
    Reopen<CustomerSupportMessagePopupView>(TemplateId::POPUP_CUSTOMER_SUPPORT_MESSAGE, Data<CustomerSupportMessageData>());
}

void CancelCustomerSupportCommand::Execute() { analytics->Track(AnalyticsEventType::CONTACT_SUPPORT_CANCEL); }

void MessageTooShortPopupCommand::Execute() {
    // The form stays open under this, because it refuses a short message before it submits
    // anything.
    Tell(*world, IconType::NEGATIVE, "lang/generic/attention", "lang/lobby/contact_support/message_too_short");
}

void ContactSupportSuccessPopupCommand::Execute() {
    Tell(*world, IconType::POSITIVE, "lang/generic/info", "lang/lobby/contact_support/success");
}

} // namespace pino
