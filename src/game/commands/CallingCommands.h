#pragma once
#include "game/commands/TableCommand.h"

namespace pino {

class Calling;
class IServer;

// The declarer calls a card from another hand, or none.
class SendCallCommand : public TableCommand {
    Inject<IServer> server{this};

public:
    void Execute() override;
};

// The others are asked in turn, until the holder hands it over.
class ReceiveCallingCommand : public TableCommand {
    Inject<Calling> calling{this};

public:
    void Execute() override;

private:
    Routine HandOver(CardFace face, CardPlayerPtr holder);
};

// The declarer has given a card for it.
class ReceiveCallingTradeCommand : public TableCommand {
    Inject<Calling> calling{this};

public:
    void Execute() override;

private:
    Routine HandOver(CardPlayerPtr receiver);
};

} // namespace pino
