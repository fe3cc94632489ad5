/*
 * Pairs each layer with its name in text by specializing `enumNames`, so a layer added to the enum
 * needs a pair here.
 */
#pragma once
#include "runtime/draw/Graphic.h"
#include "runtime/templates/ComponentTypes.h"

namespace pino {

template <>
inline constexpr EnumName<Layer> enumNames<Layer>[] = {
    {"background", Layer::BACKGROUND}, {"table", Layer::TABLE},         {"screen", Layer::SCREEN},
    {"popup", Layer::POPUP},           {"app-popup", Layer::APP_POPUP}, {"tooltip", Layer::TOOLTIP},
    {"overlay", Layer::OVERLAY},       {"fader", Layer::FADER}};

} // namespace pino
