/*
 * Writes times left, spans, months and quarters, and reads dates. Time left becomes a term with
 * one rounded number, while WriteSpan splits the seconds into fields. The month and quarter
 * functions count in whole months of the calendar.
 */
#include "core/text/Times.h"

#include <fmt/format.h>

#include "base/Dates.h"
#include "runtime/text/Localisation.h"

namespace pino {

using namespace std::chrono;

Term ToTimeLeft(double seconds) {
    seconds = std::clamp(seconds, 0.0, 1e9); // whatever a service says
    // Rounded up, so that 0 appears only when nothing is left: 0.2 s shows 1.
    if (seconds <= 60) return {"lang/time/seconds", static_cast<int>(std::ceil(seconds))};
    // Halves go to the even number: 90 s and 150 s are both 2 minutes.
    const auto rounded = [](double value) {
        return static_cast<int>(std::nearbyint(static_cast<float>(value)));
    };
    if (seconds <= 60 * 60) return {"lang/time/minutes", rounded(seconds / 60)};
    if (seconds <= 24 * 60 * 60) return {"lang/time/hours", rounded(seconds / 3600)};
    return {"lang/time/days", rounded(seconds / 86400)};
}

std::string WriteSpan(double seconds, SpanFormat format) {
    // The sign is dropped and parts of a second count as a whole one: 59.2 s is written as 60,
    // "01:00" in MINUTES.
    const auto total = static_cast<std::int64_t>(std::ceil(std::abs(seconds)));
    const auto days = total / 86400, hours = total / 3600 % 24, minutes = total / 60 % 60, rest = total % 60;
    switch (format) {
        // Leaves out the hours: 3725 s gives "02:05" here, but "62:05" with TOTAL_MINUTES.
        case SpanFormat::MINUTES:
            return fmt::format("{:02}:{:02}", minutes, rest);
        case SpanFormat::TOTAL_MINUTES:
            return fmt::format("{:02}:{:02}", total / 60, rest);
        case SpanFormat::SHORTEST:
            // From one full day on the seconds give way to days: 86399 s is "23:59:59", 90000 s is
            // "1:01:00".
            return WriteSpan(seconds, days ? SpanFormat::DAYS : SpanFormat::HOURS);
        case SpanFormat::HOURS:
            return fmt::format("{}:{:02}:{:02}", total / 3600, minutes, rest);
        case SpanFormat::DAYS:
            return fmt::format("{}:{:02}:{:02}", days, hours, minutes);
        case SpanFormat::ALL:
            break;
    }
    return fmt::format("{:02}:{:02}:{:02}:{:02}", days, hours, minutes, rest);
}

// A text that cannot be read counts as the earliest time there is.
Clock::WallTime ReadTime(const std::string& text) { return ReadDate(text).value_or(Clock::WallTime::min()); }

year_month_day LocalDate(Clock::WallTime time) {
    const std::tm local = LocalTime(time);
    // std::tm counts years from 1900 and months from 0.
    return year(local.tm_year + 1900) / (local.tm_mon + 1) / local.tm_mday;
}

static int QuarterOf(month month) {
    // March gives 5 / 3 = 1, April 6 / 3 = 2.
    return (static_cast<int>(static_cast<unsigned>(month)) + 2) / 3;
}

std::string WriteMonth(year_month_day date, int monthsBefore) {
    // Without the day, so that 31 March less one month is simply February. The year follows:
    // January 2024 less one is 12/2023.
    const auto then = date.year() / date.month() - months(monthsBefore);
    return fmt::format("{}/{}", static_cast<unsigned>(then.month()), static_cast<int>(then.year()));
}

std::string WriteQuarter(year_month_day date, int quartersBefore) {
    // February 2024 less one quarter is November 2023, written "4/2023".
    const auto then = date.year() / date.month() - months(3 * quartersBefore);
    return fmt::format("{}/{}", QuarterOf(then.month()), static_cast<int>(then.year()));
}

year_month_day EndOfQuarter(year_month_day date) {
    // The quarter's third month with its last day: May lies in quarter 2, which ends on 30 June.
    return date.year() / month(3 * QuarterOf(date.month())) / last;
}

} // namespace pino
