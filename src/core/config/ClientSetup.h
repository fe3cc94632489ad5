#pragma once
#include <chrono>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include "base/Clock.h"
#include "core/config/LaunchParameters.h"

namespace pino {

class BaseContext;
class SceneObject;
class World;

// The game's place in a social network, where players show it to their friends.
struct SocialPage {
    std::string dialog = {}; // the network's page for that, such as https://network/dialog/share; or none
    std::string canvas = "https://network.example/"; // how the addresses of all games there begin
    std::int64_t appId = 8;
};

// What a run of the client is given, beside transports. Every context can inject it.
struct ClientSetup {
    std::filesystem::path userFolder = {}; // for preferences; empty: nothing is kept beyond the run
    std::string webAddress = "http://127.0.0.1:8080/"; // of the backend, with a slash at its end
    std::string service = {}; // whose accounts are kept here; empty: the practice service of this program
    bool isTemporary = false; // the accounts end with the program, since nothing can be written: the player is told
    bool hasLostAccounts = false; // those of before were damaged: the player is told
    std::string assetAddress = {};                     // of pictures to download; empty: the backend's
    std::string link = {};           // by which the program was opened
    LaunchParameters launch = {};    // from the page around it
    std::string language = {};       // "de"; empty: the player's choice, or the device's
    std::string deviceLanguages = {}; // "pl,de-AT": what its owner reads, best first
    std::string clientSecret = {};   // names this client to the backend; no proof of a player, and never logged
    std::string replaySalt = {};     // signs links to replays, as the service expects it; never logged
    std::string voucherKey = {};     // shared with the backend, which looks for it in the proofs of vouchers
    bool isPage = false; // of a browser: always the newest client there is, and closed as pages are
    std::uint64_t seed = 1;
    Clock::WallTime startTime{std::chrono::hours(24 * 365 * 50)}; // tests start on the same day
    std::function<void(BaseContext&)> bindOutside = {};           // other outside services than this build has
    // For developers, and only in builds that have them:
    std::function<void(BaseContext&)> bindConsole = {};   // consoles and cheats
    std::function<SceneObject*(World&)> openScene = {};   // instead of the game
    std::function<void()> quit = {};                              // ends the program after this frame
    std::shared_ptr<class IFacebookService> socialNetwork = {};  // that offers its accounts for the login; or none
    SocialPage socialPage = {};
    // The platform's own dialog for one picture: tells the content of the file. Without it the client shows one.
    std::function<void(std::function<void(const std::string& file)> onChosen)> chooseFile = {};

    const std::string& AssetAddress() const { return assetAddress.empty() ? webAddress : assetAddress; }
};

} // namespace pino
