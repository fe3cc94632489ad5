/*
 * Gives the easings the names by which text can refer to them, as the Ease version of the
 * `enumNames` table.
 */
#pragma once
#include "runtime/motion/Curve.h"
#include "runtime/templates/ComponentTypes.h"

namespace pino {

// Must be visible wherever `enumNames<Ease>` is used. The array takes its size from the rows, so a
// new Ease value has no name until it gets one here.
template <>
inline constexpr EnumName<Ease> enumNames<Ease>[] = {
    {"linear", Ease::LINEAR},
    {"in-sine", Ease::IN_SINE},
    {"out-sine", Ease::OUT_SINE},
    {"in-out-sine", Ease::IN_OUT_SINE},
    {"in-quad", Ease::IN_QUAD},
    {"out-quad", Ease::OUT_QUAD},
    {"in-out-quad", Ease::IN_OUT_QUAD},
    {"in-cubic", Ease::IN_CUBIC},
    {"out-cubic", Ease::OUT_CUBIC},
    {"in-out-cubic", Ease::IN_OUT_CUBIC},
    {"in-quart", Ease::IN_QUART},
    {"out-quart", Ease::OUT_QUART},
    {"in-out-quart", Ease::IN_OUT_QUART},
    {"in-back", Ease::IN_BACK},
    {"out-back", Ease::OUT_BACK},
    {"in-out-back", Ease::IN_OUT_BACK},
    {"in-bounce", Ease::IN_BOUNCE},
    {"out-bounce", Ease::OUT_BOUNCE},
    {"in-out-bounce", Ease::IN_OUT_BOUNCE},
    {"spring", Ease::SPRING},
};

} // namespace pino
