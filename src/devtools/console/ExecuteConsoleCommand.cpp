#include "devtools/console/ExecuteConsoleCommand.h"

#include "connection/preferences/CookieService.h"
#include "connection/preferences/PreferenceStore.h"
#include "connection/server/IServer.h"
#include "connection/server/Pinger.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/links/IDeeplinkService.h"
#include "core/links/Links.h"
#include "core/popups/MessagePopupView.h"
#include "devtools/console/ConsoleCommand.h"
#include "events/AppEvent.h"
#include "events/LobbyButtonEvent.h"
#include "events/LobbyEvent.h"
#include "events/LoginEvent.h"
#include "events/ProductCategory.h"
#include "events/ServerEvent.h"
#include "events/SettingsEvent.h"
#include "events/ShopEvent.h"
#include "events/StatisticEvent.h"
#include "events/TableEvents.h"
#include "integrations/ads/IAdService.h"
#include "integrations/messaging/ICustomerMessaging.h"
#include "people/PlayerInfo.h"
#include "profile/Settings.h"
#include "protocol/TableRecords.h"
#include "wiring/BaseContext.h"

namespace pino {

namespace {

// What the commands work with.
struct Console {
    BaseContext& context;
    EventDispatcher& dispatcher;
    const ConsoleCommand& command;

    template <class T>
    T& Get() const {
        return *context.GetInstance<T>();
    }
    template <class... Payload>
    void Tell(EnumValue event, Payload... payload) const {
        dispatcher.Dispatch(event, std::move(payload)...);
    }
    void Open(TemplateId id) const { Library::Instantiate(id, context.GetWorld()); }

    IAdService& Ads() const {
        auto& ads = Get<IAdService>();
        if (!ads.IsOffered()) throw std::runtime_error("this build has no advertisements");
        return ads;
    }

    std::string Text(std::size_t index = 0) const {
        if (const std::string* text = command.Parameter(index); text && !text->empty()) return *text;
        throw std::invalid_argument("it needs " + std::to_string(index + 1) + " more words");
    }
    int Number(std::size_t index = 0) const {
        const std::string text = Text(index);
        int number = 0;
        if (std::from_chars(text.data(), text.data() + text.size(), number).ptr != text.data() + text.size())
            throw std::invalid_argument(text + " is no number");
        return number;
    }
    bool Flag() const {
        const std::string text = Text();
        if (text == "true" || text == "1") return true;
        if (text == "false" || text == "0") return false;
        throw std::invalid_argument(text + " is neither true nor false");
    }
};

using enum ConsoleCommandType;

const std::map<ConsoleCommandType, void (*)(const Console&)> commands{
    // The client
    {RESTART, [](const Console& c) { c.Tell(AppEvent::RESTART); }},
    {CLEARCOOKIE, [](const Console& c) { c.Get<CookieService>().ClearLocal(); }},
    {COOKIE,
     [](const Console& c) {
         if (c.Text() != "test") throw std::invalid_argument("only \"test\" may be set");
         c.Get<IPreferenceStore>().Set("test", std::to_string(c.Number(1)));
     }},
    {INTERFACE, [](const Console& c) { c.Tell(GameEvent::INTERFACE, c.Flag()); }},
    {MARKETING, [](const Console& c) { c.Get<AppConfig>().marketingMode = c.Flag(); }},
    {QUALITY, [](const Console& c) { c.Get<Settings>().SetQuality(QualitySetting(std::clamp(c.Number(), 0, 2))); }},
    {FULLSCREEN,
     [](const Console& c) {
         auto& screen = c.context.GetWorld().System<Screen>();
         screen.SetFullScreen(c.Text() == "toggle" ? !screen.IsFullScreen() : c.Flag());
         c.Tell(AppEvent::FULL_SCREEN);
     }},
    {PADDING, // left, right, top, bottom
     [](const Console& c) {
         const Border insets{float(c.Number(0)), float(c.Number(3)), float(c.Number(1)), float(c.Number(2))};
         c.context.GetWorld().System<Screen>().SetSafeInsets(insets);
     }},
    {TERMS, [](const Console& c) { c.Tell(SettingsEvent::CHANGE_ACCEPT_TERMS, c.Text() == "1"); }},

    // Connection and login
    {KILL, [](const Console& c) { c.Get<IServer>().KillConnection(); }},
    {ERROR, // more often than the client comes back by itself
     [](const Console& c) {
         c.Get<IServer>().reconnects = 4;
         c.Tell(SocketEvent::CONNECTION_LOST, SocketEventData{.reason = "test"});
     }},
    {TIME_OUT, [](const Console& c) { c.Tell(ServerEvent::TIME_OUT); }},
    {DELAY_PING, [](const Console& c) { c.Get<Pinger>().answerDelay = c.Number(); }},
    {WELCOMEDATA, [](const Console& c) { c.Tell(LoginEvent::RELOAD_WELCOME_DATA); }},

    // Screens and popups
    {STATS,
     [](const Console& c) {
         const auto player = std::make_shared<PlayerInfo>();
         player->uid = c.Text();
         c.Tell(StatisticEvent::STATISTICS, player);
     }},
    {TABLE, [](const Console& c) { c.Tell(StatisticEvent::TABLE_STATISTIC_REQUESTED, c.Number()); }},
    {GAME, [](const Console& c) { c.Tell(GameEvent::START, ServerCommandTypes::JOIN_TRAINING); }},
    {TUTORIAL, [](const Console& c) { c.Tell(AppEvent::LOAD_SCENE, Scenes::TUTORIAL_SCENE); }},
    {SALE, [](const Console& c) { c.Tell(ShopEvent::JUMP_TO_CATEGORY, ProductCategory::DECK); }},
    {RATEFLOW, [](const Console& c) { c.Tell(LobbyEvent::RATE_POPUP); }},
    {GPREVIEW, [](const Console& c) { c.Tell(AppEvent::GOOGLE_PLAY_REVIEW); }},
    {CHEATS_DB, [](const Console& c) { c.Open(TemplateId::POPUP_CHEATS_DB); }},
    {CHEATS_INFOS, [](const Console& c) { c.Open(TemplateId::POPUP_CHEATS_INFO); }},
    {CHEATS_POPUPS, [](const Console& c) { c.Open(TemplateId::POPUP_CHEATS_POPUPS); }},

    {AVATARS, [](const Console& c) { c.Open(TemplateId::POPUP_AVATAR_ATLAS); }},
    {REPORT, [](const Console& c) { c.Tell(LobbyButtonEvent::USER_REPORTING_POPUP); }},

    // Advertisements
    {INTERSTITIAL, [](const Console& c) { c.Ads().ShowInterstitial(); }},
    {REWARDAD, [](const Console& c) { c.Ads().ShowRewardedAd(AdId::DAILY_VIDEO, {&c.context, [] {}}); }},
    {BANNER, [](const Console& c) { c.Ads().ShowBanner(false); }},
    {BANNERHIDE, [](const Console& c) { c.Ads().HideBanner(); }},
    {CONSENT_FORM, [](const Console& c) { c.Ads().ShowConsentForm({&c.context, [] {}}); }},
    {PRIVACY_FORM, [](const Console& c) { c.Ads().ShowPrivacyOptions({&c.context, [] {}}); }},

    // Links and messages
    {DEEPLINK,
     [](const Console& c) {
         const std::string* link = c.command.Parameter(0);
         c.Get<IDeeplinkService>().DispatchDeeplink(link ? *link : "nomatter://?action=goto&scene=shop");
     }},
    {DEEPLINKBUY,
     [](const Console& c) {
         const std::string* item = c.command.Parameter(0);
         c.Get<IDeeplinkService>().DispatchDeeplink("nomatter://?action=buy&product=" + (item ? *item : "chips100"));
     }},
    {BRAZE_TRIGGER, [](const Console& c) { c.Get<ICustomerMessaging>().LogCustomEvent(c.Text()); }},

    // Requests that the service takes from administrators only
    {ADMIN,
     [](const Console& c) {
         TypedArray words;
         for (const std::string& word : c.command.parameters) words.Add(Utf(word));
         c.Get<IServer>().Send(ServerCommandTypes::ADMIN_COMMAND, std::move(words));
     }},
    {CUSTOMGAME,
     [](const Console& c) {
         c.Get<IServer>().Send(ServerCommandTypes::CREATE_CUSTOM_GAME,
                               WriteRecord(CheatGameRequest{.chips = 3,
                                                            .numberOfRounds = 3,
                                                            .maxUsers = 4,
                                                            .requiredSkill = 1,
                                                            .requiredTrust = 1,
                                                            .requiredCustomRules = {1, 3},
                                                            .privacy = 11}));
     }},
    {SLOTMACHINE_SET_RESULT,
     [](const Console& c) {
         c.Get<IServer>().Send(ServerCommandTypes::MINISLOTS_C_SET_RESULT, WriteRecord(SingleStringDTO{c.Text()}));
     }},
};

} // namespace

void ExecuteConsoleCommand::Execute() {
    const auto& command = Data<ConsoleCommand>();
    const auto found = commands.find(command.type);
    if (found == commands.end()) {
        std::string names;
        for (const auto& [type, action] : commands) names += EnumValue(type).Member() + "  ";
        return Refuse("There is no such command. These are:\n" + names);
    }
    try {
        found->second(Console{Context(), *dispatcher, command});
    } catch (const std::exception& error) {
        Refuse(EnumValue(command.type).Member() + ": " + error.what());
    }
}

void ExecuteConsoleCommand::Refuse(const std::string& reason) {
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, *world);
    popup.SetMode(MessagePopupMode::OKAY_X);
    popup.SetIcon(IconType::NEGATIVE);
    popup.SetHeadlineTerm("lang/generic/attention");
    popup.SetMessage(reason);
}

} // namespace pino
