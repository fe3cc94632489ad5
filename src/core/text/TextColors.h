#pragma once
#include <string_view>

namespace pino::text_colors {

// Colours inside a text, which the theme cannot give. The tests compare them with it.
inline constexpr std::string_view POSITIVE = "#6fbf73", NEGATIVE = "#e57a68", ACCENT = "#e2b457";

} // namespace pino::text_colors
