/*
 * Carries out what the player decides about his data: tracking, a copy by mail, deletion and
 * consent for advertisements. The two data requests share one path: RequestIds collects the
 * device's advertising ids, GoOn passes them on once, OnIds sends the request and OnComplete tells
 * the player. The command is retained from RequestIds until the request has ended.
 */
#include "legal/PrivacyCommands.h"

#include "base/Log.h"
#include "connection/preferences/CookieService.h"
#include "connection/user/LoginData.h"
#include "core/config/AppConfig.h"
#include "core/popups/MessagePopupView.h"
#include "events/AppEvent.h"
#include "events/LegalEvent.h"
#include "events/ProfileEvent.h"
#include "integrations/ads/IAdService.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "profile/AccountRequests.h"

namespace pino {

namespace {

// Returns the popup so that callers can still attach handlers or forbid closing it.
MessagePopupView& Tell(World& world, MessagePopupMode mode, const std::string& messageTerm, const TextValues& values = {}) {
    return ShowMessagePopup(world, mode, mode == MessagePopupMode::YES_NO ? IconType::NEGATIVE : IconType::POSITIVE,
                            "lang/generic/hint", messageTerm, values);
}

} // namespace

// --- Tracking

void ConfigureTrackingPopupCommand::Execute() {
    // Switching on needs no question. For switching off only a yes has a handler, so any other
    // answer leaves tracking as it was.
    if (!analytics->IsActive()) return Switch(true);
    auto& popup = Tell(*world, MessagePopupMode::YES_NO, "lang/data/tracking/confirm");
    popup.SetCloseButtonActive(false);
    popup.isClosable = false;
    popup.onConfirm.AddOnce(this, &ConfigureTrackingPopupCommand::SwitchOff);
}

void ConfigureTrackingPopupCommand::Switch(bool isOn) {
    analytics->SetActive(isOn);
    // A key for the translation, put into the message as its value.
    const Term now{isOn ? "lang/data/privacy/tracking_on" : "lang/data/privacy/tracking_off"};
    Tell(*world, MessagePopupMode::OKAY, "lang/data/tracking/success", {now}).isClosable = false;
}

// --- The data

void DataRequestCommand::RequestIds() {
    Retain();
    // Remembered because another player may have logged in by the time the ids arrive; GoOn
    // compares the two.
    session = loginData->session;
    const bool isAsked = Guarded("the attribution service", [this] {
        if (attribution->IsEnabled()) attribution->RequestIds({this, &DataRequestCommand::GoOn});
        else GoOn({});
    });
    // If asking failed, the request goes on without ids. If the answer came during the call,
    // isDone is already set and there is nothing to wait for.
    if (!isAsked) GoOn({});
    else if (!waiting->isDone) StartRoutine(WaitForIds());
}

// Nobody shall sit down at a table meanwhile, or ask twice.
Routine DataRequestCommand::WaitForIds() {
    dispatcher->Dispatch<std::shared_ptr<IProgress>>(AppEvent::LOAD_GENERIC, waiting);
    // Ends at the first of three: an answer, another session, or the end of patience. After an
    // answer the GoOn below does nothing.
    co_await Until([this] { return waiting->isDone || loginData->session != session; }, patience);
    GoOn({});
}

void DataRequestCommand::GoOn(const AdvertisingIds& ids) {
    // The first caller wins. If patience (5) runs out, the request leaves with empty ids, and ids
    // that come later are dropped here.
    if (std::exchange(waiting->isDone, true)) return;
    if (loginData->session == session) OnIds(ids);
    else Fail(); // who has logged in meanwhile has asked for nothing
}

void DataSendMailCommand::OnIds(const AdvertisingIds& ids) {
    Send(DataSendMailParameters{.email = Data<std::string>(),
                                .client = std::string(ClientCode(config->client)),
                                .attributionId = ids.attributionId,
                                .amazonAdId = ids.amazonAdId,
                                .googleAdId = ids.googleAdId,
                                .iosAdId = ids.iosAdId});
}

void DataSendMailCommand::OnComplete(const Json&) {
    dispatcher->Dispatch(LegalEvent::LOAD_DATA_ACCEPTED);
    Tell(*world, MessagePopupMode::OKAY, "lang/data/download/success");
    Release();
}

void DeleteDataPopupCommand::Execute() {
    auto& question = Tell(*world, MessagePopupMode::YES_NO, "lang/data/delete/confirm");
    question.SetRisky();
    question.onConfirm.AddOnce(this, &DeleteDataPopupCommand::RequestIds);
}

void DeleteDataPopupCommand::OnIds(const AdvertisingIds& ids) {
    Send(DeleteDataParameters{.client = std::string(ClientCode(config->client)),
                              .attributionId = ids.attributionId,
                              .amazonAdId = ids.amazonAdId,
                              .googleAdId = ids.googleAdId,
                              .iosAdId = ids.iosAdId});
}

void DeleteDataPopupCommand::OnComplete(const Json& answer) {
    // Runs only once the service has answered the request, so a failed one leaves tracking, the
    // attribution and the local data untouched.
    analytics->SetActive(false);
    Guarded("the attribution service", [&] { attribution->ForgetDevice(); });
    cookies->ClearLocal();
    const int days = ReadInt(answer, "days");
    // With days = 14 the player reads the success text with that number; with 0 he reads that the
    // request was accepted.
    auto& popup = Tell(*world, MessagePopupMode::OKAY, days ? "lang/data/delete/success" : "lang/data/delete/accepted", {days});
    popup.isClosable = false; // the device knows nobody any more
    popup.onConfirm.AddOnce(this, &DeleteDataPopupCommand::LogOut);
    Release();
}

void DeleteDataPopupCommand::LogOut() { dispatcher->Dispatch(ProfileEvent::LOGOUT); }

void OpenConsentSettingsCommand::Execute() {
    Retain();
    // The command stays alive until the options are closed. Without advertisements the callback
    // comes at once, so Release runs before this call returns; Retain must therefore come first.
    ads->ShowPrivacyOptions({this, &OpenConsentSettingsCommand::Release});
}

} // namespace pino
