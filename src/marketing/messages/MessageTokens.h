#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace pino {

// Replaces each "$[...]" in a message by what `write` makes of its content. What stands in a replacement is text, not
// another token.
std::string ReplaceTokens(std::string_view message, const std::function<std::string(const std::string&)>& write);

// The pairs of "type=product&product=chips100"; what has no "=" has an empty value.
std::map<std::string, std::string> ReadTokenParameters(std::string_view content);

// &amp; &#228; &#xe4; and their like.
std::string DecodeEntities(std::string_view text);

} // namespace pino
