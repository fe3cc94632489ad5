/*
 * Turns moments into text or calendar fields and back. Text with a zone is reckoned in world time;
 * text without one, and the step to the next month, go through mktime and so depend on the zone of
 * the device. WriteDate writes world time with a Z, which ReadDate takes back to the same second.
 */
#include "base/Dates.h"

#include <algorithm>
#include <cstdio>

namespace pino {

using namespace std::chrono;

std::tm LocalTime(Clock::WallTime time) {
    const std::time_t stamp = system_clock::to_time_t(time);
    std::tm local{};
    localtime_r(&stamp, &local);
    return local;
}

std::optional<Clock::WallTime> ReadDate(std::string_view text) {
    int y = 0, m = 0, d = 0, hour = 0, minute = 0, second = 0;
    // The separator is read but not counted, so a date alone gives 3 and its time stays 0:00:00.
    const int found =
        std::sscanf(std::string(text.substr(0, 32)).c_str(), "%4d-%2d-%2d%*1[T ]%2d:%2d:%2d", &y, &m, &d, &hour, &minute, &second);
    const year_month_day date{year(y), month(unsigned(m)), day(unsigned(d))};
    // Second 60 is let through for leap seconds and becomes the first second of the next minute.
    if (found < 3 || !date.ok() || hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 60) return {};
    // The search starts behind the date and its separator, or the dashes of the date would pass
    // for a zone.
    if (const std::size_t zone = text.find_first_of("Z+-", 11); zone != text.npos) {
        int ahead = 0, more = 0; // of world time, in hours and minutes
        std::string shown(text.substr(zone + 1, 8)); // 05:30, or 0530
        std::erase(shown, ':');
        // After a Z nothing is left to read, and both stay 0.
        std::sscanf(shown.c_str(), "%2d%2d", &ahead, &more);
        const minutes shift = hours(ahead) + minutes(more);
        // 14:30 at +02:00 is 12:30 of world time, so a zone ahead is taken off.
        return sys_days(date) + hours(hour) + minutes(minute) + seconds(second) - (text[zone] == '-' ? -shift : shift);
    }
    std::tm local{.tm_sec = second, .tm_min = minute, .tm_hour = hour, .tm_mday = d, .tm_mon = m - 1, .tm_year = y - 1900};
    local.tm_isdst = -1; // summer time as on that day
    return system_clock::from_time_t(std::mktime(&local));
}

std::string WriteDate(Clock::WallTime time) {
    // Rounding down, not towards zero, keeps the time of day positive before 1970 too.
    const auto midnight = floor<days>(time);
    const year_month_day date(midnight);
    const hh_mm_ss clock(floor<seconds>(time - midnight));
    return fmt::format("{:04}-{:02}-{:02} {:02}:{:02}:{:02}Z", int(date.year()), unsigned(date.month()), unsigned(date.day()),
                       clock.hours().count(), clock.minutes().count(), clock.seconds().count());
}

Clock::WallTime MonthLater(Clock::WallTime time) {
    std::tm local = LocalTime(time);
    const year_month next = year(local.tm_year + 1900) / (local.tm_mon + 1) + months(1);
    // January 31 of 2024 becomes 29 here. Left at 31, mktime would carry it on into March.
    local.tm_mday = std::min(local.tm_mday, int(unsigned((next / last).day())));
    // December becomes month 12, which mktime turns into January of the next year.
    ++local.tm_mon;
    local.tm_isdst = -1;
    return system_clock::from_time_t(std::mktime(&local));
}

} // namespace pino
