/*
 * Runs the console's commands. Execute looks the command's type up in the table of actions and
 * calls that row's function with a Console, which gives it the context, the dispatcher and checked
 * access to the parameters. Most rows send an event or call a service, so the real work happens
 * elsewhere. A function that cannot go on throws, and Execute turns the exception into a popup
 * with the command's usage. An unknown command only writes the list of commands to the log.
 */
#include "devtools/console/ExecuteConsoleCommand.h"

#include "base/Encoding.h"
#include "base/Log.h"
#include "connection/backend/IBackend.h"
#include "connection/preferences/CookieService.h"
#include "connection/preferences/PreferenceStore.h"
#include "connection/server/IServer.h"
#include "connection/server/Pinger.h"
#include "connection/user/KavrinUser.h"
#include "core/assets/Library.h"
#include "core/config/AppConfig.h"
#include "core/links/IDeeplinkService.h"
#include "core/popups/MessagePopupView.h"
#include "devtools/console/Cheats.h"
#include "devtools/console/ConsoleCommand.h"
#include "devtools/outside/HandheldStandIn.h"
#include "events/AdEvent.h"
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
#include "integrations/analytics/IAnalyticsSdk.h"
#include "integrations/attribution/IAttributionService.h"
#include "integrations/messaging/ICustomerMessaging.h"
#include "integrations/notifications/INotificationService.h"
#include "integrations/store/IStoreReview.h"
#include "lobby/start/RatePopups.h"
#include "marketing/ads/AdService.h"
#include "marketing/measuring/AnalyticsService.h"
#include "marketing/measuring/TrackingService.h"
#include "marketing/messages/Reminders.h"
#include "people/PlayerNews.h"
#include "profile/Settings.h"
#include "protocol/TableRecords.h"
#include "runtime/draw/Canvas.h"
#include "runtime/input/Input.h"
#include "runtime/layout/CanvasScaler.h"
#include "runtime/layout/LayoutSystem.h"
#include "runtime/templates/Templates.h"
#include "wiring/BaseContext.h"

namespace pino {

namespace {

// Used for answers as well as for the errors that Execute catches.
void Show(World& world, const std::string& text) {
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, world);
    popup.SetMode(MessagePopupMode::OKAY_X);
    popup.SetHeadlineTerm("lang/generic/info");
    popup.SetMessage(text);
}

// Gives nothing for an empty text, for one that ReadDecimal does not take completely, for a number
// beyond the type's range and, with whole types, for a fraction. "2.5" is refused as int but read
// as float.
template <class T>
std::optional<T> ReadNumber(const std::string& text) {
    double number = 0;
    if (text.empty() || !ReadDecimal(text, number).empty()) return std::nullopt;
    // Checked before the cast, because converting a double that does not fit into an int is
    // undefined. NaN fails the comparison too and is refused.
    const bool fits = std::abs(number) <= double(std::numeric_limits<T>::max());
    if (!fits || (std::is_integral_v<T> && number != std::floor(number))) return std::nullopt;
    return T(number);
}

// What the commands work with. Whatever is wrong is thrown, and shown with the command's usage.
struct Console {
    // Lives only as long as the call in Execute and holds nothing but references. A callback that
    // may run later must capture what it needs from it and not the Console itself.
    BaseContext& context;
    EventDispatcher& dispatcher;
    const ConsoleCommand& command;

    template <class T>
    T& Get() const {
        // The result is dereferenced at once, so a command may only ask for types that are bound
        // in the context.
        return *context.GetInstance<T>();
    }
    template <class... Payload>
    void Tell(EnumValue event, Payload... payload) const {
        // The payload's type is deduced from the argument, so a row must pass exactly the type
        // that the event's receivers expect: c.Number() sends an int, c.Flag() a bool.
        dispatcher.Dispatch(event, std::move(payload)...);
    }
    void Open(TemplateId id) const { Library::Instantiate(id, World()); }
    void Say(const std::string& text) const { Show(World(), text); }
    pino::World& World() const { return context.GetWorld(); }

    AdService& Ads() const {
        // The commands need more than IAdService offers, hence the cast; with any other
        // implementation the developer reads the reason in the popup.
        if (auto* ads = dynamic_cast<AdService*>(&Get<IAdService>())) return *ads;
        throw std::runtime_error("this build has no advertisements");
    }
    AdService& Ads(AdId place) const {
        // Asks for the place before handing out the service, so that a missing advertisement is
        // explained and not just absent.
        if (!Ads().IsExisting(place)) throw std::runtime_error("this player sees none, as long as he has premium time");
        return Ads();
    }

    // An empty parameter counts as missing. That covers a double blank in a typed line and a cell
    // that was sent with an empty field.
    std::string Text(std::size_t index = 0) const {
        if (const std::string* text = command.Parameter(index); text && !text->empty()) return *text;
        throw std::invalid_argument("something is missing");
    }
    // For commands that have a usual value; it looks at the first parameter only.
    std::string TextOr(const char* usual) const {
        const std::string* text = command.Parameter(0);
        return text && !text->empty() ? *text : usual;
    }
    template <class T = int>
    T Number(std::size_t index = 0) const {
        // Text throws first when nothing was given, so "is no number" always comes with the word
        // that was wrong.
        const std::string text = Text(index);
        if (const auto number = ReadNumber<T>(text)) return *number;
        throw std::invalid_argument(text + " is no number");
    }
    bool Flag() const {
        // Case does not matter: "TRUE" and "1" are true. "yes" throws and does not silently count
        // as false.
        const std::string text = ToLower(Text());
        if (text == "true" || text == "1") return true;
        if (text == "false" || text == "0") return false;
        throw std::invalid_argument(text + " is neither true nor false");
    }
};

// Marks the object and everything below it, so that the next layout does not stop at parts that
// believe they are up to date.
void MarkAll(SceneObject& object) {
    object.MarkLayout();
    for (SceneObject* child : object.Children()) MarkAll(*child);
}

void ToggleFrameRate(World& world) {
    // The object's name is the only memory of whether the display is on, so the second call finds
    // it and takes it away.
    if (SceneObject* shown = world.Find("Frame_Rate")) return shown->Destroy();
    SceneObject& corner = world.CreateRoot("Frame_Rate");
    corner.AddComponent<Canvas>().SetLayer(Layer::OVERLAY);
    corner.AddComponent<CanvasScaler>();
    world.System<Templates>().Instantiate("test/frame_rate", &corner);
}

// None is the live one.
std::optional<ServerPreset> ChosenServer(const Console& console) {
    const std::string name = console.Text();
    // With a second word the first is taken as a host and not looked up: "server dev 9933" means a
    // host called dev. The port has to be a whole number.
    if (console.command.parameters.size() > 1) return ServerPreset{name, console.Number(1)};
    const auto type = EnumValue::Read<ServerType>(name);
    // Checked before the presets, because the live server is expressed by an empty optional and
    // not by an entry.
    if (type == ServerType::LIVE) return std::nullopt;
    const auto& presets = console.World().System<AppConfig>().serverPresets;
    // An unknown name and a known type without a preset both end at end() and give the same
    // message.
    const auto preset = type ? presets.find(*type) : presets.end();
    if (preset == presets.end()) throw std::invalid_argument("there is no server " + name);
    if (preset->second.host.empty()) throw std::invalid_argument("game_servers.json does not name its host");
    return preset->second;
}

// Enough to recognise it. Whoever has all of it may speak for this installation.
void TellToken(BaseContext& context, const std::string& token) {
    // At most four characters and never more than a quarter of the token: 12 characters show 3,
    // 100 show 4, and 3 show none.
    const std::size_t shown = std::min<std::size_t>(4, token.size() / 4);
    const std::string text = "Token of this installation: ..." + token.substr(token.size() - shown);
    log::Info("{}", text);
    context.GetInstance<IBackend>()->Log("Player " + context.GetInstance<KavrinUser>()->Uid() + ". " + text, BackendLogType::INFO);
    Show(context.GetWorld(), text);
}

// The function is a plain pointer, so a row's lambda cannot capture anything; whatever it needs
// comes through the Console. This also lets the table be constexpr.
struct ConsoleAction {
    ConsoleCommandType type;
    const char* usage; // what follows the name
    void (*run)(const Console&);
};

using enum ConsoleCommandType;

// Another command is a line here, and its name and number among the types.
constexpr ConsoleAction actions[] = {
    // The client
    {RESTART, "", [](const Console& c) { c.Tell(AppEvent::RESTART); }},
    {CLEARCOOKIE, "", [](const Console& c) { c.Get<CookieService>().ClearLocal(); }},
    {COOKIE, "test NUMBER",
     [](const Console& c) {
         // Text comes first and throws when there is no parameter at all. The number is read and
         // written anew, so "05" is stored as "5".
         if (c.Text() != "test" || c.command.parameters.size() != 2)
             throw std::invalid_argument("only \"test\" may be set, to one number");
         c.Get<IPreferenceStore>().Set("test", std::to_string(c.Number(1)));
     }},
    {INTERFACE, "true|false", [](const Console& c) { c.Tell(GameEvent::INTERFACE, c.Flag()); }},
    {MARKETING, "true|false",
     [](const Console& c) { c.World().System<PlayerNews>().Disguise(c.Flag() ? c.Get<KavrinUser>().Uid() : ""); }},
    {QUALITY, "0 to 2", [](const Console& c) { c.Get<Settings>().SetQuality(QualitySetting(std::clamp(c.Number(), 0, 2))); }},
    {FULLSCREEN, "toggle|true|false",
     [](const Console& c) {
         auto& screen = c.World().System<Screen>();
         // "toggle" is compared before Flag is asked, which would throw on it. The event follows
         // the change, so its receivers already find the new state.
         screen.SetFullScreen(c.Text() == "toggle" ? !screen.IsFullScreen() : c.Flag());
         c.Tell(AppEvent::FULL_SCREEN);
     }},
    {PADDING, "LEFT RIGHT TOP BOTTOM",
     [](const Console& c) {
         const auto side = [&](std::size_t index) { return c.Number<float>(index); };
         // Typed as left, right, top, bottom, but Border declares left, bottom, right, top, and
         // designated initialisers must keep that order. "padding 10 20 30 40" gives left 10,
         // right 20, top 30 and bottom 40.
         SetPaddings(c.World(), {.left = side(0), .bottom = side(3), .right = side(1), .top = side(2)});
     }},
    {HOLD, "1 upright, 3 or 4 lying, 5 flat; LOCKED",
     [](const Console& c) {
         const int way = c.Number();
         // Checked before the cast below, so that no number outside the enumeration becomes a
         // DeviceOrientation.
         if (way < 0 || way > int(DeviceOrientation::FACE_DOWN)) throw std::invalid_argument("nobody holds it so");
         // Added at the first use only; later calls find the component on the root and leave it.
         if (SceneObject& root = *c.context.Root(); !root.Get<OrientationChanger>()) root.AddComponent<OrientationChanger>();
         c.World().Settle(); // a new one sees how it was held before
         // Parameter gives null when no second word follows, which is allowed here; only the first
         // one is required.
         c.Get<HandheldStandIn>().Hold(DeviceOrientation(way), c.command.Parameter(1));
     }},
    {SCROLLSPEED, "PERCENT", [](const Console& c) { c.World().System<Input>().wheelSpeed = c.Number<float>() / 100; }},
    {LAYOUT, "",
     [](const Console& c) {
         // Everything is marked before LayOutNow, so that the whole tree is laid out again and not
         // just what had changed.
         for (const auto& root : c.World().Roots()) MarkAll(*root);
         c.World().System<LayoutSystem>().LayOutNow();
     }},
    {RESOLUTION, "[WIDTH HEIGHT]",
     [](const Console& c) {
         auto& screen = c.World().System<Screen>();
         if (screen.resolutions.empty()) throw std::runtime_error("there is no display");
         for (const std::string& each : screen.resolutions) log::Info("{}", each);
         // Without numbers the command lists what there is and ends; with them it goes on to
         // choose.
         if (c.command.parameters.empty())
             return ShowLongText(c.World(), "Resolutions", fmt::format("{}", fmt::join(screen.resolutions, "\n")));
         // The blank at the end makes the height match completely: "800x60 " does not fit an entry
         // that starts with "800x600 ". Number() also refuses fractions here, before the floats
         // are sent below.
         const std::string size = fmt::format("{}x{} ", c.Number(0), c.Number(1));
         if (std::ranges::none_of(screen.resolutions, [&](const std::string& each) { return each.starts_with(size); }))
             throw std::runtime_error("the display does not offer it");
         // Only a wish is sent; whoever listens to the signal changes the window.
         screen.onResolutionWanted.Dispatch({c.Number<float>(0), c.Number<float>(1)});
     }},
    {FPS, "", [](const Console& c) { ToggleFrameRate(c.World()); }},
    {TERMS, "1|0", [](const Console& c) { c.Tell(SettingsEvent::CHANGE_ACCEPT_TERMS, c.Text() == "1"); }},

    // Connection and login
    {KILL, "", [](const Console& c) { c.Get<IServer>().KillConnection(); }},
    {ERROR, "", [](const Console& c) { c.Tell(SocketEvent::CONNECTION_LOST, SocketEventData{.reason = "kick"}); }}, // he does not come back by himself
    {TIME_OUT, "", [](const Console& c) { c.Tell(ServerEvent::TIME_OUT); }},
    {DELAY_PING, "SECONDS", [](const Console& c) { c.Get<Pinger>().answerDelay = c.Number(); }},
    {SERVER, "live|mirror|dev|local|fail|HOST PORT",
     [](const Console& c) {
         // ChosenServer may throw, and then neither the setting nor the restart happens. The
         // server is set first so that the new start finds it.
         c.World().System<AppConfig>().gameServer = ChosenServer(c);
         c.Tell(AppEvent::RESTART);
     }},
    {THREADSAVE, "true",
     [](const Console& c) {
         // "true" is accepted and changes nothing, as it describes what is so anyway; "false" is
         // answered with the reason.
         if (!c.Flag()) throw std::invalid_argument("messages always wait for the game's own thread: elsewhere they would damage it");
     }},
    {WELCOMEDATA, "", [](const Console& c) { c.Tell(LoginEvent::RELOAD_WELCOME_DATA); }},

    // Screens and popups
    {STATS, "UID",
     [](const Console& c) {
         // Only the uid is filled in; the other fields keep their defaults.
         const auto player = std::make_shared<PlayerInfo>();
         player->uid = c.Text();
         c.Tell(StatisticEvent::STATISTICS, player);
     }},
    {TABLE, "NUMBER", [](const Console& c) { c.Tell(StatisticEvent::TABLE_STATISTIC_REQUESTED, c.Number()); }},
    {GAME, "", [](const Console& c) { c.Tell(GameEvent::START, ServerCommandTypes::JOIN_TRAINING); }},
    {TUTORIAL, "", [](const Console& c) { c.Tell(AppEvent::LOAD_SCENE, Scenes::TUTORIAL_SCENE); }},
    {SALE, "", [](const Console& c) { c.Tell(ShopEvent::JUMP_TO_CATEGORY, ProductCategory::DECK); }},
    {REPORT, "",
     [](const Console& c) {
         // The popup is asked for before the test report is sent.
         c.Tell(LobbyButtonEvent::USER_REPORTING_POPUP);
         c.Tell(AppEvent::USER_REPORT, ReportData{"Test-Category", "Test-Summary", "Test-Description"});
     }},
    {AVATARS, "", [](const Console& c) { c.Open(TemplateId::POPUP_AVATAR_ATLAS); }},
    {CHEATS_DB, "", [](const Console& c) { c.Open(TemplateId::POPUP_CHEATS_DB); }},
    {CHEATS_GAME, "", [](const Console& c) { c.Open(TemplateId::POPUP_CHEATS_GAME); }},
    {CHEATS_INFOS, "", [](const Console& c) { c.Open(TemplateId::POPUP_CHEATS_INFO); }},
    {CHEATS_POPUPS, "", [](const Console& c) { c.Open(TemplateId::POPUP_CHEATS_POPUPS); }},

    // Rating
    {RATEFLOW, "", [](const Console& c) { c.Tell(LobbyEvent::RATE_POPUP); }},
    {RATEUS, "", [](const Console& c) { c.Tell(AppEvent::IOS_REVIEW, RateLink(c.World())); }},
    {GPREVIEW, "",
     [](const Console& c) {
         // The No... classes stand in where a build lacks the real service. Recognising one here
         // gives the developer a message where otherwise nothing would be seen.
         if (dynamic_cast<NoStoreReview*>(&c.Get<IStoreReview>())) throw std::runtime_error("this build has no such store");
         c.Tell(AppEvent::GOOGLE_PLAY_REVIEW);
     }},

    // Advertisements; --outside practises them
    {INTERSTITIAL, "", [](const Console& c) { c.Ads(AdId::INTERSTITIAL).ShowInterstitial(); }},
    {REWARDAD, "",
     [](const Console& c) {
         // Only a finite wait can be told in seconds, rounded up so that 0.2 reads as 1 and not as
         // 0. An infinite one goes on to ShowRewardedAd.
         const double wait = c.Ads().Cooldown(AdId::DAILY_VIDEO);
         if (wait > 0 && std::isfinite(wait)) throw std::runtime_error(fmt::format("the next one comes in {:.0f} seconds", std::ceil(wait)));
         c.Ads().ShowRewardedAd(AdId::DAILY_VIDEO, {&c.context, [] {}});
     }},
    {REWARDED_SLOT, "", [](const Console& c) { c.Tell(AdEvent::PAID, AdPaidEventData{AdType::SLOTMACHINE, {3, "EUR"}}); }},
    {BANNER, "", [](const Console& c) { c.Ads(AdId::SELECT_TABLE).ShowBanner({}); }},
    {BANNERPOS, "X Y",
     [](const Console& c) {
         // The same place as BANNER uses, but with a corner given; both coordinates are required
         // and may be fractions.
         c.Ads(AdId::SELECT_TABLE).ShowBanner({.corner = Vec2{c.Number<float>(0), c.Number<float>(1)}});
     }},
    {BANNERHIDE, "", [](const Console& c) { c.Ads().HideBanner(); }},
    {ADVOLUME, "0 to 1", [](const Console& c) { c.Ads().SetVolume(std::clamp(c.Number<float>(), 0.0f, 1.0f)); }},
    {ADS_ERROR, "CODE", [](const Console& c) { c.Ads().simulatedError = ReadNumber<int>(c.TextOr("")).value_or(0); }},
    {RESET_CONSENT, "", [](const Console& c) { c.Ads().ForgetConsent(); }},
    {CONSENT_FORM, "", [](const Console& c) { c.Ads().ShowConsentForm({&c.context, [] {}}); }},
    {PRIVACY_FORM, "", [](const Console& c) { c.Ads().ShowPrivacyOptions({&c.context, [] {}}); }},
    {CONSENT_UPDATE, "", [](const Console& c) { c.Ads().UpdateConsent(); }},
    {CONSENT_PREF, "",
     [](const Console& c) {
         c.Say("Personal advertisements: " + EnumValue(c.Ads().GetPersonalizedAdsState()).Member());
     }},

    // Statistics, links and messages
    {ABTEST, "log|NAME",
     [](const Console& c) {
         const auto& analytics = c.Get<AnalyticsService>();
         // Any word other than "log" is taken as a name and answered with its state. "log" goes on
         // to list all remote values, in the log and in a popup.
         if (c.Text() != "log") return c.Say(c.Text() + (analytics.IsSwitchedOn(c.Text()) ? ": true" : ": false"));
         std::string text;
         for (const auto& [name, value] : analytics.RemoteValues()) text += name + (value ? ": true\n" : ": false\n");
         log::Info("{}", text);
         c.Say(text.empty() ? "Nothing is set from afar." : text);
     }},
    {AUTHTOKEN, "",
     [](const Console& c) {
         if (dynamic_cast<NoAnalyticsSdk*>(&c.Get<IAnalyticsSdk>())) throw std::runtime_error("this build counts nothing");
         // Captures the context and not c: the token may arrive after Execute has returned, when
         // the Console no longer exists.
         const auto tell = [&context = c.context](const std::string& token) { TellToken(context, token); };
         // The answer is led through the world's queue to the main thread, because TellToken opens
         // a popup.
         c.Get<IAnalyticsSdk>().RequestInstallationToken(
             OnceOnMainThread<const std::string&>(c.World().Queue(), c.Get<AnalyticsService>(), tell));
     }},
    {ABTESTMODE, "", [](const Console& c) { c.Get<AnalyticsService>().isTryingAll = true; }},
    {REMINDERS, "",
     [](const Console& c) {
         auto& notifications = c.Get<INotificationService>();
         // Asked before scheduling, so that a system without notifications says so and the
         // developer does not wait for nothing.
         if (dynamic_cast<NoNotifications*>(&notifications)) throw std::runtime_error("this system shows no reminders");
         ScheduleReminders(notifications, c.World(), 1);
     }},
    {ADJUSTTEST, "",
     [](const Console& c) {
         // Both conditions are checked first, as each has a different cause: the build lacks the
         // service, or the player's settings forbid it.
         if (dynamic_cast<NoAttribution*>(&c.Get<IAttributionService>())) throw std::runtime_error("this build has no attribution");
         if (!c.Get<AnalyticsService>().IsActive()) throw std::runtime_error("the privacy settings do not allow it");
         c.Get<TrackingService>().TrackRegistration("mail");
     }},
    {DEEPLINK, "LINK",
     [](const Console& c) { c.Get<IDeeplinkService>().DispatchDeeplink(c.TextOr("nomatter://?action=goto&scene=shop")); }},
    {DEEPLINKBUY, "ITEM",
     [](const Console& c) {
         // Without a word it asks for chips100. The item is put into the link as typed, without
         // any escaping.
         c.Get<IDeeplinkService>().DispatchDeeplink("nomatter://?action=buy&product=" + c.TextOr("chips100"));
     }},
    {BRAZE_TRIGGER, "EVENT", [](const Console& c) { c.Get<ICustomerMessaging>().LogCustomEvent(c.Text()); }},

    // Requests that the service takes from administrators only
    {ADMIN, "WORDS",
     [](const Console& c) {
         // The parameters go to the server one by one and in their order, none of them checked;
         // without words an empty array is sent.
         TypedArray words;
         for (const std::string& word : c.command.parameters) words.Add(Utf(word));
         c.Get<IServer>().Send(ServerCommandTypes::ADMIN_COMMAND, std::move(words));
     }},
    {CUSTOMGAME, "",
     [](const Console& c) {
         // Takes no parameters: the game's values are fixed here and have to be edited to try
         // others. The fields must stay in the order in which CheatGameRequest declares them.
         c.Get<IServer>().Send(ServerCommandTypes::CREATE_CUSTOM_GAME,
                               WriteRecord(CheatGameRequest{.chips = 3,
                                                            .numberOfRounds = 3,
                                                            .maxUsers = 4,
                                                            .requiredSkill = 1,
                                                            .requiredTrust = 1,
                                                            .requiredCustomRules = {1, 3},
                                                            .privacy = 11,
                                                            .discardPileCards = "discardPileCards example",
                                                            .specialPileCards = "specialPileCards example"}));
     }},
    {SLOTMACHINE_SET_RESULT, "LETTERS",
     [](const Console& c) {
         // The letters are those that the console's slot machine foldout explains. They are sent
         // as one text, and an empty field is refused by Text.
         c.Get<IServer>().Send(ServerCommandTypes::MINISLOTS_C_SET_RESULT, WriteRecord(SingleStringDTO{c.Text()}));
     }},
};

// Builds the line a developer would type: the type's name in small letters and its usage, as in
// "quality 0 to 2". Both the list in the log and the error popup use it.
std::string Describe(const ConsoleAction& action) {
    return ToLower(EnumValue(action.type).Member()) + " " + action.usage;
}

} // namespace

// Takes the scale from the first root that contains a CanvasScaler and then returns, so the insets
// are set once. Without such a root nothing happens.
void SetPaddings(World& world, const Border& units) {
    for (const auto& root : world.Roots())
        if (const auto* canvas = root->GetInChildren<CanvasScaler>()) {
            // Screen wants pixels while the caller gives canvas units: with a factor of 2 a left
            // padding of 10 becomes 20. The four values keep Border's order of left, bottom,
            // right, top.
            const float pixels = canvas->Factor();
            return world.System<Screen>().SetSafeInsets(
                {units.left * pixels, units.bottom * pixels, units.right * pixels, units.top * pixels});
        }
}

void ExecuteConsoleCommand::Execute() {
    const auto& command = Data<ConsoleCommand>();
    // Searches by type and takes the first match, so a second row for the same type would never
    // run.
    const auto* action = std::ranges::find(actions, command.type, &ConsoleAction::type);
    // Reached by NONE, which stands for a word that could not be read, and by any type that has no
    // row in the table.
    if (action == std::end(actions)) { // a slip of the fingers disturbs nobody
        std::string text = "This does nothing. There are:";
        for (const ConsoleAction& known : actions) text += "\n" + Describe(known);
        return log::Info("{}", text);
    }
    try {
        // What a row did before it threw is not undone, so rows read their parameters before they
        // change something. For "quality x" the popup shows "quality 0 to 2" and below it "x is no
        // number".
        action->run(Console{Context(), *dispatcher, command});
    } catch (const std::exception& error) {
        Show(*world, Describe(*action) + "\n" + error.what());
    }
}

} // namespace pino
