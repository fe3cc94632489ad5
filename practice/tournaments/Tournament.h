#pragma once
#include <functional>
#include <limits>
#include <memory>
#include <string>
#include <vector>

#include "base/Random.h"
#include "practice/People.h"
#include "practice/tournaments/Plan.h"

namespace pino::practice {

class Lobby;
struct House;

// One tournament, from the first entry to the last prize. Its players wait in a room of their own; the matches are played
// at ordinary tables, all at the same time. Computer players fill it up.
class Tournament : public IMatch {
public:
    enum class Phase : Byte { INITIALIZED, STARTING, PLAYING, STOPPING, FINISHED };
    enum class Presence : Byte { IN_LOBBY, ABSENT, DISQUALIFIED }; // at a table counts as there

    struct Entrant {
        std::shared_ptr<Account> account;
        std::unique_ptr<Player> computer = {}; // none for people
        Presence presence = Presence::ABSENT;
        int score = 0, matches = 0, payout = 0;
        int lastSeat = 0; // the match that he last had a seat in, from 1
        bool knowsPrizes = false;

        bool CanWin() const { return presence != Presence::DISQUALIFIED; }
    };

    static constexpr int openSeconds = 900; // before the start people may come in

    Tournament(House& house, Lobby& lobby, int id);

    const Plan plan;
    std::function<void(Tournament&)> onFinished; // the payouts are known
    std::function<void(Tournament&)> onAborted;  // there were too few players
    std::function<bool(const Player&)> awaitsPrize; // of any tournament

    const std::vector<Entrant>& Entrants() const { return entrants; }
    Phase CurrentPhase() const { return phase; }
    bool IsFull() const { return int(entrants.size()) >= plan.maxPlayers; }
    double TimeToStart() const;
    bool CanBeForgotten() const;

    void Enroll(const std::shared_ptr<Account>& account);
    void Cancel(const Account& account);
    void Greet(Player& player); // who has logged in
    bool HasPrizeFor(const Player& player); // soon
    // Into the waiting room, or back to the table. Throws a Refusal.
    void Enter(Player& player);
    void SendState(Player& player) const;
    void Step();
    // The player has left the service or this room.
    void Forget(Player& player);
    const SocketRoom& Room() const { return room; }

    void OnMatchOver(Table& table, const std::vector<int>& points) override;
    void OnMatchLeft(const Player& player, bool isOnPurpose) override;
    void OnMatchResumed(Player& player) override;
    void ReturnFromMatch(Player& player) override;

private:
    Entrant* Find(const Account& account);
    void Add(Entrant entrant);
    void AddComputers();
    void SetPresence(Entrant& entrant, Presence presence);
    void Broadcast(ServerCommandTypes command, const TypedArray& arguments) const;
    void Call(Player& player);
    void CallAll();
    double SecondsLeft() const; // of this phase: to the next match, or to the end of the last one
    Phase WantedPhase() const;
    bool CallsToNext() const; // those who are elsewhere
    void StartMatch();
    void Seat(std::vector<Player*> players);
    bool SeatsLatecomers() const;
    void SeatLatecomers();
    void WarnOfEnd(const Table& table, Player& player) const; // if that is near
    void AwardSoon();
    void EndMatch();
    void PlayUnseen(bool mustEnd = false);
    void Score(const std::vector<Player*>& players, const std::vector<int>& points);
    void Finish();
    void TellPrizes(Player& player);
    void Abort();
    std::vector<Entrant*> Standings();
    std::vector<Table*> Tables() const;

    House& house;
    Lobby& lobby;
    Random random;
    SocketRoom room;
    std::vector<Entrant> entrants; // in the order in which they came
    std::vector<std::unique_ptr<Player>> standIns; // they fill a table and win nothing
    std::vector<std::vector<Player*>> unseen;      // tables without people that are still to be played
    std::optional<QuickGame> unseenGame;           // at the last one
    std::vector<std::pair<std::string, double>> returning; // uids, and until when they look at the result
    Phase phase = Phase::INITIALIZED;
    int matchesStarted = 0;
    int lastCall = 0; // the match that it was to, from 1
    double awardsAt = std::numeric_limits<double>::max(); // earlier than planned when nobody plays any more
    bool isMatchRunning = false;
};

} // namespace pino::practice
