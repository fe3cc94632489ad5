/*
 * Sizes its object within the safe part of its parent and moves it up or down to stay there. The
 * setters and a resize merely mark the layout; FitSelf does the work when the layout runs. It
 * either takes all the room or measures the content's height at the fitted width.
 */
#include "ui/DialogFitter.h"

#include "core/views/SafeArea.h"
#include "runtime/layout/LayoutElement.h"
#include "runtime/layout/Screen.h"

namespace pino {

void DialogFitter::SetWidth(float units) {
    width = units;
    Object().MarkLayout();
}

void DialogFitter::SetSidewaysWidth(float units) {
    sidewaysWidth = units;
    Object().MarkLayout();
}

void DialogFitter::SetMargin(float units) {
    margin = units;
    Object().MarkLayout();
}

void DialogFitter::SetFills(bool fills) {
    fillsParent = fills;
    Object().MarkLayout();
}

void DialogFitter::SetPage(bool page) {
    isPage = page;
    Object().MarkLayout();
}

void DialogFitter::OnInstantiate() {
    GetWorld().System<Screen>().onResize.AddListener(this, [this] { Object().MarkLayout(); });
}

void DialogFitter::FitSelf() {
    if (!Object().Parent()) return;
    const Border safe = SafePadding(Object());
    const auto& screen = GetWorld().System<Screen>();
    const bool isWhole = isPage && screen.IsMobile(), isSideways = screen.IsMobile() && !screen.IsPortrait();
    const float edge = isWhole ? 0 : margin;
    // The larger side padding counts twice, as the dialog stays centred: 40 left and 0 right take
    // 80.
    const Vec2 room = Object().Parent()->Size() -
                      Vec2{std::max(safe.left, safe.right) * 2, safe.bottom + safe.top} - Vec2{edge, edge} * 2;
    if (fillsParent || isWhole) {
        Object().SetSize(room);
        return Shift((safe.bottom - safe.top) / 2);
    }
    const float fitting = std::min(isSideways && sidewaysWidth > 0 ? sidewaysWidth : width, room.x);
    const LayoutWish wish = HeightWishOf(Object(), fitting);
    // Parent 800 high, 100 unsafe at the bottom, edge 10: bottom is -290, top 390. A height of 400
    // stays at 0, one of 600 moves up by 10.
    const float middle = Object().Parent()->Size().y / 2, top = middle - safe.top - edge, bottom = safe.bottom + edge - middle;
    const float height = std::min(std::max(wish.preferred, wish.min), top - bottom);
    Object().SetSize({fitting, height});
    // In the middle while it fits there: a banner or a notch takes its room at one edge only.
    Shift(std::min(std::max(0.0f, bottom + height / 2), top - height / 2));
}

void DialogFitter::Shift(float units) {
    RectSettings place = Object().Rectangle();
    // Without this distinction the shift would be added again at the next layout.
    if (place.anchoredPosition.y != current) home = place.anchoredPosition.y; // somebody has put it there
    current = home + units;
    if (place.anchoredPosition.y == current) return;
    place.anchoredPosition.y = current;
    Object().SetRectangle(place);
}

} // namespace pino
