/*
 * Plays rounds at a real table by clicking what the screen shows, and checks which dialogs come up
 * and how they behave. Each test builds a TablePlayer, which opens the table, and hands PlayUntil
 * a condition; the player then acts step by step until the condition holds, or throws after too
 * long. From there the test clicks, types and waits by itself.
 */
#include <gmock/gmock.h>

#include "connection/user/LoginData.h"
#include "game/round/RoundEndData.h"
#include "runtime/input/Input.h"
#include "runtime/input/Toggle.h"
#include "runtime/layout/Screen.h"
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
        // The player notes a dialog only when it looks for it in Act, and rounds differ, so
        // further names beyond the expected ones are no failure.
        EXPECT_THAT(player.seen, IsSupersetOf(each.dialogs));
        player.Click("POPUP_ROUND_END/Avatar");
        EXPECT_TRUE(player.FindShown("POPUP_ROUND_END") && player.FindShown("POPUP_PLAYER_INFO"));
    }
}

TEST(RoundJourney, ReturnSendsALineBeforeItLeadsOnFromTheResult) {
    TablePlayer player(3, "");
    player.Shared<LoginData>().verified = true;
    // His last card is laid but the result is not up yet: only now can a line be begun that the
    // result then interrupts.
    player.PlayUntil([&] { return player.Table().Phase() == GamePhase::PLAYING && player.Table().hands[0].Size() == 0; });
    player.Click("InputField_Chat");
    player.Type("Well done");
    player.WaitFor("POPUP_ROUND_END", 30);
    player.Run(0.5);
    player.Press(Key::RETURN);
    player.Click("POPUP_GOOGLE_PLAY_POLICY/Button_Confirm");
    EXPECT_TRUE(player.RunUntil([&] { return player.FindShown("POPUP_ROUND_END"); }));
    player.Press(Key::RETURN);
    player.WaitUntilGone("POPUP_ROUND_END");
}

// The hand loses a row as the cards are laid away.
TEST(RoundJourney, TheNextQuestionOpensWhereItStaysWhileTheHandGetsLower) {
    TablePlayer player(4, "0,3");
    player.GetWorld().System<Screen>().SetMobile(true);
    player.GetWorld().System<Screen>().SetSize({390, 844});
    player.PlayUntil([&] { return player.FindShown("POPUP_CALLING"); });
    const SceneObject& button = player.WaitFor("POPUP_CALLING/Button_No_Call");
    player.Run(0.02);
    const Vec2 place = player.GetWorld().System<Input>().PlaceOnScreen(button);
    player.Run(0.6);
    EXPECT_EQ(player.GetWorld().System<Input>().PlaceOnScreen(button), place);
    // Both clicks go to a point, not to a name. By the second one the next question may lie there,
    // and its toggle must not be what the point hits.
    player.ClickAt(place);
    player.Run(0.4);
    player.ClickAt(place);
    EXPECT_FALSE(player.WaitFor("POPUP_ANOUNCE/Give_Up_Toggle").Require<Toggle>().IsOn()) << "a slow second press gives the round up";
}

} // namespace
} // namespace pino
