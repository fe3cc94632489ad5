#pragma once
#include "game/commands/TableCommand.h"

namespace pino {

class IServer;
class PlayerTime;

// Everybody sees the dabb, then the declarer takes it up.
class ReceiveDabbCommand : public TableCommand {
    Inject<PlayerTime> playerTime{this};

public:
    void Execute() override;

private:
    Routine HandOver();
};

// The user has laid cards away for it.
class ReturnDabbCommand : public TableCommand {
    Inject<IServer> server{this};

public:
    void Execute() override;
};

// Somebody has; nobody else sees which.
class ReceiveSendDabbCommand : public TableCommand {
    Inject<PlayerTime> playerTime{this};

public:
    void Execute() override;
};

} // namespace pino
