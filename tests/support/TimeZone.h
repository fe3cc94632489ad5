#pragma once
#include <cstdlib>
#include <ctime>
#include <string>

namespace pino {

// Where the machine is, until the end of the block.
class TimeZone {
public:
    explicit TimeZone(const char* place) {
        if (const char* home = getenv("TZ")) before = home;
        setenv("TZ", place, 1), tzset();
    }
    ~TimeZone() { before.empty() ? unsetenv("TZ") : setenv("TZ", before.c_str(), 1), tzset(); }
    TimeZone(const TimeZone&) = delete;
    TimeZone& operator=(const TimeZone&) = delete;

private:
    std::string before;
};

} // namespace pino
