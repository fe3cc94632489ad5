/*
 * Checks buttons, toggles and toggle groups by driving a pointer over them and reading their
 * tints, cursors and calls to listeners. The toggle tests share a fixture that builds three
 * toggles in a group and logs what the toggles and the group tell, so the order of the calls is
 * checked along with their number.
 */
#include "runtime/input/Button.h"
#include "runtime/input/Input.h"
#include "runtime/input/PointerArea.h"
#include "runtime/input/Toggle.h"
#include "support/CanvasTest.h"

namespace pino {
namespace {

using Log = std::vector<std::string>;

struct WidgetsTest : CanvasTest {
    template <class T>
    T& Add(SceneObject& parent, std::string name, Vec2 place) {
        SceneObject& object = parent.AddChild(std::move(name));
        object.SetRectangle({{0, 0}, {0, 0}, {0, 0}, place, {100, 100}});
        return object.AddComponent<T>();
    }
};

TEST_F(WidgetsTest, ButtonsShowHowTheyStand) {
    auto& button = Add<Button>(canvas, "button", {0, 0});
    auto& label = button.Object().AddChild("label").AddComponent<PointerArea>();
    // Lets the pointer through to the button beneath, while the label still takes part in the
    // button's tints.
    label.SetTakesPointer(false);
    label.SetTint({1, 0.5f, 1, 1});
    button.hoverTint = {0.5f, 0.5f, 0.5f, 1};
    button.disabledTint = {1, 1, 1, 0.5f};
    button.fadeSeconds = 0.1f;
    int clicks = 0;
    button.onClick.AddListener(this, [&] { ++clicks; });
    driver.Run(0);

    driver.MoveTo({50, 50});
    EXPECT_EQ(input.Device().ShownCursor(), Cursor::HAND);
    // Half of the fade of 0.1 seconds, so the tint has to be somewhere between the two colours.
    driver.Run(0.05);
    EXPECT_GT(label.ShownTint().r, 0.5f);
    EXPECT_LT(label.ShownTint().r, 1);
    driver.Run(0.1);
    // The tints are multiplied: (1, 0.5, 1) by 0.5 gives (0.5, 0.25, 0.5), and the label's own
    // colour stays as it was.
    EXPECT_EQ(label.ShownTint(), (Color{0.5f, 0.25f, 0.5f, 1}));
    // Set while the button is still hovered. Leaving must bring back this colour and not the one
    // from before the hovering.
    label.SetTint({1, 0, 0, 1}); // a new colour of its own
    driver.MoveTo({500, 500});
    driver.Run(0.2);
    EXPECT_EQ(label.ShownTint(), (Color{1, 0, 0, 1}));

    Group& group = canvas.AddComponent<Group>();
    // Reaches the button from the canvas above it, and the disabled tint halves the label's alpha.
    group.SetInteractable(false);
    driver.Run(0.2);
    EXPECT_EQ(label.ShownTint(), (Color{1, 0, 0, 0.5f}));
    label.SetTint({0, 1, 0, 1});
    EXPECT_EQ(label.ShownTint(), (Color{0, 1, 0, 0.5f})) << "it stays dim";
    driver.ClickAt({50, 50});
    EXPECT_EQ(input.Device().ShownCursor(), Cursor::ARROW);
    group.SetInteractable(true);
    EXPECT_EQ(clicks, 0);
    driver.ClickAt({50, 50}, PointerButton::RIGHT);
    EXPECT_EQ(clicks, 0);
    driver.Click("button");
    EXPECT_EQ(clicks, 1);
    // The right button stays down from here on, and a left click has to count all the same.
    input.PressPointer({50, 50}, PointerButton::RIGHT); // let go where nobody tells of it
    driver.Click("button");
    EXPECT_EQ(clicks, 2);
}

struct ToggleGroupTest : WidgetsTest {
    ToggleGroupTest() {
        // The first toggle goes on after everything here is built, which is why the listeners
        // added below hear of it.
        world.Build(&canvas, "group", [&](SceneObject& object) {
            group = &object.AddComponent<ToggleGroup>();
            for (int i = 0; i < 3; ++i) {
                Toggle& toggle = Add<Toggle>(object, std::string(1, char('a' + i)), {i * 100.f, 0});
                toggle.onValueChanged.AddListener(this, [this, &toggle](bool on) {
                    log.push_back(toggle.Object().Name() + (on ? " on" : " off"));
                });
                toggle.onClick.AddListener(
                    this, [this, &toggle] { log.push_back(toggle.Object().Name() + " click"); });
                toggles.push_back(&toggle);
            }
            group->onToggleActivated.AddListener(
                this, [this](Toggle* toggle) { log.push_back("group " + toggle->Object().Name()); });
        });
        driver.Run(0);
    }
    ToggleGroup* group = nullptr;
    std::vector<Toggle*> toggles;
};

TEST_F(ToggleGroupTest, ExactlyOneIsOn) {
    EXPECT_EQ(Take(), (Log{"a on", "group a"}));
    driver.Click("b");
    // The toggles that change are told first, then the group's listener, and the click comes last.
    EXPECT_EQ(Take(), (Log{"a off", "b on", "group b", "b click"}));
    // Without allowsNone a click on the active toggle changes nothing, and not even onClick is
    // told.
    driver.Click("b"); // stays on
    EXPECT_EQ(toggles[1]->GetLook(), Look::HOVER);
    EXPECT_EQ(Take(), Log{});
    toggles[2]->SetOn(true);
    EXPECT_EQ(Take(), (Log{"b off", "c on", "group c"}));
    // With false the listeners of the toggles hear nothing of the change; the one of the group
    // still does.
    group->Activate(toggles[0], false);
    EXPECT_EQ(Take(), Log{"group a"});
    // Works without allowsNone too, and the group's listener is not called, as no toggle has
    // become active.
    group->UnselectAll();
    EXPECT_EQ(Take(), Log{"a off"});
    EXPECT_EQ(group->Active(), nullptr);
    group->allowsNone = true;
    driver.Click("a");
    driver.Run(0.4);
    // Comes 0.4 later at the same place and must not switch off again what the first click
    // switched on.
    driver.ClickAt({50, 50}); // a slow double click
    EXPECT_EQ(Take(), (Log{"a on", "group a", "a click"}));
    driver.Click("a");
    EXPECT_EQ(Take(), (Log{"a off", "a click"}));
}

TEST_F(ToggleGroupTest, ListenersMayChooseAnotherOrDestroy) {
    Take();
    toggles[1]->onValueChanged.AddListener(this, [&](bool on) {
        // Asks for on, since this listener is called again when b goes off, within the very change
        // that it starts.
        if (on) toggles[2]->SetOn(true);
    });
    toggles[1]->SetOn(true);
    EXPECT_EQ(group->Active(), toggles[2]);
    // The group tells just the final choice: b was on for a moment, but there is no "group b".
    EXPECT_EQ(Take(), (Log{"a off", "b on", "b off", "c on", "group c"}));
    toggles[0]->onValueChanged.AddListener(this, [&](bool) { group->Object().DestroyNow(); });
    toggles[0]->SetOn(true);
    // The listener that logs was added first, so "a on" is still written. Then the group is gone,
    // and neither "c off" nor "group a" may follow.
    EXPECT_EQ(Take(), (Log{"a on"}));
}

} // namespace
} // namespace pino
