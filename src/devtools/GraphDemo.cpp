/*
 * Draws two graphs from invented numbers: a line of chips against an average, and a pie of game
 * kinds.
 */
#include "devtools/GraphDemo.h"

#include "runtime/World.h"
#include "runtime/templates/Theme.h"
#include "ui/graphs/LineGraph.h"
#include "ui/graphs/PieGraph.h"

namespace pino::devtools {

void GraphDemo::OnInstantiate() {
    const auto color = [&](const char* role) { return GetWorld().System<Theme>().GetColor(role); };
    std::vector<Vec2> chips, average;
    float sum = 12000;
    for (int i = 1; i <= 30; ++i) {
        // The remainder looks random but is the same each run. Steps lie between -800 and 899: for
        // i = 1 it is 1119, so the sum goes from 12000 to 12319.
        sum += float(i * 7919 % 1700) - 800;
        chips.push_back({float(i), sum});
        average.push_back({float(i), 12000 + float(i) * 30});
    }
    Object().GetInChildren<LineGraph>()->SetLines({{chips, color("accent"), "Chips"}, {average, color("positive"), "Everybody", 2, 0}});
    // These shares add up to 100.
    Object().GetInChildren<PieGraph>()->SetSlices({{45, color("accent"), "Suit\ngames"},
                                                   {24, color("positive"), "Durch"},
                                                   {16, color("negative"), "Bettel"},
                                                   {8, color("quiet"), "Passed"},
                                                   {7, color("felt-light"), "Others"}});
}

} // namespace pino::devtools
