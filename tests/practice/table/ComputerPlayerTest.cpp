#include <gtest/gtest.h>

#include "practice/table/ComputerPlayer.h"

namespace pino::practice {
namespace {

// It costs nothing there to keep an ace, and looks silly to throw one away.
TEST(ComputerPlayerTest, SparesAcesAndTensInLostTricks) {
    constexpr rules::TableForm form{3, {}};
    int chances = 0, wasted = 0;
    for (std::uint64_t seed = 1; seed <= 25; ++seed) {
        Random random(seed);
        ComputerPlayer player(seed, 8);
        TableRound round(form, 0, rules::ShuffleAndDeal(form, random.Engine()));
        round.Bid(0, rules::OPENING_BID);
        while (round.Open().step != RoundStep::OVER) {
            const SeatView view = round.SeenBy(round.Open().turn);
            if (view.step == RoundStep::CONFIRM) {
                for (int seat = 0; seat < form.players; ++seat) round.ConfirmMelds(seat);
                continue;
            }
            if (view.step != RoundStep::PLAY) {
                TakeTurn(player, view, round);
                continue;
            }
            const CardFace chosen = player.Play(view);
            PlayOut trick(view);
            trick.hands[view.seat] = CardPile(view.hand);
            const auto isDear = [](CardKind card) { return FaceOf(card, false).value == CardValue::ACE || FaceOf(card, false).value == CardValue::TEN; };
            bool hasCheap = false, hasDear = false;
            for (const CardKind card : trick.Legal())
                if (trick.IsLostTrick(card)) (isDear(card) ? hasDear : hasCheap) = true;
            if (hasCheap && hasDear && trick.IsLostTrick(KindOf(chosen))) {
                ++chances;
                wasted += isDear(KindOf(chosen));
            }
            round.Play(view.seat, chosen);
        }
    }
    EXPECT_GT(chances, 20);
    EXPECT_LE(wasted * 20, chances) << wasted << " of " << chances;
}

} // namespace
} // namespace pino::practice
