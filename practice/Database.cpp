/*
 * Keeps the service's data in one SQLite file, or in memory when no file is named. Rows asks one
 * question with a prepared statement borrowed from the idle ones, and gives it back when it ends,
 * so it must end before its Database does. Database opens and checks the file, brings its tables
 * up to date by numbered steps, and nests transactions, counted by depth. Keep queues changes that
 * WriteWaiting writes before a new outermost transaction begins, and AfterCommit holds actions
 * back until the outermost commit.
 */
#include "practice/Database.h"

#include <fstream>
#include <sqlite3.h>

#include "base/Log.h"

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
    // How names look, so that no two are alike.
    "ALTER TABLE accounts ADD COLUMN look TEXT; CREATE UNIQUE INDEX accounts_by_look ON accounts (look)",
    "UPDATE accounts SET look = NULL", // small and large letters count as one since then
};

} // namespace

// The low byte is the basic code, above which SQLite may add details: 2067, a UNIQUE violation, is
// 8 * 256 + 19, and 19 is SQLITE_CONSTRAINT. The mask lets both forms match.
bool DatabaseError::IsTaken() const {
    return (code & 0xff) == SQLITE_CONSTRAINT;
}
bool DatabaseError::IsPassing() const {
    switch (code & 0xff) {
        case SQLITE_BUSY:
        case SQLITE_LOCKED:
        case SQLITE_FULL:
        case SQLITE_IOERR:
        case SQLITE_READONLY:
        case SQLITE_CANTOPEN:
        case SQLITE_PERM:
        case SQLITE_NOMEM:
            return true;
    }
    return false;
}
// The constructor moves the file away on these two codes, so a passing trouble such as a lock must
// not be among them.
bool DatabaseError::IsDamage() const {
    return (code & 0xff) == SQLITE_CORRUPT || (code & 0xff) == SQLITE_NOTADB;
}

// --- Rows

Rows::Rows(Database& aDatabase, const char* sql) : database(aDatabase), question(sql) {
    // Takes the statement out of idle, so that the same question asked again while this one still
    // runs gets a statement of its own. Hence idle may hold several for one text.
    if (auto known = database.idle.extract(question)) statement = known.mapped();
    else database.Check(sqlite3_prepare_v2(database.handle, sql, -1, &statement, nullptr));
}
// Also runs when binding a value throws, because the constructor with values delegates to the
// first one, which has finished by then.
Rows::~Rows() {
    sqlite3_reset(statement);
    // Add(nullptr) merely counts on and binds nothing, so an old value left here would turn up
    // where NULL is meant.
    sqlite3_clear_bindings(statement);
    database.idle.emplace(std::move(question), statement);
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
    // SQLITE_TRANSIENT makes SQLite copy the text at once, so the caller's string may be gone
    // before Next.
    database.Check(sqlite3_bind_text(statement, ++added, start, int(text.size()), SQLITE_TRANSIENT));
}
// True while there is a row to read, false at the end; other results throw. A changing statement
// does its work here and not when it is built, which is why Run calls this once.
bool Rows::Next() {
    if (database.beforeWrite && !sqlite3_stmt_readonly(statement)) database.beforeWrite();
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
int Rows::Columns() const {
    return sqlite3_column_count(statement);
}
std::string Rows::Name(int column) const {
    return sqlite3_column_name(statement, column);
}

// --- The file

namespace {

// With what SQLite keeps beside it.
std::filesystem::path MoveAside(const std::filesystem::path& file) {
    // For "a.db" it tries "a.db.damaged", then "a.db.damaged2" and so on, starting from the file's
    // name each time. The -wal and -shm files follow under the same new name, so they stay with
    // their database and do not meet its successor; where they are missing, the error is ignored.
    std::filesystem::path target = file;
    target += ".damaged";
    for (int i = 2; std::filesystem::exists(target); ++i) (target = file) += ".damaged" + std::to_string(i);
    std::filesystem::rename(file, target);
    for (const char* part : {"-wal", "-shm"}) {
        std::filesystem::path from = file, to = target;
        std::error_code none;
        std::filesystem::rename(from += part, to += part, none);
    }
    log::Error("the accounts in {} are damaged: set aside as {}", file.filename().string(), target.filename().string());
    return target;
}

} // namespace

Database::Database(const std::filesystem::path& file) {
    if (std::filesystem::is_directory(file)) setAside = MoveAside(file);
    try {
        Open(file);
    } catch (const DatabaseError& error) {
        // A constructor that throws gets no destructor call, so each failing way out closes the
        // handle itself. Here that also comes before the file is renamed.
        Close();
        if (file.empty() || !error.IsDamage()) throw;
        setAside = MoveAside(file);
        try {
            Open(file);
        } catch (...) {
            Close();
            throw;
        }
    } catch (...) {
        Close();
        throw;
    }
}

Database::~Database() {
    if (!waiting.empty()) log::Error("{} changes of accounts are lost: they could not be written", waiting.size());
    Close();
}

void Database::Close() {
    // Statements go before their connection. The handle becomes null, which SQLite closes without
    // doing anything, so Close may be called twice.
    for (const auto& [question, statement] : idle) sqlite3_finalize(statement);
    idle.clear();
    sqlite3_close_v2(std::exchange(handle, nullptr));
}

void Database::Open(const std::filesystem::path& file) {
    if (!file.empty()) {
        // The file exists, readable by its owner only, before anything is written to it.
        std::ofstream(file, std::ios::app);
        using std::filesystem::perms;
        std::filesystem::permissions(file, perms::owner_read | perms::owner_write);
    }
    Check(sqlite3_open(file.empty() ? ":memory:" : file.string().c_str(), &handle));
    sqlite3_busy_timeout(handle, 2000); // a window that was just closed still writes
    // Two services would each write back what they know of the players, and go on with the same games.
    Run("PRAGMA locking_mode = EXCLUSIVE");
    // Of a database that is damaged anywhere, more may be lost with each change.
    for (auto row = Query("PRAGMA quick_check(1)"); row.Next();)
        if (row.Text(0) != "ok") throw DatabaseError(SQLITE_CORRUPT, row.Text(0));
    Run("PRAGMA journal_mode = WAL");
    // Together with WAL, a power failure may cost the last commits but does not damage the file.
    Run("PRAGMA synchronous = NORMAL");
    Run("PRAGMA secure_delete = ON"); // who is forgotten leaves no traces in the file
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
    // A plain runtime_error and no DatabaseError, so the constructor passes it on and leaves the
    // newer file in its place.
    if (version > int(std::size(steps))) throw std::runtime_error("database: written by a newer version");
    // The version is the number of steps done and also the index of the next: a file at 2 runs
    // steps[2] and steps[3] and ends at 4. Step and number share a transaction, so a failure
    // leaves the file at the last whole step.
    for (; version < int(std::size(steps)); ++version) {
        Transact([&] {
            // A step may hold several statements, which sqlite3_exec runs in turn; Run would
            // prepare just the first.
            Check(sqlite3_exec(handle, steps[version], nullptr, nullptr, nullptr));
            Run(("PRAGMA user_version = " + std::to_string(version + 1)).c_str());
        });
    }
}

void Database::Build(std::string_view feature, std::initializer_list<const char*> featureSteps) {
    int done = 0;
    if (auto row = Query("SELECT steps FROM features WHERE name = ?", feature); row.Next()) done = int(row.Number(0));
    // Guards the subspan below, which must not start beyond the end. With 1 of 3 steps done, the
    // second and third run and the row then says 3.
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
// SQLite counts for the last INSERT, UPDATE or DELETE, and other statements leave the number as it
// was.
int Database::ChangedRows() const {
    return sqlite3_changes(handle);
}
std::int64_t Database::LastId() const {
    return sqlite3_last_insert_rowid(handle);
}

// --- Transactions

void Database::Keep(std::function<void()> write) {
    // Inside a transaction a failure reaches the caller; outside, the change joins the end of the
    // queue, which keeps the order.
    if (depth > 0) return write();
    waiting.push_back(std::move(write));
    WriteWaiting();
}

bool Database::WriteWaiting() {
    // The Transact below comes back here at depth 0; isCatchingUp stops that from going round for
    // ever.
    if (waiting.empty() || isCatchingUp) return true;
    isCatchingUp = true;
    const auto count = std::ptrdiff_t(waiting.size()); // what is done after the commit may add more
    std::string error;
    try {
        Transact([&] {
            for (const auto& write : waiting) {
                try {
                    // Has its own savepoint, so a change that is left out takes none of the others
                    // with it. A passing error instead ends the whole batch, which is rolled back
                    // and stays in the queue.
                    Transact(write);
                } catch (const DatabaseError& failure) {
                    if (failure.IsPassing()) throw;
                    log::Error("a change of accounts is left out: {}", failure.what()); // it would fail for ever
                } catch (...) {
                    Guarded("a change of accounts that is left out", [] { throw; });
                }
            }
        });
        waiting.erase(waiting.begin(), waiting.begin() + count);
    } catch (const std::exception& failure) {
        error = failure.what();
    }
    isCatchingUp = false;
    // Logged when the text differs from the last one, so repeated attempts on a full disk do not
    // fill the log. Success clears lastError, and the next failure is told again.
    if (error != lastError && !error.empty()) log::Error("accounts cannot be written now: {}", error);
    lastError = error;
    return error.empty();
}

void Database::Transact(const std::function<void()>& work) {
    // SQLITE_BUSY makes IsPassing true for the caller, as the trouble may be over later.
    if (depth == 0 && !WriteWaiting()) throw DatabaseError(SQLITE_BUSY, "earlier changes wait");
    // Marks where this level's actions begin, so that a failed inner transaction drops its own and
    // keeps those of the outer one.
    const std::size_t before = afterCommit.size();
    // IMMEDIATE takes the write lock now, so a locked file shows before the work has run. The name
    // "inner" may repeat, since SQLite takes the newest savepoint of that name.
    Run(depth == 0 ? "BEGIN IMMEDIATE" : "SAVEPOINT inner");
    ++depth;
    try {
        work();
        // SQLite counts COMMIT as read-only, so Next would not call this for it.
        if (depth == 1 && beforeWrite) beforeWrite();
        Run(depth == 1 ? "COMMIT" : "RELEASE inner");
        --depth;
    } catch (...) {
        // From here on, 0 means that the outermost transaction failed. ROLLBACK TO leaves its
        // savepoint standing, hence the RELEASE after it.
        --depth;
        afterCommit.resize(before);
        // After some errors SQLite has rolled back by itself.
        if (!sqlite3_get_autocommit(handle))
            sqlite3_exec(handle, depth == 0 ? "ROLLBACK" : "ROLLBACK TO inner; RELEASE inner", nullptr, nullptr, nullptr);
        throw;
    }
    if (depth > 0) return;
    // The list is emptied before the first action runs, so an action may use Transact itself
    // without its commit running the same ones again.
    for (const auto& action : std::exchange(afterCommit, {})) Guarded("accounts", action);
}

void Database::AfterCommit(std::function<void()> action) {
    if (depth == 0) return action();
    afterCommit.push_back(std::move(action));
}

} // namespace pino::practice
