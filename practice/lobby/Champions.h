#pragma once
#include <vector>

#include "practice/Desk.h"

namespace pino::practice {

struct House;

// Who has played best: for the carousel in the clients' lobby.
class Champions {
public:
    explicit Champions(House& house);

private:
    void OnGamePlayed(const PlayedGame& game);
    void LogIn(Player& player, TypedObject& answer);
    void OnLeave(Player& player) { std::erase(newcomers, &player); }
    void Step();

    int Today() const; // as days are counted here
    // The best by `value` since that day, with it and the rounds; nothing when nobody has played.
    TypedArray Best(const char* value, int firstDay) const;
    TypedArray LiveAwards() const;

    House& house;
    std::vector<Player*> newcomers; // who hears of the awards once the login is over
    double nextNews = 0;
    bool hasNews = false;
};

} // namespace pino::practice
