#pragma once
#include <array>
#include <deque>
#include <functional>
#include <memory>
#include <vector>

#include "base/Signal.h"
#include "runtime/World.h"
#include "runtime/input/InputDevice.h"
#include "runtime/input/Keys.h"
#include "runtime/input/PointerEvents.h"

namespace pino {

class ScrollArea;
class Selectable;

// Pointer and keys: what is held, and who hears of it. What happened waits until the next frame begins.
class Input : public WorldSystem {
public:
    using WorldSystem::WorldSystem;

    // --- What happens outside, told by the window or by a test. Places are screen pixels from the lower left.
    void MovePointer(Vec2 position, bool isTouch = false);
    void PressPointer(Vec2 position, PointerButton button = PointerButton::LEFT, bool isTouch = false);
    void ReleasePointer(Vec2 position, PointerButton button = PointerButton::LEFT, bool isTouch = false);
    void RemovePointer(); // it left the window
    void CancelPress();   // nothing is clicked
    void TurnWheel(Vec2 notches);
    void PressKey(Key key, KeyModifiers modifiers = {}, bool isRepeat = false);
    void ReleaseKey(Key key, KeyModifiers modifiers = {});
    void TypeText(std::string text);
    void ChangeFocus(bool hasFocus);
    Signal<bool> onFocusChanged;

    // --- Pointer. There is none before it is first used, after the window got the focus back, or between two touches.
    bool HasPointer() const { return hasPointer; }
    Vec2 PointerPosition() const { return position; }
    Vec2 PressPosition() const { return press.position; } // of the last one: within a long frame it may have gone far since
    // The pointer has been elsewhere since. Else what lies under it has come there by itself, such as behind a popup that has closed.
    bool HasGoneOn() const { return press.hasGoneOn; }
    SceneObject* ObjectUnderPointer() const { return hit.Get(); }
    // Whether it is over the object or something below it.
    bool IsPointerOver(const SceneObject& object) const;
    // The same of where the last press came down. Of a quick touch nothing is left when the frame goes on.
    bool WasPressOn(const SceneObject& object) const;
    bool IsDown(PointerButton button) const { return Of(button).isDown; }
    bool WentDown(PointerButton button) const { return Of(button).wentDown; } // in this frame
    bool WentUp(PointerButton button) const { return Of(button).wentUp; }

    // --- Keys, for whoever asks every frame. A key that somebody took is silent: see IKeyHandler.
    bool IsDown(Key key) const { return !Of(key).isTaken && Of(key).isDown; }
    bool WentDown(Key key) const { return !Of(key).isTaken && Of(key).wentDown; }
    bool WentUp(Key key) const { return !Of(key).isTaken && Of(key).wentUp; }
    // The first in the order of Key that went down in this frame, or NONE.
    Key FirstKeyDown() const;

    // --- Selection: the one element that gets text and keys. A press elsewhere ends it, and one on a button, too.
    SceneObject* Selected() const;
    bool IsSelected(const SceneObject& object) const { return selected == &object; }
    void Select(SceneObject* object);
    // Nor does a press on this one end it: a menu or list that belongs to the selected element.
    void KeepSelectionOn(SceneObject& companion) { selectionCompanion = &companion; }
    // The next field of a form that can be used, in the order of the tree and round: what Tab does when nobody
    // takes it. With nothing selected it begins with the first one in front. Where there are not several texts to write, or
    // one has many lines, it goes through the buttons, too.
    void SelectNextField(bool backwards = false);

    // Selects it as the keys do, where there is one. False: it has gone as he left the one before.
    bool LeadTo(SceneObject* next);
    // He goes on where he was before something came over it, if that has gone and he uses nothing else.
    void Resume(SceneObject& element);
    // Where that can be: the field that he writes into, or where the keys have led him. A list that he opened by a press is none.
    SceneObject* Resumable() const;

    // Where the arrow keys or Tab have led the player, for who marks it; none when he is no longer there.
    Signal<SceneObject*> onLed;
    // Presses the object in its middle, as a mouse would.
    void Click(SceneObject& object);

    // What the player is just using, while its press, click or key is told. None when something happens by itself.
    SceneObject* InUse() const { return inUse.Get(); }

    // Shows something else than what was pressed, as rows do when their list moves on: no click follows.
    void DropClick(const SceneObject& object);

    // To whatever moves around the object, or else in front: from the pointer, or who has no use for it.
    void PassWheel(SceneObject* from, const PointerEvent& event);

    // Where the middle of an object is on the screen, or of what is seen of it, and whether a press there would reach it or
    // something on it.
    Vec2 PlaceOnScreen(const SceneObject& object) const;
    Vec2 PlaceOnScreen(const SceneObject& object, Vec2 point) const; // in the object's units
    bool IsReachable(const SceneObject& object) const { return IsReachable(object, PlaceOnScreen(object)); }
    bool IsReachable(const SceneObject& object, Vec2 place) const {
        return TakesPresses(object, FirstHalf(place)) && IsInFront(object, place);
    }
    // The same of what may just have come, and takes no presses yet.
    bool IsInFront(const SceneObject& object) const { return IsInFront(object, PlaceOnScreen(object)); }
    bool IsInFront(const SceneObject& object, Vec2 place) const;

    InputDevice& Device() { return *device; }
    void SetDevice(std::unique_ptr<InputDevice> newDevice) { device = std::move(newDevice); }

    float dragThreshold = 10; // pixels that a press may move before it counts as a drag
    float SweepLength() const { return 4 * dragThreshold; } // about a centimetre: so far a finger slides on what it means
    float wheelSpeed = 1;     // how far it scrolls, as a share of the usual

    void OnPhase(Phase phase) override;
    // Some wait for the next frame, and an arrow that is held leads on.
    double NextTime() const override { return happenings.empty() && moveCount == 0 ? WorldSystem::NextTime() : 0; }

private:
    struct Happening {
        enum class Kind { MOVE, PRESS, RELEASE, CANCEL, LEAVE, WHEEL, KEY, TEXT, FOCUS } kind;
        Vec2 place = {};
        PointerButton button = PointerButton::LEFT;
        bool isTouch = false, hasFocus = false;
        KeyEvent key = {};
        std::string text = {};
    };
    struct ButtonState {
        bool isDown = false, wentDown = false, wentUp = false, isTaken = false;
    };
    struct Press {
        bool isActive = false;
        PointerButton button = PointerButton::LEFT;
        Vec2 position;
        Ref<SceneObject> hit = nullptr, judge = nullptr, receiver = nullptr, clickTarget = nullptr;
        Ref<SceneObject> left = nullptr; // the selected element, which a finger leaves by its end
        std::vector<Ref<Component>> dragging = {};
        bool closesPage = false, wasDragAsked = false, wasTaken = false; // somebody was meant, who may be gone by now
        int clickCount = 0;
        double time = -1, came = -1; // of the last one that was meant, and of this one
        bool hasGoneOn = false;
    };

    ButtonState& Of(Key key) { return keys[static_cast<std::size_t>(key)]; }
    const ButtonState& Of(Key key) const { return keys[static_cast<std::size_t>(key)]; }
    ButtonState& Of(PointerButton button) { return buttons[static_cast<std::size_t>(button)]; }
    const ButtonState& Of(PointerButton button) const { return buttons[static_cast<std::size_t>(button)]; }

    bool MustWait(const Happening& next) const;
    void Handle(const Happening& happening);
    void HandleKey(const KeyEvent& event);
    void HandleFocus(bool hasFocus);
    bool HasNewArrow() const;
    void MoveSelection();
    void ReturnToList();
    bool ScrollOn(Vec2 direction, const SceneObject& from, const SceneObject* next) const;
    void ScrollBy(Key key);
    ScrollArea* LargestInFront(bool withRows) const;
    std::vector<SceneObject*> UsableIn(const SceneObject& root) const;
    std::vector<SceneObject*> StopsIn(const SceneObject& form) const;
    SceneObject* NextTowards(Vec2 direction, const SceneObject& from) const;
    SceneObject* FirstUsable(const std::function<bool(const Selectable&)>& isWanted) const;

    bool TakesPresses(const SceneObject& object, double firstHalf) const;
    static constexpr double slowDoubleClick = 0.5; // some people need so long
    // When the first half was of what may be a double click there, else INFINITY.
    double FirstHalf(Vec2 place, double longest = slowDoubleClick) const;
    void Place(const Happening& happening);
    void HandleMove(const Happening& happening);
    bool HasTakenAway() const;
    void HandlePress(const Happening& happening);
    void HandleRelease(const Happening& happening);
    void HandleWheel(Vec2 notches);
    void UpdateHover();
    void LeavePointer();
    void BeginDrag();
    void LetGo();
    bool IsStillOn(const Press& ended) const;
    void EndPress(bool isDrop);
    void DropPress();
    void UpdateCursor();
    PointerEvent Event() const;

    std::deque<Happening> happenings;
    std::array<ButtonState, static_cast<std::size_t>(Key::COUNT)> keys;
    std::array<ButtonState, 3> buttons;
    std::unique_ptr<InputDevice> device = std::make_unique<InputDevice>();

    bool hasPointer = false, isTouch = false, wasPortrait = false, wasDropped = false;
    Vec2 position, delta;
    Ref<SceneObject> hit;
    Ref<SceneObject> cursorFor;            // what the pointer was over when its look was last asked for,
    Ref<Component> cursorFrom;             // and who told it
    std::vector<Ref<SceneObject>> hovered; // from the object hit up to its root
    std::uint64_t hoveredAt = ~0ull;       // World::Changes() then
    Press press;

    Ref<SceneObject> inUse;
    Ref<SceneObject> selected, selectionCompanion;
    bool wasLed = false; // to what is selected
    Ref<SceneObject> lostIn; // the list whose row he was led to, until it is there again,
    Vec2 lostAt;             // and where that was on the screen
    Vec2 lastMove;
    int moveCount = 0;
    double lastMoveTime = 0;
};

} // namespace pino
