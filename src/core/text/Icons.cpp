/*
 * Finds an icon's sprite by its number and wraps the name in a sprite tag.
 */
#include "core/text/Icons.h"

namespace pino {

Markup Icon(TextIcon icon) {
    // In the order of TextIcon: SCORELIMIT is number 6 and finds "icn_score-limit_64x64". A new
    // icon needs its name at the same place.
    static constexpr std::string_view pictures[] = {"icn_chip_64x64",        "icn_gem_64x64",
                                                    "icn_table_64x64",       "icn_person_64x64",
                                                    "icn_chips_pile_64x64",  "",
                                                    "icn_score-limit_64x64", "icn_slotmachine_32x32"};
    const auto number = static_cast<std::size_t>(icon);
    if (number >= std::size(pictures) || pictures[number].empty()) return {};
    return Markup("<sprite name=\"" + std::string(pictures[number]) + "\">");
}

} // namespace pino
