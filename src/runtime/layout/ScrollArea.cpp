/*
 * Scrolls a content object inside its parent, the view, by drag, wheel, scroll bar or code. The
 * position isn't stored apart: it is read from the content's anchored position, and changes to it
 * go through MoveTo, which then updates the bars and tells the listeners. A drag places the
 * content directly while OnFrame measures its speed; after the release OnFrame lets it glide on or
 * spring back. Scrolled units grow to the right and downwards, whereas velocity is that of the
 * content itself, so its x has the opposite sign.
 */
#include "runtime/layout/ScrollArea.h"

#include "runtime/World.h"
#include "runtime/input/Input.h"
#include "runtime/layout/Screen.h"
#include "runtime/layout/ScrollBar.h"

namespace pino {

namespace {

constexpr float springRate = 20;     // how fast overstretched content returns, per second
constexpr float slowest = 1;         // units per second that nobody sees any more
constexpr float quick = 100;         // ... and those at which nobody can aim at a row
constexpr float rounding = 0.5f;     // what is larger by so little fits
constexpr float velocityMemory = 10; // per second: how fast the speed of a drag forgets what was before

// On the content and on the view: tells the area when they grow or shrink.
struct SizeWatcher : Component {
    explicit SizeWatcher(ScrollArea& anArea) : area(&anArea) {}
    void OnRectChanged() override {
        if (area) area->OnRectChanged();
    }
    Ref<ScrollArea> area;
};

// What remains of a drag beyond the end: more and more resistance, never a whole view.
float Stretched(float beyond, float view) {
    // Pulled 400 units beyond the end of a view of 400, the content moves 400 * (1 - 1 / 1.55),
    // about 142. The maximum keeps a view without size from dividing by zero.
    return view * (1 - 1 / (beyond * 0.55f / std::max(view, 1.0f) + 1));
}

float Resist(float scrolled, float range, float view, bool isElastic) {
    const float inside = std::clamp(scrolled, 0.0f, range);
    if (!isElastic || scrolled == inside) return inside;
    return scrolled < 0 ? -Stretched(-scrolled, view) : range + Stretched(scrolled - range, view);
}

} // namespace

void ScrollArea::OnInstantiate() {
    // A movement set before, as by an attribute, wins over the device's default.
    if (!movement)
        movement = GetWorld().System<Screen>().IsMobile() ? ScrollMovement::ELASTIC : ScrollMovement::CLAMPED;
    Object().VisitChildren([&](SceneObject& child) {
        auto* bar = child.Get<ScrollBar>();
        if (!bar) return;
        (bar->IsVertical() ? verticalBar : horizontalBar) = bar;
        bar->onValueChanged.AddListener(this, [this](float) { OnBarMoved(); });
    });
    Content();
}

SceneObject* ScrollArea::Content() {
    // Searched for again on each call until it is found, so a content added later is still picked
    // up; until then callers get null.
    if (!content)
        if (SceneObject* found = Object().FindDeepChild("Content")) SetContent(*found);
    return content.Get();
}

void ScrollArea::SetContent(SceneObject& newContent) {
    content = &newContent;
    newContent.AddComponent<SizeWatcher>(*this);
    // The new content must have a parent by now. If that is the area's own object, OnRectChanged
    // hears of its size anyway and no second watcher is needed.
    if (newContent.Parent() != &Object()) newContent.Parent()->AddComponent<SizeWatcher>(*this);
    Anchor();
}

void ScrollArea::SetHorizontal(bool horizontal) {
    isHorizontal = horizontal;
    Anchor();
}

void ScrollArea::SetVertical(bool vertical) {
    isVertical = vertical;
    Anchor();
}

// Held by the corner from which it is read, the content may grow without moving.
void ScrollArea::Anchor() {
    if (!content) return;
    // Read before the anchors change: once both anchors are one point, sizeDelta is the size
    // itself, and a stretched content would otherwise lose its own. The position on a scrolling
    // axis goes back to the start.
    const Vec2 size = content->Size();
    RectSettings settings = content->Rectangle();
    if (isHorizontal) {
        settings.anchorMin.x = settings.anchorMax.x = settings.pivot.x = settings.anchoredPosition.x = 0;
        settings.sizeDelta.x = size.x;
    }
    if (isVertical) {
        settings.anchorMin.y = settings.anchorMax.y = settings.pivot.y = 1;
        settings.anchoredPosition.y = 0;
        settings.sizeDelta.y = size.y;
    }
    content->SetRectangle(settings);
}

// --- Position

Vec2 ScrollArea::ViewSize() {
    return Content() && content->Parent() ? content->Parent()->Size() : Vec2();
}

Vec2 ScrollArea::Range() {
    // Content of 1000 in a view of 400 can scroll 600. Smaller content gives 0 rather than a
    // negative range, which the clamps rely on.
    const Vec2 over = Content() ? Content()->Size() - ViewSize() : Vec2();
    return {isHorizontal ? std::max(over.x, 0.0f) : 0, isVertical ? std::max(over.y, 0.0f) : 0};
}

Vec2 ScrollArea::Scrolled() {
    if (!Content()) return {};
    const Vec2 place = Content()->Rectangle().anchoredPosition;
    return {isHorizontal ? -place.x : 0, isVertical ? place.y : 0};
}

void ScrollArea::SetScrolled(Vec2 units) {
    const Vec2 range = Range(), inside{std::clamp(units.x, 0.0f, range.x), std::clamp(units.y, 0.0f, range.y)};
    if (inside != units) velocity = {}; // what sprang back has arrived, and doesn't go on into the content
    MoveTo(inside);
}

// Call it after the content was moved to make up for rows that came or went. If it went from 100
// to 160, the drag's origin and the last frame's position move by 60 too, so the finger doesn't
// pull it back and the jump isn't taken for speed.
void ScrollArea::GoOnFrom(Vec2 former) {
    const Vec2 moved = Scrolled() - former;
    dragScrolled = dragScrolled + moved;
    lastScrolled = lastScrolled + moved;
}

void ScrollArea::MoveTo(Vec2 scrolled) {
    // An unchanged position ends here, without a signal.
    if (!Content() || scrolled == Scrolled()) return;
    RectSettings settings = content->Rectangle();
    if (isHorizontal) settings.anchoredPosition.x = -scrolled.x;
    if (isVertical) settings.anchoredPosition.y = scrolled.y;
    content->SetRectangle(settings);
    UpdateBars();
    onScrolled.Dispatch();
}

Vec2 ScrollArea::NormalizedPosition() {
    const Vec2 range = Range(), scrolled = Scrolled();
    // Vertically 1 is the top and 0 the bottom: 150 scrolled of 600 gives 0.75. Where there is no
    // range it stands at the start, 0 and 1.
    return {range.x > 0 ? scrolled.x / range.x : 0, range.y > 0 ? 1 - scrolled.y / range.y : 1};
}

void ScrollArea::SetNormalizedPosition(Vec2 position) {
    velocity = {};
    SetScrolled(Range() * Vec2{position.x, 1 - position.y});
}

// --- Movement

Vec2 ScrollArea::ToView(Vec2 screenPoint) {
    // Measured in the view, which stays put, and not in the content, which moves with the finger.
    // The caller has made sure that there is content.
    return content->Parent()->ToWorld().Inverse().Point(screenPoint).XY();
}

// Where all fits, a finger that slides still means the row that it presses.
bool ScrollArea::OnBeginDrag(const PointerEvent& event) {
    if (!IsRunning() || !Content()) return false;
    const Vec2 moved = event.position - event.pressPosition, range = Range();
    const float across = std::abs(moved.x), along = std::abs(moved.y);
    // An axis takes the drag if it has room to scroll and the pointer moved at least as far along
    // it as across. A vertical list thus refuses a move of 30 sideways and 10 down.
    if ((range.x <= rounding || across < along) && (range.y <= rounding || along < across)) return false;
    isDragging = true;
    velocity = {};
    // From the press, not from where the drag was noticed, so that the content doesn't lag behind
    // the finger by that distance.
    dragPointer = ToView(event.pressPosition);
    dragScrolled = Scrolled();
    const Clock& clock = GetWorld().GetClock();
    dragTime = clock.FrameTime();
    // One frame back, so that the first measurement has some time to divide by.
    speedTime = dragTime - clock.FrameDelta();
    onBeginDrag.Dispatch(event);
    return true;
}

void ScrollArea::OnDrag(const PointerEvent& event) {
    if (!isDragging || !Content()) return;
    const Vec2 moved = ToView(event.position) - dragPointer, range = Range(), view = ViewSize();
    const bool isElastic = movement == ScrollMovement::ELASTIC;
    MoveTo({isHorizontal ? Resist(dragScrolled.x - moved.x, range.x, view.x, isElastic) : 0,
            isVertical ? Resist(dragScrolled.y + moved.y, range.y, view.y, isElastic) : 0});
}

void ScrollArea::OnEndDrag(const PointerEvent& event) {
    // OnHidden may have ended the drag already; then nothing is told.
    if (!std::exchange(isDragging, false)) return;
    constexpr double longestFrame = 0.1;
    const bool hasRested = GetWorld().GetClock().FrameTime() - speedTime > 1.5 * longestFrame; // and the program with it
    if (hasRested || Scrolled() != lastScrolled) FollowSpeed(); // no frame has seen the last of it, or of a quick one anything
    onEndDrag.Dispatch(event);
}

double ScrollArea::DragSeconds() const {
    const Clock& clock = GetWorld().GetClock();
    return std::max(clock.FrameTime() - dragTime, clock.FrameDelta());
}

// Under a finger that keeps still the program rests: the time between two frames is longer than the frame.
void ScrollArea::FollowSpeed() {
    const double now = GetWorld().GetClock().FrameTime();
    // The time since the last measurement, not the frame's length. A second call in the same frame
    // gets 0 and leaves the velocity alone.
    const float seconds = static_cast<float>(now - std::exchange(speedTime, now));
    if (seconds <= 0) return;
    const Vec2 scrolled = Scrolled(), speed = Vec2{lastScrolled.x - scrolled.x, scrolled.y - lastScrolled.y} * (1 / seconds);
    // A frame of 0.02 s moves the velocity a fifth of the way to the new speed; from 0.1 s on the
    // new speed replaces it, so a finger that rested before its release throws nothing.
    velocity = Lerp(velocity, speed, std::min(velocityMemory * seconds, 1.0f));
}

void ScrollArea::OnPointerWheel(const PointerEvent& event) {
    if (!IsRunning()) return;
    velocity = {}; // a step never leaves the content gliding
    Vec2 notches = event.wheel;
    // Where only sideways scrolling is possible, an ordinary wheel does it: a notch down goes
    // right.
    if (!isVertical && notches.x == 0) notches.x = -notches.y;
    SetScrolled(Scrolled() + Vec2{notches.x, -notches.y} * wheelStep * GetWorld().System<Input>().wheelSpeed);
}

// One axis of free movement, in units scrolled. False when it has come to rest.
bool ScrollArea::Glide(float& scrolled, float range, float& speed, float seconds) {
    const float end = std::clamp(scrolled, 0.0f, range), beyond = scrolled - end;
    if (beyond != 0) {
        // The exact solution of a critically damped spring, so the frame rate doesn't change the
        // path and it can't blow up in a long frame. From rest 100 beyond the end, 0.05 s leaves
        // (100 + 2000 * 0.05) / e, about 74.
        const float pull = speed + springRate * beyond, fade = std::exp(-springRate * seconds);
        scrolled = end + (beyond + pull * seconds) * fade;
        speed = (speed - springRate * pull * seconds) * fade;
        if (std::abs(scrolled - end) > 0.1f || std::abs(speed) > slowest) return true;
        scrolled = end;
    } else {
        speed *= std::pow(deceleration, seconds);
        scrolled += speed * seconds;
        const bool isOver = scrolled < 0 || scrolled > range;
        if (isOver && movement == ScrollMovement::CLAMPED) {
            scrolled = std::clamp(scrolled, 0.0f, range);
            speed = 0;
        }
        // Beyond the end it still counts as moving, whatever its speed: the next frame has to
        // bring it back.
        if (isOver || std::abs(speed) > slowest) return true;
    }
    speed = 0;
    return false;
}

void ScrollArea::OnFrame() {
    if (!content) return;
    Vec2 scrolled = Scrolled();
    // isScrolling is part of the test so that one more frame runs after the content has come to
    // rest and reports the stop.
    if (!isScrolling && !isDragging && velocity == Vec2() && scrolled == lastScrolled) return;
    const float seconds = static_cast<float>(GetWorld().GetClock().FrameDelta());
    bool isMoving = isDragging || scrolled != lastScrolled;
    if (isDragging) {
        FollowSpeed();
    } else if (seconds > 0) {
        auto& input = GetWorld().System<Input>();
        if (input.WentDown(PointerButton::LEFT) && input.IsPointerOver(Object())) {
            if (velocity.Length() > quick) input.DropClick(Object()); // he only stops it
            velocity = {};
        }
        const Vec2 range = Range();
        Vec2 speed{-velocity.x, velocity.y};
        // Unlike ||, |= evaluates its right side even if isMoving is true already, so both axes
        // advance.
        isMoving |= isHorizontal && Glide(scrolled.x, range.x, speed.x, seconds);
        isMoving |= isVertical && Glide(scrolled.y, range.y, speed.y, seconds);
        velocity = {-speed.x, speed.y};
        MoveTo(scrolled);
    }
    lastScrolled = scrolled;
    if (std::exchange(isScrolling, isMoving) != isMoving) onScrollingChanged.Dispatch(isMoving);
}

// Whoever arranges the content anew still hears where it stood.
void ScrollArea::OnRectChanged() {
    onResized.Dispatch();
    // Not during a drag: clamping would snap a stretched content back under the finger.
    if (!isDragging) SetScrolled(Scrolled());
    UpdateBars();
}

void ScrollArea::OnHidden() {
    // Without a release, so onEndDrag isn't raised. A stretched content goes to its end at once
    // instead of springing.
    isDragging = false;
    velocity = {};
    if (Content()) SetScrolled(Scrolled());
}

// --- Scroll bars

void ScrollArea::UpdateBars() {
    if (!horizontalBar && !verticalBar) return;
    const Vec2 range = Range(), view = ViewSize(), position = NormalizedPosition();
    const auto update = [](const Ref<ScrollBar>& bar, float over, float seen, float value) {
        if (!bar) return;
        bar->Object().SetActive(over > rounding);
        // The handle's share of the bar: a view of 400 with 600 more to scroll gives 0.4.
        bar->SetSize(seen / std::max(seen + over, 1.0f));
        if (!bar->IsDragging()) bar->ShowValue(value);
    };
    update(horizontalBar, range.x, view.x, position.x);
    update(verticalBar, range.y, view.y, position.y);
}

void ScrollArea::OnBarMoved() {
    Vec2 position = NormalizedPosition();
    // An axis without a bar keeps the position it has.
    if (horizontalBar) position.x = horizontalBar->Value();
    if (verticalBar) position.y = verticalBar->Value();
    SetNormalizedPosition(position);
}

// What lies in a small row comes with all of it.
static const SceneObject& RowOf(const SceneObject& object, ScrollArea& area) {
    const SceneObject* row = &object;
    while (row && row->Parent() != area.Content()) row = row->Parent();
    // Row is now a direct child of the content, or null if the way up never met it. In a vertical
    // area with a view of 400 it counts as small below 200; otherwise the object stands for
    // itself.
    const Vec2 view = area.ViewSize();
    const bool isSmall = row && (!area.IsVertical() || row->Size().y < view.y / 2) && (!area.IsHorizontal() || row->Size().x < view.x / 2);
    return isSmall ? *row : object;
}

void ScrollInto(const SceneObject& wanted) {
    auto* area = wanted.GetInParents<ScrollArea>();
    if (!area || !area->Content()) return;
    const SceneObject &content = *area->Content(), &object = RowOf(wanted, *area);
    const Rect shown = object.LocalRect(), all = content.LocalRect();
    const Vec2 corner = content.ToWorld().Inverse().Point(object.ToWorld().Point({shown.x, shown.Top()})).XY();
    const auto follow = [](float scrolled, float start, float size, float view) {
        constexpr float margin = 12;
        // Moves no further than needed. For a row of 50 at 500 in a view of 400 the bounds are 162
        // and 488: from 0 it goes to 162, from 300 it stays. The inner minimum keeps the bounds in
        // order for what is larger than the view, whose start is then shown.
        return std::clamp(scrolled, std::min(start + size + margin - view, start - margin), start - margin);
    };
    const Vec2 scrolled = area->Scrolled(), view = area->ViewSize();
    // Distances from the content's left and top edges; SetScrolled cuts off a margin that would
    // reach beyond the ends.
    area->SetScrolled({area->IsHorizontal() ? follow(scrolled.x, corner.x - all.x, shown.width, view.x) : scrolled.x,
                       area->IsVertical() ? follow(scrolled.y, all.Top() - corner.y, shown.height, view.y) : scrolled.y});
}

} // namespace pino
