#include <gmock/gmock.h>

#include "game/round/RoundEndData.h"
#include "table/phases/TablePlayer.h"

namespace pino {
namespace {

using testing::IsSupersetOf;

// Whole rounds by the table's own rules, through clicks on dialogs and cards.
TEST(RoundJourney, DialogsOfAllRules) {
    const struct {
        int players;
        std::string rules;
        std::vector<std::string> dialogs;
    } cases[] = {{3, "3", {"POPUP_BID", "POPUP_DABB", "POPUP_CALLING", "Game_Hint_Container", "POPUP_ANOUNCE"}},
                 {4, "0,4,8", {"POPUP_BID", "POPUP_TRADING", "POPUP_ANOUNCE", "POPUP_SELECT_MELDING"}}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.rules);
        TablePlayer player(each.players, each.rules);
        player.PlayUntil([&] { return player.FindShown("POPUP_ROUND_END"); });
        EXPECT_THAT(player.seen, IsSupersetOf(each.dialogs));
        player.Click("POPUP_ROUND_END/Avatar");
        EXPECT_TRUE(player.FindShown("POPUP_ROUND_END") && player.FindShown("POPUP_PLAYER_INFO"));
    }
}

} // namespace
} // namespace pino
