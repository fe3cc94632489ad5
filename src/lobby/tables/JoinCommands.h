#pragma once
#include "core/popups/MessagePopupConfig.h"
#include "runtime/text/Localisation.h"
#include "wiring/Command.h"

namespace pino {

class GamelistModel;
class IServer;
class KavrinUser;
class World;

// A notice that ends by itself when the game begins.
void TellPlayer(World& world, IconType icon, const std::string& headline, const std::string& message,
                const TextValues& values = {});

// A tap on a table. Says why when the player may not join; the server checks again.
class JoinRequestCommand : public Command {
public:
    void Execute() override;

private:
    void Join();
    Inject<IServer> server{this};
    Inject<class ITournamentNews> tournaments{this};
    Inject<KavrinUser> user{this};
    Inject<World> world{this};
};

// Leaves the table at which the player waits.
class LeaveWaitingTableCommand : public Command {
public:
    void Execute() override;

private:
    Inject<IServer> server{this};
};

class CancelPrivateJoinCommand : public Command {
public:
    void Execute() override;

protected:
    Inject<GamelistModel> model{this};
};

// The server does not let the player join: too few chips, too little skill or trust.
class RefusedCommand : public CancelPrivateJoinCommand {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

class BannedFromNewGameCommand : public Command {
public:
    void Execute() override;

private:
    Inject<World> world{this};
};

} // namespace pino
