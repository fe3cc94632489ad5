#pragma once
#include <memory>
#include <string>
#include <vector>

#include "base/Clock.h"
#include "base/Signal.h"
#include "people/PlayerInfo.h"
#include "tournaments/model/Titles.h"
#include "wiring/Inject.h"

namespace pino {

class EventDispatcher;
class World;

// As the game server numbers them.
enum class TournamentStatus { INITIALIZED, STARTING, PLAYING, STOPPING, FINISHED, AWARD_CEREMONY };
enum class TournamentPlayerStatus { IN_LOBBY, ABSENT, DISQUALIFIED };

struct TournamentPlayer {
    Signal<> onUpdate;
    std::shared_ptr<PlayerInfo> playerInfo;
    TournamentPlayerStatus status = TournamentPlayerStatus::IN_LOBBY;
    int score = 0, matchesPlayed = 0;
    int payout = 0;
    int joinIndex = 0; // who came first is ahead of his equals
    int rank = 0;      // 0 before the first match

    bool IsDisqualified() const { return status == TournamentPlayerStatus::DISQUALIFIED; }
};
using TournamentPlayerPtr = std::shared_ptr<TournamentPlayer>;

// The waiting room of the tournament that the user plays: its players, the best first. One for all contexts; tables show
// which match it is.
class TournamentLobby : public Injectable {
public:
    int id = 0;
    TournamentTitle title;
    int imageId = 0;
    std::vector<int> rules;
    TournamentStatus status = TournamentStatus::INITIALIZED;
    int jackpot = 0;
    int matchesStarted = 0, matchesTotal = 0, roundsPerMatch = 0, playersPerTable = 0;
    double timePerMatch = 0; // seconds
    bool isUpToDate = false; // else the standings are on their way
    Clock::WallTime startsAt;

    const std::vector<TournamentPlayerPtr>& Players() const { return players; }
    // From 1: the one that is called or played. Whoever sits down to play it hears no more than that it was called.
    int CurrentMatch() const { return matchesStarted + (status == TournamentStatus::STARTING ? 1 : 0); }
    double GetCountDown() const; // seconds, from when it arrived

    // --- What the game server tells. What cannot be read throws and changes nothing.
    void Sync(const TypedArray& message);
    void UpdateState(const TypedArray& message);
    void AddPlayer(const TypedArray& message);
    void Remove(const TypedArray& message);
    void UpdateUser(const TypedArray& message);
    void UpdateUserState(const TypedArray& message);
    void UpdateUserScores(const TypedArray& message);
    void DistributePayouts(const TypedArray& message);

private:
    TournamentPlayerPtr Find(const std::string& uid) const;
    void PlayersChanged();
    void StartCountDown(double seconds);

    Inject<EventDispatcher> dispatcher{this};
    Inject<World> world{this};
    std::vector<TournamentPlayerPtr> players;
    double countDownEnd = 0; // in real time
};

} // namespace pino
