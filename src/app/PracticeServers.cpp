#include "app/Client.h"
#include "base/Log.h"
#include "net/InProcessTransport.h"
#include "practice/PracticeService.h"

namespace pino {

namespace {

class PracticeServers : public Servers {
public:
    PracticeServers(const Clock& clock, const PracticeOptions& options, bool areTemporary)
        : service(clock, options), isTemporary(areTemporary) {}
    IHttpClient& Web() override { return web; }
    IGameTransport& Game() override { return game; }
    void Step() override {
        service.Step();
        game.Step();
        web.Step();
    }
    PracticeService* Practice() override { return &service; }
    bool IsTemporary() const override { return isTemporary; }

private:
    PracticeService service;
    const bool isTemporary;
    InProcessTransport game{service};
    InProcessHttpClient web{[this](const HttpRequest& request) { return service.OnHttp(request); }};
};

std::unique_ptr<Servers> ConnectToPractice(const Clock& clock, PracticeOptions options) {
    std::unique_ptr<Servers> servers;
    if (Guarded("the practice accounts", [&] { servers = std::make_unique<PracticeServers>(clock, options, false); }))
        return servers;
    options.accounts.clear();
    return std::make_unique<PracticeServers>(clock, options, true);
}

} // namespace

Client::Client(ClientSetup aSetup, const std::optional<PracticeOptions>& practice)
    : Client(std::move(aSetup), [&](World& its) -> std::unique_ptr<Servers> {
          if (!practice) return ConnectToNetwork(its);
          return ConnectToPractice(its.GetClock(), *practice);
      }) {}

} // namespace pino
