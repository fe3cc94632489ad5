/*
 * Checks when cards leave their piles and land after moves have been handed to the table's view.
 * Move changes the model at once, while View() plays the same move out over the following frames,
 * so the model runs ahead of what is seen. The driver runs frames until a card reaches the
 * expected state, and the client's frame clock tells how long that took.
 */
#include "table/TableStage.h"

namespace pino {
namespace {

struct MoveQueueTest : TableStage {
    void SetUp() override {
        Start(3);
        StartRound("AS TH KS QS AD");
    }
    // Executes the move before returning it, so calls must be made in the order of play: a second
    // call on the same pile gets the cards after those already taken.
    CardMove Move(CardStack& from, CardStack& to, int count, CardMoveType type) {
        return CardMove{&from, &to, FirstCards(from, count), type, true}.Execute();
    }
    // When the first card of the move leaves its pile, and when its last one lands.
    void ExpectTimes(const CardMove& move, double start, double end) {
        // Both times count from this call, not from when the move was queued, so a second call
        // goes on where the first one stopped.
        const double now = client->clock.FrameTime();
        const auto viewOf = [&](const CardPtr& card) { return View().FindStack(move.target.Get())->GetCardView(card); };
        EXPECT_TRUE(driver->RunUntil([&] { return viewOf(move.cards.front()) != nullptr; }));
        EXPECT_NEAR(client->clock.FrameTime() - now, start, 0.15);
        // The view is dereferenced here, so the last card must be in the target's view by the time
        // the first one is.
        EXPECT_TRUE(driver->RunUntil([&] { return !viewOf(move.cards.back())->isFlying; }));
        EXPECT_NEAR(client->clock.FrameTime() - now, end, 0.15);
    }
    GameModel& Model() { return *client->model; }
};

TEST_F(MoveQueueTest, TheNextGroupStartsWhenTheDealHasGoneOut) {
    std::vector<CardMove> deal;
    for (int i = 0; i < 11; ++i) deal.push_back(Move(Model().hands[1], Model().dealer, 1, CardMoveType::DEAL));
    View().DealCards(deal);
    const CardMove next = Move(Model().hands[3], Model().discard, 1, CardMoveType::PLAY);
    View().PlayCards({next});
    ExpectTimes(next, 1, 1.2);
    // The line above ran until about 1.2, so landing 0.8 later means 2.0: the eleventh card left
    // at about 1.0.
    ExpectTimes(deal.back(), 0, 0.8); // its second in the air is not over
}

TEST_F(MoveQueueTest, ASlowDeviceDealsAsFast) {
    std::vector<CardMove> deal;
    for (int i = 0; i < 11; ++i) deal.push_back(Move(Model().hands[1], Model().dealer, 1, CardMoveType::DEAL));
    View().DealCards(deal);
    // 13 frames of 0.09 s make 1.17 s, by which time the eleven cards must have left, however few
    // frames there were.
    for (int i = 0; i < 13; ++i) {
        client->clock.Step(0.09);
        client->GetWorld().RunFrame();
    }
    EXPECT_EQ(View().FindStack(&Model().dealer)->GetCardViews().size(), deal.size());
}

TEST_F(MoveQueueTest, ATrickRestsAndThenGoesToItsWinner) {
    View().PlayCards({Move(Model().hands[1], Model().discard, 3, CardMoveType::PLAY)});
    driver->Run(1);
    const Cards trick = Model().discard.GetCards();
    const CardMove taken = Move(Model().discard, Model().prewon[1], 3, CardMoveType::PREWON);
    const CardMove put = Move(Model().prewon[1], Model().won[1], 3, CardMoveType::WON);
    View().WonCards({taken, put});
    const CardMove next = Move(Model().hands[3], Model().discard, 1, CardMoveType::PLAY);
    View().PlayCards({next});
    ExpectTimes(next, 2, 2.2);
    // Counted from about 2.2, when the next card had landed: the trick enters the winner's pile at
    // 3.0 and lies there at 5.0.
    ExpectTimes(put, 0.8, 2.8);
}

TEST_F(MoveQueueTest, CardsTurnedBeforeTheyArriveComeOpen) {
    const std::vector<CardMove> deal{Move(Model().hands[1], Model().dabb, 2, CardMoveType::DEAL), Move(Model().hands[1], Model().dabb, 2, CardMoveType::DEAL)};
    View().DealCards(deal);
    View().FlipCards({&Model().dabb, Model().dabb.GetCards()});
    driver->Run(2);
    const CardViews& views = View().FindStack(&Model().dabb)->GetCardViews();
    // none_of also holds for an empty pile, so the four cards have to be there first.
    EXPECT_GE(views.size(), 4u);
    EXPECT_TRUE(std::ranges::none_of(views, &ICardView::IsFlipped));
}

TEST_F(MoveQueueTest, ACardTakenOverInFlightGoesOnFromThere) {
    View().DealCards({Move(Model().hands[1], Model().dealer, 1, CardMoveType::DEAL)});
    driver->Run(0.3);
    ICardView& card = *View().FindStack(&Model().dealer)->GetCardViews().back();
    ASSERT_TRUE(card.isFlying);
    const Vec3 place = card.Object().WorldPosition();
    View().PlayCards({Move(Model().dealer, Model().discard, 1, CardMoveType::PLAY)});
    // No frame has run since the place was read, so any jump would come from the takeover itself.
    // Depth is not compared.
    EXPECT_LT((card.Object().WorldPosition() - place).XY().Length(), 0.01f);
    driver->Run(0.5);
    EXPECT_FALSE(card.isFlying);
}

} // namespace
} // namespace pino
