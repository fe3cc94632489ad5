/*
 * Lets the client play against a service in its own process instead of the network.
 * PracticeServers owns the service and wraps it in an HTTP client and a game transport, so that
 * the client uses the same interfaces either way; Step moves the service first and both transports
 * after it. The Client constructor at the end picks the network or this, and Open falls back to
 * temporary accounts when the stored ones cannot be used.
 */
#include <fstream>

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
        : isTemporary(areAccountsTemporary), folder(options.accounts.parent_path()), webAddress(options.webAddress), service(clock, options) {}
    bool IsTemporary() const override { return isTemporary; }
    bool HasLostAccounts() const override { return !service.House().database.SetAside().empty(); }
    std::string MailFolder() override { return service.House().outbox.Folder().string(); }
    IHttpClient& Web() override { return web; }
    IGameTransport& Game() override { return game; }
    void Step() override {
        service.Step();
        game.Step();
        web.Step();
    }
    PracticeService* Practice() override { return &service; }
    std::string AddressOutside(const std::string& url) override {
        // Addresses that do not start with the service's own, and pages that it cannot deliver, go
        // back unchanged.
        const auto page = url.starts_with(webAddress) ? service.OnHttp({url}) : std::nullopt;
        if (!page || !page->IsOk()) return url;
        std::error_code error;
        // Without an accounts folder the page goes to the system's temporary one. The name is
        // fixed, so each page replaces the one before.
        const std::filesystem::path file = (folder.empty() ? std::filesystem::temp_directory_path(error) : folder) / "page.html";
        std::ofstream(file, std::ios::binary) << page->body;
        return "file://" + file.string();
    }

private:
    const bool isTemporary;
    const std::filesystem::path folder;
    const std::string webAddress;
    // Must stay above the two transports: they refer to it from their construction on, and members
    // end in reverse order.
    PracticeService service;
    InProcessTransport game{service};
    InProcessHttpClient web{[this](const HttpRequest& request) { return service.OnHttp(request); }, &service.House().clock};
};

std::unique_ptr<Servers> Open(const Clock& clock, PracticeOptions options) {
    std::unique_ptr<Servers> servers;
    // A failure leaves the pointer null, which is what the next line tests.
    Guarded("the practice accounts", [&] { servers = std::make_unique<PracticeServers>(clock, options, false); });
    if (servers) return servers;
    // The options are a copy, so clearing the path here does not touch the caller's.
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
