#pragma once
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "base/Json.h"
#include "base/Signal.h"
#include "protocol/Value.h"
#include "runtime/Routine.h"
#include "tournaments/model/Titles.h"
#include "ui/lists/DataItem.h"
#include "wiring/Inject.h"

namespace pino {

class EventDispatcher;
class SceneObject;
class ScreenModel;
class World;
struct RoomModel;

// In seconds.
namespace tournament_times {
inline constexpr double LOBBY_OPEN = 15 * 60;       // before the start the waiting room opens
inline constexpr double CANCELLATION = 60 * 60;     // up to then one may withdraw
inline constexpr double WARNING = 15 * 60;          // who has enrolled is reminded
inline constexpr double SUGGESTED_JOIN = 5 * 60;    // and once more, by the device
inline constexpr double VISIBLE_BEFORE_START = 4 * 60 * 60;
inline constexpr double JOIN_GRACE = 50;            // a match has just begun
inline constexpr double VISIBLE_AFTER_END = 5 * 60; // results are near
} // namespace tournament_times

// What the user's next tournament is doing.
enum class TournamentPreviewStatus { DEFAULT, START, SOON, NEXT_MATCH_NOW, MATCH_RUNNING, RESULTS, CLOSED };

// What is known from the login on, for reminders and the competition screen.
struct TournamentData {
    int id = 0;
    double duration = 0; // all matches, in seconds
    bool isGuess = false; // nobody has told how long it takes
    int numMatches = 0;
    Clock::WallTime startsAt;
    bool iAmRegistered = false;
    std::string titleTerm;
    int bet = 0;
    float tribute = 0; // the house's share of the fee
    int bonus = 0;
    int maxPlayers = 0;
    bool warned = false;   // that it starts soon, or need not be
    bool informed = false; // there was a badge for it
    bool noticed = false;  // the competition screen has shown it

    static std::shared_ptr<TournamentData> Read(const TypedArray& row);

    double MatchDuration() const { return duration / std::max(numMatches, 1); }
    double TimeToStart(Clock::WallTime now) const { return std::chrono::duration<double>(startsAt - now).count(); }
    int CurrentMatch(Clock::WallTime now) const; // from 0
    double MatchStartedSince(Clock::WallTime now) const;
    TournamentPreviewStatus Status(Clock::WallTime now) const;
    int Jackpot() const { return TournamentJackpot(bet, tribute, bonus, maxPlayers); }
    bool HasFixedPot() const { return Jackpot() == bonus; } // without a fee
};
using TournamentDataPtr = std::shared_ptr<TournamentData>;

// A row of the lists.
struct TournamentDetailData : IDataItem {
    bool IsSame(const IDataItem& other) const override {
        const auto* tournament = dynamic_cast<const TournamentDetailData*>(&other);
        return tournament && tournament->id == id;
    }
    mutable Signal<> onChanged; // by enrolling or withdrawing
    int id = 0;
    int numMatches = 0;
    Clock::WallTime startsAt;
    bool isOver = false;
    TournamentTitle title;
    int imageId = 0;
    int chips = 0; // the fee
    float tribute = 0;
    int bonus = 0;
    std::vector<int> rules;
    int numRounds = 0;
    int maxPlayers = 0, numPlayers = 0, playersPerTable = 0;
    std::string imageUrl;
    bool iAmRegistered = false;

    static std::shared_ptr<TournamentDetailData> Read(const TypedArray& row);
    static std::shared_ptr<TournamentDetailData> Read(const Json& finished);

    double TimeToStart(Clock::WallTime now) const { return std::chrono::duration<double>(startsAt - now).count(); }
    int Jackpot() const { return TournamentJackpot(chips, tribute, bonus, maxPlayers); }
    bool HasFixedPot() const { return Jackpot() == bonus; } // without a fee
};
using TournamentDetailPtr = std::shared_ptr<const TournamentDetailData>;

// The service's tournaments, as far as the client knows them. One for all contexts.
class TournamentModel : public Injectable, public Tracked {
public:
    void Reset(); // before a login: the lists come anew
    void AddRegisteredTournaments(const Json& ids);
    void AddConfig(const Json& config);
    void AddTournaments(const TypedArray& rows);
    // None: the list stays as it is, and is shown again.
    void AddUpcommingTournaments(const TypedArray* rows);
    void AddFinishedTournaments(const Json& rows);
    void RemoveTournament(int id);
    // What the player has before him about a tournament. An older one is gone: it is no longer true.
    void SetNotice(int id, SceneObject* popup);
    bool HasNotice(int id) const;

    bool AmIRegistered(int id) const { return registered.contains(id); }
    void SetRegistered(int id, bool isRegistered);
    void SetOver(int id); // maybe before its time
    bool IsOver(int id) const; // false, too, for one of which nobody knows when

    // What concerns the user next: none when nothing starts within four hours.
    TournamentDataPtr GetNextPreviewTournament() const;
    // The one he is playing, or about to.
    TournamentDataPtr GetMyCurrentPreviewTournament() const;
    // The one that he has enrolled in and whose waiting room is open; none once it has begun.
    TournamentDataPtr GetMySoonTournament() const;

    std::vector<std::shared_ptr<TournamentDetailData>> upcoming, finished;
    bool isRetrievingResults = false;
    int wanted = 0;         // whose waiting room he has asked for last
    float cancelRefund = 0; // the share of the fee that whoever withdraws gets back

    void OnInjected() override;

private:
    void AddPreview(const TournamentDetailData& tournament);
    static Routine CheckForUpcomming(Ref<TournamentModel> self);
    bool IsInLobby() const;
    void Check();
    double SecondsToCheck() const;
    Clock::WallTime Now() const;

    Inject<EventDispatcher> dispatcher{this};
    Inject<RoomModel> rooms{this};
    Inject<ScreenModel> screens{this};
    Inject<World> world{this};

    std::vector<TournamentDataPtr> previews; // by start
    std::set<int> registered;
    std::map<int, Ref<SceneObject>> notices; // by tournament
};

} // namespace pino
