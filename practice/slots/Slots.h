#pragma once
#include <map>
#include <vector>

#include "base/Random.h"
#include "practice/Desk.h"
#include "shop/slots/SlotMachineData.h"

namespace pino::practice {

struct House;

// The slot machine. Free spins that somebody has won play the stake at which he won them; all others, which the shop or a
// reward brings, play for 10 chips. The ledger counts them all together.
class Slots {
public:
    explicit Slots(House& house);

    struct FreeSpins {
        int count = 0, stake = 0;
    };
    // Those that are played next. The others follow when they are used up.
    FreeSpins NextFreeSpins(const std::string& uid) const;

    using Line = std::vector<SlotMachineIcon>;
    Line Draw(); // what the reels show by chance

    // For operators and tests.
    struct {
        bool isOn = true;
        bool answers = true;      // off: who comes is let in and spins are booked, but nobody hears of it
        double delay = 0;         // seconds until a spin is answered
        std::string nextLine = {}; // the letters that the next spin shows
    } switches;

private:
    struct Guest {
        int score = 0;
        double lastSpin = 0, nextSpin = 0; // the second is for computer players
    };
    struct LateAnswer {
        std::string uid;
        double time;
        TypedArray answer;
    };
    void Welcome(const Account& account, nlohmann::json& answer);
    void Enter(Player& player, const TypedArray& arguments);
    void SetNextLine(Player& player, const TypedObject& parameters);
    void Play(Player& player, const TypedArray& arguments);
    void OnRoomLeft(Player& player, const SocketRoom& left);
    void Forget(Player& player) { guests.erase(player.uid); }
    void Step();

    TypedArray Spin(const Line& line, std::vector<Line>& shown);
    void AddWonSpins(const std::string& uid, int stake, int change);
    void Tell(const std::string& uid, ServerCommandTypes command, const TypedArray& arguments);
    void InviteComputers();

    House& house;
    Random random;
    SocketRoom room;
    std::map<std::string, Guest> guests; // by uid
    std::map<std::string, std::vector<Line>> shownReels; // to each when he was last here: he finds them again
    std::vector<LateAnswer> late;
};

// How many times the stake these three pay.
int PayoutOf(const std::vector<SlotMachineIcon>& line);

} // namespace pino::practice
