/*
 * Checks what the table shows and sounds around the cards: the texts at the seats, the countdown,
 * the header with its buttons, the pause message and the warnings about time. The tests change the
 * client's model, dispatch its events or hand it server commands, run some frames and then look
 * objects up by name among what is shown. Start has to come first in each test, because it sets up
 * the client and the driver that everything else uses.
 */
#include "core/sound/SoundService.h"
#include "core/views/PopupContainer.h"
#include "game/cards/CardAtlas.h"
#include "game/round/Anouncing.h"
#include "game/round/Bidding.h"
#include "game/round/TeamScore.h"
#include "game/table/PlayerTime.h"
#include "runtime/draw/Image.h"
#include "runtime/sound/RecordingSoundDevice.h"
#include "runtime/text/Text.h"
#include "table/TableStage.h"
#include "table/seats/BiddingReachedView.h"

namespace pino {
namespace {

// The interface around the cards: seats and header.
struct TableInterfaceTest : TableStage {
    // What is written at the seats, from the own one on.
    std::string SeatTexts() {
        std::string texts;
        for (int i = 0; i < 4; ++i) {
            const SceneObject* seat = driver->FindShown("Player_View_" + std::to_string(i));
            const auto* text = seat ? seat->GetInChildren<BiddingReachedView>(false) : nullptr;
            texts += (!seat ? "gone" : !text ? "-" : text->Object().Require<Text>().GetText()) + " ";
        }
        return texts;
    }
    // An object that is not shown gives an empty text, which the countdown test reads as no
    // countdown.
    std::string TextOf(const char* name) {
        const SceneObject* object = driver->FindShown(name);
        return object ? object->GetInChildren<Text>()->GetText() : "";
    }
};

TEST_F(TableInterfaceTest, SeatsTellRolesAndThenTheScoreOfTheDeclarer) {
    Start(3);
    StartRound("AS TH KS QS AD");
    EXPECT_EQ(SeatTexts(), "Forehand Rearhand gone Middlehand ");
    // With three players the third seat view is left out, so local player 2 sits at Player_View_3
    // and the score of 85 out of 200 appears there.
    client->Get<Bidding>().SetWinner(client->model->localPlayers[2], 200);
    client->Get<Anouncing>().SetGameType(PinoGameType::HEARTS);
    client->Get<TeamScore>().AddTrick(85, {});
    client->model->SetPhase(GamePhase::PLAYING);
    driver->Run(0.1);
    EXPECT_EQ(SeatTexts(), "- - gone 85/200 ");
    const SceneObject& declarer = *driver->FindShown("Player_View_3");
    const SceneObject& trump = *declarer.FindDeepChild("Game_Type_Icon");
    EXPECT_TRUE(trump.IsActive());
    auto& cards = client->GetWorld().System<CardAtlas>();
    cards.UseBuiltInDeck(CardDeck::QV_GERMAN); // a deck may come in the middle of a round
    // No frame has run since the deck changed, so the icon must have been exchanged right away.
    EXPECT_EQ(trump.GetInChildren<Image>()->GetSprite(), cards.GetIcon(CardSuit::HEARTS));

    // Won by tricks, or lost already.
    for (const PinoGameType type : {PinoGameType::DURCH, PinoGameType::ABGEHEN_HEARTS}) {
        client->Get<Anouncing>().SetGameType(type);
        driver->Run(0.1);
        EXPECT_EQ(SeatTexts(), "- - gone - ");
    }

    SetTurn(GamePhase::PLAYING, 1);
    EXPECT_TRUE(driver->FindShown("Player_View_1")->FindDeepChild("Active_Indicator"));
    client->model->SetPhase(GamePhase::BIDDING);
    StartRound("AS TH KS QS AD");
    // The same seat object is used again in the new round, so the icon of the last game has to be
    // switched off.
    EXPECT_FALSE(declarer.FindDeepChild("Game_Type_Icon")->IsActive());
}

TEST_F(TableInterfaceTest, TheCountdownTellsEachSecondAndEndsAfterItsZero) {
    Start(4);
    // Just the beginning of the list is compared, since 80 looks at 0.1 s cover 8 s and the longer
    // countdowns go on. 3605 s is an hour and 5 s, of which the last five characters read 00:05.
    for (const auto& [seconds, expected] : {std::pair{65.0, "01:05 01:04 01:03 01:02 01:01 01:00 00:59 "},
                                            std::pair{3.0, "00:03 00:02 00:01 00:00 - "},
                                            std::pair{0.5, "00:00 - "}, std::pair{3605.0, "00:05 00:04 00:03 "},
                                            std::pair{0.0, "- "}}) {
        client->Dispatcher().Dispatch(GameEvent::COUNTDOWN, TableCountdown{seconds});
        std::string times, last;
        for (int i = 0; i < 80; ++i, driver->Run(0.1)) {
            // The first look comes before any frame, so the event itself has to replace the
            // countdown of the case before.
            const std::string text = TextOf("Countdown");
            // Cuts off whatever precedes the minutes and seconds. A text that is not empty must
            // have at least five characters, or substr throws.
            const std::string time = text.empty() ? "-" : text.substr(text.size() - 5);
            if (time != last) times += time + " ";
            last = time;
        }
        EXPECT_TRUE(times.starts_with(expected)) << times;
    }
}

TEST_F(TableInterfaceTest, AMatchRunsOutAlsoWhileSomebodyComesBack) {
    Start(4);
    client->Dispatcher().Dispatch(GameEvent::COUNTDOWN, TableCountdown{.seconds = 45, .isMatchEnd = true});
    client->model->PlayerChanged(client->model->localPlayers[1]);
    driver->Run(0.1);
    // The change of a player must neither hide the countdown nor start it anew.
    EXPECT_TRUE(TextOf("Countdown").ends_with("00:45"));
    client->Dispatcher().Dispatch(GameEvent::LEAVE_POSSIBLE);
    driver->Run(0.1);
    EXPECT_FALSE(driver->FindShown("Countdown"));
}

TEST_F(TableInterfaceTest, TheHeaderGrowsBelowANotch) {
    Start(4, {}, {390, 844});
    const SceneObject& header = *driver->FindShown("Game_Header");
    // The interface is 600 units high on 844 pixels, so one pixel is about 0.71 units.
    const float pixels = 600.0f / 844, height = header.Size().y;
    const float above = header.Rectangle().anchoredPosition.y;
    // 45 units are 63.3 pixels. The extra 0.1 keeps rounding from ending just below 45, and the
    // header still grows by exactly 45.
    client->GetWorld().System<Screen>().SetSafeInsets({0, 0, 0, 45 / pixels + 0.1f});
    driver->Run(0.1);
    EXPECT_FLOAT_EQ(header.Size().y, height + 45);
    EXPECT_FLOAT_EQ(header.Rectangle().anchoredPosition.y, above); // where its upper edge is
}

TEST_F(TableInterfaceTest, TheHeaderOpensOptionsAndAfterTheGameTheWayOut) {
    Start(4);
    StartRound("AS TH KS QS AD");
    std::string heard;
    client->Dispatcher().AddListener(GameEvent::SETTINGS, &heard, [&] { heard += "options "; });
    client->Dispatcher().AddListener(GameEvent::LEAVE, &heard, [&] { heard += "out "; });
    // The place is kept because a different button lies there after the game, and the clicks below
    // are meant for the spot and not for a name.
    const Vec2 place = client->GetWorld().System<Input>().PlaceOnScreen(driver->WaitFor("Button_Options"));
    driver->ClickAt(place);
    driver->Run(2);
    client->Dispatcher().Dispatch(GameEvent::LEAVE_POSSIBLE);
    // After 0.4 s the options button has gone, yet a click there does nothing; 2 s later the same
    // click leaves.
    driver->Run(0.4);
    driver->ClickAt(place);
    EXPECT_EQ(heard, "options ") << "he was about to open them, and has not seen the result";
    EXPECT_FALSE(driver->FindShown("Button_Options"));
    driver->Run(2);
    driver->ClickAt(place);
    StartRound("AS TH KS QS AD");
    driver->Click("Button_Options");
    EXPECT_EQ(heard, "options out options ");
}

// The window's title is gone then, and the button lies lower.
TEST_F(TableInterfaceTest, ASlippedDoubleClickStillFillsTheScreen) {
    Start(4);
    const auto& screen = client->GetWorld().System<Screen>();
    driver->Click("Button_Fullscreen");
    driver->Run(0.2);
    // The second click comes after 0.2 s and 14 pixels off the button, and must not undo the
    // first. Half a second later a click counts again and ends the full screen.
    driver->ClickAt(client->GetWorld().System<Input>().PlaceOnScreen(*driver->FindShown("Button_Fullscreen")) - Vec2(0, 14));
    EXPECT_TRUE(screen.IsFullScreen());
    driver->Run(0.5);
    driver->Click("Button_Fullscreen");
    EXPECT_FALSE(screen.IsFullScreen());
}

TEST_F(TableInterfaceTest, TheEndOfAPauseTakesItsNoticeAwayHoweverOftenItWasTold) {
    Start(4);
    // The notice is told twice, but one CONTINUE has to remove it, so no second message may be
    // left behind.
    for (const int left : {2, 1}) {
        client->Receive(ServerCommandTypes::PAUSE, {Short(1), Short(left)});
        driver->Run(0.1);
    }
    EXPECT_TRUE(driver->FindShown("POPUP_MESSAGE_PAUSE"));
    client->Receive(ServerCommandTypes::CONTINUE, {Short(1)});
    driver->Run(0.1);
    EXPECT_FALSE(client->GetWorld().Find("POPUP_MESSAGE_PAUSE"));
}

TEST_F(TableInterfaceTest, AMessageLeavesTheOwnClockInSight) {
    Start(3, {}, {390, 844});
    StartRound("AS TH KS QS AD");
    client->Receive(ServerCommandTypes::PAUSE, {Short(1), Short(2)});
    SceneObject &message = driver->WaitFor("POPUP_MESSAGE_PAUSE"), &seat = driver->WaitFor("Player_View_0");
    SetPopupParent(message, PopupContainer::GAME);
    driver->Run(0.1);
    // Compares the lower edge of the message with the upper edge of the seat, both in world
    // coordinates because they have different parents.
    EXPECT_GT(message.ToWorld().Point(message.LocalRect().Min()).y, seat.ToWorld().Point({0, seat.LocalRect().Top()}).y);
}

TEST_F(TableInterfaceTest, TheOwnSeatGoesSoftlyAlongWithTheRowsOfCards) {
    Start(3, {}, {390, 844});
    StartRound("AS TH KS QS AD");
    const SceneObject& seat = driver->WaitFor("Player_View_0");
    const float before = seat.WorldPosition().y;
    client->model->hands[0].Create(MakeCards(Faces("AC AC TC TC")), false); // into the upper row
    driver->Run(0.02);
    // Hardly moved after 0.02 s but more than 50 higher a second later, so the seat glides and
    // does not jump.
    EXPECT_NEAR(seat.WorldPosition().y, before, 20);
    driver->Run(1);
    EXPECT_GT(seat.WorldPosition().y, before + 50);
}

TEST_F(TableInterfaceTest, TheEndOfTheOwnTimeIsHeardFeltAndSeen) {
    Start(3);
    auto& time = client->Get<PlayerTime>();
    time.SetTotal(20'000); // the client has only just heard of the turn
    auto owned = std::make_unique<RecordingSoundDevice>();
    // The sound player takes ownership below, so this reference is how the test still reads what
    // was played.
    const RecordingSoundDevice& device = *owned;
    client->GetWorld().System<SoundPlayer>().SetDevice(std::move(owned));
    client->GetWorld().System<SoundService>().Configure(SoundSetting::BOTH);
    for (const auto warning : {ServerCommandTypes::TEN_SECONDS_WARNING, ServerCommandTypes::FIVE_SECONDS_WARNING}) {
        const std::size_t before = device.played.size();
        const int felt = device.vibrations;
        client->Receive(warning, {});
        driver->Run(0.1);
        // Exactly one new sound for each warning. As an ASSERT it also guards the calls of back()
        // that follow.
        ASSERT_EQ(device.played.size(), before + 1);
        EXPECT_EQ(device.played.back().sound, "generic/Message");
        EXPECT_GT(device.played.back().volume, 0);
        EXPECT_EQ(device.vibrations, felt + 1);
        // The warning corrects the clock: 10 of 20 seconds left are 0.5, and 5 are 0.25. The 0.1 s
        // run since then takes off just 0.005, within the tolerance.
        EXPECT_NEAR(time.GetRemaining(), warning == ServerCommandTypes::TEN_SECONDS_WARNING ? 0.5 : 0.25, 0.01);
    }
}

} // namespace
} // namespace pino
