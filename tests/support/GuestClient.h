#pragma once
#include "app/Servers.h"
#include "connection/server/IServer.h"
#include "net/InProcessTransport.h"
#include "support/ClientDriver.h"

namespace pino {

// Another player, on a machine of his own, at the practice service of the first one. Whoever of the two is driven, time
// goes on for both.
struct GuestClient {
    struct HostsServers : Servers {
        explicit HostsServers(PracticeService& aService) : service(aService) {}
        IHttpClient& Web() override { return web; }
        IGameTransport& Game() override { return game; }
        void Step() override { game.Step(), web.Step(); }
        PracticeService& service;
        InProcessTransport game{service};
        InProcessHttpClient web{[this](const HttpRequest& request) { return service.OnHttp(request); }};
    };

    explicit GuestClient(ClientDriver& host, ClientSetup setup = {})
        : client(std::move(setup), [&](World&) { return std::make_unique<HostsServers>(host.Service()); }),
          driver(client.GetWorld(), [&](double seconds) {
              host.client.Step(seconds);
              client.Step(seconds);
          }) {
        client.Start();
    }
    // The service hears of it, and sends nothing more to him.
    ~GuestClient() {
        Shared<IServer>().Disconnect();
        client.RunServices();
    }
    template <class T>
    T& Shared() {
        return *client.Context().GetInstance<T>();
    }

    Client client;
    Driver driver;
};

} // namespace pino
