/*
 * Sends modified settings to the service, one request at a time, and decides after the answer
 * whether another has to follow. All runs of the command share isOnItsWay in Settings: Execute
 * sets it, and GoOn clears it after success and failure alike.
 */
#include "settings/SettingsUpload.h"

#include <nlohmann/json.hpp>

#include "connection/preferences/CookieService.h"
#include "connection/user/LoginData.h"
#include "profile/ProfileRequests.h"
#include "profile/Settings.h"

namespace pino {

void SettingsUpdateCommand::Execute() {
    if (!settings->IsModified() || !backend) return; // none at the program's end
    if (loginData->session.empty() || loginData->session != settings->session) return;
    const std::string record = settings->Record();
    // Done before the test for a running request, so that changes made during one are kept as
    // well.
    settings->KeepUnsent();
    if (settings->isOnItsWay) return;
    // From here on IsModified means changed since the sending, which both answers rely on.
    settings->Synchronized();
    settings->isOnItsWay = true;
    if (!std::ranges::count(settings->known, record)) settings->known.push_back(record);
    sent = record, owner = settings->owner;
    Send(SettingsUpdateParameters{{record}});
}

void SettingsUpdateCommand::OnComplete(const Json&) {
    // Another player may have logged in meanwhile; then known belongs to them and must stay.
    if (settings->owner == owner) settings->known = {sent};
    if (!settings->IsModified()) cookies->SetString(CookieType::UNSENT_SETTINGS, "");
    Release();
    GoOn(settings->IsModified());
}

void SettingsUpdateCommand::OnError(int errorCode) {
    const bool hasChanged = settings->IsModified(); // else the service would hear the same again and again
    settings->NotSynchronized();
    Fail();
    GoOn(hasChanged);
    if (errorCode == -1 && !hasChanged) StartRoutine(TryLater()); // nobody has heard it
}

Routine SettingsUpdateCommand::TryLater() {
    co_await RealSeconds(30);
    Repeat();
}

void SettingsUpdateCommand::GoOn(bool hasChanged) {
    // Cleared before Repeat, or the new run would stop at this very flag.
    settings->isOnItsWay = false;
    if (hasChanged) Repeat();
}

void SettingsUpdateCommand::Repeat() { dispatcher->Dispatch(SettingsEvent::UPDATE); }

} // namespace pino
