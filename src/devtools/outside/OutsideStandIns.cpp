/*
 * Plays several outside services with one object, whose mood decides whether calls succeed, fail,
 * come late or go unanswered. Bind has to come first, since it registers the object under its
 * interfaces and fetches the world, which popups, timed answers and the banner need. A typical
 * call is written to heard by Hear, which throws in the BROKEN mood; its result then goes through
 * Answer, which runs the callback twice on another thread after a wait. Questions to the player go
 * through AskPlayer and end in Answer too, while consent and isAgreed carry the outcome to later
 * calls.
 */
#include "devtools/outside/OutsideStandIns.h"

#include <thread>

#include "base/Log.h"
#include "connection/preferences/PreferenceStore.h"
#include "core/config/ClientSetup.h"
#include "core/popups/MessagePopupView.h"
#include "marketing/ads/AdService.h"
#include "runtime/World.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/Shape.h"
#include "runtime/layout/CanvasScaler.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Text.h"
#include "wiring/BaseContext.h"

namespace pino {

namespace {

const std::string consentKey = "practice.consent", trackingKey = "practice.tracking";

} // namespace

void OutsideStandIns::Bind(BaseContext& context) {
    world = &context.GetWorld();
    canvas = context.GetInstance<ClientSetup>()->socialPage.canvas;
    context.Bind<IAdsLibrary>().ToValue(static_cast<IAdsLibrary&>(*this)).CrossContext();
    context.Bind<IAnalyticsSdk>().ToValue(static_cast<IAnalyticsSdk&>(*this)).CrossContext();
    context.Bind<IAttributionService>().ToValue(static_cast<IAttributionService&>(*this)).CrossContext();
    context.Bind<ICustomerMessaging>().ToValue(static_cast<ICustomerMessaging&>(*this)).CrossContext();
    context.Bind<INotificationService>().ToValue(static_cast<INotificationService&>(*this)).CrossContext();
    context.Bind<IShareDialog>().ToValue(static_cast<IShareDialog&>(*this)).CrossContext();
    context.Bind<ITrackingPermission>().ToValue(static_cast<ITrackingPermission&>(*this)).CrossContext();
    context.BindCrossContextSingleton<IAdService, AdService>();
    preferences = context.GetInstance<IPreferenceStore>().get();
    // Only the ASKING mood has a tracking question open, and only until Ask has stored something
    // under this key.
    mustAsk = mood == Mood::ASKING && !preferences->Get(trackingKey);
    const std::string answer = preferences->Get(consentKey).value_or("");
    // Without a stored answer, or in another mood, consent and isAgreed stay as the header
    // initialises them: in EMPTY that is obtained and agreed.
    if (mood != Mood::ASKING || answer.empty()) return;
    consent = ConsentState::OBTAINED;
    isAgreed = answer == "yes";
}

// Compares whole entries: after "load x" was heard, Has("load") is still false.
bool OutsideStandIns::Has(const std::string& what) const { return std::ranges::find(heard, what) != heard.end(); }

void OutsideStandIns::Work() const {
    if (mood == Mood::BROKEN) throw std::runtime_error("the outside service is broken");
}

void OutsideStandIns::Hear(const std::string& what) {
    // Throws before anything is recorded, so a broken service leaves no trace in heard.
    Work();
    log::Info("outside services hear: {}", what);
    heard.push_back(what);
}

void OutsideStandIns::Answer(double seconds, std::function<void()> answer) {
    if (mood == Mood::SILENT) return;
    // In the LATE mood the delay comes on top: an answer due after 0.2 seconds arrives after 15.2.
    world->Routines().Start(AnswerLater(this, seconds + (mood == Mood::LATE ? delay : 0), std::move(answer)));
}

Routine OutsideStandIns::AnswerLater(Ref<OutsideStandIns> self, double seconds, std::function<void()> answer) {
    co_await RealSeconds(seconds);
    if (self) std::thread([&] { answer(), answer(); }).join();
}

void OutsideStandIns::AskPlayer(const std::string& question, std::function<void(bool)> onAnswer) {
    auto& popup = ShowMessagePopup(*world, MessagePopupMode::YES_NO, IconType::POSITIVE, "lang/generic/info", "");
    popup.SetMessage(question);
    // With no other way to close it, the popup ends in yes or no. In the SILENT mood it still
    // appears, but Answer drops the choice.
    popup.isClosable = false;
    popup.priority = PopupPriority::URGENT; // the system asks in front of whatever is open, also at a table
    popup.destroyOnGameEntered = false;
    popup.onConfirm.AddOnce(this, [=, this] { Answer(0, [=] { onAnswer(true); }); });
    popup.onDismiss.AddOnce(this, [=, this] { Answer(0, [=] { onAnswer(false); }); });
}

// --- Statistics and attribution

void OutsideStandIns::Start(std::function<void(bool)> onStarted) {
    Hear("start");
    bool isFirst = true;
    // Both calls reach the same function object, so the flag inside the lambda survives the first
    // one: onStarted gets true, then false.
    Answer(0.2, [=]() mutable { onStarted(std::exchange(isFirst, false)); });
}

void OutsideStandIns::SetCollecting(bool isCollecting) { Hear(isCollecting ? "collect" : "collect nothing"); }

void OutsideStandIns::SetUserProperty(const std::string& name, const std::string& value) {
    Work();
    // A property is heard only when its value changes, so repeating the same one adds nothing to
    // heard.
    if (std::exchange(userProperties[name], value) != value) Hear(name + " is " + value);
}

void OutsideStandIns::Log(const std::string& event, const std::vector<std::pair<std::string, std::string>>& parameters) {
    // Event "open" with the parameter scene = shop is heard as "open scene=shop".
    std::string text = event;
    for (const auto& [name, value] : parameters) text += " " + name + "=" + value;
    Hear(text);
}

std::optional<IAnalyticsSdk::FetchFailure> OutsideStandIns::LastFetchFailure() const {
    Work();
    if (mood != Mood::EMPTY) return {};
    return FetchFailure{FetchFailure::THROTTLED, std::chrono::sys_days(std::chrono::year(2026) / 1 / 31)};
}

bool OutsideStandIns::RequestPrivacyPage(std::function<void(const std::string&)> onAddress) {
    Hear("privacy page");
    Answer(0.2, [=] { onAddress("https://example.org/privacy"); });
    // True even in the SILENT mood, where onAddress is never called.
    return true;
}

void OutsideStandIns::RequestMessagingToken(std::function<void(const std::string&)> onToken) {
    Hear("token");
    Answer(0.2, [=] { onToken("practice"); });
}

void OutsideStandIns::RequestInstallationToken(std::function<void(const std::string&)> onToken) {
    Hear("installation token");
    Answer(0.2, [=] { onToken("practice-installation"); });
}

void OutsideStandIns::Ask(std::function<void(bool)> onAnswer) {
    Hear("ask for tracking");
    AskPlayer("This is the system's question: may this app recognise you elsewhere?", [=, this](bool isAllowed) {
        mustAsk = false;
        // Stored whether the player allows it or not: it marks that the question was put, so the
        // next Bind does not ask again.
        preferences->Set(trackingKey, "asked");
        onAnswer(isAllowed);
    });
}

void OutsideStandIns::RequestIds(Callback<const AdvertisingIds&> onIds) {
    Hear("ids");
    // Does not go through Answer: the ids come at once, a single time and on the caller's thread,
    // even in the LATE mood. That is why SILENT is checked here.
    if (mood != Mood::SILENT) onIds({.attributionId = "practice", .amazonAdId = "", .googleAdId = "", .iosAdId = ""});
}
void OutsideStandIns::SetActive(bool isActive) { Hear(isActive ? "attribute" : "attribute nothing"); }
void OutsideStandIns::TrackRevenue(double amount, const std::string& currency) { Hear(fmt::format("revenue {} {}", amount, currency)); }

void OutsideStandIns::LogCustomEvent(const std::string& name, const Properties& properties) {
    std::string text = name;
    for (const auto& [key, value] : properties)
        std::visit([&](const auto& plain) { text += fmt::format(" {}={}", key, plain); }, value);
    Hear(text);
    // What a campaign would do; the console tells such events.
    if (name == "link") ICustomerMessaging::onDeeplink.Dispatch("nomatter://?action=goto&scene=shop");
    // Two base classes have an onDeeplink, so the name needs its class in front. "link" arrives by
    // messaging, "deferred" by attribution.
    if (name == "deferred") IAttributionService::onDeeplink.Dispatch("nomatter://?action=goto&scene=shop");
    // Until Initialize has handed over a writer, a "message" is heard but no popup is shown.
    if (name != "message" || !writer) return;
    ShowMessagePopup(*world, MessagePopupMode::OKAY, IconType::POSITIVE, "lang/generic/info", "")
        .SetMessage(writer("1,000 chips for $[game], for only $[type=product&amp;product=chips1000&amp;param=price]!"));
}

void OutsideStandIns::ScheduleNotification(double seconds, int id, const std::string&, const std::string& title,
                                           const std::string& message) {
    // Unlike calls that go through Work, this one returns quietly when broken.
    if (mood == Mood::BROKEN) return;
    // Kept in hours: 7200 seconds become 2. Planning the same id again overwrites the entry.
    reminders[id] = seconds / 3600;
    world->Routines().Start(Remind(this, seconds, id, title + ": " + message));
}

// A system would show it.
Routine OutsideStandIns::Remind(Ref<OutsideStandIns> self, double seconds, int id, std::string text) {
    co_await RealSeconds(seconds);
    // An id moved from 3600 to 7200 seconds now holds 2 instead of 1, so the first routine stays
    // quiet. Exact comparison works because both sides come from the same division.
    if (self && self->reminders[id] == seconds / 3600) self->Hear("reminder: " + text);
}

void OutsideStandIns::ShareByUrl(const std::string& appId, const std::string& path, std::function<void(Result)> onEnded) {
    Hear("share dialog of " + appId);
    const std::string page = canvas + path + "/";
    AskPlayer("This is the social network's dialog: do you want to show your friends this page?\n" + page,
              [=, this](bool isWanted) {
                  // The mood is read when the player answers, not when the dialog opens. A refusal
                  // is CANCELLED in any mood; a yes fails only in EMPTY.
                  const Result result = !isWanted ? Result::CANCELLED : mood == Mood::EMPTY ? Result::FAILED : Result::SHARED;
                  Hear((result == Result::SHARED ? "shared " : "not shared ") + page);
                  onEnded(result);
              });
}

// --- Advertisements

void OutsideStandIns::Start(const Rules& rules, std::function<void(std::vector<Network>)> onStarted) {
    Hear(fmt::format("ads for {}, up to {}, volume {}", rules.isForChildren ? "children" : "all", rules.highestRating, rules.volume));
    Answer(0.2, [=] { onStarted({{"1301", true}, {"3234", false}}); });
}

void OutsideStandIns::Load(AdKind, const std::string& unit, std::function<void(AdError)> onLoaded) {
    Hear("load " + unit);
    // Settled at the time of the call: a change of mood during the following second no longer
    // alters the result.
    const AdError error = mood == Mood::EMPTY ? AdError{3, "no fill"} : AdError{};
    Answer(1, [=] { onLoaded(error); });
}

void OutsideStandIns::Show(AdKind kind, const std::string& unit, Listener listener) {
    Hear("show " + unit);
    Answer(0, listener.onOpened);
    const auto pay = [=] { listener.onPaid({1250, "EUR"}); };
    if (kind != AdKind::BANNER) {
        // The comma binds weaker than the conditional, so only the reward depends on the kind;
        // payment and closing follow for each full-screen ad. As answers run twice, the listener
        // gets the whole sequence twice.
        Answer(3, [=] { kind == AdKind::REWARDED ? listener.onRewarded() : void(), pay(), listener.onClosed(); });
        return;
    }
    Answer(0.1, pay);
    SceneObject& root = world->CreateRoot("Practice_Banner");
    root.AddComponent<Canvas>().SetLayer(Layer::OVERLAY);
    root.AddComponent<CanvasScaler>();
    // Must remain the root's first child, because PlaceBanner moves whatever stands in front.
    SceneObject& strip = root.AddChild("Strip");
    strip.AddComponent<Shape>().SetColor({0.85f, 0.85f, 0.8f, 1});
    SceneObject& words = strip.AddChild("Text");
    words.SetRectangle(RectSettings::Stretched());
    auto& text = words.AddComponent<Text>();
    text.SetText("Advertisement");
    text.SetColor({0.1f, 0.1f, 0.1f, 1});
    text.SetAlign(TextAlign::CENTER);
    text.SetVerticalAlign(VerticalAlign::MIDDLE);
    banner = &root;
    PlaceBanner();
}

void OutsideStandIns::ShowBannerAt(const BannerPlace& place) {
    Work();
    // Remembered even while no banner is up, so that the next Show puts it there.
    bannerPlace = place;
    if (banner) PlaceBanner();
}

void OutsideStandIns::PlaceBanner() {
    // Converts screen units into those of the banner's own canvas. With a screen 1688 high and a
    // root 844 high, scale is 0.5 and the banner's height of 100 becomes 50.
    const float scale = banner->Size().y / world->System<Screen>().Size().y, height = BannerHeight() * scale;
    const float edge = bannerPlace.isTop ? 1 : 0;
    RectSettings rect{{0, edge}, {1, edge}, {0.5f, edge}, {}, {0, height}};
    // A corner overrides isTop and the full width: the strip gets the shape 320 to 50. Its y
    // counts downwards from the top, hence the minus.
    if (const auto& corner = bannerPlace.corner)
        rect = {{0, 1}, {0, 1}, {0, 1}, {corner->x * scale, -corner->y * scale}, {height * 320 / 50, height}};
    banner->Children().front()->SetRectangle(rect);
}

void OutsideStandIns::HideBanner(const std::string& unit) {
    Hear("hide " + unit);
    if (banner) banner->Destroy();
}

// Stays 50 on screens up to 844 high and grows in proportion above that: 1688 gives 100.
float OutsideStandIns::BannerHeight() const { return Work(), 50 * std::max(1.0f, world->System<Screen>().Size().y / 844); }

void OutsideStandIns::UpdateConsent(std::function<void(AdError)> onDone) {
    Hear("consent");
    Answer(0.5, [=, this] {
        // Decides only from UNKNOWN, so an answer already obtained, or restored by Bind, is not
        // overwritten, and the second run of this callback changes nothing.
        if (consent == ConsentState::UNKNOWN) consent = mood == Mood::ASKING ? ConsentState::REQUIRED : ConsentState::NOT_REQUIRED;
        onDone({});
    });
}

void OutsideStandIns::ShowConsentForm(std::function<void(AdError)> onDone) {
    Hear("consent form");
    // Where no consent is required, no question appears, but onDone is still answered.
    // ShowPrivacyOptions asks regardless.
    consent == ConsentState::NOT_REQUIRED ? Answer(0, [=] { onDone({}); }) : AskConsent(std::move(onDone));
}

void OutsideStandIns::ShowPrivacyOptions(std::function<void(AdError)> onDone) {
    Hear("privacy options");
    AskConsent(std::move(onDone));
}

void OutsideStandIns::AskConsent(std::function<void(AdError)> onDone) {
    AskPlayer("This is the form of the consent framework: may advertisements know who you are?", [=, this](bool isGiven) {
        // OBTAINED means that the form was answered, even with no; isAgreed holds which. After a
        // no, CanRequestAds is therefore false. Both are set before onDone, which may read them.
        consent = ConsentState::OBTAINED;
        isAgreed = isGiven;
        preferences->Set(consentKey, isGiven ? "yes" : "no");
        onDone({});
    });
}

void OutsideStandIns::ForgetConsent() {
    Hear("forget the consent");
    // Back to UNKNOWN, the one state from which UpdateConsent decides anew.
    consent = ConsentState::UNKNOWN;
    isAgreed = false;
    preferences->Set(consentKey, "");
}

std::string OutsideStandIns::StoredConsent(const std::string& key) const {
    Work();
    // Follows isAgreed, not CanRequestAds: where consent is not required, ads may be requested
    // although nothing is stored here.
    if (!isAgreed) return {};
    // Names the same two network ids that Start reports for advertisements, so change them
    // together.
    return key == "IABTCF_AddtlConsent" ? "2~1301.3234" : std::string(1000, '1');
}

void OutsideStandIns::SetNetworkConsent(const std::string& vendor, bool isGiven) {
    Hear(vendor + (isGiven ? " may know" : " may not know"));
}

} // namespace pino
