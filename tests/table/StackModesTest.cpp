/*
 * Checks how piles lay out their cards and how a hand answers to taps and drags, without a game
 * around it. MakePile fills the fixture's one stack, puts a view and a layout mode on a new object
 * and runs a second of frames so that the cards come to rest. The tests then read the places of
 * the cards, or send pointer input through the driver and note which events the view raises. Since
 * the stack is shared, a test that makes several piles clears it in between.
 */
#include "table/stacks/StackModes.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "app/ViewTypes.h"
#include "core/assets/Library.h"
#include "devtools/Driver.h"
#include "game/cards/CardAtlas.h"
#include "runtime/layout/Screen.h"
#include "runtime/templates/Templates.h"
#include "table/stacks/SortStackView.h"

namespace pino {
namespace {

// Piles on an empty table.
struct StackModesTest : testing::Test {
    StackModesTest() {
        RegisterViewTypes(world.System<Templates>().Types());
        world.CreateRoot("camera").AddComponent<Camera>().SetOrthographicSize(7.35f);
    }
    // The mode is added and set up before the view gets its stack and cards, so the first layout
    // already uses the settings. The cards all have the same face, so tests tell them apart by
    // pointer.
    template <class View, class Mode>
    View& MakePile(int cards, const std::function<void(Mode&)>& setUp) {
        SceneObject& object = world.CreateRoot("pile");
        auto& view = object.AddComponent<View>();
        setUp(object.AddComponent<Mode>());
        stack.Create(MakeCards(std::vector<CardFace>(cards, {CardSuit::CLUBS, CardValue::ACE})), false);
        view.Init(stack);
        CardViews views;
        for (const CardPtr& card : stack.GetCards()) {
            views.push_back(&Library::Make<ICardView>(TemplateId::CARD3D, world));
            views.back()->Init(card);
        }
        view.CreateCards(views);
        driver.Run(1);
        return view;
    }
    // "x,y,turn" of each card.
    static std::string Places(const CardStackView& view) {
        std::string text;
        for (const ICardView* card : view.GetCardViews()) {
            // The layout moves the parent of a card, so that is where its place and turn are read.
            const SceneObject& slot = *card->Object().Parent();
            const auto rounded = [](float value) { return std::round(value * 100) / 100 + 0.0f; }; // no "-0.00"
            text += fmt::format("{:.2f},{:.2f},{:.0f} ", rounded(slot.Position().x), rounded(slot.Position().y),
                                slot.Rotation().z);
        }
        return text;
    }
    Clock clock;
    World world{clock};
    Driver driver{world, clock};
    CardStack stack;
};

TEST_F(StackModesTest, FansGoFromTheRightAndCurvedOnesFromTheLeft) {
    const auto setUp = [](FanStackMode& fan) { fan.offsetAngle = 10, fan.maxAngle = 60, fan.radius = 20; };
    const auto& three = MakePile<CardStackView, FanStackMode>(3, setUp);
    // Angles of -15, -5 and 5 on a circle of radius 20: x is 20 * sin(15) = 5.18, and y is 20 *
    // (cos(15) - 1) = -0.68.
    EXPECT_EQ(Places(three), "5.18,-0.68,-15 1.74,-0.08,-5 -1.74,-0.08,5 ");
    three.Object().DestroyNow();
    stack.Clear();
    // Twelve cards at 10 degrees would need 120, so the 60 allowed are shared out in steps of 5:
    // from -30 the twelfth card comes to 25.
    EXPECT_TRUE((Places(MakePile<CardStackView, FanStackMode>(12, setUp)).ends_with(",25 ")));
    stack.Clear();
    EXPECT_EQ(Places(MakePile<CardStackView, CurvedFanStackMode>(3, setUp)), "-1.74,-0.08,5 1.74,-0.08,-5 5.18,-0.68,-15 ");
}

TEST_F(StackModesTest, LinesGetDenserWhenFull) {
    const auto setUp = [](OffsetStackMode&) {};
    auto& pile = MakePile<CardStackView, OffsetStackMode>(3, setUp);
    EXPECT_EQ(Places(pile), "-1.00,0.00,0 0.00,0.00,0 1.00,0.00,0 ");
    stack.Clear();
    // The step shrinks from 1.00 to about 0.67: five gaps make 3.33, and half of that lies left of
    // the middle.
    EXPECT_TRUE((Places(MakePile<CardStackView, OffsetStackMode>(6, setUp)).starts_with("-1.67,0.00,0 -1.00,")));
}

TEST_F(StackModesTest, RowsAreEvenAndFitTheScreen) {
    struct Case {
        int cards;
        Vec2 screen;
        const char* rows; // cards, first and last place, height
        float notch = 0;
        bool isMobile = false;
    };
    // Seven cards from -7.62 to 7.62 have six gaps of 2.54, the full distance. On the screen 400
    // wide, five cards get gaps of 1.20 and four get 1.60, so both rows end at the same edges. The
    // notch of 40 pixels narrows that span from 4.80 to 4.08.
    for (const Case& c : {Case{7, {1600, 600}, "7 -7.62..7.62 at 2, "},
                          Case{9, {1600, 600}, "5 -5.08..5.08 at 4, 4 -3.81..3.81 at 2, "},
                          Case{16, {1600, 600}, "6 -6.35..6.35 at 6, 6 -6.35..6.35 at 4, 4 -3.81..3.81 at 2, "},
                          Case{9, {400, 800}, "5 -2.40..2.40 at 4, 4 -2.40..2.40 at 2, "},
                          Case{9, {400, 800}, "5 -2.04..2.04 at 4, 4 -2.04..2.04 at 2, ", 40},
                          // On tablets two rows are enough for all.
                          Case{16, {1200, 1600}, "8 -4.24..4.24 at 4, 8 -4.24..4.24 at 2, ", 0, true},
                          // A little too wide: the right indices are covered whole.
                          Case{7, {690, 600}, "7 -6.10..6.10 at 2, "}}) {
        // The world is shared by the cases, so all three settings are written each time; otherwise
        // the notch or the tablet would carry over into the next case.
        world.System<Screen>().SetMobile(c.isMobile);
        world.System<Screen>().SetSize(c.screen);
        world.System<Screen>().SetSafeInsets({.left = c.notch});
        stack.Clear();
        const auto& view = MakePile<CardStackView, RowStackMode>(c.cards, [](RowStackMode&) {});
        // Sorted from the highest row down. Cards count as one row just when their heights are
        // exactly equal, so a slight difference would show up as an extra row.
        std::map<float, std::vector<float>, std::greater<>> rows;
        for (const ICardView* card : view.GetCardViews()) {
            const Vec3 place = card->Object().Parent()->Position();
            rows[place.y].push_back(place.x);
        }
        std::string text;
        for (const auto& [height, xs] : rows)
            text += fmt::format("{} {:.2f}..{:.2f} at {}, ", xs.size(), xs.front(), xs.back(), height);
        EXPECT_EQ(text, c.rows);
        view.Object().DestroyNow();
    }
}

TEST_F(StackModesTest, ADeckOfAnotherSizeIsLaidOutAnew) {
    const auto& view = MakePile<CardStackView, RowStackMode>(2, [](RowStackMode&) {});
    auto& atlas = world.System<CardAtlas>();
    atlas.SetDeck(CardDeck::QV_GERMAN, {{"card_back", "decks/french/hearts"}}); // 100 pixels wide
    // Read without running a frame, so the change of deck itself must lay the pile out. At 100
    // pixels the cards are 1.00 wide and lie that far apart.
    EXPECT_EQ(Places(view), "-0.50,2.00,0 0.50,2.00,0 ");
}

TEST_F(StackModesTest, CardsShowTheirFaceOrTheBackOfTheDeck) {
    auto& pile = MakePile<CardStackView, OffsetStackMode>(2, [](OffsetStackMode&) {});
    auto& atlas = world.System<CardAtlas>();
    const auto shown = [&](int card) { return pile.GetCardViews()[card]->Object().GetInChildren<SpriteRenderer>()->GetSprite(); };
    pile.GetCardViews()[1]->Flip(true);
    // Any picture that differs from the present back will do here.
    const SpritePtr other = atlas.GetIcon(CardSuit::HEARTS);
    atlas.SetBack(other);
    EXPECT_EQ(shown(1), other);
    const CardPtr known = stack.GetCards()[0];
    known->SetFace({CardSuit::HEARTS, CardValue::KING});
    // Both changes have to show at once, as no frame runs in between.
    EXPECT_EQ(shown(0), atlas.GetCard(known->Face()));
}

TEST_F(StackModesTest, TheTopOfTheHandSinksWithItsUpperRow) {
    auto& hand = MakePile<CardStackView, RowStackMode>(8, [](RowStackMode&) {});
    ICardView& played = *hand.GetCardViews().back();
    const auto top = [&] { return hand.Object().Require<RowStackMode>().TopRow().y; };
    // Eight cards need two rows, at 4 and 2; the seven left after the removal fit into the lower
    // one.
    EXPECT_EQ(top(), 4);
    stack.Remove({played.GetCard()});
    hand.RemoveCards({&played});
    driver.Run(0.25);
    // Halfway from 4 to 2 after a quarter of a second, so the top glides down and does not jump.
    EXPECT_NEAR(top(), 3, 0.3);
    driver.Run(0.5);
    EXPECT_EQ(top(), 2);
}

TEST_F(StackModesTest, CardsAreTappedOnceAndThenTwice) {
    auto& hand = MakePile<ActiveStackView, RowStackMode>(1, [](RowStackMode&) {});
    std::string heard;
    hand.onCardTapped.AddListener(&heard, [&](ICardView&, ActiveStackView&) { heard += "tap "; });
    hand.onCardDoubleTapped.AddListener(&heard, [&](ICardView&, ActiveStackView&) { heard += "double "; });
    const Vec2 place = world.System<Drawing>().MainCamera()->ToScreen(hand.GetCardViews()[0]->Object().WorldPosition());
    // Times are seconds from the start of the call. The final second lets the last click lapse,
    // and the exchange empties the record, so calls do not affect one another.
    const auto clickAt = [&](std::initializer_list<double> times) {
        const double start = clock.FrameTime();
        for (const double time : times) {
            driver.Run(std::max(0.0, start + time - clock.FrameTime()));
            driver.ClickAt(place);
        }
        driver.Run(1);
        return std::exchange(heard, "");
    };
    // The click at 0.2 completes a double tap, and the one at 0.6 starts afresh.
    EXPECT_EQ(clickAt({0, 0.2, 0.6}), "tap double tap ");
    // At 0.4 a click is too late for a double tap and still too early for a new tap, so it is
    // swallowed.
    EXPECT_EQ(clickAt({0, 0.4}), "tap ");
    hand.SetActive(false);
    EXPECT_EQ(clickAt({0}), "");
}

// The hand closes up behind each one that is chosen.
TEST_F(StackModesTest, QuickTapsTakeTheCardsThatWereSeen) {
    // Seconds between the two presses, the second card pressed, and the indices of the taken cards
    // written together: "411" is card 4 and then card 11. Pressing the place of card 4 again after
    // 0.3 s takes nothing, although another card may have moved there.
    for (const auto& [pause, second, expected] : {std::tuple{0.2, 5, "45"}, {0.45, 5, "45"}, {0.45, 3, "43"}, {0.3, 4, "4"}, {0.7, 5, "45"}, {0.7, 8, "48"}, {0.9, 11, "411"}}) {
        CardStack chosen;
        stack.Clear();
        auto& hand = MakePile<SortStackView, RowStackMode>(16, [&](RowStackMode& rows) { rows.chosen = &chosen; });
        // A copy, because the stack shrinks with each tap while the indices must keep referring to
        // the hand as dealt.
        const Cards dealt = stack.GetCards();
        std::string taken;
        hand.onCardTapped.AddListener(&taken, [&](ICardView& view, ActiveStackView&) {
            taken += std::to_string(std::ranges::find(dealt, view.GetCard()) - dealt.begin());
            chosen.Add(view.GetCard());
            stack.Remove({view.GetCard()});
            hand.RemoveCards({&view});
        });
        // Measured once, before the first tap, so the second press goes where its card lay at
        // first and not where it has moved since.
        std::vector<Vec2> places; // of the left edges, which the next cards leave free
        for (const CardPtr& card : dealt) {
            const Vec3 place = hand.GetCardView(card)->Object().Parent()->WorldPosition();
            places.push_back(world.System<Drawing>().MainCamera()->ToScreen(place + Vec3(-0.9f, 0.5f)));
        }
        for (const int card : {4, second}) {
            auto& input = world.System<Input>();
            input.PressPointer(places[std::size_t(card)], PointerButton::LEFT, true);
            driver.Run(0.08);
            input.ReleasePointer(places[std::size_t(card)], PointerButton::LEFT, true);
            // The press was held for 0.08 s, so the rest of the pause makes the presses exactly
            // that far apart.
            driver.Run(pause - 0.08);
        }
        EXPECT_EQ(taken, expected) << pause;
        // The mode points to chosen and the listener refers to taken, both local to this pass, so
        // the hand has to go before they do.
        hand.Object().DestroyNow();
    }
}

TEST_F(StackModesTest, AChosenCardThatComesBackLiesInItsRowAgain) {
    CardStack chosen;
    auto& hand = MakePile<CardStackView, RowStackMode>(16, [&](RowStackMode& rows) { rows.chosen = &chosen; });
    // A copy, since the hand's own list changes while the loop removes cards. Sixteen cards lie in
    // rows of 6, 6 and 4, so the last four are the lowest row.
    const CardViews lowestRow(hand.GetCardViews().end() - 4, hand.GetCardViews().end());
    for (ICardView* view : lowestRow) {
        view->Object().SetParent(&world.CreateRoot("dialog"));
        chosen.Add(view->GetCard());
        stack.Remove({view->GetCard()});
        hand.RemoveCards({view});
    }
    ICardView& back = *lowestRow.front();
    stack.Add(back.GetCard());
    chosen.Remove({back.GetCard()});
    hand.AddCards({&back});
    // Thirteen cards in the hand and three still chosen add up to the sixteen of the first layout,
    // so the card finds its old row at height 2.
    EXPECT_EQ(back.Object().Parent()->Position().y, 2);
}

TEST_F(StackModesTest, AHandIsSortedByDragging) {
    auto& hand = MakePile<SortStackView, RowStackMode>(4, [](RowStackMode&) {});
    const Cards dealt = stack.GetCards();
    // Writes the stack as letters by dealt position, so "BCAD" means that the first card has moved
    // to index 2.
    const auto order = [&] {
        std::string text;
        for (const CardPtr& card : stack.GetCards())
            text += static_cast<char>('A' + (std::ranges::find(dealt, card) - dealt.begin()));
        return text;
    };
    std::string heard;
    hand.onSorted.AddListener(&heard, [&](const CardPtr&, int index) { heard += fmt::format("{} at {} ", order(), index); });
    hand.onCardDraggedOut.AddListener(&heard, [&](ICardView&, SortStackView&) { heard += "out "; });
    const auto placeOf = [&](int card, Vec3 shift) {
        const Vec3 place = hand.GetCardView(dealt[card])->Object().Parent()->WorldPosition();
        return world.System<Drawing>().MainCamera()->ToScreen(place + shift);
    };
    // Taken before any drag. Four cards keep the same four places in whatever order they lie, so
    // these points stay usable throughout.
    const Vec2 start = placeOf(0, {}), behindC = placeOf(2, {0.5f, 0}), beforeB = placeOf(0, {-0.5f, 0});
    driver.Drag(start, behindC);
    hand.Sort(true);
    EXPECT_EQ(std::exchange(heard, ""), "BCAD at 2 ");
    driver.Run(1);
    driver.Drag(behindC, beforeB);
    hand.Sort(true);
    EXPECT_EQ(std::exchange(heard, ""), "ABCD at 0 ");
    driver.Run(1);
    // The first card is back in its first place by now. Pulled up by 2.5 it leaves the row, which
    // is told as dragged out and not as sorted.
    driver.Drag(start, placeOf(0, {0, 2.5f}));
    EXPECT_EQ(std::exchange(heard, ""), "out ");
    driver.Run(1);
    auto& input = world.System<Input>();
    input.PressPointer(start, PointerButton::LEFT, true); // a flick within one long frame
    input.MovePointer(placeOf(0, {0, 2.5f}), true);
    input.ReleasePointer(placeOf(0, {0, 2.5f}), PointerButton::LEFT, true);
    // A single frame sees the press, the move and the release together, and must still make a drag
    // of them.
    driver.Run(0);
    EXPECT_EQ(std::exchange(heard, ""), "out ");
    driver.Run(1);
    input.PressPointer(start);
    input.MovePointer(behindC);
    input.ReleasePointer(behindC); // where it ends counts, too
    driver.Run(0);
    EXPECT_EQ(heard, "BCAD at 2 ");
}

} // namespace
} // namespace pino
