#pragma once
#include <string>
#include <string_view>

#include "game/cards/CardDeck.h"

namespace pino {

// Where the pictures of chosen items lie, below `assets`, an address that ends in a slash. The ids may come from other
// players: empty for what is no id.
std::string CardBackAddress(const std::string& assets, std::string_view id, CardDeck deck);
std::string TableAddress(const std::string& assets, std::string_view id);

} // namespace pino
