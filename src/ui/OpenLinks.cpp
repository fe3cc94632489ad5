/*
 * Looks up the link under the pointer in each late frame and recolours it when that changes. A
 * press or click opens the link at its own position, not the highlighted one, and ActsAtPress lets
 * just one of the two handlers do so.
 */
#include "ui/OpenLinks.h"

#include "core/links/WebService.h"
#include "runtime/input/Input.h"
#include "runtime/layout/Screen.h"
#include "runtime/templates/Theme.h"
#include "runtime/text/Text.h"
#include "ui/KavrinButton.h"

namespace pino {

static constexpr float nearby = 8; // a line is lower than a finger is exact: it also means what it has missed by a little

void OpenLinks::OnInstantiate() {
    text = &Object().Require<Text>();
    text->SetTakesPointer(true);
}

int OpenLinks::LinkAt(Vec2 screenPoint) const {
    const Vec2 point = Object().ToWorld().Inverse().Point(screenPoint).XY();
    int link = text->LinkAt(point);
    // An exact hit wins. Only on mobile are the points 8 to either side in height tried, and the
    // first link found counts.
    if (GetWorld().System<Screen>().IsMobile())
        for (const float missed : {nearby, -nearby})
            if (link < 0) link = text->LinkAt(point + Vec2{0, missed});
    return link;
}

void OpenLinks::OnLateFrame() {
    // A text 40 high asks for 40 + 2 * 8 = 56, so that near misses reach LinkAt at all. Set again
    // each frame, as the height may change.
    text->SetLeastTouchSize(Object().Size().y + 2 * nearby); // also below its last line
    const auto& input = GetWorld().System<Input>();
    const int link = input.IsPointerOver(Object()) ? LinkAt(input.PointerPosition()) : -1;
    if (link == highlighted) return;
    if (changesColor) {
        // Either index may be -1 here, for no link.
        text->SetLinkColor(highlighted, std::nullopt);
        text->SetLinkColor(link, GetWorld().System<Theme>().GetColor("accent-light"));
    }
    highlighted = link;
}

void OpenLinks::OnPointerDown(const PointerEvent& event) {
    if (ActsAtPress(event, GetWorld())) Open(event);
}

void OpenLinks::OnPointerClick(const PointerEvent& event) {
    if (!ActsAtPress(event, GetWorld())) Open(event);
}

void OpenLinks::Open(const PointerEvent& event) {
    const int link = LinkAt(event.position);
    if (event.button == PointerButton::LEFT && link >= 0) GetWorld().System<WebService>().OpenUrl(text->LinkTarget(link));
}

} // namespace pino
