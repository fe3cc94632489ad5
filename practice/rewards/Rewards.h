#pragma once
#include "practice/Desk.h"

namespace pino::practice {

struct House;

// Who comes back day after day climbs a ladder of five days, and stays on the last one while he does. Each day's reward is
// booked at the first login; clients only show it. The ladder begins on the day after the first one.
class Rewards {
public:
    explicit Rewards(House& house);
    // What the reward of a day brings.
    static int ChipsOf(int level, bool hasPremium);
    // The same chips once more, for a video; however often it is asked for. False when the day of the last visit has brought none.
    bool GrantAgain(const Account& account);

private:
    void Welcome(const Account& account, nlohmann::json& answer);
    void LogIn(Player& player, TypedObject& answer);
    int Grant(const Player& player);
    void OnRoomLeft(Player& player, const SocketRoom& room);

    House& house;
};

} // namespace pino::practice
