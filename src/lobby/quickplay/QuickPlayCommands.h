#pragma once
#include "wiring/Command.h"

namespace pino {

class GamelistModel;
class IServer;
class KavrinUser;
class PopupModel;
class Settings;
class World;

// "Play now": opens the popup that looks for a table, unless the player cannot pay any stake.
class CheckQuickJoinCommand : public Command {
public:
    static constexpr int leastChips = 3;
    void Execute() override;

private:
    Inject<KavrinUser> user{this};
    Inject<PopupModel> popups{this};
    Inject<World> world{this};
};

// Asks the server for a seat at a table that suits the player's settings.
class QuickPlaySubscribeCommand : public Command {
public:
    void Execute() override;

private:
    Inject<IServer> server{this};
    Inject<GamelistModel> model{this};
    Inject<KavrinUser> user{this};
    Inject<Settings> settings{this};
};

} // namespace pino
