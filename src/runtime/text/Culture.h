#pragma once
#include <concepts>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "base/Clock.h"

namespace pino {

enum class DateFormat { DATE, TIME, DATE_TIME }; // 24.12.2026 · 18:05 · both

// Numbers, dates and letters as a language writes them. Cheap to copy.
class Culture {
public:
    explicit Culture(const std::string& language = "en"); // "de", "en-GB"
    // As the machine is set up, whatever language the game speaks.
    static const Culture& OfDevice();

    // Grouped: 1234567 is 1.234.567 in German. Plain digits come from std::to_string.
    std::string Number(std::integral auto value, int decimals = 0) const {
        return Format(std::int64_t(value), decimals);
    }
    // Halves are rounded away from zero.
    std::string Number(std::floating_point auto value, int decimals = 0) const {
        return Format(value, decimals);
    }
    // Also takes group marks, blanks around it and zeros behind the decimal mark. None when it is no such number.
    std::optional<int> ReadNumber(std::string_view text) const;

    // In the machine's time zone, or in UTC.
    std::string Date(Clock::WallTime time, DateFormat format, bool isUtc = false) const;

    std::string Upper(std::string_view text) const;
    std::string Lower(std::string_view text) const;
    // Below 0 when `a` comes first in an alphabetical list.
    int Compare(std::string_view a, std::string_view b) const;

private:
    std::string Format(std::int64_t value, int decimals) const;
    std::string Format(double value, int decimals) const;
    struct Data;
    std::shared_ptr<Data> data;
};

} // namespace pino
