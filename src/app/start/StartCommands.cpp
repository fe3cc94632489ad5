/*
 * Carries out the steps of the start, mostly by handing each to a service. Steps that must wait
 * call Retain, and Release once their answer is there; the others are done when Execute returns.
 * The language is an exception in that its order matters within one step.
 */
#include "app/start/StartCommands.h"

#include "app/start/ExceptionService.h"
#include "app/start/LanguageMemory.h"
#include "connection/preferences/CookieService.h"
#include "connection/preferences/PreferenceStore.h"
#include "core/assets/Library.h"
#include "core/config/ClientSetup.h"
#include "core/popups/ErrorPopup.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/NewsService.h"
#include "core/screens/ScreenModel.h"
#include "events/AppEvent.h"
#include "integrations/analytics/IAnalyticsService.h"
#include "runtime/text/Localisation.h"
#include "wiring/BaseContext.h"
#include "wiring/ContextModel.h"

namespace pino {

void InitCameraCommand::Execute() {
    Library::Instantiate(TemplateId::CAMERA_SYSTEM, *Context().Root());
}

void GetCookiesCommand::Execute() {
    Retain();
    // Listens before loading, so an answer that comes during the call is heard too.
    cookies->onGetAll.AddOnce(this, &GetCookiesCommand::Release);
    cookies->LoadGlobal();
}

void InitApplicationCommand::Execute() {
    screens->SetScreen(AppScreen::LOGIN);
    analytics->TrackOnce(AnalyticsEventType::LIFETIME_START_APP);
}

void LoadScenesCommand::Execute() {
    for (const Scenes scene : {Scenes::GAME_SCENE, Scenes::LOGIN_SCENE, Scenes::SERVER_SCENE})
        dispatcher->Dispatch(AppEvent::LOAD_SCENE, scene);
}

void WaitForContextCreationCommand::Execute() {
    Retain();
    contexts->onChange.AddListener(this, &WaitForContextCreationCommand::Check);
    // Both contexts may be loaded already, and then no further change would come to end the wait.
    Check();
}

void WaitForContextCreationCommand::Check() {
    if (!contexts->IsLoaded(ContextType::SERVER) || !contexts->IsLoaded(ContextType::GAME)) return;
    // Stops listening first, so that later changes cannot release the command a second time.
    contexts->onChange.RemoveListener(this, &WaitForContextCreationCommand::Check);
    Release();
}

void TellAccountTroubleCommand::Execute() {
    // At most one message is shown, the first that applies. The store is watched only if it is not
    // failing yet.
    if (setup->isTemporary) ShowError(*world, "lang/message/misc/temporary_accounts");
    else if (setup->hasLostAccounts) ShowError(*world, "lang/message/misc/lost_accounts");
    else if (preferences->isFailing) ShowError(*world, "lang/message/misc/nothing_stored");
    else StartRoutine(AwaitFullDisk());
}

// It may fill up while he plays: he can still make room before he quits.
Routine TellAccountTroubleCommand::AwaitFullDisk() {
    co_await Seconds(0, [this] { return preferences->isFailing && news->IsInLobby(); }); // a login forgets what waits
    // Captures the world and not this, so the function does not need the command when it is called
    // later.
    news->Tell([&world = *world] { return &ShowError(world, "lang/message/misc/nothing_stored").Object(); });
}

void InitExceptionTrackingCommand::Execute() {
    exceptions->Start();
}

// --- Language

void InitLocalizationCommand::Execute() {
    // Follow comes last: it stores each change from then on, and this first setting is no choice
    // of the player.
    localisation->SetLanguage(memory->Choose());
    localisation->SetValue("APP_NAME", Term{"game/title"});
    memory->Follow();
}

} // namespace pino
