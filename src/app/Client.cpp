#include "app/Client.h"

#include "app/AppContext.h"
#include "app/Guide.h"
#include "app/ViewTypes.h"
#include "net/HttpClient.h"
#include "net/InProcessTransport.h"
#include "net/WebSocketTransport.h"
#include "practice/PracticeService.h"
#include "runtime/templates/Templates.h"

namespace pino {

struct Client::InProcess {
    InProcess(const Clock& clock, const PracticeOptions& options) : service(clock, options) {}

    PracticeService service;
    InProcessTransport game{service};
    InProcessHttpClient web{[this](const HttpRequest& request) { return service.OnHttp(request); }};
};

Client::Client(ClientSetup aSetup, std::optional<PracticeOptions> practiceOptions) : setup(std::move(aSetup)) {
    clock.SetNow(setup.startTime);
    setup.quit = [this] { isRunning = false; };
    world = std::make_unique<World>(clock, setup.seed);
    RegisterViewTypes(world->System<Templates>().Types());
    if (practiceOptions) {
        practice = std::make_unique<InProcess>(clock, *practiceOptions);
    } else {
        ownWeb = std::make_unique<HttpClient>(world->Queue());
        ownGame = std::make_unique<WebSocketTransport>();
    }
}

Client::~Client() {
    // The scenes first: they talk to the services, which in turn answer through the world's queue.
    while (!world->Roots().empty()) world->Roots().back()->DestroyNow();
    world->Settle();
    ownWeb = nullptr;
    world = nullptr;
}

void Client::Start() {
    root = &world->CreateRoot("APP_SCENE").AddComponent<AppRoot>();
    IGameTransport& game = practice ? practice->game : *ownGame;
    StartContext<AppContext>(*root, setup, Web(), game);
    root->Object().AddComponent<Guide>();
}

IHttpClient& Client::Web() {
    return practice ? practice->web : *ownWeb;
}

void Client::RunFrame() {
    if (practice) {
        practice->service.Step();
        practice->game.Step();
        practice->web.Step();
    }
    world->RunFrame();
}

PracticeService* Client::Practice() {
    return practice ? &practice->service : nullptr;
}

} // namespace pino
