#pragma once
#include "base/Clock.h"
#include "events/TableEvents.h"
#include "game/table/CardPlayer.h"
#include "game/table/TableData.h"
#include "protocol/TableRecords.h"
#include "wiring/Inject.h"

namespace pino {

class EventDispatcher;
class IServer;
class ITableSurroundings;
class PlayerTime;
class RecentPlayersModel;
class RestartTableModel;
struct RoundEndData;

// Facts for the lobby about the table left last.
struct LastTableData {
    bool rankedFirst = false;
    bool specialRules = false;
    bool playedToEnd = false;
};

// The table the client sits at: seats, piles, whose turn it is, and where the round stands. One for the whole
// run; a new table overwrites it. What the server sends is read whole before anything changes: a message that
// does not fit throws a ProtocolError and leaves the table as it was.
class GameModel : public Injectable, public TableData {
public:
    // --- Seats
    CardPlayers serverPlayers; // in the server's order, which all messages use
    CardPlayers localPlayers;  // the same, the own seat first
    CardPlayerPtr activePlayer;
    CardPlayerPtr myPlayer;
    // As the table or the login knows him: his name may have changed in between.
    bool IsMyName(std::string_view name) const;

    // For a seat that the server names.
    const CardPlayerPtr& PlayerAt(int seat) const;
    // In the local order, round and round.
    CardPlayerPtr PlayerNextTo(const CardPlayerPtr& player, bool clockWise) const;
    // None with three players.
    CardPlayerPtr MateOf(const CardPlayerPtr& player) const;
    CardPlayerPtr TeamMate() const { return MateOf(myPlayer); }
    int TeamCount() const { return Form().Teams(); }
    void SetActivePlayer(const CardPlayerPtr& player); // tells ACTIVE_PLAYER
    // The next in playing order.
    void NextPlayer();
    // Gives the roles of this hand from the forehand on.
    void AssignHands(int forehandSeat);

    // --- Piles. hands[0] is the own one; with three players the third pile of each kind stays empty.
    CardStack dealer, discard, drag, dabb, invisible;
    std::array<CardStack, 4> hands, won, prewon;
    int dabbSize = 0;

    // Empties all piles for a new round.
    void Init();
    CardStack& Stack(PinoStack id);

    // --- Course
    bool paused = false;
    bool roundEnd = false;
    bool gameEnd = false;
    int pausesLeft = 0;
    int remainingRounds = 0;
    int longTime = 0, shortTime = 0; // milliseconds for a turn: the short one to play a card
    double leaveTime = 0;            // game time at which the own turn ran out
    bool rulesShown = false;
    std::string hostTableId, hostCardBackId; // items that decorate this table
    LastTableData lastTableData;
    std::shared_ptr<RoundEndData> roundEndData; // of the last round

    bool HasReadEnd() const; // the user, who awaits no other game either

    GamePhase Phase() const { return phase; }
    void SetPhase(GamePhase newPhase); // tells PHASE_CHANGED
    bool IsAmericanActive() const { return IsRuleActive(PinoRule::AMERICAN); }
    bool IsLateGiveUpCondition() const { return Form().HasLateGiveUp(); }
    int Jackpot() const;

    // --- Messages
    void PreSetup(const TypedArray& message);
    // Returns the index after the last element that belongs to the set-up.
    // Whoever comes back waits for missing players no longer than the others.
    std::size_t Setup(const TypedArray& message, bool isComeback = false);
    void TableSetup(const TableSetupDTO& data); // the same in one record, which no message brings today
    void ChipsGame(const TypedArray& message);

    void RoundEnd();
    void GameEnd();
    void Restart(int newRounds); // the same players go on
    void Reset();

    // --- Missing players
    int MissingPlayerCount() const;
    bool IsPlayerMissing() const { return MissingPlayerCount() > 0; }
    double RemainingMissingPlayerTime() const; // seconds; below 0 when it is over
    // A seat was left or taken again. Tells COUNTDOWN, and PLAYER_CHANGED.
    void PlayerChanged(const CardPlayerPtr& player);

    void OnInjected() override { missingPlayerTime.emplace(*clock); }

private:
    struct Seating;
    std::ptrdiff_t OwnSeat(const Seating& seating) const;
    void Seat(Seating seating);
    void Meet(const std::shared_ptr<PlayerInfo>& info); // lists him among the players met recently

    Inject<EventDispatcher> dispatcher{this};
    Inject<IServer> server{this};
    Inject<Clock> clock{this};
    Inject<ITableSurroundings> surroundings{this};
    Inject<PlayerTime> playerTime{this};
    Inject<RecentPlayersModel> recentPlayers{this};
    Inject<RestartTableModel> restartVote{this};

    GamePhase phase = GamePhase::BIDDING;
    std::optional<Stopwatch> missingPlayerTime;
    double baseMissingPlayerTime = 0;
};

} // namespace pino
