#pragma once
#include <string>
#include <string_view>

namespace pino::practice {

// The same for two names that nobody can tell apart; empty when there is nothing to see.
std::string LookOf(std::string_view name);
// Others have to read it, in whatever script.
bool IsGoodName(std::string_view name);

} // namespace pino::practice
