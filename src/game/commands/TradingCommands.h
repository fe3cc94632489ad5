#pragma once
#include "game/commands/TableCommand.h"

namespace pino {

class Anouncing;
class IServer;
class Playing;
struct RoomModel;

// The user has chosen the cards for the partner.
class SendTradingCardsCommand : public TableCommand {
    Inject<IServer> server{this};

public:
    void Execute() override;
};

// The partner gives to the declarer, then the declarer gives back. Opponents see only backs.
class ReceiveTradingCommand : public TableCommand {
public:
    void Execute() override;

private:
    void Move(CardPlayer& sender, CardPlayer& receiver);
    Routine AskForReturn();
};

// The melds are known: the declarer may still give up.
class GiveUpCommand : public TableCommand {
    Inject<Playing> playing{this};

protected:
    void BeginPlaying();
};

class CheckGiveUpCommand : public GiveUpCommand {
    Inject<RoomModel> rooms{this};

public:
    void Execute() override;
};

class AnswerGiveUpCommand : public GiveUpCommand {
    Inject<Anouncing> anouncing{this};
    Inject<IServer> server{this};

public:
    void Execute() override;
};

} // namespace pino
