/*
 * Lets administrators change values of their own account and logs their other wishes. The mark
 * isAdmin is set each time the accounts report an account as used, and every request is checked
 * against it before anything happens. Plain fields are written and saved directly, while chips and
 * premium time go through the ledger as the difference between the wanted and the present value.
 */
#include "practice/admin/Admin.h"

#include <nlohmann/json.hpp>

#include "base/Log.h"
#include "practice/House.h"

namespace pino::practice {

Admin::Admin(House& aHouse) : house(aHouse) {
    house.database.Build("admins", {"CREATE TABLE admins (uid INTEGER PRIMARY KEY)"});
    house.accounts.OnUse([this](Account& account) {
        // With hasAdmins everybody is an administrator and the table is not asked.
        account.isAdmin = house.options.hasAdmins || house.database.Query("SELECT uid FROM admins WHERE uid = ?", account.uid).Next();
    });
    house.desk.OnAction("cheating/client_console", this, &Admin::Cheat);
    house.desk.OnMessage(ServerCommandTypes::ADMIN_COMMAND, this, &Admin::Hear);
    house.desk.OnMessage(ServerCommandTypes::CREATE_CUSTOM_GAME, this, &Admin::OpenTable);
}

// Appointing somebody twice changes nothing. The flag is set here as well, so that this account
// object has the right without waiting for its next use.
void Admin::Appoint(Account& account) {
    house.database.Run("INSERT OR IGNORE INTO admins VALUES (?)", account.uid);
    account.isAdmin = true;
}

void Admin::Cheat(const GatewayRequest& request, nlohmann::json&) {
    Account& account = *request.account;
    if (!account.isAdmin) throw BackendErrorType::ERROR_UNKNOWN;
    const std::string text = request.Text("value", 12);
    const auto number = request.Number("value");
    // A missing number fails too, so the cases below may read *number once this has passed.
    const auto isWithin = [&](int largest) { return number && *number >= 0 && *number <= largest; };
    const auto refuseUnless = [](bool isFine) {
        if (!isFine) throw BackendErrorType::ERROR_UNKNOWN;
    };
    enum { XP, LEVEL, SKILL, CONTENT_POLICY, CHIPS, PREMIUM_TIME };
    switch (request.Number("type").value_or(-1)) {
        case XP:
            refuseUnless(isWithin(std::numeric_limits<int>::max()));
            account.experience = *number;
            break;
        case LEVEL:
            refuseUnless(isWithin(100));
            // 0 is accepted but becomes level 1.
            account.level = std::max(1, *number);
            account.experience = 0;
            break;
        case SKILL:
            refuseUnless(isWithin(50));
            account.skill = *number;
            break;
        case CONTENT_POLICY: {
            refuseUnless(isWithin(1));
            auto settings = nlohmann::json::parse(account.settings);
            settings["termsConfirmed"] = *number;
            account.settings = settings.dump();
            break;
        }
        case CHIPS:
            refuseUnless(isWithin(100000));
            // The ledger takes changes, not totals: for 1000 with 300 chips at hand, 700 is
            // booked.
            house.ledger.Settle(Ledger::NewKey("cheat"), {{account.Uid(), goods::CHIPS, *number - account.chips}});
            return;
        case PREMIUM_TIME:
            return SetPremium(account, text);
        default:
            throw BackendErrorType::ERROR_UNKNOWN;
    }
    house.accounts.Save(account.uid);
}

// Sets the time that is left, not an addition: "2h" with 30 minutes left books 7200 - 1800 = 5400
// seconds.
void Admin::SetPremium(const Account& account, const std::string& time) {
    int number = 0;
    char unit = 0; // the first letter: "5min"; 0 needs none
    // Nine characters at most keep the number within an int. The blank skips spaces, so "5min" and
    // "5 min" both give 5 and 'm'; the rest is ignored.
    const bool isRead = std::sscanf(time.c_str(), "%9d %c", &number, &unit) > 0;
    struct Unit {
        int seconds, largest;
    };
    // A number without a unit passes only as 0, which takes away whatever time is left.
    const std::map<char, Unit> units{{0, {0, 0}}, {'s', {1, 59}}, {'m', {60, 59}}, {'h', {3600, 22}}, {'d', {86400, 29}}};
    const auto found = units.find(unit);
    if (!isRead || found == units.end() || number < 0 || number > found->second.largest) throw BackendErrorType::ERROR_UNKNOWN;
    // Negative when premium time has already ended. It then counts as 0 below, or the days since
    // would be added on top.
    const auto left = std::chrono::duration_cast<std::chrono::seconds>(account.premiumUntil - house.clock.Now()).count();
    house.ledger.Settle(Ledger::NewKey("cheat"), {{account.Uid(), goods::PREMIUM,
                                                   std::int64_t(number) * found->second.seconds - std::max<std::int64_t>(0, left)}});
}

// Nothing is answered, and nothing else done: whoever runs the service reads what an administrator asked for.
void Admin::Hear(Player& player, const TypedArray& words) {
    if (!player.account->isAdmin) throw Refusal(NOT_OFFERED);
    std::string text;
    for (std::size_t i = 0; i < words.Size(); ++i) text += " " + words.Get<Utf>(i);
    log::Info("Administrator {}:{}", player.uid, text);
}

// Goes through Hear for its check of the administrator and its log line.
void Admin::OpenTable(Player& player, const TypedObject&) { Hear(player, TypedArray{"a table of his own"}); }

} // namespace pino::practice
