#include "practice/Accounts.h"

#include <algorithm>
#include <array>
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <stdexcept>

#include "base/Crypto.h"
#include "base/Encoding.h"
#include "practice/Database.h"
#include "practice/Ledger.h"
#include "practice/pictures/Animals.h"

namespace pino {

using practice::Database;
using practice::Rows;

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

// `row` holds uid, proof_salt and the hashes that count, of the account in question. Tells which one it is.
struct Proven {
    int uid = 0;
    int hash = 0;
};
std::optional<Proven> Prove(Rows& row, std::string_view proof, int rounds, int hashes = 1) {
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

} // namespace

Accounts::Accounts(Database& aDatabase, practice::Ledger& aLedger) : database(aDatabase), ledger(aLedger) {
    database.Run("INSERT OR IGNORE INTO secrets VALUES ('salts', ?)", SecureRandom::Letters(32));
    ledger.onChange = [this](const std::string& owner, const std::string& good, std::int64_t balance) {
        const auto found = inUse.find(std::atoi(owner.c_str()));
        const auto account = found == inUse.end() ? nullptr : found->second.lock();
        if (!account) return;
        if (good == practice::goods::CHIPS) account->chips = int(balance);
        if (good == practice::goods::PREMIUM) account->premiumUntil = Clock::WallTime(std::chrono::seconds(balance));
    };
}

Accounts::~Accounts() = default;

std::string Accounts::SaltOf(std::string_view mail) {
    const std::string address = Normal(mail);
    auto known = database.Query("SELECT salt FROM accounts WHERE mail = ?", address);
    if (known.Next()) return known.Text(0);
    auto secret = database.Query("SELECT value FROM secrets WHERE name = 'salts'");
    secret.Next();
    const std::string digest = Sha256(secret.Text(0) + address);
    std::string salt;
    for (std::size_t i = 0; i < 16; ++i) {
        const int number = std::stoi(digest.substr(4 * i, 4), nullptr, 16) % 52;
        salt += char(number < 26 ? 'a' + number : 'A' + number - 26);
    }
    return salt;
}

template <class Mail>
std::optional<int> Accounts::Insert(std::string_view language, const Mail& mail, std::string_view proof,
                                    std::string_view salt) {
    const std::string proofSalt = SecureRandom::Letters(16),
                      hash = Hash(proof, proofSalt, std::same_as<Mail, std::nullptr_t> ? randomRounds : passwordRounds);
    const std::string made = MakeUpName(language);
    // Names are often taken; a number makes them one's own.
    for (int number = 1; number < 100000; ++number) {
        const std::string name = number == 1 ? made : made + " " + std::to_string(number);
        if (database.Query("SELECT 1 FROM accounts WHERE name = ?", name).Next()) continue;
        const Account model;
        try {
            database.Run("INSERT INTO accounts (name, mail, salt, proof_salt, proof_hash, language, is_new, rounds, level, "
                         "experience, skill, trust, elo, league_score, settings) "
                         "VALUES (?, ?, ?, ?, ?, ?, 1, ?, ?, ?, ?, ?, ?, ?, ?)",
                         name, mail, salt, proofSalt, hash, language, model.roundsPlayed, model.level, model.experience,
                         model.skill, model.trust, model.elo, model.leagueScore, model.settings);
        } catch (const practice::DatabaseError& error) {
            if (error.IsTaken()) return {};
            throw;
        }
        return int(database.LastId());
    }
    throw std::runtime_error("accounts: no names left");
}

std::optional<int> Accounts::Register(std::string_view language, std::string_view mail, std::string_view proof,
                                      std::string_view salt) {
    return Insert(language, Normal(mail), proof, salt);
}

int Accounts::RegisterAnonymous(std::string_view language, std::string_view proof) {
    return Insert(language, nullptr, proof, "").value();
}

bool Accounts::Claim(int uid, std::string_view mail, std::string_view proof, std::string_view salt) {
    const std::string proofSalt = SecureRandom::Letters(16), hash = Hash(proof, proofSalt, passwordRounds);
    try {
        if (!database.Run("UPDATE accounts SET mail = ?, salt = ?, proof_salt = ?, proof_hash = ? "
                          "WHERE uid = ? AND mail IS NULL",
                          Normal(mail), salt, proofSalt, hash, uid))
            return false;
    } catch (const practice::DatabaseError& error) {
        if (error.IsTaken()) return false;
        throw;
    }
    database.AfterCommit([account = Find(uid)] { account->hasMail = true; });
    return true;
}

std::optional<int> Accounts::LogIn(std::string_view mail, std::string_view proof) {
    std::optional<Proven> proven;
    {
        auto row = database.Query("SELECT accounts.uid, proof_salt, proof_hash, hash FROM accounts "
                                  "LEFT JOIN offered_passwords ON offered_passwords.uid = accounts.uid WHERE mail = ?",
                                  Normal(mail));
        proven = Prove(row, proof, passwordRounds, 2);
    }
    if (!proven) return {};
    database.Transact([&] {
        if (proven->hash == 1)
            database.Run("UPDATE accounts SET proof_hash = (SELECT hash FROM offered_passwords WHERE uid = ?1) "
                         "WHERE uid = ?1",
                         proven->uid);
        database.Run("DELETE FROM offered_passwords WHERE uid = ?", proven->uid);
    });
    return proven->uid;
}

std::optional<int> Accounts::OfferPassword(std::string_view mail, std::string_view proof) {
    auto row = database.Query("SELECT uid, proof_salt FROM accounts WHERE mail = ?", Normal(mail));
    // An unknown address takes as long as a known one.
    const bool exists = row.Next();
    const std::string hash = Hash(proof, exists ? row.Text(1) : "unknown", passwordRounds);
    if (!exists) return {};
    const int uid = int(row.Number(0));
    database.Run("INSERT OR REPLACE INTO offered_passwords VALUES (?, ?)", uid, hash);
    return uid;
}

std::optional<int> Accounts::LogInAnonymous(int uid, std::string_view proof) {
    auto row =
        database.Query("SELECT uid, proof_salt, proof_hash FROM accounts WHERE uid = ? AND mail IS NULL", uid);
    const auto proven = Prove(row, proof, randomRounds);
    return proven ? std::optional(proven->uid) : std::nullopt;
}

std::shared_ptr<Account> Accounts::Find(int uid) {
    if (const auto known = inUse.find(uid); known != inUse.end())
        if (auto account = known->second.lock()) return account;
    auto row = database.Query("SELECT name, language, mail IS NOT NULL, is_new, rounds, level, experience, skill, trust, "
                              "elo, league_score, settings FROM accounts WHERE uid = ?",
                              uid);
    if (!row.Next()) return nullptr;
    std::erase_if(inUse, [](const auto& entry) { return entry.second.expired(); });
    auto account = std::make_shared<Account>();
    account->uid = uid;
    account->name = row.Text(0);
    account->language = row.Text(1);
    account->hasMail = row.Number(2) != 0;
    account->isNew = row.Number(3) != 0;
    account->roundsPlayed = int(row.Number(4));
    account->level = int(row.Number(5));
    account->experience = int(row.Number(6));
    account->skill = row.Real(7);
    account->trust = row.Real(8);
    account->elo = int(row.Number(9));
    account->leagueScore = int(row.Number(10));
    account->settings = row.Text(11);
    account->chips = int(ledger.Balance(account->Uid(), practice::goods::CHIPS));
    account->premiumUntil =
        Clock::WallTime(std::chrono::seconds(ledger.Balance(account->Uid(), practice::goods::PREMIUM)));
    for (const auto& complete : onUse) complete(*account);
    inUse[uid] = account;
    return account;
}

void Accounts::Save(const Account& account) {
    database.Run("UPDATE accounts SET language = ?, is_new = ?, rounds = ?, level = ?, experience = ?, skill = ?, "
                 "trust = ?, elo = ?, league_score = ?, settings = ? WHERE uid = ?",
                 account.language, account.isNew, account.roundsPlayed, account.level, account.experience, account.skill,
                 account.trust, account.elo, account.leagueScore, account.settings, account.uid);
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
