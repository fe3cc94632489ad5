#pragma once
#include <chrono>
#include <string>

#include "base/Clock.h"

namespace pino {

struct Term;

// Dates and spans of time as the screens show them. Dates by language come from Culture::Date.

Term ToTimeLeft(double seconds); // "3 minutes"

enum class SpanFormat {
    MINUTES,       // 02:03, hours are left out
    TOTAL_MINUTES, // 62:03
    HOURS,         // 1:02:03, or 26:02:03
    DAYS,          // 4:01:02 for days, hours and minutes
    SHORTEST,      // HOURS, from one day on DAYS
    ALL            // 04:01:02:03
};
// Countdowns end at zero: seconds that have begun count.
std::string WriteSpan(double seconds, SpanFormat format);

// As ReadDate. The earliest time when it is none.
Clock::WallTime ReadTime(const std::string& text);

// Of this device.
std::chrono::year_month_day LocalDate(Clock::WallTime time);
std::string WriteMonth(std::chrono::year_month_day date, int monthsBefore = 0);     // "3/2026"
std::string WriteQuarter(std::chrono::year_month_day date, int quartersBefore = 0); // "1/2026"
std::chrono::year_month_day EndOfQuarter(std::chrono::year_month_day date);

} // namespace pino
