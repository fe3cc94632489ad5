/*
 * Checks the helpers that turn values into text and back: durations and dates, numbers and lists,
 * message codes, HTML, colours and player names. Returned strings are compared with the exact ones
 * expected, so a changed format fails here. Where markup comes out, some tests also parse it with
 * RichText::FromMarkup and look at the links, colours or bold flags that result. Only the last two
 * tests build a World, because they need its Theme or AppConfig.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "core/config/AppConfig.h"
#include "core/text/HtmlText.h"
#include "core/text/MessageCode.h"
#include "core/text/Numbers.h"
#include "core/text/PlayerNames.h"
#include "core/text/TextColors.h"
#include "core/text/Times.h"
#include "people/PlayerInfo.h"
#include "runtime/templates/Theme.h"
#include "runtime/text/Localisation.h"

namespace pino {

TEST(Times, TimeLeft) {
    struct Case {
        double seconds;
        const char* unit;
        int value;
    };
    // A unit lasts up to and including one whole next unit: 60 is still seconds, 3600 still
    // minutes, 86400 still hours. Halves go to the even number: 90 seconds are 1.5 minutes and
    // give 2, but 150 seconds are 2.5 and give 2 as well.
    for (const Case& c : {Case{60, "seconds", 60}, Case{58.98, "seconds", 59}, Case{90, "minutes", 2}, Case{150, "minutes", 2},
                          Case{3600, "minutes", 60}, Case{3601, "hours", 1}, Case{86400, "hours", 24},
                          Case{86460, "days", 1}, Case{36 * 3600, "days", 2}}) {
        EXPECT_EQ(ToTimeLeft(c.seconds), (Term{std::string("lang/time/") + c.unit, c.value})) << c.seconds;
    }
}

TEST(Times, SpansAndQuarters) {
    // 1 day, 2 hours, 3 minutes and 4 seconds. HOURS folds the day into 26 hours, SHORTEST leaves
    // out the seconds, and ALL drops the minus sign.
    const double span = 86400 + 2 * 3600 + 3 * 60 + 4;
    EXPECT_EQ(WriteSpan(3723, SpanFormat::MINUTES), "02:03");
    EXPECT_EQ(WriteSpan(3725, SpanFormat::TOTAL_MINUTES), "62:05");
    EXPECT_EQ(WriteSpan(span, SpanFormat::HOURS), "26:03:04");
    EXPECT_EQ(WriteSpan(span, SpanFormat::SHORTEST), "1:02:03");
    EXPECT_EQ(WriteSpan(-span, SpanFormat::ALL), "01:02:03:04");
    // 298.98 is rounded to 299 seconds, which is 4:59. Cutting the fraction off would show 4:58
    // and skip a second of the countdown.
    EXPECT_EQ(WriteSpan(298.98, SpanFormat::HOURS), "0:04:59") << "a second after 0:05:00, in a late frame";

    using namespace std::chrono;
    EXPECT_EQ(WriteMonth(2024y / January / 31, 1), "12/2023");
    EXPECT_EQ(WriteQuarter(2024y / March / 31), "1/2024");
    EXPECT_EQ(WriteQuarter(2024y / March / 31, 1), "4/2023");
    EXPECT_EQ(WriteQuarter(2024y / June / 1, 1), "1/2024");
    EXPECT_EQ(EndOfQuarter(2024y / December / 15), 2024y / December / 31);
    EXPECT_EQ(EndOfQuarter(2024y / April / 1), 2024y / June / 30);
}

TEST(Numbers, AsScreensShowThem) {
    const Culture german("de"), english("en");
    EXPECT_EQ(WriteSigned(german, 1234), "+1.234");
    EXPECT_EQ(WriteSigned(german, -5), "-5");
    EXPECT_EQ(WriteSigned(german, 0), "+0");
    EXPECT_EQ(WritePrice(german, 499), "4,99");
    EXPECT_EQ(WritePrice(english, 499), "4.99");
    // The three results are joined: nothing for 0, then 99, then 99+ for 100.
    EXPECT_EQ(WriteCount(0) + WriteCount(99) + WriteCount(100), "9999+");
    // The lower bounds belong to the higher rank: 1.0 already gives two stars, 10.0 three and 33.0
    // five. Negative experience still gives one.
    for (const auto& [experience, stars] :
         {std::pair{-3.0, 1}, {0.99, 1}, {1.0, 2}, {9.9, 2}, {10.0, 3}, {32.9, 4}, {33.0, 5}})
        EXPECT_EQ(StarsOf(experience), stars) << experience;
    EXPECT_EQ(LeastExperienceOf(5), 33);
    // There is no sixth star, and asking for it yields 0 instead of throwing.
    EXPECT_EQ(LeastExperienceOf(6), 0);

    EXPECT_EQ(ReadList("3, 7,-12"), (std::vector{3, 7, -12}));
    EXPECT_TRUE(ReadList("").empty());
    // An empty text is an empty list, but an empty entry at either end, a letter or a number too
    // big for an int throws.
    for (const char* wrong : {"3,", ",3", "3,x", "99999999999"})
        EXPECT_THROW(ReadList(wrong), std::invalid_argument) << wrong;
    // 25 is as far from 20 as from 30, and the tie goes to the larger.
    EXPECT_EQ(NearestOf(std::array{10, 20, 30}, 25), 30);
    EXPECT_EQ(NearestOf(std::array{10, 20, 30}, 5), 10);
}

TEST(MessageCodes, OnlyKnownNames) {
    EXPECT_EQ(FindMessageCode("VOUCHER_NOT_FOUND"), MessageCode::VOUCHER_NOT_FOUND);
    EXPECT_EQ(FindMessageCode("voucher_not_found"), MessageCode::NONE);
    EXPECT_EQ(FindMessageCode("NONE"), MessageCode::NONE);
    EXPECT_EQ(MessageTerm(MessageCode::SERVER_RECOVERY), "lang/message/codes/SERVER_RECOVERY");
    EXPECT_EQ(MessageTerm(MessageCode::BETA_MESSAGE), "");
}

TEST(HtmlText, Pages) {
    EXPECT_EQ(HtmlToMarkup("<h2>A</h2>").Code(), "<page>\n<size=20>A</size>\n\n");
    EXPECT_EQ(HtmlToMarkup("<head><title>x</title></head>\r\na &amp; b<ul><li>1</li></ul><p>").Code(),
              "a & b<indent=3em>\n•<indent=6em>1</indent></indent>\n\n<p>");
    EXPECT_EQ(HtmlToMarkup("<!DOCTYPE html><!-- <b> -->\n<h1>A\r\nb</h1>\nc \nd\n<strong>e</strong>\nf").Code(),
              "<size=30>A b</size>\n\nc d <b>e</b> f");
    // A run of spaces, tabs and line breaks becomes one space, even when it holds an empty line.
    EXPECT_EQ(HtmlToMarkup("a.\n\n    b\r\n\t<strong>c</strong>").Code(), "a. b <b>c</b>");
    EXPECT_EQ(HtmlToMarkup("a\n<b>b</b>\nc").Code(), "a <b>b</b> c");
    for (const char* html : {R"(<a target="_blank" href="https://example.org/x">here</a>)", "<a href='https://example.org/x'>here</a>"}) {
        const RichText link = RichText::FromMarkup(HtmlToMarkup(html));
        EXPECT_EQ(link.links, std::vector<std::string>{"https://example.org/x"}) << html;
    }
    // Long scripts, and thousands of beginnings without an end, take no time.
    EXPECT_EQ(HtmlToMarkup("<script>" + std::string(500'000, '<') + "</script>end").Code(), "end");
    std::string open;
    // This makes 550,000 characters. Looking for the missing end anew from each of the 50,000
    // beginnings would take billions of steps.
    for (int i = 0; i < 50'000; ++i) open += "<script><a ";
    EXPECT_EQ(HtmlToMarkup(open).Code(), open);
}

TEST(TextColorsTest, TheAccentIsTheThemes) {
    Clock clock;
    World world(clock);
    const RichText text = RichText::FromMarkup(Markup(fmt::format("<color={}>x</color>", text_colors::ACCENT)));
    EXPECT_EQ(text.styles[text.styleOf[0]].color, world.System<Theme>().GetColor("accent"));
}

TEST(PlayerNamesTest, OtherPeoplesNamesBringNoTags) {
    Clock clock;
    World world(clock);
    auto& config = world.System<AppConfig>();
    // Taking out the inner br tag would join the pieces around it into a closing noparse tag, and
    // the tags after it would then work as markup.
    PlayerInfo player{.name = "x</nopar<br>se></noparse><b>y<link=\"z\">"};
    player.clan = std::make_shared<ClanInfo>(ClanInfo{.tag = "<b>"});
    const auto shown = RichText::FromMarkup(DisplayName(player, config));
    EXPECT_EQ(DisplayName(player, config).Plain(), "[<b>] " + player.name);
    EXPECT_TRUE(shown.links.empty());
    for (const CharacterStyle& style : shown.styles) EXPECT_FALSE(style.isBold);
    config.hasClans = false;
    EXPECT_EQ(DisplayName(player, config).Plain(), player.name);
}

} // namespace pino
