#pragma once
#include <string>

#include "base/Clock.h"

namespace pino {

// "2026-10-01 18:05:00", also with a T between or without the time, in the time zone of this device: as the backend writes
// when something happened. The earliest time there is when the text is none.
Clock::WallTime ReadDate(const std::string& text);

} // namespace pino
