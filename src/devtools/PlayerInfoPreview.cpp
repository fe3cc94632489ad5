/*
 * Opens the player popup on made-up data, with a long name and clan name and a five-digit round
 * count, as premium and as the user's own profile.
 */
#include "devtools/PlayerInfoPreview.h"

#include "profile/players/PlayerInfoPopup.h"

namespace pino::devtools {

void PlayerInfoPreview::OnInstantiate() {
    const auto player = std::make_shared<PlayerInfo>(PlayerInfo{
        .uid = "bot3", .name = "Wilhelmina", .client = "ios", .skill = 21, .roundsPlayed = 12345, .trust = 0.97, .level = 23});
    player->clan = std::make_shared<ClanInfo>(ClanInfo{.cid = 1, .name = "Die Trumpfkönige vom Bodensee", .tag = "TKB"});
    Object().GetInChildren<PlayerInfoPopupView>()->Init(player, {.hasPremium = true, .isMe = true});
}

} // namespace pino::devtools
