#include <SDL.h>
#include <unicode/udata.h>

#include "app/Client.h"
#include "app/WindowLoop.h"
#include "base/AssetFiles.h"
#include "base/Log.h"
#include "connection/user/KavrinUser.h"
#include "core/config/AppConfig.h"
#include "core/config/LaunchParameters.h"
#include "core/links/KavrinShare.h"
#include "core/popups/IPopup.h"
#include "core/popups/MessagePopupView.h"
#include "core/popups/PopupModel.h"
#include "core/screens/OrientationChanger.h"
#include "core/screens/ScreenModel.h"
#include "devtools/Beginner.h"
#include "events/AppEvent.h"
#include "platform/browser/Bridge.h"
#include "runtime/input/InputField.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Glyphs.h"

namespace pino {

namespace {

// A phone whose screen the page fills, and may turn.
class PageHandheld : public IHandheld, public Injectable {
public:
    DeviceOrientation Held() const override { return DeviceOrientation(page_held()); }
    bool MayTurn() const override { return page_may_turn(); }
    void TurnScreen(DeviceOrientation upright) override { page_turn(int(upright)); }
};

// The page draws when it likes: the client lives on the heap, and each frame is a call from outside.
struct Page {
    Client client;
    std::unique_ptr<WindowLoop> loop;

    Beginner beginner{client.GetWorld()};

    explicit Page(const ClientSetup& setup) : client(setup, ConnectToNetwork) {}
};
std::unique_ptr<Page> page;
std::function<void(const std::string&)> onFileChosen;

// The reward by whose link the page was opened waits for the login, also while the page loads anew: phones do so with those
// that were left.
constexpr const char* waitingReward = "pinochle.reward";

// ICU's data, which is part of the machine elsewhere.
void LoadCultures() {
    static const std::string data = ReadFile(AssetPath("cultures.dat")).value();
    UErrorCode error = U_ZERO_ERROR;
    udata_setCommonData(data.data(), &error);
    if (U_FAILURE(error)) throw std::runtime_error(u_errorName(error));
}

void Start() {
    LoadCultures();
    auto launch = LaunchParameters::Read(PageSetting("launch")).value_or(LaunchParameters());
    if (launch.rewardLinkId.empty()) launch.rewardLinkId = TakeText(page_stored(waitingReward));
    page_store(waitingReward, ""); // or a second page would redeem it, too, and tell of a refusal
    ClientSetup setup;
    setup.userFolder = "browser";
    setup.webAddress = PageSetting("service");
    setup.assetAddress = PageSetting("assets");
    setup.deviceLanguages = PageSetting("deviceLanguages");
    setup.isPage = true;
    setup.socialPage = {PageSetting("shareDialog"), PageSetting("canvas"), std::atoll(PageSetting("appId").c_str())};
    setup.replaySalt = PageSetting("replaySalt");
    setup.clientSecret = PageSetting("clientSecret");
    setup.voucherKey = PageSetting("voucherKey");
    setup.launch = launch;
    setup.chooseFile = [](std::function<void(const std::string&)> onChosen) {
        onFileChosen = std::move(onChosen);
        page_choose_file();
    };
    setup.seed = std::stoull(PageSetting("seed"));
    setup.startTime = std::chrono::system_clock::now();
    page = std::make_unique<Page>(setup);
    World& world = page->client.GetWorld();
    world.System<Screen>().SetMobile(PageSetting("isMobile") == "true");
    launch.ApplyTo(world.System<AppConfig>());
    auto& share = world.System<KavrinShare>();
    share.folder = "/tmp";
    share.onShare = [](const KavrinShare::Shared& shared) {
        const std::string file = ReadFile(shared.image).value_or("");
        return page_share(shared.image.filename().c_str(), file.data(), file.size(), shared.message.c_str(), shared.subject.c_str());
    };
    page->loop = std::make_unique<WindowLoop>(page->client, Vec2(1280, 720));
    page->client.Context().Bind<IHandheld>().To<PageHandheld>().ToSingleton();
}

} // namespace

CALLED_BY_PAGE bool page_start() { return Guarded("start", Start); }

CALLED_BY_PAGE void page_on_file(const char* data, std::size_t size) {
    if (page && onFileChosen) Guarded("a chosen file", [&] { std::exchange(onFileChosen, nullptr)(std::string(data, size)); });
}

// False once the player has quit.
CALLED_BY_PAGE bool page_frame() {
    if (!page) return false;
    auto& screen = page->client.GetWorld().System<Screen>();
    screen.SetSafeInsets({page_covered(0), page_covered(1), page_covered(2), page_covered(3)});
    Guarded("frame", [] { page->loop->Step(); });
    ShowWritten();
    for (const char32_t character : Fonts::Default()->TakeMissing()) page_load_font(character);
    if (page->loop->IsRunning()) return true;
    page = nullptr;
    return false;
}

CALLED_BY_PAGE void page_on_fonts() {
    Fonts::Default()->FindOthers();
    if (page) Guarded("fonts", [] { page->client.GetWorld().System<Glyphs>().SetFonts(Fonts::Default()); });
}

CALLED_BY_PAGE void page_on_leave() {
    if (!page) return;
    const auto& query = page->client.GetWorld().System<AppConfig>().deepLinkQuery;
    const auto reward = query.find("rewardLinkId");
    page_store(waitingReward, reward == query.end() ? "" : reward->second.c_str());
    page->client.Context().dispatcher.Dispatch(AppEvent::LOST_FOCUS); // no later frame may come
}

// The player is back from another page or program.
CALLED_BY_PAGE void page_on_return() {
    SDL_Event event{.type = SDL_APP_DIDENTERFOREGROUND};
    SDL_PushEvent(&event);
}

// From now on the game turns the screen, or the system does.
CALLED_BY_PAGE void page_on_turning(bool isOurs) {
    if (!page) return;
    SceneObject& root = *page->client.Context().Root();
    if (auto* turning = root.Get<OrientationChanger>()) root.RemoveComponent(*turning);
    if (isOurs) root.AddComponent<OrientationChanger>();
}

// The device's back key. False: nothing is left to go back to but the page before.
CALLED_BY_PAGE bool page_back() {
    if (!page) return false;
    auto& context = page->client.Context();
    const AppScreen screen = context.GetInstance<ScreenModel>()->Screen();
    const auto popups = context.GetInstance<PopupModel>();
    const IPopup* popup = popups->Top();
    const auto* message = popup ? popup->Go().Get<MessagePopupView>() : nullptr;
    const bool leadsBack = popup && (popup->isClosable || (message && message->isError)); // to the form that was refused
    if (screen == AppScreen::LOGIN && !leadsBack) return false;
    if (screen == AppScreen::MENU && popups->IsFree(page->client.GetWorld())) return false;
    auto& input = page->client.GetWorld().System<Input>();
    input.PressKey(Key::ESCAPE, {});
    input.ReleaseKey(Key::ESCAPE, {});
    return true;
}

// --- For tests

// Who plays, and his chips.
CALLED_BY_PAGE const char* page_player() {
    static std::string told;
    const auto user = page->client.Context().GetInstance<KavrinUser>();
    told = fmt::format("{} {}", user->Uid(), user->Chips());
    return told.c_str();
}

// What to press, and where on the canvas, from 0 to 1 from its upper left corner.

static const char* Tell(const std::string& what, std::optional<Vec2> place) {
    static std::string told;
    const Vec2 size = page->client.GetWorld().System<Screen>().Size();
    told = place ? fmt::format("{} {} {}", place->x / size.x, 1 - place->y / size.y, what) : "";
    return told.c_str();
}

// What a beginner would press now.
CALLED_BY_PAGE const char* page_advice() {
    const auto wish = page ? page->beginner.Next() : std::nullopt;
    return wish ? Tell(wish->what, wish->place) : "";
}

// An object by its name, with what is written in it if it is a text field.
CALLED_BY_PAGE const char* page_find(const char* name) {
    const Driver driver(page->client.GetWorld(), [](double) {});
    const SceneObject* found = driver.FindShown(name);
    if (!found) return "";
    const auto* field = found->GetInChildren<InputField>();
    return Tell(field ? field->GetText() : "", driver.FindPlace(*found));
}

} // namespace pino
