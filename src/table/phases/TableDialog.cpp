#include "table/phases/TableDialog.h"

#include "core/views/SafeArea.h"
#include "runtime/layout/AlignmentNames.h"
#include "runtime/World.h"
#include "runtime/draw/Camera.h"
#include "runtime/draw/Drawing.h"
#include "runtime/draw/SpriteRenderer.h"
#include "runtime/layout/CanvasScaler.h"

namespace pino {

namespace {

constexpr float margin = 6;
constexpr float leastMove = 1; // smaller ones are not worth a new layout

} // namespace

void TableDialogFitter::OnInstantiate() {
    GetWorld().System<Screen>().onResize.AddListener(this, [this] { Object().MarkLayout(); });
}

// The cards of the dabb may add a row to the hand.
void TableDialogFitter::OnFrame() {
    if (std::abs(HandTop() - placedAbove) > leastMove) Object().MarkLayout();
}

float TableDialogFitter::HandTop() const {
    const SceneObject* hand = GetWorld().Find("Hand_0");
    const Camera* camera = GetWorld().System<Drawing>().MainCamera();
    const auto* canvas = Object().GetInParents<CanvasScaler>();
    const auto* card = hand ? hand->GetInChildren<SpriteRenderer>() : nullptr;
    if (!card || !camera || !canvas) return 0;
    // A card that is lifted does not count: the place it belongs to does.
    const float halfCard = card->Area().height / 2 * hand->Scale().y;
    float top = 0;
    hand->VisitChildren([&](SceneObject& slot) {
        top = std::max(top, camera->ToScreen(slot.WorldPosition() + Vec3(0, halfCard)).y);
    });
    return top / canvas->Factor();
}

std::optional<Vec2> TableDialogFitter::SeatCorner() const {
    const SceneObject* seat = GetWorld().Find("Player_View_0");
    const SceneObject* pile = seat ? seat->FindDeepChild("Won_Place") : nullptr;
    const auto* canvas = Object().GetInParents<CanvasScaler>();
    if (!pile || !canvas) return {};
    const SceneObject& parent = *Object().Parent();
    const Rect room = parent.LocalRect();
    const auto place = [&](const SceneObject& part) {
        return (part.WorldPosition() - parent.WorldPosition()).XY() * (1 / canvas->Factor()) -
               Vec2(room.Center().x, room.y);
    };
    return Vec2(place(*pile).x + pile->LocalRect().Right(), place(*seat).y + seat->LocalRect().Top());
}

void TableDialogFitter::FitSelf() {
    const SceneObject* parent = Object().Parent();
    if (!parent || !parent->HasRect()) return;
    placedAbove = HandTop();
    const Border safe = SafePadding(Object());
    const float lowest = std::max(placedAbove, safe.bottom) + margin, highest = parent->Size().y - safe.top - margin;
    const float wanted = GetWorld().System<Screen>().IsPortrait() ? width : landscapeWidth;
    float fitting = std::min(wanted, parent->Size().x - 2 * std::max(safe.left, safe.right));
    if (isTight) fitting = std::min(fitting, WidthWishOf(Object()).preferred);
    const LayoutWish wish = HeightWishOf(Object(), fitting);
    const float height = std::min(std::max(wish.preferred, wish.min), highest - lowest);

    RectSettings rect = Object().Rectangle();
    rect.anchorMin = rect.anchorMax = {0.5f, 0};
    rect.sizeDelta = {fitting, height};
    float middle = placedAbove > 0 ? lowest + height / 2 : (lowest + highest) / 2;
    float aside = 0;
    if (const auto corner = SeatCorner(); corner && placedAbove > 0) {
        const float left = corner->x + margin;
        if (left + fitting + margin <= parent->Size().x / 2 - safe.right)
            aside = std::max(0.0f, left + fitting / 2);
        else if (isTight)
            middle = corner->y + margin + height / 2;
    }
    rect.anchoredPosition = {aside, middle};
    Object().SetRectangle(rect);
}

void Panes::OnInstantiate() {
    GetWorld().System<Screen>().onResize.AddListener(this, &Panes::Turn);
    Turn();
}

void Panes::Turn() { SetVertical(GetWorld().System<Screen>().IsPortrait()); }

LayoutWish ContentWish::HeightWish(float width) {
    const SceneObject* content = Object().FindDeepChild("Content");
    if (!content) return {};
    constexpr float least = 30;
    return {.min = least, .preferred = HeightWishOf(*content, width).preferred};
}

void RegisterDialogTypes(ComponentTypes& types) {
    types.Register<ContentWish>("ContentWish");
    types.Register<TableDialogFitter>("TableDialog")
        .Attribute("width", &TableDialogFitter::width)
        .Attribute("landscapeWidth", &TableDialogFitter::landscapeWidth)
        .Attribute("tight", &TableDialogFitter::isTight);
    types.Register<Panes>("Panes")
        .Attribute("padding", &Panes::SetPadding)
        .Attribute("spacing", &Panes::SetSpacing)
        .Attribute("align", &Panes::SetAlignment)
        .Attribute("expandsWidth", &Panes::SetExpandsWidth)
        .Attribute("expandsHeight", &Panes::SetExpandsHeight);
}

} // namespace pino
