/*
 * Plays seeded deals on a real TableRound and judges single decisions of a ComputerPlayer. The
 * same number seeds the deal and the player, so a bad round can be played again. Each test waits
 * for the step that it is about and leaves other turns to TakeTurn. Both count how often the
 * situation came up and demand a minimum, or they could pass without having seen it once.
 */
#include <gtest/gtest.h>

#include "practice/table/ComputerPlayer.h"

namespace pino::practice {
namespace {

// It costs nothing there to keep an ace, and looks silly to throw one away.
TEST(ComputerPlayerTest, SparesAcesAndTensInLostTricks) {
    constexpr rules::TableForm form{3, {}};
    int chances = 0, wasted = 0;
    for (std::uint64_t seed = 1; seed <= 80; ++seed) {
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
            const auto isDear = [](CardKind card) { return FaceOf(card, {}).value == CardValue::ACE || FaceOf(card, {}).value == CardValue::TEN; };
            bool hasCheap = false, hasDear = false;
            for (const CardKind card : trick.Legal())
                if (trick.GiftValue(card) < 0) (isDear(card) ? hasDear : hasCheap) = true;
            // Only where he could have given away a cheap card as well does a dear one count as
            // wasted.
            if (hasCheap && hasDear && trick.GiftValue(KindOf(chosen)) < 0) {
                ++chances;
                wasted += isDear(KindOf(chosen));
            }
            round.Play(view.seat, chosen);
        }
    }
    EXPECT_GT(chances, 100);
    // At most one in fifty: of 150 chances 3 may be wasted (150 <= 150), but not 4 (200).
    EXPECT_LE(wasted * 50, chances) << wasted << " of " << chances;
}

TEST(ComputerPlayerTest, CallsNoCardToGiveItBack) {
    constexpr rules::TableForm form{3, {PinoRule::CALLING}};
    int calls = 0;
    for (std::uint64_t seed = 430; seed < 610; ++seed) {
        Random random(seed);
        ComputerPlayer player(seed, 4);
        TableRound round(form, 0, rules::ShuffleAndDeal(form, random.Engine()));
        // Seat 0 opens and the loop below passes for whoever is asked, so seat 0 becomes the one
        // who calls.
        round.Bid(0, rules::OPENING_BID);
        while (round.Open().step == RoundStep::BID) round.Pass(round.Open().turn);
        while (round.Open().step != RoundStep::CALL) TakeTurn(player, round.SeenBy(0), round);
        const auto called = player.Call(round.SeenBy(0));
        // He may decline to call. Such deals prove nothing and are left out.
        if (!called) continue;
        ++calls;
        round.Call(0, called);
        EXPECT_NE(player.GiveBack(round.SeenBy(0)), *called) << seed;
    }
    EXPECT_GT(calls, 20);
}

} // namespace
} // namespace pino::practice
