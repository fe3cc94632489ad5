#include "events/ChatEvent.h"
#include "game/commands/ShowEvent.h"
#include "game/table/BubbleChatData.h"
#include "profile/ProfileBindings.h"
#include "profile/levels/LevelBarView.h"
#include "profile/levels/Leveling.h"
#include "runtime/text/Text.h"
#include "table/TableStage.h"
#include "table/phases/GameEndPopup.h"
#include "table/TableBindings.h"
#include "table/phases/PlayerResultView.h"
#include "table/phases/RoundEndItems.h"

namespace pino {
namespace {

// "overbid: [bidValue 200, points 180]"
std::string Write(const std::vector<RoundEndItem>& items) {
    std::string text;
    for (const RoundEndItem& item : items) {
        if (!text.empty()) text += ", ";
        text += item.term.substr(item.term.rfind('/') + 1);
        if (item.type == RoundEndItem::Type::GRID) text += "[" + Write(item.cells) + "]";
        if (item.type == RoundEndItem::Type::MELD) text += "meld" + std::to_string(int(item.meld));
        if (item.type == RoundEndItem::Type::CARD) text += std::to_string(item.count) + " " + std::string(ValueName(item.cardValue));
        if (item.value) text += " " + std::to_string(item.value);
    }
    return text;
}

TEST(RoundEndItems, TellWhatTheScoreIsMadeOf) {
    RoundEndPlayerData team;
    team.isBiddingWinner = team.lastTrickWinner = true;
    team.playerNum = 3;
    team.bidValue = 200;
    team.score = 276;
    team.gameType = PinoGameType::HEARTS;
    team.melds = {MeldingType::RUN_HEARTS};
    team.trickCards = Faces("AS AH AC AD TS TH TC KS KH QS JS JH 7S");
    team.dabbCards = Faces("AD TD KD JD");
    const std::string cards = "card, [4 ace 44, 3 ten 30, 2 king 8, 1 queen 3, 2 jack 4]";
    EXPECT_EQ(Write(ListRoundEndItems(team, true)), "meld, [meld1 150], " + cards + ", dabb 27, last_trick 10");
    EXPECT_EQ(team.GetPointSum(), 276);
    EXPECT_EQ(Write(ListRoundEndItems(team, false)), "meld, [meld1 150], " + cards + ", last_trick 10");

    team.score = -600;
    team.bidValue = 300;
    EXPECT_TRUE(Write(ListRoundEndItems(team, true)).starts_with("overbid, [bidValue 300, points 276], meld, "));
    team.gameType = PinoGameType::DURCH;
    EXPECT_TRUE(Write(ListRoundEndItems(team, true)).starts_with("meld, "));
    team.gameType = PinoGameType::ABGEHEN_HEARTS;
    EXPECT_EQ(Write(ListRoundEndItems(team, true)), "gaveUp, bidValue 300");

    RoundEndPlayerData opponents;
    opponents.gameType = PinoGameType::ABGEHEN_HEARTS;
    opponents.score = opponents.bonus = 30;
    EXPECT_EQ(Write(ListRoundEndItems(opponents, true)), "gaveUp, bonus 30");
    opponents.bonus = 0;
    opponents.trickCards = Faces("7S 7H 7C");
    EXPECT_EQ(Write(ListRoundEndItems(opponents, true)), "card, []");
}

TEST(GameEnd, EachPlaceHasItsSound) {
    using enum GameEndPopupView::WinSoundType;
    const struct {
        int place, players;
        GameEndPopupView::WinSoundType sound;
    } cases[] = {{1, 3, GOLD}, {2, 3, SILVER}, {3, 3, COPPER}, {4, 3, LOSS}, {1, 4, GOLD}, {2, 4, COPPER}, {3, 4, COPPER}};
    for (const auto& each : cases) EXPECT_EQ(GameEndPopupView::WinSound(each.place, each.players), each.sound);
}

struct ResultsTest : TableStage {
    void SetUp() override {
        Start(4);
        MapTablePopups(client->GetContext());
        MapLevelBar(client->GetContext());
        client->room.currentRoom = RoomType::GAME;
    }
    std::vector<std::string> Chips() {
        std::vector<std::string> all;
        for (const auto* row : driver->FindShown("POPUP_GAME_END")->GetAllInChildren<PlayerResultView>()) {
            const SceneObject& chips = *row->Object().FindDeepChild("Chips_Container");
            all.push_back(chips.IsActive() ? chips.GetInChildren<Text>()->GetText() : "-");
        }
        return all;
    }
    GameResult Result(int won) {
        GameResult result;
        result.players = client->model->serverPlayers;
        result.place = 2;
        result.chips = {{"me", won}, {"bot1", -won}};
        return result;
    }
};

TEST_F(ResultsTest, TheGamesEndIsCompleteAlsoAfterAnInterruption) {
    LevelProgress progress;
    progress.xpVictory = 7;
    client->Get<Leveling>().AddProgress(progress);
    client->Dispatcher().Dispatch(ShowEvent::GAME_RESULT, Result(50));
    driver->Run(0.4);
    EXPECT_LT(Chips().size(), 4u);
    SceneObject& popup = *driver->FindShown("POPUP_GAME_END");
    popup.SetActive(false); // as by a message in front of it
    driver->Run(3);
    popup.SetActive(true);
    driver->Run(1);
    EXPECT_EQ(Chips(), (std::vector<std::string>{"+50", "-50", "0", "0"}));
    EXPECT_EQ(popup.FindDeepChild("Place_Medal")->Scale().x, 1);

    driver->Click("POPUP_GAME_END/Button_Continue");
    driver->Run(0.5);
    popup.SetActive(false);
    driver->Run(1);
    popup.SetActive(true);
    driver->Run(5);
    EXPECT_EQ(driver->FindShown("Container_Exp/Text_Placing")->Require<Text>().GetText(), "+7");
    popup.Destroy();
    driver->Run(0);
    client->Dispatcher().Dispatch(ShowEvent::GAME_RESULT, Result(0));
    driver->Run(2);
    EXPECT_EQ(Chips(), (std::vector<std::string>(4, "-"))) << "nobody played for chips";
}

TEST_F(ResultsTest, BubblesSpeakForTheGameFirst) {
    const auto say = [&](const char* text, BubbleType type) {
        client->Dispatcher().Dispatch(ChatEvent::BUBBLE_MESSAGE, BubbleChatData{client->model->localPlayers[1], text, type});
        driver->Run(0.1);
    };
    const auto heard = [&] {
        const SceneObject* message = driver->FindShown("Player_View_1/message");
        return message ? message->Require<Text>().GetText() : "";
    };
    say("150", BubbleType::SYSTEM);
    say("Hello", BubbleType::USER);
    EXPECT_EQ(heard(), "150");
    say("160", BubbleType::SYSTEM);
    EXPECT_EQ(heard(), "160");
    driver->Run(5.2);
    EXPECT_EQ(heard(), "Hello");
    EXPECT_EQ(driver->FindShown("Player_View_2/message"), nullptr);
    driver->Click("Player_View_1/bubble");
    driver->Run(0.4);
    EXPECT_EQ(heard(), "");
}

} // namespace
} // namespace pino
