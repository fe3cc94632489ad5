#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace pino::practice::pictures {

// The decks that can be loaded, "qv_pinochle" and others.
std::vector<std::string> DeckNames();
// All cards of one, as a pack of vector pictures; empty when there is none of that name.
std::string DeckPack(std::string_view name);

} // namespace pino::practice::pictures
