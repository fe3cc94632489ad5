#include "table/Placement.h"

#include "runtime/World.h"
#include "runtime/layout/CanvasScaler.h"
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

void SafeAreaRect::OnShown() {
    GetWorld().System<Screen>().onResize.AddListener(this, &SafeAreaRect::Apply);
    Apply();
}

void SafeAreaRect::OnHidden() {
    GetWorld().System<Screen>().onResize.RemoveListener(this, &SafeAreaRect::Apply);
}

void SafeAreaRect::Apply() {
    const auto* canvas = Object().GetInParents<CanvasScaler>();
    const Border safe = canvas ? canvas->SafeInsets() : Border();
    RectSettings rect = RectSettings::Stretched();
    rect.SetOffsets({safe.left, safe.bottom}, {-safe.right, -safe.top});
    Object().SetRectangle(rect);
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
    types.Register<SafeAreaRect>("SafeAreaRect");
}

} // namespace pino
