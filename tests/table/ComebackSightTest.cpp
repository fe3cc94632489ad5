/*
 * Cuts the user's connection at many moments of a round and compares what the table shows before
 * and after. Sight() turns the table into a set of lines, LoseConnection() closes the session and
 * waits until the service has the player back at his table, and a beginner moves the game on in
 * between. The main loop goes on until eight different moments have been tried; after it come the
 * pause, the end of the round and the score. The whole runs for two sets of table rules.
 */
#include <gtest/gtest.h>

#include "connection/server/IServer.h"
#include "core/scenes/RoomModel.h"
#include "devtools/Beginner.h"
#include "game/table/GameModel.h"
#include "game/table/PlayerTime.h"
#include "practice/lobby/TableRoom.h"
#include "practice/table/TableRound.h"
#include "runtime/draw/Image.h"
#include "runtime/text/Text.h"
#include "support/ClientDriver.h"

namespace pino {
namespace {

using practice::RoundStep;
using practice::TableTerms;

// All words and pictures of the table, by name, without the cards.
std::multiset<std::string> Sight(ClientDriver& driver) {
    // A multiset, so that a picture or word shown twice after the comeback counts as a difference.
    std::multiset<std::string> sight;
    const SceneObject& table = *driver.client.GetWorld().Find("GameRoot");
    const auto add = [&](const SceneObject& object, const std::string& what) {
        if (object.Name() == "message" || object.Name() == "Text_Message") return; // said once, or a reminder
        std::string seat;
        // Goes on to the root without stopping, so the outermost match gives the prefix. A
        // Text_Points under Player_View_2 that shows 12 becomes "Player_View_2/Text_Points=12".
        for (const SceneObject* each = &object; each; each = each->Parent())
            if (each->Name().starts_with("Player_View_") || each->Name().starts_with("POPUP_")) seat = each->Name() + "/";
        if (!what.empty()) sight.insert(seat + object.Name() + "=" + what);
    };
    for (const Text* text : table.GetAllInChildren<Text>(false))
        if (text->IsRunning()) add(text->Object(), text->GetText());
    // Tells whether a picture is there, not which one it is.
    for (const Image* image : table.GetAllInChildren<Image>(false))
        if (image->IsRunning()) add(image->Object(), "a picture");
    return sight;
}

struct ComebackSight : testing::TestWithParam<TableTerms> {
    ComebackSight() {
        driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 20);
        driver.WaitFor("Text_Chips", 30);
    }
    practice::Player& User() { return *driver.Service().FindPlayer(driver.Shared<IServer>().MyName()); }
    const practice::GameTable& Game() { return User().table->room->Game(); }
    void LoseConnection() {
        // The test loses the line many times over, and each loss is to start from a count of zero.
        driver.Shared<IServer>().reconnects = 0;
        driver.Service().switches.hasHtmlAnswer = true; // the network is not there at once
        User().session->Close("lost");
        driver.Run(1);
        const auto isBack = [&] {
            // Looked up anew at each check: there may be no such player until the client has
            // logged in again, and he may be without a table at first.
            const practice::Player* player = driver.Service().FindPlayer(driver.Shared<IServer>().MyName());
            return player && player->table;
        };
        ASSERT_TRUE(driver.RunUntil(isBack, 60));
        driver.Run(2);
    }
    // One that the next player has.
    void CallCard() {
        static const std::map<CardValue, const char*> values{{CardValue::ACE, "ace"}, {CardValue::TEN, "ten"}, {CardValue::KING, "king"},
                                                             {CardValue::QUEEN, "queen"}, {CardValue::JACK, "jack"}};
        // Indexed by the number of the suit; none of the buttons belongs to 0.
        constexpr const char* suits[]{"", "diamonds", "hearts", "spades", "clubs"};
        // With four seats and the turn at 3, the next player is (3 + 1) % 4 = 0.
        const CardFace card = Game().Round()->SeenBy((Game().Round()->Open().turn + 1) % GetParam().seats).hand.front();
        driver.Click(fmt::format("POPUP_CALLING/Suit_{}", suits[int(card.suit)]));
        driver.Click(fmt::format("POPUP_CALLING/Value_{}", values.at(card.value)));
        driver.Click("POPUP_CALLING/Button_Call");
    }
    ClientDriver driver{{.language = "en"}, {.chips = 100000}};
};

// Whoever loses the connection in the middle of his turn sees the same dialogs, names, scores and clock again.
TEST_P(ComebackSight, IsTheSameAsBefore) {
    driver.Service().Lobby().Open(User(), GetParam());
    ASSERT_TRUE(driver.RunUntil([&] { return driver.Shared<RoomModel>().currentRoom == RoomType::GAME; }, 120));
    Beginner beginner(driver.client.GetWorld());
    // A moment is the step of the round together with the number of cards in the trick, so playing
    // second and playing third are tried separately.
    std::set<std::pair<RoundStep, std::size_t>> seen;
    while (seen.size() < 8) {
        driver.Run(0.3);
        // Without a wish it is not the user's turn to do something, and there is no dialog of his
        // to compare.
        if (!beginner.Next()) continue;
        const practice::OpenRound& open = Game().Round()->Open();
        const std::pair moment(open.step, open.trick.size());
        // The eight moments have to be found before the first round is over.
        ASSERT_NE(open.step, RoundStep::OVER);
        // True the first time a moment comes up; later ones are just played through.
        if (seen.insert(moment).second) {
            SCOPED_TRACE(fmt::format("step {}, {} cards on the table", int(moment.first), moment.second));
            driver.Run(4); // until nothing moves
            const auto before = Sight(driver);
            LoseConnection();
            EXPECT_EQ(Sight(driver), before);
            // Skips the click below as well. The next pass finds the moment already seen and
            // confirms then.
            if (moment.first == RoundStep::CONFIRM) continue; // nobody's time runs
            const int turn = moment.first == RoundStep::PLAY ? practice::GameTable::SHORT_TURN : practice::GameTable::LONG_TURN;
            // GetRemaining() is the share of time left: at 0.75 a quarter of the turn is used.
            // This may differ from the service's own count by up to 2500, for the time on the way
            // and between frames.
            EXPECT_NEAR((1 - driver.Shared<PlayerTime>().GetRemaining()) * float(turn), Game().UsedTime(), 2500);
        }
        // Comes before the beginner's wish, so that the card called is one that the next player
        // really holds.
        if (driver.FindShown("POPUP_CALLING")) CallCard();
        else if (const auto wish = beginner.Next()) driver.ClickAt(wish->place);
    }
    driver.Dispatch(GameEvent::PAUSE);
    driver.WaitFor("POPUP_MESSAGE_PAUSE");
    // Lost during the pause: the message has to be there again for the click, and the game must
    // still accept the end of the pause.
    LoseConnection();
    driver.Click("POPUP_MESSAGE_PAUSE/Button_OK");
    driver.Dispatch(GameEvent::CONTINUE);
    ASSERT_TRUE(driver.RunUntil([&] { return !Game().IsPaused(); }));

    while (!driver.FindShown("POPUP_ROUND_END")) {
        if (const auto wish = beginner.Next()) driver.ClickAt(wish->place);
        driver.Run(0.3);
    }
    // Two dialogs between rounds are tried in turn; the one for the score is reached by the button
    // of the first.
    LoseConnection();
    driver.Click("POPUP_ROUND_END/Button_Continue");
    driver.WaitFor("POPUP_INTERMEDIATE_SCORE");
    LoseConnection();
    driver.WaitFor("POPUP_INTERMEDIATE_SCORE");
}

INSTANTIATE_TEST_SUITE_P(Tables, ComebackSight,
                         testing::Values(TableTerms{.rounds = 4, .seats = 4, .rules = {3}},
                                         TableTerms{.rounds = 4, .seats = 4, .rules = {0, 4, 8}}));

} // namespace
} // namespace pino
