#pragma once
#include "game/commands/TableCommand.h"

namespace pino {

class Anouncing;
class IServer;
class Melding;
class PlayerTime;
class Playing;
class TeamScore;

// At each change of the phase: the declarer melds first.
class InitMeldingCommand : public TableCommand {
    Inject<Melding> melding{this};

public:
    void Execute() override;
};

// The next one melds. If it is the user, the best melds are chosen already.
class CheckShowMeldingCommand : public TableCommand {
    Inject<Melding> melding{this};

public:
    void Execute() override;
};

class SelectMeldingCommand : public TableCommand {
    Inject<Melding> melding{this};

public:
    void Execute() override;
};
class UnselectMeldingCommand : public TableCommand {
    Inject<Melding> melding{this};

public:
    void Execute() override;
};
class SelectBestMeldingCommand : public TableCommand {
    Inject<Melding> melding{this};

public:
    void Execute() override;
};

class SendMeldingCommand : public TableCommand {
    Inject<IServer> server{this};
    Inject<Melding> melding{this};
    Inject<PlayerTime> playerTime{this};

public:
    void Execute() override;
};

// Anybody's melds, for all to see.
class ShowMeldingCommand : public TableCommand {
    Inject<Anouncing> anouncing{this};
    Inject<Melding> melding{this};
    Inject<TeamScore> teamScore{this};

public:
    void Execute() override;
};

class SendMeldSeenCommand : public TableCommand {
    Inject<IServer> server{this};

public:
    void Execute() override;
};

// When all have seen them, the next one melds; after the last one the first trick begins, or a given up round ends.
class ReceivedMeldSeenCommand : public TableCommand {
    Inject<Anouncing> anouncing{this};
    Inject<Melding> melding{this};
    Inject<Playing> playing{this};

public:
    void Execute() override;
};

} // namespace pino
