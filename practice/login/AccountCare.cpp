/*
 * Looks after an account's address, its password, the copy of its data and its deletion, through
 * handlers hung into the desk. Two tables carry the state between requests: a row in unconfirmed
 * means that a letter is still unanswered, a row in deletions when an account ends. AskToConfirm
 * writes the first and Confirm removes it; Delete writes the second, Remind tells the player about
 * it, and Step hands accounts that are due to Forget. The flag isVerified in the account follows
 * the first table, so it changes together with it, after the commit.
 */
#include "practice/login/AccountCare.h"

#include <nlohmann/json.hpp>

#include "base/Crypto.h"
#include "base/Encoding.h"
#include "practice/House.h"
#include "practice/PersonalData.h"

namespace pino::practice {

using enum BackendErrorType;

namespace {

constexpr double lookEvery = 60; // seconds, for accounts whose time has come

// Whole seconds since the epoch, the unit of the time column in deletions.
std::int64_t ToSeconds(Clock::WallTime time) {
    return std::chrono::duration_cast<std::chrono::seconds>(time.time_since_epoch()).count();
}

// The text goes into the page as it is, which lets the line breaks in it work; so callers pass
// fixed texts and nothing that came with a request.
HttpResponse Page(const char* text) {
    return {.status = 200,
            .body = fmt::format("<!doctype html><html><head><meta charset='utf-8'><meta name='viewport' content='width=device-width'>"
                                "</head><body style='font:18px sans-serif;margin:3em'>{}</body></html>", text),
            .contentType = "text/html; charset=utf-8"};
}

} // namespace

AccountCare::AccountCare(House& aHouse) : house(aHouse) {
    house.database.Build("account", {"CREATE TABLE unconfirmed (uid INTEGER PRIMARY KEY, code TEXT NOT NULL)",
                                     "CREATE TABLE deletions (uid INTEGER PRIMARY KEY, time INTEGER NOT NULL)"});
    house.accounts.OnUse([this](Account& account) { Complete(account); });
    Desk& desk = house.desk;
    desk.OnAction("account/is_verified", this, &AccountCare::IsVerified);
    desk.OnAction("account/email_resend_verification", this, &AccountCare::SendLetterAgain);
    desk.OnAddress("/confirm", this, &AccountCare::Confirm);
    desk.OnAction("account/change_email", this, &AccountCare::ChangeMail);
    desk.OnAction("standalone/change_password", this, &AccountCare::ChangePassword);
    desk.OnAction("account/account_data_send_email", this, &AccountCare::SendData);
    desk.OnAction("account/account_data_delete", this, &AccountCare::Delete);
    desk.OnArrive(this, &AccountCare::Remind);
    desk.OnStep(this, &AccountCare::Step);
}

// --- The address

void AccountCare::Complete(Account& account) const {
    // Both halves are needed: an account without an address has no row in unconfirmed either, and
    // would otherwise count as verified.
    account.isVerified = !MailOf(account).empty() && !house.database.Query("SELECT 1 FROM unconfirmed WHERE uid = ?", account.uid).Next();
}

std::string AccountCare::MailOf(const Account& account) const {
    // An address of the account's own comes before the one made from its name in the social
    // network; with neither the result is empty.
    if (account.hasMail) return house.accounts.MailOf(account.uid);
    auto social = house.database.Query("SELECT network_name FROM social_logins WHERE uid = ?", account.uid);
    return social.Next() ? SocialMail(social.Text(0)) : "";
}

void AccountCare::IsVerified(const GatewayRequest& request, Json& answer) {
    answer["verified"] = int(request.account->isVerified);
}

void AccountCare::AskToConfirm(const Account& account, const std::string& mail) {
    const bool isGerman = account.ReadsGerman();
    // Without a web address that people can reach, no link could be opened. So the account is
    // confirmed at once, and a row left from an earlier letter goes too.
    if (!house.options.isReachable) {
        house.outbox.Send(account.uid, "address", mail,
                          isGerman ? "Dass dich diese E-Mail erreicht hat, genügt: Deine Adresse ist bestätigt."
                                   : "This e-mail has reached you, and that is enough: your address is confirmed.");
        return SetConfirmed(account.uid);
    }
    const std::string code = SecureRandom::Letters(32);
    // The table gets just the hash, the letter the code itself. As uid is the primary key, a new
    // letter replaces the row, and the link in the one before stops working.
    house.database.Run("INSERT OR REPLACE INTO unconfirmed VALUES (?, ?)", account.uid, Sha256(code));
    // Waits for the commit, so that a registration or change that is rolled back sends no letter.
    // The lambda holds copies of uid and mail, because the caller's references may be gone by
    // then.
    house.database.AfterCommit([=, this, uid = account.uid] {
        house.accounts.Find(uid)->isVerified = false;
        house.outbox.Send(uid, "address", mail,
                          (isGerman ? "Bitte bestätige deine Adresse, indem du diese Seite öffnest:\n"
                                    : "Please confirm your address by opening this page:\n") +
                              house.options.webAddress + "confirm?code=" + code);
    });
}

void AccountCare::SendLetterAgain(const GatewayRequest& request, Json&) {
    const Account& account = *request.account;
    const std::string mail = MailOf(account);
    if (mail.empty()) throw ERROR_MAIL_INVALID;
    if (account.isVerified) throw ERROR_EMAIL_ALREADY_VERIFIED;
    AskToConfirm(account, mail);
}

Desk::Http AccountCare::Confirm(const HttpRequest& request) {
    // The code is hashed as in AskToConfirm, since the table knows nothing else to compare it
    // with.
    auto row = house.database.Query("SELECT uid FROM unconfirmed WHERE code = ?", Sha256(request.Query("code")));
    if (!row.Next()) return Page("Dieser Link gilt nicht mehr.<br>This link is no longer valid.");
    const int uid = int(row.Number(0));
    const std::string owner = std::to_string(uid);
    // This deletes the row, so the same link opened a second time leads to the page above.
    SetConfirmed(uid);
    // The key names the account and not the address: it is the same again when a later address is
    // confirmed.
    house.ledger.Settle("verification " + owner, {{owner, goods::CHIPS, house.options.verificationReward}});
    if (Player* player = house.people.Find(owner)) house.desk.Hear(*player, ServerCommandTypes::RELOAD_MY_USER, {}); // he sees them at once
    return Page("Danke, deine Adresse ist bestätigt.<br>Thank you, your address is confirmed.");
}

void AccountCare::SetConfirmed(int uid) {
    house.database.Run("DELETE FROM unconfirmed WHERE uid = ?", uid);
    house.database.AfterCommit([=, this] { house.accounts.Find(uid)->isVerified = true; });
}

// --- Changes

void AccountCare::ChangeMail(const GatewayRequest& request, Json&) {
    const Account& account = *request.account;
    std::string mail;
    // Text that cannot be decoded leaves the address empty, and the check below answers for both
    // cases.
    try {
        mail = DecodeBase64(request.Text("email", 512));
    } catch (const std::invalid_argument&) {
    }
    if (!IsMailAddress(mail)) throw ERROR_MAIL_INVALID;
    const std::string proof = request.Text("password");
    if (!house.accounts.IsPassword(account.uid, proof)) throw ERROR_PASSWORD_INCORRECT;
    // The new address and its unconfirmed row belong together: if one fails, neither stays.
    house.database.Transact([&] {
        if (!house.accounts.ChangeMail(account.uid, mail, proof)) throw ERROR_MAIL_TAKEN;
        AskToConfirm(account, mail);
    });
}

void AccountCare::ChangePassword(const GatewayRequest& request, Json&) {
    const std::string proof = request.Text("pw"), salt = request.Text("salt");
    if (!IsPasswordProof(proof) || salt.empty()) throw ERROR_UNKNOWN;
    const int uid = request.account->uid;
    // This comes before the transaction, so a wrong old password leaves everything as it was.
    if (!house.accounts.IsPassword(uid, request.Text("oldpw"))) throw ERROR_PASSWORD_INCORRECT;
    house.database.Transact([&] { house.accounts.ChangePassword(uid, proof, salt); });
}

// --- What is kept about somebody

void AccountCare::SendData(const GatewayRequest& request, Json&) {
    const std::string mail = request.Text("email");
    if (!IsMailAddress(mail)) throw ERROR_MAIL_INVALID;
    const Account& account = *request.account;
    const Json all = ExportData(house.database, account.Uid());
    // Names may hold bytes that are not valid UTF-8. With its default handler dump would throw on
    // them, and there would be no letter; replace puts a substitute character there.
    house.outbox.Send(account.uid, "data", mail,
                      (account.ReadsGerman() ? "Das ist alles, was wir über dich speichern:\n\n" : "This is all that we keep about you:\n\n") +
                          all.dump(2, ' ', false, Json::error_handler_t::replace));
}

void AccountCare::Delete(const GatewayRequest& request, Json& answer) {
    const int days = house.options.daysUntilDeletion;
    // Widened before multiplying: as int, the product would overflow from 24856 days on.
    const std::int64_t time = ToSeconds(house.clock.Now()) + std::int64_t(days) * 24 * 60 * 60;
    // Who asks twice waits no longer.
    house.database.Run("INSERT OR IGNORE INTO deletions VALUES (?, ?)", request.account->uid, time);
    // The row may be older than this request. With 30 days configured and 20 of them gone since
    // the first request, the answer is 10. With 0 days configured it is 0, although DaysLeft gives
    // at least 1.
    answer["days"] = std::to_string(std::min<std::int64_t>(days, DaysLeft(request.account->uid).value_or(days)));
}

std::optional<std::int64_t> AccountCare::DaysLeft(int uid) {
    auto row = house.database.Query("SELECT time FROM deletions WHERE uid = ?", uid);
    if (!row.Next()) return {};
    constexpr int day = 24 * 60 * 60;
    // Rounded to the nearest day, but at least 1: 1.6 days left give 2, 1.4 days give 1, and so
    // does a single hour or a time already past.
    return std::max<std::int64_t>(1, (row.Number(0) - ToSeconds(house.clock.Now()) + day / 2) / day);
}

// Whoever comes back until then should not lose by surprise what he wins.
void AccountCare::Remind(Player& player) {
    const auto days = DaysLeft(player.account->uid);
    if (!days) return;
    const char* text = player.account->ReadsGerman() ? "Dein Konto wird gelöscht, wie du es wolltest. Tage bis dahin: {}"
                                                     : "Your account will be deleted, as you wanted. Days until then: {}";
    // The text is chosen at run time, so fmt cannot check it while compiling and wants it marked.
    // Both languages need exactly one placeholder.
    player.Send(SocketEvent::ADMIN_MESSAGE, SocketEventData{.user = {0, "Admin"}, .message = fmt::format(fmt::runtime(text), *days)});
}

void AccountCare::Step() {
    if (house.clock.RealTime() < nextLook) return;
    nextLook = house.clock.RealTime() + lookEvery;
    // Collected first, so that the query is finished before Forget changes the database.
    std::vector<int> due;
    for (auto row = house.database.Query("SELECT uid FROM deletions WHERE time <= ?", ToSeconds(house.clock.Now())); row.Next();)
        due.push_back(int(row.Number(0)));
    // Whoever was still connected keeps his row in deletions; with nextLook at 0 the next Step
    // tries again instead of waiting a minute.
    for (const int uid : due)
        if (!Forget(uid)) nextLook = 0; // he is just leaving
}

// False means that nothing has been erased yet: the player was online, and his connection has to
// end before his data can go.
bool AccountCare::Forget(int uid) {
    house.sessions.CloseAll(uid);
    if (Player* player = house.people.Find(std::to_string(uid))) {
        player->session->Close("kick");
        return false;
    }
    // One transaction, so that an error halfway does not leave an account with half of its data.
    house.database.Transact([&] {
        house.desk.Forget(std::to_string(uid));
        ForgetData(house.database, std::to_string(uid));
        house.accounts.Forget(uid);
    });
    house.outbox.RemoveAll(uid);
    // Has to stay outside the transaction, as SQLite cannot run a checkpoint while one is open on
    // the same connection.
    house.database.Run("PRAGMA wal_checkpoint(TRUNCATE)"); // its journal would keep what he had
    return true;
}

} // namespace pino::practice
