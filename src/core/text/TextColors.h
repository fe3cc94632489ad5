#pragma once
#include <string_view>

namespace pino::text_colors {

// A colour inside a text, which the theme cannot give. A test compares it with the theme's.
inline constexpr std::string_view ACCENT = "#e2b457";

} // namespace pino::text_colors
