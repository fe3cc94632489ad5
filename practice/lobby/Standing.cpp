#include "practice/lobby/Standing.h"

#include <algorithm>
#include <cmath>

#include "practice/profile/Items.h"

namespace pino {

namespace {
constexpr int experiencePerRound = 10;
constexpr int experienceForVictory = 30;
constexpr int chipsPerLevel = 20;
constexpr int wholeGame = 1000; // completion, in tenths of a percent
} // namespace

int ExperienceFor(int level) {
    return 100 + 50 * (level - 1);
}

Progress FinishGame(Account& account, const Outcome& outcome) {
    account.roundsPlayed += outcome.rounds;
    account.leagueScore += outcome.isWon ? 3 : 1;
    account.trust += 0.1 * (1 - account.trust);
    const double expected = 1 / (1 + std::pow(10, (outcome.opponentsElo - account.elo) / 400));
    account.elo += int(std::lround(24 * ((outcome.isWon ? 1 : 0) - expected)));
    // Quick at the beginning; a good player settles between 30 and 40.
    account.skill += outcome.isWon ? (45 - account.skill) * 0.06 : -account.skill * 0.02;

    const int base = experiencePerRound * outcome.rounds;
    const int victory = outcome.isWon ? experienceForVictory : 0;
    TypedArray levelUps;
    int rewards = 0;
    if (account.level < MAX_LEVEL) account.experience += base + victory;
    while (account.level < MAX_LEVEL && account.experience >= ExperienceFor(account.level)) {
        account.experience -= ExperienceFor(account.level++);
        const int reward = chipsPerLevel * account.level;
        rewards += reward;
        levelUps.Add(
            TypedArray{Short(account.level), Int(ExperienceFor(account.level)), Int(reward), ItemsOfLevel(account.level)});
    }
    return {{Int(base), Int(victory), Short(wholeGame), Int(base + victory), Short(account.level),
             Int(account.experience), Int(outcome.stake), levelUps},
            rewards};
}

void AbandonGame(Account& account) {
    account.trust *= 0.9;
}

} // namespace pino
