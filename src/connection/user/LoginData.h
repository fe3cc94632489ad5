#pragma once
#include <string>

namespace pino {

enum class LoginType { MAIL, FACEBOOK, ANONYMOUS, APPLE };

// What the next start does. The numbers are stored.
enum class AutoLoginType { FIRST_TIME, MANUAL, MAIL, FACEBOOK, ANONYMOUS, GUEST, APPLE };

// The account in use, for all contexts. Session and password are secrets.
struct LoginData {
    std::string mail;     // or the uid of an anonymous account
    std::string session;  // empty when nobody is logged in
    std::string password; // as it is sent: the hash, or an anonymous account's password
    std::string refused;  // the kept one, once the service has not taken it: he may have changed it elsewhere
    std::string salt;
    // Of a mail login that has not succeeded: the player need not enter it again, until he plays.
    std::string triedMail;
    bool hasFacebookAccount = false; // he plays without one, and has heard of it: the login leads him there
    // What the service has not heard yet: his next login tells it.
    struct ChosenLanguage {
        std::string code, uid; // without uid it was chosen at the login, by whoever comes next
        bool IsOf(const std::string& player) const { return !code.empty() && (uid.empty() || uid == player); }
    } chosenLanguage;
    bool firstGameLogin = false, firstAccountLogin = false;
    bool verified = false; // the mail address
    bool hasAnsweredClaim = false; // whether he wants an account: nobody is asked twice while the program runs
    int mailStatus = 0;    // of the mail address, as the page around the client tells it
    LoginType loginType = LoginType::MAIL;

    // One that the player knows, and needs for another address. Who comes from elsewhere has none here.
    bool HasPassword() const { return loginType == LoginType::MAIL; }
    // What others see of a player takes an account: he has none.
    bool LacksAccount() const { return loginType == LoginType::ANONYMOUS && !verified; }
};

} // namespace pino
