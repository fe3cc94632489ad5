/*
 * Stores who counts whom as a friend or ignores him. Each row holds one direction, so a mutual
 * friendship takes two. As uid and other are unique together, a pair never has both kinds at once.
 */
#include "practice/social/Relations.h"

namespace pino::practice {

Relations::Relations(Database& aDatabase) : database(aDatabase) {
    database.Build("relations", {"CREATE TABLE relations (id INTEGER PRIMARY KEY, uid TEXT NOT NULL, other TEXT NOT NULL,"
                                 " kind INTEGER NOT NULL, UNIQUE (uid, other))"});
}

void Relations::Set(std::string_view uid, std::string_view other, Kind kind) {
    // Setting the same again keeps the row and its place in the list. Above the limit the call
    // does nothing, and an older relation of the other kind stays.
    if (Has(uid, other, kind) || Of(uid, kind).size() >= most) return;
    database.Run("INSERT OR REPLACE INTO relations (uid, other, kind) VALUES (?, ?, ?)", uid, other, int(kind));
}

void Relations::Remove(std::string_view uid, std::string_view other, Kind kind) {
    database.Run("DELETE FROM relations WHERE uid = ? AND other = ? AND kind = ?", uid, other, int(kind));
}

std::vector<std::string> Relations::Of(std::string_view uid, Kind kind) const {
    std::vector<std::string> others;
    // Replacing a row gives it a new id, so who changes kind goes to the end.
    for (auto row = database.Query("SELECT other FROM relations WHERE uid = ? AND kind = ? ORDER BY id", uid, int(kind)); row.Next();)
        others.push_back(row.Text(0));
    return others;
}

bool Relations::Has(std::string_view uid, std::string_view other, Kind kind) const {
    return database.Query("SELECT 1 FROM relations WHERE uid = ? AND other = ? AND kind = ?", uid, other, int(kind)).Next();
}

} // namespace pino::practice
