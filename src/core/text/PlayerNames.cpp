/*
 * Builds the names of players and clans and puts them on labels, together with the premium
 * gradient. Clan tags appear only where the configuration has clans.
 */
#include "core/text/PlayerNames.h"

#include "base/Encoding.h"
#include "core/config/AppConfig.h"
#include "people/PlayerInfo.h"
#include "runtime/templates/Theme.h"
#include "runtime/text/Text.h"

namespace pino {

// Only the colour tags are made as Markup; the clan's tag is added as a plain string.
Markup ClanTag(const ClanInfo& clan) { return Markup("<color=#00D402>") + ("[" + clan.tag + "]") + Markup("</color> "); }

Markup DisplayName(const PlayerInfo& player, const AppConfig& config) {
    return (player.clan && config.hasClans ? ClanTag(*player.clan) : Markup()) + player.name;
}

void ShowName(Text& label, const PlayerInfo& player) {
    const auto& config = label.GetWorld().System<AppConfig>();
    // The same condition as in DisplayName. The second text is the name alone, for labels with
    // little room.
    if (player.clan && config.hasClans)
        label.SetText(DisplayName(player, config), player.name);
    else
        label.SetText(player.name);
    ShowPremium(label, player.status == PlayerStatusType::PREMIUM);
}

std::string ShortClanName(const ClanInfo& clan) { return ShortName(clan.name); }

void ShowName(Text& label, const ClanInfo& clan) {
    label.SetText(ShortClanName(clan));
    // The label may have shown a premium player before, whose gradient would otherwise stay.
    ShowPremium(label, false);
}

void ShowPremium(Text& label, bool isPremium) {
    const auto& theme = label.GetWorld().System<Theme>();
    label.SetGradient(
        isPremium ? std::optional(TextGradient{theme.GetColor("premium-light"), theme.GetColor("premium")})
                  : std::nullopt);
}

} // namespace pino
