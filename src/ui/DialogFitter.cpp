#include "ui/DialogFitter.h"

#include "core/views/SafeArea.h"
#include "runtime/layout/LayoutElement.h"
#include "runtime/layout/Screen.h"

namespace pino {

void DialogFitter::SetWidth(float units) {
    width = units;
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
    const bool isWhole = isPage && GetWorld().System<Screen>().IsMobile();
    const float edge = isWhole ? 0 : margin;
    const Vec2 room = Object().Parent()->Size() -
                      Vec2{std::max(safe.left, safe.right), std::max(safe.bottom, safe.top)} * 2 -
                      Vec2{edge, edge} * 2;
    if (fillsParent || isWhole) return Object().SetSize(room);
    const float fitting = std::min(width, room.x);
    const LayoutWish wish = HeightWishOf(Object(), fitting);
    Object().SetSize({fitting, std::min(std::max(wish.preferred, wish.min), room.y)});
}

} // namespace pino
