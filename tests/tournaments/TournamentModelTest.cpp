/*
 * Checks how tournament data from the service is read and what is worked out from it: titles,
 * jackpots, rules, places, and the state at a given moment. Moments are passed in as fixed values,
 * not taken from a running clock, so the state cases come out the same on each run. The last test
 * builds a real league row and reads its label.
 */
#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

#include "app/ViewTypes.h"
#include "base/Dates.h"
#include "core/assets/Library.h"
#include "runtime/templates/Templates.h"
#include "runtime/text/Text.h"
#include "support/TimeZone.h"
#include "tournaments/commands/EnrolmentCommands.h"
#include "tournaments/leagues/LeagueView.h"
#include "tournaments/lists/TournamentPages.h"
#include "tournaments/model/TournamentModel.h"

namespace pino {
namespace {

TEST(TournamentTitles, ComeFromTheServicesText) {
    // What follows the semicolon becomes the parameters. ";5" has no name before it and gets the
    // standard title; "Grand Prix;2" has no term of its own, so the whole text stays as the term
    // while "2" is still split off.
    const struct {
        const char *text, *term;
        std::vector<std::string> parameters;
    } cases[] = {{"x1x4;3", "lang/tournaments/titles/X1X4", {"3"}},
                 {"big-opening", "lang/tournaments/titles/OPENING", {}},
                 {"", "lang/tournaments/titles/STANDARD", {}},
                 {";5", "lang/tournaments/titles/STANDARD", {"5"}},
                 {"STAR_2_3", "lang/tournaments/titles/STAR_23", {}},
                 {"Grand Prix;2", "Grand Prix;2", {"2"}}};
    for (const auto& [text, term, parameters] : cases) {
        const TournamentTitle title = TournamentTitle::Read(text);
        EXPECT_EQ(title.term, term) << text;
        EXPECT_EQ(title.parameters, parameters) << text;
    }
}

TEST(TournamentModelTest, CountsLikeTheHouse) {
    // The 999 case shows that rounding comes before multiplying: 899.1 is cut to 899, times 64 is
    // 57536, plus 5000 is 62536. Rounding only the total would give 62542.
    EXPECT_EQ(TournamentJackpot(1000, 0.1f, 5000, 64), 62600);
    EXPECT_EQ(TournamentJackpot(999, 0.1f, 5000, 64), 62536);
    EXPECT_EQ(ToRuleSet("3;12;12"), (std::vector{3, 12}));
    EXPECT_EQ(ToRuleSet(""), std::vector<int>());
}

TEST(TournamentModelTest, KnowsWhatTheNextTournamentIsDoing) {
    using enum TournamentPreviewStatus;
    const Clock::WallTime start{std::chrono::hours(1000)};
    // 1200 seconds over two matches make 600 each, so second 630 is 30 seconds into the second
    // match. Results and closing come only after the full 1200.
    const TournamentData tournament{.duration = 1200, .numMatches = 2, .startsAt = start, .iAmRegistered = true};
    const struct {
        int seconds;
        TournamentPreviewStatus status;
    } cases[] = {{-1000, DEFAULT}, {-800, SOON},  {0, START},      {60, MATCH_RUNNING}, {630, NEXT_MATCH_NOW},
                 {660, MATCH_RUNNING}, {1440, RESULTS}, {1560, CLOSED}};
    for (const auto& [seconds, status] : cases)
        EXPECT_EQ(tournament.Status(start + std::chrono::seconds(seconds)), status) << seconds;
}

TEST(TournamentModelTest, OffersWhatCanBeDoneNow) {
    using enum TournamentItemView::ButtonState;
    const Clock::WallTime now{std::chrono::hours(1000)};
    // Minutes run from now to the start, so negative ones mean it has begun. An enrolled player
    // can cancel at 120 minutes, but at 50 the button already lets him enter.
    const struct {
        int minutes;
        bool isMine, isOver;
        TournamentItemView::ButtonState state;
    } cases[] = {{120, true, false, CANCEL}, {50, true, false, ENTER},     {-5, true, false, ENTER},
                 {5, false, false, ENROLL},  {-5, false, false, RUNNING}, {-100, true, true, RESULTS}};
    for (const auto& [minutes, isMine, isOver, state] : cases) {
        TournamentDetailData tournament;
        tournament.startsAt = now + std::chrono::minutes(minutes);
        tournament.iAmRegistered = isMine, tournament.isOver = isOver;
        EXPECT_EQ(TournamentItemView::StateOf(tournament, now), state) << minutes;
    }
}

TEST(TournamentModelTest, EqualResultsShareAPlace) {
    const auto ranks = [](std::vector<std::pair<int, int>> results) {
        Json rows = Json::array();
        for (const auto& [matches, score] : results)
            rows.push_back({{"uid", "1"}, {"displayName", "QQ=="}, {"matches_qualified", matches}, {"score", score}});
        std::vector<int> found;
        for (const auto& result : ReadResults(rows)) found.push_back(result.rank);
        return found;
    };
    // Places follow the sorted results, not the order of the rows: 120, 120, 100, 100, 90 give 1,
    // 1, 3, 3, 5. A shared place uses up the next one.
    EXPECT_THAT(ranks({{2, 90}, {2, 100}, {2, 120}, {2, 100}, {2, 120}}), testing::ElementsAre(1, 1, 3, 3, 5));
    EXPECT_THAT(ranks({{2, 90}, {3, 50}}), testing::ElementsAre(1, 2));
}

// Dates stand as the service writes them. Of a period that is the day after it.
TEST(LeagueItemTest, PeriodsAreCalledTheSameEverywhere) {
    // Dates without an offset are read as local time. New York is four hours behind UTC in April,
    // so 15:00 becomes 19:00Z below.
    const TimeZone there("America/New_York");
    Clock clock;
    World world(clock);
    RegisterViewTypes(world.System<Templates>().Types());
    auto& row = Library::Make<LeagueItemView>(TemplateId::LEAGUE_ITEM_DESKTOP, world);
    // The day before 1 April lies in month 3 and quarter 1. The zero-width space allows a line
    // break after the slash and belongs to the expected text.
    for (const auto& [mode, period] : {std::pair(LeagueMode::HOF_CHIPS, "3/\u200B2024"), {LeagueMode::HOF_LEAGUE, "1/\u200B2024"}}) {
        row.Init({.date = *ReadDate("2024-04-01"), .mode = mode}, false);
        EXPECT_EQ(row.Object().FindDeepChild("Text_Count")->GetInChildren<Text>()->GetText(), period);
    }
    EXPECT_EQ(TournamentDetailData::Read(Json{{"start", "2024-04-01 15:00:00"}})->startsAt, ReadDate("2024-04-01T19:00:00Z"));
    for (const char* text : {"2024-04-01T21:30:00.000+02:30", "2024-04-01T21:30:00+0230", "2024-04-01T17:00:00-02"})
        EXPECT_EQ(ReadDate(text), ReadDate("2024-04-01T19:00:00Z")) << text;
    EXPECT_EQ(MonthLater(*ReadDate("2024-04-30 22:00:00")), ReadDate("2024-05-30 22:00:00"));
}

} // namespace
} // namespace pino
