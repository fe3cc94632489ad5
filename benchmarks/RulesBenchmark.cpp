/*
 * Measures the rules without any screen: whole random rounds over all forms of the table, and the
 * single question of which cards may be played. Both use a fixed seed, so that runs can be
 * compared. They check as well as time: a round that reports a fault, or a legality check that
 * allocates memory, ends the benchmark with an error.
 */
#include <benchmark/benchmark.h>

#include "Allocations.h"
#include "game/RandomRound.h"

namespace pino::rules {
namespace {

// Whole rounds with dealing, bidding, melds and tricks; 10,000 of each form of the table.
void PlayRounds(benchmark::State& state) {
    const auto forms = AllForms();
    std::mt19937_64 random(7);
    for (auto _ : state) {
        for (const TableForm& form : forms) {
            RandomRound round(form, random);
            round.Play();
            if (!round.Fault().empty()) state.SkipWithError(round.Fault().data());
        }
    }
    // One pass plays a round of each form, so items are rounds: 10,000 passes over, say, 6 forms
    // would count 60,000.
    state.SetItemsProcessed(state.iterations() * static_cast<std::int64_t>(forms.size()));
}
BENCHMARK(PlayRounds)->Iterations(10'000)->Unit(benchmark::kMicrosecond);

void CheckLegalCards(benchmark::State& state) {
    std::mt19937_64 random(7);
    const TableForm form{4, {}};
    const Deal deal = ShuffleAndDeal(form, random);
    // Three cards of the first hand stand in for a trick that the second hand has to follow.
    const std::span trick = std::span(deal.hands[0]).first(3);
    const std::int64_t before = Allocations();
    // The allocations are counted over 1000 calls before the timed loop, so the benchmark's own
    // memory is not in the count.
    for (int i = 0; i < 1000; ++i)
        benchmark::DoNotOptimize(LegalCards(deal.hands[1], trick, CardSuit::CLUBS, form.rules));
    if (Allocations() != before) state.SkipWithError("the check allocates");
    for (auto _ : state)
        benchmark::DoNotOptimize(LegalCards(deal.hands[1], trick, CardSuit::CLUBS, form.rules));
}
BENCHMARK(CheckLegalCards);

} // namespace
} // namespace pino::rules
