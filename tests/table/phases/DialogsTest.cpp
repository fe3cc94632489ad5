/*
 * Plays the dialogs of a table against a client whose server is the test itself. A test opens a
 * table, deals a hand, sets the phase and then lets a dialog open by an event or a server command;
 * the driver clicks as the user would, and the result is read from the texts on the screen, the
 * model or the commands sent. Time counts in nearly every case, since dialogs fade, cards slide
 * and answers go out by themselves, so the seconds between two steps are part of what is tested.
 */
#include <gmock/gmock.h>

#include "core/popups/IPopup.h"
#include "core/popups/PopupEvent.h"
#include "devtools/Flaws.h"
#include "events/ChatEvent.h"
#include "events/ServerEvent.h"
#include "game/commands/ShowEvent.h"
#include "game/round/Anouncing.h"
#include "game/round/Bidding.h"
#include "game/round/CardSelection.h"
#include "game/round/Melding.h"
#include "game/table/BubbleChatData.h"
#include "runtime/input/Toggle.h"
#include "runtime/text/Text.h"
#include "table/TableBindings.h"
#include "table/TableStage.h"
#include "table/cards/CardViews.h"
#include "table/phases/TableDialog.h"

namespace pino {
namespace {

using enum PinoRule;

// A table at which only the test speaks, with the dialogs of the game.
struct DialogsTest : TableStage {
    // Tests that need another screen call Start and MapTablePopups themselves. They get no
    // listeners that way, so told and dialog stay empty there. Each call makes a new client, which
    // is why the listeners are added anew every time.
    void Open(int players, rules::RuleSet rules = {}) {
        Start(players, rules);
        MapTablePopups(client->GetContext());
        client->Dispatcher().AddListener(PopupEvent::SHOW, this, [this](const Event& event) { dialog = event.Data<IPopup*>(); });
        // The inner listener outlives this call and so keeps its own copy of write. Each request
        // is turned into text, so that one string serves for bids, game types and cards.
        const auto listen = [this](PinoEvent event, auto write) {
            client->Dispatcher().AddListener(event, this, [=, this](const Event& heard) { told = write(heard); });
        };
        listen(PinoEvent::BIDDING_REQUEST_CALL, [](const Event& event) { return std::to_string(event.Data<int>()); });
        listen(PinoEvent::ANOUNCE_SEND, [](const Event& event) { return std::to_string(int(event.Data<PinoGameType>())); });
        listen(PinoEvent::CALLING_REQUEST_CARD, [](const Event& event) { return PictureName(event.Data<CardFace>()); });
    }
    CardPlayerPtr Player(int local) { return client->model->localPlayers[local]; }
    template <class... Payload>
    void Tell(EnumValue event, Payload... payload) {
        // Goes past the server commands straight to the client's own events; the short run
        // afterwards gives dialogs time to open or close before the test looks.
        client->Dispatcher().Dispatch(event, std::move(payload)...);
        driver->Run(0.3);
    }
    // In the order of the names; "-" for what is hidden.
    std::string Texts(std::initializer_list<const char*> names) {
        std::string all;
        for (const char* name : names) {
            const SceneObject* object = driver->FindShown(name);
            // A shown object without any text gives "?", so that it is not mistaken for a hidden
            // one.
            const Text* text = object ? object->GetInChildren<Text>(false) : nullptr;
            all += (all.empty() ? "" : " ") + (text ? text->GetText() : object ? "?" : "-");
        }
        return all;
    }
    // Only for what is on the screen: the name has to be found before its button can be asked.
    bool CanUse(const char* name) { return driver->FindShown(name)->GetInChildren<Selectable>()->IsInteractable(); }
    int Sent(ServerCommandTypes command) { return client->Sent(command); }

    // Keeps its value until the next request, so an empty string proves only that nothing has been
    // sent since the table was opened.
    std::string told; // by the last dialog
    // Not reset when the popup goes; to be read only while that popup is still there.
    IPopup* dialog = nullptr; // the last one that came
};

// The button that closes the rules lies where the OK button of the bid appears. A press at that
// place 0.4 seconds after the change must do nothing, while one half a second later bids 160 over
// the standing 150.
TEST_F(DialogsTest, ThePressThatWasMeantForTheRulesIsNoBid) {
    Open(3, {DURCH});
    StartRound("AS TH KS QS AD", 1);
    // The place is kept as a point on the screen, because the button itself is gone by the time of
    // the click.
    const Vec2 ok = driver->FindPlace(driver->WaitFor("POPUP_TABLE_INFO/Button_Close_Lower")).value();
    client->Receive(ServerCommandTypes::PINO_BID, {Short(150)}); // the rules make room for the user's answer
    driver->Run(0.4);
    driver->ClickAt(ok);
    EXPECT_EQ(told, "");
    driver->Run(0.5);
    driver->ClickAt(ok);
    EXPECT_EQ(told, "160");
}

// Bids go up in steps of ten, from one step above the standing bid to 2,000. An arrow is hidden
// once its direction has no bid left.
TEST_F(DialogsTest, BidsStayBetweenTheStandingOneAndTheHighest) {
    Open(3);
    // With 170 standing the offer begins at 180, and one click makes it 190, so both arrows show.
    // With 1,980 one click leads from 1,990 to 2,000 and the upper arrow goes. With 1,990 the only
    // offer is 2,000, and there is no arrow at all.
    const struct {
        int standing;
        const char* clicks; // + and -
        const char* shown; // the standing bid and the offered one
        bool hasLower, hasHigher;
    } cases[] = {{150, "", "150 160", false, true},     {160, "+-", "160 170", false, true},    {170, "+", "170 190", true, true},
                 {1980, "+", "1,980 2,000", true, false}, {1990, "", "1,990 2,000", false, false}};
    for (const auto& each : cases) {
        SCOPED_TRACE(testing::Message() << each.standing << each.clicks);
        Tell(ShowEvent::BID, BidData{Player(1), Player(0), nullptr, each.standing});
        for (const char* click = each.clicks; *click; ++click)
            driver->Click(*click == '+' ? "Button_Arrow_Up" : "Button_Arrow_Down");
        EXPECT_EQ(Texts({"Player_Value", "Value_Total"}), each.shown);
        EXPECT_EQ(driver->FindShown("Button_Arrow_Down") != nullptr, each.hasLower);
        EXPECT_EQ(driver->FindShown("Button_Arrow_Up") != nullptr, each.hasHigher);
    }
    // Nothing can be bid above 2,000: the total and the OK button are missing, and passing is the
    // only way out of the dialog.
    Tell(ShowEvent::BID, BidData{Player(1), Player(0), nullptr, 2000});
    EXPECT_EQ(driver->FindShown("Container_Total"), nullptr);
    EXPECT_EQ(driver->FindShown("POPUP_BID/Button_OK"), nullptr);
    driver->Click("POPUP_BID/Button_Pass");
    EXPECT_EQ(driver->FindShown("POPUP_BID"), nullptr);
}

// A table may close in the middle of a round.
TEST_F(DialogsTest, NoTurnOutlastsTheGame) {
    Open(3);
    Tell(ShowEvent::BID, BidData{Player(1), Player(0), nullptr, 150});
    // The result comes while the bid is still unanswered, and has to take the dialog away without
    // any click.
    Tell(ShowEvent::GAME_RESULT, GameResult{.players = client->model->serverPlayers, .isCanceled = true});
    EXPECT_FALSE(client->GetContext().GetWorld().Find("POPUP_BID"));
}

// Each of the three views is opened while the seat is free. The name must then follow the change
// in the model, without the view being opened again.
TEST_F(DialogsTest, BidsAndScoresAreThoseOfWhoeverHasTakenOverTheSeat) {
    Open(3);
    for (const std::string name : {"POPUP_BID/Text_Name", "POPUP_INTERMEDIATE_SCORE/Text_Name#2", "POPUP_TABLE_INFO/Text_Name#2"}) {
        Player(1)->info = PlayerInfo::FreeSeat();
        if (name.starts_with("POPUP_BID")) Tell(ShowEvent::BID, BidData{Player(1), Player(0), nullptr, 150});
        else if (name.starts_with("POPUP_INT")) Tell(ShowEvent::SCORE);
        else Tell(GameEvent::INFO);
        Player(1)->info = PlayerInfo::Guest("Successor", "", "77");
        client->model->PlayerChanged(Player(1));
        // A change at another seat comes last, and must not put its own name in place of the
        // successor's.
        client->model->PlayerChanged(Player(2));
        EXPECT_EQ(Texts({name.c_str()}), "Successor");
    }
}

// The dialog exists during the pause, but is fully transparent and takes no click. It becomes
// usable only when the pause is over.
TEST_F(DialogsTest, WhatOpensDuringAPauseWaitsForItsEnd) {
    Open(3);
    client->model->paused = true;
    Tell(ShowEvent::BID, BidData{Player(1), Player(0), nullptr, 150});
    EXPECT_THROW(driver->Click("POPUP_BID/Button_Pass", 1), std::runtime_error);
    EXPECT_EQ(driver->FindShown("POPUP_BID")->Require<Group>().Alpha(), 0) << "out of sight";
    client->model->paused = false;
    // The test has written the flag itself; this event makes the listeners look at it again.
    Tell(GameEvent::PRE_SETUP);
    driver->Click("POPUP_BID/Button_Pass");
    EXPECT_FALSE(driver->FindShown("POPUP_BID"));
}

// They would go to a dialog that is out of sight.
TEST_F(DialogsTest, NoCardLeavesTheHandDuringAPause) {
    Open(3);
    StartRound("AS TH KS QS AD");
    client->Get<Bidding>().SetWinner(Player(0), 200);
    SetTurn(GamePhase::DABB, 0);
    Tell(ShowEvent::LAY_AWAY);
    // The same click is made twice. In the pause the card stays in the hand and the pile of chosen
    // cards is empty; afterwards it leaves the hand, which shows that the pause alone had stopped
    // it.
    for (const bool isPaused : {true, false}) {
        client->model->paused = isPaused;
        Tell(GameEvent::PRE_SETUP);
        ClickCard("AS");
        EXPECT_EQ(client->model->invisible.IsEmpty(), isPaused);
    }
}

// No card has been played and nothing else has cleared the hand, so the score itself must take the
// cards off the table.
TEST_F(DialogsTest, CardsOfARoundThatWasGivenUpDoNotLieBelowTheStandings) {
    Open(3);
    StartRound("AS TH KS QS AD");
    ASSERT_TRUE(driver->FindShown("Hand_0")->GetInChildren<ICardView>(false));
    Tell(ShowEvent::SCORE);
    EXPECT_FALSE(driver->FindShown("Hand_0")->GetInChildren<ICardView>(false));
}

// After the user has bid, the dialog stays as a display of his 250 with its button off. His own
// call coming back and the pass of another leave it there; only the 260 of player 2 closes it.
TEST_F(DialogsTest, ABidStaysOnTheScreenUntilAHigherOne) {
    Open(4);
    Tell(ShowEvent::BID, BidData{Player(1), Player(0), nullptr, 240});
    EXPECT_TRUE(dialog->hasBlocker);
    driver->Click("POPUP_BID/Button_OK");
    EXPECT_EQ(told, "250");
    EXPECT_EQ(Texts({"Value_Message"}), "250!");
    EXPECT_FALSE(CanUse("POPUP_BID/Button_OK"));
    EXPECT_FALSE(dialog->hasBlocker) << "he may chat while the others think";
    Tell(PinoEvent::BIDDING_CALL, BidData{Player(0), Player(1), nullptr, 250});
    EXPECT_NE(driver->FindShown("POPUP_BID"), nullptr);
    // The user still holds the 250 here, player 1 has passed and player 2 is next. The pass stands
    // where the other bid stood, beside the user's own.
    Tell(PinoEvent::BIDDING_PASS, BidData{Player(0), Player(2), Player(1), 250});
    EXPECT_EQ(Texts({"Player_Value", "Value_Message"}), "Pass 250!");
    Tell(PinoEvent::BIDDING_CALL, BidData{Player(2), Player(3), nullptr, 260});
    EXPECT_EQ(driver->FindShown("POPUP_BID"), nullptr);
}

// Three rows of cards leave it less room than it wishes for.
TEST_F(DialogsTest, TheDialogDoesNotLeapWithEachBid) {
    Start(3, {BIGGER_DECK}, {390, 844});
    MapTablePopups(client->GetContext());
    StartRound("AS TH KS QS AD");
    Tell(ShowEvent::BID, BidData{Player(1), Player(0), nullptr, 240});
    // Measured before the answer, since the layout changes from a question to a message
    // afterwards; only the height has to stay.
    const Vec2 size = driver->WaitFor("POPUP_BID").Size();
    driver->Click("POPUP_BID/Button_OK");
    driver->Run(0.1);
    EXPECT_EQ(driver->WaitFor("POPUP_BID").Size().y, size.y);
}

// The dialog already shows the user's bid, so a system bubble with the same 250 stays away. What
// he writes himself must appear in full and be open to clicks, even beside the dialog on a narrow
// phone.
TEST_F(DialogsTest, WhoTalksAfterHisBidSeesWhatHeSays) {
    Start(4, {}, {390, 844});
    MapTablePopups(client->GetContext());
    Tell(ShowEvent::BID, BidData{Player(1), Player(0), nullptr, 240});
    driver->Click("POPUP_BID/Button_OK");
    const auto say = [&](BubbleType type) { Tell(ChatEvent::BUBBLE_MESSAGE, BubbleChatData{Player(0), "250", type}); };
    say(BubbleType::SYSTEM);
    EXPECT_THROW(driver->Click("Player_View_0/bubble", 1), std::runtime_error);
    say(BubbleType::USER);
    EXPECT_EQ(driver->FindShown("Player_View_0/message")->GetInParents<NamePlate>()->Alpha(), 1);
    EXPECT_NO_THROW(driver->Click("Player_View_0/bubble", 1));
}

// Cards move together as soon as one has left, so quick taps meet a hand in motion. Each tap has
// to take the card the user saw at that place, also when the finger slips by 12 while it is down.
TEST_F(DialogsTest, AQuickTapTakesTheCardThatLayThere) {
    for (const Vec2 slip : {Vec2(), Vec2(0, 12)}) { // of the finger
        Open(4);
        StartRound("AS TH KS QS AD");
        client->Get<Bidding>().SetWinner(Player(0), 200);
        SetTurn(GamePhase::DABB, 0);
        Tell(ShowEvent::LAY_AWAY);
        // Fetched before the first tap, because OwnCard looks only in the hand and would throw for
        // a card that has already been chosen.
        const Cards wanted{OwnCard("AS"), OwnCard("KS"), OwnCard("AD")};
        // A step of 11 to the left of a card's own place falls on the strip of its neighbour:
        // beside KS that is AS, beside QS it is KS. These are taps close to an edge, where a small
        // slide already puts another card under the finger.
        const Vec2 first = PlaceOf("KS") - Vec2{11, 0}, neighbour = PlaceOf("QS") - Vec2{11, 0}, second = PlaceOf("AD");
        const auto tap = [&](Vec2 place) { driver->Drag(place, place + slip, 0.01); };
        tap(first);
        driver->Run(0.1); // the others still slide
        tap(neighbour);
        tap(second);
        driver->Run(0.2);
        // Four cards are laid away at this table, so one slot is still free. The second half of a
        // double tap must nevertheless not fill it with the card that has moved up.
        tap(second); // a double tap
        EXPECT_EQ(client->Get<Dabb>().Selection(), wanted);
    }
}

// The hint depends on who has won the bidding. If it is the partner at seat 2, the user gives
// first and gets cards later; if it is the user, he has already received them and only gives back.
TEST_F(DialogsTest, TheDeclarerGivesCardsBackAndGetsNoMore) {
    Open(4, {BIGGER_DECK, NO_DABB, TRADING});
    StartRound("AS TH KS QS AD");
    for (const auto& [declarer, hint] : {std::pair(2, "Afterwards you get as many in return."), {0, "Your partner has given you as many."}}) {
        client->Get<Bidding>().SetWinner(Player(declarer), 200);
        SetTurn(GamePhase::TRADING, 0);
        Tell(ShowEvent::TRADE);
        EXPECT_EQ(Texts({"POPUP_TRADING/Text_Hint"}), hint);
        // Without this the dialog of the first pass would still be there, and its hint could be
        // read in the second.
        SetTurn(GamePhase::MELDING, 0); // takes the dialog away
        driver->Run(0.3);
    }
}

// First the seat is empty and the countdown must show, then the same player is back and it must be
// gone. Texts gives "-" for what is hidden, hence the look at the first character.
TEST_F(DialogsTest, TheTableCountsDownForAMissingPlayer) {
    Open(4);
    client->Receive(ServerCommandTypes::GAME_PRE_SETUP, TypedArray().Add(TypedArray{Byte(0), false, Short(3), Int(60000), "", ""})
                                                            .Add(TypedArray{Short(3), Int(60000), Int(30000)}));
    // A copy of the player who sat there, put back in the second pass and used to tell the two
    // passes apart.
    const auto sitter = Player(1)->info;
    for (const auto& info : {PlayerInfo::FreeSeat(), sitter}) {
        Player(1)->info = info;
        client->model->PlayerChanged(Player(1));
        driver->Run(1.5);
        EXPECT_EQ(!Texts({"Countdown"}).starts_with('-'), info != sitter) << Texts({"Countdown"});
    }
}

// The next round starts with no result in between, and this start alone has to close the view of
// the last trick.
TEST_F(DialogsTest, TheLastTrickEndsWithItsRoundWhoseResultMayBeLate) {
    Open(3);
    StartRound("AS TH KS QS AD");
    Tell(ShowEvent::LAST_TRICK);
    driver->WaitFor("POPUP_SHOW_LAST_TRICK");
    StartRound("AS TH KS QS AD");
    EXPECT_FALSE(driver->FindShown("POPUP_SHOW_LAST_TRICK"));
}

// Five taps meet four slots. The fifth card pushes out the one chosen first, so AS returns to the
// hand and TH, KS, QS and AD remain.
TEST_F(DialogsTest, CardsAreLaidAwayByTaps) {
    Open(4);
    StartRound("AS TH KS QS AD");
    client->Get<Bidding>().SetWinner(Player(0), 200);
    SetTurn(GamePhase::DABB, 0);
    Tell(ShowEvent::LAY_AWAY);
    const auto slots = [&] {
        std::string text;
        for (const CardPtr& card : client->Get<Dabb>().Selection()) text += PictureName(card->Face()) + " ";
        return text;
    };
    const std::size_t handSize = client->model->hands[0].Size();
    for (const char* card : {"AS", "TH", "KS", "QS", "AD"}) {
        // Asked before each tap: only ahead of AD, when four cards already lie in the slots, can
        // the choice be confirmed.
        EXPECT_EQ(CanUse("POPUP_DABB/Button_Ok"), std::string(card) == "AD");
        ClickCard(card);
        driver->Run(1.3); // the hand lies still again
    }
    EXPECT_EQ(client->model->hands[0].Size(), handSize - 4);
    EXPECT_NO_THROW(OwnCard("AS")) << "the first one is back";
    const std::string chosen = slots();
    const Vec2 first = *driver->FindPlace(driver->WaitFor("POPUP_DABB/slot_0/CARD"));
    // The first click sends TH back and the others move up, so KS now lies under the finger. The
    // second click must leave it there.
    for (int i = 0; i < 2; ++i) driver->ClickAt(first); // a double tap: one goes back
    driver->Run(0.6);
    // Cutting the text after its first blank drops the first card: of TH, KS, QS, AD there remain
    // KS, QS, AD.
    EXPECT_EQ(slots(), chosen.substr(chosen.find(' ') + 1));
    EXPECT_FALSE(CanUse("POPUP_DABB/Button_Ok"));
    // Fills the free slot at the end. The row is now KS, QS, AD, AS, and so the loop below begins
    // with KS.
    ClickCard("AS");
    driver->Run(0.6);
    // Both ways send back whatever lies in the first slot. KS goes and is chosen again, which puts
    // it last, so QS is first for the second pass. The selection is full again after each pass, as
    // the OK button at the end needs.
    for (const auto& [card, way] : {std::pair("KS", 12.0f), {"QS", 150.0f}}) { // a finger that slips, and one that drags it back
        const std::string full = slots();
        driver->Drag(first, first - Vec2{0, way}, 0.8);
        driver->Run(0.6);
        EXPECT_EQ(slots(), full.substr(full.find(' ') + 1)) << card;
        ClickCard(card);
        driver->Run(1.3);
    }
    driver->Click("POPUP_DABB/Button_Ok");
    EXPECT_EQ(Sent(ServerCommandTypes::PINO_SEND_DAPP), 1);
}

// On a small phone the user's seat moves down while the next dialog opens. The question has to
// take its final place at once instead of following the seat.
TEST_F(DialogsTest, TheNextQuestionOpensInItsPlaceWhileTheOwnSeatSinks) {
    Start(4, {BIGGER_DECK, CALLING}, {360, 640});
    MapTablePopups(client->GetContext());
    StartRound("AS TH KS QS AD");
    client->Get<Bidding>().SetWinner(Player(0), 200);
    client->Receive(ServerCommandTypes::PINO_REQUEST_DAPP, {WriteCards(Faces("AH TS KD QD"))});
    driver->WaitFor("POPUP_DABB", 10);
    driver->Run(1);
    const Cards hand = client->model->hands[0].GetCards();
    // The first four cards of the hand are chosen directly in the model, as the way they are
    // tapped does not matter here.
    client->Get<Dabb>().ChangeSelection({&client->model->hands[0], {hand.begin(), hand.begin() + 4}});
    driver->Run(1);
    driver->Click("POPUP_DABB/Button_Ok");
    const SceneObject& question = driver->WaitFor("POPUP_CALLING");
    driver->Run(0);
    // Taken as soon as the question is there and compared a second later; a drift of up to 2 is
    // allowed.
    const float place = question.WorldPosition().y;
    driver->Run(1);
    EXPECT_NEAR(question.WorldPosition().y, place, 2);
}

// Giving up takes away the choice of a game without trump. Bettel, chosen before, falls back to
// diamonds and its toggle is locked; a suit can still be picked, and the request then carries the
// given-up form of hearts.
TEST_F(DialogsTest, OnlyAGameWithTrumpCanBeGivenUp) {
    Open(3, {UNTENDURCH});
    SetTurn(GamePhase::ANOUNCING, 0);
    Tell(ShowEvent::ANNOUNCE);
    EXPECT_EQ(Texts({"Game_Type_Header", "Toggle_Durch"}), "Diamonds -");
    driver->Click("Toggle_Bettel");
    EXPECT_EQ(client->Get<Anouncing>().GameType(), PinoGameType::BETTEL);
    driver->Click("Give_Up_Toggle");
    EXPECT_EQ(Texts({"Game_Type_Header"}), "Diamonds");
    EXPECT_FALSE(CanUse("Toggle_Bettel"));
    driver->Click("Toggle_hearts");
    driver->Click("Button_Anounce");
    EXPECT_EQ(told, std::to_string(int(PinoGameType::ABGEHEN_HEARTS)));
    EXPECT_EQ(driver->FindShown("POPUP_ANOUNCE"), nullptr);

    // Second case: the dialog is open again when the service reports an announcement by the same
    // player. It must close although nobody has pressed its button.
    client->Get<Bidding>().SetWinner(Player(0), 200);
    Tell(ShowEvent::ANNOUNCE);
    client->Receive(ServerCommandTypes::PINO_ANNOUNCEMENT, {Byte(1)}); // the service has heard it from him before
    EXPECT_FALSE(driver->FindShown("POPUP_ANOUNCE")) << "it would lie over the table for the rest of the round";
}

// The user holds both aces of spades but only one king. The ace therefore brings a warning and no
// call, while the king can be called.
TEST_F(DialogsTest, ACardCanBeCalledUnlessBothAreOwn) {
    Open(3, {CALLING});
    StartRound("AS AS TH KS QS AD");
    SetTurn(GamePhase::CALLING, 0);
    Tell(ShowEvent::CALL);
    EXPECT_EQ(driver->FindShown("Value_seven"), nullptr);
    // Each step builds on the choice left by the one before. A second click on the king takes it
    // back, so only the suit remains and nothing can be called. The ace then brings the warning
    // again, until hearts replaces spades: he has no ace of hearts.
    const struct {
        const char* click;
        bool canCall, isWarned;
    } steps[] = {{"Suit_spades", false, false}, {"Value_ace", false, true}, {"Value_king", true, false},
                 {"Value_king", false, false},  {"Value_ace", false, true}, {"Suit_hearts", true, false}};
    for (const auto& step : steps) {
        SCOPED_TRACE(step.click);
        driver->Click(step.click);
        EXPECT_EQ(CanUse("Button_Call"), step.canCall);
        EXPECT_EQ(driver->FindShown("Text_Warning") != nullptr, step.isWarned);
    }
    driver->Click("Button_Call");
    EXPECT_EQ(told, "hearts_01");
}

// The called card first lies in the middle for a while. A tap in this time sends nothing, but must
// not use up the one card he may give back later.
TEST_F(DialogsTest, WhoTapsBeforeTheCalledCardComesMayStillGiveOneBack) {
    Open(3, {CALLING});
    StartRound("AS TH KS QS AD");
    client->Get<Bidding>().SetWinner(Player(0), 300);
    SetTurn(GamePhase::CALLING, 0);
    client->Receive(ServerCommandTypes::PINO_CALLING, {Byte(2), Byte(12), Byte(Player(1)->seat)});
    driver->Run(4); // it lies in the middle
    ASSERT_EQ(client->model->discard.Size(), 1u);
    ClickCard("AD");
    EXPECT_EQ(Sent(ServerCommandTypes::PINO_CALLING_TRADE), 0);
    // The light marks the moment from which a tap counts; it stays off as long as the called card
    // is on its way.
    EXPECT_FALSE(driver->FindShown("Turn_Light"));
    driver->Run(6);
    EXPECT_TRUE(driver->FindShown("Turn_Light"));
    // Two taps in a row, one command: the first card is sent, and the second finds the trade
    // already done.
    ClickCard("AD");
    ClickCard("TH"); // one is enough
    EXPECT_EQ(Sent(ServerCommandTypes::PINO_CALLING_TRADE), 1);
}

// Hand, seat, pile and dialog: each follows from the one before.
TEST_F(DialogsTest, ATurnedPhoneShowsWhatOneHeldSoFromTheStartDoes) {
    const auto places = [&] {
        // Everything must have come to rest, otherwise the numbers would depend on how far a
        // movement has got.
        driver->Run(1);
        std::vector<float> all;
        const auto add = [&](Vec3 place) { all.insert(all.end(), {place.x, place.y}); };
        for (const ICardView* card : View().FindStack(&client->model->hands[0])->GetCardViews()) add(card->Object().WorldPosition());
        for (const char* name : {"Player_View_0", "InputField_Chat", "Won_0", "Discard", "POPUP_ANOUNCE"})
            add(client->GetWorld().Find(name)->WorldPosition());
        const Vec2 dialog = driver->FindShown("POPUP_ANOUNCE")->Size();
        all.insert(all.end(), {dialog.x, dialog.y});
        return all;
    };
    const auto open = [&](Vec2 screen) {
        Start(3, {BIGGER_DECK}, screen);
        MapTablePopups(client->GetContext());
        StartRound("AS TH KS QS AD");
        SetTurn(GamePhase::ANOUNCING, 0);
        Tell(ShowEvent::ANNOUNCE);
        return places();
    };
    const std::vector<Vec2> shapes{{390, 844}, {844, 390}};
    // The list is filled from left to right, so the table that stays open is the lying one. The
    // first turn in the loop, to the upright shape, is thus a real change.
    const std::vector held{open(shapes[0]), open(shapes[1])};
    for (const std::size_t shape : {0, 1, 0, 1}) {
        client->GetWorld().System<Screen>().SetSize(shapes[shape]);
        // Both lists must be equally long and agree pairwise within 2. Going round twice shows
        // that nothing is left over from the shape before.
        EXPECT_THAT(places(), testing::Pointwise(testing::FloatNear(2), held[shape])) << shape;
    }
}

// The hand has a king and a queen of every suit and all aces, which makes a long list of melds. On
// 375 of height, with insets at three sides, the screen must still show no flaw that FindFlaws
// knows.
TEST_F(DialogsTest, ManyMeldsFitOnALyingPhoneWithANotch) {
    Start(3, {BIGGER_DECK}, {812, 375});
    MapTablePopups(client->GetContext());
    client->GetWorld().System<Screen>().SetSafeInsets({.left = 44, .bottom = 21, .right = 44});
    StartRound("AH TH KH QH JH KS QS KD QD KC QC AS AD AC JD 7H");
    client->Get<Anouncing>().SetGameType(PinoGameType::HEARTS);
    client->Get<Bidding>().SetWinner(Player(0), 200);
    client->model->SetPhase(GamePhase::MELDING);
    driver->Run(0.3);
    EXPECT_TRUE(driver->FindShown("POPUP_SELECT_MELDING"));
    EXPECT_THAT(FindFlaws(client->GetWorld()), testing::IsEmpty());
}

// The dialog starts with the best choice, worth 190. Without the marriage of 40 it is worth 150,
// and the toggle for most points brings the 190 back.
TEST_F(DialogsTest, MeldsFollowTheModel) {
    Open(3);
    StartRound("AH TH KH QH JH KH QH");
    client->Get<Anouncing>().SetGameType(PinoGameType::HEARTS);
    client->Get<Bidding>().SetWinner(Player(0), 200);
    client->model->SetPhase(GamePhase::MELDING);
    driver->Run(0.3);
    EXPECT_EQ(Texts({"POPUP_SELECT_MELDING/Value_Text"}), "190");
    // There is nothing to improve while the best choice is set, so the toggle is locked until a
    // meld has been taken out.
    EXPECT_FALSE(CanUse("Most_Points_Toggle"));
    SceneObject* marriage = nullptr;
    // Looks for a meld by its state and value, because the entries in the list have no names of
    // their own to click on.
    for (auto* toggle : driver->FindShown("Meld_Content")->GetAllInChildren<Toggle>())
        if (toggle->IsOn() && toggle->Object().FindDeepChild("Value_Text")->Require<Text>().GetText() == "40")
            marriage = &toggle->Object();
    ASSERT_TRUE(marriage);
    marriage->Require<Toggle>().OnPointerClick({});
    driver->Run(0.1);
    EXPECT_EQ(Texts({"POPUP_SELECT_MELDING/Value_Text"}), "150");
    driver->Click("Most_Points_Toggle");
    EXPECT_EQ(Texts({"POPUP_SELECT_MELDING/Value_Text"}), "190");
    driver->Click("POPUP_SELECT_MELDING/Button_Ok");
    EXPECT_EQ(Sent(ServerCommandTypes::PINO_MELD), 1);
}

// Melds of another player are shown to the user, who is counted as having seen them after about
// ten seconds, when the client reports it by itself. The counter on the screen moves only with
// what the service says.
TEST_F(DialogsTest, MeldsAreSeenByAll) {
    Open(3);
    StartRound("AS TH KS QS AD");
    client->Get<Bidding>().SetWinner(Player(1), 200);
    client->model->SetPhase(GamePhase::MELDING);
    const auto see = [&](int local) {
        client->Receive(ServerCommandTypes::PINO_MELD_SEEN, {Byte(Player(local)->seat)});
        driver->Run(0.1);
    };
    client->Receive(ServerCommandTypes::PINO_MELD, {ByteArray()});
    see(1);
    EXPECT_EQ(Texts({"Seen_Text", "NO_MELDS", "POPUP_SHOW_MELDS/Button_Close"}), "Seen: 1/3 No melds -");
    // Nine seconds are not enough and two more are, so the limit is checked from both sides.
    driver->Run(9);
    EXPECT_EQ(Sent(ServerCommandTypes::PINO_MELD_SEEN), 0);
    driver->Run(2); // by itself
    EXPECT_EQ(Sent(ServerCommandTypes::PINO_MELD_SEEN), 1);
    see(0);
    EXPECT_EQ(Texts({"Seen_Text"}), "Seen: 2/3");
    // Own melds need no answer, and come after a dialog of their own.
    client->Get<Melding>().NextPlayer();
    while (client->Get<Melding>().ActivePlayer() != Player(0)) client->Get<Melding>().NextPlayer();
    client->model->SetActivePlayer(Player(0));
    driver->WaitFor("POPUP_SELECT_MELDING");
    EXPECT_EQ(driver->FindShown("POPUP_SHOW_MELDS"), nullptr);
    client->Receive(ServerCommandTypes::PINO_MELD, {ByteArray()});
    driver->Run(12);
    EXPECT_EQ(Texts({"POPUP_SHOW_MELDS/Button_Ok"}), "-");
    // Still the one from before: his own melds have been on the screen for 12 seconds without a
    // further report.
    EXPECT_EQ(Sent(ServerCommandTypes::PINO_MELD_SEEN), 1);
}

// Whoever has looked at something else, even during a pause, has the whole time for them, and no more.
TEST_F(DialogsTest, MeldsCountAsSeenAfterTheyWereCovered) {
    Open(3);
    StartRound("AS TH KS QS AD");
    client->Get<Bidding>().SetWinner(Player(2), 200);
    client->model->SetPhase(GamePhase::MELDING);
    client->Receive(ServerCommandTypes::PINO_MELD, {ByteArray()});
    for (int local : {1, 2}) client->Receive(ServerCommandTypes::PINO_MELD_SEEN, {Byte(Player(local)->seat)});
    driver->Run(0.1);
    EXPECT_EQ(Texts({"Seen_Text"}), "Seen: 2/3") << "told together, as to whoever comes back";
    // The service now counts the user among those who have seen the melds. No report of his is
    // needed any more, and the dialog lets clicks through to the table.
    client->Receive(ServerCommandTypes::PINO_MELD_SEEN, {Byte(Player(0)->seat)});
    driver->Run(12);
    EXPECT_EQ(Sent(ServerCommandTypes::PINO_MELD_SEEN), 0) << "the service has not waited for him";
    EXPECT_FALSE(dialog->hasBlocker) << "the next one may think for long";
    // Kept before the next melds come, as the press is to land at the old place just after the
    // content has changed.
    const Vec2 cross = *driver->FindPlace(*driver->FindShown("POPUP_SHOW_MELDS/Button_Close"));
    client->Receive(ServerCommandTypes::PINO_MELD, {ByteArray()}); // the next one's
    driver->Run(0.1);
    EXPECT_TRUE(dialog->hasBlocker);
    driver->ClickAt(cross);
    EXPECT_EQ(Sent(ServerCommandTypes::PINO_MELD_SEEN), 0) << "the press was meant for the last ones";
    // Hides the melds for longer than the whole time, shows them again and waits. Hidden time must
    // not count, and the time must begin anew afterwards.
    const auto sentAfterCover = [&](double seconds) {
        SceneObject& popup = driver->WaitFor("POPUP_SHOW_MELDS");
        popup.SetActive(false);
        driver->Run(12);
        popup.SetActive(true);
        driver->Run(seconds);
        return Sent(ServerCommandTypes::PINO_MELD_SEEN);
    };
    // Would be 1 if the 12 seconds under cover had counted. The next call, during the pause, lasts
    // 12 seconds in the open and must send nothing either.
    EXPECT_EQ(sentAfterCover(9), 0);
    client->Receive(ServerCommandTypes::PAUSE, {Short(1), Short(2)});
    EXPECT_EQ(sentAfterCover(12), 0);
    client->Receive(ServerCommandTypes::CONTINUE, {Short(1)});
    EXPECT_EQ(sentAfterCover(9), 0);
    driver->Run(2);
    EXPECT_EQ(Sent(ServerCommandTypes::PINO_MELD_SEEN), 1);
    client->Receive(ServerCommandTypes::PINO_MELD_SEEN, {Byte(Player(0)->seat)});
    // Stands for a client that has come back and has no dialog. The service repeats the melds, and
    // as the user is already among those who have seen them, there is no button to press.
    driver->WaitFor("POPUP_SHOW_MELDS").Destroy();
    client->Receive(ServerCommandTypes::PINO_MELD, {ByteArray()}); // again, as to whoever comes back
    driver->Run(0.1);
    EXPECT_EQ(Texts({"Seen_Text", "POPUP_SHOW_MELDS/Button_Ok"}), "Seen: 1/3 -");
}

// During the pause the last melds are reported as seen by all and the next ones arrive. These must
// neither block the table nor run out of time before the game goes on.
TEST_F(DialogsTest, MeldsOfAPauseWaitForItsEnd) {
    Open(3);
    StartRound("AS TH KS QS AD");
    client->Get<Bidding>().SetWinner(Player(2), 200);
    client->model->SetPhase(GamePhase::MELDING);
    client->Receive(ServerCommandTypes::PINO_MELD, {ByteArray()});
    driver->Run(0.1);
    client->Receive(ServerCommandTypes::PAUSE, {Short(1), Short(2)});
    for (int local : {0, 1, 2}) client->Receive(ServerCommandTypes::PINO_MELD_SEEN, {Byte(Player(local)->seat)}); // on their way
    client->Receive(ServerCommandTypes::PINO_MELD, {ByteArray()});
    driver->Run(12);
    EXPECT_FALSE(dialog->hasBlocker) << "the pause ends in the table's menu";
    EXPECT_EQ(Sent(ServerCommandTypes::PINO_MELD_SEEN), 0) << "he has not seen them yet";
    client->Receive(ServerCommandTypes::CONTINUE, {Short(1)});
    // Checked without running the clock: the command that ends the pause has to bring the blocker
    // back by itself.
    EXPECT_TRUE(dialog->hasBlocker);
}

// One hint is seen at a time. "It is your turn." needs about ten seconds of waiting, gives way to
// a more urgent hint, and goes when a dialog or an answer takes its place.
TEST_F(DialogsTest, HintsComeByPriorityAndEndWithTheTable) {
    Open(3, {CALLING});
    // A hint that has faded out may still exist with its text, so the alpha of its group decides.
    const auto isSeen = [&](const char* words) {
        for (Text* text : client->GetWorld().Find("Game_Hint_Container")->GetAllInChildren<Text>())
            if (text->GetText() == words)
                return text->Object().GetInParents<Group>()->Alpha() > 0.5f;
        return false;
    };
    client->model->SetPhase(GamePhase::CALLING);
    client->model->SetActivePlayer(Player(0));
    driver->Run(9);
    EXPECT_FALSE(isSeen("It is your turn."));
    driver->Run(2);
    EXPECT_TRUE(isSeen("It is your turn."));
    Tell(ShowEvent::GIVE_BACK);
    driver->Run(0.5);
    EXPECT_FALSE(isSeen("It is your turn."));
    EXPECT_TRUE(isSeen("Now give a card back."));
    client->Receive(ServerCommandTypes::PAUSE, {Short(1), Short(2)});
    driver->Run(0.5);
    EXPECT_FALSE(isSeen("Now give a card back.")) << "no card leaves the hand during a pause";
    client->Receive(ServerCommandTypes::CONTINUE, {Short(1)});
    // Long enough for the turn hint as well, yet the more urgent one is seen. The time that has
    // passed here is also why the turn hint comes at once after the change of phase.
    driver->Run(11);
    EXPECT_TRUE(isSeen("Now give a card back."));
    client->model->SetPhase(GamePhase::ANOUNCING);
    driver->Run(0.5);
    EXPECT_TRUE(isSeen("It is your turn.")) << "at once: the time is long over";
    client->Receive(ServerCommandTypes::PAUSE, {Short(1), Short(2)});
    driver->Run(12);
    EXPECT_FALSE(isSeen("It is your turn."));
    client->Receive(ServerCommandTypes::CONTINUE, {Short(1)});
    driver->Run(9);
    EXPECT_FALSE(isSeen("It is your turn.")) << "his time begins anew";
    driver->Run(2);
    EXPECT_TRUE(isSeen("It is your turn."));
    Tell(ShowEvent::ANNOUNCE);
    driver->Run(0.5);
    EXPECT_FALSE(isSeen("It is your turn.")) << "the dialog lies in its place";
    client->GetWorld().Find("POPUP_ANOUNCE")->Destroy();
    driver->Run(0.5);
    EXPECT_TRUE(isSeen("It is your turn."));
    Tell(PinoEvent::BIDDING_REQUEST_PASS);
    driver->Run(0.5);
    EXPECT_FALSE(isSeen("It is your turn.")) << "the server's answer is on its way";

    // Starts the turn again, as the pass before counts as his answer. The 12 seconds then go past
    // the limit, so only giving up can be what keeps the hint away.
    client->model->SetActivePlayer(Player(0));
    Tell(ShowEvent::GIVE_UP);
    driver->Run(12);
    driver->Click("POPUP_GIVE_UP/Button_Give_Up");
    driver->Run(0.5);
    EXPECT_FALSE(isSeen("It is your turn.")) << "he has given up";

    Tell(ShowEvent::ANNOUNCE);
    // Sent with a dialog still open, so that both containers have something to clear.
    Tell(ServerEvent::RECONNECT);
    EXPECT_EQ(client->GetWorld().Find("Game_Hint_Container")->ChildCount(), 0u);
    EXPECT_EQ(client->GetWorld().Find("GamePopupContainer")->ChildCount(), 0u);
}

} // namespace
} // namespace pino
