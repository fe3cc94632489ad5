#pragma once
#include "game/commands/TableCommand.h"

namespace pino {

class Anouncing;
class IServer;
class PlayerTime;
class Playing;
struct PinoFeatureFlags;

// The user looks at a game before announcing it: the hand is sorted for it.
class SelectAnounceCommand : public TableCommand {
    Inject<Anouncing> anouncing{this};

public:
    void Execute() override;
};

// The player wants the suits in another order. true: colours take turns.
class SortHandCommand : public TableCommand {
    Inject<Anouncing> anouncing{this};

public:
    void Execute() override;
};

class SendAnounceCommand : public TableCommand {
    Inject<Anouncing> anouncing{this};
    Inject<IServer> server{this};
    Inject<PlayerTime> playerTime{this};

public:
    void Execute() override;
};

// The declarer has announced: on with trading, melds or the first trick.
class ReceiveAnounceCommand : public TableCommand {
    Inject<Anouncing> anouncing{this};
    Inject<PinoFeatureFlags> features{this};
    Inject<Playing> playing{this};

public:
    void Execute() override;

private:
    void BeginTrading();
};

} // namespace pino
