/*
 * Turns the command line into one run of the client: a list of scenes, a picture, a window, or a
 * game without a display. Run copies the Options into a ClientSetup and, when no service is named,
 * adds PracticeOptions; a Client is built from both, and its World gets the screen before anything
 * starts. When RunInWindow returns false, the same setup goes on to PlayByItself. Failures travel
 * as exceptions up to main, which prints them and returns 1.
 */
#include <SDL_filesystem.h>
#include <SDL_locale.h>
#include <SDL_stdinc.h>
#include <cstdio>
#include <random>

#include "app/Client.h"
#include "app/Journey.h"
#include "app/MainLoop.h"
#include "app/Options.h"
#include "app/PictureTool.h"
#include "app/Walk.h"
#include "base/Crypto.h"
#include "base/Log.h"
#include "core/files/ImageFileDialog.h"
#include "core/links/KavrinShare.h"
#include "devtools/console/ConsoleBindings.h"
#include "devtools/outside/OutsideStandIns.h"
#include "devtools/scenes/Scene.h"
#include "integrations/social/IFacebookService.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Localisation.h"

namespace {

using namespace pino;

// Both callers do this right after the client is made. Without options the screen is 1280 by 720
// and not mobile; an empty language leaves the Localisation as it is.
void SetScreen(World& world, const Options& options) {
    auto& screen = world.System<Screen>();
    screen.SetMobile(options.isMobile.value_or(false));
    screen.SetSize(options.size.value_or(Vec2{1280, 720}));
    if (!options.language.empty()) world.System<Localisation>().SetLanguage(options.language);
}

// The world without a client: any template, also those of features that need a login.
int WritePicture(Client& client, const Options::Picture& picture, float age) {
    client.Start();
    // An age of 0 draws the state right after Start. Otherwise whole steps run until the age is
    // reached: 0.05 takes two, at 0 and 0.033.
    for (float time = 0; time < age; time += 1 / 30.0f) client.Step(1 / 30.0);
    return WriteScreen(client.GetWorld(), picture.file) ? 0 : 1;
}

// Where the player's preferences and the practice accounts are kept.
std::filesystem::path UserFolder() {
    // SDL returns null on failure, which becomes an empty path; Run then makes the player
    // temporary. The path is copied before SDL's memory is freed.
    char* path = SDL_GetPrefPath(nullptr, "pinochle");
    const std::filesystem::path folder = path ? path : "";
    SDL_free(path);
    return folder;
}

std::string DeviceLanguages() {
    SDL_Locale* locales = SDL_GetPreferredLocales();
    std::string codes;
    // The list ends with an entry whose language is null. Countries are dropped and each code gets
    // a comma, the last one too: German before English gives "de,en,".
    for (const SDL_Locale* each = locales; each && each->language; ++each) codes.append(each->language).push_back(',');
    SDL_free(locales);
    return codes.empty() ? "en" : codes; // bare systems speak "C", which is English
}

// The network's stand-in and the service that believes it.
void OfferSocialLogin(ClientSetup& setup, PracticeOptions& practice, const Options& options) {
    if (options.socialName.empty()) return;
    practice.socialSecret = SecureRandom::Letters(32);
    setup.socialNetwork = std::make_shared<SocialStandIn>(options.socialName, practice.socialSecret);
}

void UseService(ClientSetup& setup, const Options& options) {
    // One address serves for both. Callers come here only when a service is named, and leave the
    // practice options unset then.
    setup.webAddress = setup.service = options.service;
    setup.assetAddress = options.assets;
    setup.replaySalt = options.replaySalt;
    setup.clientSecret = options.clientSecret;
    setup.voucherKey = options.voucherKey;
}

void OfferOutsideServices(ClientSetup& setup, const Options& options) {
    if (options.outside.empty()) return;
    // An unknown word ends the run here, before any client exists.
    const auto mood = EnumValue::Read<OutsideStandIns::Mood>(options.outside);
    if (!mood) throw std::invalid_argument("--outside is working, asking, empty, late, silent or broken");
    setup.bindOutside = [standIns = std::make_shared<OutsideStandIns>(*mood)](BaseContext& context) { standIns->Bind(context); };
}

void SetUp(PracticeOptions& practice, const Options& options) {
    // An option that was not given keeps the default that PracticeOptions already has.
    practice.chips = options.chips.value_or(practice.chips);
    practice.premiumDays = options.premiumDays.value_or(practice.premiumDays);
    practice.rounds = options.rounds.value_or(practice.rounds);
    practice.hasAdmins = options.isDeveloper;
}

// Without a display a new user plays a whole game, whoever else plays on this machine.
int PlayByItself(ClientSetup setup, const Options& options) {
    // Replaces the folder that Run has chosen, so the player's usual one is not touched; it stays
    // empty unless the options name one.
    setup.userFolder = options.folder;
    std::optional<PracticeOptions> practice;
    if (options.service.empty()) {
        setup.seed = 1; // always the same game
        // A walk gets the tutorial offered only if IsBeforeLogin holds for its steps; a journey
        // always does.
        practice = {.seed = setup.seed, .offersTutorial = !options.walk || IsBeforeLogin(options.walk->steps)};
        SetUp(*practice, options);
        if (!options.folder.empty()) practice->accounts = setup.userFolder / "practice.db";
        OfferSocialLogin(setup, *practice, options);
    } else {
        UseService(setup, options);
    }
    Client client(setup, practice);
    SetScreen(client.GetWorld(), options);
    // A walk goes before a journey when both are given.
    const std::string result = options.walk ? Walk(client, options.scene.empty(), options.walk->steps, options.walk->folder)
                                            : PlayJourney(client, options.journey);
    std::printf("%s\n", result.c_str());
    return 0;
}

int ListScenes() {
    // Names are padded to 20 columns so that the descriptions line up.
    for (const devtools::Scene& scene : devtools::AllScenes()) std::printf("%-20s %s\n", scene.name, scene.about);
    return 0;
}

int Run(const Options& options) {
    // "list" is a reserved scene name, answered before any folder is made.
    if (options.scene == "list") return ListScenes();
    if (!options.folder.empty()) std::filesystem::create_directories(options.folder);
    ClientSetup setup;
    // A picture's template is taken as it stands and wins over a scene, which gets a prefix:
    // "table" opens "test/table".
    if (options.picture || !options.scene.empty())
        setup.openScene = [name = options.picture ? options.picture->templateId : "test/" + options.scene](World& world) {
            return ShowTemplate(world, name);
        };
    setup.userFolder = options.folder.empty() ? UserFolder() : std::filesystem::path(options.folder);
    setup.language = options.language;
    setup.deviceLanguages = DeviceLanguages();
    setup.link = options.link;
    if (options.isDeveloper) setup.bindConsole = MapConsole;
    OfferOutsideServices(setup, options);
    setup.seed = std::random_device()();
    setup.startTime = std::chrono::system_clock::now();
    // A picture needs no window either, but it has to take the way below, where its template is
    // drawn instead of a game being played.
    if (!options.picture && (options.isHeadless || options.walk || !options.journey.empty())) return PlayByItself(setup, options);

    std::optional<PracticeOptions> practice;
    if (options.service.empty()) {
        practice = {.seed = setup.seed, .worksAside = !options.picture, .offersTutorial = true};
        // Client and practice service get the same fresh salt.
        practice->replaySalt = setup.replaySalt = SecureRandom::Letters(20);
        SetUp(*practice, options);
        OfferSocialLogin(setup, *practice, options);
        // Without a folder of his own nothing of the player lands in somebody else's.
        setup.isTemporary = setup.userFolder.empty();
        // A scene or picture keeps no accounts on disk, so looking at one leaves the player's own
        // alone.
        if (!setup.isTemporary && !setup.openScene) practice->accounts = setup.userFolder / "practice.db";
    } else {
        UseService(setup, options);
    }
    {
        // Lives in a block of its own: PlayByItself may open the same practice.db, so this client
        // has to be gone first.
        Client client(setup, practice);
        SetScreen(client.GetWorld(), options);
        if (options.picture) return WritePicture(client, *options.picture, options.pictureAge);
        // The data's folder is hidden from him: what he shares lies where he looks for pictures.
        if (options.folder.empty()) client.GetWorld().System<KavrinShare>().folder = ImageFileDialogView::FirstFolder();
        if (RunInWindow(client, options.size)) return 0;
    } // and lets go of the accounts
    // Playing on alone would not show the scene that was asked for, so this stops with a hint
    // instead.
    if (!options.scene.empty()) throw std::runtime_error("--picture test/" + options.scene + " FILE.png draws it without a display");
    log::Info("the client plays by itself");
    return PlayByItself(setup, options);
}

} // namespace

int main(int argc, char** argv) {
    const std::vector<std::string> arguments(argv + 1, argv + argc);
    // Only as the sole argument; beside others it goes to Options::Parse.
    if (arguments == std::vector<std::string>{"--help"}) {
        std::printf("%s", Options::help);
        return 0;
    }
    // Parsing is inside too, so a wrong option is reported like any other failure.
    try {
        return Run(Options::Parse(arguments));
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
