/*
 * Plays short scenes on the models behind a table, from bidding to the end of a round. Each test
 * first sets up the table with a message, then fetches a model through Get and gives it what it
 * depends on, such as a hand or the announced game. The models work on the stacks of the shared
 * table model, so a choice is often checked by looking at hands and piles. Seats and codes that do
 * not exist must end in a ProtocolError.
 */
#include "game/TableFixture.h"
#include "game/cards/CardCodes.h"
#include "game/cards/CardMove.h"
#include "game/round/Anouncing.h"
#include "game/round/Bidding.h"
#include "game/round/Calling.h"
#include "game/round/CardSelection.h"
#include "game/round/Melding.h"
#include "game/round/Playing.h"
#include "game/round/RoundEndData.h"
#include "game/round/TeamScore.h"

namespace pino {
namespace {

using Told = std::vector<std::string>;

// Turns each event into four numbers, namely the seats of bidder, current and passing player and
// the value, so a whole bidding compares as one list. A player who is not set becomes -1.
struct BidListener {
    void Hear(const BidData& data) {
        const auto seat = [](const CardPlayerPtr& player) { return player ? player->seat : -1; };
        heard.push_back(
            {seat(data.biddingPlayer), seat(data.currentPlayer), seat(data.passingPlayer), data.value});
    }
    std::vector<std::vector<int>> heard;
};

TEST_F(TableTest, BiddingTellsWhoseTurnItIs) {
    model.Setup(SetupMessage(4, 0));
    auto& bidding = Get<Bidding>();
    BidListener listener;
    for (const PinoEvent event : {PinoEvent::BIDDING_CALL, PinoEvent::BIDDING_PASS, PinoEvent::BIDDING_OVER})
        context.dispatcher.AddListener(event, &listener, &BidListener::Hear);
    // Seat 2 opens, and both opponents, 1 and 3, are asked before the partner 0. There is no
    // winner until the partner has passed too, and the last event still names seat 0 as current.
    bidding.Init(model.PlayerAt(2));
    bidding.Bid(150);
    bidding.Pass();
    bidding.Pass();
    EXPECT_FALSE(bidding.Winner());
    bidding.Pass();
    EXPECT_EQ(listener.heard, (std::vector<std::vector<int>>{
                                  {2, 1, -1, 150}, {2, 3, 1, 150}, {2, 0, 3, 150}, {2, 0, 0, 150}}));
    EXPECT_TRUE(bidding.IsInWinnerTeam(model.PlayerAt(0)));
    EXPECT_FALSE(bidding.IsInWinnerTeam(model.PlayerAt(1)));
    bidding.CalledCard();
    EXPECT_EQ(bidding.Value(), 400);

    // Starting again must clear the value of the last bidding, here the 400 set by the called
    // card.
    bidding.Init(model.PlayerAt(0));
    EXPECT_EQ(bidding.Value(), 0);
    listener.heard.clear();
    // Seat 4 does not exist at a table of four. The refused call must tell the listener nothing,
    // as the list checked below holds just the entry of the second call.
    EXPECT_THROW(bidding.Synchronize(4, 0, 170, {}), ProtocolError);
    bidding.Synchronize(3, 2, 170, {1});
    EXPECT_EQ(listener.heard, (std::vector<std::vector<int>>{{3, 2, -1, 170}}));
}

TEST_F(TableTest, SelectionSendsTheOldestCardBack) {
    model.Setup(SetupMessage(4, 0));
    Deal("AH TH KH QH JH AS");
    model.dabbSize = 4;
    auto& dabb = Get<Dabb>();
    // A copy, because the hand shrinks as cards are tapped and the indices below must keep their
    // meaning.
    const Cards cards = model.hands[0].GetCards();
    const auto tap = [&](CardStack& stack, const CardPtr& card) { dabb.ChangeSelection({&stack, {card}}); };
    for (int i = 0; i < 4; ++i) tap(model.hands[0], cards[i]);
    EXPECT_TRUE(dabb.IsValid());
    // A fifth card pushes out cards[0], the one chosen first, so four stay selected. The repeated
    // tap still names the hand as its source, where the card no longer is, and changes nothing.
    tap(model.hands[0], cards[4]);
    tap(model.hands[0], cards[4]); // an impatient second tap
    EXPECT_TRUE(dabb.IsValid());
    EXPECT_TRUE(model.hands[0].Contains(cards[0]));
    EXPECT_EQ(model.invisible.Size(), 4u);
    // A tap on a chosen card takes it back: three remain chosen and the hand has 6 - 3 = 3 cards.
    tap(model.invisible, cards[4]);
    EXPECT_FALSE(dabb.IsValid());
    EXPECT_EQ(model.hands[0].Size(), 3u);
    EXPECT_EQ(dabb.Selection(), (Cards{cards[1], cards[2], cards[3]}));
    // Completes the choice again, so that Reset has a valid one to clear.
    tap(model.hands[0], cards[0]);
    dabb.Reset();
    EXPECT_FALSE(dabb.IsValid()) << "the next round begins without a choice";
}

TEST_F(TableTest, CallingNeedsACopyElsewhere) {
    model.Setup(SetupMessage(4, 0));
    Deal("AH TH");
    // There are two copies of each card. With one AH in the hand and one already won, nobody else
    // can hold it, while the second TH is still out.
    model.won[0].Create(MakeCards(Faces("AH")), false);
    const auto& calling = Get<Calling>();
    EXPECT_FALSE(calling.IsCardAvailable(Faces("AH")[0]));
    EXPECT_TRUE(calling.IsCardAvailable(Faces("TH")[0]));
    EXPECT_FALSE(calling.IsCardAvailable({}));
}

TEST_F(TableTest, MeldingChoice) {
    model.Setup(SetupMessage(3, 0));
    auto& melding = Get<Melding>();
    Get<Anouncing>().SetGameType(PinoGameType::HEARTS);
    melding.Init();
    using enum MeldingType;
    // Asks anew at each call, so the checks see the choice as it is at that moment.
    const auto selected = [&] { return melding.Selected(); };

    Deal("KS QS JD");
    melding.SelectBest();
    EXPECT_EQ(selected(), (std::vector{MARRIAGE_SPADES, PINOCHLE}));
    EXPECT_EQ(melding.CurrentPoints(), 60);
    melding.UnselectMeld(MARRIAGE_SPADES);
    EXPECT_FALSE(melding.IsBestSelection());
    // The marriage is no longer suggested, yet selecting it by hand still works and brings back
    // the 60 points.
    EXPECT_TRUE(melding.FindMatches().empty()); // the queen serves the pinochle
    melding.SelectMeld(MARRIAGE_SPADES);
    EXPECT_EQ(melding.CurrentPoints(), 60);
    EXPECT_TRUE(melding.IsBestSelection());

    melding.Init();
    Deal("AH TH KH QH JH");
    EXPECT_EQ(melding.FindMatches().size(), 2u);
    melding.SelectMeld(MARRIAGE_HEARTS);
    melding.SelectMeld(RUN_HEARTS); // the marriage gives way
    EXPECT_EQ(selected(), std::vector{RUN_HEARTS});
    EXPECT_EQ(melding.CurrentPoints(), 150);
    EXPECT_EQ(std::ranges::count_if(model.hands[0].GetCards(), &Card::IsSelected), 5);

    // As many give way as it takes, and none without need.
    melding.Init();
    Deal("AS TS KS KS QS QS JS JD JD");
    // Unselecting and selecting the marriage must lead back to the best choice. The double
    // marriage then needs both kings, so whatever used one of them gives way, and the double
    // pinochle stays because queens may serve both.
    melding.SelectBest();
    melding.UnselectMeld(MARRIAGE_SPADES);
    melding.SelectMeld(MARRIAGE_SPADES); // both queens serve the pinochles, too
    EXPECT_TRUE(melding.IsBestSelection());
    melding.SelectMeld(MARRIAGE_DOUBLE_SPADES);
    EXPECT_EQ(selected(), (std::vector{PINOCHLE_DOUBLE, MARRIAGE_DOUBLE_SPADES}));

    // Writing and reading must be inverse to each other, while 42 and 255 name no meld and are
    // refused.
    EXPECT_EQ(ReadMeldings(WriteMeldings(selected())), selected());
    EXPECT_THROW(ReadMeldings({1, 42}), ProtocolError);
    EXPECT_THROW(ReadMeldings({255}), ProtocolError);
}

TEST_F(TableTest, MeldingTurns) {
    model.Setup(SetupMessage(3, 0));
    auto& melding = Get<Melding>();
    Get<Anouncing>().SetGameType(PinoGameType::ABGEHEN_CLUBS);
    melding.Init();
    melding.SetBiddingWinner(model.PlayerAt(1));
    // Seat 1 does not meld, but still has to see the melds of the others. Its second report must
    // not count: with 0, 1, 1 taken as three viewers, the turn would move on before seat 2 had
    // looked.
    for (const int melder : {0, 2}) { // the declarer gave up
        EXPECT_EQ(melding.ActivePlayer()->seat, melder);
        for (const int seat : {0, 1, 1, 2}) {
            EXPECT_FALSE(melding.IsOver());
            melding.AddMeldSeen(seat);
        }
    }
    EXPECT_TRUE(melding.IsOver());
    EXPECT_THROW(melding.AddMeldSeen(3), ProtocolError);
}

TEST_F(TableTest, Tricks) {
    model.Setup(SetupMessage(3, 0));
    Get<Anouncing>().SetGameType(PinoGameType::CLUBS);
    auto& playing = Get<Playing>();
    Deal("AH QH");
    const Cards hand = model.hands[0].GetCards();
    // Makes a new card object each time, so the AH played by seat 0 is equal to the one in the
    // hand but not the same.
    const auto play = [&](int seat, const char* card) {
        playing.PlayCard(model.PlayerAt(seat), MakeCards(Faces(card))[0]);
    };
    // Hearts are led, so hearts must be played, and the king must be beaten if possible: the ace
    // is legal and the queen is not.
    play(1, "KH");
    EXPECT_TRUE(playing.IsLegalCard(hand[0]));
    EXPECT_FALSE(playing.IsLegalCard(hand[1]));
    EXPECT_FALSE(playing.IsLegalCard(std::make_shared<Card>(Faces("AH")[0]))); // not in the hand
    play(0, "AH");
    play(2, "AH");
    EXPECT_TRUE(playing.IsTrickComplete());
    // The second ace does not beat the first, so seat 0 wins. The trick is worth 4 + 11 + 11 = 26.
    EXPECT_EQ(playing.TrickWinner()->seat, 0);
    EXPECT_EQ(playing.TrickScore(), 26);
    playing.FinishTrick();
    EXPECT_EQ(playing.LastTrick().size(), 3u);
    EXPECT_TRUE(playing.Trick().empty());
}

TEST_F(TableTest, RoundEnd) {
    model.Setup(SetupMessage(4, 0, "[0,4,8]"));
    // Builds the array for one team. The flag near the end follows from the score, so a team with
    // 0 points gets false.
    const auto team = [](int score, const ByteArray& melds, const char* tricks) {
        return TypedArray{FloatArray{0.5f, 0.25f},   ShortArray{1, 2}, nullptr, Int(score), melds,
                          WriteCards(Faces(tricks)), score > 0,        Byte(0)};
    };
    const TypedArray declarers = team(200, {9, 26}, "AH TH KH QH"), others = team(0, {8}, "");
    const TypedArray trading{ByteArray{0, 0}, ByteArray{1, 0}};
    const auto read = [&](const TypedArray& first, PinoGameType game) {
        return RoundEndData::Read({ByteArray{}, ByteArray{}, Short(150), first, others, trading}, model,
                                  *model.PlayerAt(0), game);
    };
    const RoundEndData data = read(declarers, PinoGameType::HEARTS);
    // The tricks give 11 + 10 + 4 + 3 = 28, the melds 80 and the last 10 come on top. The other
    // team has a meld but no trick, so its sum is 0.
    EXPECT_EQ(data.playerDataList[0].GetPointSum(), 28 + 80 + 10);
    EXPECT_EQ(data.playerDataList[0].bidValue, 150);
    EXPECT_EQ(data.playerDataList[0].players[1]->info, model.PlayerAt(2)->info);
    EXPECT_EQ(data.playerDataList[1].GetPointSum(), 0);
    // Codes count from zero, so 0, 0 is the ace of diamonds.
    EXPECT_EQ(data.tradeReceived, Faces("AD"));
    // The same empty-handed team now keeps its 20 meld points without a trick, because the
    // declarers gave up. In the next line it gets a fixed 1000 instead.
    EXPECT_EQ(read(declarers, PinoGameType::ABGEHEN_HEARTS).playerDataList[1].GetPointSum(), 20);
    EXPECT_EQ(read(declarers, PinoGameType::DURCH).playerDataList[1].GetPointSum(), 1000);
    EXPECT_THROW(read(team(0, {42}, ""), PinoGameType::HEARTS), ProtocolError);

    // Under American rules a trick must hold points to save the melds, here as in the running score.
    RoundEndPlayerData american = data.playerDataList[0];
    american.tableRules = {PinoRule::AMERICAN};
    american.trickCards = Faces("QH JH");
    // Queen and jack are worth nothing under these rules, so the 80 for melds is lost and just the
    // 10 on top remains. A king in the tricks brings 10 points and the melds with it.
    EXPECT_EQ(american.GetPointSum(), 10);
    american.trickCards = Faces("QH KH");
    EXPECT_EQ(american.GetPointSum(), 10 + 10 + american.GetMeldsScore());

    auto& score = Get<TeamScore>();
    score.AddMeldScore(120);
    // Melds are held back until the team has a trick.
    EXPECT_EQ(score.GetValue(), 0);
    score.AddTrick(15, {});
    score.AddDabbScore(4);
    // The second call replaces the first instead of adding to it: 120 + 15 + 7 = 142.
    score.AddDabbScore(7);
    EXPECT_EQ(score.GetValue(), 142);
    score.Reset();
    score.AddMeldScore(120);
    score.AddTrick(0, {PinoRule::AMERICAN}, 2); // they hold no points: the melds are not safe yet
    EXPECT_EQ(score.Haul().tricks, 2);
    EXPECT_EQ(score.GetValue(), 0);
}

} // namespace
} // namespace pino
