#pragma once
#include <exception>
#include <fmt/format.h>
#include <functional>
#include <string>
#include <string_view>

namespace pino {

enum class LogLevel { INFO, WARNING, ERROR, EXCEPTION };

namespace log {

// Sessions, passwords and tokens that are named as such do not get into the log.
void Write(LogLevel level, std::string_view text);
std::string WithoutSecrets(std::string_view text);

template <class... Args>
void Info(fmt::format_string<Args...> format, Args&&... args) {
    Write(LogLevel::INFO, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void Warning(fmt::format_string<Args...> format, Args&&... args) {
    Write(LogLevel::WARNING, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void Error(fmt::format_string<Args...> format, Args&&... args) {
    Write(LogLevel::ERROR, fmt::format(format, std::forward<Args>(args)...));
}

// Hears every line after it was written, on the thread that wrote it. One for each owner; an empty one removes it.
void SetListener(std::function<void(LogLevel, std::string_view)> listener, const void* owner = nullptr);

} // namespace log

// Runs one piece of work whose failure must not end the client: the exception is logged. True when it went well.
template <class F>
bool Guarded(std::string_view what, F&& work) {
    try {
        work();
        return true;
    } catch (const std::exception& error) {
        log::Write(LogLevel::EXCEPTION, fmt::format("{}: {}", what, error.what()));
    } catch (...) {
        log::Write(LogLevel::EXCEPTION, fmt::format("{}: unknown exception", what));
    }
    return false;
}

} // namespace pino
