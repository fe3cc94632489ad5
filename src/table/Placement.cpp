#include "table/Placement.h"

#include "runtime/World.h"
#include "runtime/layout/Screen.h"
#include "runtime/templates/RectAttribute.h"

namespace pino {

void RectByOrientation::OnShown() {
    GetWorld().System<Screen>().onResize.AddListener(this, &RectByOrientation::Apply);
    Apply();
}

void RectByOrientation::OnHidden() {
    GetWorld().System<Screen>().onResize.RemoveListener(this, &RectByOrientation::Apply);
}

void RectByOrientation::Apply() {
    const auto& screen = GetWorld().System<Screen>();
    Object().SetRectangle(screen.IsPortrait() ? portrait : desktop && !screen.IsMobile() ? *desktop : landscape);
}

static void ParseAttribute(const std::string& text, World&, RectSettings& rect) { rect = ParseRect(text); }
static void ParseAttribute(const std::string& text, World&, std::optional<RectSettings>& rect) {
    rect = ParseRect(text);
}

void RegisterPlacementTypes(ComponentTypes& types) {
    types.Register<RectByOrientation>("RectByOrientation")
        .Attribute("portrait", &RectByOrientation::portrait)
        .Attribute("landscape", &RectByOrientation::landscape)
        .Attribute("desktop", &RectByOrientation::desktop);
}

} // namespace pino
