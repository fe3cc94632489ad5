#pragma once
#include "wiring/BaseContext.h"

namespace pino {

class IGameTransport;
class IHttpClient;
class IPreferenceStore;
class ISecretStore;
struct ClientSetup;

// What all scenes share, from the start of the program to its end: the services and models of which there is one, and
// what must work wherever the player is.
class AppContext : public BaseContext {
public:
    // They outlive the context.
    AppContext(ClientSetup& setup, IHttpClient& web, IGameTransport& game);
    ~AppContext() override;

protected:
    void mapBindings() override;

private:
    void BindStores();

    ClientSetup& setup;
    IHttpClient& web;
    IGameTransport& game;
    std::unique_ptr<IPreferenceStore> preferences;
    std::unique_ptr<ISecretStore> secrets;
};

class AppRoot : public BaseRoot {};

} // namespace pino
