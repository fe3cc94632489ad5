/*
 * Turns the points of a finished game into net chips, experience, levels and ratings. Judge
 * computes who has won and what it brings without changing an account; its result then feeds
 * FinishGame, which does. Chips, with those for new levels, are only reported here, and the caller
 * books them.
 */
#include "practice/lobby/Standing.h"

#include <algorithm>
#include <cmath>

#include "practice/lobby/Lobby.h"
#include "practice/profile/Items.h"

namespace pino::practice {

namespace {
constexpr int experiencePerRound = 10;
constexpr int experienceForVictory = 30;
constexpr int chipsPerLevel = 20;
constexpr int wholeGame = 1000; // completion, in tenths of a percent
} // namespace

// Level 1 takes 100, level 2 takes 150, level 99 takes 5000. The 0 at the highest level is no
// threshold, so check the level first.
int ExperienceFor(int level) {
    return level < MAX_LEVEL ? 100 + 50 * (level - 1) : 0;
}

PlayedGame Judge(const TableTerms& terms, const std::vector<Player*>& players, const std::vector<int>& points) {
    const int best = *std::ranges::max_element(points);
    // Whoever shares the best points shares the jackpot, and the remainder is dropped: 100 among
    // three gives 33 each.
    const int share =
        rules::Jackpot(terms.stake, terms.seats, TRIBUTE) / int(std::ranges::count(points, best));
    PlayedGame game{.rounds = terms.rounds, .seats = {}};
    for (std::size_t seat = 0; seat < players.size(); ++seat) {
        const bool isWon = points[seat] == best;
        game.seats.push_back({players[seat]->account, (isWon ? share : 0) - terms.stake, isWon});
    }
    return game;
}

static Progress FinishGame(Account& account, int rounds, int stake, bool isWon, double opponentsElo) {
    account.roundsPlayed += rounds;
    account.trust += 0.1 * (1 - account.trust);
    // Among equals 0.5 is expected, so a victory brings 12 and a defeat costs 12; against
    // opponents 400 lower it is 2 and 22.
    const double expected = 1 / (1 + std::pow(10, (opponentsElo - account.elo) / 400));
    account.elo += int(std::lround(24 * ((isWon ? 1 : 0) - expected)));
    // Quick at the beginning; a good player settles between 30 and 40.
    account.skill += isWon ? (45 - account.skill) * 0.06 : -account.skill * 0.02;

    const int base = experiencePerRound * rounds;
    const int victory = isWon ? experienceForVictory : 0;
    TypedArray levelUps;
    int rewards = 0;
    if (account.level < MAX_LEVEL) account.experience += base + victory;
    while (account.level < MAX_LEVEL && account.experience >= ExperienceFor(account.level)) {
        // The old level sets the price, the new one the reward: 130 experience at level 1 leaves
        // 30 at level 2 and brings 40 chips.
        account.experience -= ExperienceFor(account.level++);
        const int reward = chipsPerLevel * account.level;
        rewards += reward;
        levelUps.Add(
            TypedArray{Short(account.level), Int(ExperienceFor(account.level)), Int(reward), ItemsOfLevel(account.level)});
    }
    return {{Int(base), Int(victory), Short(wholeGame), Int(base + victory), Short(account.level),
             Int(account.experience), Int(stake), levelUps},
            rewards};
}

std::vector<Progress> FinishGame(const PlayedGame& game, int stake) {
    double elo = 0;
    for (const auto& seat : game.seats) elo += seat.account->elo;
    const double others = double(game.seats.size()) - 1;
    // All averages are taken before the first account changes, or later seats would be rated
    // against new values.
    std::vector<double> opponents;
    for (const auto& seat : game.seats) opponents.push_back((elo - seat.account->elo) / others);
    std::vector<Progress> progress;
    for (std::size_t i = 0; i < game.seats.size(); ++i)
        progress.push_back(FinishGame(*game.seats[i].account, game.rounds, stake, game.seats[i].isWon, opponents[i]));
    return progress;
}

void AbandonGame(Account& account) {
    account.trust *= 0.9;
}

} // namespace pino::practice
