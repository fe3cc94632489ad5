#pragma once
#include "wiring/BaseContext.h"

namespace pino {

// The contexts of the scenes and the features that each of them has.

// All ways to log in, and what leads from a login to the lobby. Lives as long as the application: after a logout or a
// lost connection everything starts here again.
class LoginContext : public BaseContext {
public:
    LoginContext() : BaseContext(ContextType::LOGIN) {}

protected:
    void mapBindings() override;
};

// The connection to game server and backend, and what happens when it is bad. Lives as long as the application.
class ServerContext : public BaseContext {
public:
    ServerContext() : BaseContext(ContextType::SERVER) {}

protected:
    void mapBindings() override;
};

// Lives while the lobby scene is loaded: a new one for each visit, with an empty table list.
class LobbyContext : public BaseContext {
public:
    LobbyContext() : BaseContext(ContextType::LOBBY) {}

protected:
    void mapBindings() override;
};

// The card table. Lives as long as the application: a table is played in it, not loaded.
class GameContext : public BaseContext {
public:
    GameContext() : BaseContext(ContextType::GAME) {}

protected:
    void mapBindings() override;
};

// The waiting room of a tournament.
class TournamentContext : public BaseContext {
public:
    TournamentContext() : BaseContext(ContextType::TOURNAMENT) {}

protected:
    void mapBindings() override;
};

class LoginRoot : public BaseRoot {
    void OnInstantiate() override;
};
class ServerRoot : public BaseRoot {
    void OnInstantiate() override { StartContext<ServerContext>(*this); }
};
class LobbyRoot : public BaseRoot {
    void OnInstantiate() override;
};
class TournamentRoot : public BaseRoot {
    void OnInstantiate() override;
};
class GameRoot : public BaseRoot {
    void OnInstantiate() override;
};

} // namespace pino
