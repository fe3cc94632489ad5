#pragma once
#include <compare>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/config/ClientPlatform.h"

namespace pino {

// Two to four numbers. One that is missing counts less than any: 3.2 is older than 3.2.0.
class Version {
public:
    static std::optional<Version> Parse(std::string_view text);
    static const Version& OfThisProgram();

    int Major() const { return numbers.front(); }
    std::string ToString() const;
    friend bool operator==(const Version&, const Version&) = default;
    friend std::strong_ordering operator<=>(const Version& a, const Version& b) {
        return a.numbers < b.numbers   ? std::strong_ordering::less
               : b.numbers < a.numbers ? std::strong_ordering::greater
                                       : std::strong_ordering::equal;
    }

private:
    std::vector<int> numbers;
};

// What the service says about the clients it accepts. Empty until the version check.
struct AppVersions {
    bool isMaintenance = false; // nobody can play
    Version required;           // of a client from the same store as this one; older than all when none is
    std::string download;       // where there is a newer one

    // False, and nothing has changed, when it is no such document.
    bool Read(const std::string& document, ClientPlatform client);
};

} // namespace pino
