/*
 * Tells about the computer and the process, from POSIX calls and Linux's /proc, and opens
 * addresses in the system's browser. What stays the same is gathered at the first call of
 * ThisMachine and shared from then on; memory use, time and call trace are taken anew at each
 * call. The platform names are settled while compiling.
 */
#include "base/Machine.h"

#include <SDL.h>
#include <ctime>
#include <execinfo.h>
#include <fstream>
#include <sys/utsname.h>
#include <unistd.h>

#include "base/Log.h"
#include "core/assets/ContentService.h"
#include "core/config/ClientPlatform.h"
#include "core/links/WebService.h"
#include "runtime/draw/Window.h"

#ifdef __APPLE__
#include <TargetConditionals.h>
#elif defined(_WIN32)
#include <winapifamily.h>
#endif

namespace pino {

static std::string ProcessorType() {
    // Where this file does not exist no line is read, and the result is empty.
    std::ifstream file("/proc/cpuinfo");
    for (std::string line; std::getline(file, line);)
        if (const auto value = line.find(": "); line.starts_with("model name") && value != line.npos) return line.substr(value + 2);
    return {};
}

const Machine& ThisMachine() {
    // Filled once, even if several threads ask at the same time.
    static const Machine machine = [] {
        utsname names{};
        uname(&names);
        Machine told;
        told.model = names.machine;
        told.name = names.nodename;
        told.system = std::string(names.sysname) + " " + names.release;
        told.processor = ProcessorType();
        told.processors = int(sysconf(_SC_NPROCESSORS_ONLN));
        // Widened before multiplying: 4,194,304 pages of 4096 bytes are 16 GiB, too much for 32
        // bits.
        told.memory = std::int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGE_SIZE);
#ifdef __APPLE__
        told.hasCommandKey = true;
#endif
        return told;
    }();
    return machine;
}

std::int64_t UsedMemory() {
    std::int64_t all = 0, resident = 0;
    // statm counts in pages: first the whole address space, then what is in memory. If it cannot
    // be read, resident stays 0.
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident * sysconf(_SC_PAGE_SIZE);
}

double MachineTime() {
#ifdef __linux__
    // Goes on while the machine sleeps, which CLOCK_MONOTONIC does not do on Linux.
    constexpr clockid_t clock = CLOCK_BOOTTIME;
#else
    constexpr clockid_t clock = CLOCK_MONOTONIC;
#endif
    timespec time{};
    clock_gettime(clock, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

std::string CallTrace() {
    void* calls[24];
    const int count = backtrace(calls, int(std::size(calls)));
    // One block for all lines, freed below as a whole. Null on failure, which leaves the trace
    // empty.
    char** const lines = backtrace_symbols(calls, count);
    std::string trace;
    for (int i = 2; lines && i < count; ++i) { // behind this and the log
        // "/home/anna/pinochle(+0x1f2a) [0x55d0c8]": the folder is nobody's business.
        const std::string_view line = lines[i];
        // The example above leaves "+0x1f2a". A line without an opening bracket, or with nothing
        // between the two, is skipped.
        const std::size_t start = std::min(line.find('('), line.size()), end = std::min(line.find(')'), line.size());
        if (end <= start + 1) continue;
        if (!trace.empty()) trace += ' ';
        trace += line.substr(start + 1, end - start - 1);
    }
    std::free(lines);
    return trace;
}

void OpenInSystem(const std::string& url) {
    // Starts the opener with the address as one argument, without a shell.
    if (SDL_OpenURL(url.c_str()) != 0) return log::Error("cannot open a page: {}", SDL_GetError());
    // Null if no window of this program has the keyboard.
    SDL_Window* window = SDL_GetKeyboardFocus();
    if (window && IsFullScreen(window)) SDL_MinimizeWindow(window); // the page may open behind it
}

// Desktop Windows, macOS and Linux are all STANDALONE.
ClientPlatform PlatformOfThisProgram() {
#if defined(__ANDROID__)
    return ClientPlatform::GOOGLE_PLAY;
#elif defined(__APPLE__) && TARGET_OS_IPHONE
    return ClientPlatform::IOS;
#elif defined(WINAPI_FAMILY) && WINAPI_FAMILY == WINAPI_FAMILY_APP
    return ClientPlatform::WINSTORE;
#else
    return ClientPlatform::STANDALONE;
#endif
}

// The narrow cases come first: __APPLE__ is defined on iOS too, and _WIN32 for store apps.
std::string_view ContentPlatform() {
#if defined(__ANDROID__)
    return "Android";
#elif defined(__APPLE__) && TARGET_OS_IPHONE
    return "iOS";
#elif defined(WINAPI_FAMILY) && WINAPI_FAMILY == WINAPI_FAMILY_APP
    return "WSAPlayer";
#elif defined(_WIN32)
    return "StandaloneWindows64";
#elif defined(__APPLE__)
    return "StandaloneOSX";
#else
    return "StandaloneLinux64";
#endif
}

} // namespace pino
