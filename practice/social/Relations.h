#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "practice/Database.h"

namespace pino::practice {

// Whom a player counts as a friend, and whom he does not want to meet. Everybody is named by his uid; computer players,
// too, have friends and ignore people.
class Relations {
public:
    enum Kind { IGNORED, FRIEND };
    static constexpr std::size_t most = 1000; // of each kind

    explicit Relations(Database& database);

    void Set(std::string_view uid, std::string_view other, Kind kind); // replaces the other kind
    void Remove(std::string_view uid, std::string_view other, Kind kind);
    std::vector<std::string> Of(std::string_view uid, Kind kind) const; // the oldest first
    bool Has(std::string_view uid, std::string_view other, Kind kind) const;
    bool Ignores(std::string_view uid, std::string_view other) const { return Has(uid, other, IGNORED); }

private:
    Database& database;
};

} // namespace pino::practice
