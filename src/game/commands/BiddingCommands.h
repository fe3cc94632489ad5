#pragma once
#include "game/commands/TableCommand.h"

namespace pino {

class IServer;
class Playing;

// --- The server tells. Nobody's seat comes with it: the model knows whose turn it is.

class BidCommand : public TableCommand {
public:
    void Execute() override;
};
class PassCommand : public TableCommand {
public:
    void Execute() override;
};

// --- The model has understood

// After a bid, and after a pass while others still bid: the next player's turn.
class NextBidderCommand : public TableCommand {
public:
    void Execute() override;
};
// There is a declarer.
class BiddingOverCommand : public TableCommand {
    Inject<IServer> server{this};
    Inject<Playing> playing{this};

public:
    void Execute() override;
};

// --- The user decides

class RequestBidCommand : public TableCommand {
    Inject<IServer> server{this};

public:
    void Execute() override;
};
class RequestPassCommand : public TableCommand {
    Inject<IServer> server{this};

public:
    void Execute() override;
};

} // namespace pino
