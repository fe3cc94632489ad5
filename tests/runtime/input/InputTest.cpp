/*
 * Sends pointer, wheel and key input through a canvas of plain rectangles and compares what its
 * objects hear with an expected list. Small components write a line to the log when something
 * reaches them, and Take() hands over what has gathered since the last call, so an expectation
 * covers just the steps before it. Calls on input such as PressPointer put an event in a queue,
 * and a frame, as from driver.Run(0), delivers it. The driver's own moves, clicks and drags need
 * no such frame after them.
 */
#include <fmt/format.h>

#include "runtime/draw/Drawing.h"
#include "runtime/input/Button.h"
#include "runtime/input/Input.h"
#include "runtime/input/PointerArea.h"
#include "runtime/input/Toggle.h"
#include "runtime/layout/Screen.h"
#include "support/CanvasTest.h"

namespace pino {
namespace {

using Log = std::vector<std::string>;

struct InputTest : CanvasTest {
    // An area of 100 x 100 that takes the pointer, its lower left corner there.
    SceneObject& Area(SceneObject& parent, std::string name, Vec2 place, Vec2 size = {100, 100}) {
        SceneObject& object = parent.AddChild(std::move(name));
        object.SetRectangle({{0, 0}, {0, 0}, {0, 0}, place, size});
        object.AddComponent<PointerArea>();
        return object;
    }
};

// Notes what it hears under its object's name.
struct Pointed : Component,
                 IPointerDown,
                 IPointerUp,
                 IPointerClick,
                 IPointerEnter,
                 IPointerExit,
                 IPointerWheel {
    // The reaction may stay empty. OnPointerClick asks for that first, since calling an empty
    // std::function throws.
    explicit Pointed(Log& aLog, std::function<void()> aReaction = {})
        : log(aLog), react(std::move(aReaction)) {}
    void Note(const char* what) { log.push_back(Object().Name() + "." + what); }
    void OnPointerDown(const PointerEvent&) override { Note("down"); }
    void OnPointerUp(const PointerEvent&) override { Note("up"); }
    void OnPointerClick(const PointerEvent& event) override {
        // A third quick click would be noted as double too, as the count is just compared with
        // one.
        Note(event.clickCount > 1 ? "double" : "click");
        // Has to be the last step: the reaction may destroy this very object, and nothing of it
        // may be touched after that.
        if (react) react();
    }
    void OnPointerEnter(const PointerEvent&) override { Note("enter"); }
    void OnPointerExit(const PointerEvent&) override { Note("exit"); }
    void OnPointerWheel(const PointerEvent& event) override {
        Note(event.wheel.y > 0 ? "wheel up" : "wheel down");
    }
    Log& log;
    std::function<void()> react;
};

TEST_F(InputTest, TheTopmostObjectHearsAndHandsUp) {
    SceneObject& back = Area(canvas, "back", {0, 0}, {300, 100});
    back.AddComponent<Pointed>(log);
    Area(back, "child", {0, 0});                         // hands all up
    SceneObject& front = Area(canvas, "front", {50, 0}); // covers half of the child
    front.AddComponent<Pointed>(log);
    driver.MoveTo({10, 10});
    driver.MoveTo({200, 10}); // from the child to its parent: still over it
    driver.ClickAt({10, 10});
    // The child has no listener, so its events reach back. Moving from the child to back itself
    // gives no exit and no second enter, as back counts as hovered in both places.
    EXPECT_EQ(Take(), (Log{"back.enter", "back.down", "back.up", "back.click"}));
    // At 75 the child and front overlap, and front wins as the later sibling. It is no child of
    // back, so back hears the exit and nothing of the click.
    driver.ClickAt({75, 10});
    input.TurnWheel({0, -1});
    driver.Run(0);
    EXPECT_EQ(Take(),
              (Log{"back.exit", "front.enter", "front.down", "front.up", "front.click", "front.wheel down"}));

    front.SetActive(false); // under a pointer that rests; it hears the end of the hovering
    driver.Run(0.55);
    EXPECT_EQ(Take(), (Log{"front.exit", "back.enter"}));
    // The object under the pointer is the one that was hit, the child, even though its parent is
    // the one that hears.
    EXPECT_EQ(input.ObjectUnderPointer()->Name(), "child");

    // Released elsewhere: no click. After a change of focus nobody knows where the pointer is.
    input.PressPointer({75, 10});
    // No area reaches to 500, as the widest ends at 300. The exit comes before the up, and the up
    // still goes to the object that took the press.
    input.ReleasePointer({500, 500});
    driver.Run(0);
    EXPECT_EQ(Take(), (Log{"back.down", "back.exit", "back.up"}));
    driver.MoveTo({75, 10});
    input.PressPointer({75, 10});
    // Losing the focus ends the held press: back hears an up but no click, and the button counts
    // as released although ReleasePointer was not called.
    input.ChangeFocus(false);
    input.ChangeFocus(true);
    driver.Run(0);
    EXPECT_EQ(Take(), (Log{"back.enter", "back.down", "back.up", "back.exit"}));
    EXPECT_FALSE(input.HasPointer());
    EXPECT_FALSE(input.IsDown(PointerButton::LEFT));
}

TEST_F(InputTest, HandlersMayDestroyAndHide) {
    SceneObject& below = Area(canvas, "below", {0, 0});
    below.AddComponent<Pointed>(log);
    SceneObject& popup = Area(canvas, "popup", {0, 0});
    SceneObject& button = Area(popup, "button", {0, 0});
    // Both listeners sit on the same object and hear enter, down and up, so these lines come
    // twice. The click comes once, since this first one destroys the popup before the second has
    // its turn.
    button.AddComponent<Pointed>(log, [&] { popup.Destroy(); });
    button.AddComponent<Pointed>(log); // hears no more of it
    Take();
    // A whole triple click waits when the frame begins: all but the first is nothing for what lay behind the popup.
    for (int i = 0; i < 3; ++i) {
        input.PressPointer({10, 10});
        input.ReleasePointer({10, 10});
    }
    driver.Run(0);
    EXPECT_EQ(Take(), (Log{"button.enter", "button.enter", "button.down", "button.down", "button.up",
                           "button.up", "button.click"}));
    EXPECT_EQ(world.Rest(), 0) << "the others are due at once";
    for (int i = 0; i < 2; ++i) { // also when what the first has opened took the device long
        clock.Step(0.1, 0.5, clock.Now());
        world.RunFrame();
    }
    // Without the popup the pointer is over below, which may hear that, but the two clicks still
    // waiting must not reach it.
    EXPECT_EQ(Take(), Log{"below.enter"});
    driver.Run(0.55);
    SceneObject& cover = Area(canvas, "cover", {0, 0}); // goes by itself: the next press is meant
    // This click hits the cover, which has no reaction, and the test removes the cover afterwards.
    // The click on below 0.1 later therefore counts, unlike those that followed the popup.
    driver.ClickAt({10, 10});
    cover.Destroy();
    driver.Run(0.1);
    // Drops what the coming and going of the cover has logged, so that the next list holds the
    // click alone.
    Take();
    driver.ClickAt({10, 10});
    EXPECT_EQ(Take(), (Log{"below.down", "below.up", "below.click"}));
    SceneObject& shade = Area(canvas, "shade", {0, 0}); // as beside a dialog: a tap there closes it
    shade.AddComponent<Pointed>(log, [&] { shade.Require<PointerArea>().SetTakesPointer(false); });
    driver.ClickAt({10, 10});
    driver.Run(0.4); // a slow double click
    driver.ClickAt({10, 10});
    // A pause of 0.4 is too long for a double click, yet the second click is kept from below,
    // because the first one opened the way to it. Hovering is told as usual.
    EXPECT_EQ(Take(), (Log{"below.exit", "shade.enter", "shade.down", "shade.up", "shade.click", "shade.exit", "below.enter"}));
    driver.Run(0.55);
    shade.Require<PointerArea>().SetTakesPointer(true);
    driver.isFinger = true; // comes down beside its first place
    // The first tap makes the shade let the pointer through. The second lands 25 beside it, on
    // below, and must still be taken for a part of the same double tap.
    for (const float x : {10.f, 35.f}) driver.ClickAt({x, 10});
    EXPECT_EQ(std::ranges::count(Take(), "below.click"), 0);
    driver.isFinger = false;
    driver.Run(0.55);
    driver.MoveTo({10, 10});
    Take();

    // Destroys the whole canvas while its click is still being delivered. The second click finds
    // nothing to hit, so the log holds a single click.
    below.Get<Pointed>()->react = [&] { canvas.DestroyNow(); };
    driver.ClickAt({10, 10});
    driver.ClickAt({10, 10});
    EXPECT_EQ(Take(), (Log{"below.down", "below.up", "below.click"}));
}

TEST_F(InputTest, DoubleClicksAreQuick) {
    Area(canvas, "a", {0, 0}).AddComponent<Pointed>(log);
    driver.ClickAt({10, 10});
    // A pause of 0.25 still makes a double click and one of 0.35 begins a new count, so the limit
    // lies between them.
    driver.Run(0.25);
    driver.ClickAt({10, 10});
    driver.Run(0.35);
    driver.ClickAt({10, 10});
    // Leaves out the enter, down and up lines, since just the kind of click matters here.
    std::erase_if(
        log, [](const std::string& line) { return !line.ends_with("click") && !line.ends_with("double"); });
    EXPECT_EQ(Take(), (Log{"a.click", "a.double", "a.click"}));
}

struct Dragged : Component, IDragHandler, IDropHandler {
    Dragged(Log& aLog, bool isHorizontal) : log(aLog), takesHorizontal(isHorizontal) {}
    bool OnBeginDrag(const PointerEvent& event) override {
        // Refusing hands the drag to the parent. A movement of (100, 0) is horizontal, so a list
        // that wants vertical ones answers false and the pages around it are asked. Equal parts
        // count as vertical.
        return (std::abs(event.delta.x) > std::abs(event.delta.y)) == takesHorizontal;
    }
    // The sum has to be the whole way from the press, 100 for a drag from 20 to 120, so the
    // movement made before the drag was recognized must be in it.
    void OnDrag(const PointerEvent& event) override { moved = moved + event.delta; }
    void OnEndDrag(const PointerEvent&) override {
        log.push_back(fmt::format("{} {} {}", Object().Name(), moved.x, moved.y));
        // The next drag of the same object has to begin at zero again.
        moved = {};
    }
    // Goes to what lies under the pointer at the end, while event.pressed is the object where the
    // press began.
    void OnDrop(const PointerEvent& event) override {
        log.push_back(fmt::format("{} dropped on {}", event.pressed->Name(), Object().Name()));
    }
    Log& log;
    bool takesHorizontal;
    Vec2 moved;
};

TEST_F(InputTest, DragsGoToWhoWantsThem) {
    SceneObject& pages = Area(canvas, "pages", {0, 0}, {400, 400});
    pages.AddComponent<Dragged>(log, true);
    SceneObject& list = Area(pages, "list", {0, 0}, {200, 400});
    list.AddComponent<Dragged>(log, false);
    SceneObject& row = Area(list, "row", {0, 0}, {200, 50});
    int clicks = 0;
    row.AddComponent<Button>().onClick.AddListener(this, [&] { ++clicks; });

    // The row is 50 high and handles no drags, so the list gets this one. At y = 120 the pointer
    // has left the row and is over the list, which hears the drop before the end of the drag.
    driver.Drag({20, 20}, {20, 120});
    EXPECT_EQ(Take(), (Log{"row dropped on list", "list 0 100"}));
    // Who drags and who is dropped on are found separately: the pages take the horizontal drag,
    // but the list is the nearest one above the row that hears a drop.
    driver.Drag({20, 20}, {120, 20}); // handed up
    EXPECT_EQ(Take(), (Log{"row dropped on list", "pages 100 0"}));
    // The second drag ended on the row where it began, and still a drag that somebody took gives
    // no click.
    EXPECT_EQ(clicks, 0);
    // Five units each way are too few for a drag, so the press stays a click.
    driver.Drag({20, 20}, {25, 25}); // a trembling hand
    EXPECT_EQ(clicks, 1);
    list.Get<Dragged>()->SetEnabled(false);
    pages.Get<Dragged>()->SetEnabled(false);
    driver.Drag({20, 20}, {120, 20}); // nobody drags: it stays a press
    EXPECT_EQ(clicks, 2);
    driver.isFinger = true;
    // A finger that moves 100 loses its click even when nobody takes the drag. One that moves 15,
    // as in the next drag, keeps it.
    driver.Drag({20, 20}, {120, 20}); // but a finger wanted to swipe
    EXPECT_EQ(clicks, 2);
    driver.Drag({20, 20}, {35, 20});
    EXPECT_EQ(clicks, 3);
    EXPECT_EQ(Take(), Log{});
}

TEST_F(InputTest, ATouchLeavesNothingBehind) {
    auto& button = Area(canvas, "a", {0, 0}).AddComponent<Button>();
    int clicks = 0;
    button.onClick.AddListener(this, [&] { ++clicks; });
    input.PressPointer({10, 10}, PointerButton::LEFT, true);
    // The press gets a frame of its own, otherwise the pressed look could not be seen between it
    // and the release.
    driver.Run(0);
    EXPECT_EQ(button.GetLook(), Look::PRESSED);
    input.ReleasePointer({10, 10}, PointerButton::LEFT, true);
    driver.Run(0);
    // NORMAL and not HOVER: a finger that has been lifted points nowhere, unlike a mouse that
    // rests over the button.
    EXPECT_EQ(button.GetLook(), Look::NORMAL);
    EXPECT_FALSE(input.HasPointer());
    EXPECT_EQ(clicks, 1);
}

// Its keyboard would go while the finger is down, and the page move back under that.
TEST_F(InputTest, OnPhonesAFieldIsLeftWhenTheFingerLetsGo) {
    world.System<Screen>().SetMobile(true);
    SceneObject& field = Area(canvas, "field", {0, 0});
    // Stands in for a field, as the test just needs something that can be selected.
    field.AddComponent<Toggle>();
    auto& button = Area(canvas, "button", {200, 0}).AddComponent<Button>();
    bool wasLeft = false;
    // Asks within the listener, because the selection has to be gone before the click is told, not
    // merely at the end of the frame.
    button.onClick.AddListener(this, [&] { wasLeft = !input.Selected(); });
    input.Select(&field);
    input.PressPointer({210, 10}, PointerButton::LEFT, true);
    driver.Run(0.1);
    EXPECT_EQ(input.Selected(), &field);
    input.ReleasePointer({210, 10}, PointerButton::LEFT, true);
    driver.Run(0);
    EXPECT_TRUE(wasLeft);
}

// Unless something else was meant.
TEST_F(InputTest, AFingerMayMissASmallButton) {
    SceneObject& panel = Area(canvas, "panel", {0, 0}, {300, 100});
    std::vector<Button*> buttons;
    std::string pressed;
    for (const auto& [name, x] : {std::pair("a", 20), {"b", 60}}) {
        buttons.push_back(&Area(panel, name, {float(x), 40}, {30, 20}).AddComponent<Button>());
        // The name is copied into the listener, as the list this loop runs over is gone when the
        // button is pressed later.
        buttons.back()->onClick.AddListener(this, [&, name = name] { pressed += name; });
    }
    Area(panel, "text", {20, 65}, {30, 20});
    driver.Run(0);
    // Button a covers x 20 to 50 and b 60 to 90, both y 40 to 60. The point (53, 50) is 3 from a
    // and 7 from b; (58, 50) is 8 from a and 2 from b. A finger 8 below a still hits it, one 20
    // below does not, nor does a mouse. At (30, 68) the text is hit directly, and that goes before
    // a button nearby.
    for (const auto& [place, expected, isTouch] : std::vector<std::tuple<Vec2, std::string, bool>>{
             {{30, 32}, "a", true}, {{53, 50}, "a", true}, {{58, 50}, "b", true}, // the nearest one
             {{30, 32}, "", false}, {{30, 20}, "", true}, {{30, 68}, "", true}}) {
        pressed.clear();
        input.PressPointer(place, PointerButton::LEFT, isTouch);
        input.ReleasePointer(place, PointerButton::LEFT, isTouch);
        driver.Run(0);
        EXPECT_EQ(pressed, expected) << place.x << " " << place.y << " " << isTouch;
    }
}

struct Answering : Component, IKeyHandler {
    explicit Answering(Log& aLog, Key aKey) : log(aLog), key(aKey) {}
    bool OnKey(const KeyEvent& event) override {
        // Answering false passes the key on to the next handler; true keeps it from those behind
        // and from WentDown.
        if (!event.Pressed(key)) return false;
        log.push_back(Object().Name());
        // Each one answers a single time, so the next press reaches whoever stands behind it.
        Object().Destroy();
        return true;
    }
    Log& log;
    Key key;
};

TEST_F(InputTest, TheFrontmostAnswersAKey) {
    canvas.AddChild("first").AddComponent<Answering>(log, Key::RETURN);
    canvas.AddChild("second").AddComponent<Answering>(log, Key::RETURN);
    SceneObject& above = world.CreateRoot("above");
    above.AddComponent<Canvas>().SetLayer(Layer::POPUP);
    above.AddChild("popup").AddComponent<Answering>(log, Key::RETURN);
    world.CreateRoot("late"); // comes last, but lies behind
    world.Find("late")->AddChild("behind").AddComponent<Answering>(log, Key::RETURN);

    bool wasHeard = false;
    // Reads both states right after the frame that handled the event, as they hold for that frame.
    // Afterwards wasHeard is true if the press or the release got past the handlers.
    const auto press = [&] {
        input.PressKey(Key::RETURN);
        driver.Run(0);
        wasHeard = input.WentDown(Key::RETURN);
        input.ReleaseKey(Key::RETURN);
        driver.Run(0);
        wasHeard |= input.WentUp(Key::RETURN); // the release of a taken key is silent too
    };
    for (const char* expected : {"popup", "second", "first", "behind"}) {
        press();
        EXPECT_EQ(Take(), Log{expected});
        EXPECT_FALSE(wasHeard);
    }
    // Nobody is left to take the key, so now it shows in the input itself.
    press();
    EXPECT_TRUE(wasHeard);
    EXPECT_EQ(input.FirstKeyDown(), Key::NONE);
}

TEST_F(InputTest, ArrowsMoveTheSelectionAndReturnUsesIt) {
    std::vector<Toggle*> row;
    for (int i = 0; i < 5; ++i)
        row.push_back(&Area(canvas, std::to_string(i), {i * 100.f, 0}, {90, 90}).AddComponent<Toggle>());
    driver.Run(0);
    driver.Press(Key::UP); // with nothing selected it begins with the first one
    const auto selected = [&] { return input.Selected()->Name(); };
    input.PressKey(Key::RIGHT);
    driver.Run(0);
    EXPECT_EQ(selected(), "1");
    // A held key moves once at the press and then waits: at 0.45 nothing has been repeated, at
    // 0.55 the first repetition has come, and the next follows within another 0.1.
    driver.Run(0.45);
    EXPECT_EQ(selected(), "1");
    driver.Run(0.1);
    EXPECT_EQ(selected(), "2");
    driver.Run(0.1);
    EXPECT_EQ(selected(), "3");
    input.ReleaseKey(Key::RIGHT);
    input.PressKey(Key::LEFT);
    driver.Run(0);
    EXPECT_EQ(selected(), "2");
    input.ReleaseKey(Key::LEFT);
    driver.Press(Key::RETURN);
    EXPECT_TRUE(row[2]->IsOn());
    // The keys wait together and must work one after another: from 2 to 1, to 0, RETURN switches 0
    // on, then back to 1 and 2. Two equal keys in a row count as two.
    for (const Key key : {Key::LEFT, Key::LEFT, Key::RETURN, Key::RIGHT, Key::RIGHT}) input.PressKey(key), input.ReleaseKey(key);
    driver.Run(0.2); // a long frame, and those after it
    EXPECT_TRUE(row[0]->IsOn());
    EXPECT_EQ(selected(), "2");
    driver.Press(Key::TAB); // as there is no field
    EXPECT_EQ(selected(), "3");
    row[3]->SetInteractable(false); // as the last step of a stepper does
    // The selected toggle can no longer be used, but the way goes on from its place instead of
    // beginning anew.
    driver.Press(Key::TAB);
    EXPECT_EQ(selected(), "4");
    // A click with the pointer ends the selection, even when it hits a toggle.
    driver.ClickAt({10, 10});
    EXPECT_EQ(input.Selected(), nullptr);
}

// As beside the line to write in: its button to send makes room for another one.
struct GivesWay : Component, ISelectionHandler {
    void OnSelected() override { Change(true); }
    void OnDeselected() override { Change(false); }
    // One of the two is active at a time. Both pointers have to be set before the first call, as
    // they are used without a check.
    void Change(bool isSelected) {
        own->SetActive(isSelected);
        other->SetActive(!isSelected);
    }
    SceneObject *own = nullptr, *other = nullptr;
};

TEST_F(InputTest, KeysBeginBehindTheWayOutAndMissNothingThatComesAsTheyGo) {
    std::vector<SceneObject*> row;
    for (int i = 0; i < 4; ++i) row.push_back(&Area(canvas, std::to_string(i), {i * 100.f, 0}, {90, 90}));
    for (SceneObject* each : row) each->AddComponent<Toggle>();
    // With nothing selected the keys would begin at 0; this mark makes them begin at 1.
    row[0]->Require<Toggle>().leadsAway = true;
    auto& field = row[1]->AddComponent<GivesWay>();
    field.own = row[2], field.other = row[3];
    field.Change(false);
    for (const Key key : {Key::TAB, Key::RIGHT}) {
        input.Select(nullptr);
        driver.Press(key);
        EXPECT_EQ(input.Selected(), row[1]);
        // While 1 is selected, 2 is shown and 3 is hidden, so 2 is the neighbour. Leaving 1 hides
        // 2 and shows 3, and the selection has to arrive at 3 instead of getting lost.
        driver.Press(key);
        EXPECT_EQ(input.Selected(), row[3]);
    }
}

TEST_F(InputTest, ArrowsLeaveOutNoRowWhoseMiddleIsAside) {
    Area(canvas, "narrow", {200, 200}, {40, 40}).AddComponent<Toggle>();
    Area(canvas, "wide", {0, 150}, {240, 40}).AddComponent<Toggle>();
    Area(canvas, "last", {0, 50}, {240, 40}).AddComponent<Toggle>();
    driver.Run(0);
    // The first DOWN selects narrow, as nothing was selected. The middle of wide then lies 50
    // below but 100 to the left, more aside than down, and still it must not be passed over for
    // last.
    for (const char* next : {"narrow", "wide", "last"}) {
        driver.Press(Key::DOWN);
        EXPECT_EQ(input.Selected()->Name(), next);
    }
}

// What the player drags is looked up in the picture that he sees, not in a second one for each movement.
TEST_F(InputTest, OnePictureServesAFrame) {
    SceneObject& area = Area(canvas, "a", {0, 0});
    struct Follow : Component, IDragHandler {
        bool OnBeginDrag(const PointerEvent&) override { return true; }
        // The area moves with the pointer, so each movement changes the picture in which the next
        // one is looked up.
        void OnDrag(const PointerEvent& event) override { Object().SetPosition(Object().Position() + Vec3(event.delta)); }
        void OnEndDrag(const PointerEvent&) override {}
    };
    area.AddComponent<Follow>();
    auto& drawing = world.System<Drawing>();
    const auto frame = [&](Vec2 place) {
        input.MovePointer(place);
        driver.Run(0);
        return drawing.Picture().version;
    };
    frame({10, 10});
    input.PressPointer({10, 10});
    auto before = frame({10, 10});
    for (int i = 1; i < 5; ++i) {
        const auto now = frame({10 + 20.0f * float(i), 10});
        // One new picture for a frame, although the pointer has moved and the drag has changed the
        // scene within it.
        EXPECT_EQ(now, before + 1);
        before = now;
    }
    // The pointer went from 10 to 90, and the area came along by the same 80.
    EXPECT_EQ(area.Position().x, 80 + 0);
    EXPECT_EQ(input.ObjectUnderPointer(), &area);
}

} // namespace
} // namespace pino
