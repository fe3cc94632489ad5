/*
 * Fills a page with figures and a pie from the analysis of its rounds. SetData does the work that
 * all these pages share: it analyses the items, writes each figure into its numbered label and
 * turns the shares into coloured slices. The pages differ in what Figures and Shares return; those
 * without figures of their own fall back on the odds of chance.
 */
#include "statistics/PieStatisticViews.h"

#include "runtime/World.h"
#include "runtime/templates/Theme.h"
#include "runtime/text/Localisation.h"
#include "runtime/text/Text.h"
#include "ui/Labels.h"
#include "ui/graphs/PieGraph.h"

namespace pino {

namespace {

// Taken in the order of the shares, so a page may have at most six. The card values use them all.
constexpr const char* sliceColors[]{"accent", "positive", "negative", "quiet", "graph-blue", "graph-violet"};

// The lower bound still counts as expected, the upper one already as positive: between 20 and 33,
// 19.9 is negative, 20 expected and 33 positive.
const char* ColorOf(float value, float low, float high) {
    return value < low ? "negative" : value >= high ? "positive" : "expected";
}

} // namespace

void PieStatisticView::SetData(const StatisticDataPtr& data) {
    const PinoStatistic statistic = PinoStatistic::Analyze(data->items);
    const auto& theme = GetWorld().System<Theme>();
    const auto& localisation = GetWorld().System<Localisation>();
    int number = 0;
    for (const auto& [value, postFix, low, high] : Figures(statistic)) {
        // Numbered from 1, and each figure needs its label: three figures fill Value_1 to Value_3.
        SceneObject& label = RequireChild(Object(), fmt::format("Value_{}", ++number));
        SetLabelText(label, localisation.GetCulture().Number(value, 2) + postFix);
        // A figure without a band has 0 for both bounds and keeps the colour that its label has.
        if (high > low) label.Require<Text>().SetColor(theme.GetColor(ColorOf(value, low, high)));
    }
    std::vector<PieGraph::Slice> slices;
    // The slices made so far give the index of the next colour, read before the new one is added.
    for (const auto& [value, term] : Shares(statistic)) slices.push_back({value, theme.GetColor(sliceColors[slices.size()]), localisation.Translate(term)});
    Object().GetInChildren<PieGraph>()->SetSlices(std::move(slices));
}

// What chance gives: a suit, a value, the low cards.
std::vector<PieStatisticView::Figure> PieStatisticView::Figures(const PinoStatistic& statistic) const {
    // One suit of four is 25 percent. The other two depend on the decks played: one round with
    // each kind gives about 18.3 for a value and 8.3 for the low cards.
    return {{25}, {statistic.cardExpectation * 100}, {statistic.wimpExpectation * 100}};
}

std::vector<PieStatisticView::Figure> PinoGamesStatisticView::Figures(const PinoStatistic& statistic) const {
    return {{statistic.score, "", 0, 20}, {statistic.soloGames * 100, "%", 20, 33}, {statistic.soloGamesWon * 100, "%", 50, 75}};
}

std::vector<PieStatisticView::Share> PinoGamesStatisticView::Shares(const PinoStatistic& all) const {
    // The last share is what the four others leave of 1, so abandoned rounds and unlisted game
    // types fall into it. Without rounds the four are 0 and it takes the whole pie.
    return {{all.durch, "game/popups/anounce/game_types/durch_header"},
            {all.suits, "lang/stats_user/colorGame"},
            {all.bettel, "game/popups/anounce/game_types/bettel_header"},
            {all.passed, "lang/stats_user/passed"},
            {1 - (all.durch + all.suits + all.bettel + all.passed), "lang/stats_user/others"}};
}

std::vector<PieStatisticView::Share> PinoColorsStatisticView::Shares(const PinoStatistic& all) const {
    return {{all.clubs, "lang/card/suits/clubs"},
            {all.spades, "lang/card/suits/spades"},
            {all.hearts, "lang/card/suits/hearts"},
            {all.diamonds, "lang/card/suits/diamonds"}};
}

// These are cards per round and not parts of 1: five aces in two rounds come in as 2.5.
std::vector<PieStatisticView::Share> PinoCardStatisticView::Shares(const PinoStatistic& all) const {
    return {{all.aces, "lang/card/values/aces"},     {all.tens, "lang/card/values/tens"},   {all.kings, "lang/card/values/kings"},
            {all.queens, "lang/card/values/queens"}, {all.jacks, "lang/card/values/jacks"}, {all.wimps, "lang/card/values/wimps"}};
}

} // namespace pino
