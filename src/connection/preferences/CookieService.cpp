/*
 * Keeps typed entries as text in one of three stores: preferences, secrets, or memory for
 * temporary accounts. Each entry's description and the current service decide the store and the
 * key, and the typed getters and setters all pass through GetString and SetString. LoadGlobal
 * takes over values from a store shared through the bridge; only after its first answer has been
 * handled are local changes passed on to it. ChangePlayer works beside this path, directly on the
 * preferences, to swap the settings of one player for those of another.
 */
#include "connection/preferences/CookieService.h"

#include <cstdio>
#include <fmt/format.h>

#include "base/Encoding.h"
#include "connection/preferences/ICookieBridge.h"
#include "connection/preferences/PreferenceStore.h"
#include "core/config/ClientSetup.h"
#include "runtime/World.h"

namespace pino {

namespace {

constexpr const char* firstService = "first_service"; // the key

// "a,b,a" gives the set {a, b}. A comma at the end adds nothing, while two in a row add an empty
// id.
CookieService::IdSet Split(std::string_view text) {
    CookieService::IdSet ids;
    while (!text.empty()) {
        const std::size_t comma = text.find(',');
        ids.emplace(text.substr(0, comma));
        text.remove_prefix(comma == text.npos ? text.size() : comma + 1);
    }
    return ids;
}

std::optional<Clock::WallTime> ReadDate(const std::string& text) {
    using namespace std::chrono;
    int month = 0, day = 0, year = 0, hour = 0, minute = 0, second = 0;
    // With slashes the month comes first, with dots the day: "03/07/2024" and "07.03.2024" are
    // both 7 March. For the latter the first scan stops after one number, so the second is tried.
    // Three numbers are enough; a time left out counts as midnight.
    if (std::sscanf(text.c_str(), "%d/%d/%d %d:%d:%d", &month, &day, &year, &hour, &minute, &second) < 3 &&
        std::sscanf(text.c_str(), "%d.%d.%d %d:%d:%d", &day, &month, &year, &hour, &minute, &second) < 3)
        return {};
    const year_month_day date{std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)};
    // Refuses days that the calendar lacks, such as 02/30.
    if (!date.ok()) return {};
    return sys_days(date) + hours(hour) + minutes(minute) + seconds(second);
}

} // namespace

// --- Services

CookieService::CookieService() : temporary(std::make_unique<MemoryStore<IPreferenceStore>>()) {}
CookieService::~CookieService() = default;

// The first one has the plain keys, which older versions and other apps use, too.
void CookieService::OnInjected() {
    const auto first = preferences->Get(firstService);
    if (!first && !setup->isTemporary) preferences->Set(firstService, setup->service);
    // On the first run nothing is stored, so the current service counts as home. Temporary
    // accounts are never at home.
    isAtHome = !setup->isTemporary && first.value_or(setup->service) == setup->service;
    world->Routines().Start(WriteAgain(this));
}

// A full disk may have room again, long before something else changes.
Routine CookieService::WriteAgain(Ref<CookieService> self) {
    for (;;) {
        co_await Seconds(60, [self] { return !self || self->preferences->isFailing || self->secrets->isFailing; });
        // The routine may outlast the service, so the reference is checked after each wait before
        // it is used.
        if (!self) co_return;
        if (self->preferences->isFailing) self->preferences->WriteAgain();
        if (self->secrets->isFailing) self->secrets->WriteAgain();
    }
}

IPreferenceStore& CookieService::StoreOf(const CookieEntry& entry) const {
    // This comes before the question of place, so even the secrets of a temporary account stay in
    // memory.
    if (entry.isOfService && setup->isTemporary) return *temporary;
    if (entry.place == CookieEntry::SECRET) return *secrets;
    return *preferences;
}

std::string CookieService::KeyOf(const CookieEntry& entry) const {
    // Away from home the key "X" becomes "X@" followed by the service, which keeps accounts of two
    // services apart.
    return entry.isOfService && !isAtHome ? fmt::format("{}@{}", entry.key, setup->service) : entry.key;
}

// --- Reading

std::string CookieService::GetString(CookieType type) const {
    const CookieEntry& entry = EntryOf(type);
    // A stored empty text counts as an entry; the fallback is for a missing one only.
    if (const auto stored = StoreOf(entry).Get(KeyOf(entry))) return *stored;
    return entry.fallback;
}

bool CookieService::GetBool(CookieType type) const {
    return GetString(type) == "true";
}

int CookieService::GetInt(CookieType type) const {
    if (const auto stored = ToWhole(GetString(type))) return *stored;
    // Text that is no whole number gives the fallback, and 0 if that is none either.
    return ToWhole(EntryOf(type).fallback).value_or(0);
}

CookieService::IdSet CookieService::GetHashSet(CookieType type) const {
    return Split(GetString(type));
}

Clock::WallTime CookieService::GetDate(CookieType type) const {
    return ReadDate(GetString(type)).value_or(world->GetClock().Now() - std::chrono::days(26));
}

// --- Writing

void CookieService::SetString(CookieType type, const std::string& value) {
    const CookieEntry& entry = EntryOf(type);
    StoreOf(entry).Set(KeyOf(entry), value);
    // The shared store has plain keys without a service, so entries of a service go there only
    // from home.
    const bool isShared = entry.place != CookieEntry::LOCAL && (isAtHome || !entry.isOfService);
    if (isShared && globalSavingActive) bridge->Set(entry.key, value);
}

void CookieService::SetHashSet(CookieType type, const IdSet& ids) {
    std::string text;
    // The comma separates ids, so an id that holds one would come back as two.
    for (const std::string& id : ids) text += (text.empty() ? "" : ",") + id;
    SetString(type, text);
}

void CookieService::SetDate(CookieType type, Clock::WallTime date) {
    using namespace std::chrono;
    const auto day = floor<days>(date);
    const year_month_day parts(day);
    const hh_mm_ss time(floor<seconds>(date - day));
    // The form that ReadDate tries first, for example "03/07/2024 09:05:00" for 7 March.
    SetString(type, fmt::format("{:02}/{:02}/{:04} {:02}:{:02}:{:02}", unsigned(parts.month()),
                                unsigned(parts.day()), int(parts.year()), time.hours().count(),
                                time.minutes().count(), time.seconds().count()));
}

void CookieService::AddTo(CookieType type, const std::string& uid) {
    IdSet ids = GetHashSet(type);
    // Writes only when the id is new, which spares the stores a needless change.
    if (ids.insert(uid).second) SetHashSet(type, ids);
}

void CookieService::ChangePlayer(const std::string& uid) {
    constexpr const char* ownKeys[] = {"DECK_SELECTED",           "DONATION_MESSAGE", "MESSAGE_OF_THE_DAY_COUNT",
                                       "MESSAGE_OF_THE_DAY_ID",   "SETTINGS_DECK",    "SETTINGS_SORT_MODE",
                                       "STANDARD_CREATE_TABLE_NEW", "TABLE_CREATE_NO_PREMIUM", "UNSENT_SETTINGS",
                                       "UNTAKEN_REWARD"};
    const std::string former = preferences->Get("player").value_or("");
    if (former == uid) return;
    if (former.empty()) return preferences->Set("player", uid); // he may have been here before this was kept
    std::map<std::string, std::string> changes{{"player", uid}};
    for (const std::string key : ownKeys) {
        const auto left = preferences->Get(key), known = preferences->Get(key + "@" + uid);
        // Say A leaves "3" under SETTINGS_DECK and B is new here. Then SETTINGS_DECK@A becomes "3"
        // and the plain key "". When A returns, B's value moves to SETTINGS_DECK@B and "3" goes
        // back to the plain key.
        if (left) changes[key + "@" + former] = *left;
        if (left || known) changes[key] = known.value_or("");
    }
    // The new player's name and the swapped values are handed over together, as one without the
    // other would give a player the settings of someone else.
    preferences->SetAll(changes);
}

void CookieService::PutAnonymousAside() {
    const std::string uid = GetString(CookieType::ANONYMOUS_USERNAME), password = GetString(CookieType::ANONYMOUS_PASSWORD);
    // Name and password are kept as one id, "name:password", and only when both are there.
    if (!uid.empty() && !password.empty()) AddTo(CookieType::FORMER_ANONYMOUS, uid + ":" + password);
}

std::string CookieService::SecretsWarning() const { return setup->isTemporary ? "" : secrets->warning; }

void CookieService::ClearLocal() {
    temporary->Clear();
    if (setup->isTemporary) return; // the rest belongs to accounts that another window has opened
    const auto first = preferences->Get(firstService);
    preferences->Clear();
    secrets->Clear();
    if (first) preferences->Set(firstService, *first); // or the next run would look for a new account under another key
}

// --- The shared store

void CookieService::LoadGlobal() {
    // Removing first keeps a second call from leaving each listener registered twice. They are in
    // place before GetAll, so that its answer finds them.
    bridge->onGetAll.RemoveListener(this, &CookieService::ReceiveAll);
    bridge->onGetAll.AddListener(this, &CookieService::ReceiveAll);
    bridge->onUpdate.RemoveListener(this, &CookieService::ReceiveUpdate);
    bridge->onUpdate.AddListener(this, &CookieService::ReceiveUpdate);
    bridge->GetAll();
}

void CookieService::ReceiveAll() {
    globalSavingActive = false; // what comes from there need not go back
    const auto isEmpty = [&](CookieType type) { return GetString(type).empty(); };
    const auto shared = [&](CookieType type) { return bridge->Get(ToKey(type)).value_or(""); };
    const auto copy = [&](CookieType type) {
        // The plain keys over there belong to the home service; elsewhere they would bring in
        // another service's account.
        if (!isAtHome && EntryOf(type).isOfService) return;
        if (const auto value = bridge->Get(ToKey(type))) SetString(type, *value);
    };
    // A name without its password is of no use: both or none.
    const auto copyLogin = [&](CookieType name, CookieType password) {
        if (shared(name).empty() || shared(password).empty()) return;
        copy(name), copy(password);
    };
    // A login is taken over only if neither part exists here, but an anonymous one already when
    // either part is missing, since half of it can't be used.
    if (isEmpty(CookieType::USERNAME) && isEmpty(CookieType::PASSWORD))
        copyLogin(CookieType::USERNAME, CookieType::PASSWORD);
    if (isEmpty(CookieType::ANONYMOUS_USERNAME) || isEmpty(CookieType::ANONYMOUS_PASSWORD))
        copyLogin(CookieType::ANONYMOUS_USERNAME, CookieType::ANONYMOUS_PASSWORD);
    if (!isEmpty(CookieType::LOGGED_IN_USERS)) copy(CookieType::LOGGED_IN_USERS);
    copy(CookieType::TRACKING);
    // A login type already chosen here wins over the shared one.
    if (GetInt(CookieType::LOGIN_TYPE) == 0) copy(CookieType::LOGIN_TYPE);
    // Saving is still off during the dispatch, so what listeners write at once is not passed on
    // either.
    onGetAll.Dispatch();
    globalSavingActive = true;
}

void CookieService::ReceiveUpdate(std::string key) {
    // Of later changes only this key is followed; the others are read in ReceiveAll.
    if (key != ToKey(CookieType::TRACKING)) return;
    if (const auto value = bridge->Get(key)) SetString(CookieType::TRACKING, *value);
}

} // namespace pino
