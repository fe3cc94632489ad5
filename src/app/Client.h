#pragma once
#include <memory>
#include <optional>

#include "app/Servers.h"
#include "core/config/ClientSetup.h"
#include "practice/Options.h"
#include "runtime/World.h"
#include "wiring/BaseContext.h"

namespace pino {

class IPreferenceStore;

// One running client: its time, its scenes, and the services it talks to. The program feeds it from the machine;
// a test moves it by hand:
//
//     Client client;
//     client.Start();
//     client.Step(0.05);                    // time, the practice service, one frame
//     client.Practice()->switches.version = PracticeSwitches::MAINTENANCE;
class Client {
public:
    // With a practice service in the same process, or without one to reach real servers.
    explicit Client(ClientSetup aSetup = {}, const std::optional<PracticeOptions>& practice = PracticeOptions());
    using ServerMaker = std::function<std::unique_ptr<Servers>(World&)>;
    Client(ClientSetup aSetup, const ServerMaker& connect);
    ~Client();

    // Screen, sound device and language are set before.
    void Start();
    void Step(double seconds) {
        clock.Step(seconds);
        RunFrame();
    }
    // For whoever has moved the clock.
    void RunFrame() {
        RunServices();
        world->RunFrame();
    }
    void RunServices() { servers->Step(); }
    // The player comes back from another program, or wakes the machine.
    void OnReturn();

    BaseContext& Context(); // the application's, or a scene's; throws when that has none
    World& GetWorld() { return *world; }
    IPreferenceStore* Preferences(); // none for a developer's scene
    IHttpClient& Web() { return servers->Web(); }
    Clock& GetClock() { return clock; }
    PracticeService* Practice() { return servers->Practice(); } // or none
    std::string AddressOutside(const std::string& url) { return servers->AddressOutside(url); }
    // False once the player has quit.
    bool IsRunning() const { return isRunning; }

private:
    void EndScenes();

    ClientSetup setup;
    bool isRunning = true;
    Clock clock;
    std::chrono::year_month_day visitDay;
    std::unique_ptr<World> world;
    Ref<BaseRoot> root;
    std::unique_ptr<Servers> servers;
};

} // namespace pino
