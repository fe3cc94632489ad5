/*
 * Creates accounts and opens sessions for three kinds of people: those with a mail address,
 * anonymous ones, and those of the social network. New accounts get their chips and premium time
 * from Endow in the transaction that creates them, so there is no account without them. Logging in
 * checks the proof and ends in OpenSession, while registering by mail or anonymously opens no
 * session. An anonymous account can be claimed later, by mail or through the network, and keeps
 * its uid. Letters that confirm an address are left to AccountCare.
 */
#include "practice/login/Login.h"

#include <nlohmann/json.hpp>

#include "base/Crypto.h"
#include "base/Encoding.h"
#include "integrations/social/IFacebookService.h"
#include "practice/House.h"
#include "practice/login/AccountCare.h"

namespace pino::practice {

using enum BackendErrorType;

namespace {

// What proves an account with a mail address, as clients send it.
struct Proof {
    std::string mail, hash, salt;

    // Throws on bad input, so whoever holds a Proof has passed these checks, before a transaction
    // begins.
    explicit Proof(const GatewayRequest& request)
        : mail(request.Text("mail")), hash(request.Text("pw")), salt(request.Text("salt")) {
        if (!IsMailAddress(mail)) throw ERROR_MAIL_INVALID;
        if (!IsPasswordProof(hash) || salt.empty()) throw ERROR_UNKNOWN;
    }
};

std::string LanguageOf(const GatewayRequest& request) {
    const std::string language = request.Text("lang", 8);
    return language.empty() ? "en" : language;
}

} // namespace

Login::Login(House& aHouse, AccountCare& aCare) : house(aHouse), care(aCare) {
    // For actions of people who have no session yet. Claim is registered without it, because it
    // works on the account of the session.
    constexpr ActionRules forAll{.needsLogin = false, .maxSize = 4096};
    Desk& desk = house.desk;
    desk.OnAction("standalone/get_salt", this, &Login::GetSalt, forAll);
    desk.OnAction("session/create_standalone", this, &Login::LogIn, forAll);
    desk.OnAction("session/create_anonymous", this, &Login::LogInAnonymous, forAll);
    house.database.Build("social login", {"CREATE TABLE social_logins (uid INTEGER PRIMARY KEY, network_name TEXT NOT NULL UNIQUE)"});
    desk.OnAction("session/create_fb", this, &Login::LogInSocial, forAll);
    desk.OnAction("standalone/register", this, &Login::Register, forAll);
    desk.OnAction("standalone/register_anonymous", this, &Login::RegisterAnonymous, forAll);
    desk.OnAction("standalone/forgot_password", this, &Login::ForgotPassword, forAll);
    desk.OnAction("standalone/claim_anonymous", this, &Login::Claim);
    desk.OnWelcome(this, &Login::Welcome);
}

void Login::GetSalt(const GatewayRequest& request, Json& answer) {
    // The client needs the salt for its proof, which is made as in ForgotPassword: SHA-256 of the
    // password followed by the salt.
    answer["salt"] = house.accounts.SaltOf(request.Text("mail"));
}

void Login::LogIn(const GatewayRequest& request, Json& answer) {
    const auto uid = house.accounts.LogIn(request.Text("mail"), request.Text("pw"));
    if (!uid) throw ERROR_LOGIN_FAILED;
    // Comes after the password check, so only somebody who knows the password learns that the
    // address is unconfirmed.
    if (house.switches.confirmsFirst && !house.accounts.Find(*uid)->isVerified) throw ERROR_LOGIN_FAILED_NOT_VERIFIED;
    house.outbox.Remove(*uid, "password");
    OpenSession(*uid, answer);
}

void Login::LogInAnonymous(const GatewayRequest& request, Json& answer) {
    const auto uid = request.Number("uid");
    // A missing uid and a wrong password give the same error.
    if (!uid || !house.accounts.LogInAnonymous(*uid, request.Text("pw"))) throw ERROR_LOGIN_FAILED;
    OpenSession(*uid, answer);
}

// The stand-in's token is the name, a dot, and what only who knows the secret can add.
void Login::LogInSocial(const GatewayRequest& request, Json& answer) {
    // Cut at the last dot, so a name may contain dots itself: "anna.b.xyz" gives "anna.b".
    const std::string token = request.Text("access_token"), name = token.substr(0, token.rfind('.'));
    const std::string& secret = house.options.socialSecret;
    // Without a configured secret this way in is closed.
    if (secret.empty() || name.empty() || token != SocialStandIn::Token(name, secret)) throw ERROR_LOGIN_FAILED;
    auto known = house.database.Query("SELECT uid FROM social_logins WHERE network_name = ?", name);
    // 0 stands for a name that has no account yet.
    int uid = known.Next() ? int(known.Number(0)) : 0;
    const bool isClaim = request.Number("claimAnonymous") == 1, isNew = !uid;
    // This action runs without a login too, so the account may be null and is tested before it is
    // used. A claim also needs a name that is still free and an account not yet verified.
    if (isClaim && (!isNew || !request.account || request.account->isVerified)) throw ERROR_CLAIM_ID_ALREADY_REGISTERED;
    if (isNew)
        house.database.Transact([&] {
            // The random password is not told to anybody: the way into this account is the
            // network's token.
            uid = isClaim ? request.account->uid : house.accounts.RegisterAnonymous(LanguageOf(request), SecureRandom::Letters(32));
            if (isClaim)
                house.ledger.Settle("claim " + std::to_string(uid), {{std::to_string(uid), goods::CHIPS, house.options.claimReward}});
            else
                Endow(uid);
            house.database.Run("INSERT INTO social_logins VALUES (?, ?)", uid, name);
            // A claimed account goes through the same confirmation as other addresses; a new one
            // counts as verified as soon as it is committed.
            if (isClaim) care.AskToConfirm(*request.account, AccountCare::SocialMail(name));
            else house.database.AfterCommit([=, this] { house.accounts.Find(uid)->isVerified = true; });
        });
    // After the transaction, so that no session opens for an account that was rolled back.
    OpenSession(uid, answer);
    answer["firstAccountLogin"] = int(isNew);
    answer["email"] = EncodeBase64(AccountCare::SocialMail(name));
}

void Login::OpenSession(int uid, Json& answer) {
    const auto account = house.accounts.Find(uid);
    answer["sessionId"] = house.sessions.Open(uid);
    // Has to be read before the flag is cleared below. So the client sees 1 at the first session
    // and 0 from then on, and the account is saved just that once.
    answer["firstGameLogin"] = int(account->isNew);
    if (std::exchange(account->isNew, false)) house.accounts.Save(account->uid);
}

void Login::Register(const GatewayRequest& request, Json& answer) {
    const Proof proof(request);
    // If the address is taken, the throw leaves the transaction before chips are given or a letter
    // is prepared.
    house.database.Transact([&] {
        const auto uid = house.accounts.Register(LanguageOf(request), proof.mail, proof.hash, proof.salt);
        if (!uid) throw ERROR_MAIL_TAKEN;
        Endow(*uid);
        care.AskToConfirm(*house.accounts.Find(*uid), proof.mail);
    });
    answer["verify"] = int(house.switches.confirmsFirst);
}

void Login::RegisterAnonymous(const GatewayRequest& request, Json& answer) {
    const std::string password = request.Text("pw");
    if (password.size() < 20) throw ERROR_UNKNOWN; // nothing else protects such an account
    house.database.Transact([&] {
        const int uid = house.accounts.RegisterAnonymous(LanguageOf(request), password);
        Endow(uid);
        // Together with the password this is what LogInAnonymous asks for.
        answer["uid"] = std::to_string(uid);
    });
}

void Login::Endow(int uid) {
    const std::string owner = std::to_string(uid);
    // Chips and premium time are settled under one key for the account. Premium is counted in
    // seconds: 30 days are 2592000.
    house.ledger.Settle("registration " + owner,
                        {{owner, goods::CHIPS, house.options.chips},
                         {owner, goods::PREMIUM, std::int64_t(house.options.premiumDays) * 24 * 60 * 60}});
    if (house.options.rounds == 0) return;
    const auto account = house.accounts.Find(uid);
    account->roundsPlayed = house.options.rounds;
    house.accounts.Save(account->uid);
}

void Login::Claim(const GatewayRequest& request, Json& answer) {
    const Account& account = *request.account;
    if (account.hasMail) throw ERROR_CLAIM_ID_ALREADY_REGISTERED;
    const Proof proof(request);
    house.database.Transact([&] {
        if (!house.accounts.Claim(account.uid, proof.mail, proof.hash, proof.salt)) throw ERROR_MAIL_TAKEN;
        // The same key as for a claim through the social network, as both are the claim of one
        // account.
        house.ledger.Settle("claim " + account.Uid(), {{account.Uid(), goods::CHIPS, house.options.claimReward}});
        care.AskToConfirm(account, proof.mail);
    });
    // Unlike after Register, the client is not told to wait for the letter: it has a session
    // already.
    answer["verify"] = 0;
}

// The answer is the same for everybody: nobody finds out who has an account.
void Login::ForgotPassword(const GatewayRequest& request, Json&) {
    const std::string mail = request.Text("mail"), password = SecureRandom::Letters(12);
    if (!IsMailAddress(mail)) throw ERROR_MAIL_INVALID;
    // Hashed as a client would do it, so that the new password fits at the next login.
    const auto uid = house.accounts.OfferPassword(mail, Sha256(password + house.accounts.SaltOf(mail)));
    if (!uid) return;
    house.outbox.Send(*uid, "password", mail,
                      house.accounts.Find(*uid)->ReadsGerman()
                          ? "Dein neues Passwort: " + password + "\nDas alte gilt, bis du das neue benutzt."
                          : "Your new password: " + password + "\nThe old one works until you use it.");
}

void Login::Welcome(const Account& account, Json& answer) {
    answer["verified"] = int(account.isVerified);
    answer["config"]["chips"]["reward_claim_anonymous"] = house.options.claimReward;
    // Where no link can be opened, AskToConfirm confirms without paying, so no reward is promised.
    answer["config"]["chips"]["reward_verification"] = house.options.isReachable ? house.options.verificationReward : 0;
}

} // namespace pino::practice
