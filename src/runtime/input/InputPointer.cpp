/*
 * Follows one pointer, mouse or finger, from where it is to what the scene hears of it. Place
 * stores each new position and UpdateHover turns it into the hit object and its chain of parents;
 * HandlePress, HandleMove and HandleRelease then work on that and on the shared press record. A
 * press ends through EndPress as a click, a drop or nothing, while BeginDrag and LetGo can take
 * the click away before. Handlers may destroy objects or change the state at any call, so events
 * are built and state is changed before they are told.
 */
#include "runtime/draw/Drawing.h"
#include "runtime/input/Button.h"
#include "runtime/input/Input.h"
#include "runtime/input/Receivers.h"
#include "runtime/input/Selectable.h"
#include "runtime/layout/Screen.h"
#include "runtime/layout/ScrollArea.h"

namespace pino {

bool Input::IsPointerOver(const SceneObject& object) const {
    return std::ranges::any_of(hovered, [&](const auto& over) { return over.Get() == &object; });
}

// The hit object stays in press after EndPress, so this also answers for the last press once the
// button is up.
bool Input::WasPressOn(const SceneObject& object) const { return press.hit && press.hit->IsInside(object); }

// The fields of the press are filled only while one is active. EndPress therefore has to build its
// event before it clears isActive.
PointerEvent Input::Event() const {
    PointerEvent event;
    event.position = position;
    event.delta = delta;
    event.isTouch = isTouch;
    event.hit = hit;
    if (press.isActive) {
        event.pressPosition = press.position;
        event.button = press.button;
        event.clickCount = press.clickCount;
        event.pressed = press.hit;
        event.isDragging = !press.dragging.empty();
    }
    return event;
}

// --- Where it is

void Input::UpdateHover() {
    // Without a pointer nothing is hit, so everything hovered so far hears its exit. LeavePointer
    // relies on that.
    const auto hits = hasPointer ? world.System<Drawing>().HitSeen(position, isTouch) : std::vector<Graphic*>();
    hit = hits.empty() ? nullptr : &hits.front()->Object();
    std::vector<Ref<SceneObject>> now;
    for (SceneObject* object = hit.Get(); object; object = object->Parent()) now.emplace_back(object);
    if (now == hovered) return;
    // The new chain is in place before anyone is told, so IsPointerOver already answers for it.
    // From button A to its neighbour B in panel P, before is A, P and now is B, P: A hears the
    // exit, B the enter, and P nothing.
    const auto before = std::exchange(hovered, now);
    const PointerEvent event = Event();
    for (const auto& object : before)
        if (object && !IsPointerOver(*object))
            TellEnd<IPointerExit>(object.Get(), [&](IPointerExit& handler) { handler.OnPointerExit(event); });
    for (const auto& object : now)
        if (object && !std::ranges::count(before, object))
            Tell<IPointerEnter>(ReceiversOn<IPointerEnter>(*object),
                                [&](IPointerEnter& handler) { handler.OnPointerEnter(event); });
}

void Input::LeavePointer() {
    hasPointer = false;
    UpdateHover();
}

void Input::UpdateCursor() {
    // The tree is searched again only when the hit object changes or the component that gave the
    // cursor stops running. Its cursor is asked for at each call, as it may change while the
    // pointer rests.
    if (std::exchange(cursorFor, hit) != hit || (cursorFrom && !cursorFrom->IsRunning())) {
        SceneObject* over = NearestHandler<IPointerCursor>(hit.Get());
        cursorFrom = over ? ReceiversOn<IPointerCursor>(*over).front() : Ref<Component>();
    }
    const auto cursor = cursorFrom ? dynamic_cast<IPointerCursor&>(*cursorFrom).PointerCursor() : Cursor::ARROW;
    if (cursor != device->ShownCursor()) device->ShowCursor(cursor);
}

void Input::Place(const Happening& happening) {
    // Needs the old position, so it comes before the next line. A pointer that has just appeared
    // has no way behind it, and its delta is zero.
    delta = hasPointer ? happening.place - position : Vec2();
    position = happening.place;
    // Once set it stays for the whole press: a finger that went away and came back has not rested,
    // and IsStillOn must know.
    press.hasGoneOn |= (position - press.position).Length() > dragThreshold;
    isTouch = happening.isTouch;
    hasPointer = true;
    UpdateHover();
}

void Input::HandleMove(const Happening& happening) {
    if (happening.isTouch && !press.isActive) return;
    Place(happening);
    if (!press.isActive) return;
    const float way = (position - press.position).Length();
    // Asked once per press. BeginDrag sets delta to the whole way since the press: with a
    // threshold of 10, a press at x 100 and moves to 106 and 112 give a first OnDrag with 12, not
    // 6.
    if (!press.wasDragAsked && press.button == PointerButton::LEFT && way > dragThreshold) BeginDrag();
    if (isTouch && press.dragging.empty() && way > SweepLength()) LetGo();
    const PointerEvent event = Event();
    Tell<IDragHandler>(press.dragging, [&](IDragHandler& handler) { handler.OnDrag(event); });
}

// --- Press, drag, release

// Perhaps below something that has come since.
static bool IsAmong(const std::vector<Graphic*>& hits, const SceneObject& object) {
    return std::ranges::any_of(hits, [&](const Graphic* graphic) { return graphic->Object().IsInside(object); });
}

double Input::FirstHalf(Vec2 place, double longest) const {
    const float nearby = isTouch ? SweepLength() : dragThreshold; // a finger doesn't come down twice at the same place
    const double now = world.GetClock().FrameTime();
    const bool isThird = now - press.time <= longest + 0.1 && now - press.came <= longest - 0.2; // or of a triple one
    return (now - press.time <= longest || isThird) && (place - press.position).Length() <= nearby ? press.time : INFINITY;
}

// The first of quick clicks took away what was meant there: the others are nothing for what lay behind it.
bool Input::HasTakenAway() const {
    // The receiver counts as gone when it was destroyed or no longer lies at the place of the old
    // press.
    return press.wasTaken && (!press.receiver || !IsAmong(world.System<Drawing>().HitSeen(press.position, isTouch), *press.receiver));
}

void Input::HandlePress(const Happening& happening) {
    // One at a time; the others can only be asked for. The left one waits for no other, whose end perhaps nobody tells.
    if (press.isActive && (press.button == PointerButton::LEFT || happening.button != PointerButton::LEFT)) return;
    // Gets past the check above with an active press only when the left button follows another
    // one; that other press ends without a click.
    EndPress(false);
    Place(happening);
    const double now = world.GetClock().FrameTime(); // a second press that waited for a long frame is no later for that
    // Needs the old press and the new hit, so it stands after Place and before press is replaced.
    const bool isAgain = press.button == happening.button && now - press.time <= 0.3 && press.hit && press.hit == hit;
    SceneObject* judge = NearestHandler<IPressJudge>(hit.Get());
    const auto* button = hit ? hit->GetInParents<Button>() : nullptr;
    const bool closesPage = button && button->closesPage;
    const double firstHalf = FirstHalf(position, closesPage && press.closesPage ? 0.3 : slowDoubleClick);
    // Under the same judge as before, a quick press is never left over: the judge decides what it
    // means.
    const bool isLeftOver = firstHalf < INFINITY && !(judge && press.judge == judge) && HasTakenAway();
    const bool isMeant = hit && !isLeftOver && TakesPresses(*hit, firstHalf);
    // The right side still reads the old press; members not named here start from their defaults.
    // A press that is not meant keeps the time of the first one: after 0 and 0.2 the time stays 0,
    // so a third is measured from there.
    press = {.isActive = true,
             .button = happening.button,
             .position = position,
             .hit = hit,
             .judge = isLeftOver ? press.judge : judge,
             .closesPage = isMeant ? closesPage : press.closesPage,
             .clickCount = isAgain ? press.clickCount + 1 : 1,
             .time = isMeant ? now : std::min(firstHalf, now), // of three quick ones only the first is meant
             .came = now};
    // With null here, nobody hears of the press and there is no click, but hit is kept, and a drag
    // can still begin from it.
    SceneObject* meant = isMeant ? hit.Get() : nullptr;
    press.clickTarget = NearestHandler<IPointerClick>(meant);
    press.receiver = NearestHandler<IPointerDown>(meant);
    press.wasTaken = isLeftOver || press.receiver || press.clickTarget;
    lostIn = nullptr;
    const bool isOnCompanion = selectionCompanion && IsPointerOver(*selectionCompanion);
    if (SceneObject* active = Selected(); active && !isOnCompanion) {
        // An element that is no tab stop loses the selection even when it is pressed itself.
        const auto* element = active->Get<Selectable>();
        const bool isLeft = !IsPointerOver(*active) || (element && !element->IsTabStop());
        // A phone's keyboard goes with it, and the page may move back under the finger: only once that has let go.
        if (isLeft && isTouch && world.System<Screen>().IsMobile()) press.left = active;
        else if (isLeft) Select(nullptr);
    }

    // If nobody takes the press itself, the click target becomes the receiver below. BeginDrag can
    // then tell a drag of that very object from one of something around it, and HasTakenAway knows
    // what to look for.
    const PointerEvent event = Event();
    inUse = press.receiver;
    if (press.receiver)
        Tell<IPointerDown>(ReceiversOn<IPointerDown>(*press.receiver),
                           [&](IPointerDown& handler) { handler.OnPointerDown(event); });
    else
        press.receiver = press.clickTarget;
    inUse = nullptr;
}

// Thumbs that scroll a list also come down beside it.
static bool IsBeside(const Input& input, const SceneObject& list, Vec2 place) {
    const Rect size = list.LocalRect();
    const Vec2 low = input.PlaceOnScreen(list, size.Min()), high = input.PlaceOnScreen(list, {size.Right(), size.Top()});
    // Within the list's width the larger difference is negative and counts as near, too. For a
    // list from x 100 to 300, a thumb at 330 is 30 away. The height has to fit exactly.
    const bool isNear = std::max(low.x - place.x, place.x - high.x) < input.SweepLength() && place.y > low.y && place.y < high.y;
    return isNear && input.IsInFront(list);
}

void Input::BeginDrag() {
    press.wasDragAsked = true;
    delta = position - press.position;
    const PointerEvent event = Event();
    Ref<SceneObject> object = press.hit;
    while (object && press.dragging.empty()) {
        // Taken before the handlers are asked, because one of them may destroy the object.
        const Ref<SceneObject> above = object->Parent();
        // All willing components of one object share the drag; the parents are asked only if none
        // of them took it.
        for (const auto& receiver : ReceiversOn<IDragHandler>(*object)) {
            bool isTaken = false;
            Tell<IDragHandler>(Receivers(1, receiver),
                               [&](IDragHandler& handler) { isTaken = handler.OnBeginDrag(event); });
            if (isTaken) press.dragging.push_back(receiver);
        }
        if (press.dragging.empty()) object = above;
    }
    if (press.dragging.empty() && isTouch && press.hit)
        for (ScrollArea* list : press.hit->GetAllInChildren<ScrollArea>(false))
            if (press.dragging.empty() && list->IsVertical() && IsBeside(*this, list->Object(), press.position) && list->OnBeginDrag(event))
                press.dragging.emplace_back(list);
    // When the receiver itself is dragged, it keeps its press until the release. When another
    // object or a list beside takes the drag, the receiver hears the end of its press now.
    if (!press.dragging.empty() && object != press.receiver) LetGo();
}

// What was pressed is not meant.
void Input::LetGo() {
    // The receiver is cleared before it is told, so EndPress doesn't tell it again, and further
    // calls during a long sweep do nothing. Without wasTaken the next quick press isn't taken for
    // a left-over one.
    press.clickTarget = nullptr;
    press.wasTaken = false;
    const PointerEvent event = Event();
    TellEnd<IPointerUp>(std::exchange(press.receiver, nullptr).Get(),
                        [&](IPointerUp& handler) { handler.OnPointerUp(event); });
}

void Input::HandleRelease(const Happening& happening) {
    if (!press.isActive || press.button != happening.button) return;
    Place(happening);
    // Comes before the click, so that a selection made by its handler stays. The check spares an
    // element selected in the meantime.
    if (press.left && IsSelected(*press.left)) Select(nullptr);
    EndPress(true);
    if (isTouch) LeavePointer();
}

// What slides away below a finger that rests was meant all the same.
bool Input::IsStillOn(const Press& ended) const {
    const bool hasSlid = ended.judge && !ended.hasGoneOn && ended.judge == NearestHandler<IPressJudge>(hit.Get());
    return hasSlid || ended.clickTarget == NearestHandler<IPointerClick>(hit.Get());
}

// Closes the press in a fixed order: first the up, then either the drop and the end of the drag,
// or the click. With isComplete false there is neither drop nor click, but up and end of drag are
// still told.
void Input::EndPress(bool isComplete) {
    if (!press.isActive) return;
    const PointerEvent event = Event();
    // A handler may begin another press or end this one again. So the rest works on a copy, and
    // isActive is cleared before the first call.
    const Press ended = press;
    press.isActive = false;
    TellEnd<IPointerUp>(ended.receiver.Get(), [&](IPointerUp& handler) { handler.OnPointerUp(event); });
    if (!ended.dragging.empty()) {
        if (SceneObject* target = isComplete ? NearestHandler<IDropHandler>(hit.Get()) : nullptr)
            Tell<IDropHandler>(ReceiversOn<IDropHandler>(*target),
                               [&](IDropHandler& handler) { handler.OnDrop(event); });
        // Unlike Tell, this also reaches components that were hidden or disabled during the drag,
        // so that none is left dragging.
        for (const auto& receiver : ended.dragging)
            if (receiver && !receiver->Object().IsDying())
                Guarded("input handler", [&] { dynamic_cast<IDragHandler&>(*receiver).OnEndDrag(event); });
    } else if (isComplete && ended.clickTarget && IsStillOn(ended)) {
        inUse = ended.clickTarget;
        Tell<IPointerClick>(ReceiversOn<IPointerClick>(*ended.clickTarget),
                            [&](IPointerClick& handler) { handler.OnPointerClick(event); });
        inUse = nullptr;
    }
}

// Plays a whole click in the middle of the object without touching press or the hover. The down or
// up may destroy the object, hence the weak reference that is checked before each further step.
void Input::Click(SceneObject& object) {
    const Vec2 middle = PlaceOnScreen(object);
    const PointerEvent event{.position = middle, .pressPosition = middle, .clickCount = 1, .hit = &object, .pressed = &object};
    const Ref<SceneObject> clicked = &object;
    inUse = clicked;
    Tell<IPointerDown>(ReceiversOn<IPointerDown>(object), [&](IPointerDown& handler) { handler.OnPointerDown(event); });
    TellEnd<IPointerUp>(clicked.Get(), [&](IPointerUp& handler) { handler.OnPointerUp(event); });
    if (clicked)
        Tell<IPointerClick>(ReceiversOn<IPointerClick>(object), [&](IPointerClick& handler) { handler.OnPointerClick(event); });
    inUse = nullptr;
}

// Takes only the click away: the press goes on, and its receiver still hears the up.
void Input::DropClick(const SceneObject& object) {
    if (press.clickTarget && press.clickTarget->IsInside(object)) press.clickTarget = nullptr;
}

void Input::HandleWheel(Vec2 notches) {
    if (!hasPointer) return;
    // Things may have moved below a resting pointer, so the hit is found anew before the event is
    // built.
    UpdateHover();
    PointerEvent event = Event();
    event.wheel = notches;
    PassWheel(hit.Get(), event);
}

// If no area in front can take over, a target that ignores the wheel still gets the event.
void Input::PassWheel(SceneObject* from, const PointerEvent& event) {
    SceneObject* target = NearestHandler<IPointerWheel>(from);
    const auto* pages = target ? target->Get<ScrollArea>() : nullptr;
    // Beside all that it could move, such as on the button that has opened a page, it reads on like Page Down.
    if (!target || (pages && pages->IgnoresWheel()))
        if (const ScrollArea* area = LargestInFront(true)) target = &area->Object();
    if (target)
        Tell<IPointerWheel>(ReceiversOn<IPointerWheel>(*target),
                            [&](IPointerWheel& handler) { handler.OnPointerWheel(event); });
}

} // namespace pino
