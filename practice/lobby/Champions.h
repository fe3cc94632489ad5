#pragma once
#include <limits>
#include <vector>

#include "practice/Desk.h"

namespace pino::practice {

class Leagues;
struct House;

// Who has played best: for the carousel in the clients' lobby.
class Champions {
public:
    Champions(House& house, const Leagues& leagues);

private:
    void OnGamePlayed(const PlayedGame& game);
    void OnRoundPlayed(const PlayedRound& round);
    void LogIn(Player& player, TypedObject& answer);
    void OnLeave(Player& player) { std::erase(newcomers, &player); }
    void Step();

    int Today() const; // as days are counted here
    // The best by `value` from that day on, with it and the rounds; nothing when nobody has played.
    TypedArray Best(const char* value, int firstDay, int endDay = std::numeric_limits<int>::max()) const;
    TypedArray BestRound(int firstDay) const;
    TypedArray LiveAwards() const;

    House& house;
    const Leagues& leagues;
    std::vector<Player*> newcomers; // who hears of the awards once the login is over
    double nextNews = 0;
    bool hasNews = false;
};

} // namespace pino::practice
