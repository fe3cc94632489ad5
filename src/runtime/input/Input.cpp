#include "runtime/input/Input.h"

#include <climits>

#include "runtime/draw/Drawing.h"
#include "runtime/input/InputField.h"
#include "runtime/input/Receivers.h"
#include "runtime/input/Selectable.h"
#include "runtime/layout/Screen.h"
#include "runtime/layout/ScrollArea.h"

namespace pino {

// --- What happened outside

void Input::MovePointer(Vec2 place, bool isFinger) {
    if (!happenings.empty() && happenings.back().kind == Happening::Kind::MOVE) happenings.pop_back();
    happenings.push_back({.kind = Happening::Kind::MOVE, .place = place, .isTouch = isFinger});
}

void Input::PressPointer(Vec2 place, PointerButton button, bool isFinger) {
    happenings.push_back({Happening::Kind::PRESS, place, button, isFinger});
}

void Input::ReleasePointer(Vec2 place, PointerButton button, bool isFinger) {
    happenings.push_back({Happening::Kind::RELEASE, place, button, isFinger});
}

void Input::RemovePointer() {
    happenings.push_back({.kind = Happening::Kind::LEAVE});
}

void Input::CancelPress() {
    happenings.push_back({.kind = Happening::Kind::CANCEL});
}

void Input::TurnWheel(Vec2 notches) {
    happenings.push_back({Happening::Kind::WHEEL, notches});
}

void Input::PressKey(Key key, KeyModifiers modifiers, bool isRepeat) {
    happenings.push_back({.kind = Happening::Kind::KEY, .key = {key, modifiers, true, isRepeat}});
}

void Input::ReleaseKey(Key key, KeyModifiers modifiers) {
    happenings.push_back({.kind = Happening::Kind::KEY, .key = {key, modifiers}});
}

void Input::TypeText(std::string text) {
    happenings.push_back({.kind = Happening::Kind::TEXT, .text = std::move(text)});
}

void Input::ChangeFocus(bool hasFocus) {
    happenings.push_back({.kind = Happening::Kind::FOCUS, .hasFocus = hasFocus});
}

// --- The frame

void Input::OnPhase(Phase phase) {
    if (phase != Phase::INPUT) return;
    for (ButtonState& state : keys) state.wentDown = state.wentUp = false;
    for (ButtonState& state : buttons) state.wentDown = state.wentUp = false;
    wasDropped = false;
    const bool isPortrait = world.System<Screen>().IsPortrait();
    if (std::exchange(wasPortrait, isPortrait) != isPortrait) DropPress(); // nothing lies any more where it was pressed
    const bool isQuiet = happenings.empty() && hoveredAt == world.Changes();
    if (!isQuiet) {
        hoveredAt = world.Changes();
        if (hasPointer || !happenings.empty()) {
            world.Settle(); // what has come since lies in no place yet
            world.System<Drawing>().Picture();
        }
        UpdateHover(); // things also move under a pointer that rests
    }
    while (!happenings.empty() && !MustWait(happenings.front())) {
        const Happening next = std::move(happenings.front());
        happenings.pop_front();
        Handle(next);
    }
    if (!isQuiet) ReturnToList();
    MoveSelection();
    if (!isQuiet) UpdateCursor();
}

static bool IsInMovingList(const SceneObject* object) {
    for (; object; object = object->Parent())
        if (const auto* area = object->Get<ScrollArea>(); area && area->IsScrolling()) return true;
    return false;
}

// After a long frame much is waiting. A second press waits for the next frame, so that whoever asks once a
// frame sees both, and all that follows a click meets the screen that the click made. So does a key after an arrow, which
// leads to what the key is for. And a release in a list on the move, which asks once a frame whether it is to stop.
bool Input::MustWait(const Happening& next) const {
    const bool wasClick = std::ranges::any_of(buttons, &ButtonState::wentUp);
    switch (next.kind) {
        case Happening::Kind::PRESS:
            return wasClick || wasDropped || Of(next.button).wentDown;
        case Happening::Kind::RELEASE:
            return Of(next.button).wentDown && IsInMovingList(press.hit.Get());
        case Happening::Kind::KEY:
            return wasClick || (next.key.isDown && !next.key.isRepeat && (Of(next.key.key).wentDown || HasNewArrow()));
        case Happening::Kind::TEXT:
            return wasClick;
        default:
            return false;
    }
}

void Input::Handle(const Happening& happening) {
    switch (happening.kind) {
        case Happening::Kind::MOVE:
            return HandleMove(happening);
        case Happening::Kind::PRESS:
            Of(happening.button) = {true, true, false, false};
            return HandlePress(happening);
        case Happening::Kind::RELEASE:
            if (std::exchange(Of(happening.button).isDown, false)) Of(happening.button).wentUp = true;
            return HandleRelease(happening);
        case Happening::Kind::CANCEL:
            return DropPress();
        case Happening::Kind::LEAVE:
            if (!press.isActive) LeavePointer();
            return;
        case Happening::Kind::WHEEL:
            return HandleWheel(happening.place);
        case Happening::Kind::KEY:
            return HandleKey(happening.key);
        case Happening::Kind::TEXT:
            if (SceneObject* active = Selected())
                Tell<ISelectionHandler>(ReceiversOn<ISelectionHandler>(*active),
                                        [&](ISelectionHandler& handler) { handler.OnText(happening.text); });
            return;
        case Happening::Kind::FOCUS:
            return HandleFocus(happening.hasFocus);
    }
}

void Input::HandleFocus(bool hasFocus) {
    if (hasFocus) {
        LeavePointer(); // where it is now, nobody knows until it moves
    } else {
        // The releases go to another window.
        DropPress();
        for (ButtonState& state : keys) state.isDown = false;
    }
    onFocusChanged.Dispatch(hasFocus);
}

void Input::DropPress() {
    EndPress(false);
    for (ButtonState& state : buttons) wasDropped |= std::exchange(state.isDown, false);
    if (isTouch) LeavePointer();
}

// --- Keys

Key Input::FirstKeyDown() const {
    for (std::size_t i = 0; i < keys.size(); ++i)
        if (WentDown(static_cast<Key>(i))) return static_cast<Key>(i);
    return Key::NONE;
}

namespace {

struct KeyReceiver {
    Ref<SceneObject> object;
    Layer layer;
    int order;
};

// All that may answer a key, from the front of the screen to the back.
void CollectKeyReceivers(SceneObject& object, const SceneObject* selected, Layer layer, int order,
                         std::vector<KeyReceiver>& found) {
    if (!object.IsRunning()) return;
    if (const Canvas* canvas = object.Get<Canvas>()) {
        if (canvas->IsOffScreen()) return;
        layer = canvas->GetLayer();
        order = canvas->Order();
    }
    if (&object == selected || !ReceiversOn<IKeyHandler>(object).empty())
        found.push_back({&object, layer, order});
    object.VisitChildren(
        [&](SceneObject& child) { CollectKeyReceivers(child, selected, layer, order, found); });
}

} // namespace

void Input::HandleKey(const KeyEvent& event) {
    ButtonState& state = Of(event.key);
    if (event.isDown && !event.isRepeat) state = {true, true, false, false};
    if (!event.isDown) {
        if (!std::exchange(state.isDown, false)) return; // pressed in another window
        state.wentUp = true;
    }
    std::vector<KeyReceiver> receivers;
    SceneObject* active = Selected();
    if (event.isRepeat) {
        if (active) receivers.push_back({active, Layer::SCREEN, 0});
    } else {
        for (const auto& root : world.Roots()) CollectKeyReceivers(*root, active, Layer::TABLE, 0, receivers);
        std::ranges::reverse(receivers);
        std::ranges::stable_sort(receivers, std::greater(),
                                 [](const KeyReceiver& r) { return std::pair(r.layer, r.order); });
    }
    for (const KeyReceiver& receiver : receivers) {
        if (state.isTaken && !event.isRepeat) return;
        if (!receiver.object) continue;
        if (event.Pressed(Key::RETURN) && !TakesPresses(*receiver.object, INFINITY)) return void(state.isTaken = true);
        if (receiver.object == active && IsSelected(*active)) { // not to one that was selected by this very key
            inUse = active;
            Tell<ISelectionHandler>(ReceiversOn<ISelectionHandler>(*receiver.object),
                                    [&](ISelectionHandler& h) { state.isTaken |= h.OnSelectedKey(event); });
            inUse = nullptr;
        }
        if (!event.isRepeat && !state.isTaken)
            Tell<IKeyHandler>(ReceiversOn<IKeyHandler>(*receiver.object), [&](IKeyHandler& h) {
                if (!state.isTaken) state.isTaken = h.OnKey(event);
            });
    }
    if (event.Pressed(Key::TAB) && !state.isTaken) SelectNextField(event.modifiers.shift);
    if (event.isDown && !state.isTaken) ScrollBy(event.key);
}

// --- Selection

SceneObject* Input::Selected() const {
    return selected && selected->IsRunning() ? selected.Get() : nullptr;
}

void Input::Select(SceneObject* object) {
    if (selected == object) return;
    const auto* list = wasLed && selected && !selected->IsRunning() ? selected->GetInParents<ScrollArea>() : nullptr;
    lostIn = list ? &list->Object() : nullptr;
    if (list) lostAt = PlaceOnScreen(*selected);
    const Ref<SceneObject> before = std::exchange(selected, object);
    selectionCompanion = nullptr;
    if (std::exchange(wasLed, false)) onLed.Dispatch(nullptr);
    TellEnd<ISelectionHandler>(before.Get(), [](ISelectionHandler& handler) { handler.OnDeselected(); });
    if (selected && selected == object)
        Tell<ISelectionHandler>(ReceiversOn<ISelectionHandler>(*object),
                                [](ISelectionHandler& handler) { handler.OnSelected(); });
}

Vec2 Input::PlaceOnScreen(const SceneObject& object) const {
    const auto* element = object.Get<Selectable>();
    return PlaceOnScreen(object, (element ? element->Area() : object.LocalRect()).Center());
}

Vec2 Input::PlaceOnScreen(const SceneObject& object, Vec2 point) const {
    const Vec3 place = object.ToWorld().Point(point);
    const Camera* camera = object.GetInParents<Canvas>() ? nullptr : world.System<Drawing>().MainCamera();
    return camera ? camera->ToScreen(place) : place.XY();
}

bool Input::TakesPresses(const SceneObject& object, double firstHalf) const {
    for (const SceneObject* place = &object; place; place = place->Parent())
        for (const auto& component : place->Components())
            if (const auto* guard = dynamic_cast<IPressGuard*>(component.get()); guard && !guard->TakesPresses(firstHalf)) return false;
    return true;
}

bool Input::IsInFront(const SceneObject& object, Vec2 place) const {
    const auto hits = world.System<Drawing>().Hit(place);
    return !hits.empty() && hits.front()->Object().IsInside(object);
}

namespace {

// The list or form that it lies in. What scrolls sideways are pages, which have their tabs.
ScrollArea* ListAround(const SceneObject& object) {
    auto* area = object.GetInParents<ScrollArea>();
    return area && area->IsVertical() ? area : nullptr;
}

// It lies in a list or form that the player sees, but further on.
bool IsScrolledAway(const Input& input, const SceneObject& object) {
    const auto* list = ListAround(object);
    return list && input.IsInFront(list->Object());
}

// Else a popup lies over it.
bool IsSeen(const Input& input, const SceneObject& object) { return input.IsInFront(object) || IsScrolledAway(input, object); }

} // namespace

std::vector<SceneObject*> Input::UsableIn(const SceneObject& root) const {
    std::vector<SceneObject*> found;
    for (const Selectable* element : root.GetAllInChildren<Selectable>(false)) {
        // The selected one remains, for it tells where he is.
        const bool isUsable = element->IsInteractable() || IsSelected(element->Object());
        if (element->IsRunning() && isUsable && IsSeen(*this, element->Object())) found.push_back(&element->Object());
    }
    return found;
}

SceneObject* Input::FirstUsable(const std::function<bool(const Selectable&)>& isWanted) const {
    SceneObject* first = nullptr;
    std::tuple<Layer, int, bool> front{};
    for (const auto& root : world.Roots())
        for (const Selectable* element : root->GetAllInChildren<Selectable>(false)) {
            const auto* canvas = element->Object().GetInParents<Canvas>();
            while (canvas && !canvas->IsEnabled() && canvas->Object().Parent()) canvas = canvas->Object().Parent()->GetInParents<Canvas>();
            // What stands around the cards waits until none can be played.
            const auto place = canvas ? std::tuple(canvas->GetLayer(), canvas->Order(), !element->leadsAway) : std::tuple(Layer::SCREEN, INT_MAX, true);
            if ((first && place <= front) || !element->IsRunning() || !element->IsInteractable() || !isWanted(*element) ||
                !IsInFront(element->Object()))
                continue;
            first = &element->Object();
            front = place;
        }
    return first;
}

bool Input::LeadTo(SceneObject* next) {
    if (!next) return true;
    ScrollInto(*next);
    Select(next);
    if (!IsSelected(*next)) return false;
    wasLed = true;
    onLed.Dispatch(next);
    return true;
}

// Lists make their rows anew while he is among them: he stays where he was. So does the list, which he may have scrolled away
// from his row.
void Input::ReturnToList() {
    if (!lostIn || !lostIn->IsRunning()) return;
    const auto distance = [this](const SceneObject* row) { return (PlaceOnScreen(*row) - lostAt).Length(); };
    auto rows = UsableIn(*lostIn);
    std::erase_if(rows, [this](const SceneObject* row) { return !row->Get<Selectable>()->isNavigable || !IsInFront(*row); });
    if (rows.empty()) return;
    auto& area = lostIn->Require<ScrollArea>();
    const Vec2 scrolled = area.Scrolled();
    LeadTo(*std::ranges::min_element(rows, {}, distance));
    area.SetScrolled(scrolled);
}

void Input::Resume(SceneObject& element) {
    if (Selected() || !element.IsRunning() || !IsSeen(*this, element)) return;
    if (!element.Get<InputField>()) LeadTo(&element);
    else if (!world.System<Screen>().IsMobile()) Select(&element); // a phone's keyboard comes only when it is asked for
}

SceneObject* Input::Resumable() const {
    SceneObject* object = Selected();
    return object && (wasLed || object->Get<InputField>()) ? object : nullptr;
}

// Where Tab stops.
std::vector<SceneObject*> Input::StopsIn(const SceneObject& form) const {
    auto stops = UsableIn(form);
    std::vector<const InputField*> texts;
    for (const SceneObject* stop : stops)
        if (const auto* text = stop->Get<InputField>(); text && text->TakesLetters()) texts.push_back(text);
    // Return sends the form. Where it begins a new line, Tab leads to the button for that.
    const bool isForm = texts.size() > 1 && std::ranges::none_of(texts, &InputField::IsMultiLine);
    std::erase_if(stops, [&](const SceneObject* stop) {
        return isForm ? !stop->Get<InputField>() : !stop->Get<Selectable>()->isNavigable;
    });
    return stops;
}

void Input::SelectNextField(bool backwards) {
    SceneObject* active = Selected();
    const SceneObject* form = active;
    while (form && form->Parent()) form = form->Parent();
    constexpr int mostTries = 3; // one may be there only while he is in the field, and another one comes in its place
    for (int tries = 0; form && tries < mostTries; ++tries) {
        auto stops = StopsIn(*form);
        if (stops.empty()) break;
        if (backwards) std::ranges::reverse(stops);
        if (const auto current = std::ranges::find(stops, active); current != stops.end()) std::rotate(stops.begin(), current + 1, stops.end());
        if (LeadTo(stops.front())) return;
    }
    SceneObject* field = FirstUsable([](const Selectable& element) { return element.IsTabStop(); });
    LeadTo(field ? field : FirstUsable([](const Selectable& element) { return element.isNavigable; }));
}

bool Input::HasNewArrow() const {
    constexpr Key arrows[] = {Key::LEFT, Key::RIGHT, Key::UP, Key::DOWN};
    return std::ranges::any_of(arrows, [this](Key key) { return WentDown(key); });
}

// Arrow keys move the selection: at once, after half a second, then ten times a second.
void Input::MoveSelection() {
    const auto isMeant = [&](Key key) { return IsDown(key) || WentDown(key); }; // within a long frame it is released, too
    const auto axis = [&](Key less, Key more) { return float(isMeant(more)) - float(isMeant(less)); };
    const Vec2 direction{axis(Key::LEFT, Key::RIGHT), axis(Key::DOWN, Key::UP)};
    if (direction == Vec2()) {
        moveCount = 0;
        return;
    }
    const double now = world.GetClock().RealTime();
    const bool isSame = !HasNewArrow() && moveCount > 0 && direction == lastMove;
    if (isSame && now < lastMoveTime + (moveCount == 1 ? 0.5 : 0.1)) return;
    moveCount = isSame ? moveCount + 1 : 1;
    lastMoveTime = now;
    lastMove = direction;

    const SceneObject* active = Selected();
    if (!active || !IsSeen(*this, *active)) return void(LeadTo(FirstUsable([](const Selectable& element) { return element.isNavigable; })));
    SceneObject* next = NextTowards(direction, *active);
    if (!ScrollOn(direction, *active, next) && !LeadTo(next)) LeadTo(NextTowards(direction, *active));
}

// Nobody leaves a list that goes on: its next rows may not exist before they come into sight. Where nothing else follows, a
// text without rows is read on.
bool Input::ScrollOn(Vec2 direction, const SceneObject& from, const SceneObject* next) const {
    auto* list = ListAround(from);
    if (!list && !next) list = LargestInFront(false);
    if (!list || (next && next->GetInParents<ScrollArea>() == list)) return false;
    const Vec2 before = list->Scrolled();
    list->SetScrolled(before - Vec2{0, direction.y * list->ViewSize().y / 2});
    return list->Scrolled() != before;
}

ScrollArea* Input::LargestInFront(bool withRows) const {
    ScrollArea* largest = nullptr;
    const auto extent = [](ScrollArea& area) { return area.ViewSize().x * area.ViewSize().y; };
    for (const auto& root : world.Roots())
        for (ScrollArea* area : root->GetAllInChildren<ScrollArea>(false))
            if (area->IsRunning() && area->IsVertical() && area->Range().y > 0 && IsInFront(area->Object()) &&
                (withRows || !area->Object().GetInChildren<Selectable>()) && (!largest || extent(*area) > extent(*largest)))
                largest = area;
    return largest;
}

void Input::ScrollBy(Key key) {
    if (key != Key::PAGE_UP && key != Key::PAGE_DOWN && key != Key::HOME && key != Key::END) return;
    auto* area = Selected() ? ListAround(*Selected()) : nullptr;
    if (!area) area = LargestInFront(true);
    if (!area) return;
    const float way = key == Key::HOME || key == Key::END ? area->Range().y : area->ViewSize().y * 0.9f;
    area->SetScrolled(area->Scrolled() + Vec2{0, key == Key::HOME || key == Key::PAGE_UP ? -way : way});
}

SceneObject* Input::NextTowards(Vec2 direction, const SceneObject& from) const {
    const Vec2 aside{-direction.y, direction.x};
    const auto along = [](Vec2 way, Vec2 axis) { return way.x * axis.x + way.y * axis.y; };
    const auto extent = [&](const SceneObject& object) {
        const auto* element = object.Get<Selectable>();
        const Rect area = element ? element->Area() : object.LocalRect();
        return PlaceOnScreen(object, {area.Right(), area.Top()}) - PlaceOnScreen(object, area.Min());
    };
    const Vec2 start = PlaceOnScreen(from);
    const Vec2 size = extent(from);
    const auto* list = from.GetInParents<ScrollArea>(); // scrolls only for who is in it
    SceneObject* best = nullptr;
    float bestScore = 0;
    for (const auto& root : world.Roots())
        for (SceneObject* other : UsableIn(*root)) {
            if (other == &from || !other->Get<Selectable>()->isNavigable) continue;
            const Vec2 way = PlaceOnScreen(*other) - start;
            const float ahead = along(way, direction);
            if (ahead <= 0) continue;
            const float off = std::abs(along(way, aside));
            const Vec2 sizes = (size + extent(*other)) * 0.5f;
            const float gap = off - std::abs(along(sizes, aside));
            if (gap > 0 && ahead < std::abs(along(sizes, direction))) continue; // it lies beside the way
            // Near, and rather straight ahead than aside: what is wide begins beside its middle.
            const float detour = std::max(gap, off / 8);
            const float score = ahead / (ahead * ahead + 9 * detour * detour);
            if (score > bestScore && (other->GetInParents<ScrollArea>() == list || IsInFront(*other))) bestScore = score, best = other;
        }
    return best;
}

} // namespace pino
