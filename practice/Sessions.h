#pragma once
#include <optional>
#include <string>
#include <unordered_map>

#include "base/Clock.h"

namespace pino::practice {

// Who is logged in. A session proves it to both parts of the service: nobody else may ever see it.
class Sessions {
public:
    explicit Sessions(const Clock& aClock) : clock(aClock) {}

    std::string Open(int uid);
    // The account; none when the session is unknown or has not been used for a day.
    std::optional<int> Find(const std::string& session);
    void CloseAll(int uid);

private:
    static constexpr double lifetime = 24 * 60 * 60;
    struct Entry {
        int uid;
        double end;
    };
    const Clock& clock;
    std::unordered_map<std::string, Entry> entries;
};

} // namespace pino::practice
