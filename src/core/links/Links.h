#pragma once
#include <string>
#include <string_view>

#include "core/config/ClientPlatform.h"

namespace pino {

inline constexpr std::string_view thisGame = "pinochle"; // among those of the house

inline constexpr const char* gameWebsite = "lang/games/pinochle/fallback"; // a term, for whoever has no store
// Terms whose texts are addresses. Empty when there is none for the platform.
std::string RateLinkTerm(ClientPlatform platform); // where the game is rated
std::string GameLinkTerm(ClientPlatform platform, std::string_view game = thisGame); // where a game of the house can be had

// As it is printed on pictures: without scheme, query and final slash.
std::string CleanUrl(std::string_view url);

} // namespace pino
