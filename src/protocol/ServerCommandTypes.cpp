/*
 * Tells by a command's number whether it needs a message counter, through a search in a fixed
 * table of number ranges.
 */
#include "protocol/ServerCommandTypes.h"

#include <algorithm>
#include <iterator>

namespace pino {

bool NeedsMessageCounter(ServerCommandTypes command) {
    struct Range {
        int first, last;
    };
    // Those from 412 to 528 belong to other games on the same server.
    static constexpr Range counted[] = {{19, 23},   {35, 35},   {152, 152}, {350, 360}, {412, 413},
                                        {415, 415}, {418, 419}, {503, 505}, {507, 508}, {510, 510},
                                        {512, 512}, {514, 514}, {518, 518}, {520, 520}, {522, 522},
                                        {528, 528}, {914, 916}, {918, 918}, {920, 920}};
    const int number = static_cast<int>(command);
    // Both ends belong to a range: 360 is found in {350, 360}, while 414 falls between {412, 413}
    // and {415, 415} and gives false.
    return std::ranges::any_of(counted,
                               [=](Range range) { return range.first <= number && number <= range.last; });
}

} // namespace pino
