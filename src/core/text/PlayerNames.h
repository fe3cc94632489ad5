#pragma once
#include <string>

#include "runtime/text/Markup.h"

namespace pino {

class AppConfig;
class Text;
struct ClanInfo;
struct PlayerInfo;

// "[TAG] " in colour, with the clan's own letters as they stand.
Markup ClanTag(const ClanInfo& clan);
// With the tag of his clan. Other people's names never bring tags of their own.
Markup DisplayName(const PlayerInfo& player, const AppConfig& config);

// The way to show a player's name: premium players shine, and where there is little room the clan's tag is left out.
void ShowName(Text& label, const PlayerInfo& player);
// A clan's name, cut where it is longer than a name should be.
std::string ShortClanName(const ClanInfo& clan);
void ShowName(Text& label, const ClanInfo& clan);
// For other labels about a player. Also takes the shine away, when a list cell shows somebody else.
void ShowPremium(Text& label, bool isPremium);

} // namespace pino
