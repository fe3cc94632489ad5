#pragma once
#include <concepts>
#include <cstdint>
#include <deque>
#include <filesystem>
#include <functional>
#include <initializer_list>
#include <map>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace pino::practice {

class Database;

struct DatabaseError : std::runtime_error {
    DatabaseError(int aCode, const std::string& text) : std::runtime_error("database: " + text), code(aCode) {}
    const int code; // SQLite's
    bool IsTaken() const;   // a name or a key exists already
    bool IsPassing() const; // a full disk, or another program that has locked the file: later it may work
    bool IsDamage() const;
};

// The answer to a question, row by row:
//
//     for (auto row = database.Query("SELECT name, chips FROM clans WHERE leader = ?", uid); row.Next();)
//         clans.push_back({row.Text(0), row.Number(1)});
class Rows {
public:
    Rows(Database& aDatabase, const char* sql);
    template <class... Args>
    Rows(Database& aDatabase, const char* sql, const Args&... values) : Rows(aDatabase, sql) {
        (Add(values), ...);
    }
    ~Rows();
    Rows(const Rows&) = delete;

    bool Next();
    std::int64_t Number(int column) const;
    double Real(int column) const;
    std::string Text(int column) const;
    int Columns() const;
    std::string Name(int column) const;

private:
    void Add(std::integral auto value) { AddNumber(std::int64_t(value)); }
    void Add(std::floating_point auto value) { AddReal(value); }
    void Add(std::string_view text) { AddText(text); }
    void Add(std::nullptr_t) { ++added; }
    void AddNumber(std::int64_t value);
    void AddReal(double value);
    void AddText(std::string_view text);

    Database& database;
    sqlite3_stmt* statement = nullptr;
    int added = 0;
    std::string question;
};

// What the service keeps, in a file that only its owner can read. Players take that file from one version to the next:
// tables change by steps that are added at the end of their list, and never by changing a step.
class Database {
public:
    // Without a file it lasts as long as this object. What is no database of ours is set aside, for whoever can mend it,
    // and a new file takes its place. Throws when nothing can be written.
    explicit Database(const std::filesystem::path& file = {});
    ~Database();
    Database(const Database&) = delete;

    // Takes the feature's tables to their newest form; steps that this file has seen are left out. Tables are named
    // after their feature and have a column "uid" where they belong to a player.
    void Build(std::string_view feature, std::initializer_list<const char*> steps);

    // Values go into the question marks; outside texts never into the text of a question.
    template <class... Args>
    Rows Query(const char* sql, const Args&... values) {
        return Rows(*this, sql, values...);
    }
    // Returns how many rows were changed.
    template <class... Args>
    int Run(const char* sql, const Args&... values) {
        Rows rows(*this, sql, values...);
        rows.Next();
        return ChangedRows();
    }
    std::int64_t LastId() const; // of the last row that was inserted

    // For what has happened already and must not get lost, such as the result of a game: written now or, while that is
    // impossible, as soon as it can be. Takes what it writes with it by value; happens completely or not at all. Inside
    // Transact it is a part of that.
    void Keep(std::function<void()> write);
    // What waits goes first: nobody spends what an earlier change has taken. Also before the features end, which it needs.
    bool WriteWaiting();

    // All of it or, when something is thrown, nothing. May stand inside another.
    void Transact(const std::function<void()>& work);
    // For copies in memory: they change once the transaction around is complete, and not when it fails.
    void AfterCommit(std::function<void()> action);

    // Where a damaged file went; empty when there was none.
    const std::filesystem::path& SetAside() const { return setAside; }
    // For tests: comes before each write, and what it throws is as if the file had failed.
    std::function<void()> beforeWrite;

private:
    friend class Rows;
    void Open(const std::filesystem::path& file);
    void Close();
    void Update();
    void Check(int result) const;
    int ChangedRows() const;

    sqlite3* handle = nullptr;
    std::multimap<std::string, sqlite3_stmt*, std::less<>> idle; // questions that were asked before, ready to be asked again
    int depth = 0;
    std::vector<std::function<void()>> afterCommit;
    std::deque<std::function<void()>> waiting;
    bool isCatchingUp = false;
    std::string lastError;
    std::filesystem::path setAside;
};

} // namespace pino::practice
