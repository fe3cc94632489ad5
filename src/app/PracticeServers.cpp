#include "app/Client.h"
#include "net/InProcessTransport.h"
#include "practice/PracticeService.h"

namespace pino {

namespace {

class PracticeServers : public Servers {
public:
    PracticeServers(const Clock& clock, const PracticeOptions& options) : service(clock, options) {}
    IHttpClient& Web() override { return web; }
    IGameTransport& Game() override { return game; }
    void Step() override {
        service.Step();
        game.Step();
        web.Step();
    }
    PracticeService* Practice() override { return &service; }

private:
    PracticeService service;
    InProcessTransport game{service};
    InProcessHttpClient web{[this](const HttpRequest& request) { return service.OnHttp(request); }};
};

} // namespace

Client::Client(ClientSetup aSetup, const std::optional<PracticeOptions>& practice)
    : Client(std::move(aSetup), [&](World& its) -> std::unique_ptr<Servers> {
          if (!practice) return ConnectToNetwork(its);
          return std::make_unique<PracticeServers>(its.GetClock(), *practice);
      }) {}

} // namespace pino
