#pragma once
#include <ctime>

namespace pino {

// Milliseconds that this thread has worked, whatever else the machine does.
inline double ThreadTime() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1e6;
}

} // namespace pino
