/*
 * Drives a whole client by keys and checks where the selection goes: that arrows lead to what can
 * be pressed, that long lists scroll to their end, and that the selection survives popups and
 * rebuilt rows. The fixture brings the client into the lobby before a test begins. The selection
 * is held by Input, which the tests both read and set. After a change they run the driver for a
 * while, so that the client can react before the next check.
 */
#include <gtest/gtest.h>

#include "events/LobbyButtonEvent.h"
#include "events/ProfileEvent.h"
#include "events/TableEvents.h"
#include "profile/players/PlayerView.h"
#include "runtime/input/Input.h"
#include "runtime/input/InputField.h"
#include "runtime/input/Selectable.h"
#include "runtime/layout/RecyclingList.h"
#include "runtime/layout/Screen.h"
#include "runtime/layout/ScrollArea.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

struct ArrowKeysTest : testing::Test {
    ArrowKeysTest() {
        driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel");
        driver.WaitFor("Text_Chips", 30);
        driver.Run(2);
    }
    // A player's name only does what his picture beside it does.
    std::vector<Ref<SceneObject>> Pressable() {
        // Holds Ref instead of bare pointers because the keys pressed later may remove objects;
        // Missed() tests each entry again before it uses it.
        std::vector<Ref<SceneObject>> found;
        for (const auto& root : world.Roots())
            for (Selectable* each : root->GetAllInChildren<Selectable>(false))
                if (each->IsRunning() && each->IsInteractable() && !each->Object().Get<PlayerNameView>() && input.IsReachable(each->Object()))
                    found.push_back(&each->Object());
        return found;
    }
    // What no way of arrows leads to, from the first element on.
    std::string Missed() {
        // The list is taken before the first key, so what appears during the walk is not asked
        // for, and what has gone by the end is passed over.
        const auto wanted = Pressable();
        input.Select(nullptr);
        driver.Press(Key::DOWN);
        // The list grows while the loop runs over it: a newly found element is appended and later
        // gets its own four keys, so the walk ends once no key leads anywhere new. If DOWN
        // selected nothing, the single entry is null, the loop skips it and the wanted elements
        // count as missed.
        std::vector<Ref<SceneObject>> reached{input.Selected()};
        for (std::size_t i = 0; i < reached.size(); ++i)
            for (const Key key : {Key::LEFT, Key::RIGHT, Key::UP, Key::DOWN}) {
                // Asked before every key, not once per element, since the key before may have
                // ended the object.
                if (!reached[i] || !reached[i]->IsRunning()) continue;
                // The selection is put back each time, so that all four directions start from the
                // same element.
                input.Select(reached[i].Get());
                driver.Press(key);
                if (input.Selected() == reached[i].Get()) driver.Press(key); // the first one moved its caret to the end
                if (SceneObject* next = input.Selected(); next && !std::ranges::count(reached, Ref<SceneObject>(next))) reached.push_back(next);
            }
        std::string missed;
        for (const auto& each : wanted)
            if (each && each->IsRunning() && !std::ranges::count(reached, each)) missed += each->Parent()->Name() + "/" + each->Name() + " ";
        // Fewer than three elements count as a failure, otherwise an empty screen would give an
        // empty string and pass.
        return missed + (wanted.size() < 3 ? "(nothing to press)" : "");
    }

    ClientDriver driver;
    // World and Input are references into the client that the driver owns, so the driver has to be
    // declared first.
    World& world = driver.client.GetWorld();
    Input& input = world.System<Input>();
};

TEST_F(ArrowKeysTest, ReachWhateverCanBePressed) {
    EXPECT_EQ(Missed(), "") << "lobby";
    for (const EnumValue event : {EnumValue(LobbyButtonEvent::SETTINGS), EnumValue(LobbyButtonEvent::PROFILE), EnumValue(GameEvent::HELP)}) {
        driver.Dispatch(event);
        driver.Run(2);
        EXPECT_EQ(Missed(), "") << event.Member();
        // Closes the screen before the next event, so that each walk starts from the lobby again.
        driver.Press(Key::ESCAPE);
        driver.Run(1);
    }
}

TEST_F(ArrowKeysTest, ReachTheEndOfALongList) {
    for (const auto& [screen, row] : {std::pair("Button_Menu_Main", "Container_Elements"), {"Button_Shop", "SHOP_CHIPS_ITEM"}}) {
        if (driver.FindShown(screen)) driver.Click(screen);
        driver.Run(2);
        auto& area = *driver.WaitFor(row).GetInParents<ScrollArea>();
        const auto isInside = [&] { return input.Selected() && input.Selected()->GetInParents<ScrollArea>() == &area; };
        // Ten presses at most, so the test fails instead of hanging if the arrows don't lead into
        // the list.
        for (int i = 0; i < 10 && !isInside(); ++i) driver.Press(Key::RIGHT);
        // With a range of 0 the last check would hold without any scrolling.
        ASSERT_GT(area.Range().y, 0) << row;
        for (int i = 0; i < 40 && isInside(); ++i) driver.Press(Key::DOWN);
        EXPECT_NEAR(area.Scrolled().y, area.Range().y, 1) << row;
    }
}

TEST_F(ArrowKeysTest, GoOnWhereTheyWereBeforeAPopup) {
    const auto isBefore = [&] { return input.Selected() && input.Selected()->Name() == "Button_Create_Table"; };
    for (int i = 0; i < 10 && !isBefore(); ++i) driver.Press(Key::TAB);
    driver.Press(Key::SPACE);
    driver.Run(1);
    driver.Press(Key::TAB);
    // Makes sure that the selection has really left the button; otherwise finding it there after
    // Escape would prove nothing.
    ASSERT_FALSE(isBefore()) << "in the popup";
    driver.Press(Key::ESCAPE);
    driver.Run(1);
    EXPECT_TRUE(isBefore());
    driver.Dispatch(ProfileEvent::PASSWORD_BUTTON_CLICKED);
    driver.Run(1);
    EXPECT_TRUE(input.Selected() && input.Selected()->Get<InputField>()) << "a form takes what is typed at once";
    // Fills the selected field and presses Return, which must lead to the field in the next
    // container as long as one is empty.
    const auto typeInto = [&](const char* next) {
        driver.Type("other");
        driver.Press(Key::RETURN);
        EXPECT_TRUE(driver.WaitFor(next).GetInChildren<InputField>()->IsSelected()) << "the form is sent once nothing is missing";
    };
    typeInto("Container_New_Password");
    typeInto("Container_Repeat_Password");
    // The new password typed above is "other", so "another" does not match it and Return gets a
    // refusal.
    driver.Type("another");
    auto& refused = *driver.WaitFor("Container_New_Password").GetInChildren<InputField>();
    for (int i = 0; i < 2; ++i) { // it is refused, and the notice read
        driver.Press(Key::RETURN);
        driver.Run(1);
    }
    EXPECT_TRUE(refused.IsSelected() && refused.IsEmpty()) << "where it may be wrong";
    driver.Press(Key::ESCAPE);
    driver.Run(1);
    EXPECT_TRUE(isBefore());
}

TEST_F(ArrowKeysTest, LeaveASearchForItsButtonsAndScrollWhileNothingIsSelected) {
    auto& tables = *driver.WaitFor("Container_Elements").GetInParents<ScrollArea>();
    driver.Press(Key::PAGE_DOWN);
    EXPECT_GT(tables.Scrolled().y, 100);
    driver.Press(Key::HOME);
    EXPECT_EQ(tables.Scrolled().y, 0);
    input.Select(&driver.WaitFor("Button_Quickjoin")); // it stands beside the list
    driver.Press(Key::PAGE_DOWN);
    EXPECT_GT(tables.Scrolled().y, 100);
    driver.Click("Button_Friends");
    driver.Click("Button_Search");
    driver.Run(0.5);
    ASSERT_TRUE(input.Selected() && input.Selected()->Get<InputField>()) << "it takes what is typed at once";
    driver.Press(Key::TAB);
    EXPECT_TRUE(input.Selected() && input.Selected()->Name() == "Button_Search");
}

TEST_F(ArrowKeysTest, StayOnThePageOfTheChosenTab) {
    driver.Dispatch(ProfileEvent::CUSTOMIZE, CustomizeSection::CARDS);
    driver.Run(2);
    SceneObject* use = &driver.WaitFor("CUSTOMIZE_CARDS/Button_Save");
    input.Select(use);
    for (const Key key : {Key::RIGHT, Key::LEFT}) {
        driver.Press(key);
        EXPECT_EQ(input.Selected(), use);
    }
}

TEST_F(ArrowKeysTest, StayWhereTheyWereWhenAListMakesItsRowsAnew) {
    auto* list = driver.WaitFor("Container_Elements").GetInParents<RecyclingList>();
    ASSERT_TRUE(list);
    while (!input.Selected() || !input.Selected()->GetInParents<RecyclingList>()) driver.Press(Key::RIGHT);
    driver.Press(Key::DOWN);
    // The place is compared and not the object, because after Reload another object may show the
    // row.
    const Vec2 place = input.PlaceOnScreen(*input.Selected());
    list->Reload();
    driver.Run(0.1);
    ASSERT_TRUE(input.Selected());
    EXPECT_LT((input.PlaceOnScreen(*input.Selected()) - place).Length(), 1);

    world.System<Screen>().SetSize({1024, 600});
    driver.Run(1);
    // The offsets 0, 37, 74 and so on stay below the range and are whole numbers that a float
    // holds exactly, so they can be compared without a tolerance.
    for (float way = 0; way < list->Area().Range().y; way += 37) { // by the wheel: his row does not hold him back
        list->Area().SetScrolled({0, way});
        driver.Run(0.1);
        EXPECT_EQ(list->Area().Scrolled().y, way);
    }
}

} // namespace
} // namespace pino
