/*
 * Pits ComputerPlayer against simpler card choosers and reports how strongly it plays, besides the
 * time per game. Against plays rounds on one of the table forms, asks ComputerPlayer for each
 * decision of seat 0's team, and takes the other teams' cards from AnyCard or CasualCard. Scores
 * are summed per team, and the counters give the share of games won and the mean lead.
 */
#include <benchmark/benchmark.h>

#include "game/rules/Tricks.h"
#include "practice/table/ComputerPlayer.h"

// How well the computer players play their cards, and how long they think.

namespace pino {
namespace {

using practice::RoundStep;
using practice::SeatView;

using enum PinoRule;

// The benchmark's range argument is an index into this list, so DenseRange(0, 5) below has to
// change along with its length.
const std::array<rules::TableForm, 6> forms = {{{3, {}},
                                                {4, {}},
                                                {3, {BIGGER_DECK}},
                                                {4, {BIGGER_DECK}},
                                                {3, {BIGGER_DECK, AMERICAN}},
                                                {4, {BIGGER_DECK, NO_DABB, AMERICAN, TRADING}}}};

using Opponent = CardFace (*)(const SeatView& view, Random& random);

// May be illegal: then the table asks again.
CardFace AnyCard(const SeatView& view, Random& random) {
    return view.hand[random.Below(static_cast<int>(view.hand.size()))];
}

// Leads aces, takes what can be taken as cheaply as possible, and feeds the partner's tricks.
CardFace CasualCard(const SeatView& view, Random&) {
    const CardSuit trump = view.MeldRules().trump;
    const rules::CardSet legal = rules::LegalCards(view.hand, view.trick, trump, view.form.rules);
    // Ranks the cards of one hand against each other. With rank 4, a card that takes the trick is
    // worth 10 - 2 = 8, or 5 as trump; one that leaves it to the partner 14, and one that loses it
    // -4.
    const auto value = [&](CardFace card) {
        const int rank = practice::RankIndex(practice::KindOf(card));
        if (view.trick.empty()) return card.value == CardValue::ACE ? 20.0 : -rank;
        std::vector<CardFace> trick = view.trick;
        trick.push_back(card);
        const int winner = rules::TrickWinner(trick, trump);
        if (winner + 1 == static_cast<int>(trick.size())) return 10 - 0.5 * rank - (card.suit == trump ? 3 : 0);
        // The winner is a position in the trick; counting the seats round from the leader turns it
        // into a seat, and so into a team.
        return view.form.Team(view.form.SeatsFrom(view.leader)[winner]) == view.form.Team(view.seat) ? 10.0 + rank : -rank;
    };
    int best = -1;
    // Of equal cards the first stays, for only a greater value replaces it. At least one card must
    // be legal, or best is still -1 afterwards.
    for (int i = 0; i < static_cast<int>(view.hand.size()); ++i)
        if (legal.Contains(i) && (best < 0 || value(view.hand[i]) > value(view.hand[best]))) best = i;
    return view.hand[best];
}

// Games of twelve rounds. All bid, lay away and announce alike, but only the team of seat 0 thinks about its cards.
void Against(benchmark::State& state, Opponent choose) {
    const rules::TableForm& form = forms[state.range(0)];
    // Both the deals and AnyCard draw from this generator, so the two benchmarks share only their
    // first deal on each form.
    Random random(1);
    std::vector<practice::ComputerPlayer> players;
    for (int seat = 0; seat < form.players; ++seat) players.emplace_back(seat);
    double games = 0, won = 0, ahead = 0;
    for (auto _ : state) {
        std::array<int, 4> points{};
        for (int i = 0; i < 12; ++i) {
            const int forehand = i % form.players;
            practice::TableRound round(form, forehand, rules::ShuffleAndDeal(form, random.Engine()));
            round.Bid(forehand, rules::OPENING_BID);
            while (round.Open().step != RoundStep::OVER) {
                const int seat = round.Open().turn;
                const SeatView view = round.SeenBy(seat);
                if (view.step == RoundStep::CONFIRM)
                    for (int each = 0; each < form.players; ++each) round.ConfirmMelds(each);
                else if (view.step == RoundStep::PLAY && form.Team(seat) != 0)
                    round.Play(seat, choose(view, random));
                else
                    TakeTurn(players[seat], view, round);
            }
            for (int team = 0; team < form.Teams(); ++team) points[team] += round.Score(team);
        }
        // Looks only at teams that exist: an unused entry of 0 would otherwise beat a negative
        // total.
        const int best = *std::max_element(points.begin() + 1, points.begin() + form.Teams());
        ++games;
        // A tie is no win, and a lost game lowers ahead by the points that were missing.
        won += points[0] > best;
        ahead += points[0] - best;
    }
    state.counters["won"] = won / games;
    state.counters["ahead"] = ahead / games;
}
BENCHMARK_CAPTURE(Against, RandomCards, AnyCard)->DenseRange(0, 5)->Iterations(200)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Against, CasualCards, CasualCard)->DenseRange(0, 5)->Iterations(200)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace pino
