/*
 * Writes each line to stderr and then hands it to the listeners, both with secrets masked
 * beforehand. Any thread may write or change listeners: the map is shared under its mutex, and the
 * logger is made on first use.
 */
#include "base/Log.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <mutex>
#include <spdlog/sinks/stdout_color_sinks.h>
#include <spdlog/spdlog.h>

namespace pino::log {

namespace {

std::mutex listenerMutex;
std::map<const void*, std::function<void(LogLevel, std::string_view)>> listeners;

spdlog::logger& Logger() {
    // Made once even when threads race for it; spdlog refuses a second logger of the same name.
    static const auto logger = [] {
        auto made = spdlog::stderr_color_mt("pinochle");
        made->set_pattern("%H:%M:%S.%e %^%L%$ %v");
        return made;
    }();
    return *logger;
}

} // namespace

// After a name such as "session" with "=" or ":" behind it, perhaps in quotes, goes everything to the end of the value.
std::string WithoutSecrets(std::string_view text) {
    // In lower case, as the word is before it is compared.
    static constexpr std::string_view names[] = {"session", "sessionid", "pw", "password", "token", "secret"};
    const auto isLetter = [](char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; };
    std::string result;
    std::size_t at = 0;
    while (at < text.size()) {
        std::size_t end = at;
        std::string word;
        while (end < text.size() && isLetter(text[end])) word += char(std::tolower(static_cast<unsigned char>(text[end++])));
        if (word.empty()) {
            result += text[at++];
            continue;
        }
        result += text.substr(at, end - at);
        at = end;
        // The end is enough, so "access_token" is caught too. "sessionid" needs its own entry
        // because it does not end with "session".
        const auto isNamed = [&](std::string_view name) { return word.ends_with(name); };
        if (std::none_of(std::begin(names), std::end(names), isNamed)) continue;
        end = std::min(text.find_first_not_of("\" ", end), text.size());
        // The word is already copied and nothing behind it is used up, so the next rounds read on
        // from there.
        if (end == text.size() || (text[end] != '=' && text[end] != ':')) continue;
        end = std::min(text.find_first_not_of("\" ", end + 1), text.size());
        result += text.substr(at, end - at);
        // In token: "abc", x the value runs from a to the closing quote, which gives token: "***",
        // x. An empty value gets no stars.
        at = std::min(text.find_first_of("\"&,;} \n", end), text.size());
        if (at > end) result += "***";
    }
    return result;
}

void Write(LogLevel level, std::string_view line) {
    const std::string text = WithoutSecrets(line);
    // In the order of LogLevel, whose value is the index.
    static constexpr spdlog::level::level_enum levels[] = {spdlog::level::info, spdlog::level::warn,
                                                           spdlog::level::err, spdlog::level::critical};
    Logger().log(levels[static_cast<int>(level)], text);
    // Copied under the lock but called without it, so a listener may itself write or call
    // SetListener. One removed meanwhile may still hear this line.
    const auto hearing = [] {
        const std::lock_guard lock(listenerMutex);
        return listeners;
    }();
    for (const auto& [owner, listener] : hearing) listener(level, text);
}

void SetListener(std::function<void(LogLevel, std::string_view)> listener, const void* owner) {
    const std::lock_guard lock(listenerMutex);
    if (listener) listeners[owner] = std::move(listener);
    else listeners.erase(owner);
}

} // namespace pino::log
