#include "app/Client.h"
#include "base/Log.h"
#include "net/InProcessTransport.h"
#include "practice/House.h"
#include "practice/PracticeService.h"

namespace pino {

namespace {

class PracticeServers : public Servers {
public:
    PracticeServers(const Clock& clock, const PracticeOptions& options, bool areAccountsTemporary)
        : isTemporary(areAccountsTemporary), service(clock, options) {}
    bool IsTemporary() const override { return isTemporary; }
    bool HasLostAccounts() const override { return !service.House().database.SetAside().empty(); }
    IHttpClient& Web() override { return web; }
    IGameTransport& Game() override { return game; }
    void Step() override {
        service.Step();
        game.Step();
        web.Step();
    }
    PracticeService* Practice() override { return &service; }

private:
    const bool isTemporary;
    PracticeService service;
    InProcessTransport game{service};
    InProcessHttpClient web{[this](const HttpRequest& request) { return service.OnHttp(request); }};
};

std::unique_ptr<Servers> Open(const Clock& clock, PracticeOptions options) {
    std::unique_ptr<Servers> servers;
    Guarded("the practice accounts", [&] { servers = std::make_unique<PracticeServers>(clock, options, false); });
    if (servers) return servers;
    options.accounts.clear();
    return std::make_unique<PracticeServers>(clock, options, true);
}

} // namespace

Client::Client(ClientSetup aSetup, const std::optional<PracticeOptions>& practice)
    : Client(std::move(aSetup), [&](World& its) -> std::unique_ptr<Servers> {
          if (!practice) return ConnectToNetwork(its);
          return Open(its.GetClock(), *practice);
      }) {}

} // namespace pino
