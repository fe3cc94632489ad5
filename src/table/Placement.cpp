/*
 * Places parts of the interface, and the camera, so that cards, seats and notches leave them room.
 * The height of the own hand is projected from the world through the camera into units of the
 * canvas, where it can be compared with rectangles. AboveHand and AboveOwnSeat correct their
 * height late in each frame, because hand and seat move; CameraFitter and RectByOrientation only
 * act at the start and when the screen is resized. The last function makes all four known to the
 * templates.
 */
#include "table/Placement.h"

#include "core/views/SafeArea.h"
#include "runtime/World.h"
#include "runtime/draw/Camera.h"
#include "runtime/draw/Drawing.h"
#include "runtime/draw/SpriteRenderer.h"
#include "runtime/layout/CanvasScaler.h"
#include "runtime/layout/LayoutSystem.h"
#include "runtime/layout/Screen.h"
#include "runtime/templates/RectAttribute.h"
#include "table/cards/CardBehaviours.h"
#include "table/stacks/StackModes.h"

namespace pino {

// Takes both: a desktop window that is higher than wide does not count.
bool IsUpright(const Screen& screen) { return screen.IsMobile() && screen.IsPortrait(); }

static const SceneObject* FindHand(const SceneObject& element) { return element.GetWorld().Find("Hand_0"); }

// Gives 0 if the rows, the camera or the canvas are not there, which leaves AboveHand at its own
// base height unless that is lower still.
static float TopOfHand(const SceneObject* hand, const SceneObject& element, float raisedBy) {
    const Camera* camera = element.GetWorld().System<Drawing>().MainCamera();
    const auto* canvas = element.GetInParents<CanvasScaler>();
    const auto* rows = hand ? hand->Get<RowStackMode>() : nullptr;
    if (!rows || !camera || !canvas) return 0;
    // From the middle of the top row to the upper edge of its cards: with a card height of 2,
    // raised by 0.5, at scale 1.5 that is (1 + 0.5) * 1.5 = 2.25.
    const float above = (rows->CardSize().y / 2 + raisedBy) * hand->Scale().y;
    return camera->ToScreen(hand->ToWorld().Point(rows->TopRow()) + Vec3(0, above)).y / canvas->Factor();
}

float HandTop(const SceneObject& element) {
    const SceneObject* hand = FindHand(element);
    const auto* rows = hand ? hand->Get<RowStackMode>() : nullptr;
    return rows && !rows->IsEmpty() ? TopOfHand(hand, element, 0) : 0;
}

// As all screens but phones that lie.
static bool IsHigh(const SceneObject& element) {
    const auto* canvas = element.GetInParents<CanvasScaler>();
    return canvas && !canvas->IsLow();
}

// Unlike HandTop it does not ask whether the hand is empty. The lift of a card under the pointer
// or selection counts only where the screen is high and not an upright phone.
float RaisedHandTop(const SceneObject& element) {
    const bool hasRoom = IsHigh(element) && !IsUpright(element.GetWorld().System<Screen>());
    return TopOfHand(FindHand(element), element, hasRoom ? CardHoverView::lift : 0);
}

// What a notch or a system bar covers of the height is no room for cards. It counts twice: names and dialogs do not shrink.
static float FreeShare(const Screen& screen) {
    // Of 2000 in height, 100 covered leave a share of 0.9; from 500 on it stays at 0.5.
    return std::max(0.5f, 1 - 2 * (screen.SafeInsets().top + screen.SafeInsets().bottom) / screen.Size().y);
}

// How far the parent's lower edge is from that of the screen: where it keeps clear of a system bar.
static float FloorOf(const SceneObject& element) {
    const SceneObject& parent = *element.Parent();
    const auto* canvas = element.GetInParents<CanvasScaler>();
    return canvas ? parent.ToWorld().Point(parent.LocalRect().Min()).y / canvas->Factor() : 0;
}

void AboveHand::OnLateFrame() {
    constexpr float margin = 5, leastMove = 1, fastest = 400; // in a second: new and sorted cards have their places at once
    RectSettings rect = Object().Rectangle();
    const float top = (isClearOfRaised ? RaisedHandTop(Object()) : HandTop(Object())) - FloorOf(Object());
    // `shown` is the height this method left behind. Any other value was set from elsewhere: it
    // becomes the new base, and the object goes to its place at once instead of gliding.
    const bool isNewPlace = rect.anchoredPosition.y != shown;
    if (isNewPlace) base = rect.anchoredPosition.y;
    // The higher of two places wins. With the hand's top at 200, a height of 40 and the pivot in
    // the middle, the second is 200 + 5 + 20 = 225, so a base of 180 gives way.
    float wanted = std::max(base * FreeShare(GetWorld().System<Screen>()), top + margin + rect.pivot.y * rect.sizeDelta.y);
    // At 60 frames a second a step is about 6.7. It is at least leastMove, as the check below
    // would swallow smaller steps on very short frames and the object would never get there.
    const float step = std::max(leastMove, fastest * float(GetWorld().GetClock().FrameDelta())), aim = wanted;
    if (!isNewPlace) wanted = std::clamp(wanted, shown - step, shown + step);
    if (std::abs(wanted - rect.anchoredPosition.y) >= leastMove) {
        rect.anchoredPosition.y = wanted;
        Object().SetRectangle(rect);
    }
    shown = rect.anchoredPosition.y;
    // Can stay just under leastMove when the object has come to rest, so it need not reach 0.
    wayLeft = aim - shown;
}

void AboveOwnSeat::OnFirstShown() {
    // OnLateFrame reads sizes that the layout settles; doing both here gives the object its place
    // before it is first seen.
    GetWorld().System<LayoutSystem>().LayOutNow(Object());
    OnLateFrame();
}

void AboveOwnSeat::OnLateFrame() {
    constexpr float margin = 6, leastMove = 1;
    const auto* canvas = Object().GetInParents<CanvasScaler>();
    if (!canvas || !Object().Parent()) return;
    const SceneObject& parent = *Object().Parent();
    const SceneObject* seat = IsUpright(GetWorld().System<Screen>()) ? GetWorld().Find("Player_View_0") : nullptr;
    RectSettings rect = Object().Rectangle();
    float lift = 0;
    if (seat && seat->IsRunning()) {
        const float seatTop = seat->ToWorld().Point({0, seat->LocalRect().Top()}).y, middle = parent.ToWorld().Point(parent.LocalRect().Center()).y;
        const float half = Object().Size().y / 2, room = parent.Size().y / 2 - SafePadding(Object()).top - margin - half;
        // Measured from the parent's middle. With the seat's top 100 pixels above it, factor 2 and
        // half = 80, the lift is 50 + 6 + 80 = 136, unless the room below the upper edge is less.
        // The inner max keeps the bounds of the clamp in order when there is no room at all.
        lift = std::clamp((seatTop - middle) / canvas->Factor() + margin + half, 0.0f, std::max(room, 0.0f));
    }
    // The exchange stores the new state and yields the old one. Only if both are unlifted is the
    // object left alone, so when the lift ends there is one more pass that brings it back to 0.
    if (!std::exchange(isLifted, lift > 0) && !isLifted) return; // it stands where it has room
    if (std::abs(lift - rect.anchoredPosition.y) < leastMove) return;
    rect.anchoredPosition.y = lift;
    Object().SetRectangle(rect);
}

void CameraFitter::OnInstantiate() {
    // Fit starts from this first size every time, so repeated resizes do not build on each other.
    size = Object().Require<Camera>().OrthographicSize();
    GetWorld().System<Screen>().onResize.AddListener(this, &CameraFitter::Fit);
    Fit();
}

void CameraFitter::Fit() {
    constexpr float leastRatio = 1.7f;
    const auto& screen = GetWorld().System<Screen>();
    const float ratio = screen.Size().x / screen.Size().y;
    const float fitting = size / FreeShare(screen);
    // Narrow windows see more in height so as to keep the width: at a ratio of 4:3, size 5 becomes
    // 5 * 1.7 / 1.333 = 6.375, which shows 17 units across as it does at 1.7. Wider windows and
    // mobile devices get no such factor.
    Object().Require<Camera>().SetOrthographicSize(screen.IsMobile() ? fitting : fitting * std::max(1.0f, leastRatio / ratio));
}

void RectByOrientation::OnShown() {
    GetWorld().System<Screen>().onResize.AddListener(this, &RectByOrientation::Apply);
    Apply();
}

void RectByOrientation::OnHidden() {
    GetWorld().System<Screen>().onResize.RemoveListener(this, &RectByOrientation::Apply);
}

void RectByOrientation::Apply() {
    const auto& screen = GetWorld().System<Screen>();
    // Desktop and tablet fall back to landscape if they have no rectangle of their own; mobile
    // screens on a low canvas use landscape directly.
    const RectSettings wide = !screen.IsMobile()  ? desktop.value_or(landscape)
                              : IsHigh(Object()) ? tablet.value_or(landscape)
                                                 : landscape;
    Object().SetRectangle(IsUpright(screen) ? portrait : wide);
}

static void ParseAttribute(const std::string& text, World&, RectSettings& rect) { rect = ParseRect(text); }
// For attributes that may be left out: without the attribute the optional stays empty, which is
// what Apply tests.
static void ParseAttribute(const std::string& text, World&, std::optional<RectSettings>& rect) {
    rect = ParseRect(text);
}

void RegisterPlacementTypes(ComponentTypes& types) {
    types.Register<AboveHand>("AboveHand").Attribute("clearOfRaised", &AboveHand::isClearOfRaised);
    types.Register<AboveOwnSeat>("AboveOwnSeat");
    types.Register<CameraFitter>("CameraFitter");
    types.Register<RectByOrientation>("RectByOrientation")
        .Attribute("portrait", &RectByOrientation::portrait)
        .Attribute("landscape", &RectByOrientation::landscape)
        .Attribute("tablet", &RectByOrientation::tablet)
        .Attribute("desktop", &RectByOrientation::desktop);
}

} // namespace pino
