/*
 * Carries out links from outside: each link command reads the arguments of its link and hands the
 * wish on, as an event or to a service. ReadShelf recognises links into the shop for the scene
 * command and for DeeplinkService, which lets them through even in the tutorial.
 * StartDeeplinkServiceCommand opens the gate: it waits until the lobby's greetings are gone, then
 * calls Init, and the links that have waited are followed.
 */
#include "marketing/links/LinkCommands.h"

#include "base/Encoding.h"
#include "connection/user/WelcomeData.h"
#include "core/assets/AssetIds.h"
#include "core/links/IDeeplinkService.h"
#include "core/links/WebService.h"
#include "core/popups/NewsService.h"
#include "core/popups/PopupModel.h"
#include "events/AppEvent.h"
#include "events/ClanEvent.h"
#include "events/CompetitionEvent.h"
#include "events/DeeplinkEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/ProductCategory.h"
#include "events/ScreenEvent.h"
#include "events/ShopEvent.h"
#include "integrations/ads/IAdService.h"
#include "integrations/messaging/ICustomerMessaging.h"
#include "wiring/BaseContext.h"

namespace pino {

// Three arguments must fit: action GOTO, scene SHOP and a readable category. A shop link without
// such a category gives nullopt, so it goes to the shop as an ordinary screen.
std::optional<ProductCategory> ReadShelf(const Deeplink& link) {
    const bool isShop = EnumValue::Read<DeeplinkEvent>(link.Argument("action")) == DeeplinkEvent::GOTO &&
                        EnumValue::Read<AppScreen>(link.Argument("scene")) == AppScreen::SHOP;
    return isShop ? EnumValue::Read<ProductCategory>(link.Argument("category")) : std::nullopt;
}

void GotoSceneDeeplinkCommand::Execute() {
    if (!Needs("scene")) return;
    const std::string& scene = Link().Argument("scene");
    const auto screen = EnumValue::Read<AppScreen>(scene);
    if (!screen) {
        // These names are no AppScreen, so they are looked up here and become events of their own.
        // An unknown name ends here without effect.
        constexpr std::pair<std::string_view, EnumValue> pages[]{{"profile", LobbyButtonEvent::PROFILE}, {"league", CompetitionEvent::LEAGUE},
                                                                 {"clans", CompetitionEvent::CLANS}, {"inbox", ClanEvent::INBOX}};
        for (const auto& [name, page] : pages)
            if (scene == name) dispatcher->Dispatch(page);
        return;
    }
    // These special cases stand before the general request below, which would otherwise ask for
    // the bare screen and lose the shelf.
    if (screen == AppScreen::TOURNAMENT) return dispatcher->Dispatch(CompetitionEvent::TOURNAMENTS);
    if (screen == AppScreen::TUTORIAL) return dispatcher->Dispatch(AppEvent::LOAD_SCENE, Scenes::TUTORIAL_SCENE);
    if (const auto shelf = ReadShelf(Link())) return dispatcher->Dispatch(ShopEvent::JUMP_TO_CATEGORY, *shelf);
    // The table and the login are no places that one is sent to from outside.
    if (IsLobbyScreen(*screen)) dispatcher->Dispatch(ScreenEvent::SCREEN_REQUEST, *screen);
}

void OpenUrlDeeplinkCommand::Execute() {
    if (Needs("url")) web->OpenUrl(UnescapeUrl(Link().Argument("url")));
}

void TriggerEventDeeplinkCommand::Execute() {
    if (Needs("id")) messaging->LogCustomEvent("Deeplink_Triggered", {{"campaignid", Link().Argument("id")}});
}

void ConsentDeeplinkCommand::Execute() {
    if (ToLower(Link().Argument("force")) == "true") ads->ShowPrivacyOptions({this, [] {}});
    else ads->ShowConsentForm({this, [] {}});
}

void StartDeeplinkServiceCommand::Execute() { StartRoutine(Start()); }

// True while something still greets the player: a daily reward, news or a dialog. Start waits
// until all three are gone.
bool StartDeeplinkServiceCommand::IsGreeted() const {
    return welcome->dailyReward.loginRewardLevel > 0 || news->HasMore() || popups->HasDialog();
}

Routine StartDeeplinkServiceCommand::Start() {
    // The wait also ends when the context is destroyed, so that must be checked again before the
    // service is called.
    co_await Seconds(0, [this] { return Context().IsDestroyed() || !IsGreeted(); });
    if (!Context().IsDestroyed()) links->Init();
}

} // namespace pino
