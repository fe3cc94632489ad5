#pragma once
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>

#include "base/Clock.h"

namespace pino {

struct Account {
    int uid = 0;
    std::string name; // what others see; unique
    std::string language = "en";
    bool hasMail = false; // else the account lives on one device only
    bool isNew = true;    // has not been welcomed yet

    int chips = 0;
    int roundsPlayed = 0;
    Clock::WallTime premiumUntil;
    int level = 1;
    int experience = 0; // within the level
    double skill = 0;
    double trust = 1;
    int elo = 1000;
    int leagueScore = 0;
    std::string settings = "{}"; // what the client stored last, as JSON
};

// The people who play here, in a file that only its owner can read. What proves an account (the client sends
// a hash, or a long random password) is worth a password itself, so only a salted, slow hash of it is kept.
class Accounts {
public:
    // Without a file the accounts last as long as this object. Throws when the file cannot be used.
    explicit Accounts(const std::filesystem::path& file = {});
    ~Accounts();

    // The salt that the client mixes into the password. Unknown addresses get one too, always the same, so
    // that nobody can find out who has an account.
    std::string SaltOf(std::string_view mail);

    // `model` holds what a new account starts with; its name is made up here. None: the address is taken.
    std::optional<int> Register(Account model, std::string_view mail, std::string_view proof,
                                std::string_view salt);
    int RegisterAnonymous(Account model, std::string_view proof);
    // Gives an anonymous account a mail address; false when the address is taken or the account has one.
    bool Claim(int uid, std::string_view mail, std::string_view proof, std::string_view salt);

    std::optional<int> LogIn(std::string_view mail, std::string_view proof);
    // Another password for this address. The old one stays until one of the two is used: else anybody could lock
    // others out. None: nobody has this address.
    std::optional<int> OfferPassword(std::string_view mail, std::string_view proof);
    std::optional<int> LogInAnonymous(int uid, std::string_view proof);

    // Everybody who asks for an account while somebody has it gets the same object; none for an unknown one.
    std::shared_ptr<Account> Find(int uid);
    void Save(const Account& account);

private:
    class Database;
    std::unique_ptr<Database> database;
    std::unordered_map<int, std::weak_ptr<Account>> inUse;
};

// A plausible address; whether it exists nobody can tell.
bool IsMailAddress(std::string_view text);

} // namespace pino
