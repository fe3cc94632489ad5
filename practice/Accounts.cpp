/*
 * Keeps the players' accounts in the database: registration, login, passwords, addresses and
 * names. Find hands out one shared Account per player while anybody holds it, and inUse remembers
 * it by a weak pointer. Changes to name and address go to the database first and reach that object
 * after the commit; progress and settings go the other way, from the object to the database
 * through Save. Chips and premium time belong to the ledger, whose callback keeps loaded accounts
 * up to date. Passwords arrive as proofs and are stored only as salted hashes.
 */
#include "practice/Accounts.h"

#include <algorithm>
#include <array>
#include <openssl/crypto.h>
#include <stdexcept>

#include "base/Crypto.h"
#include "practice/Database.h"
#include "practice/Ledger.h"
#include "practice/Names.h"
#include "practice/login/Hasher.h"
#include "practice/pictures/Animals.h"

namespace pino::practice {

namespace {

// The sizes come first because CRYPTO_memcmp reads the same number of bytes from both. Its time
// does not depend on where they differ.
bool IsSame(const std::string& hash, const std::string& expected) {
    return hash.size() == expected.size() && CRYPTO_memcmp(hash.data(), expected.data(), hash.size()) == 0;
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
    // The low four bits choose among 16 words, so both lists must stay full. A byte of 147 gives
    // 147 & 15 = 3, which is Froher or Merry.
    return std::string((isGerman ? germanFirst : englishFirst)[random[0] & 15]) + " " +
           (isGerman ? animal.german : animal.english);
}

} // namespace

// The secret is kept from the first start on, so the letters made from it stay the same after a
// restart. The ledger's callback holds this object and must not be called after its end. It
// touches loaded accounts only; others get their balances in Find. The premium balance is a point
// in time, in seconds since the epoch.
Accounts::Accounts(Database& aDatabase, Ledger& aLedger, Hasher& aHasher)
    : database(aDatabase), ledger(aLedger), hasher(aHasher) {
    database.Run("INSERT OR IGNORE INTO secrets VALUES ('salts', ?)", SecureRandom::Letters(32));
    KeepLooks();
    ledger.onChange = [this](const std::string& owner, const std::string& good, std::int64_t balance) {
        const auto found = inUse.find(std::atoi(owner.c_str()));
        const auto account = found == inUse.end() ? nullptr : found->second.lock();
        if (!account) return;
        if (good == goods::CHIPS) account->chips = int(balance);
        if (good == goods::PREMIUM) account->premiumUntil = Clock::WallTime(std::chrono::seconds(balance));
    };
}

Accounts::~Accounts() = default;

// Of names that are older than the rule: who looks like somebody else already stays as he is.
void Accounts::KeepLooks() {
    // The names are read to the end before the first update, so the table does not change under
    // the query. A row whose look is taken keeps its null and is tried again at the next start.
    std::vector<std::pair<std::int64_t, std::string>> names;
    for (auto row = database.Query("SELECT uid, name FROM accounts WHERE look IS NULL"); row.Next();)
        names.emplace_back(row.Number(0), row.Text(1));
    for (const auto& [uid, name] : names)
        database.Run("UPDATE OR IGNORE accounts SET look = ? WHERE uid = ?", LookOf(name), uid);
}

// An address without an account gets an answer too, and the same one each time, because it is made
// from the address and the stored secret.
std::string Accounts::SaltOf(std::string_view mail) {
    const std::string address = Normal(mail);
    auto known = database.Query("SELECT salt FROM accounts WHERE mail = ?", address);
    if (known.Next()) return known.Text(0);
    return LettersFor(address);
}

std::string Accounts::LettersFor(const std::string& text) {
    auto secret = database.Query("SELECT value FROM secrets WHERE name = 'salts'");
    secret.Next();
    const std::string digest = Sha256(secret.Text(0) + text);
    std::string letters;
    // Sixteen groups of four hex digits use up the 64 of the digest. Each becomes one of 52
    // letters: 0019 is 25 and gives z, 001b is 27 and gives B, 0035 is 53, wraps to 1 and gives b.
    for (std::size_t i = 0; i < 16; ++i) {
        const int number = std::stoi(digest.substr(4 * i, 4), nullptr, 16) % 52;
        letters += char(number < 26 ? 'a' + number : 'A' + number - 26);
    }
    return letters;
}

// Mail is a template parameter so that nullptr can be stored as null for an anonymous player.
// Gives the new uid, or nothing when the address is taken.
template <class Mail>
std::optional<int> Accounts::Insert(std::string_view language, const Mail& mail, const Proof& proof,
                                    std::string_view salt) {
    const std::string made = MakeUpName(language);
    // Names are often taken; a number makes them one's own.
    for (int number = 1; number < 100000; ++number) {
        const std::string name = number == 1 ? made : made + " " + std::to_string(number);
        const std::string look = LookOf(name);
        // Both the name and its look must be free. After Quick Fox come Quick Fox 2, Quick Fox 3
        // and so on.
        if (database.Query("SELECT 1 FROM accounts WHERE name = ? OR look = ?", name, look).Next()) continue;
        // A fresh Account supplies the starting values, so they are defined in one place.
        const Account model;
        try {
            database.Run("INSERT INTO accounts (name, look, mail, salt, proof_salt, proof_hash, language, is_new, rounds, "
                         "level, experience, skill, trust, elo, league_score, settings) "
                         "VALUES (?, ?, ?, ?, ?, ?, ?, 1, ?, ?, ?, ?, ?, ?, ?, ?)",
                         name, look, mail, salt, proof.salt, proof.hash, language, model.roundsPlayed, model.level, model.experience,
                         model.skill, model.trust, model.elo, model.leagueScore, model.settings);
        } catch (const DatabaseError& error) {
            // The name and look were just found to be free, so a taken value is put down to the
            // address, and another number would not help.
            if (error.IsTaken()) return {};
            throw;
        }
        return int(database.LastId());
    }
    throw std::runtime_error("accounts: no names left");
}

std::optional<int> Accounts::Register(std::string_view language, std::string_view mail, std::string_view proof,
                                      std::string_view salt) {
    return Insert(language, Normal(mail), MakeProof(mail, proof), salt);
}

int Accounts::RegisterAnonymous(std::string_view language, std::string_view proof) {
    const std::string salt = SecureRandom::Letters(16);
    // HashRandom must match the check in LogInAnonymous. A null address collides with no other, so
    // a result is expected here; value() throws if there is none.
    return Insert(language, nullptr, Proof{salt, Hasher::HashRandom(proof, salt)}, "").value();
}

// The salt is the same when the request is looked at again, once the hash is ready.
Accounts::Proof Accounts::MakeProof(std::string_view mail, std::string_view proof) {
    // The prefix keeps this salt apart from the letters that SaltOf gives for the same address. A
    // random salt would ask for a different hash on the second look.
    const std::string salt = LettersFor("proof of " + Normal(mail));
    return {salt, hasher.HashPassword(proof, salt)};
}

// Turns an anonymous account into one with an address. The condition on mail makes a second claim
// change no row, which gives false, as does an address that is taken. The hash is asked for before
// anything is written.
bool Accounts::Claim(int uid, std::string_view mail, std::string_view proof, std::string_view salt) {
    const auto [proofSalt, hash] = MakeProof(mail, proof);
    try {
        if (!database.Run("UPDATE accounts SET mail = ?, salt = ?, proof_salt = ?, proof_hash = ? "
                          "WHERE uid = ? AND mail IS NULL",
                          Normal(mail), salt, proofSalt, hash, uid))
            return false;
    } catch (const DatabaseError& error) {
        if (error.IsTaken()) return false;
        throw;
    }
    // Find runs now and the callback holds the account until the commit, so a change that is
    // rolled back never shows in it.
    database.AfterCommit([account = Find(uid)] { account->hasMail = true; });
    return true;
}

// False for an unknown or anonymous account, without hashing anything.
bool Accounts::IsPassword(int uid, std::string_view proof) {
    auto row = database.Query("SELECT proof_salt, proof_hash FROM accounts WHERE uid = ? AND mail IS NOT NULL", uid);
    return row.Next() && IsSame(hasher.HashPassword(proof, row.Text(0)), row.Text(1));
}

// The proof's salt depends on the address, so that is read first. An offered password that is
// still open ends here, or it could replace the new one later.
void Accounts::ChangePassword(int uid, std::string_view proof, std::string_view salt) {
    const auto [proofSalt, hash] = MakeProof(MailOf(uid), proof);
    database.Run("UPDATE accounts SET salt = ?, proof_salt = ?, proof_hash = ? WHERE uid = ?", salt, proofSalt, hash, uid);
    database.Run("DELETE FROM offered_passwords WHERE uid = ?", uid);
}

// A new address means a new salt for the proof, so the password has to be hashed again and the
// caller must bring its proof. The salt column stays as it is. An open offer was hashed with the
// old proof salt and could no longer match, so it goes too.
bool Accounts::ChangeMail(int uid, std::string_view mail, std::string_view proof) {
    const auto [proofSalt, hash] = MakeProof(mail, proof);
    try {
        database.Run("UPDATE accounts SET mail = ?, proof_salt = ?, proof_hash = ? WHERE uid = ?", Normal(mail), proofSalt,
                     hash, uid);
    } catch (const DatabaseError& error) {
        if (error.IsTaken()) return false;
        throw;
    }
    database.Run("DELETE FROM offered_passwords WHERE uid = ?", uid);
    return true;
}

std::string Accounts::MailOf(int uid) {
    auto row = database.Query("SELECT mail FROM accounts WHERE uid = ?", uid);
    return row.Next() ? row.Text(0) : "";
}

// False when the name or its look belongs to somebody else. The uid must exist, since the callback
// writes to the account that Find returns.
bool Accounts::Rename(int uid, const std::string& name) {
    try {
        database.Run("UPDATE accounts SET name = ?, look = ? WHERE uid = ?", name, LookOf(name), uid);
    } catch (const DatabaseError& error) {
        if (error.IsTaken()) return false;
        throw;
    }
    database.AfterCommit([account = Find(uid), name] { account->name = name; });
    return true;
}

std::optional<int> Accounts::LogIn(std::string_view mail, std::string_view proof) {
    int uid = 0;
    std::string salt = "unknown", expected, offered;
    if (auto row = database.Query("SELECT accounts.uid, proof_salt, proof_hash, hash FROM accounts "
                                  "LEFT JOIN offered_passwords ON offered_passwords.uid = accounts.uid WHERE mail = ?",
                                  Normal(mail));
        row.Next())
        uid = int(row.Number(0)), salt = row.Text(1), expected = row.Text(2), offered = row.Text(3);
    // An unknown account takes as long as a wrong password.
    const std::string hash = hasher.HashPassword(proof, salt);
    // Offers of the first version were hashed like passwords.
    const bool isOffered = IsSame(Hasher::HashRandom(proof, salt), offered) || IsSame(hash, offered);
    // Either the account's password or an offered one will do; without an offer that text is empty
    // and matches no hash.
    if (!uid || (!isOffered && !IsSame(hash, expected))) return {};
    if (!offered.empty())
        database.Keep([=, this] {
            // An offered password becomes the real one when it is first used. A login with the old
            // password leaves that in place and only drops the offer.
            if (isOffered) database.Run("UPDATE accounts SET proof_hash = ? WHERE uid = ?", hash, uid);
            database.Run("DELETE FROM offered_passwords WHERE uid = ?", uid);
        });
    return uid;
}

// Puts a second password beside the current one, which stays valid until LogIn sees the offer
// used. A newer offer replaces the older. It is hashed with the account's own proof salt, because
// LogIn checks both passwords with that one.
std::optional<int> Accounts::OfferPassword(std::string_view mail, std::string_view proof) {
    auto row = database.Query("SELECT uid, proof_salt FROM accounts WHERE mail = ?", Normal(mail));
    if (!row.Next()) return {};
    const int uid = int(row.Number(0));
    database.Run("INSERT OR REPLACE INTO offered_passwords VALUES (?, ?)", uid, Hasher::HashRandom(proof, row.Text(1)));
    return uid;
}

// Works only while the account has no address; after Claim the player must use LogIn.
std::optional<int> Accounts::LogInAnonymous(int uid, std::string_view proof) {
    auto row = database.Query("SELECT proof_salt, proof_hash FROM accounts WHERE uid = ? AND mail IS NULL", uid);
    if (!row.Next() || !IsSame(Hasher::HashRandom(proof, row.Text(0)), row.Text(1))) return {};
    return uid;
}

// Gives the loaded account if anybody still holds it, so that all holders see the same changes;
// otherwise it is read anew. Null means that there is no such account.
std::shared_ptr<Account> Accounts::Find(int uid) {
    if (const auto known = inUse.find(uid); known != inUse.end())
        if (auto account = known->second.lock()) return account;
    auto row = database.Query("SELECT name, language, mail IS NOT NULL, is_new, rounds, level, experience, skill, trust, "
                              "elo, league_score, settings FROM accounts WHERE uid = ?",
                              uid);
    if (!row.Next()) return nullptr;
    // Entries whose accounts were let go are swept out at each load, so the map does not grow with
    // every player ever seen.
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
    account->chips = int(ledger.Balance(account->Uid(), goods::CHIPS));
    account->premiumUntil =
        Clock::WallTime(std::chrono::seconds(ledger.Balance(account->Uid(), goods::PREMIUM)));
    // The account is complete before others can find it. A callback must not call Find for the
    // same uid, which is not in inUse yet and would be loaded again.
    for (const auto& complete : onUse) complete(*account);
    inUse[uid] = account;
    return account;
}

// Runs the function for accounts already loaded and keeps it for later ones, so the order of
// registration and loading does not matter. The function must not load accounts, as that changes
// the map during the loop.
void Accounts::OnUse(std::function<void(Account&)> complete) {
    for (const auto& [uid, known] : inUse)
        if (const auto account = known.lock()) complete(*account);
    onUse.push_back(std::move(complete));
}

// Waits for the commit, so an account whose deletion is rolled back stays known. Whoever still
// holds the object keeps it, but the next Find asks the database.
void Accounts::Forget(int uid) {
    database.AfterCommit([=, this] { inUse.erase(uid); });
}

void Accounts::Save(int uid) {
    // Holding the account keeps it alive until it is written. Its values are read when the
    // function runs, so changes made up to then are included. Name and address are left out, since
    // they have their own methods.
    database.Keep([this, kept = Find(uid)] {
        if (!kept) return; // was deleted
        const Account& account = *kept;
        database.Run("UPDATE accounts SET language = ?, is_new = ?, rounds = ?, level = ?, experience = ?, skill = ?, "
                 "trust = ?, elo = ?, league_score = ?, settings = ? WHERE uid = ?",
                 account.language, account.isNew, account.roundsPlayed, account.level, account.experience, account.skill,
                 account.trust, account.elo, account.leagueScore, account.settings, account.uid);
    });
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

// Exactly 64 lower-case hex digits, the length of a SHA-256 digest. Capitals are refused, because
// the proof is hashed as text and another spelling would give another hash.
bool IsPasswordProof(std::string_view text) {
    return text.size() == 64 && text.find_first_not_of("0123456789abcdef") == text.npos;
}

} // namespace pino::practice
