#pragma once
#include <array>
#include <memory>

#include "people/RequestedPlayer.h"
#include "shop/slots/SlotMachineData.h"
#include "wiring/EventDispatcher.h"
#include "wiring/Inject.h"

namespace pino {

class Clock;
class KavrinUser;
class Settings;
class World;

// Somebody at the machine. Whoever has not played for two minutes counts as inactive.
class SlotMachinePlayer {
public:
    static constexpr int INACTIVITY_TIME = 120;

    SlotMachinePlayer(std::shared_ptr<PlayerInfo> info, int secondsInactive, int aScore, const Clock& aClock);
    bool IsActive() const { return GetSecondsInactive() < INACTIVITY_TIME; }
    double GetSecondsInactive() const;
    void ResetInactiveTime();
    // The active ones first, then who has won more.
    friend bool operator<(const SlotMachinePlayer& a, const SlotMachinePlayer& b);

    RequestedPlayer player;
    int score = 0;

private:
    const Clock* clock;
    double lastActive; // in real time
};

// The slot machine, as the service tells it: one for all contexts. The service alone decides what a spin brings.
class SlotMachineModel : public Injectable {
public:
    static constexpr int REQUIRED_ROUNDS = 10; // of Pinochle, before somebody may play
    static constexpr int MAX_AUTO_SPINS = 100;
    static constexpr std::array betValues{1, 5, 10, 50, 100, 500, 1000, 5000};

    // These take a message completely or, when it does not fit, not at all.
    void Init(const TypedArray& answer); // each time the screen opens
    void ReadResult(const TypedArray& answer, int stake);
    // Gives up waiting for the answer to a spin. Whoever shows the machine hears SlotmachineEvent::ERROR.
    void AbandonSpin();

    int GetBet() const { return freespinData.HasFreeSpins() ? freespinData.freespinValue : betValues[betIndex]; }
    bool CanChangeBet(int step) const; // not while free spins are left, or with auto play
    void ChangeBet(int step);
    bool AutoPlay() const { return autoPlay; }
    void SetAutoPlay(bool isOn);
    bool IsAutoPlayOver() const; // after its last spin, or before one that costs more than those that the player has seen

    void UpdateFreespins(int count, int value);

    void AddPlayer(std::shared_ptr<PlayerInfo> info);
    void PlayerScored(const std::string& name, int score);
    SlotMachinePlayer* GetOwnPlayer();
    void SortPlayers();

    std::vector<ReelModel> reels;
    PaytableData payTableData;
    std::vector<SlotMachinePlayer> players; // sorted
    ResultData resultData;
    int wonChips = 0; // by the last spin that won any, since the screen was opened
    FreespinData freespinData;
    bool initialized = false;
    bool running = false;    // a spin is not answered yet
    bool isFreeSpin = false; // whether the last one is
    int spins = 0;           // the number of the last one
    int autoSpins = MAX_AUTO_SPINS; // how many are left until auto play ends
    bool isWatched = false; // the reels are on the screen: what they bring is not told before they stand

private:
    void CheckAddPlayer(std::shared_ptr<PlayerInfo> info, int secondsInactive, int score);
    void CheckFreeSpinChanged(int value);
    void AddFreespins(int count, int newBetIndex);

    Inject<EventDispatcher> dispatcher{this};
    Inject<KavrinUser> user{this};
    Inject<pino::Settings> settings{this};
    Inject<World> world{this};
    int betIndex = 0;
    bool autoPlay = false;
    int autoBet = 0; // the smallest since auto play began
    int ownScore = 0; // since the start of the program, or since another account came
    std::string scoredUid;
};

} // namespace pino
