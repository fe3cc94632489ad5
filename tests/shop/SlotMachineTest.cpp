// The slot machine as players use it, with the whole client and a practice service.
#include <gtest/gtest.h>

#include "connection/user/KavrinUser.h"
#include "core/scenes/RoomModel.h"
#include "events/LobbyButtonEvent.h"
#include "events/ProfileEvent.h"
#include "events/ScreenEvent.h"
#include "events/SlotmachineEvent.h"
#include "events/UserEvent.h"
#include "practice/Features.h"
#include "protocol/GameMessages.h"
#include "runtime/input/Button.h"
#include "runtime/layout/Screen.h"
#include "runtime/text/Text.h"
#include "shop/slots/SlotCommands.h"
#include "support/ClientDriver.h"
#include "ui/lists/Waiting.h"

namespace pino {
namespace {

// Brings its tests to the open machine on an upright phone, with 1000 chips and a stake of 1. The
// tests then steer what is drawn and when it is answered through Machine(), and read the outcome
// from the page, the model and the user.
struct SlotMachineJourney : testing::Test {
    ClientDriver driver;

    explicit SlotMachineJourney(int rounds = 20)
        : driver(ClientSetup{.language = "en"}, PracticeOptions{.chips = 1000, .rounds = rounds}) {
        driver.client.GetWorld().System<Screen>().SetMobile(true);
        driver.client.GetWorld().System<Screen>().SetSize({390, 844});
        driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
        driver.Click("Button_Slotmachine", 20);
        // The page has to be there before a test sets the next line or presses anything. The
        // second of running after it lets the page settle.
        driver.WaitFor("Button_Play");
        driver.Run(1);
    }
    practice::Slots& Machine() { return driver.Service().Features().slots; }
    std::string TextOf(const char* name) { return driver.WaitFor(name).GetInChildren<Text>()->GetText(); }
    // The model outlives the page: after Leave() it still holds the machine of that visit, and
    // later tests build on this.
    SlotMachineModel& Model() { return driver.Shared<SlotMachineModel>(); }
    void Leave() {
        driver.Click("Button_Menu_Main");
        driver.Run(1);
    }
    int Chips() { return driver.Shared<KavrinUser>().Chips(); }
};

TEST_F(SlotMachineJourney, AWinIsSeenInTheBalanceOnceTheReelsStand) {
    EXPECT_EQ(TextOf("Text_Chips"), "1,000");
    Machine().switches.nextLine = "FFF"; // pays 40 times the stake
    driver.Click("Button_Play");
    // Half a second in, the stake is paid but the reels still turn: 1000 - 1 = 999, and no win is
    // told yet. Once they stand, 40 times the stake of 1 comes on top: 999 + 40 = 1039.
    driver.Run(0.5);
    EXPECT_EQ(TextOf("Text_Chips"), "999");
    EXPECT_EQ(TextOf("Text_Won_Chips"), "0");
    driver.Run(7);
    EXPECT_EQ(TextOf("Text_Won_Chips"), "40");
    EXPECT_EQ(TextOf("Text_Chips"), "1,039");
    EXPECT_EQ(Chips(), 1039);
}

TEST_F(SlotMachineJourney, TheCelebrationOfAWinEndsWithTheNextSpin) {
    Machine().switches.nextLine = "FFF";
    driver.Click("Button_Play");
    driver.RunUntil([&] { return Model().wonChips == 40; }, 10);
    driver.Run(1.6);
    Machine().switches.nextLine = "III";
    // The second stake is paid while the first win may still be counted up, so the balance has to
    // jump to 1000 - 1 + 40 - 1 = 1038. The 250 chips of the new line must not show before its
    // reels stand.
    driver.Click("Button_Auto"); // he doesn't wait for its end
    driver.Run(1.6);
    ASSERT_EQ(Model().wonChips, 40) << "the reels still turn";
    EXPECT_EQ(TextOf("Text_Chips"), "1,038") << "the balance tells what they will bring";
}

TEST_F(SlotMachineJourney, TheReelsRestOnTheLineThatWasDrawn) {
    // A copy, because the spin replaces the strips of icons in the model and the old ones are
    // compared with the new below.
    const auto before = Model().reels;
    Machine().switches.nextLine = "ABX";
    driver.Click("Button_Play");
    driver.Run(0.5);
    EXPECT_FALSE(driver.WaitFor("Button_Play").Require<Button>().IsInteractable());
    driver.Run(4);
    // Small letters count like capitals and d names the same icon as X, so this is the drawn line
    // ABX.
    const auto line = ToSlotMachineIcons("abd"); // another way to write it
    for (std::size_t i = 0; i < 3; ++i) {
        // A new strip begins with the three icons it will rest on, the drawn one in the middle at
        // index 1. It ends with the three seen before, so the picture does not jump when the reel
        // starts.
        const auto& icons = Model().reels[i].icons;
        EXPECT_EQ(icons[1], line[i]);
        // What was seen before leaves below.
        EXPECT_TRUE(std::equal(icons.end() - 3, icons.end(), before[i].icons.begin()));
    }
    EXPECT_TRUE(driver.WaitFor("Button_Play").Require<Button>().IsInteractable());
}

TEST_F(SlotMachineJourney, ATurnedPhoneGoesOnShowingWhatWasWon) {
    Machine().switches.nextLine = "FFF";
    driver.Click("Button_Play");
    driver.Run(1.2);
    // The turn comes in the middle of the spin and changes the page for the wide one. The new page
    // has to take the win from the model, and the own score must hold it once: 40, not 80.
    driver.client.GetWorld().System<Screen>().SetSize({844, 390});
    driver.Run(1);
    EXPECT_EQ(TextOf("Text_Won_Chips"), "40");
    EXPECT_EQ(Model().GetOwnPlayer()->score, 40);
}

// As the service tells it after a purchase.
TEST_F(SlotMachineJourney, TheAccountBringsItsFreeSpinsBeforeItsChips) {
    int spinsThen = -1;
    // Notes the free spins at the very moment the chips are announced. Were the chips set first, a
    // listener would still see the old number of free spins here.
    driver.client.Context().dispatcher.AddListener(UserEvent::CHIPS_CHANGED, &Model(), [&] { spinsThen = Model().freespinData.freespins; });
    const auto tell = [&](int chips, TypedObject account) {
        account.Set(params::ARGUMENTS, TypedArray{Long(0), Int(20), Int(chips), nullptr, nullptr}); // without a subscription
        driver.Dispatch(ServerCommandTypes::RELOAD_MY_USER, std::move(account));
        EXPECT_EQ(Chips(), chips);
        return spinsThen;
    };
    EXPECT_EQ(tell(700, {{"freespinNumber", Int(3)}, {"freespinBet", Int(5)}}), 3);
    // Free spins without their stake are not taken over: the 9 is ignored, and the 3 spins at 5
    // chips stay.
    EXPECT_EQ(tell(800, {{"freespinNumber", Int(9)}}), 3);
    EXPECT_EQ(Model().freespinData.freespinValue, 5);
    // With the service silent, the free spin stays under way while the account arrives. The
    // account says 6 and does not know of it yet, so 6 - 1 = 5 are left. The chips stay at 800, as
    // a free spin costs none.
    Machine().switches.answers = false;
    driver.Click("Button_Play");
    EXPECT_EQ(tell(800, {{"freespinNumber", Int(6)}, {"freespinBet", Int(5)}}), 5) << "what a video has brought, without the spin under way";
}

// The account was told before the service booked the spin.
TEST_F(SlotMachineJourney, TheStakeDoesNotComeBackDuringASpin) {
    Machine().switches.answers = false;
    driver.Click("Button_Play");
    TypedObject account;
    account.Set(params::ARGUMENTS, TypedArray{Long(0), Int(20), Int(1000), nullptr, nullptr});
    driver.Dispatch(ServerCommandTypes::RELOAD_MY_USER, std::move(account));
    // The told 1000 chips do not contain the stake yet. The client takes the stake of the
    // unanswered spin off again: 1000 - 1 = 999.
    EXPECT_EQ(Chips(), 999);
}

TEST_F(SlotMachineJourney, WhoLeavesDuringASpinSeesWhatItBrought) {
    Machine().switches.nextLine = "III";
    // The answer comes half a second after the press, when he has already left. III pays 250 times
    // the stake, so each of the three spins in this test adds 249: 1249, 1498 and 1747.
    Machine().switches.delay = 0.5;
    driver.Click("Button_Play");
    Leave();
    driver.Run(1.5);
    EXPECT_EQ(TextOf("Text_Chips"), "1,249");
    driver.Click("Button_Slotmachine");
    driver.Run(1);
    // Assigning the whole set of switches also puts the delay back to its default, so this time he
    // leaves after the answer and before the reels stand.
    Machine().switches = {.nextLine = "III"};
    driver.Click("Button_Play");
    driver.Run(0.6);
    Leave(); // while the reels turn
    driver.Run(1.5);
    EXPECT_EQ(TextOf("Text_Chips"), "1,498");

    driver.Click("Button_Slotmachine");
    driver.Run(1);
    Machine().switches = {.delay = 4, .nextLine = "III"};
    driver.Click("Button_Play");
    Leave();
    driver.Click("Button_Slotmachine"); // back before the answer
    driver.Run(2);
    EXPECT_EQ(TextOf("Text_Chips"), "1,747");
}

// That of his last visit is there to play on.
TEST_F(SlotMachineJourney, AMachineThatComesLateTakesNoSpinAway) {
    TypedArray machine;
    // Keeps the machine the service sends on an ordinary visit, to deliver the same one again
    // later at a chosen moment.
    driver.client.Context().dispatcher.AddListener(ServerCommandTypes::MINISLOTS_INIT, &Model(), [&](const Event& event) { machine = event.Data<TypedArray>(); });
    Leave();
    driver.Click("Button_Slotmachine");
    driver.WaitFor("Button_Play");
    // The late machine arrives half a second after the press. With a delay of 1 that is before the
    // spin's answer, with 0 after it, while the reels turn. In both cases the win and the drawn
    // line must survive it.
    for (const double delay : {1, 0}) { // of the spin's answer
        // Keeps the service from sending a machine on this visit, so the one dispatched below is
        // the only one to arrive.
        Machine().switches.answers = false;
        Leave();
        driver.Click("Button_Slotmachine");
        driver.WaitFor("Button_Play");
        Machine().switches = {.delay = delay, .nextLine = "FFF"};
        driver.Click("Button_Play");
        driver.Run(0.5);
        driver.Dispatch(ServerCommandTypes::MINISLOTS_INIT, machine);
        driver.Run(8);
        EXPECT_EQ(TextOf("Text_Won_Chips"), "40");
        EXPECT_EQ(Model().reels[0].icons[1], ToSlotMachineIcons("F")[0]);
    }

    Leave();
    driver.Dispatch(ServerCommandTypes::MINISLOTS_UNAVAILABLE, TypedArray());
    driver.Run(0.5);
    EXPECT_FALSE(driver.FindShown("POPUP_MESSAGE")) << "he is somewhere else by now";
    // The logout makes the model forget its machine. Otherwise the next player could play on with
    // it, as somebody who comes back does.
    driver.Dispatch(ProfileEvent::LOGOUT);
    driver.Run(1);
    EXPECT_FALSE(Model().initialized) << "the next player has other free spins";
}

TEST_F(SlotMachineJourney, TurnsWithThePhoneBeforeTheAnswer) {
    const auto canPlay = [&] { return driver.WaitFor("Button_Play").Require<Button>().IsInteractable(); };
    Machine().switches = {.delay = 2, .nextLine = "ABC"};
    driver.Click("Button_Play");
    driver.client.GetWorld().System<Screen>().SetSize({844, 390});
    // Long enough for the wide page to replace the upright one, but far shorter than the 2 seconds
    // until the answer. The new page has to learn from the model that a spin is under way and keep
    // its button locked.
    driver.Run(0.05);
    EXPECT_TRUE(driver.FindShown("SLOTMACHINE_LANDSCAPE"));
    EXPECT_FALSE(canPlay());
    driver.Run(6);
    EXPECT_TRUE(canPlay());
}

TEST_F(SlotMachineJourney, AutoPlayGoesOnWhenThePhoneIsTurned) {
    Machine().switches.delay = 1.5; // the next spin waits for the answer and the reels, and each counts once
    driver.Click("Button_Auto");
    for (const Vec2 size : {Vec2{844, 390}, Vec2{390, 844}}) {
        const int before = Model().spins;
        driver.Run(0.3); // in the middle of a spin
        driver.client.GetWorld().System<Screen>().SetSize(size);
        // Waits for two more spins, so that at least one has begun after the turn. Each spin takes
        // exactly one from the automatic ones. If both the old and the new page started the next
        // spin, the sum would no longer fit.
        driver.RunUntil([&] { return Model().spins > before + 1; }, 30);
        EXPECT_EQ(Model().autoSpins, SlotMachineModel::MAX_AUTO_SPINS - Model().spins);
    }
    // The same button ends auto play. The spin under way still runs to its end, and only then can
    // he play by hand again.
    driver.Click("Button_Auto");
    driver.Run(10);
    EXPECT_TRUE(driver.WaitFor("Button_Play").Require<Button>().IsInteractable());
    driver.Click("Button_Auto");
    Leave();
    EXPECT_FALSE(Model().AutoPlay());
}

TEST_F(SlotMachineJourney, SpinsOnlyWhileItsScreenIsTheCurrentOne) {
    // The request changes the current screen at once, while the page goes later. In between
    // neither the space key nor auto play may start a spin, which would cost a stake nobody sees.
    driver.Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::MENU);
    driver.Press(Key::SPACE); // its page is still to be seen
    Model().SetAutoPlay(true);
    driver.Run(0.1);
    EXPECT_EQ(Model().spins, 0);
}

// His own table has begun meanwhile.
TEST_F(SlotMachineJourney, ListsNobodyWhoHasLeftSinceTheLastVisit) {
    EXPECT_EQ(driver.WaitFor("Container_Players").ChildCount(), 4);
    Model().players.erase(Model().players.begin() + 1, Model().players.end());
    // Changing the list in the model tells nobody. This event makes the page build its rows anew,
    // and rows of players who are gone have to vanish with it.
    driver.client.Context().dispatcher.Dispatch(SlotmachineEvent::CREATED);
    driver.Run(0.1);
    EXPECT_EQ(driver.WaitFor("Container_Players").ChildCount(), 1);
}

TEST_F(SlotMachineJourney, WhatSomebodyHasWonGoesWhereHisRowGoes) {
    int score = 0;
    for (const char* name : {"Anna", "Ben", "Clara"}) {
        // The scores are 10, 20 and 30, so each of them moves up past the ones before. All three
        // notes of a win must still be there after the rows have changed places.
        Model().PlayerScored(name, score += 10); // and passes those before him
        driver.Run(0.1);
    }
    EXPECT_TRUE(driver.FindShown("SLOTMACHINE_PLAYER_SCORE#3"));
}

// An upright window lists more players than stand beside the machine.
TEST(SlotMachineTest, RowsOfPlayersKeepTheirHeight) {
    ClientDriver driver({}, {.rounds = 20});
    // This test does without the fixture, which would make the screen a phone's. With four guests
    // added to the four players there are eight rows, and the last must not be squeezed below 40.
    driver.client.GetWorld().System<Screen>().SetSize({800, 1000});
    driver.Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 10);
    driver.Click("Button_Slotmachine", 20);
    driver.WaitFor("Button_Play");
    for (const char* uid : {"901", "902", "903", "904"}) driver.Shared<SlotMachineModel>().AddPlayer(PlayerInfo::Guest("Guest", "sa", uid));
    driver.Run(0.1);
    EXPECT_EQ(driver.WaitFor("SLOTMACHINE_PLAYER#8").Size().y, 40);
}

TEST_F(SlotMachineJourney, IsLeftForATable) {
    // The service moves him to a table and then back to the lobby. The client must follow to the
    // menu and not return to the machine he had open before.
    for (const char* room : {"pino_1", "lobby"}) {
        driver.Service().PutIntoRoom(*driver.Service().FindPlayer(driver.Shared<KavrinUser>().Name()), room);
        driver.Run(3);
    }
    EXPECT_EQ(driver.Shared<ScreenModel>().Screen(), AppScreen::MENU) << "the game server knows nobody at the machine";
}

TEST_F(SlotMachineJourney, TheLobbyIsSeenWhileTheWayBackTakesItsTime) {
    // The game server no longer answers, so the way back to the lobby stays open for as long as
    // the test runs. That is shown as loading, not as a lost connection.
    driver.Service().switches.isGameSilent = true;
    driver.Click("Button_Shop");
    driver.Run(1);
    EXPECT_TRUE(driver.FindShown("POPUP_LOADING"));
    EXPECT_FALSE(driver.FindShown("POPUP_CONNECTING"));
}

TEST_F(SlotMachineJourney, IsLeftByTwoQuickSwingsOnASlowLine) {
    driver.Service().switches.isGameSilent = true;
    driver.Click("Button_Friends");
    // The second press comes before the first change of screen is answered. It must count all the
    // same, and the screen is checked without any further waiting.
    driver.Click("Button_Menu_Main");
    EXPECT_EQ(driver.Shared<ScreenModel>().Screen(), AppScreen::MENU);
}

TEST_F(SlotMachineJourney, IsLeftForTheTablesBeforeTheWayBackIsAnswered) {
    driver.Dispatch(ScreenEvent::SCREEN_REQUEST, AppScreen::MENU);
    // Makes sure that the server has not confirmed the way back yet. Otherwise the list of tables
    // would open in the ordinary case and the test would prove nothing.
    ASSERT_EQ(driver.Shared<RoomModel>().currentRoom, RoomType::SLOTS);
    driver.Dispatch(LobbyButtonEvent::MOBILE_MENU_GAMELIST);
    driver.WaitFor("POPUP_GAMELIST");
}

TEST_F(SlotMachineJourney, PlaysOnAfterALostAnswer) {
    Machine().switches.answers = false;
    Machine().switches.nextLine = "ABC";
    driver.Click("Button_Play");
    // One second past the time the command waits for its answer. By then the spin has to be given
    // up, or the button would stay locked.
    driver.Run(PlaySlotmachineCommand::timeout + 1);
    EXPECT_FALSE(Model().running);
    driver.Click("POPUP_MESSAGE/Button_OK"); // nobody knows what has become of it
    Machine().switches = {.nextLine = "ABC"};
    driver.Click("Button_Play");
    driver.Run(4);
    // The lost spin stays paid as well, and ABC wins nothing: 1000 - 1 - 1 = 998.
    EXPECT_EQ(Chips(), 998);
    EXPECT_EQ(TextOf("Text_Chips"), "998");

    // The machine itself does not come: that of his last visit, if there is one, is there to play on.
    Machine().switches.answers = false;
    for (const auto& [wasHere, isAnswered] : {std::pair(false, false), {false, true}, {true, false}, {true, true}}) {
        Leave();
        Model().initialized = wasHere;
        driver.Click("Button_Slotmachine");
        if (isAnswered) driver.Dispatch(ServerCommandTypes::MINISLOTS_INIT, TypedArray()); // it does not fit
        // An answer that does not fit is noticed at once, whereas silence has to be waited out.
        // Either way the message appears only for somebody without a machine from an earlier
        // visit.
        driver.Run(isAnswered ? 1 : 16);
        EXPECT_EQ(bool(driver.FindShown("POPUP_MESSAGE")), !wasHere);
        if (!wasHere) driver.Click("POPUP_MESSAGE/Button_OK");
    }
}

TEST_F(SlotMachineJourney, FreeSpinsCostNothingAndAutoPlayGoesOnByItself) {
    Machine().switches.nextLine = "XXX";
    driver.Click("Button_Play");
    driver.Run(0.6);
    EXPECT_FALSE(driver.FindShown("Text_Freespins")); // the reels still turn
    driver.Run(12);
    EXPECT_EQ(TextOf("Text_Freespins"), "10");
    // The stake is fixed as long as there are free spins, so the press has no effect and it stays
    // at 1.
    driver.Click("Button_Bet_Up"); // not now
    EXPECT_EQ(Model().GetBet(), 1);
    for (int i = 0; i < 3; ++i) {
        Machine().switches.nextLine = "ABC";
        if (i == 0) driver.Click("Button_Auto");
        // The service empties the line once it has drawn it, which tells that a spin has reached
        // it. Auto play is pressed only for the first of the three, and 10 - 3 = 7 free spins are
        // left.
        driver.RunUntil([&] { return Machine().switches.nextLine.empty(); }, 10);
    }
    driver.Click("Button_Auto");
    driver.Run(5);
    EXPECT_EQ(Model().freespinData.freespins, 7);
    EXPECT_EQ(Chips(), 999);
    EXPECT_TRUE(driver.WaitFor("Button_Play").Require<Button>().IsInteractable());
}

TEST_F(SlotMachineJourney, AutoPlayForFreeSpinsEndsBeforeADearerStake) {
    auto& ledger = driver.Service().House().ledger;
    // The free spin is worth 10 chips. With his own stake of 1, auto play goes on after it. With
    // 100 it must stop, and turning the phone meanwhile must not start it again.
    for (const auto& [isDearer, isTurned] : {std::pair(false, false), {true, false}, {true, true}}) {
        while (isDearer && Model().GetBet() < 100) Model().ChangeBet(1);
        Leave();
        ASSERT_TRUE(ledger.Book(practice::Ledger::NewKey("present"), {{driver.Shared<KavrinUser>().Uid(), practice::goods::SPINS, 1}}));
        driver.Click("Button_Slotmachine");
        driver.Run(1);
        Machine().switches.nextLine = "ABC";
        driver.Click("Button_Auto");
        // A spin counts as running only until its answer, so this stops while the reels still turn
        // and the next spin has not been decided.
        driver.RunUntil([&] { return Model().spins > 0 && !Model().running; }, 10);
        const int last = Model().spins;
        EXPECT_EQ(TextOf("Text_Bet"), "10"); // of the free spin, whose reels still turn
        if (isTurned) driver.client.GetWorld().System<Screen>().SetSize({844, 390});
        driver.Run(6);
        EXPECT_EQ(Model().spins == last, isDearer);
        EXPECT_EQ(Model().AutoPlay(), !isDearer);
        EXPECT_EQ(driver.WaitFor("Button_Play").Require<Button>().IsInteractable(), isDearer);
        if (!isDearer) driver.Click("Button_Auto");
    }
}

TEST_F(SlotMachineJourney, AutoPlayEndsWhenItWouldCostMoreAgainAfterFreeSpins) {
    while (Model().GetBet() < 100) Model().ChangeBet(1);
    Machine().switches.nextLine = "ABC";
    driver.Click("Button_Auto");
    driver.RunUntil([&] { return Model().spins > 0 && !Model().running; }, 10);
    // The free spin is given to the service's books and to the model, since both have to agree on
    // it. It follows a paid spin of 100, and auto play must end after it although it was started
    // at that stake: one paid and one free spin make 2.
    driver.Service().House().ledger.Settle("present", {{driver.Shared<KavrinUser>().Uid(), practice::goods::SPINS, 1}});
    Model().UpdateFreespins(1, 10);
    Machine().switches.nextLine = "ABC";
    driver.Run(10);
    EXPECT_FALSE(Model().AutoPlay());
    EXPECT_EQ(Model().spins, 2);
}

TEST_F(SlotMachineJourney, AQuickFingerDoesNotPayForASpinAfterTheFreeOnes) {
    while (Model().GetBet() < 500) Model().ChangeBet(1);
    Model().UpdateFreespins(1, 10);
    driver.Service().House().ledger.Settle("present", {{driver.Shared<KavrinUser>().Uid(), practice::goods::SPINS, 1}});
    Machine().switches.nextLine = "ABC";
    // Taps go to a fixed place on the screen, as a finger would, whether or not the button takes
    // them at that moment.
    const Vec2 button = driver.client.GetWorld().System<Input>().PlaceOnScreen(driver.WaitFor("Button_Play"));
    const auto tap = [&] { driver.ClickAt(button), driver.Run(0.3); };
    while (TextOf("Text_Bet") == "10") tap();
    const int last = Model().spins;
    // The shown stake has only just changed from 10 to his own. Neither a tap nor the space key
    // may start a paid spin so soon, but a second later the same tap does.
    tap(), driver.Press(Key::SPACE), driver.Run(0.3);
    EXPECT_EQ(Model().spins, last);
    driver.Run(1);
    tap();
    EXPECT_EQ(Model().spins, last + 1);
}

TEST_F(SlotMachineJourney, TellsWhenTheStakeOfFreeSpinsHasChanged) {
    const auto win = [&](int stakeIndex) {
        const TypedArray reel{nullptr, nullptr, nullptr, UtfArray{"A", "B", "C"}};
        TypedArray reels;
        for (int i = 0; i < 3; ++i) reels.Add(reel);
        const TypedArray result{reels, "ABC", nullptr, nullptr, nullptr, Int(0), false, false};
        // Feeds the model an answer directly, with 10 free spins and the index of their stake.
        // Index 2 stands for 10 chips, which he had already, so nothing is said; index 3 stands
        // for 50 and brings the message.
        Model().ReadResult(TypedArray{result, Int(1000), Short(10), Int(stakeIndex)}, 10);
        driver.Run(3);
        return driver.FindShown("POPUP_MESSAGE") != nullptr;
    };
    Model().freespinData = {.freespins = 5, .freespinValue = 10};
    EXPECT_FALSE(win(2)); // 10 as before
    EXPECT_TRUE(win(3));
    EXPECT_EQ(Model().GetBet(), 50);
}

TEST_F(SlotMachineJourney, IsSwitchedOffInTheMiddleOfASpin) {
    Machine().switches.isOn = false;
    driver.Click("Button_Play");
    driver.Click("POPUP_MESSAGE/Button_OK");
    driver.WaitFor("Button_Quickjoin");
    driver.Run(3);
    // The stake shown as paid at the press has come back, since the spin never took place.
    EXPECT_EQ(TextOf("Text_Chips"), "1,000");
}

TEST_F(SlotMachineJourney, WhoReadsThatItIsClosedIsNotToldThatNoAnswerCame) {
    // The machine is closed, none is left from an earlier visit, and the service stays silent. So
    // both reasons for a message are present, and the first must still stand after the longest
    // wait.
    driver.Shared<WelcomeData>().dailyReward.minislots = Model().initialized = Machine().switches.answers = false;
    Leave();
    driver.Click("Button_Slotmachine");
    const std::string reason = TextOf("POPUP_MESSAGE/Text_Message");
    driver.Run(longestListWait + 1);
    EXPECT_EQ(TextOf("POPUP_MESSAGE/Text_Message"), reason);
}

// Nine rounds are one short of the ten the machine asks for, hence the "need 1 more" below.
struct NewcomerAtTheSlots : SlotMachineJourney {
    NewcomerAtTheSlots() : SlotMachineJourney(9) {}
};
TEST_F(NewcomerAtTheSlots, IsToldHowManyRoundsAreMissing) {
    EXPECT_NE(TextOf("POPUP_MESSAGE/Text_Message").find("need 1 more"), std::string::npos);
    // Escape must leave the message open, and the click on its button after it only works if it
    // has.
    driver.Press(Key::ESCAPE); // no way out
    driver.Click("POPUP_MESSAGE/Button_OK");
    driver.WaitFor("Button_Quickjoin");
}

} // namespace
} // namespace pino
