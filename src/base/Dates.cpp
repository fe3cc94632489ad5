#include "base/Dates.h"

#include <cstdio>
#include <ctime>

namespace pino {

Clock::WallTime ReadDate(const std::string& text) {
    int year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0;
    const int found = std::sscanf(text.c_str(), "%4d-%2d-%2d%*1[ T]%2d:%2d:%2d", &year, &month, &day, &hour, &minute, &second);
    const bool isDate = found == 3 || found >= 5;
    const bool isSound = year >= 1900 && month >= 1 && month <= 12 && day >= 1 && day <= 31 && hour >= 0 && hour < 24 &&
                         minute >= 0 && minute < 60 && second >= 0 && second <= 60;
    if (!isDate || !isSound) return Clock::WallTime::min();
    std::tm local{};
    local.tm_year = year - 1900, local.tm_mon = month - 1, local.tm_mday = day;
    local.tm_hour = hour, local.tm_min = minute, local.tm_sec = second;
    local.tm_isdst = -1;
    return std::chrono::system_clock::from_time_t(std::mktime(&local));
}

} // namespace pino
