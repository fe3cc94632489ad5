/*
 * Shows tooltips for controls under the mouse and places, sizes and fades them. TooltipCreatorView
 * makes one when the pointer enters and fills it with its terms; TooltipTriggerView merely reports
 * entering and leaving. The tooltip then lives by itself: it follows the mouse each frame and
 * destroys itself on a left press, so its creator has to check whether it still exists.
 */
#include "ui/tooltips/Tooltips.h"

#include "core/assets/Library.h"
#include "core/views/PopupContainer.h"
#include "runtime/draw/Canvas.h"
#include "runtime/input/Input.h"
#include "runtime/layout/Groups.h"
#include "runtime/layout/LayoutElement.h"
#include "runtime/layout/Screen.h"
#include "ui/Labels.h"

namespace pino {

// --- On the control

void TooltipCreatorView::Init(std::string header, std::string content, TemplateId newTemplate) {
    // Only stored here; a tooltip already in sight changes with Refresh.
    headerTerm = std::move(header);
    contentTerm = std::move(content);
    tooltipTemplate = newTemplate;
}

void TooltipCreatorView::OnInstantiate() {
    GetWorld().System<Input>().onFocusChanged.AddListener(this, [this](const bool& hasFocus) {
        if (!hasFocus) Remove();
    });
}

void TooltipCreatorView::OnPointerEnter(const PointerEvent& event) {
    if (event.isTouch || GetWorld().System<Screen>().IsMobile()) return;
    // One creator has at most one tooltip, so an earlier one goes first.
    Remove();
    tooltip = Library::Instantiate(tooltipTemplate, GetWorld());
    if (tooltip) Fill(*tooltip);
}

void TooltipCreatorView::Refresh() {
    if (SceneObject* shown = tooltip.Get()) Fill(*shown);
}

void TooltipCreatorView::Fill(SceneObject& made) {
    auto& view = made.Require<TooltipView>();
    view.SetHeaderTerm(headerTerm);
    view.SetContentTerm(contentTerm);
}

void TooltipCreatorView::Remove() {
    if (tooltip) tooltip->Destroy();
    tooltip = nullptr;
}

void TooltipTriggerView::OnPointerEnter(const PointerEvent& event) {
    if (event.isTouch || GetWorld().System<Screen>().IsMobile()) return;
    isPointerOver = true;
    onEnter.Dispatch();
}

void TooltipTriggerView::Leave() {
    // Clearing the flag while reading it pairs every exit with one enter: repeated calls, or a
    // touch that never entered, send nothing.
    if (std::exchange(isPointerOver, false)) onExit.Dispatch();
}

// --- The tooltip

void TooltipView::OnInstantiate() {
    // Comes first, because FollowMouse reckons in the parent's space.
    SetPopupParent(Object(), PopupContainer::APP_TOOLTIP);
    const Vec2 mouse = GetWorld().System<Input>().PointerPosition(), middle = GetWorld().System<Screen>().Size() * 0.5f;
    const bool isAbove = mouse.y > middle.y, isRight = mouse.x > middle.x;
    if (isAbove) offset = isRight ? rightDownOffset : leftDownOffset;
    RectSettings place = Object().Rectangle();
    // The corner at the mouse is chosen so that the tooltip grows towards the middle of the
    // screen: with the mouse at the upper right, the pivot (1, 1) lets it extend left and down.
    // This is settled once and doesn't flip as the mouse moves.
    place.pivot = {isRight ? 1.0f : 0.0f, isAbove ? 1.0f : 0.0f};
    Object().SetRectangle(place);
    FollowMouse();
    StartRoutine(FadeIn());
}

void TooltipView::SetHeaderTerm(const std::string& term) {
    if (SceneObject* header = Object().FindDeepChild("Text_Header")) SetLabelTerm(*header, term);
}

void TooltipView::SetContentTerm(const std::string& term) {
    if (SceneObject* content = Object().FindDeepChild("Text_Content")) SetLabelTerm(*content, term);
}

// Whoever presses knows already, and wants to see what comes.
void TooltipView::OnFrame() {
    if (GetWorld().System<Input>().WentDown(PointerButton::LEFT)) return Object().Destroy();
    FollowMouse();
}

void TooltipView::FollowMouse() {
    const SceneObject* parent = Object().Parent();
    const Vec2 point = GetWorld().System<Input>().PointerPosition() + offset;
    if (!parent) return Object().SetPosition(point);
    // A long one may reach beyond the mouse's other side: its beginning is always seen.
    const Rect own = Object().LocalRect(), screen = parent->LocalRect();
    const Vec2 place = parent->ToWorld().Inverse().Point(point).XY();
    // The limits for the pivot. If the parent spans -300 to 300 and the tooltip -200 to 0 around
    // its pivot, y stays between -100 and 300. If it is taller than the parent, `lowest` exceeds
    // `highest`; the outer min then keeps the top in view, where std::clamp would be undefined.
    const float lowest = screen.y - own.y, highest = screen.Top() - own.Top();
    Object().SetPosition(Vec2{place.x, std::min(std::max(place.y, lowest), highest)});
}

void TooltipView::FitSelf() {
    const float wish = WidthWishOf(Object()).preferred;
    float width = std::min(wish, mostWidth);
    const float height = HeightWishOf(Object(), width).preferred;
    // Wrapped lines are about as long as one another, and mostly shorter than there is room. Rows do not wrap.
    float least = mostWidth / 2;
    // A row's width wish lacks the padding around it, which is added before it counts as the least
    // width.
    const Border& padding = Object().Require<LayoutGroup>().Padding();
    for (const Row* row : Object().GetAllInChildren<Row>(false))
        least = std::max(least, WidthWishOf(row->Object()).preferred + padding.left + padding.right);
    // Only text that the width limit made taller is narrowed, by 4 at a time, as long as the
    // height doesn't grow. At a limit of 400 it tries 396, 392 and so on, down to 200 or the
    // widest row.
    if (height > HeightWishOf(Object(), wish).preferred)
        while (width - 4 >= least && HeightWishOf(Object(), width - 4).preferred <= height) width -= 4;
    Object().SetSize({width, height});
}

Routine TooltipView::FadeIn() {
    constexpr int steps = 15;
    auto& group = Object().AddComponent<Group>();
    group.SetAlpha(0);
    // Nobody wants it who only passes by, or has pressed what lay before its control.
    co_await Seconds(0.5, [this] { return GetWorld().System<Input>().HasGoneOn(); });
    // Counted in frames, not seconds: alpha goes from 0 to 14/15 here, and the last step after the
    // loop makes it 1.
    for (int i = 0; i < steps; ++i) {
        co_await EndOfFrame();
        group.SetAlpha(float(i) / steps);
    }
    co_await EndOfFrame();
    group.SetAlpha(1);
}

} // namespace pino
