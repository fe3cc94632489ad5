/*
 * Stores clans in the database together with their members, applications, invitations, donation
 * requests, league results and pictures. The chips lie in the ledger under the clan's owner name;
 * clan_bookings only adds who caused a booking and why. Each account carries a short copy of its
 * own clan, so changes to a clan's data or to its members lead to RefreshAccount, which rebuilds
 * that copy after the commit. Roles are stored as numbers, with guests at 100 or above, and much
 * of the sorting and counting relies on this.
 */
#include "practice/clans/ClanBook.h"

#include "base/Dates.h"
#include "base/Encoding.h"
#include "practice/House.h"
#include "runtime/text/Culture.h"

namespace pino::practice {

namespace {

// The tables hold times as whole seconds, so a time that goes through SecondsOf and TimeOf loses
// its fraction.
std::int64_t SecondsOf(Clock::WallTime time) {
    return std::chrono::duration_cast<std::chrono::seconds>(time.time_since_epoch()).count();
}
Clock::WallTime TimeOf(std::int64_t seconds) { return Clock::WallTime(std::chrono::seconds(seconds)); }

// Expects the columns cid, uid, role and written in this order. Applications have no role, so
// their queries put a constant 2 in its place.
std::vector<ClanBook::Letter> ReadLetters(Rows rows) {
    std::vector<ClanBook::Letter> letters;
    while (rows.Next()) letters.push_back({int(rows.Number(0)), rows.Text(1), ClanRole(rows.Number(2)), rows.Number(3)});
    return letters;
}

// Reads the current row without moving on, and expects id, cid, asker, message, amount, compulsory
// and written in this order. More columns may follow, as in OpenRequests.
ClanBook::Request ReadRequest(const Rows& rows) {
    return {int(rows.Number(0)), int(rows.Number(1)), rows.Text(2), rows.Text(3), int(rows.Number(4)), rows.Number(5) != 0,
            rows.Number(6)};
}

} // namespace

ClanBook::ClanBook(House& aHouse) : house(aHouse) {
    // The _key columns hold the lower-case form and make names and tags unique regardless of case.
    // AUTOINCREMENT never gives out a cid again, which matters because bookings stay behind under
    // the cid of a dissolved clan. Several inserts below go by position, so the order of columns
    // must stay as it is.
    house.database.Build(
        "clans",
        {"CREATE TABLE clans (cid INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT NOT NULL, name_key TEXT NOT NULL UNIQUE, "
         "tag TEXT NOT NULL, tag_key TEXT NOT NULL UNIQUE, picture TEXT NOT NULL DEFAULT '', focus INTEGER NOT NULL DEFAULT 0, "
         "biography TEXT NOT NULL DEFAULT '', status TEXT NOT NULL DEFAULT '', status_user TEXT NOT NULL DEFAULT '', "
         "status_date INTEGER NOT NULL DEFAULT 0, founded INTEGER NOT NULL, role_settings INTEGER NOT NULL DEFAULT 0, "
         "role_members INTEGER NOT NULL DEFAULT 1, role_guests INTEGER NOT NULL DEFAULT 1, role_officers INTEGER NOT NULL "
         "DEFAULT 0, slots INTEGER NOT NULL, league_end INTEGER NOT NULL DEFAULT 0, has_league INTEGER NOT NULL DEFAULT 0, "
         "monthly_amount INTEGER NOT NULL DEFAULT 0, monthly_message TEXT NOT NULL DEFAULT '', monthly_compulsory INTEGER NOT "
         "NULL DEFAULT 0, monthly_asker TEXT NOT NULL DEFAULT '', monthly_last INTEGER NOT NULL DEFAULT 0)",
         "CREATE TABLE clan_members (cid INTEGER NOT NULL, uid TEXT NOT NULL, role INTEGER NOT NULL, active INTEGER NOT NULL, "
         "PRIMARY KEY (cid, uid))",
         "CREATE INDEX clan_members_of ON clan_members (uid)",
         "CREATE TABLE clan_applications (cid INTEGER NOT NULL, uid TEXT NOT NULL, written INTEGER NOT NULL, PRIMARY KEY (cid, uid))",
         "CREATE TABLE clan_invitations (cid INTEGER NOT NULL, uid TEXT NOT NULL, role INTEGER NOT NULL, written INTEGER NOT "
         "NULL, PRIMARY KEY (cid, uid))",
         "CREATE TABLE clan_bookings (key TEXT PRIMARY KEY, cid INTEGER NOT NULL, uid TEXT NOT NULL, reason INTEGER NOT NULL)",
         "CREATE INDEX clan_bookings_of ON clan_bookings (cid)",
         "CREATE TABLE clan_requests (id INTEGER PRIMARY KEY AUTOINCREMENT, cid INTEGER NOT NULL, asker TEXT NOT NULL, message "
         "TEXT NOT NULL, amount INTEGER NOT NULL, compulsory INTEGER NOT NULL, written INTEGER NOT NULL)",
         "CREATE TABLE clan_requests_open (request INTEGER NOT NULL, uid TEXT NOT NULL, PRIMARY KEY (request, uid))",
         "CREATE TABLE clan_results (cid INTEGER NOT NULL, date INTEGER NOT NULL, rank INTEGER NOT NULL, score INTEGER NOT NULL, "
         "rounds INTEGER NOT NULL, PRIMARY KEY (cid, date))",
         "CREATE TABLE clan_pictures (cid INTEGER PRIMARY KEY, name TEXT NOT NULL UNIQUE, png TEXT NOT NULL)"});
    house.accounts.OnUse([this](Account& account) { Complete(account); });
}

std::int64_t ClanBook::Now() const { return SecondsOf(house.clock.Now()); }

// Fills in the clan that the account belongs to as a member. Being a guest somewhere does not
// count, because OwnClanOf leaves guests out.
void ClanBook::Complete(Account& account) const {
    const auto own = OwnClanOf(account.Uid());
    const auto clan = own ? Find(own->cid) : std::nullopt;
    // Emptied first, so that somebody who has left, or whose clan is gone, does not keep the old
    // one.
    account.clan = {};
    if (clan)
        account.clan = {clan->info.cid, clan->info.name, clan->info.tag, clan->info.avatarUrl, TimeOf(std::int64_t(clan->data.leagueEnd))};
}

// Waits for the commit, so that the copy is built from the final state. The uid is copied into the
// job because the view may point to text that is gone by then. Where AccountOf finds nothing there
// is no copy to renew; the OnUse hook completes that account later.
void ClanBook::RefreshAccount(std::string_view uid) {
    house.database.AfterCommit([this, uid = std::string(uid)] {
        if (const auto account = house.people.AccountOf(uid)) Complete(*account);
    });
}

void ClanBook::RefreshAccounts(int cid) {
    // Reads the member list right now and defers only the refreshing, so it must run while the
    // members are still in the table.
    for (const Member& member : MembersOf(cid)) RefreshAccount(member.uid);
}

// --- Clans

std::optional<ClanBook::Clan> ClanBook::Find(int cid) const {
    // The numbers below follow the order of this list, so a new column belongs at the end or
    // shifts all that come after it. Columns 20 and 21 are the two counts; the first leaves out
    // guests.
    auto row = house.database.Query(
        "SELECT name, tag, picture, focus, biography, status, status_user, status_date, founded, role_settings, role_members, "
        "role_guests, role_officers, slots, league_end, has_league, monthly_amount, monthly_message, monthly_compulsory, "
        "monthly_last, (SELECT COUNT(*) FROM clan_members WHERE cid = clans.cid AND role < 100), "
        "(SELECT COUNT(*) FROM clan_applications WHERE cid = clans.cid) FROM clans WHERE cid = ?",
        cid);
    if (!row.Next()) return {};
    Clan clan;
    clan.info = {.cid = cid, .name = row.Text(0), .tag = row.Text(1), .avatarUrl = row.Text(2)};
    ClanData& data = clan.data;
    data.focus = ClanFocus(row.Number(3));
    data.biography = row.Text(4);
    data.status = row.Text(5);
    data.statusPlayerName = row.Text(6);
    // 0 stands for no date, and Save writes it back as such.
    if (row.Number(7)) data.statusDate = TimeOf(row.Number(7));
    data.foundationDate = TimeOf(row.Number(8));
    data.roleSetting = ClanRole(row.Number(9));
    data.roleInviteMembers = ClanRole(row.Number(10));
    data.roleInviteGuests = ClanRole(row.Number(11));
    data.rolePromoteOfficers = ClanRole(row.Number(12));
    data.memberSlots = int(row.Number(13));
    data.leagueEnd = double(row.Number(14));
    data.isLeagueSubscriptionActive = row.Number(15) != 0;
    // An amount of 0 means that there is no monthly donation, and the other monthly columns are
    // then ignored.
    if (row.Number(16)) {
        const auto last = TimeOf(row.Number(19));
        data.recurringDonation = ClanDonationData{.amount = int(row.Number(16)),
                                                  .message = row.Text(17),
                                                  .recurring = true,
                                                  .compulsory = row.Number(18) != 0,
                                                  .requestId = std::to_string(cid),
                                                  .lastOccurrence = last};
    }
    data.members = int(row.Number(20));
    data.numApplications = int(row.Number(21));
    // Comes from the ledger and has no column in clans, so changing it and calling Save has no
    // effect. Only bookings move it.
    data.chips = int(house.ledger.Balance(ClanOwner(cid), goods::CHIPS));
    return clan;
}

std::vector<int> ClanBook::All() const {
    std::vector<int> all;
    for (auto row = house.database.Query("SELECT cid FROM clans ORDER BY cid"); row.Next();) all.push_back(int(row.Number(0)));
    return all;
}

// INSTR takes the text literally, so % and _ are no wildcards as they would be with LIKE. An empty
// text finds every clan, up to the limit. The text must be lowered with the same culture as the
// stored keys, or it would miss them.
std::vector<int> ClanBook::Search(const std::string& text, std::size_t most) const {
    const std::string wanted = Culture("de").Lower(text);
    std::vector<int> found;
    for (auto row = house.database.Query("SELECT cid FROM clans WHERE INSTR(name_key, ?1) OR INSTR(tag_key, ?1) "
                                         "OR ?1 = '' ORDER BY name_key LIMIT ?2",
                                         wanted, most);
         row.Next();)
        found.push_back(int(row.Number(0)));
    return found;
}

// Both checks exist to give each case its own error; the UNIQUE keys would reject the row anyway.
// "Pik Ass" and "PIK ASS" share the key "pik ass", so the second is refused. The new clan has no
// members until SetRole adds them.
int ClanBook::Found(const std::string& name, const std::string& tag, int slots) {
    const Culture culture("de");
    const auto isTaken = [&](const char* query, const std::string& text) { return house.database.Query(query, culture.Lower(text)).Next(); };
    if (isTaken("SELECT 1 FROM clans WHERE name_key = ?", name)) throw BackendErrorType::ERROR_CLAN_NAME_TAKEN;
    if (isTaken("SELECT 1 FROM clans WHERE tag_key = ?", tag)) throw BackendErrorType::ERROR_CLAN_TAG_TAKEN;
    house.database.Run("INSERT INTO clans (name, name_key, tag, tag_key, founded, slots) VALUES (?, ?, ?, ?, ?, ?)", name,
                       culture.Lower(name), tag, culture.Lower(tag), Now(), slots);
    // Must directly follow the insert, since any further insert would change the last id.
    return int(house.database.LastId());
}

// Leaving out the clan's own row lets it keep its name while the tag changes, or change only upper
// and lower case.
void ClanBook::Rename(int cid, const std::string& name, const std::string& tag) {
    const Culture culture("de");
    const auto isTaken = [&](const char* query, const std::string& text) {
        return house.database.Query(query, culture.Lower(text), cid).Next();
    };
    if (isTaken("SELECT 1 FROM clans WHERE name_key = ? AND cid != ?", name)) throw BackendErrorType::ERROR_CLAN_NAME_TAKEN;
    if (isTaken("SELECT 1 FROM clans WHERE tag_key = ? AND cid != ?", tag)) throw BackendErrorType::ERROR_CLAN_TAG_TAKEN;
    house.database.Run("UPDATE clans SET name = ?, name_key = ?, tag = ?, tag_key = ? WHERE cid = ?", name, culture.Lower(name),
                       tag, culture.Lower(tag), cid);
    RefreshAccounts(cid);
}

// Overwrites all these columns at once, so the clan should come fresh from Find, or older values
// replace newer ones. Name and tag are left to Rename, and monthly_asker to Ask. foundationDate
// must be set, because it is read without a check.
void ClanBook::Save(const Clan& clan) {
    const ClanData& data = clan.data;
    const ClanDonationData monthly = data.recurringDonation.value_or(ClanDonationData{});
    house.database.Run(
        "UPDATE clans SET picture = ?, focus = ?, biography = ?, status = ?, status_user = ?, status_date = ?, role_settings = ?, "
        "role_members = ?, role_guests = ?, role_officers = ?, slots = ?, league_end = ?, has_league = ?, monthly_amount = ?, "
        "monthly_message = ?, monthly_compulsory = ?, monthly_last = ?, founded = ? WHERE cid = ?",
        clan.info.avatarUrl, int(data.focus), data.biography, data.status, data.statusPlayerName,
        data.statusDate ? SecondsOf(*data.statusDate) : 0, int(data.roleSetting), int(data.roleInviteMembers),
        int(data.roleInviteGuests), int(data.rolePromoteOfficers), data.memberSlots, std::int64_t(data.leagueEnd),
        int(data.isLeagueSubscriptionActive), monthly.amount, monthly.message, int(monthly.compulsory),
        monthly.lastOccurrence ? SecondsOf(*monthly.lastOccurrence) : 0, SecondsOf(*data.foundationDate), clan.info.cid);
    RefreshAccounts(clan.info.cid);
}

void ClanBook::Dissolve(int cid) {
    house.database.Transact([&] {
        // Has to come first, because it needs the member rows deleted below. The refreshing itself
        // happens after the commit and then finds no clan.
        RefreshAccounts(cid);
        // These rows know their clan only through clan_requests, so they must go before it.
        house.database.Run("DELETE FROM clan_requests_open WHERE request IN (SELECT id FROM clan_requests WHERE cid = ?)", cid);
        // clan_bookings is not in the list: its rows stay, and the ledger is not touched here
        // either.
        for (const char* query :
             {"DELETE FROM clans WHERE cid = ?", "DELETE FROM clan_members WHERE cid = ?",
              "DELETE FROM clan_applications WHERE cid = ?", "DELETE FROM clan_invitations WHERE cid = ?",
              "DELETE FROM clan_requests WHERE cid = ?", "DELETE FROM clan_results WHERE cid = ?",
              "DELETE FROM clan_pictures WHERE cid = ?"})
            house.database.Run(query, cid);
    });
}

// The column holds text, hence Base64. A clan has one picture, so a new one replaces the old.
// Names must differ between clans too, since REPLACE also removes another clan's row with the same
// name. The address that players see is changed separately, through Save.
void ClanBook::SetPicture(int cid, const std::string& name, const std::string& png) {
    house.database.Run("INSERT OR REPLACE INTO clan_pictures VALUES (?, ?, ?)", cid, name, EncodeBase64(png));
}

// Empty when no picture has this name.
std::string ClanBook::Picture(const std::string& name) const {
    auto row = house.database.Query("SELECT png FROM clan_pictures WHERE name = ?", name);
    return row.Next() ? DecodeBase64(row.Text(0)) : "";
}

// --- Members

std::vector<ClanBook::Member> ClanBook::MembersOf(int cid) const {
    std::vector<Member> members;
    // The lowest role number comes first and guests last, with equal roles in the order of
    // joining. Renew relies on the first one being the leader.
    for (auto row = house.database.Query("SELECT uid, role, active FROM clan_members WHERE cid = ? ORDER BY role, rowid", cid);
         row.Next();)
        members.push_back({row.Text(0), ClanRole(row.Number(1)), row.Number(2)});
    return members;
}

std::vector<ClanBook::Place> ClanBook::PlacesOf(std::string_view uid) const {
    std::vector<Place> places;
    // The comparison yields 0 for members and 1 for guests, so a place as a member comes first. A
    // guest of clans 3 and 5 who is a member of 8 gets 8, 3, 5.
    for (auto row = house.database.Query("SELECT cid, role FROM clan_members WHERE uid = ? ORDER BY role >= 100, rowid", uid);
         row.Next();)
        places.push_back({int(row.Number(0)), ClanRole(row.Number(1))});
    return places;
}

std::optional<ClanBook::Place> ClanBook::OwnClanOf(std::string_view uid) const {
    const auto places = PlacesOf(uid);
    // PlacesOf puts guests last, so a guest's place at the front means that there is no other
    // kind.
    return places.empty() || places.front().role == ClanRole::GUEST ? std::nullopt : std::optional(places.front());
}

std::optional<ClanRole> ClanBook::RoleOf(int cid, std::string_view uid) const {
    auto row = house.database.Query("SELECT role FROM clan_members WHERE cid = ? AND uid = ?", cid, uid);
    return row.Next() ? std::optional(ClanRole(row.Number(0))) : std::nullopt;
}

void ClanBook::SetRole(int cid, std::string_view uid, ClanRole role) {
    // For somebody already in the clan only the role changes and the time of last activity stays.
    // A newcomer counts as active now.
    house.database.Run("INSERT INTO clan_members (cid, uid, role, active) VALUES (?, ?, ?, ?) "
                       "ON CONFLICT (cid, uid) DO UPDATE SET role = excluded.role",
                       cid, uid, int(role), Now());
    RefreshAccount(uid);
}

void ClanBook::Remove(int cid, std::string_view uid) {
    house.database.Run("DELETE FROM clan_members WHERE cid = ? AND uid = ?", cid, uid);
    // Takes the open requests along; otherwise RequestsFor would keep asking him on behalf of a
    // clan he has left.
    house.database.Run("DELETE FROM clan_requests_open WHERE uid = ? AND request IN (SELECT id FROM clan_requests WHERE cid = ?)",
                       uid, cid);
    RefreshAccount(uid);
}

void ClanBook::Touch(std::string_view uid) {
    // Applies to all clans of the player, also those where he is a guest.
    house.database.Run("UPDATE clan_members SET active = ? WHERE uid = ?", Now(), uid);
}

// --- Applications and invitations

std::vector<ClanBook::Letter> ClanBook::ApplicationsTo(int cid) const {
    return ReadLetters(Rows(house.database, "SELECT cid, uid, 2, written FROM clan_applications WHERE cid = ? ORDER BY rowid", cid));
}
std::vector<ClanBook::Letter> ClanBook::Applications() const {
    return ReadLetters(Rows(house.database, "SELECT cid, uid, 2, written FROM clan_applications ORDER BY rowid"));
}
bool ClanBook::HasApplied(int cid, std::string_view uid) const {
    return house.database.Query("SELECT 1 FROM clan_applications WHERE cid = ? AND uid = ?", cid, uid).Next();
}
// A plain INSERT, so a second application to the same clan violates the primary key. HasApplied
// tells beforehand.
void ClanBook::Apply(int cid, std::string_view uid) {
    house.database.Run("INSERT INTO clan_applications VALUES (?, ?, ?)", cid, uid, Now());
}
// True if there was an application to delete, which lets a caller notice that somebody else has
// already dealt with it.
bool ClanBook::DropApplication(int cid, std::string_view uid) {
    return house.database.Run("DELETE FROM clan_applications WHERE cid = ? AND uid = ?", cid, uid) > 0;
}

std::vector<ClanBook::Letter> ClanBook::InvitationsOf(std::string_view uid) const {
    return ReadLetters(Rows(house.database, "SELECT cid, uid, role, written FROM clan_invitations WHERE uid = ? ORDER BY rowid", uid));
}
std::vector<ClanBook::Letter> ClanBook::Invitations() const {
    return ReadLetters(Rows(house.database, "SELECT cid, uid, role, written FROM clan_invitations ORDER BY rowid"));
}
// A repeated invitation replaces the earlier one with its new role and time, and moves to the end
// of the list.
void ClanBook::Invite(int cid, std::string_view uid, ClanRole role) {
    house.database.Run("INSERT OR REPLACE INTO clan_invitations VALUES (?, ?, ?, ?)", cid, uid, int(role), Now());
}
void ClanBook::DropInvitation(int cid, std::string_view uid) {
    house.database.Run("DELETE FROM clan_invitations WHERE cid = ? AND uid = ?", cid, uid);
}
// Closing an invitation to become a member drops all such invitations, from every clan, and keeps
// those for guests. Invited as a member by 3 and 4 and as a guest by 5, closing 3 leaves only 5,
// while closing 5 leaves 3 and 4.
void ClanBook::CloseInvitation(int cid, std::string_view uid) {
    const bool isForMembers = std::ranges::any_of(
        InvitationsOf(uid), [&](const Letter& letter) { return letter.cid == cid && letter.role != ClanRole::GUEST; });
    if (!isForMembers) return DropInvitation(cid, uid);
    house.database.Run("DELETE FROM clan_invitations WHERE uid = ? AND role != ?", uid, int(ClanRole::GUEST));
}

// --- The bank

bool ClanBook::Book(const std::string& key, int cid, std::string_view uid, int change, ClanBooking reason, bool isPaidByPlayer) {
    // The change is seen from the clan: a player who pays in 500 gives the clan +500 and himself
    // -500. Both go under one key, so neither is booked without the other.
    std::vector<Booking> bookings{{ClanOwner(cid), goods::CHIPS, change}};
    if (isPaidByPlayer) bookings.push_back({std::string(uid), goods::CHIPS, -change});
    bool isBooked = false;
    house.database.Transact([&] {
        // The reason is written only if the ledger has booked, and in the same transaction, so
        // that the clan's history can explain the entry. The caller learns from the result whether
        // any chips moved.
        isBooked = house.ledger.Book(key, bookings);
        if (isBooked) house.database.Run("INSERT OR IGNORE INTO clan_bookings VALUES (?, ?, ?, ?)", key, cid, uid, int(reason));
    });
    return isBooked;
}

std::vector<ClanBook::Entry> ClanBook::Bookings(int cid, int first, int count) const {
    std::vector<Entry> entries;
    // first and count go by the ledger's entries. Those without a row in clan_bookings are left
    // out, so the result can be shorter than count.
    for (const Ledger::Entry& booked : house.ledger.History(ClanOwner(cid), goods::CHIPS, first, count)) {
        auto row = house.database.Query("SELECT uid, reason FROM clan_bookings WHERE key = ?", booked.key);
        if (row.Next())
            entries.push_back({row.Text(0), ClanBooking(row.Number(1)), int(booked.change), int(booked.total), booked.time});
    }
    return entries;
}

int ClanBook::BookingCount(int cid) const {
    auto row = house.database.Query("SELECT COUNT(*) FROM clan_bookings WHERE cid = ?", cid);
    return row.Next() ? int(row.Number(0)) : 0;
}

// --- What members are asked to give

void ClanBook::Ask(int cid, std::string_view asker, const ClanDonationData& donation) {
    // Request, open rows and monthly data belong together. After the insert the clan keeps its
    // newest 20 requests: OFFSET 20 skips those, and LIMIT -1, which SQLite needs before an
    // OFFSET, sets no bound on the rest. The open rows are deleted first, since they are found
    // through the requests about to go.
    house.database.Transact([&] {
        house.database.Run("INSERT INTO clan_requests (cid, asker, message, amount, compulsory, written) VALUES (?, ?, ?, ?, ?, ?)",
                           cid, asker, donation.message, donation.amount, int(donation.compulsory), Now());
        // Read before the open rows are inserted, as each of them would change the last id.
        const auto id = house.database.LastId();
        // Each member reads all of them at his next login: nobody may make that too much for him.
        for (const char* query :
             {"DELETE FROM clan_requests_open WHERE request IN (SELECT id FROM clan_requests WHERE cid = ? ORDER BY id DESC LIMIT -1 OFFSET 20)",
              "DELETE FROM clan_requests WHERE id IN (SELECT id FROM clan_requests WHERE cid = ? ORDER BY id DESC LIMIT -1 OFFSET 20)"})
            house.database.Run(query, cid);
        // Only those who are members at this moment are asked, without guests and the asker
        // himself. Whoever joins later does not get the request.
        for (const Member& member : MembersOf(cid))
            if (member.role != ClanRole::GUEST && member.uid != asker)
                house.database.Run("INSERT INTO clan_requests_open VALUES (?, ?)", id, member.uid);
        // Renew repeats the request from these columns. Setting monthly_last to now starts the
        // next month, also when Renew itself has called.
        if (donation.recurring)
            house.database.Run("UPDATE clans SET monthly_amount = ?, monthly_message = ?, monthly_compulsory = ?, monthly_asker = ?, "
                               "monthly_last = ? WHERE cid = ?",
                               donation.amount, donation.message, int(donation.compulsory), asker, Now(), cid);
    });
}

// Each login repeats them; those that he need not follow, for a week.
std::vector<ClanBook::Request> ClanBook::RequestsFor(std::string_view uid) const {
    constexpr int week = 7 * 24 * 3600;
    std::vector<Request> requests;
    // Compulsory requests come back until Answer deletes the open row. Voluntary ones are merely
    // no longer listed after seven days; their row stays until it is answered or newer requests
    // push it out.
    for (auto row = house.database.Query("SELECT id, cid, asker, message, amount, compulsory, written FROM clan_requests "
                                         "JOIN clan_requests_open ON request = id WHERE uid = ? AND (compulsory OR written > ?) ORDER BY id",
                                         uid, Now() - week);
         row.Next();)
        requests.push_back(ReadRequest(row));
    return requests;
}

// One pair for each member who still has to answer, so a request open for three members appears
// three times. Age does not matter here, unlike in RequestsFor.
std::vector<std::pair<ClanBook::Request, std::string>> ClanBook::OpenRequests() const {
    std::vector<std::pair<Request, std::string>> requests;
    for (auto row = house.database.Query("SELECT id, cid, asker, message, amount, compulsory, written, uid FROM clan_requests "
                                         "JOIN clan_requests_open ON request = id ORDER BY id");
         row.Next();)
        requests.emplace_back(ReadRequest(row), row.Text(7));
    return requests;
}

// True only for the first answer, because the second finds no row. This lets a caller act on a
// request just once per member.
bool ClanBook::Answer(int request, std::string_view uid) {
    return house.database.Run("DELETE FROM clan_requests_open WHERE request = ? AND uid = ?", request, uid) > 0;
}

// Repeats the monthly request once a month has passed since the last. After three missed months it
// still asks only once, and the next month counts from now, because Ask renews monthly_last.
// Calling it early or often does no harm.
void ClanBook::Renew(int cid) {
    const auto clan = Find(cid);
    if (!clan || !clan->data.recurringDonation) return;
    ClanDonationData monthly = *clan->data.recurringDonation;
    if (!monthly.lastOccurrence || MonthLater(*monthly.lastOccurrence) > house.clock.Now()) return;
    // The asker is not part of what Find returns, so he is read separately.
    auto row = house.database.Query("SELECT monthly_asker FROM clans WHERE cid = ?", cid);
    if (!row.Next()) return;
    const std::string asker = row.Text(0);
    // Needs at least one member when the asker has left, since front() of an empty list is
    // undefined.
    Ask(cid, RoleOf(cid, asker) ? asker : MembersOf(cid).front().uid, monthly); // the leader, when he has left
}

// --- Leagues of the past

void ClanBook::AddResult(int cid, const Result& result) {
    // There is one result per clan and date; entering the same date again overwrites it.
    house.database.Run("INSERT OR REPLACE INTO clan_results VALUES (?, ?, ?, ?, ?)", cid, result.date, result.rank, result.score,
                       result.rounds);
}

std::vector<ClanBook::Result> ClanBook::Results(int cid, int most) const {
    std::vector<Result> results;
    // Newest first, so the limit cuts off the oldest.
    for (auto row = house.database.Query("SELECT date, rank, score, rounds FROM clan_results WHERE cid = ? ORDER BY date DESC LIMIT ?",
                                         cid, most);
         row.Next();)
        results.push_back({row.Number(0), int(row.Number(1)), int(row.Number(2)), int(row.Number(3))});
    return results;
}

} // namespace pino::practice
