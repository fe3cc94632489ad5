#pragma once
#include "game/commands/TableCommand.h"

namespace pino {

class Calling;
class IServer;
class PlayerTime;

// The declarer calls a card from another hand, or none.
class SendCallCommand : public TableCommand {
    Inject<IServer> server{this};

public:
    void Execute() override;
};

class CalledCardCommand : public TableCommand {
protected:
    void GiveCalledCard(); // to the declarer, from the table or its holder
    Inject<Calling> calling{this};
};

// The others are asked in turn, until the holder hands it over.
class ReceiveCallingCommand : public CalledCardCommand {
    Inject<PlayerTime> playerTime{this};

public:
    void Execute() override;

private:
    Routine HandOver();
};

// The declarer has given a card for it.
class ReceiveCallingTradeCommand : public CalledCardCommand {
public:
    void Execute() override;

private:
    Routine HandOver(CardPlayerPtr receiver, Cards cards);
};

} // namespace pino
