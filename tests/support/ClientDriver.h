#pragma once
#include "app/Client.h"
#include "practice/PracticeService.h"
#include "devtools/Driver.h"

namespace pino {

struct StartedClient {
    StartedClient(ClientSetup setup, PracticeOptions options) : client(std::move(setup), std::move(options)) {
        client.Start();
    }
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
        : StartedClient(std::move(setup), std::move(options)),
          Driver(client.GetWorld(), [this](double seconds) { client.Step(seconds); }) {}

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
};

} // namespace pino
