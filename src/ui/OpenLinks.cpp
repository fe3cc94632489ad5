#include "ui/OpenLinks.h"

#include "core/links/WebService.h"
#include "runtime/input/Input.h"
#include "runtime/templates/Theme.h"
#include "runtime/text/Text.h"
#include "ui/KavrinButton.h"

namespace pino {

void OpenLinks::OnInstantiate() {
    text = &Object().Require<Text>();
    text->SetTakesPointer(true);
}

int OpenLinks::LinkAt(Vec2 screenPoint) const {
    return text->LinkAt(Object().ToWorld().Inverse().Point(screenPoint).XY());
}

void OpenLinks::OnLateFrame() {
    const auto& input = GetWorld().System<Input>();
    const int link = input.IsPointerOver(Object()) ? LinkAt(input.PointerPosition()) : -1;
    if (link == highlighted) return;
    if (changesColor) {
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
