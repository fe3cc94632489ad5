#pragma once
#include <deque>
#include <functional>
#include <map>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>

#include "net/Http.h"
#include "practice/Accounts.h"
#include "practice/Options.h"
#include "practice/Outbox.h"
#include "practice/Sessions.h"

namespace pino {

// The web side of the service: accounts and sessions, what a client needs to start, pictures and card decks.
//
//     entry_points/version.php          which clients may log in
//     gateway_js.php                    everything that names an "action" in its form field "json"
//     avatar_get.php                    a player's picture
//     media/<platform>/<bundle>/<version>/catalog_<version>.json
//                                       {"deck_qv_pinochle": ["decks/german.json"], ...}: the files of each
//                                       set of pictures, below media/
//     media/decks/german.json           {"hearts_01": "<svg ...", ...}: a whole deck
//     asset-bundles/v4/                 cardBacks/254x408/cb_1.png, tables/tbl_2.jpg
//     de/legal/terms                    and the other legal pages
class Backend {
public:
    struct LogEntry {
        int category;
        std::string trace;
    };

    Backend(const Clock& clock, const PracticeOptions& options, PracticeSwitches& switches,
            Accounts& accounts, Sessions& sessions);

    std::optional<HttpResponse> Answer(const HttpRequest& request);
    // What clients reported last.
    const std::deque<LogEntry>& Log() const { return log; }
    const std::map<int, std::string>& Mails() const { return outbox.Mails(); } // to players

private:
    using Json = nlohmann::json;
    using Action = void (Backend::*)(const Json& request, Account* account, Json& answer);
    struct ActionEntry;

    HttpResponse Version() const;
    std::optional<HttpResponse> Gateway(const HttpRequest& request);
    HttpResponse Avatar(const HttpRequest& request);
    HttpResponse Media(std::string_view path);
    HttpResponse Content(const std::string& path);
    // Draws a picture once.
    const std::string& Picture(const std::string& key, const std::function<std::string()>& draw);

    void GetSalt(const Json& request, Account* account, Json& answer);
    void LogIn(const Json& request, Account* account, Json& answer);
    void LogInAnonymous(const Json& request, Account* account, Json& answer);
    void Register(const Json& request, Account* account, Json& answer);
    void RegisterAnonymous(const Json& request, Account* account, Json& answer);
    void Claim(const Json& request, Account* account, Json& answer);
    void ForgotPassword(const Json& request, Account* account, Json& answer);
    void Welcome(const Json& request, Account* account, Json& answer);
    void IsVerified(const Json& request, Account* account, Json& answer);
    void UpdateSettings(const Json& request, Account* account, Json& answer);
    void UpdateLanguage(const Json& request, Account* account, Json& answer);
    void ContentCards(const Json& request, Account* account, Json& answer);
    void WriteLog(const Json& request, Account* account, Json& answer);
    void TakeNote(const Json& request, Account* account, Json& answer);

    Account NewAccount(const Json& request) const;
    void OpenSession(int uid, Json& answer);

    const Clock& clock;
    const PracticeOptions& options;
    PracticeSwitches& switches;
    Accounts& accounts;
    Sessions& sessions;
    Outbox outbox;
    std::deque<LogEntry> log;
    std::map<std::string, std::string> drawn;
};

} // namespace pino
