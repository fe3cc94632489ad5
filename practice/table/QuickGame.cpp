/*
 * Lets computer players play rounds against one another, leaves their decisions to TakeTurn and
 * adds up the scores by seat. std::async keeps copies of the arguments, so Play can run on another
 * thread or later, after the caller's own are gone.
 */
#include "practice/table/QuickGame.h"

#include "base/Random.h"
#include "practice/table/ComputerPlayer.h"

namespace pino::practice {

namespace {

// They decide faster, and a little worse, than at a table with people.
constexpr int quickWorlds = 2;

QuickResult Play(const rules::TableForm& form, int rounds, Random random) {
    std::vector<ComputerPlayer> players;
    for (int seat = 0; seat < form.players; ++seat) players.emplace_back(random.Engine()(), quickWorlds);
    QuickResult result{std::vector(std::size_t(form.players), 0), {}};
    int forehand = random.Below(form.players);
    for (int i = 0; i < rounds; ++i, forehand = form.Next(forehand)) {
        TableRound& round = result.rounds.emplace_back(form, forehand, rules::ShuffleAndDeal(form, random.Engine()));
        while (round.Open().step != RoundStep::OVER) {
            const OpenRound& open = round.Open();
            if (open.step == RoundStep::CONFIRM) {
                // The round leaves CONFIRM only with the last of these calls, so none of them is
                // refused.
                for (int seat = 0; seat < form.players; ++seat) round.ConfirmMelds(seat);
            } else if (open.step == RoundStep::BID && open.bidding.Value() == 0) {
                round.Bid(open.turn, rules::OPENING_BID); // whoever begins must
            } else {
                TakeTurn(players[std::size_t(open.turn)], round.SeenBy(open.turn), round);
            }
        }
        for (int seat = 0; seat < form.players; ++seat) result.points[std::size_t(seat)] += round.Score(form.Team(seat));
    }
    return result;
}

} // namespace

// Without isAside the work waits for Result and runs on the thread that calls it. With it, the
// library may choose either way; IsReady also counts a game that waits like this as ready.
QuickGame::QuickGame(const rules::TableForm& form, int rounds, std::uint64_t seed, bool isAside)
    : result(std::async(isAside ? std::launch::async | std::launch::deferred : std::launch::deferred, Play, form, rounds, Random(seed))) {}

} // namespace pino::practice
