/*
 * Answers the HTTP requests of a game client from accounts, sessions and pictures held in this
 * process. Answer picks a handler by path, and Gateway then picks one by the "action" in the
 * form's JSON. Action handlers fill one shared answer object or throw a BackendError, which
 * Gateway turns into an answer that holds nothing but the error. Client calls build on each other:
 * GetSalt comes before a login by address, a login opens a session, and Welcome needs that
 * session. Pictures and packed decks are made on first request and kept in one map. The switches
 * can make the service silent, outdated or faulty on purpose.
 */
#include "practice/Backend.h"

#include <algorithm>
#include <charconv>
#include <nlohmann/json.hpp>

#include "base/AssetFiles.h"
#include "base/Crypto.h"
#include "base/Encoding.h"
#include "base/Log.h"
#include "practice/LegalPages.h"
#include "practice/Pictures.h"

namespace pino {

namespace {

// Handlers throw these values and Gateway alone catches them. Clients get the number as a string,
// for example {"error": "10010"}; success is "0".
enum BackendError {
    ERROR_UNKNOWN = 10001, // also for everything that this service does not offer
    ERROR_LOGIN_REQUIRED = 10010,
    ERROR_MAIL_INVALID = 10017,
    ERROR_MAIL_TAKEN = 10018,
    ERROR_LOGIN_FAILED = 10019,
    ERROR_CLAIM_ID_ALREADY_REGISTERED = 10020,
};

// There are two sets of cards; each deck uses the one with its suits.
constexpr std::pair<const char*, const char*> deckPacks[]{
    {"qv_pinochle", "german"},        {"qv_german", "german"},          {"qv_bavarian", "german"},
    {"ass_german", "german"},         {"ass_bavarian", "german"},       {"ass_franconian", "german"},
    {"qv_french_de", "french_de"},       {"qv_french_en", "french"},       {"qv_french_fr", "french"},
    {"qv_french_ru", "french"},       {"qv_tournament_de", "french_de"},   {"qv_tournament_en", "french"},
    {"qv_tournament_fr", "french"},   {"qv_tournament_ru", "french"},   {"ass_french_de", "french_de"},
    {"ass_tournament_de", "french_de"},  {"american_de", "french"},        {"american_poker", "french"}};

// Counts entries, not bytes. A trace may have 64 KiB, so a full log can hold about 62 MiB.
constexpr std::size_t maxLogEntries = 1000;
// Packed decks count here too, since they share the map with the pictures.
constexpr std::size_t maxPictures = 1000;

// Accepts a whole text that is a number from 0 up to the largest int. "17" gives 17; "", "17x" and
// "99999999999" give none. from_chars reads a minus sign, so "-5" must be refused by the last
// condition. Zero passes: a caller that can't use it has to check, as Avatar does.
std::optional<int> ToNumber(std::string_view text) {
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (text.empty() || error != std::errc() || end != text.data() + text.size() || number < 0) return {};
    return number;
}

// A text of the request; everything else counts as missing.
std::string TextOf(const nlohmann::json& request, const char* name, std::size_t maxSize = 256) {
    // An overlong text is dropped, not cut: with the default limit 256 bytes pass and 257 give "".
    // Callers can't tell this from a missing value. A JSON number counts as missing too, so a uid
    // has to be sent as "17" and not as 17.
    const auto found = request.find(name);
    if (found == request.end() || !found->is_string()) return "";
    const auto& text = found->get_ref<const std::string&>();
    return text.size() <= maxSize ? text : "";
}

// "french_de" has the cards of "french", and its own where the letters differ.
std::string PackDeck(const std::string& name) {
    // For "french_de" the folders are "french" and then "french_de". The order matters: a file of
    // the second replaces the one with the same stem from the first. For "german" both are the
    // same folder, which changes nothing. The key is the file name without its extension, and a
    // file that can't be read becomes an empty text.
    nlohmann::json pack = nlohmann::json::object();
    for (const std::string& folder : {name.substr(0, name.find('_')), name}) {
        std::error_code none;
        // With an error code the iterator doesn't throw for a missing folder; the loop just finds
        // nothing there.
        for (const auto& entry : std::filesystem::directory_iterator(AssetPath("decks") / folder, none))
            pack[entry.path().stem().string()] = ReadFile(entry.path()).value_or("");
    }
    return pack.dump();
}

// Bytes that are not valid UTF-8 are replaced, because dump would otherwise throw. Gateway calls
// this outside its try block, which catches nothing but BackendError anyway.
HttpResponse ToResponse(const nlohmann::json& answer) {
    return {200, answer.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace)};
}

// The form of a SHA-256 in hex: 32 bytes make 64 digits. Capital digits are refused.
// ForgotPassword builds its proof with Sha256 as well.
bool IsPasswordHash(const std::string& text) {
    return text.size() == 64 && text.find_first_not_of("0123456789abcdef") == text.npos;
}

// A language of more than 8 bytes counts as missing and becomes "en", like an empty one.
std::string LanguageOf(const nlohmann::json& request) {
    const std::string language = TextOf(request, "lang", 8);
    return language.empty() ? "en" : language;
}

} // namespace

// --- What can be asked

struct Backend::ActionEntry {
    // Compared as a whole with the "action" of the request, capitals included.
    std::string_view name;
    Action action;
    // True unless the table says otherwise. Such an action gets an account that is never null; the
    // others may get null and must not rely on it.
    bool needsSession = true;
};

// Keeps references to all five arguments, so they must outlive this object. Mails go to a folder
// "mails" beside the accounts file; without such a file the outbox gets an empty path. The outbox
// reads the member `options`, which therefore has to be declared before it.
Backend::Backend(const Clock& aClock, const PracticeOptions& theOptions, PracticeSwitches& theSwitches,
                 Accounts& theAccounts, Sessions& theSessions)
    : clock(aClock),
      options(theOptions),
      switches(theSwitches),
      accounts(theAccounts),
      sessions(theSessions),
      outbox(options.accounts.empty() ? std::filesystem::path() : options.accounts.parent_path() / "mails") {}

// An empty result means that no answer is given at all, which is different from the 404 for an
// unknown path.
std::optional<HttpResponse> Backend::Answer(const HttpRequest& request) {
    const std::string path = request.Path();
    if (path == "/entry_points/version.php")
        return switches.version == PracticeSwitches::SILENT ? std::nullopt : std::optional(Version());
    // Stands after the version check, so that the version can still be answered while everything
    // else is silent.
    if (switches.isBackendSilent) return {};
    if (path == "/gateway_js.php") return Gateway(request);
    if (path == "/avatar_get.php") return Avatar(request);
    if (const auto page = LegalPage(path); !page.empty()) return HttpResponse{200, std::string(page)};
    // Without assets both kinds of paths fall through to the 404. The numbers 7 and 18 are the
    // lengths of the two prefixes and must change with them.
    if (switches.hasAssets) {
        if (path.starts_with("/media/")) return Media(std::string_view(path).substr(7));
        if (path.starts_with("/asset-bundles/v4/")) return Content(path.substr(18));
    }
    return HttpResponse{404};
}

// Each switch imitates another trouble: FAILING is a server error, BROKEN a page that arrives with
// status 200 but isn't JSON. MAINTENANCE changes "version" alone, and OUTDATED changes the
// "version_" entries of the clients alone.
HttpResponse Backend::Version() const {
    if (switches.version == PracticeSwitches::FAILING) return {500};
    if (switches.version == PracticeSwitches::BROKEN) return {200, "<html>Sign in to this network</html>"};
    Json answer{
        {"version", switches.version == PracticeSwitches::MAINTENANCE ? "-1" : options.requiredVersion}};
    for (const char* client : {"gp", "amazon", "ios", "desktop", "winstore", "hw"}) {
        answer[std::string("version_") + client] =
            switches.version == PracticeSwitches::OUTDATED ? "99.0.0" : options.requiredVersion;
        answer[std::string("download_") + client] = options.webAddress;
    }
    return ToResponse(answer);
}

// Looks up the action, finds the account by its session and lets the handler fill `answer`. A
// handler that adds nothing has thereby reported success, since "error" is "0" from the start.
std::optional<HttpResponse> Backend::Gateway(const HttpRequest& request) {
    static constexpr ActionEntry actions[]{
        {"standalone/get_salt", &Backend::GetSalt, false},
        {"session/create_standalone", &Backend::LogIn, false},
        {"session/create_anonymous", &Backend::LogInAnonymous, false},
        {"standalone/register", &Backend::Register, false},
        {"standalone/register_anonymous", &Backend::RegisterAnonymous, false},
        {"standalone/forgot_password", &Backend::ForgotPassword, false},
        {"standalone/claim_anonymous", &Backend::Claim},
        {"welcome", &Backend::Welcome},
        {"account/is_verified", &Backend::IsVerified},
        {"user/settings_update", &Backend::UpdateSettings},
        {"account/update_lang", &Backend::UpdateLanguage},
        {"content_card/data", &Backend::ContentCards},
        {"log", &Backend::WriteLog, false},
        // Statistics that nobody keeps here.
        {"account/account_add_advertiser_data", &Backend::TakeNote},
        {"account/store_ab_test_data", &Backend::TakeNote},
        {"push_notifications/register_token", &Backend::TakeNote},
        {"survey/hardware_setting", &Backend::TakeNote},
        {"survey/client_request_time", &Backend::TakeNote},
        {"survey/client_loading_time", &Backend::TakeNote},
        {"survey/hardware_performance", &Backend::TakeNote},
    };
    // The exchange resets the switch, so just one request is spoiled.
    if (std::exchange(switches.hasHtmlAnswer, false))
        return HttpResponse{200, "<html><body>Bad gateway</body></html>"};

    Json answer{{"error", "0"}};
    try {
        // Also for one request only. It is thrown inside the try block to take the same way as a
        // real error, before the request is even parsed.
        if (const int error = std::exchange(switches.nextBackendError, 0)) throw BackendError(error);
        // Without exceptions a parse error gives a discarded value, which isn't an object and so
        // ends in the plain text below.
        const Json json = Json::parse(request.Form("json"), nullptr, false);
        if (!json.is_object()) return HttpResponse{200, "No request arguments"};
        const auto entry = std::ranges::find(actions, TextOf(json, "action"), &ActionEntry::name);
        // Holds the account while the handler works with the bare pointer.
        std::shared_ptr<Account> account;
        if (const auto uid = sessions.Find(TextOf(json, "session"))) account = accounts.Find(*uid);
        // Checked before the session: an unknown action gets 10001 even from somebody who isn't
        // logged in.
        if (entry == std::end(actions)) throw ERROR_UNKNOWN;
        if (entry->needsSession && !account) throw ERROR_LOGIN_REQUIRED;
        (this->*entry->action)(json, account.get(), answer);
    } catch (const BackendError error) {
        // Replaces the whole answer, so nothing that a handler had filled in before it threw gets
        // out.
        answer = {{"error", std::to_string(error)}};
    }
    return ToResponse(answer);
}

// --- Accounts and sessions

void Backend::GetSalt(const Json& request, Account*, Json& answer) {
    answer["salt"] = accounts.SaltOf(TextOf(request, "mail"));
}

void Backend::LogIn(const Json& request, Account*, Json& answer) {
    const auto uid = accounts.LogIn(TextOf(request, "mail"), TextOf(request, "pw"));
    if (!uid) throw ERROR_LOGIN_FAILED;
    outbox.Remove(*uid);
    OpenSession(*uid, answer);
}

// The uid comes as text, just as RegisterAnonymous hands it out.
void Backend::LogInAnonymous(const Json& request, Account*, Json& answer) {
    const auto uid = ToNumber(TextOf(request, "uid"));
    if (!uid || !accounts.LogInAnonymous(*uid, TextOf(request, "pw"))) throw ERROR_LOGIN_FAILED;
    OpenSession(*uid, answer);
}

// The uid must belong to an existing account, since the result of Find is used unchecked. Both
// logins call this only after their proof was accepted.
void Backend::OpenSession(int uid, Json& answer) {
    const auto account = accounts.Find(uid);
    answer["sessionId"] = sessions.Open(uid);
    answer["firstGameLogin"] = int(account->isNew);
    // Must follow the line that reports isNew, which it clears. It saves only when the flag was
    // still set, so later logins write nothing here.
    if (std::exchange(account->isNew, false)) accounts.Save(*account);
}

// Sets only what request and options decide; the rest keeps the defaults of Account. With 3
// premium days the time ends 72 hours from now. With 0 it ends now, and as Welcome asks for a
// later time, that is no premium.
Account Backend::NewAccount(const Json& request) const {
    Account account;
    account.language = LanguageOf(request);
    account.chips = options.chips;
    account.premiumUntil = clock.Now() + std::chrono::hours(24) * options.premiumDays;
    return account;
}

void Backend::Register(const Json& request, Account*, Json& answer) {
    const std::string mail = TextOf(request, "mail"), hash = TextOf(request, "pw"),
                      salt = TextOf(request, "salt");
    // The order decides which error is reported: first the form of the address, then hash and
    // salt, and last whether the address is taken. No session is opened; the client has to log in
    // afterwards.
    if (!IsMailAddress(mail)) throw ERROR_MAIL_INVALID;
    if (!IsPasswordHash(hash) || salt.empty()) throw ERROR_UNKNOWN;
    const auto uid = accounts.Register(NewAccount(request), mail, hash, salt);
    if (!uid) throw ERROR_MAIL_TAKEN;
    outbox.Send(*uid, mail, "Welcome! There is nothing to confirm: the practice service trusts your address.");
    answer["verify"] = 0;
}

void Backend::RegisterAnonymous(const Json& request, Account*, Json& answer) {
    const std::string password = TextOf(request, "pw");
    if (password.size() < 20) throw ERROR_UNKNOWN; // nothing else protects such an account
    answer["uid"] = std::to_string(accounts.RegisterAnonymous(NewAccount(request), password));
}

void Backend::Claim(const Json& request, Account* account, Json& answer) {
    const std::string mail = TextOf(request, "mail"), hash = TextOf(request, "pw"),
                      salt = TextOf(request, "salt");
    // Comes first, so an account with an address gets this error whatever else the request holds.
    if (account->hasMail) throw ERROR_CLAIM_ID_ALREADY_REGISTERED;
    if (!IsMailAddress(mail)) throw ERROR_MAIL_INVALID;
    if (!IsPasswordHash(hash) || salt.empty()) throw ERROR_UNKNOWN;
    if (!accounts.Claim(account->uid, mail, hash, salt)) throw ERROR_MAIL_TAKEN;
    // Credited only after the claim went through, so a taken address earns nothing. Welcome
    // announces the same amount as "reward_claim_anonymous".
    account->chips += options.claimReward;
    accounts.Save(*account);
    outbox.Send(account->uid, mail, "Your account has this address now. There is nothing to confirm.");
    answer["verify"] = 0;
}

// The answer is the same for everybody: nobody finds out who has an account.
void Backend::ForgotPassword(const Json& request, Account*, Json&) {
    const std::string mail = TextOf(request, "mail"), password = SecureRandom::Letters(12);
    if (!IsMailAddress(mail)) throw ERROR_MAIL_INVALID;
    // The hash is made from password and salt, so that it is the proof to expect when the player
    // types the new password. Only the mail has the password itself. An unknown address sends no
    // mail, but the answer doesn't show that.
    if (const auto uid = accounts.OfferPassword(mail, Sha256(password + accounts.SaltOf(mail))))
        outbox.Send(*uid, mail, "Your new password: " + password + "\nThe old one works until you use it.");
}

void Backend::IsVerified(const Json&, Account* account, Json& answer) {
    // No mails are sent, so an address that was given counts.
    answer["verified"] = int(account->hasMail);
}

// --- What a client needs to start

void Backend::Welcome(const Json&, Account* account, Json& answer) {
    const bool isPremium = account->premiumUntil > clock.Now();
    answer["servers"] = {
        {{"ip", options.gameHost}, {"port", std::to_string(options.gamePort)}, {"bbport", "0"}}};
    answer["player"] = {{"uid", std::to_string(account->uid)},
                        {"displayName", EncodeBase64(account->name)},
                        {"imageUrl", ""},
                        {"experience", account->skill},
                        {"roundsPlayed", account->roundsPlayed},
                        {"trust", account->trust},
                        {"level", account->level},
                        {"status", int(isPremium)},
                        {"lang", account->language},
                        {"loginRewardLevel", 0}};
    answer["config"] = {{"hosts", {{"avatars", options.webAddress}, {"replays", ""}}},
                        {"chips", {{"reward_claim_anonymous", options.claimReward}, {"reward_verification", 0}}}};
    for (const char* list :
         {"inventory", "postbox", "clan_donation_requests", "clan_invitations", "tournaments"})
        answer[list] = Json::array();
    answer["gifts"] = 0;
    answer["gifts_total_value"] = 0;
    answer["verified"] = int(account->hasMail);
    // The settings are stored as text but sent as an object. The text must be valid JSON, since
    // parse throws otherwise and Gateway doesn't catch that; the default "{}" and UpdateSettings
    // keep it so.
    answer["userSettings"] = Json::parse(account->settings);
    answer["ads"] = Json::object();
    answer["skip_trading_phase"] = 0;
}

// Merges the known names into the stored settings. Names that the request leaves out keep their
// value, and unknown ones are ignored, so the stored text can't grow without limit. From "{}", the
// data {"card_deck": "qv_german", "suitOrder": true, "other": 1} makes
// {"card_deck":"qv_german","suitOrder":1}.
void Backend::UpdateSettings(const Json& request, Account* account, Json&) {
    static constexpr const char* names[]{"suitOrder",
                                         "card_deck",
                                         "termsConfirmed",
                                         "showHostSkin",
                                         "minislotsBet",
                                         "quickPlayMaxBet",
                                         "chatStatus",
                                         "quickPlayPlayers",
                                         "hideTutorialQuestion",
                                         "quickPlayAllowCustomRules",
                                         "mobileSoundSetting",
                                         "desktopSoundSetting"};
    const auto data = request.find("setting_data");
    if (data == request.end() || !data->is_object()) throw ERROR_UNKNOWN;
    Json settings = Json::parse(account->settings);
    for (const char* name : names) {
        const auto value = data->find(name);
        if (value == data->end()) continue;
        // Booleans are stored as 0 or 1. Integers and texts below 32 bytes stay as they are;
        // anything else, such as null, a fraction or a list, is skipped without an error and
        // leaves the old value.
        if (value->is_boolean())
            settings[name] = int(value->get<bool>());
        else if (value->is_number_integer() ||
                 (value->is_string() && value->get_ref<const std::string&>().size() < 32))
            settings[name] = *value;
    }
    account->settings = settings.dump(-1, ' ', false, Json::error_handler_t::replace);
    accounts.Save(*account);
}

void Backend::UpdateLanguage(const Json& request, Account* account, Json&) {
    account->language = LanguageOf(request);
    accounts.Save(*account);
}

void Backend::ContentCards(const Json&, Account*, Json& answer) {
    answer["dataList"] = Json::array(); // there is nothing to advertise
}

void Backend::WriteLog(const Json& request, Account*, Json&) {
    const auto category = request.find("category");
    // A missing or odd category becomes -1. A trace of more than 65536 bytes is logged as an empty
    // one, but its entry remains.
    log.push_back({category != request.end() && category->is_number_integer() ? category->get<int>() : -1,
                   TextOf(request, "trace", 64 << 10)});
    // One entry came in, so removing the oldest one is enough to keep the limit.
    if (log.size() > maxLogEntries) log.pop_front();
}

// The client still gets "error": "0", but the table demands a session for these actions.
void Backend::TakeNote(const Json&, Account*, Json&) {}

// --- Pictures

const std::string& Backend::Picture(const std::string& key, const std::function<std::string()>& draw) {
    // All callers share the map, so a key must name everything that the content depends on. The
    // reference holds only until the map is cleared, so it has to be copied before the next call.
    if (const auto found = drawn.find(key); found != drawn.end()) return found->second;
    // Empties the whole map instead of choosing a victim; what is still wanted is simply made
    // again.
    if (drawn.size() >= maxPictures) drawn.clear();
    // The right side is evaluated first, so a draw that throws leaves no empty entry behind.
    return drawn[key] = draw();
}

HttpResponse Backend::Avatar(const HttpRequest& request) {
    // An unknown uid still gets a picture, only without a name; 404 is for a missing, malformed or
    // zero one.
    const auto uid = ToNumber(request.Query("uid"));
    if (!uid || *uid == 0) return {404};
    const bool isComputer = request.Query("isNpc") == "1", hasPremium = request.Query("status") == "1";
    // Computer players have the first numbers.
    const unsigned number = unsigned(*uid) + (isComputer ? 0 : 1000);
    // A computer player's number may equal a person's uid, so no account is looked up for it.
    // Computer player 17 is drawn as 17, person 17 as 1017.
    const auto account = isComputer ? nullptr : accounts.Find(*uid);
    const std::string name = account ? account->name : "";
    // The name is part of the key, so a renamed player gets a new picture at once.
    return {200, Picture(fmt::format("avatar {} {} {}", number, hasPremium, name),
                         [&] { return pictures::Avatar(number, name, hasPremium); })};
}

HttpResponse Backend::Media(std::string_view path) {
    // Only the end is compared, so the platform in front may be anything. An entry reads
    // "deck_qv_french_de": ["decks/french_de.json"].
    if (path.ends_with("/card_decks/0.0.1/catalog_0.0.1.json")) {
        Json catalogue;
        for (const auto& [deck, pack] : deckPacks)
            catalogue[std::string("deck_") + deck] = {fmt::format("decks/{}.json", pack)};
        return ToResponse(catalogue);
    }
    if (path.ends_with("/level_items/0.0.1/catalog_0.0.1.json")) {
        Json items = Json::array();
        for (int i = 1; i <= pictures::COUNT; ++i) items.push_back(fmt::format("items/cb_{}.png", i));
        return ToResponse({{"level_items", items}});
    }
    int number = 0;
    // Compares with the names that exist instead of parsing a number, so "items/cb_01.png" finds
    // nothing. Zero stays for no match, as the items start at 1.
    for (int i = 1; i <= pictures::COUNT; ++i)
        if (path == fmt::format("items/cb_{}.png", i)) number = i;
    // A level item is the small card back with the same number, and both paths share one cached
    // picture.
    if (number) return Content(fmt::format("cardBacks/127x204/cb_{}.png", number));
    for (const std::string name : {"german", "french", "french_de"})
        if (path == "decks/" + name + ".json")
            return {200, Picture(std::string(path), [&] { return PackDeck(name); })};
    return {404};
}

HttpResponse Backend::Content(const std::string& path) {
    // Tries out each path that exists, so nothing from the request reaches the drawing functions
    // but known numbers and sizes.
    for (int i = 1; i <= pictures::COUNT; ++i) {
        if (path == fmt::format("tables/tbl_{}.jpg", i))
            return {200, Picture(path, [&] { return pictures::TableCloth(i); })};
        for (const int width : {127, 232, 254, 268, 288}) {
            // The width fixes the height: 127 goes with 204, the others with 408.
            // "cardBacks/254x408/cb_1.png" matches, "cardBacks/127x408/cb_1.png" doesn't.
            const int height = width == 127 ? 204 : 408;
            if (path == fmt::format("cardBacks/{}x{}/cb_{}.png", width, height, i))
                return {200, Picture(path, [&] { return pictures::CardBack(i, width, height); })};
        }
    }
    return {404};
}

} // namespace pino
