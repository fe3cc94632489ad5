#pragma once
#include <ctime>
#include <optional>
#include <string_view>

#include "base/Clock.h"

namespace pino {

// On the clock and calendar of this device.
std::tm LocalTime(Clock::WallTime time);

// A moment as services write it: "2024-04-01", "2024-04-01 12:30:00", which every player reads on his own clock, or with
// a zone: "2024-04-01T12:30:00Z", "2024-04-01T14:30:00.000+02:00". None when it is something else.
std::optional<Clock::WallTime> ReadDate(std::string_view text);
// "2024-04-01 12:30:00Z"
std::string WriteDate(Clock::WallTime time);
// The same day of the next month on the device's calendar, or its last day where there is no such day.
Clock::WallTime MonthLater(Clock::WallTime time);

} // namespace pino
