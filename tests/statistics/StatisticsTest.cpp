/*
 * Checks the statistics from the stored round up to the popup that shows it. The first tests
 * replay recorded rounds and compare the results; StatisticsTest then runs a client whose practice
 * service is given finished rounds directly, so nobody has to play them at a table. Since
 * PlayRound gives the same round for the same form and seed, the expected scores are worked out
 * anew rather than written down. Further tests cover late, lost and empty answers, the pages kept
 * for premium, signed replay links and the averages of PinoStatistic.
 */
#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "connection/user/KavrinUser.h"
#include "events/PlayerEvent.h"
#include "events/StatisticEvent.h"
#include "practice/House.h"
#include "practice/table/RoundRecord.h"
#include "runtime/draw/Picture.h"
#include "runtime/layout/RecyclingList.h"
#include "runtime/layout/ScrollBar.h"
#include "runtime/text/Text.h"
#include "statistics/PinoStatistic.h"
#include "statistics/Replay.h"
#include "support/ClientDriver.h"
#include "support/PlayRound.h"

namespace pino {
namespace {

using testing::ElementsAre;

TEST(RoundRecord, PlaysTheSameRoundAgain) {
    using enum PinoRule;
    // Three kinds of table with eight seeds each make 24 rounds, so that different rules and both
    // table sizes pass through the record.
    for (const rules::TableForm& form : {rules::TableForm{3, {}}, {4, {BIGGER_DECK, CALLING, DURCH}}, {4, {AMERICAN, TRADING, NO_DABB}}})
        for (unsigned seed = 1; seed <= 8; ++seed) {
            const practice::TableRound played = PlayRound(form, seed);
            // The second round is built from the written record alone. Anything that the record
            // left out would show here as a round that does not end, or that ends with another
            // score or other cards.
            const practice::TableRound again = practice::PlayAgain(practice::ReadRoundRecord(practice::WriteRecord(played.Record())));
            EXPECT_EQ(again.Open().step, practice::RoundStep::OVER);
            for (int team = 0; team < form.Teams(); ++team) {
                EXPECT_EQ(again.Score(team), played.Score(team)) << seed;
                EXPECT_EQ(again.WonCards(team), played.WonCards(team)) << seed;
            }
        }
}

TEST(RoundRecord, MayTellThatPartnersTradedForAGivenUpGame) {
    using enum PinoRule;
    const rules::TableForm form{4, {BIGGER_DECK, NO_DABB, TRADING}};
    // A fixed seed deals the same cards on each run.
    std::mt19937_64 random(1);
    practice::TableRound round(form, 0, rules::ShuffleAndDeal(form, random));
    // Seat 0 opens and the others pass in turn, so it wins the bidding and may announce the game.
    round.Bid(0, rules::OPENING_BID);
    while (round.Open().step == practice::RoundStep::BID) round.Pass(round.Open().turn);
    ASSERT_TRUE(round.Announce(0, PinoGameType::ABGEHEN_HEARTS));
    practice::RoundRecord record = round.Record();
    // Adds by hand two trades without cards, from the partners at seats 2 and 0. The replay has to
    // accept them although the game was given up, and go on to the melds.
    for (const int seat : {2, 0}) record.moves.push_back({practice::RoundStep::TRADE, seat, {}});
    EXPECT_EQ(practice::PlayAgain(record).Open().step, practice::RoundStep::MELD);
}

// Joins the test fixture with the client, so that each test starts with a fresh client in the
// lobby. Both bases have a Run, and the using declaration says that the client's is meant.
struct StatisticsTest : testing::Test, ClientDriver {
    using ClientDriver::Run;
    StatisticsTest() : ClientDriver({.language = "en"}) {
        Click("POPUP_ASK_FOR_PROFILE/Button_Cancel", 15);
        WaitFor("Text_Chips", 30);
    }
    practice::House& House() { return Service().House(); }
    std::string Uid() { return Shared<KavrinUser>().Uid(); }
    // Rounds of three players, the user first. The newest has the highest seed.
    void Play(int rounds) {
        // Seeds count from 1, so Play(3) stores the seeds 1, 2 and 3 in this order and the last is
        // the newest.
        for (int i = 0; i < rounds; ++i) {
            const practice::TableRound round = PlayRound({3, {}}, unsigned(i + 1));
            const auto& people = House().people;
            // Hands the round to the service as a table does at its end. The accounts stand in the
            // order of the seats, so the user's score is Score(0). The pointer is good only until
            // this pass of the loop ends.
            House().desk.RoundPlayed({1234, 5, {}, &round, {people.AccountOf(Uid()), people.Computers()[0]->account, people.Computers()[1]->account}, House().clock.Now()});
        }
    }
    void Open() { Dispatch(StatisticEvent::STATISTICS, Shared<KavrinUser>().Info()); }
    std::string TextOf(const std::string& name) { return WaitFor(name).GetInChildren<Text>()->GetText(); }
};

TEST_F(StatisticsTest, ShowWhatWasPlayed) {
    Open();
    WaitFor("POPUP_MESSAGE");
    Click("POPUP_MESSAGE/Button_OK");
    Run(1);
    // Without any rounds the player gets a message, and no empty popup may be left behind it.
    EXPECT_FALSE(FindShown("POPUP_STATISTICS_DESKTOP")) << "there is nothing to show";

    Play(3);
    Open();
    WaitFor("STATISTIC_GENERAL/Text_ID");
    Run(1);
    auto& list = *WaitFor("STATISTIC_GENERAL").GetInChildren<RecyclingList>();
    const auto scores = [&] {
        std::vector<std::string> texts;
        for (int i = 0; i < 3; ++i) texts.push_back(list.Cell(i)->FindDeepChild("Text_Chips")->Require<Text>().GetText());
        return texts;
    };
    // Plays the same round again to learn its score. Seeds 3, 2, 1 are expected in this order
    // because the newest stands on top.
    const auto score = [](unsigned seed) { return std::to_string(PlayRound({3, {}}, seed).Score(0)); };
    EXPECT_THAT(scores(), ElementsAre(score(3), score(2), score(1)));
    EXPECT_EQ(TextOf("Text_ID"), "1,234");

    auto& bar = WaitFor("Graph_Scrollbar").Require<ScrollBar>();
    // The bar runs from 1 at the newest round to 0 at the oldest. With three rounds the row is (1
    // - value) * 2, so 0.5 selects row 1. The inner loop looks at all three rows, since the former
    // one must lose its mark.
    for (const auto& [value, row] : {std::pair(1.f, 0), {0.5f, 1}, {0.f, 2}}) {
        bar.SetValue(value);
        for (int i = 0; i < 3; ++i)
            EXPECT_EQ(list.Cell(i)->FindDeepChild("Image_Selected")->IsActive(), i == row) << "at " << value;
    }
    for (const char* tab : {"Button_Games", "Button_Colors", "Button_Cards"}) Click(tab);

    // Everybody's rounds, and back to the own ones.
    Click("Button_General");
    Run(1);
    Click("Button_Table");
    EXPECT_EQ(TextOf("POPUP_TABLE_STATISTIC_DESKTOP/Text_Popup_Headline"), "TABLE 1,234");
    WaitFor("POPUP_TABLE_STATISTIC_DESKTOP/Text_Round_Id");
    Click("POPUP_TABLE_STATISTIC_DESKTOP/Button_Back");
    // Asked with no time in between: the statistics have to be back at once, before the table's
    // popup has gone, or the lobby would be seen behind them.
    EXPECT_TRUE(FindShown("POPUP_STATISTICS_DESKTOP")) << "the lobby would flash up before the answer";
    WaitUntilGone("POPUP_TABLE_STATISTIC_DESKTOP");
    WaitFor("POPUP_STATISTICS_DESKTOP");
}

TEST_F(StatisticsTest, ComputerPlayersHavePlayedBefore) {
    Play(1);
    const auto player = std::make_shared<PlayerInfo>();
    // This computer player took part in the one round that was stored, so he has a real row
    // besides those made up for him.
    player->uid = House().people.Computers()[0]->uid;
    for (int i = 0; i < 2; ++i) {
        Dispatch(StatisticEvent::STATISTICS, player);
        WaitFor("STATISTIC_GENERAL/Text_ID");
        // One played round and 30 made up ones give 31. The second pass must find 31 again, as a
        // history added twice would give 61. The made up rounds have to be older, so that the
        // played one still comes first.
        auto count = House().database.Query("SELECT COUNT(*) FROM statistics_players WHERE uid = ?", player->uid);
        EXPECT_TRUE(count.Next() && count.Number(0) == 31) << "once";
        EXPECT_EQ(TextOf("Text_ID"), "1,234") << "the newest";
        Click("POPUP_STATISTICS_DESKTOP/Button_Close");
        WaitUntilGone("POPUP_STATISTICS_DESKTOP");
    }
}

TEST_F(StatisticsTest, AFailedRequestLeavesNoEmptyPopup) {
    // The first pass lets the service answer with an error. The second sets the error back to 0
    // and has the answer arrive empty. Both must end in the same message, with neither the
    // statistics nor the loading popup left over.
    for (const int error : {10001, 0}) {
        Service().switches.nextBackendError = error;
        if (!error) Service().switches.nextFault = {"stats/get_user_page", PracticeSwitches::Fault::ANSWER_EMPTY};
        Open();
        Click("POPUP_MESSAGE_BACKEND_ERROR/Button_OK");
        Run(1);
        EXPECT_FALSE(FindShown("POPUP_STATISTICS_DESKTOP"));
        EXPECT_FALSE(FindShown("POPUP_LOADING"));
    }
}

TEST_F(StatisticsTest, WhoNoLongerWaitsIsShownNothing) {
    Play(1);
    // The first question is lost and the player stops waiting for it. The second is answered after
    // 25 seconds, and its popup must open then, undisturbed by the failure of the first.
    Service().switches.nextFault = {"stats/get_user_page", PracticeSwitches::Fault::REQUEST_LOST};
    Open();
    Click("POPUP_LOADING/Button_Popup_Close", 13);
    Service().switches.nextFault = {"stats/get_user_page", PracticeSwitches::Fault::ANSWER_LATE, 25};
    Open();
    Click("POPUP_STATISTICS_DESKTOP/Button_Close", 27); // though nobody has answered the first question by then

    // The answer is due after 14 seconds, but the player closes the loading popup within 13. The
    // five seconds that follow carry the test past its arrival, and still nothing may open.
    Service().switches.nextFault = {"stats/get_user_page", PracticeSwitches::Fault::ANSWER_LATE, 14};
    Open();
    Click("POPUP_LOADING/Button_Popup_Close", 13);
    Run(5);
    EXPECT_FALSE(FindShown("POPUP_STATISTICS_DESKTOP"));

    // The request for a friend stays open for 25 seconds while the player goes on to his
    // statistics. Their answer must take the loading popup away even though the other request is
    // still running.
    Service().switches.nextFault = {"buddy/add", PracticeSwitches::Fault::ANSWER_LATE, 25};
    Dispatch(PlayerEvent::ADD_FRIEND, House().people.Computers()[0]->uid);
    Click("POPUP_LOADING/Button_Popup_Close", 15);
    Open();
    WaitFor("POPUP_STATISTICS_DESKTOP");
    Run(3);
    EXPECT_FALSE(FindShown("POPUP_LOADING")) << "what goes on covers nothing that he does since";
}

TEST_F(StatisticsTest, ALatePageStaysOutOfAnotherPlayersStatistics) {
    // Enough rounds for a second page, which Button_Right asks for below.
    Play(101);
    const auto other = std::make_shared<PlayerInfo>();
    other->uid = House().people.Computers()[0]->uid;
    Open();
    WaitFor("STATISTIC_GENERAL/Text_ID");
    Service().switches.nextFault = {"stats/get_user_page", PracticeSwitches::Fault::ANSWER_LATE, 20};
    Click("POPUP_STATISTICS_DESKTOP/Button_Right");
    Click("POPUP_LOADING/Button_Popup_Close", 15);
    Dispatch(StatisticEvent::STATISTICS, std::shared_ptr<PlayerInfo>(other));
    // Lets the page that was due after 20 seconds arrive while the other player's statistics are
    // open. They have to stay on page 1.
    Run(25);
    EXPECT_EQ(TextOf("POPUP_STATISTICS_DESKTOP/Text_Page"), "1");
}

// Others, and older rounds, are for those who have premium.
TEST_F(StatisticsTest, TheServiceKeepsPremiumPagesToItself) {
    Play(1);
    // Puts the question straight to the action of the service, past the client, which might not
    // even ask it. Gives back the error that was thrown as a number, or 0 if the action answered.
    const auto error = [&](const std::string& action, nlohmann::json request) {
        practice::GatewayRequest question{request, House().people.AccountOf(Uid())};
        nlohmann::json answer;
        try {
            House().desk.FindAction(action)->answer(question, answer);
        } catch (const BackendErrorType thrown) {
            return int(thrown);
        }
        return 0;
    };
    const int needsPremium = int(BackendErrorType::ERROR_PREMIUM_REQUIRED);
    for (const bool hasPremium : {true, false}) {
        // The ends of the range of time stand for premium that never runs out and premium that is
        // long over, so the result does not depend on the clock.
        House().people.AccountOf(Uid())->premiumUntil = Clock::WallTime(hasPremium ? Clock::WallTime::max() : Clock::WallTime::min());
        const int expected = hasPremium ? 0 : needsPremium;
        // The newest page of one's own rounds is free for everybody; the older page, another
        // player and the whole table are not.
        EXPECT_EQ(error("stats/get_user_page", {{"uid", Uid()}, {"page", 0}}), 0);
        EXPECT_EQ(error("stats/get_user_page", {{"uid", Uid()}, {"page", 1}}), expected);
        EXPECT_EQ(error("stats/get_user_page", {{"uid", House().people.Computers()[0]->uid}, {"page", 0}}), expected);
        EXPECT_EQ(error("stats/get_table", {{"tableId", 1234}}), expected);
        EXPECT_EQ(error("stats/get_user_page", {{"uid", ""}, {"page", 0}}), hasPremium ? int(BackendErrorType::ERROR_USER_NOT_FOUND) : needsPremium)
            << "the rounds of all whose accounts are deleted";
    }
}

TEST(Replay, LinksAreSigned) {
    const std::string query = DecodeBase64(ReplayLink{4711, 8, "de", 3}.Query("ABCDEFGHIJKLMNOPQRST"));
    // Comparing the whole string also fixes the names and the order of the parameters. The salt
    // itself does not appear in the link.
    EXPECT_EQ(query, "round_id=4711&gameId=8&lang=de&deck=3&secret=083636a5c3d24357da4ba9fe78002c4b");
}

TEST_F(StatisticsTest, TheServiceDrawsRounds) {
    Play(1);
    // Calls the service's web side directly and signs the link with the given salt, so that a test
    // can also sign it wrongly.
    const auto ask = [&](const std::string& page, int round, const std::string& salt, int deck = 0) {
        return Service().OnHttp({"http://practice/" + page + "?replay=" + ReplayLink{round, 8, "en", deck}.Query(salt)}).value();
    };
    const std::string& salt = House().options.replaySalt;
    const auto picture = DecodePicture(ask("replay.php", 1, salt).body);
    ASSERT_TRUE(picture);
    EXPECT_GT(picture->height, picture->width);
    EXPECT_EQ(ask("index.php", 1, salt).status, 200);
    EXPECT_EQ(ask("replay.php", 1, salt, 99).status, 200) << "a deck of later clients";
    // Only one round was played, so a well signed link to round 2 finds nothing. A link signed
    // with another salt is refused although its round exists.
    EXPECT_EQ(ask("replay.php", 2, salt).status, 404);
    EXPECT_EQ(ask("replay.php", 1, "another salt").status, 403);
}

TEST(StatisticItem, MayHaveNoSpecialRules) {
    // Rules may be missing in several ways, and each has to give an empty list instead of an
    // exception.
    for (const Json& none : {Json(), Json("null"), Json("")}) EXPECT_TRUE(StatisticItem::FromJson(Json{{"rules", none}}).rules.empty());
}

TEST(PinoStatistic, CountsGamesAndCards) {
    const PinoStatistic none = PinoStatistic::Analyze({});
    // Averages over no rounds must be 0. A division of zero by zero would give NaN, which makes
    // the whole sum NaN and unequal to 0, so one comparison covers all four.
    EXPECT_EQ(none.score + none.soloGamesWon + none.cardExpectation + none.suits, 0);

    StatisticItem won, lost;
    won.isSoloPlayer = true, won.score = 40, won.gameType = 5, won.rules = {0, 3};
    won.cards = {{CardSuit::CLUBS, CardValue::JACK}, {CardSuit::HEARTS, CardValue::NINE}};
    lost.score = -20, lost.gameType = 42; // of a newer service
    const PinoStatistic two = PinoStatistic::Analyze({won, lost});
    // The score is the mean over both rounds, (40 - 20) / 2 = 10. One round of two was played
    // alone, hence 0.5, but soloGamesWon relates to the solo games only: one won of one gives 1.
    EXPECT_FLOAT_EQ(two.score, 10);
    EXPECT_FLOAT_EQ(two.soloGames, 0.5f);
    EXPECT_FLOAT_EQ(two.soloGamesWon, 1);
    EXPECT_FLOAT_EQ(two.passed, 0.5f);
    // An unknown game type must neither fail nor be counted under one of these kinds.
    EXPECT_FLOAT_EQ(two.suits + two.durch + two.bettel + two.left, 0);
    // Cards are counted per round: one jack and one nine in two rounds give 0.5 each, though the
    // second round lists no cards.
    EXPECT_FLOAT_EQ(two.jacks, 0.5f);
    EXPECT_FLOAT_EQ(two.wimps, 0.5f);
    EXPECT_NEAR(two.cardExpectation, 0.1833f, 1e-5);
    EXPECT_NEAR(two.wimpExpectation, 0.0833f, 1e-5);
}

} // namespace
} // namespace pino
