#include "base/Log.h"

#include <mutex>
#include <spdlog/sinks/stdout_color_sinks.h>
#include <spdlog/spdlog.h>

namespace pino::log {

namespace {

std::mutex listenerMutex;
std::function<void(LogLevel, std::string_view)> listener;

spdlog::logger& Logger() {
    static const auto logger = [] {
        auto made = spdlog::stderr_color_mt("pinochle");
        made->set_pattern("%H:%M:%S.%e %^%L%$ %v");
        return made;
    }();
    return *logger;
}

} // namespace

void Write(LogLevel level, std::string_view text) {
    static constexpr spdlog::level::level_enum levels[] = {spdlog::level::info, spdlog::level::warn,
                                                           spdlog::level::err, spdlog::level::critical};
    Logger().log(levels[static_cast<int>(level)], text);
    std::function<void(LogLevel, std::string_view)> heard;
    {
        const std::lock_guard lock(listenerMutex);
        heard = listener;
    }
    if (heard) heard(level, text);
}

void SetListener(std::function<void(LogLevel, std::string_view)> newListener) {
    const std::lock_guard lock(listenerMutex);
    listener = std::move(newListener);
}

} // namespace pino::log
