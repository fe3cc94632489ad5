#pragma once
#include <memory>
#include <vector>

namespace pino::practice {

struct Account;

// A game that was played to its end, whoever played: see Desk::OnGamePlayed.
struct PlayedGame {
    struct Seat {
        std::shared_ptr<Account> account;
        int chips = 0; // won or lost
        bool isWon = false;
    };
    int rounds = 0;
    std::vector<Seat> seats;
};

} // namespace pino::practice
