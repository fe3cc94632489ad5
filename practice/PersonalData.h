#pragma once
#include <nlohmann/json_fwd.hpp>
#include <string>

namespace pino::practice {

class Database;

// Finds what belongs to a player in the tables of all features by the names of their columns, so that no feature needs to
// think of it: "uid", "owner", "buyer" and "asker" hold the player whose row it is, "other", "sender" and "receiver"
// somebody whom it is about.
// What is kept elsewhere (a list inside a text, a clan without its leader) the feature clears up itself: Desk::OnForget.

// By the tables' names; without what proves the account, and without what others keep about him.
nlohmann::json ExportData(Database& database, const std::string& uid);
void ForgetData(Database& database, const std::string& uid);

} // namespace pino::practice
