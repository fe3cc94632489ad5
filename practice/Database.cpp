#include "practice/Database.h"

#include <fstream>
#include <sqlite3.h>

namespace pino::practice {

namespace {

// The house's own tables. What was released stays as it is; changes are steps at the end.
constexpr const char* steps[]{
    // Files of the first version hold these already.
    "CREATE TABLE IF NOT EXISTS secrets (name TEXT PRIMARY KEY, value TEXT NOT NULL);"
    "CREATE TABLE IF NOT EXISTS accounts (uid INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT NOT NULL UNIQUE,"
    "  mail TEXT UNIQUE, salt TEXT, proof_salt TEXT NOT NULL, proof_hash TEXT NOT NULL, language TEXT NOT NULL,"
    "  is_new INTEGER NOT NULL, chips INTEGER NOT NULL, rounds INTEGER NOT NULL, premium_until INTEGER NOT NULL,"
    "  level INTEGER NOT NULL, experience INTEGER NOT NULL, skill REAL NOT NULL, trust REAL NOT NULL,"
    "  elo INTEGER NOT NULL, league_score INTEGER NOT NULL, settings TEXT NOT NULL);"
    "CREATE TABLE IF NOT EXISTS offered_passwords (uid INTEGER PRIMARY KEY, hash TEXT NOT NULL)",
    // Everything of value moves to the ledger.
    "CREATE TABLE balances (owner TEXT NOT NULL, good TEXT NOT NULL, amount INTEGER NOT NULL,"
    "  PRIMARY KEY (owner, good)) WITHOUT ROWID;"
    "CREATE TABLE bookings (id INTEGER PRIMARY KEY, key TEXT NOT NULL, owner TEXT NOT NULL, good TEXT NOT NULL,"
    "  change INTEGER NOT NULL, total INTEGER NOT NULL, time INTEGER NOT NULL);"
    "CREATE INDEX bookings_by_key ON bookings (key);"
    "CREATE INDEX bookings_by_owner ON bookings (owner, good);"
    "INSERT INTO balances SELECT CAST(uid AS TEXT), 'chips', chips FROM accounts;"
    "INSERT INTO balances SELECT CAST(uid AS TEXT), 'premium', premium_until FROM accounts;"
    "ALTER TABLE accounts DROP COLUMN chips;"
    "ALTER TABLE accounts DROP COLUMN premium_until",
};

} // namespace

bool DatabaseError::IsTaken() const {
    return (code & 0xff) == SQLITE_CONSTRAINT;
}

// --- Rows

Rows::Rows(Database& aDatabase, const char* sql) : database(aDatabase) {
    database.Check(sqlite3_prepare_v2(database.handle, sql, -1, &statement, nullptr));
}
Rows::~Rows() {
    sqlite3_finalize(statement);
}
void Rows::AddNumber(std::int64_t value) {
    database.Check(sqlite3_bind_int64(statement, ++added, value));
}
void Rows::AddReal(double value) {
    database.Check(sqlite3_bind_double(statement, ++added, value));
}
void Rows::AddText(std::string_view text) {
    // Not even an empty text is NULL.
    const char* start = text.data() ? text.data() : "";
    database.Check(sqlite3_bind_text(statement, ++added, start, int(text.size()), SQLITE_TRANSIENT));
}
bool Rows::Next() {
    const int result = sqlite3_step(statement);
    if (result != SQLITE_ROW && result != SQLITE_DONE) database.Check(result);
    return result == SQLITE_ROW;
}
std::int64_t Rows::Number(int column) const {
    return sqlite3_column_int64(statement, column);
}
double Rows::Real(int column) const {
    return sqlite3_column_double(statement, column);
}
std::string Rows::Text(int column) const {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
    return text ? std::string(text, std::size_t(sqlite3_column_bytes(statement, column))) : "";
}

// --- The file

Database::Database(const std::filesystem::path& file) {
    try {
        Open(file);
    } catch (...) {
        sqlite3_close_v2(handle);
        throw;
    }
}

Database::~Database() {
    sqlite3_close_v2(handle);
}

void Database::Open(const std::filesystem::path& file) {
    if (!file.empty()) {
        // The file exists, readable by its owner only, before anything is written to it.
        std::ofstream(file, std::ios::app);
        using std::filesystem::perms;
        std::filesystem::permissions(file, perms::owner_read | perms::owner_write);
    }
    Check(sqlite3_open(file.empty() ? ":memory:" : file.string().c_str(), &handle));
    sqlite3_busy_timeout(handle, 2000);
    Run("PRAGMA journal_mode = WAL");
    Run("PRAGMA synchronous = NORMAL");
    Update();
    Run("CREATE TABLE IF NOT EXISTS features (name TEXT PRIMARY KEY, steps INTEGER NOT NULL)");
}

void Database::Update() {
    int version = 0;
    {
        auto row = Query("PRAGMA user_version");
        row.Next();
        version = int(row.Number(0));
    }
    if (version > int(std::size(steps))) throw std::runtime_error("database: written by a newer version");
    for (; version < int(std::size(steps)); ++version) {
        Transact([&] {
            Check(sqlite3_exec(handle, steps[version], nullptr, nullptr, nullptr));
            Run(("PRAGMA user_version = " + std::to_string(version + 1)).c_str());
        });
    }
}

void Database::Build(std::string_view feature, std::initializer_list<const char*> featureSteps) {
    int done = 0;
    if (auto row = Query("SELECT steps FROM features WHERE name = ?", feature); row.Next()) done = int(row.Number(0));
    if (done >= int(featureSteps.size())) return;
    Transact([&] {
        for (const char* step : std::span(featureSteps.begin(), featureSteps.size()).subspan(std::size_t(done)))
            Check(sqlite3_exec(handle, step, nullptr, nullptr, nullptr));
        Run("INSERT OR REPLACE INTO features VALUES (?, ?)", feature, featureSteps.size());
    });
}

void Database::Check(int result) const {
    if (result != SQLITE_OK) throw DatabaseError(result, sqlite3_errmsg(handle));
}
int Database::ChangedRows() const {
    return sqlite3_changes(handle);
}
std::int64_t Database::LastId() const {
    return sqlite3_last_insert_rowid(handle);
}

// --- Transactions

void Database::Transact(const std::function<void()>& work) {
    const std::size_t before = afterCommit.size();
    Run(depth == 0 ? "BEGIN IMMEDIATE" : "SAVEPOINT inner");
    ++depth;
    try {
        work();
        Run(depth == 1 ? "COMMIT" : "RELEASE inner");
        --depth;
    } catch (...) {
        --depth;
        afterCommit.resize(before);
        // After some errors SQLite has rolled back by itself.
        if (!sqlite3_get_autocommit(handle))
            sqlite3_exec(handle, depth == 0 ? "ROLLBACK" : "ROLLBACK TO inner; RELEASE inner", nullptr, nullptr, nullptr);
        throw;
    }
    if (depth > 0) return;
    for (const auto& action : std::exchange(afterCommit, {})) action();
}

void Database::AfterCommit(std::function<void()> action) {
    if (depth == 0) return action();
    afterCommit.push_back(std::move(action));
}

} // namespace pino::practice
