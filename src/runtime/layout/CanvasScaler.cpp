#include "runtime/layout/CanvasScaler.h"

#include "runtime/draw/Canvas.h"

namespace pino {

namespace {

float MatchFactor(Vec2 pixels, Vec2 reference, float match) {
    // Between the two in their ratio, so that twice and half cancel out.
    return std::pow(pixels.x / reference.x, 1 - match) * std::pow(pixels.y / reference.y, match);
}

float ExpandFactor(Vec2 pixels, Vec2 reference) {
    return std::min(pixels.x / reference.x, pixels.y / reference.y);
}

float StandardFactor(Vec2 pixels, bool isMobile) {
    // Narrower windows and phones have more room above and below instead, or names and numbers would be cut off.
    if (!isMobile) return ExpandFactor(pixels, {1020, 600});
    if (pixels.x <= pixels.y) return ExpandFactor(pixels, {270, 600});
    const float ratio = pixels.x / pixels.y;
    // A phone that lies is so low that buttons would be too small for a thumb if as much had to fit in as on a tablet. Side by side
    // there is as much on all of them, also where a phone unfolds to an almost square screen.
    const float height = std::max(ratio > 1.6f ? 336 : 449.79f, 600 / ratio);
    // Only extremely long screens show more.
    return MatchFactor(pixels, {height * ratio, 600}, std::clamp(ratio - 4, 0.0f, 1.0f));
}

} // namespace

void CanvasScaler::SetMode(ScaleMode newMode) {
    mode = newMode;
    FitSelf();
}

void CanvasScaler::SetFactor(float pixels) {
    constantFactor = std::max(pixels, 0.01f);
    FitSelf();
}

void CanvasScaler::SetReference(Vec2 units) {
    reference = {std::max(units.x, 1.0f), std::max(units.y, 1.0f)};
    FitSelf();
}

void CanvasScaler::SetMatch(float widthToHeight) {
    match = std::clamp(widthToHeight, 0.0f, 1.0f);
    FitSelf();
}

Border CanvasScaler::SafeInsets() const {
    const Border& pixels = GetWorld().System<Screen>().SafeInsets();
    return {pixels.left / factor, pixels.bottom / factor, pixels.right / factor, pixels.top / factor};
}

void CanvasScaler::OnInstantiate() {
    GetWorld().System<Screen>().onScale.AddListener(this, &CanvasScaler::FitSelf);
    FitSelf();
}

void CanvasScaler::OnRectChanged() {
    const bool isFirst = toldDimension == Vec2();
    if (std::exchange(toldDimension, Dimension()) != Dimension() && !isFirst) onDimensionChanged.Dispatch();
}

float CanvasScaler::FactorFor(Vec2 pixels) const {
    switch (mode) {
        case ScaleMode::STANDARD:
            return StandardFactor(pixels, GetWorld().System<Screen>().IsMobile());
        case ScaleMode::CONSTANT:
            return constantFactor;
        case ScaleMode::MATCH:
            return MatchFactor(pixels, reference, match);
        case ScaleMode::EXPAND:
            return ExpandFactor(pixels, reference);
    }
    return 1;
}

void CanvasScaler::FitSelf() {
    if (!IsEnabled()) return;
    const auto* canvas = Object().Get<Canvas>();
    const Vec2 pixels = canvas ? canvas->PixelSize() : GetWorld().System<Screen>().Size();
    factor = FactorFor(pixels);
    Object().SetRectangle({{0, 0}, {0, 0}, {0.5f, 0.5f}, pixels * 0.5f, pixels * (1 / factor)});
    Object().SetScale({factor, factor, factor});
}

} // namespace pino
