#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/text/Culture.h"

namespace pino {

// Numbers as the screens show them. Grouped ones come from Culture::Number.

// "+1.234", "-5"
std::string WriteSigned(const Culture& culture, int value);
// 4,99 for 499
std::string WritePrice(const Culture& culture, int cents);
// For badges: nothing for 0, at most "99+".
std::string WriteCount(int count);
// The theme's colour for gains and losses: "positive", "negative" or "text".
std::string_view ColorOfSign(double value);

// From experience to 1 to 5 stars, and the least experience for them.
int StarsOf(double experience);
int LeastExperienceOf(int stars);

// "3,7,12", as stored and sent. Reading throws std::invalid_argument for anything else.
std::string WriteList(std::span<const int> numbers);
std::vector<int> ReadList(std::string_view text);
// The allowed value that comes closest, the later one of two. There is at least one.
int NearestOf(std::span<const int> allowed, int value);

} // namespace pino
