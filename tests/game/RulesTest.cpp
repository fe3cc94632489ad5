/*
 * Checks the rules as plain functions of cards, seats and numbers, without a table model or
 * events. Most tests run a list of cases through one function, with hands and tricks written as
 * short texts. Trump, game type and rule set are passed in each time, so the same cards can be
 * judged under different rules side by side. At the end whole random rounds run through the
 * functions together, which catches what single cases miss.
 */
#include <gtest/gtest.h>

#include "game/CardText.h"
#include "game/RandomRound.h"

namespace pino::rules {
namespace {

using enum CardSuit;
using enum PinoRule;

TEST(RulesTest, DealsAsTheTableSays) {
    // Each row uses up the deck: 4 * 9 + 4 = 40 cards, or 4 * 11 + 4 = 48 with BIGGER_DECK. A
    // changed hand size needs a dabb that keeps this sum.
    const struct {
        int players;
        RuleSet rules;
        int hand, dabb;
    } cases[] = {
        {4, {}, 9, 4},
        {3, {}, 12, 4},
        {4, {NO_DABB}, 10, 0},
        {4, {BIGGER_DECK}, 11, 4},
        {3, {BIGGER_DECK}, 15, 3},
        {4, {BIGGER_DECK, NO_DABB}, 12, 0},
        {3, {BIGGER_DECK, NO_DABB}, 16, 0},
    };
    std::mt19937 random(1);
    for (const auto& each : cases) {
        const Deal deal = ShuffleAndDeal({each.players, each.rules}, random);
        ASSERT_EQ(static_cast<int>(deal.hands.size()), each.players);
        for (const auto& hand : deal.hands) EXPECT_EQ(static_cast<int>(hand.size()), each.hand);
        EXPECT_EQ(static_cast<int>(deal.dabb.size()), each.dabb);
    }
}

TEST(RulesTest, BiddingOrder) {
    // Partners do not bid against each other while an opponent waits.
    Bidding bidding({4, {}}, 2);
    // Seat 2 opens, and the opponent 1 is asked next. Once 3 has bid, the turn goes to 2 and then
    // to 0, while 1 has passed and is not asked again.
    bidding.Bid(150);
    EXPECT_EQ(bidding.Current(), 1);
    bidding.Pass();
    EXPECT_EQ(bidding.Current(), 3);
    bidding.Bid(160);
    EXPECT_EQ(bidding.Current(), 2);
    bidding.Pass();
    EXPECT_EQ(bidding.Current(), 0);
    bidding.Pass();
    EXPECT_EQ(bidding.Declarer(), 3);
    // After the end the turn stays with the last to pass. A called card sets the value to 400, and
    // a further pass does not change the declarer.
    EXPECT_EQ(bidding.Current(), 0);
    bidding.CallCard();
    EXPECT_EQ(bidding.Value(), 400);
    bidding.Pass();
    EXPECT_EQ(bidding.Declarer(), 3);

    // Under AMERICAN the turn runs upwards, from seat 2 to 0 at a table of three; the usual order
    // runs downwards.
    Bidding american({3, {AMERICAN}}, 2);
    american.Bid(150);
    EXPECT_EQ(american.Current(), 0);

    Bidding resumed({4, {}}, 0);
    // Seat 1 has already passed, so it is missing from the seats still in the bidding.
    resumed.Resume(3, 2, 170, std::array{1});
    EXPECT_EQ(resumed.Current(), 2);
    EXPECT_EQ(resumed.Seats(), (std::vector{2, 3, 0}));

    // Bids start at OPENING_BID, must be higher than the last, keep to the steps and end at 2000.
    EXPECT_TRUE(IsValidBid(OPENING_BID, 0) && IsValidBid(2000, 1990));
    EXPECT_FALSE(IsValidBid(140, 0) || IsValidBid(150, 150) || IsValidBid(165, 150) ||
                 IsValidBid(2010, 2000));
}

TEST(RulesTest, LegalCards) {
    // The last column lists positions in the hand. Where the led suit is held it must be followed,
    // otherwise trump must be played, and with neither any card will do. Beating the trick is a
    // further duty, which MUST_BEAT_TRUMP_ONLY limits to trumps.
    const struct {
        const char *trick, *hand;
        CardSuit trump;
        RuleSet rules;
        std::vector<int> legal;
    } cases[] = {
        {"", "AH 7C", CLUBS, {}, {0, 1}},
        {"KH", "AH QH 7C", CLUBS, {}, {0}},
        {"KH", "AH QH 7C", CLUBS, {MUST_BEAT_TRUMP_ONLY}, {0, 1}},
        {"KH", "AS JC QC", CLUBS, {}, {1, 2}},
        {"KH JC", "AH QH AC", CLUBS, {}, {0, 1}}, // the trump on the trick cannot be beaten by hearts
        {"KH KC", "AS QC AC", CLUBS, {}, {2}},    // over-trump
        {"KH KC", "AS QC AC", CLUBS, {MUST_BEAT_TRUMP_ONLY}, {1, 2}},
        {"KC", "QC AC TC", CLUBS, {MUST_BEAT_TRUMP_ONLY}, {1, 2}},
        {"KH AC", "QC JC AS", CLUBS, {}, {0, 1}}, // trump even when it does not win
        {"AH", "AH KH", CLUBS, {}, {0, 1}},       // an equal card does not beat
        {"KH", "AS AD", CLUBS, {}, {0, 1}},
        {"KH", "AS AD", BLANK, {}, {0, 1}},
    };
    for (const auto& each : cases) {
        const CardSet legal = LegalCards(Faces(each.hand), Faces(each.trick), each.trump, each.rules);
        std::vector<int> positions;
        for (const int i : legal) positions.push_back(i);
        EXPECT_EQ(positions, each.legal) << each.trick << " | " << each.hand;
    }
}

TEST(RulesTest, TrickWinner) {
    // The result is a position in the trick. Of equal cards the first wins, one trump beats higher
    // cards of other suits, and without a trump the led suit decides, with the ten above the king.
    EXPECT_EQ(TrickWinner(Faces("AH AH TH"), SPADES), 0);
    EXPECT_EQ(TrickWinner(Faces("TS QH AC"), HEARTS), 1);
    EXPECT_EQ(TrickWinner(Faces("KS TS AC"), BLANK), 1);
}

TEST(RulesTest, Melds) {
    // The same hand is judged four times. Under the usual rules the melds found are identical, yet
    // worth 310 with hearts as trump and 260 with spades.
    const auto hand = Faces("AH TH KH KH QH QH JH KS QS QD QC JD");
    const struct {
        MeldRules rules;
        std::vector<int> types;
        int points;
    } cases[] = {
        {{HEARTS, {}}, {0x01, 0x09, 0x0A, 0x1A, 0x12}, 310},
        {{SPADES, {}}, {0x01, 0x09, 0x0A, 0x1A, 0x12}, 260},
        {{HEARTS, {AMERICAN}}, {0x27, 0x0A, 0x1A, 0x12}, 350},
        {{SPADES, {AMERICAN}}, {0x0D, 0x0A, 0x1A, 0x12}, 180},
    };
    for (const auto& each : cases) {
        std::vector<int> types;
        std::vector<MeldingType> melds;
        for (const Meld& meld : BestMelds(hand, each.rules)) {
            types.push_back(static_cast<int>(meld.type));
            melds.push_back(meld.type);
        }
        EXPECT_EQ(types, each.types);
        // MeldPoints sees only the types, so it must arrive at the total without the cards.
        EXPECT_EQ(MeldPoints(melds, each.rules), each.points);
    }
    // Run and marriage need their own king and queen, while the pinochle and the four queens reuse
    // queens on show: 5 + 2 + 2 + 1 + 2 = 12 cards.
    EXPECT_EQ(CardsToShow(std::array{MeldingType::RUN_HEARTS, MeldingType::MARRIAGE_HEARTS,
                                     MeldingType::MARRIAGE_SPADES, MeldingType::PINOCHLE,
                                     MeldingType::SAME_FOUR_QUEEN},
                          {})
                  .size(),
              12u);
    // The queen of spades serves both melds, so 2 + 4 - 1 cards are shown.
    EXPECT_EQ(CardsToShow(std::array{MeldingType::PINOCHLE, MeldingType::SAME_FOUR_QUEEN}, {}).size(), 5u);

    // Adds up the best melds of a hand, with hearts as trump throughout.
    const auto points = [](const char* cards, RuleSet rules) {
        int sum = 0;
        for (const Meld& meld : BestMelds(Faces(cards), {HEARTS, rules})) sum += meld.points;
        return sum;
    };
    EXPECT_EQ(points("7H 7H 7S", {}), 20);
    EXPECT_EQ(points("7H 7H 9H", {AMERICAN}), 10);
    EXPECT_EQ(points("AC TC KC QC JC", {AMERICAN}), 20); // no run beside the trump, but a marriage
    EXPECT_EQ(points("AC AC TC TC KC KC QC QC JC JC", {}), 1500);
}

TEST(RulesTest, MeldingSeats) {
    // With the last argument true the declarer's side is left out: seats 1 and 3 at a table of
    // four, seat 0 alone at three. AMERICAN also turns the order round.
    EXPECT_EQ(MeldingSeats({4, {}}, 1, false), (std::vector{1, 0, 3, 2}));
    EXPECT_EQ(MeldingSeats({4, {AMERICAN}}, 1, true), (std::vector{2, 0}));
    EXPECT_EQ(MeldingSeats({3, {}}, 0, true), (std::vector{2, 1}));
}

TEST(RulesTest, RoundScores) {
    using enum PinoGameType;
    const TableForm plain{3, {}}, american{3, {AMERICAN, BIGGER_DECK, HALF_PENALTY}};
    TeamHaul haul;
    haul.meldPoints = 120;
    EXPECT_EQ(haul.Points(), 0);
    // Under AMERICAN a trick without points does not yet save the melds. The next one with 15
    // does, giving 120 + 15 = 135.
    haul.AddTrick(0, {AMERICAN});
    EXPECT_EQ(haul.Points(), 0);
    haul.AddTrick(15, {AMERICAN});
    EXPECT_EQ(haul.Points(), 135);
    // The haul of 135 stands for either side in turn. A bid of 130 is reached; at 150 the
    // declarers lose twice the bid, or once with HALF_PENALTY. Giving up costs the bid once, and
    // the opponents then score their melds and a bonus but not their tricks.
    const struct {
        PinoGameType game;
        int bid;
        const TableForm& form;
        int declarers, opponents;
    } cases[] = {
        {HEARTS, 130, plain, 135, 135},     {HEARTS, 150, plain, -300, 135},
        {HEARTS, 150, american, -150, 135}, {ABGEHEN_HEARTS, 200, plain, -200, 120 + GIVE_UP_BONUS},
        {DURCH, 150, plain, -2000, 0},      {BETTEL, 150, plain, -2000, 0},
    };
    for (const auto& each : cases) {
        EXPECT_EQ(RoundScore({each.game, each.bid}, haul, true, each.form), each.declarers);
        EXPECT_EQ(RoundScore({each.game, each.bid}, haul, false, each.form), each.opponents);
    }
    // DURCH is won with all tricks, which is 12 for three players with 12 cards each. BETTEL is
    // won with none, hence the empty haul.
    haul.tricks = 12;
    EXPECT_EQ(RoundScore({DURCH, 150}, haul, true, plain), 1000);
    EXPECT_EQ(RoundScore({BETTEL, 150}, {}, true, plain), 1000);
}

TEST(RulesTest, JackpotInSinglePrecision) {
    // A tenth is kept back: 100 * 4 * 0.9 = 360. The last case would give 3.6 billion, more than
    // an int holds, and must stop at the largest int instead of wrapping.
    EXPECT_EQ(Jackpot(100, 4, 0.1f), 360);
    EXPECT_EQ(Jackpot(250, 3, 0.1f), 675);
    EXPECT_EQ(Jackpot(1'000'000'000, 4, 0.1f), 2'147'483'647) << "not more than fits";
}

// The release benchmark plays 10,000 rounds of each form; here the sanitizers watch fewer.
TEST(RulesTest, RandomRoundsKeepAllCardsAndPoints) {
    constexpr int roundsPerForm = 250;
    // The seed is fixed and the generator is shared by all forms, so a failure comes back only if
    // the rounds before it run in the same order.
    std::mt19937_64 random(20);
    const auto forms = AllForms();
    // With an empty list the loop would pass without having played a single round.
    EXPECT_GE(forms.size(), 10u);
    for (const TableForm& form : forms) {
        RandomRound round(form, random);
        for (int i = 0; i < roundsPerForm; ++i) {
            round.Play();
            // Stops at the first fault, since later rounds would only bury it.
            ASSERT_EQ(round.Fault(), "");
        }
    }
}

} // namespace
} // namespace pino::rules
