#pragma once
#include "game/commands/TableCommand.h"

namespace pino {

class Anouncing;
class IServer;
class Playing;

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
};

// The melds are known: the declarer may still give up.
class CheckGiveUpCommand : public TableCommand {
    Inject<Anouncing> anouncing{this};
    Inject<IServer> server{this};
    Inject<Playing> playing{this};

public:
    void Execute() override;

private:
    void Ask();
    void OnGiveUp();
    void OnPlay();
    void BeginPlaying();
};

} // namespace pino
