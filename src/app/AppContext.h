#pragma once
#include "wiring/BaseContext.h"

namespace pino {

class IGameTransport;
class IHttpClient;
class IPreferenceStore;
class ISecretStore;
struct ClientSetup;

// What all scenes share, from the start of the program to its end: the events that every context hears, the
// services and models of which there is one, and what must work wherever the player is.
//
// The bindings live with their features: each function is defined in the folder beside it. A new feature adds
// its function here and in mapBindings.
class AppContext : public BaseContext {
public:
    // They outlive the context.
    AppContext(ClientSetup& setup, IHttpClient& web, IGameTransport& game);
    ~AppContext() override;

protected:
    void mapBindings() override;

private:
    void MapUser();       // connection
    void MapScenes();     // core/scenes: who makes which scene; loading, rooms
    void MapNavigation(); // core/screens
    void MapSettings();   // core/settings
    void MapLevels();     // profile/levels
    void MapItems();      // profile/items: the chosen table and card back
    void MapPlayers();    // profile/players: who is who
    void MapLegal();      // core/legal
    void MapHelp();       // help
    void MapPopups();     // core/popups: who of them is seen; messages, loading, errors
    void MapStart();

    ClientSetup& setup;
    IHttpClient& web;
    IGameTransport& game;
    std::unique_ptr<IPreferenceStore> preferences;
    std::unique_ptr<ISecretStore> secrets;
};

class AppRoot : public BaseRoot {};

} // namespace pino
