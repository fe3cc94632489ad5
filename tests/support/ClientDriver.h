#pragma once
#include "app/Client.h"
#include "devtools/Driver.h"
#include "practice/PracticeService.h"

namespace pino {

// Instead of the practice service that every client has.
struct OtherServers {
    explicit OtherServers(Client::ServerMaker maker) : connect(std::move(maker)) {}
    Client::ServerMaker connect;
};

struct StartedClient {
    StartedClient(ClientSetup setup, PracticeOptions options) : client(std::move(setup), std::move(options)) {
        client.Start();
    }
    StartedClient(ClientSetup setup, OtherServers servers) : client(std::move(setup), servers.connect) { client.Start(); }
    Client client;
};

// The whole client with a practice service, played by a driver:
//
//     ClientDriver driver;
//     driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10); // a new device goes to the lobby by itself
//     driver.WaitFor("LOBBY_DESKTOP");
//     driver.Service().PutIntoRoom(...);
struct ClientDriver : StartedClient, Driver {
    explicit ClientDriver(ClientSetup setup = {}, PracticeOptions options = {})
        : StartedClient(std::move(setup), std::move(options)), Driver(client.GetWorld(), Steps()) {}
    ClientDriver(ClientSetup setup, OtherServers servers)
        : StartedClient(std::move(setup), std::move(servers)), Driver(client.GetWorld(), Steps()) {}

    PracticeService& Service() { return *client.Practice(); }
    // A model or service that all contexts share.
    template <class T>
    T& Shared() {
        return *client.Context().GetInstance<T>();
    }
    template <class... Payload>
    void Dispatch(EnumValue event, Payload... payload) {
        client.Context().dispatcher.Dispatch(event, std::move(payload)...);
    }
    // The device does: no frame runs meanwhile.
    void Sleep(std::chrono::seconds time) {
        Clock& clock = client.GetClock();
        clock.Step(0.1, double(time.count()), clock.Now() + time);
    }

private:
    std::function<void(double)> Steps() {
        return [this](double seconds) { client.Step(seconds); };
    }
};

} // namespace pino
