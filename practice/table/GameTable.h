#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <vector>

#include "base/Clock.h"
#include "game/rules/Table.h"
#include "protocol/GameMessages.h"

namespace pino::practice {

struct TableOptions {
    int players = 3; // or 4
    int rounds = 3;
    rules::RuleSet rules;
    int stake = 0;
    std::array<bool, 4> isComputer{}; // by seat
    bool isSingleGame = false;        // nobody is asked for another one
};

struct TableResult {
    std::vector<int> points; // by seat
};

class TableRound;

// What a table needs from the service that opened it. The table knows cards and seats, the service knows
// people: it sends GAME_PRE_SETUP and GAME_SETUP before it makes the table, GAME_RESULT when the game is
// over, and tells the others who left and who came.
class ITableHost {
public:
    virtual ~ITableHost() = default;
    // Seat -1 is everybody. The table talks to computer players too, so that who listens hears the whole
    // game; the host drops it.
    virtual void Send(int seat, ServerCommandTypes command, TypedArray arguments) = 0;
    virtual void Send(int seat, ServerCommandTypes command, TypedObject parameters) = 0;
    // The player let the turn time pass, and a computer player has taken over. The host puts the client out.
    virtual void OnTimeExpired(int seat) = 0;
    // Once per game, after the last END_ROUND. Another game may follow when all agree.
    virtual void OnGameOver(const TableResult& result) = 0;
    virtual void OnAnotherGame() {}
    // Nothing more comes from this table; the host may destroy it, but not inside this call.
    virtual void OnClosed() = 0;
};

// One table on which a game of Pinochle is played by the rules. Whoever sits at a computer's seat plays by
// itself. Nothing is sent before the first Step.
class GameTable {
public:
    // In milliseconds, for GAME_PRE_SETUP.
    static constexpr int LONG_TURN = 60000, SHORT_TURN = 30000;
    static constexpr int PAUSES = 3;

    // The rules must go together: see rules::TableForm::IsPlayable.
    GameTable(ITableHost& host, const TableOptions& options, std::uint64_t seed, const Clock& clock);
    // Goes on where Save was called, in another run of the service; whoever has to act has all his time again.
    GameTable(ITableHost& host, const TableOptions& options, std::uint64_t seed, const Clock& clock, const nlohmann::json& saved);
    ~GameTable();

    // Every request of a seated client that belongs to the table. What the rules forbid, or comes out of
    // turn, is ignored; a message that is not what it should be throws a ProtocolError.
    void OnRequest(int seat, ServerCommandTypes command, const TypedArray& arguments);
    // A computer player takes over.
    void OnLeave(int seat);
    // The player takes the seat again.
    void OnReturn(int seat);
    void Step();
    nlohmann::json Save() const;

    // For SYNCHRONIZE, after the set-up; what is not in it follows by its own message.
    void WriteState(TypedArray& message, int seat) const;
    void RepeatQuestion(int seat) const;
    int UsedTime() const; // of this turn, in milliseconds
    bool IsPaused() const;
    int PausesLeft() const;

    // For PLAYER_JOINED_LATELY and the table list.
    int Points(int seat) const;
    int RoundsLeft() const;
    bool WantsAnotherGame(int seat) const; // has said yes; the others may still think
    // All cards open, for tests; none before the first round.
    const TableRound* Round() const;

private:
    struct Implementation;
    std::unique_ptr<Implementation> implementation;
};

} // namespace pino::practice
