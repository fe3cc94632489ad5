/*
 * Plays a user of the picker widgets with simulated pointer and keys, and checks the values, texts
 * and events that come of it. Each test opens its page with Show, where a second argument of true
 * stands for a mobile device, and then finds the objects by name. Much of what the widgets do
 * takes time, so a driver.Run often stands between an action and its check. Where the two devices
 * behave differently, one test runs its body once for each.
 */
#include "core/assets/AssetIds.h"
#include "runtime/draw/Graphic.h"
#include "runtime/input/Button.h"
#include "runtime/input/Toggle.h"
#include "runtime/sound/RecordingSoundDevice.h"
#include "runtime/sound/SoundPlayer.h"
#include "runtime/templates/Theme.h"
#include "ui/GalleryFixture.h"
#include "ui/pickers/ConfigurableValueView.h"
#include "ui/pickers/CycleSelectorView.h"
#include "ui/pickers/Pager.h"
#include "ui/pickers/SpinnerView.h"
#include "ui/pickers/StepperView.h"
#include "ui/players/SkillSelectorView.h"

namespace pino {
namespace {

struct PickersTest : GalleryTest {
    // Takes the list as five rows high. Its size is transformed as a direction, so the scale
    // counts but the position does not: a list 200 high on the screen gives rows of 40.
    float RowOnScreen() {
        const SceneObject& list = Find("scroller");
        return list.ToWorld().Direction(list.Size()).y / 5;
    }
};

TEST_F(PickersTest, TheLastStepIsHeardAsTheOthers) {
    Show(1);
    Get<StepperView>("Stepper_Rounds").SetValue(3);
    auto owned = std::make_unique<RecordingSoundDevice>();
    // Taken before the move, because the pointer is empty afterwards. The device itself stays
    // where it is in memory, so the reference holds for as long as the player keeps the device.
    const auto& played = owned->played;
    world.System<SoundPlayer>().SetDevice(std::move(owned));
    for (int i = 0; i < 2; ++i) driver.Click("Stepper_Rounds/Button_Down");
    EXPECT_EQ(Get<StepperView>("Stepper_Rounds").Value(), 1);
    EXPECT_EQ(std::ranges::count(played, InfoOf(Sounds::CLICK).path, &RecordingSoundDevice::Played::sound), 2);
}

TEST_F(PickersTest, AHeldStepperRunsFasterAndFaster) {
    Show(1);
    auto& stepper = Get<StepperView>("Stepper_Rounds");
    // Presses the button and checks the value at several moments, each counted from the press. The
    // button is still down when this returns, so the caller has to release it.
    const auto hold = [&](const char* button, const std::vector<std::pair<double, std::pair<int, int>>>& checks) {
        const Vec2 place = Middle(std::string("Stepper_Rounds/") + button);
        driver.MoveTo(place);
        world.System<Input>().PressPointer(place);
        driver.Run(0);
        double held = 0;
        for (const auto& [seconds, range] : checks) {
            // Runs only the time since the check before: marks of 0.9, 1.97 and 2.97 give runs of
            // 0.9, 1.07 and 1.0 seconds.
            driver.Run(seconds - std::exchange(held, seconds));
            EXPECT_GE(stepper.Value(), range.first) << seconds;
            EXPECT_LE(stepper.Value(), range.second) << seconds;
        }
    };
    stepper.SetValue(1);
    int last = 0, raised = 0;
    stepper.onValueChanged.AddListener(&stepper, [&](int value) { last = value, ++raised; });
    // From 1 there is no step within 0.9 seconds, then 17 to 23 steps by 1.97 and at least 189 by
    // 2.97. The ranges leave room for how the steps fall on the frames.
    hold("Button_Up", {{0.9, {1, 1}}, {1.97, {18, 24}}, {2.97, {190, 240}}, {4, {1000, 1000}}});
    EXPECT_EQ(last, 1000);
    raised = 0;
    driver.Run(1);
    EXPECT_EQ(raised, 0); // it stays at the end
    world.System<Input>().ReleasePointer(Middle("Stepper_Rounds/Button_Up"));
    driver.Run(2);
    EXPECT_EQ(stepper.Value(), 1000);
    // The same pace downwards: 17 to 23 steps from 1000 leave 977 to 983.
    hold("Button_Down", {{0.9, {1000, 1000}}, {1.97, {977, 983}}});
    world.System<Input>().MovePointer({5, 5}); // off the button
    driver.Run(0);
    // Read after the frame that sees the pointer leave, so that a step made in that very frame
    // does no harm. The pointer is still down for the two seconds that follow.
    const int left = stepper.Value();
    driver.Run(2);
    EXPECT_EQ(stepper.Value(), left);
    world.System<Input>().ReleasePointer({5, 5});
    // Held long enough for the repeated steps to have begun, so the release below ends a hold and
    // is no click of its own.
    hold("Button_Down", {{1.5, {960, 980}}});
    const int wanted = stepper.Value();
    world.System<Input>().ReleasePointer(Middle("Stepper_Rounds/Button_Down"));
    driver.Run(0.2);
    EXPECT_EQ(stepper.Value(), wanted); // letting go adds no step
    driver.Click("Stepper_Rounds/Button_Down");
    EXPECT_EQ(stepper.Value(), wanted - 1);
}

TEST_F(PickersTest, SteppersTakeWhatIsTyped) {
    Show(1);
    auto& stepper = Get<StepperView>("Stepper_Bet");
    EXPECT_EQ(TextIn("Stepper_Bet/Input"), "1.000");
    // The rows build on each other: the empty text keeps the 10000 that the row before has left.
    // 60 is not on offer and becomes 50, and 999999 ends at the highest value.
    const struct {
        const char* typed;
        int value;
        const char* shown;
    } cases[] = {{"60", 50, "50"}, {"999999", 10000, "10.000"}, {"", 10000, "10.000"}, {"x7", 10, "10"}};
    for (const auto& one : cases) {
        driver.Click("Stepper_Bet/Input");
        // Selects the whole text and deletes it, so that what is typed replaces the old number
        // instead of joining it.
        driver.Press(Key::A, {.command = true});
        driver.Press(Key::DELETE);
        driver.Type(one.typed);
        driver.Press(Key::RETURN);
        EXPECT_EQ(stepper.Value(), one.value) << one.typed;
        EXPECT_EQ(TextIn("Stepper_Bet/Input"), one.shown);
    }
    // A message comes while he presses the button of the form: his next press counts.
    driver.Click("Stepper_Bet/Input");
    driver.Type("7");
    // The press lands away from the field and ends the typing without Return, which leaves the
    // mark of a corrected number. Hiding and showing the stepper has to clear that mark, even with
    // no frame between.
    world.System<Input>().PressPointer({5, 5});
    driver.Run(0);
    EXPECT_TRUE(HasCorrectedNumber(stepper.Object()));
    stepper.Object().SetActive(false);
    stepper.Object().SetActive(true);
    EXPECT_FALSE(HasCorrectedNumber(stepper.Object()));
    world.System<Input>().ReleasePointer({5, 5});
}

// No Return follows the 500, so the press on the button has to take the typed number first and
// then step on from it. A result above 500 needs both.
TEST_F(PickersTest, AHeldStepperGoesOnFromWhatWasTyped) {
    Show(1, true);
    driver.Click("Stepper_Rounds/Input");
    driver.Type("500");
    const Vec2 up = Middle("Stepper_Rounds/Button_Up");
    world.System<Input>().PressPointer(up, PointerButton::LEFT, true);
    driver.Run(1.5);
    world.System<Input>().ReleasePointer(up, PointerButton::LEFT, true);
    driver.Run(0.1);
    EXPECT_GT(Get<StepperView>("Stepper_Rounds").Value(), 500);
}

TEST_F(PickersTest, SteppersTakeTheWordsTheyShow) {
    Show(1);
    auto& stepper = Get<StepperView>("Stepper_Bet");
    // Shows -1 as a dash, which no reading of digits could turn back into -1. The typed text has
    // to be compared with the words shown.
    stepper.valueToString = [](int value) { return value < 0 ? "-" : std::to_string(value); };
    stepper.SetValues({-1, 3, 4});
    stepper.SetValue(3);
    driver.Click("Stepper_Bet/Input");
    driver.Type("-");
    driver.Press(Key::RETURN);
    EXPECT_EQ(stepper.Value(), -1);
}

TEST_F(PickersTest, SteppersKeepTheirPlaceAmongNewValues) {
    Show(1);
    auto& stepper = Get<StepperView>("Stepper_Bet");
    // A first value above the last gives an empty list. The value stays at 1000 without being in
    // the list, and the next list finds its place again by that value, so one step up gives 1001.
    stepper.CreateValueList(5, 3);
    driver.Click("Stepper_Bet/Button_Up"); // nothing to choose from
    EXPECT_EQ(stepper.Value(), 1000);
    stepper.CreateValueList(1, 2000);
    driver.Click("Stepper_Bet/Button_Up");
    EXPECT_EQ(stepper.Value(), 1001);
    stepper.CreateValueList(3, 3);
    EXPECT_EQ(stepper.Values(), std::vector{3});
    driver.Click("Stepper_Bet/Button_Down");
    EXPECT_EQ(stepper.Value(), 3);
}

TEST_F(PickersTest, ASpinnerIsRolledOrClicked) {
    for (const bool isMobile : {false, true}) {
        Show(1, isMobile);
        const auto open = [&]() -> SpinnerView& {
            // Measured once, before the popup opens, so that both taps hit the same spot.
            const Vec2 button = Middle("Button_Spinner");
            for (int tap = 0; tap < 2; ++tap) driver.ClickAt(button); // the second one does not close it
            driver.Run(0.3);
            return Get<SpinnerView>("SUBPOPUP_SPINNER");
        };
        open();
        const Vec2 middle = Middle("scroller");
        const float row = RowOnScreen();
        // Screen heights grow upwards, so this is two rows above the middle, where smaller values
        // stand. On the desktop the click is taken at once and the button shows 5. On mobile the
        // button keeps its 20 until Okay, and the popup stays open.
        driver.ClickAt(middle + Vec2{0, row * 2});
        driver.Run(0.5);
        EXPECT_EQ(TextIn("Button_Spinner"), isMobile ? "20" : "5");
        SpinnerView& spinner = isMobile ? Get<SpinnerView>("SUBPOPUP_SPINNER") : open();
        // Pulls the list down by four rows, further than it can go, so it has to settle on its
        // first value.
        driver.Drag(middle, middle - Vec2{0, row * 4}, 0.5); // to its top
        driver.Run(2);
        EXPECT_EQ(spinner.CurrentSelection(), "5");
        for (const int empty : {1, 2}) driver.ClickAt(middle + Vec2{0, row * float(empty)});
        driver.Run(0.5);
        ASSERT_TRUE(driver.FindShown("SUBPOPUP_SPINNER")); // nothing stands there
        // Slow enough to add no swing of its own: 2.2 rows settle on the second row after 5, which
        // is 20.
        driver.Drag(middle, middle + Vec2{0, row * 2.2f}, 4);
        driver.Run(2);
        EXPECT_EQ(spinner.CurrentSelection(), "20");
        // Left out on the desktop, where the click on a row would choose it and close the popup.
        for (int i = 0; isMobile && i < 2; ++i) { // each tap counts, however quick
            driver.ClickAt(middle - Vec2{0, row});
            driver.Run(0.2);
            EXPECT_EQ(spinner.CurrentSelection(), i == 0 ? "50" : "100");
        }
        driver.Press(Key::END);
        driver.Run(0.5);
        driver.Click("Button_Okay");
        EXPECT_EQ(TextIn("Button_Spinner"), "2.500");
        driver.Run(0.1);
        EXPECT_FALSE(driver.FindShown("SUBPOPUP_SPINNER"));
    }
}

// The same number is picked in a popup on mobile and stepped with a button on the desktop, and
// both ways lead to 75. The listener hears that one change but not the SetValue from code.
TEST_F(PickersTest, NumbersArePickedAsSuitsTheDevice) {
    for (const bool isMobile : {false, true}) {
        Show(1, isMobile);
        auto& number = Get<ConfigurableValueView>("Number_Trust");
        std::vector<int> told;
        number.onValueChanged.AddListener(&number, [&](int value) { told.push_back(value); });
        if (isMobile) {
            driver.Click("Button_Spinner_Trigger");
            driver.Run(0.1);
            driver.Press(Key::DOWN);
            driver.Run(0.5);
            driver.Click("Button_Okay");
            EXPECT_EQ(TextIn("Button_Spinner_Trigger"), "75 %");
        } else {
            driver.Click("Number_Trust/Button_Up");
        }
        EXPECT_EQ(number.Value(), 75);
        number.SetValue(25);
        EXPECT_EQ(told, std::vector{75}); // only what the player did
        driver.Run(0.1);
        EXPECT_FALSE(driver.FindShown("SUBPOPUP_SPINNER"));
    }
}

TEST_F(PickersTest, AClickOnAStarChoosesAllUpToIt) {
    Show(1);
    auto& stars = Get<SkillSelectorView>("Skill_Selector");
    const Color bright = world.System<Theme>().GetColor("accent");
    // Counts the stars in the accent colour. The comparison is exact, so half a second passes
    // first to let the tints arrive.
    const auto shown = [&] {
        driver.Run(0.5);
        return std::ranges::count_if(stars.Object().GetAllInChildren<Graphic>(), [&](Graphic* star) { return star->Tint() == bright; });
    };
    // Stars are numbered from 1 here, the children from 0.
    const auto place = [&](int star) { return world.System<Input>().PlaceOnScreen(*stars.Object().Children()[std::size_t(star - 1)]); };
    EXPECT_EQ(shown(), 2);
    driver.MoveTo(place(4));
    EXPECT_EQ(shown(), 4); // what a click would do
    driver.MoveTo({1, 1});
    EXPECT_EQ(shown(), 2);
    driver.ClickAt(place(3));
    EXPECT_EQ(stars.Value(), 3);
    driver.MoveTo({1, 1});
    EXPECT_EQ(shown(), 3);

    // Measured while the stars are still shown. The pointer then rests over the fifth star when
    // they come back, and without a move of its own that must not count as hovering: 3 stay
    // bright, not 5.
    const Vec2 last = place(5);
    stars.Object().SetActive(false);
    driver.ClickAt(last); // something before them, which closes
    stars.Object().SetActive(true);
    EXPECT_EQ(shown(), 3) << "he has not gone there";
}

TEST_F(PickersTest, TheCarouselGoesRound) {
    Show(1);
    auto& carousel = Get<CycleSelectorView>("Carousel");
    const auto fill = [&](int count) {
        std::vector<SceneObject*> items;
        for (int i = 0; i < count; ++i) items.push_back(&carousel.Object().AddChild(std::to_string(i)));
        carousel.FillItems(items);
        return items;
    };
    // Writes the slots from left to right, with a dash for an empty one, then a blank and the
    // selected item. "012 1" means that item 1 is selected and stands in the middle.
    const auto shown = [&] {
        driver.Run(0.5);
        std::string names;
        for (const SceneObject* slot : Find("Carousel/Slots").Children())
            names += slot->ChildCount() ? slot->Children().front()->Name() : "-";
        return names + " " + (carousel.CurrentSelection() ? carousel.CurrentSelection()->Name() : "");
    };
    auto items = fill(5);
    EXPECT_EQ(shown(), "012 1");
    driver.Click("Button_Cycle_Right");
    // The button to the right brings the item before: 0 moves to the middle and 4 comes round to
    // its left.
    EXPECT_EQ(shown(), "401 0");
    driver.Click("Button_Cycle_Left");
    driver.Click("Button_Cycle_Left"); // while the items still move
    EXPECT_EQ(shown(), "123 2");
    carousel.SetSelection(*items[4]);
    EXPECT_EQ(shown(), "340 4");
    carousel.SetSelection(carousel.Object()); // none of them
    EXPECT_EQ(shown(), "340 4");
    // Fewer items than places, and a selection that is no place.
    fill(2);
    // With two items in three slots, 0 would be the neighbour of 1 on both sides. It is shown once
    // and the left slot stays empty.
    EXPECT_EQ(shown(), "-10 1");
    // There is no slot 7, yet the single item still has to stand in the middle. A turn then leads
    // from it back to itself.
    carousel.selectionSlot = 7;
    items = fill(1);
    carousel.SetSelection(*items[0]);
    driver.Click("Button_Cycle_Right");
    EXPECT_EQ(shown(), "-0- 0");
    carousel.Clear();
    EXPECT_EQ(shown(), "--- ");
}

TEST_F(PickersTest, PagersTurnWithinTheirPages) {
    Show(1);
    // Built by hand, with the children in place before the Pager is added. There is no button to
    // the left, so the pager has to do without one.
    SceneObject& object = gallery->AddChild("pager");
    object.AddChild("Container_Pages");
    SceneObject& right = object.AddChild("Button_Nav_Right");
    right.AddComponent<Button>();
    auto& tabs = object.AddChild("Tabs").AddComponent<ToggleGroup>();
    for (int i = 0; i < 3; ++i) tabs.Object().AddChild("Tab").AddComponent<Toggle>();
    auto& pager = object.AddComponent<Pager>();
    EXPECT_EQ(pager.SetPage(0), nullptr);
    pager.SetPages("POPUP_MESSAGE POPUP_LOADING SPINNER_OPTION");
    // Without endless cycling a page is held within 0 to 2, so -1 gives 0 and 3 gives 2. With it
    // the page wraps by three: 7 gives 1, and -5 gives 1 as well.
    const struct {
        bool endless;
        int page, shown;
    } cases[] = {{false, -1, 0}, {false, 1, 1}, {false, 3, 2}, {true, 3, 0}, {true, -1, 2}, {true, 7, 1}, {true, -5, 1}};
    for (const auto& one : cases) {
        pager.endlessCycling = one.endless;
        SceneObject* page = pager.SetPage(one.page);
        ASSERT_TRUE(page);
        EXPECT_EQ(page->Name(), InfoOf(pager.pageTemplates[std::size_t(one.shown)]).name);
        EXPECT_EQ(pager.pageIndex, one.shown);
        EXPECT_EQ(tabs.Active(), tabs.Toggles()[std::size_t(one.shown)]);
        // The page before has to be gone from the container as soon as SetPage returns, as no
        // frame runs here.
        EXPECT_EQ(page->Parent()->ChildCount(), 1u);
        EXPECT_TRUE(one.endless || right.IsActive() == (one.shown < 2));
    }
    // The last case left page 1, so the click on the third tab makes a real change.
    tabs.Toggles()[2]->OnPointerClick({});
    EXPECT_EQ(pager.pageIndex, 2);
}

} // namespace
} // namespace pino
