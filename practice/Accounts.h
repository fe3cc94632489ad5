#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "base/Clock.h"

namespace pino::practice {

class Database;
class Hasher;
class Ledger;

struct Account {
    int uid = 0;      // below 0 for computer players
    std::string name; // what others see; nobody else's looks like it
    std::string language = "en";
    bool ReadsGerman() const { return language.starts_with("de"); }
    bool hasMail = false; // else the account lives on one device only
    bool isVerified = false; // the address was confirmed: some things need that
    bool isNew = true;    // has not been welcomed yet

    int roundsPlayed = 0;
    int level = 1;
    int experience = 0; // within the level
    double skill = 0;
    double trust = 1;
    int elo = 1000;
    int leagueScore = 0, leagueRounds = 0; // of the quarter
    std::string settings = "{}"; // what the client stored last, as JSON

    // What the ledger says. Only that changes them.
    int chips = 0;
    Clock::WallTime premiumUntil;

    Clock::WallTime subscribedUntil; // a store prolongs the premium time then

    // Kept by their features, which fill them when the account comes into use: see Accounts::OnUse.
    bool isAdmin = false; // may change his own values
    std::string picture; // its address; without one it comes from avatar_get.php
    struct {
        std::string table = "tbl_2", cardBack = "cb_1", shape = "avts_0", frame = "avtf_0_0";
    } look;
    std::string& ItemOf(int type) { return type == 1 ? look.table : type == 2 ? look.cardBack : type == 3 ? look.shape : look.frame; }
    struct {
        int id = 0; // 0: none
        std::string name, tag, picture;
        Clock::WallTime leagueEnd; // until when its ticket holds
    } clan;

    // "17", or "npc3": as clients and the ledger name players. To clients computer players are people like others: they
    // can be written to and have friends.
    static constexpr std::string_view COMPUTER = "npc";
    std::string Uid() const { return uid < 0 ? std::string(COMPUTER) + std::to_string(-uid) : std::to_string(uid); }
    bool HasPremium(const Clock& clock) const { return premiumUntil > clock.Now(); }
};

// The people who play here. What proves an account (the client sends a hash, or a long random password) is worth a
// password itself, so only a salted, slow hash of it is kept.
class Accounts {
public:
    Accounts(Database& database, Ledger& ledger, Hasher& hasher);
    ~Accounts();

    // The salt that the client mixes into the password. Unknown addresses get one too, always the same, so
    // that nobody can find out who has an account.
    std::string SaltOf(std::string_view mail);

    // The name is made up here. None: the address is taken.
    std::optional<int> Register(std::string_view language, std::string_view mail, std::string_view proof,
                                std::string_view salt);
    int RegisterAnonymous(std::string_view language, std::string_view proof);
    // Gives an anonymous account a mail address; false when the address is taken or the account has one.
    bool Claim(int uid, std::string_view mail, std::string_view proof, std::string_view salt);

    std::optional<int> LogIn(std::string_view mail, std::string_view proof);
    // Another password, of random letters, for this address. The old one stays until one of the two is used: else
    // anybody could lock others out. None: nobody has this address.
    std::optional<int> OfferPassword(std::string_view mail, std::string_view proof);
    std::optional<int> LogInAnonymous(int uid, std::string_view proof);

    // Whether this proves the account once more.
    bool IsPassword(int uid, std::string_view proof);
    void ChangePassword(int uid, std::string_view proof, std::string_view salt);
    // The password stays: `proof` is what it is now. False when somebody else has this address.
    bool ChangeMail(int uid, std::string_view mail, std::string_view proof);
    std::string MailOf(int uid); // empty for anonymous accounts
    // False: somebody else has this name, or one that looks like it.
    bool Rename(int uid, const std::string& name);

    // Everybody who asks for an account while somebody has it gets the same object; none for an unknown one.
    std::shared_ptr<Account> Find(int uid);
    // Writes the object that everybody shares: all but name, mail, and what the ledger keeps. Never lost: see
    // Database::Keep.
    void Save(int uid);
    // It was deleted. Whoever still has the object keeps it; nothing of it is written any more.
    void Forget(int uid);
    // Completes each account that comes into use by what a feature keeps for it, and those that tables of the last run
    // have brought already.
    void OnUse(std::function<void(Account&)> complete);

private:
    struct Proof {
        std::string salt, hash;
    };
    template <class Mail>
    std::optional<int> Insert(std::string_view language, const Mail& mail, const Proof& proof, std::string_view salt);
    void KeepLooks();
    Proof MakeProof(std::string_view mail, std::string_view proof);

    // 16 letters, always the same for the same text; nobody else can tell them.
    std::string LettersFor(const std::string& text);

    Database& database;
    Ledger& ledger;
    Hasher& hasher;
    std::unordered_map<int, std::weak_ptr<Account>> inUse;
    std::vector<std::function<void(Account&)>> onUse;
};

// A plausible address; whether it exists nobody can tell.
bool IsMailAddress(std::string_view text);
// What clients make of a password, which they never send itself.
bool IsPasswordProof(std::string_view text);

} // namespace pino::practice
