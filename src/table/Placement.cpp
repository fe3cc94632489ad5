#include "table/Placement.h"

#include "runtime/World.h"
#include "runtime/draw/Camera.h"
#include "runtime/layout/Screen.h"
#include "runtime/templates/RectAttribute.h"

namespace pino {

bool IsUpright(const Screen& screen) { return screen.IsMobile() && screen.IsPortrait(); }

void CameraFitter::OnInstantiate() {
    size = Object().Require<Camera>().OrthographicSize();
    GetWorld().System<Screen>().onResize.AddListener(this, &CameraFitter::Fit);
    Fit();
}

void CameraFitter::Fit() {
    constexpr float leastRatio = 1.7f;
    const auto& screen = GetWorld().System<Screen>();
    const float ratio = screen.Size().x / screen.Size().y;
    Object().Require<Camera>().SetOrthographicSize(screen.IsMobile() ? size : size * std::max(1.0f, leastRatio / ratio));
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
    Object().SetRectangle(IsUpright(screen) ? portrait : desktop && !screen.IsMobile() ? *desktop : landscape);
}

static void ParseAttribute(const std::string& text, World&, RectSettings& rect) { rect = ParseRect(text); }
static void ParseAttribute(const std::string& text, World&, std::optional<RectSettings>& rect) {
    rect = ParseRect(text);
}

void RegisterPlacementTypes(ComponentTypes& types) {
    types.Register<CameraFitter>("CameraFitter");
    types.Register<RectByOrientation>("RectByOrientation")
        .Attribute("portrait", &RectByOrientation::portrait)
        .Attribute("landscape", &RectByOrientation::landscape)
        .Attribute("desktop", &RectByOrientation::desktop);
}

} // namespace pino
