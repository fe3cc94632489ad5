#include "practice/Accounts.h"

#include <algorithm>
#include <array>
#include <fstream>
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <sqlite3.h>
#include <stdexcept>

#include "base/Crypto.h"
#include "base/Encoding.h"
#include "practice/Animals.h"

namespace pino {

namespace {

// Slow, since what people choose can be guessed. The long random text of an anonymous account cannot.
constexpr int passwordRounds = 20000, randomRounds = 1;

std::string Hash(std::string_view proof, std::string_view salt, int rounds) {
    std::array<unsigned char, 32> hash;
    if (PKCS5_PBKDF2_HMAC(proof.data(), int(proof.size()),
                          reinterpret_cast<const unsigned char*>(salt.data()), int(salt.size()), rounds,
                          EVP_sha256(), int(hash.size()), hash.data()) != 1) {
        throw std::runtime_error("this system cannot hash passwords");
    }
    return ToHex({reinterpret_cast<const char*>(hash.data()), hash.size()});
}

std::string Normal(std::string_view mail) {
    std::string text(mail);
    for (char& c : text)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return text;
}

// Two words that nobody needs to think up, in the player's language.
std::string MakeUpName(std::string_view language) {
    using Words = std::array<const char*, 16>;
    static constexpr Words germanFirst{"Flinker",  "Schlauer", "Kluger",   "Froher", "Stiller", "Mutiger",
                                       "Listiger", "Sanfter",  "Munterer", "Wacher", "Kecker",  "Edler",
                                       "Lustiger", "Treuer",   "Weiser",   "Heller"};
    static constexpr Words englishFirst{"Quick", "Clever", "Lucky", "Merry",  "Quiet", "Brave",
                                        "Sly",   "Gentle", "Witty", "Bright", "Swift", "Noble",
                                        "Jolly", "Loyal",  "Wise",  "Sunny"};
    const std::string random = SecureRandom::Bytes(2);
    const bool isGerman = language.starts_with("de");
    const Animal& animal = ANIMALS[(random[1] & 255) % NAMED_ANIMALS];
    return std::string((isGerman ? germanFirst : englishFirst)[random[0] & 15]) + " " +
           (isGerman ? animal.german : animal.english);
}

std::int64_t ToSeconds(Clock::WallTime time) {
    return std::chrono::duration_cast<std::chrono::seconds>(time.time_since_epoch()).count();
}

} // namespace

// --- The database

class Accounts::Database {
public:
    explicit Database(const std::filesystem::path& file) {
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
        Run("CREATE TABLE IF NOT EXISTS secrets (name TEXT PRIMARY KEY, value TEXT NOT NULL)");
        Run("CREATE TABLE IF NOT EXISTS accounts ("
            "uid INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT NOT NULL UNIQUE, mail TEXT UNIQUE, "
            "salt TEXT, proof_salt TEXT NOT NULL, proof_hash TEXT NOT NULL, "
            "language TEXT NOT NULL, is_new INTEGER NOT NULL, chips INTEGER NOT NULL, rounds INTEGER NOT "
            "NULL, "
            "premium_until INTEGER NOT NULL, level INTEGER NOT NULL, experience INTEGER NOT NULL, "
            "skill REAL NOT NULL, trust REAL NOT NULL, elo INTEGER NOT NULL, league_score INTEGER NOT NULL, "
            "settings TEXT NOT NULL)");
        Run("CREATE TABLE IF NOT EXISTS offered_passwords (uid INTEGER PRIMARY KEY, hash TEXT NOT NULL)");
    }
    ~Database() { sqlite3_close_v2(handle); }

    class Statement {
    public:
        template <class... Args>
        Statement(Database& aDatabase, const char* sql, const Args&... arguments) : database(aDatabase) {
            database.Check(sqlite3_prepare_v2(database.handle, sql, -1, &statement, nullptr));
            int index = 0;
            (Bind(++index, arguments), ...);
        }
        ~Statement() { sqlite3_finalize(statement); }
        Statement(const Statement&) = delete;

        // Whether there is a (next) row.
        bool Next() {
            const int result = sqlite3_step(statement);
            if (result != SQLITE_ROW && result != SQLITE_DONE) database.Check(result);
            return result == SQLITE_ROW;
        }
        // False when a name or an address exists already.
        bool TryRun() {
            const int result = sqlite3_step(statement);
            if ((result & 0xff) == SQLITE_CONSTRAINT) return false;
            if (result != SQLITE_DONE) database.Check(result);
            return true;
        }
        std::int64_t Number(int column) const { return sqlite3_column_int64(statement, column); }
        double Real(int column) const { return sqlite3_column_double(statement, column); }
        std::string Text(int column) const {
            const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
            return text ? std::string(text, sqlite3_column_bytes(statement, column)) : "";
        }

    private:
        void Bind(int index, std::int64_t value) {
            database.Check(sqlite3_bind_int64(statement, index, value));
        }
        void Bind(int index, int value) { Bind(index, std::int64_t(value)); }
        void Bind(int index, bool value) { Bind(index, std::int64_t(value)); }
        void Bind(int index, double value) { database.Check(sqlite3_bind_double(statement, index, value)); }
        void Bind(int index, std::string_view value) {
            database.Check(
                sqlite3_bind_text(statement, index, value.data(), int(value.size()), SQLITE_TRANSIENT));
        }
        void Bind(int index, std::nullptr_t) { database.Check(sqlite3_bind_null(statement, index)); }

        Database& database;
        sqlite3_stmt* statement = nullptr;
    };

    void Run(const char* sql) { Check(sqlite3_exec(handle, sql, nullptr, nullptr, nullptr)); }
    void Check(int result) const {
        if (result != SQLITE_OK) throw std::runtime_error(std::string("accounts: ") + sqlite3_errmsg(handle));
    }
    int ChangedRows() const { return sqlite3_changes(handle); }
    int LastUid() const { return int(sqlite3_last_insert_rowid(handle)); }

    template <class Mail>
    std::optional<int> Insert(const Account& model, const Mail& mail, std::string_view proof,
                              std::string_view salt) {
        const std::string proofSalt = SecureRandom::Letters(16),
                          hash = Hash(proof, proofSalt,
                                      std::same_as<Mail, std::nullptr_t> ? randomRounds : passwordRounds);
        const std::string made = MakeUpName(model.language);
        // Names are often taken; a number makes them one's own.
        for (int number = 1; number < 100000; ++number) {
            const std::string name = number == 1 ? made : made + " " + std::to_string(number);
            if (Statement(*this, "SELECT 1 FROM accounts WHERE name = ?", std::string_view(name)).Next())
                continue;
            Statement insert(
                *this,
                "INSERT INTO accounts (name, mail, salt, proof_salt, proof_hash, language, is_new, "
                "chips, rounds, premium_until, level, experience, skill, trust, elo, league_score, "
                "settings) VALUES (?, ?, ?, ?, ?, ?, 1, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)",
                std::string_view(name), mail, salt, std::string_view(proofSalt), std::string_view(hash),
                std::string_view(model.language), model.chips, model.roundsPlayed,
                ToSeconds(model.premiumUntil), model.level, model.experience, model.skill, model.trust,
                model.elo, model.leagueScore, std::string_view(model.settings));
            if (!insert.TryRun()) return {};
            return LastUid();
        }
        throw std::runtime_error("accounts: no names left");
    }

    // `row` holds uid, proof_salt and the hashes that count, of the account in question. Tells which one it is.
    struct Proven {
        int uid = 0;
        int hash = 0;
    };
    static std::optional<Proven> Prove(Statement& row, std::string_view proof, int rounds, int hashes = 1) {
        // An unknown account takes as long as a wrong password.
        const bool exists = row.Next();
        const std::string hash = Hash(proof, exists ? row.Text(1) : "unknown", rounds);
        for (int i = 0; exists && i < hashes; ++i) {
            const std::string expected = row.Text(2 + i);
            if (hash.size() == expected.size() && CRYPTO_memcmp(hash.data(), expected.data(), hash.size()) == 0)
                return Proven{int(row.Number(0)), i};
        }
        return {};
    }

private:
    sqlite3* handle = nullptr;
};

// --- Accounts

Accounts::Accounts(const std::filesystem::path& file) : database(std::make_unique<Database>(file)) {
    Database::Statement(*database, "INSERT OR IGNORE INTO secrets VALUES ('salts', ?)",
                        std::string_view(SecureRandom::Letters(32)))
        .TryRun();
}

Accounts::~Accounts() = default;

std::string Accounts::SaltOf(std::string_view mail) {
    const std::string address = Normal(mail);
    Database::Statement known(*database, "SELECT salt FROM accounts WHERE mail = ?",
                              std::string_view(address));
    if (known.Next()) return known.Text(0);
    Database::Statement secret(*database, "SELECT value FROM secrets WHERE name = 'salts'");
    secret.Next();
    const std::string digest = Sha256(secret.Text(0) + address);
    std::string salt;
    for (std::size_t i = 0; i < 16; ++i) {
        const int number = std::stoi(digest.substr(4 * i, 4), nullptr, 16) % 52;
        salt += char(number < 26 ? 'a' + number : 'A' + number - 26);
    }
    return salt;
}

std::optional<int> Accounts::Register(Account model, std::string_view mail, std::string_view proof,
                                      std::string_view salt) {
    return database->Insert(model, std::string_view(Normal(mail)), proof, salt);
}

int Accounts::RegisterAnonymous(Account model, std::string_view proof) {
    return database->Insert(model, nullptr, proof, "").value();
}

bool Accounts::Claim(int uid, std::string_view mail, std::string_view proof, std::string_view salt) {
    const std::string proofSalt = SecureRandom::Letters(16);
    Database::Statement claim(*database,
                              "UPDATE accounts SET mail = ?, salt = ?, proof_salt = ?, proof_hash = ? "
                              "WHERE uid = ? AND mail IS NULL",
                              std::string_view(Normal(mail)), salt, std::string_view(proofSalt),
                              std::string_view(Hash(proof, proofSalt, passwordRounds)), uid);
    if (!claim.TryRun() || database->ChangedRows() == 0) return false;
    Find(uid)->hasMail = true;
    return true;
}

std::optional<int> Accounts::LogIn(std::string_view mail, std::string_view proof) {
    std::optional<Database::Proven> proven;
    {
        Database::Statement row(
            *database,
            "SELECT accounts.uid, proof_salt, proof_hash, hash FROM accounts "
            "LEFT JOIN offered_passwords ON offered_passwords.uid = accounts.uid WHERE mail = ?",
            std::string_view(Normal(mail)));
        proven = Database::Prove(row, proof, passwordRounds, 2);
    }
    if (!proven) return {};
    if (proven->hash == 1)
        Database::Statement(*database,
                            "UPDATE accounts SET proof_hash = (SELECT hash FROM offered_passwords WHERE uid = ?1) "
                            "WHERE uid = ?1",
                            proven->uid)
            .TryRun();
    Database::Statement(*database, "DELETE FROM offered_passwords WHERE uid = ?", proven->uid).TryRun();
    return proven->uid;
}

std::optional<int> Accounts::OfferPassword(std::string_view mail, std::string_view proof) {
    Database::Statement row(*database, "SELECT uid, proof_salt FROM accounts WHERE mail = ?",
                            std::string_view(Normal(mail)));
    // An unknown address takes as long as a known one.
    const bool exists = row.Next();
    const std::string hash = Hash(proof, exists ? row.Text(1) : "unknown", passwordRounds);
    if (!exists) return {};
    const int uid = int(row.Number(0));
    Database::Statement(*database, "INSERT OR REPLACE INTO offered_passwords VALUES (?, ?)", uid,
                        std::string_view(hash))
        .TryRun();
    return uid;
}

std::optional<int> Accounts::LogInAnonymous(int uid, std::string_view proof) {
    Database::Statement row(
        *database, "SELECT uid, proof_salt, proof_hash FROM accounts WHERE uid = ? AND mail IS NULL", uid);
    const auto proven = Database::Prove(row, proof, randomRounds);
    return proven ? std::optional(proven->uid) : std::nullopt;
}

std::shared_ptr<Account> Accounts::Find(int uid) {
    if (const auto known = inUse.find(uid); known != inUse.end())
        if (auto account = known->second.lock()) return account;
    Database::Statement row(
        *database,
        "SELECT name, language, mail IS NOT NULL, is_new, chips, rounds, premium_until, level, "
        "experience, skill, trust, elo, league_score, settings FROM accounts WHERE uid = ?",
        uid);
    if (!row.Next()) return nullptr;
    std::erase_if(inUse, [](const auto& entry) { return entry.second.expired(); });
    auto account = std::make_shared<Account>(
        Account{.uid = uid,
                .name = row.Text(0),
                .language = row.Text(1),
                .hasMail = row.Number(2) != 0,
                .isNew = row.Number(3) != 0,
                .chips = int(row.Number(4)),
                .roundsPlayed = int(row.Number(5)),
                .premiumUntil = Clock::WallTime(std::chrono::seconds(row.Number(6))),
                .level = int(row.Number(7)),
                .experience = int(row.Number(8)),
                .skill = row.Real(9),
                .trust = row.Real(10),
                .elo = int(row.Number(11)),
                .leagueScore = int(row.Number(12)),
                .settings = row.Text(13)});
    inUse[uid] = account;
    return account;
}

void Accounts::Save(const Account& account) {
    Database::Statement(
        *database,
        "UPDATE accounts SET language = ?, is_new = ?, chips = ?, rounds = ?, premium_until = ?, "
        "level = ?, experience = ?, skill = ?, trust = ?, elo = ?, league_score = ?, settings = ? "
        "WHERE uid = ?",
        std::string_view(account.language), account.isNew, account.chips, account.roundsPlayed,
        ToSeconds(account.premiumUntil), account.level, account.experience, account.skill, account.trust,
        account.elo, account.leagueScore, std::string_view(account.settings), account.uid)
        .TryRun();
}

bool IsMailAddress(std::string_view text) {
    const auto at = text.find('@');
    if (at == text.npos || at == 0 || at > 64 || text.size() > 254 || text.find('@', at + 1) != text.npos)
        return false;
    const std::string_view host = text.substr(at + 1);
    const auto dot = host.rfind('.');
    return dot != host.npos && dot > 0 && host.size() - dot > 2 &&
           std::ranges::none_of(text, [](unsigned char c) { return c <= ' ' || c == 127; });
}

} // namespace pino
