#include "app/start/VersionCheckCommand.h"

#include <fmt/format.h>

#include "core/config/AppConfig.h"
#include "core/config/AppVersions.h"
#include "core/config/ClientSetup.h"
#include "core/popups/IProgress.h"
#include "core/popups/MessagePopupView.h"
#include "events/AppEvent.h"
#include "events/ServerEvent.h"
#include "net/Http.h"

namespace pino {

// Mostly the login follows soon, which shows how far it is: something else before it would only flash up.
void VersionCheckCommand::Execute() {
    Retain();
    checking = StartRoutine(Check(1));
}

void VersionCheckCommand::Retry() {
    world->Routines().Stop(checking);
    checking = StartRoutine(Check(0));
}

std::string VersionCheckCommand::Address() const {
    return fmt::format("{}entry_points/version.php?gameId={}&details=1&client={}&clientVersion={}", setup->webAddress,
                       int(AppConfig::gameId), ClientCode(config->client), AppConfig::gameVersion);
}

// Whoever is on the way back to his table has no time to lose: while the popup offers to try again, this does so by itself.
Routine VersionCheckCommand::Check(double quiet) {
    Ref<MessagePopupView> trouble;
    for (;; co_await Seconds(pause)) {
        const auto transfer = web->Send({.url = Address()});
        const auto isDone = [&] { return transfer->IsDone(); };
        co_await Until(isDone, quiet);
        const auto progress = std::make_shared<AnswerProgress>();
        if (!trouble && !isDone()) dispatcher->Dispatch<std::shared_ptr<IProgress>>(AppEvent::LOAD_GENERIC, progress);
        if (!trouble && quiet == 0) co_await Seconds(glance); // without a network it fails at once: the popup would only blink
        co_await Until(isDone, timeout - quiet);
        if (!transfer->IsDone()) transfer->Abort();
        progress->Stop();

        const HttpResponse& answer = transfer->Response();
        if (answer.IsOk() && versions->Read(answer.body, config->client)) break;
        if (!trouble) trouble = &TellFailure(answer.error);
    }
    if (trouble) trouble->Object().Destroy();
    if (versions->isMaintenance) {
        TellMaintenance();
    } else if (!setup->isPage && Version::OfThisProgram() < versions->required) {
        TellUpdate();
    } else {
        dispatcher->Dispatch(ServerEvent::VERSION_CHECKED);
        Release();
    }
}

MessagePopupView& VersionCheckCommand::TellFailure(const std::string& reason) {
    const bool isOpenToAll = reason == http_errors::NOT_ENCRYPTED;
    auto& popup = Show(IconType::NEGATIVE, "lang/generic/attention",
                       isOpenToAll ? "lang/errors/not_encrypted" : "lang/login/login_popup/unreachable");
    popup.SetButtonTerm("lang/generic/try_again");
    popup.onConfirm.AddOnce(this, &VersionCheckCommand::Retry);
    return popup;
}

void VersionCheckCommand::TellMaintenance() {
    auto& popup = Show(IconType::POSITIVE, "lang/login/maintenance/headline", "lang/login/maintenance/description");
    popup.SetButtonTerm("lang/login/maintenance/back");
    popup.onConfirm.AddOnce(this, &VersionCheckCommand::Retry);
}

void VersionCheckCommand::TellUpdate() {
    auto& popup = Show(IconType::NEGATIVE, "lang/generic/attention", "lang/message/misc/update_available");
    popup.SetLink(versions->download);
    // The store is open now; whoever comes back without the new version still cannot play.
    popup.onConfirm.AddOnce(this, &VersionCheckCommand::TellUpdate);
}

MessagePopupView& VersionCheckCommand::Show(IconType icon, const std::string& headline, const std::string& message) {
    auto& popup = ShowMessagePopup(*world, MessagePopupMode::OKAY, icon, headline, message);
    popup.isClosable = false;
    return popup;
}

} // namespace pino
