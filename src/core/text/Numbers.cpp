/*
 * Writes numbers for labels and badges, turns experience into stars, and reads and writes lists of
 * whole numbers.
 */
#include "core/text/Numbers.h"

#include <fmt/ranges.h>
#include <stdexcept>

#include "base/Encoding.h"

namespace pino {

std::string WriteSigned(const Culture& culture, int value) {
    // Zero gets a plus as well.
    return (value >= 0 ? "+" : "") + culture.Number(value);
}

std::string WritePrice(const Culture& culture, int cents) {
    return culture.Number(cents / 100.0, 2);
}

std::string WriteCount(int count) {
    return count == 0 ? "" : count < 100 ? std::to_string(count) : "99+";
}

std::string_view ColorOfSign(double value) {
    return value > 0 ? "positive" : value < 0 ? "negative" : "text";
}

static constexpr int steps[] = {1, 10, 20, 33}; // where 2, 3, 4 and 5 stars begin

int StarsOf(double experience) {
    // One star, and one more for each step that is reached: 15 has passed 1 and 10, which makes 3
    // stars.
    return 1 + static_cast<int>(std::ranges::count_if(steps, [=](int step) { return experience >= step; }));
}

int LeastExperienceOf(int stars) {
    // The inverse of StarsOf: 4 stars begin at steps[2], which is 20. One star, and numbers out of
    // range, give 0.
    return stars >= 2 && stars <= 5 ? steps[stars - 2] : 0;
}

std::string WriteList(std::span<const int> numbers) {
    return fmt::format("{}", fmt::join(numbers, ","));
}

// An empty text is an empty list, and blanks around a number are dropped.
std::vector<int> ReadList(std::string_view text) {
    std::vector<int> numbers;
    while (!text.empty()) {
        const std::size_t comma = text.find(',');
        std::string_view item = text.substr(0, comma);
        item.remove_prefix(std::min(item.find_first_not_of(' '), item.size()));
        item = item.substr(0, item.find_last_not_of(' ') + 1);
        const auto number = ToWhole(item);
        const bool isLast = comma == text.npos;
        // A comma at the very end would leave an empty text and finish the loop as if the list
        // were complete, so "3,7," is refused here.
        if (!number || (!isLast && comma + 1 == text.size())) throw std::invalid_argument("no list of numbers");
        numbers.push_back(*number);
        text = isLast ? std::string_view() : text.substr(comma + 1);
    }
    return numbers;
}

// With 10 and 20 allowed, 15 gives 20, because <= lets the later one win. The differences are
// taken in 64 bits, as two distant ints would overflow.
int NearestOf(std::span<const int> allowed, int value) {
    int best = allowed.front();
    for (const int candidate : allowed)
        if (std::abs(std::int64_t(candidate) - value) <= std::abs(std::int64_t(best) - value))
            best = candidate;
    return best;
}

} // namespace pino
