/*
 * Plays with mouse, finger and keys on a table whose other players are moved by the test, and
 * checks both the model and the views of the cards. Most tests start a stage, deal a known hand,
 * set phase and turn, act on the cards by place or name, and let time run before looking again.
 * Time matters throughout: flights, taken tricks and slow or quick drags decide what a click may
 * do. Cards of the others, and the server's echo of the user's own, come through PlayForOther().
 */
#include "table/GameView.h"

#include "game/round/Anouncing.h"
#include "table/TableStage.h"

namespace pino {
namespace {

TEST_F(TableStage, ClicksPlayOneLegalCard) {
    for (const Vec2 screen : {Vec2{1280, 800}, Vec2{390, 844}, Vec2{844, 390}}) {
        Start(4, {}, screen);
        StartRound("AH TH KS QS AD");
        ClickCard("AH"); // while they bid
        client->Get<Anouncing>().SetGameType(PinoGameType::CLUBS);
        // The turn runs down to the user at seat 0, so after one card from seat 1 it is his.
        SetTurn(GamePhase::PLAYING, 1);
        ClickCard("AH"); // another one's turn
        PlayForOther("TS");
        driver->Run(0.5);
        ASSERT_TRUE(client->model->activePlayer->isMe);
        ClickCard("AD"); // spades were led
        driver->ClickAt(PlaceOf("KS"), PointerButton::RIGHT);
        EXPECT_EQ(Played(), 0);
        ClickCard("KS");
        // The turn went on with the king, so this legal spade must not follow it.
        ClickCard("QS");
        EXPECT_EQ(Played(), 1);
        EXPECT_EQ(client->model->discard.Size(), 2u);
        driver->Run(0.5);
        EXPECT_EQ(View().FindStack(&client->model->discard)->GetCardViews().size(), 2u);
    }
}

// Also with the mouse left on another card, and words not sent yet.
TEST_F(TableStage, ArrowKeysLeadToTheCardsAndReturnPlaysThem) {
    Start(4);
    StartRound("AH TH KS QS AD");
    SetTurn(GamePhase::PLAYING, 0);
    driver->Click("InputField_Chat");
    driver->Type("Hi");
    driver->Press(Key::ESCAPE);
    driver->MoveTo(PlaceOf("QS"));
    const Input& input = client->GetWorld().System<Input>();
    // Null when nothing is selected, or something that is not a card.
    const auto reached = [&] { return input.Selected() ? input.Selected()->Get<ICardView>() : nullptr; };
    std::set<CardPtr> cards;
    // The set counts a card once: five presses give five different cards only if the selection
    // skips none and repeats none.
    for (int i = 0; i < 5; ++i) {
        driver->Press(Key::RIGHT);
        driver->Run(0.5);
        ASSERT_TRUE(reached());
        cards.insert(reached()->GetCard());
    }
    EXPECT_EQ(cards.size(), 5u) << "from the first to the last, past none";
    while (reached() && reached()->GetCard() != OwnCard("KS")) driver->Press(Key::LEFT);
    ASSERT_TRUE(reached());
    // Remembered, because the selection moves on as soon as the card is played.
    const CardPtr card = reached()->GetCard();
    driver->Press(Key::RETURN);
    driver->Run(0.5);
    EXPECT_EQ(Played(), 1);
    EXPECT_TRUE(client->model->discard.Contains(card));
    ASSERT_TRUE(reached()); // he goes on from the card beside it
    EXPECT_TRUE(client->model->hands[0].Contains(reached()->GetCard()));
    const CardPtr beside = reached()->GetCard(); // and may choose the next one while the others play
    // It does not matter here which of the two keys finds a neighbour, as long as the selection
    // ends on another card of the hand.
    driver->Press(Key::LEFT);
    driver->Press(Key::DOWN);
    ASSERT_TRUE(reached());
    EXPECT_NE(reached()->GetCard(), beside);
    EXPECT_TRUE(client->model->hands[0].Contains(reached()->GetCard()));
}

TEST_F(TableStage, ArrowKeysFollowTheRowsOfTheHand) {
    for (const Vec2 screen : {Vec2{390, 844}, Vec2{320, 568}, Vec2{844, 390}}) {
        Start(3, {}, screen);
        StartRound("AH TH KS QS AD TD KD AS TS KH QH AC");
        SetTurn(GamePhase::PLAYING, 0);
        Input& input = client->GetWorld().System<Input>();
        CardStack& hand = client->model->hands[0];
        const auto view = [&](int card) -> SceneObject& { return View().FindStack(&hand)->GetCardView(hand.GetCards()[card])->Object(); };
        const auto row = [&](int card) { return view(card).Parent()->Require<SlideView>().row; };
        // Gives the index of the card, or -1 if the selection is on none of them or cannot be
        // used.
        const auto reached = [&](Key key) { // the card on which Return now does what a click does
            driver->Press(key);
            driver->Run(0.5);
            for (int i = 0; i < int(hand.Size()); ++i)
                if (input.IsSelected(view(i)) && input.IsReachable(view(i))) return i;
            return -1;
        };
        // Takes two cards away after each pass, so the rows are laid out for 12, 10, 8, 6 and 4
        // cards.
        for (; hand.Size() > 2; hand.Destroy({hand.GetCards()[0], hand.GetCards()[1]}), driver->Run(1)) {
            const int last = int(hand.Size()) - 1;
            for (int i = 0; i < last; ++i) {
                SCOPED_TRACE(std::to_string(screen.x) + ": " + std::to_string(i) + " of " + std::to_string(last));
                input.Select(&view(i));
                driver->Run(0.5);
                // Right and then left lead back to card i, from where the next key starts. Across
                // the end of a row nothing is pressed.
                if (row(i) == row(i + 1)) {
                    EXPECT_EQ(reached(Key::RIGHT), i + 1);
                    EXPECT_EQ(reached(Key::LEFT), i);
                }
                const int below = reached(Key::DOWN);
                // There is no row below the last one, so the selection must stay where it was.
                if (row(i) == row(last)) {
                    EXPECT_EQ(below, i);
                    continue;
                }
                ASSERT_GE(below, 0);
                EXPECT_EQ(row(below), row(i) + 1);
                // Up has to lead back to the row, but not necessarily to the same card, since rows
                // may differ in length.
                const int above = reached(Key::UP);
                ASSERT_GE(above, 0);
                EXPECT_EQ(row(above), row(i));
            }
        }
    }
}

TEST_F(TableStage, ACardDrawnToTheTableIsPlayed) {
    Start(4);
    StartRound("AH TH KS QS AD");
    SetTurn(GamePhase::PLAYING, 0);
    const Vec2 from = PlaceOf("KS"), middle{640, 500};
    // Moving a card sideways in the hand is not playing it; it has to go back and can be drawn
    // once more.
    driver->Drag(from, from + Vec2(60, 10)); // only along the hand
    driver->Run(1);
    EXPECT_EQ(Played(), 0);
    driver->Drag(PlaceOf("KS"), middle);
    driver->Run(0.5);
    EXPECT_EQ(Played(), 1);
    EXPECT_EQ(View().FindStack(&client->model->discard)->GetCardViews().size(), 1u);
}

TEST_F(TableStage, AHastyTapThatSlidesPlaysTheCardAndSoDoesAThrow) {
    // A short slide, as of a hasty finger, and a longer throw.
    for (const Vec2 way : {Vec2(25, -10), Vec2(-80, 60)}) {
        Start(4);
        StartRound("AH TH KS QS AD");
        SetTurn(GamePhase::PLAYING, 0);
        const CardPtr card = OwnCard("KS");
        const Vec2 from = PlaceOf("KS");
        // The same way as the drag below. Just the time differs, a full second against a tenth,
        // and it decides whether the card is played.
        driver->Drag(from, from + way, 1); // he has thought better of it
        driver->Run(1);
        EXPECT_EQ(Played(), 0);
        driver->Drag(from, from + way, 0.1);
        EXPECT_EQ(Played(), 1);
        EXPECT_TRUE(client->model->discard.Contains(card));
    }
}

TEST_F(TableStage, ASlowTapThatTremblesPlaysTheCardButOnePutBackStays) {
    Start(4);
    StartRound("AH TH KS QS AD");
    SetTurn(GamePhase::PLAYING, 0);
    Input& input = client->GetWorld().System<Input>();
    const Vec2 from = PlaceOf("KS");
    // Leads the finger over the given places with 0.4 seconds at each, and lifts it where it was
    // set down.
    const auto lead = [&](std::initializer_list<Vec2> ways) {
        input.PressPointer(from, PointerButton::LEFT, true);
        for (const Vec2 way : ways) {
            input.MovePointer(from + way, true);
            driver->Run(0.4);
        }
        input.ReleasePointer(from, PointerButton::LEFT, true);
        driver->Run(1);
    };
    // Goes about 85 away and comes back to the start, so the card counts as put back although the
    // finger ends on it.
    lead({{30, 30}, {60, 60}, {}});
    EXPECT_EQ(Played(), 0);
    // Slower than a hasty tap, but never more than 13 away, so it is still a tap.
    lead({{12, 5}, {-3, 8}});
    EXPECT_EQ(Played(), 1);
}

// A player who goes on along the hand sees which card he will play, and gets it.
TEST_F(TableStage, OnlyTheDrawnCardIsLifted) {
    Start(4, {}, {390, 844});
    StartRound("AH TH KS QS AD");
    SetTurn(GamePhase::PLAYING, 0);
    Input& input = client->GetWorld().System<Input>();
    const CardPtr drawn = OwnCard("AH");
    // The cards of the hand that stand above their usual height, in the order of their views.
    const auto lifted = [&] {
        Cards cards;
        for (const ICardView* view : View().FindStack(&client->model->hands[0])->GetCardViews())
            if (view->Object().Position().y > 0.1f) cards.push_back(view->GetCard());
        return cards;
    };
    input.PressPointer(PlaceOf("AH"), PointerButton::LEFT, true);
    for (const char* card : {"TH", "KS", "AD"}) {
        // The finger passes over other cards, which must not rise in place of the one it took.
        input.MovePointer(PlaceOf(card), true);
        driver->Run(1);
        EXPECT_EQ(lifted(), Cards{drawn}) << card;
    }
    // Losing the focus ends the drag without playing: the card sinks back, and the single card
    // counted below is the one clicked afterwards.
    input.ChangeFocus(false); // a call comes in
    driver->Run(1);
    EXPECT_EQ(lifted(), Cards());
    ClickCard("AH");
    EXPECT_EQ(Played(), 1);
    EXPECT_TRUE(client->model->discard.Contains(drawn));
}

TEST_F(TableStage, ACardStaysInTheHandWhenThePhoneIsTurnedUnderTheFinger) {
    for (const Vec2 screen : {Vec2{844, 390}, Vec2{390, 844}}) {
        Start(4, {}, screen);
        StartRound("AH TH KS QS AD");
        SetTurn(GamePhase::PLAYING, 0);
        Input& input = client->GetWorld().System<Input>();
        const Vec2 place = PlaceOf("AH");
        input.PressPointer(place, PointerButton::LEFT, true);
        input.MovePointer(place + Vec2(20, 0), true);
        driver->Run(0.5);
        // Swaps width and height in the middle of the drag, so the places of the cards change
        // under the finger.
        client->GetWorld().System<Screen>().SetSize({screen.y, screen.x});
        driver->Run(0.1);
        // Given in the new measures: 844 by 390 becomes 390 by 844, where {200, 500} is on the
        // screen and {500, 200} would not be.
        const Vec2 turned = screen.x > screen.y ? Vec2{200, 500} : Vec2{500, 200}; // the same point of the glass
        input.MovePointer(turned, true);
        driver->Run(0.1);
        input.ReleasePointer(turned, PointerButton::LEFT, true);
        driver->Run(1);
        EXPECT_EQ(Played(), 0);
        // The broken drag must leave nothing behind that keeps the card from being played.
        ClickCard("AH");
        EXPECT_EQ(Played(), 1);
    }
}

TEST_F(TableStage, CardsThatMayNotBePlayedAreDim) {
    Start(4);
    StartRound("AH TH KS QS AD");
    // One sign for each of the three cards, a minus for a dim one.
    const auto dimmed = [&] {
        std::string text;
        for (const char* face : {"AH", "KS", "AD"}) {
            const ICardView* view = View().FindStack(&client->model->hands[0])->GetCardView(OwnCard(face));
            const auto look = view->Object().GetInChildren<SpriteRenderer>()->GetLook();
            text += look == SpriteLook::LOWLIGHT ? '-' : '+';
        }
        return text;
    };
    // Nothing has been led and it is another one's turn, so there is no reason to dim a card.
    SetTurn(GamePhase::PLAYING, 1);
    EXPECT_EQ(dimmed(), "+++");
    PlayForOther("TS");
    // Spades were led and the user has some, so his heart and his diamond are dim.
    EXPECT_EQ(dimmed(), "-+-");
    client->model->SetPhase(GamePhase::END);
    EXPECT_EQ(dimmed(), "+++");
}

// Whoever wins a trick leads the next one, but looks at the trick first.
TEST_F(TableStage, TheOwnTrickIsTakenBeforeTheNextCard) {
    Start(3);
    StartRound("AS TH KS QS AD");
    // Seat 2 leads and seat 1 follows, so the user plays last and his ace of spades takes the
    // trick.
    SetTurn(GamePhase::PLAYING, 2);
    PlayForOther("TS");
    PlayForOther("QS");
    driver->Run(0.5);
    ClickCard("AS");
    ASSERT_EQ(Played(), 1);
    PlayForOther("AS"); // the server's echo
    // He is to lead, but the trick still lies there after 1.5 seconds and the click does nothing.
    // After 3 seconds the same click plays the king.
    driver->Run(1.5);
    ClickCard("KS");
    EXPECT_EQ(Played(), 1);
    driver->Run(1.5);
    ClickCard("KS");
    EXPECT_EQ(Played(), 2);
}

// On an uneven line the next card may come together with the trick before it.
TEST_F(TableStage, NobodyPlaysBeforeHeSeesWhatWasLed) {
    Start(3);
    StartRound("AH TH KS QS AD");
    SetTurn(GamePhase::PLAYING, 2);
    PlayForOther("TS");
    PlayForOther("AS");
    driver->Run(0.5);
    ClickCard("KS");
    PlayForOther("KS"); // the server's echo
    // The ace of seat 1 took the trick, and its next card arrives before the old three are cleared
    // away.
    PlayForOther("TH");
    ASSERT_TRUE(client->model->activePlayer->isMe);
    // By the model it is the user's turn already, but the new card is not in view yet, so the
    // click must not count.
    driver->Run(1);
    ClickCard("AH");
    EXPECT_EQ(Played(), 1) << "the last trick still lies there";
    driver->Run(2);
    // The old trick is gone and the ten of hearts lies there alone; now he can answer it.
    EXPECT_EQ(View().FindStack(&client->model->discard)->GetCardViews().size(), 1u);
    ClickCard("AH");
    EXPECT_EQ(Played(), 2);
}

TEST_F(TableStage, TheWinningCardAloneStandsOut) {
    Start(3);
    StartRound("AS TH KS QS AD");
    SetTurn(GamePhase::PLAYING, 2);
    PlayForOther("AS");
    PlayForOther("QS");
    ClickCard("KS"); // while that one flies
    PlayForOther("KS");
    driver->Run(1);
    // One sign for each card in the order played: the ace leads and wins, the queen and the king
    // are dim.
    std::string looks;
    for (const ICardView* card : View().FindStack(&client->model->discard)->GetCardViews()) {
        const SpriteLook look = card->Object().GetInChildren<SpriteRenderer>()->GetLook();
        looks += look == SpriteLook::HIGHLIGHT ? '!' : look == SpriteLook::LOWLIGHT ? '-' : ' ';
    }
    EXPECT_EQ(looks, "!--");
}

TEST_F(TableStage, ACardOfATrickLiesTowardsWhoPlayedIt) {
    for (const Vec2 screen : {Vec2{1280, 800}, Vec2{390, 844}, Vec2{844, 390}, Vec2{1024, 768}, Vec2{768, 1024}}) {
        Start(4, {}, screen);
        StartRound("AH TH KS QS AD");
        // The turn runs from seat 3 down to the user, which gives the order of the signs below:
        // right, top, left, and himself at the bottom.
        SetTurn(GamePhase::PLAYING, 3);
        for (const char* card : {"TS", "QS", "AS"}) PlayForOther(card);
        driver->Run(0.5);
        ClickCard("KS");
        driver->Run(1);
        const CardStackView& trick = *View().FindStack(&client->model->discard);
        std::string sides;
        for (const ICardView* card : trick.GetCardViews()) {
            const Vec2 way = (card->Object().WorldPosition() - trick.Object().WorldPosition()).XY();
            // The longer part of the way decides the side: a card at (3, -1) from the middle lies
            // to the right.
            sides += std::abs(way.x) > std::abs(way.y) ? (way.x < 0 ? '<' : '>') : (way.y < 0 ? 'v' : '^');
        }
        EXPECT_EQ(sides, ">^<v") << screen.x;
    }
}

TEST_F(TableStage, TheDabbRisesBeforeItsCardsLeave) {
    Start(3);
    StartRound("AS TH KS QS AD");
    GameModel& model = *client->model;
    const CardStackView& dabb = *View().FindStack(&model.dabb);
    const float height = dabb.Object().WorldPosition().y;
    // The model moves the cards first, and the event then tells the views, which still show them
    // in the dabb for a while.
    const CardMove move = CardMove{&model.dabb, &model.hands[0], model.dabb.GetCards()}.Execute();
    client->Dispatcher().Dispatch(CardEvent::MOVED, move);
    driver->Run(0.4);
    // After 0.4 seconds it has risen with its cards still on it; after 0.7 they have left.
    EXPECT_GT(dabb.Object().WorldPosition().y, height + 2);
    EXPECT_EQ(dabb.GetCardViews().size(), move.cards.size());
    driver->Run(0.3);
    EXPECT_EQ(dabb.GetCardViews().size(), 0u);
}

TEST_F(TableStage, EachRoundHasOneCardArea) {
    Start(4);
    StartRound("AH TH KS QS AD");
    // A second round without closing the table: its card area has to replace the first and not lie
    // beside it.
    StartRound("AH TH KS QS AD");
    EXPECT_EQ(Scene().GetAllInChildren<GameView>().size(), 1u);
    // Closing takes away the card area and the game's interface, and a short run lets that happen.
    client->Dispatcher().Dispatch(GameEvent::CLOSE);
    driver->Run(0.1);
    EXPECT_EQ(Scene().GetAllInChildren<GameView>().size(), 0u);
    EXPECT_FALSE(client->GetWorld().Find("GAME_UI"));
}

} // namespace
} // namespace pino
