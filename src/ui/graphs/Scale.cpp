/*
 * Tries steps of 1, 2 and 5 times a growing power until few enough marks enclose the range.
 */
#include "ui/graphs/Scale.h"

#include <cmath>

namespace pino {

Scale Scale::Around(double low, double high, int most, double least) {
    // An empty range is widened, as the logarithm below needs a positive length.
    if (!(high > low)) high = low + std::max(std::abs(low) * 0.1, least > 0 ? least : 1);
    most = std::max(most, 2);
    double power = std::pow(10, std::floor(std::log10((high - low) / most)));
    if (power < least) power = least;
    while (true) {
        for (const double factor : {1.0, 2.0, 5.0}) {
            const double step = power * factor;
            const double first = std::floor(low / step + 1e-9) * step;
            const int count = int(std::ceil((high - first) / step - 1e-9)) + 1;
            // Two marks are always accepted, so the search ends.
            if (count <= most || count <= 2) return {first, step, std::max(count, 2)};
        }
        power *= 10;
    }
}

} // namespace pino
