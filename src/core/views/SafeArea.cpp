/*
 * Takes the insets of the canvas scaler above an object and cuts off their fractions, so 44.8
 * becomes 44.
 */
#include "core/views/SafeArea.h"

#include "runtime/layout/CanvasScaler.h"

namespace pino {

Border SafePadding(const SceneObject& object) {
    const auto* canvas = object.GetInParents<CanvasScaler>();
    if (!canvas) return {};
    const Border exact = canvas->SafeInsets();
    return {std::trunc(exact.left), std::trunc(exact.bottom), std::trunc(exact.right), std::trunc(exact.top)};
}

} // namespace pino
