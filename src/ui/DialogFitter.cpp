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
    const Vec2 room = Object().Parent()->Size() -
                      Vec2{std::max(safe.left, safe.right), std::max(safe.bottom, safe.top)} * 2 -
                      Vec2{edge, edge} * 2;
    if (fillsParent || isWhole) return Object().SetSize(room);
    const float fitting = std::min(isSideways && sidewaysWidth > 0 ? sidewaysWidth : width, room.x);
    const LayoutWish wish = HeightWishOf(Object(), fitting);
    Object().SetSize({fitting, std::min(std::max(wish.preferred, wish.min), room.y)});
}

} // namespace pino
