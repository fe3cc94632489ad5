/*
 * Exports and erases a player's rows without knowing the tables: the database's own schema is
 * searched for columns with agreed names. Both functions walk that list and build one statement
 * for each column found. The export takes fewer columns than the erasure does.
 */
#include "practice/PersonalData.h"

#include <algorithm>
#include <array>
#include <fmt/format.h>
#include <nlohmann/json.hpp>
#include <span>

#include "practice/Database.h"

namespace pino::practice {

namespace {

constexpr std::array<std::string_view, 4> ownColumns{"uid", "owner", "buyer", "asker"};
constexpr std::array<std::string_view, 3> othersColumns{"other", "sender", "receiver"};
constexpr std::array<std::string_view, 4> secrets{"salt", "proof_salt", "proof_hash", "hash"};

bool IsOneOf(std::span<const std::string_view> names, std::string_view name) { return std::ranges::find(names, name) != names.end(); }

struct PersonalColumn {
    std::string table, column;
};

// The names are those of this program's own tables.
std::vector<PersonalColumn> PersonalColumns(Database& database) {
    // Collected completely first, so the schema query has ended before callers run statements of
    // their own.
    std::vector<PersonalColumn> found;
    for (auto row = database.Query("SELECT tables.name, columns.name FROM sqlite_master AS tables "
                                   "JOIN pragma_table_info(tables.name) AS columns WHERE tables.type = 'table'");
         row.Next();)
        if (IsOneOf(ownColumns, row.Text(1)) || IsOneOf(othersColumns, row.Text(1)))
            found.push_back({row.Text(0), row.Text(1)});
    return found;
}

} // namespace

nlohmann::json ExportData(Database& database, const std::string& uid) {
    nlohmann::json all;
    for (const auto& [table, column] : PersonalColumns(database)) {
        if (IsOneOf(othersColumns, column) || table == "unconfirmed") continue;
        // Names cannot be bound as parameters, so they are formatted in; the uid is bound. The
        // cast lets a column with the number 17 match the text "17".
        const std::string question = fmt::format("SELECT * FROM {} WHERE CAST({} AS TEXT) = ?", table, column);
        for (auto row = database.Query(question.c_str(), uid); row.Next();) {
            nlohmann::json entry = nlohmann::json::object();
            // Secrets are left out by column name, whatever the table. The other values are
            // written as text, numbers too.
            for (int i = 0; i < row.Columns(); ++i)
                if (!IsOneOf(secrets, row.Name(i))) entry[row.Name(i)] = row.Text(i);
            all[table].push_back(std::move(entry));
        }
    }
    // Still JSON null, not an empty object, when no row matched.
    return all;
}

void ForgetData(Database& database, const std::string& uid) {
    // Unlike the export this skips nothing: a row that names him as "sender" or "receiver" goes
    // too.
    for (const auto& [table, column] : PersonalColumns(database))
        database.Run(fmt::format("DELETE FROM {} WHERE CAST({} AS TEXT) = ?", table, column).c_str(), uid);
}

} // namespace pino::practice
