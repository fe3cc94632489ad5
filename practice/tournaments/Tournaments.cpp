/*
 * Runs the tournaments that are close or in progress and keeps the entries, fees and prizes in the
 * database. Step opens Tournament objects ahead of their start, drives them and drops them when
 * they are done; gateway actions and game messages reach them through the handlers that the
 * constructor registers. The database has the entries and the objects mirror them, so Open can
 * fill a new object from the table after a restart. A tournament ends through Pay or Abort, called
 * back from the object. Chips move through the ledger, next to the change of the entry they belong
 * to.
 */
#include "practice/tournaments/Tournaments.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include "base/Dates.h"
#include "base/Encoding.h"
#include "practice/House.h"
#include "practice/lobby/Lobby.h"
#include "practice/tournaments/Tournament.h"

namespace pino::practice {

using enum BackendErrorType;
using enum ServerCommandTypes;

namespace {

constexpr float cancelRefund = 0.5f;
// Ids count the starts, so this is also the distance between two ids an hour apart: with an
// interval of 600 seconds, 3600 / 600 = 6.
constexpr int perHour = 3600 / Plan::interval;
constexpr int hoursAhead = 3;   // that the large ones are listed
constexpr int previewHours = 12; // clients get these only when they log in
constexpr int mostFinished = 50;

// These numbers are stored in tournament_entries. To renumber them would change the meaning of the
// rows already there.
constexpr int CANCELLED = 0, ENROLLED = 1, FINISHED = 2; // states of an entry

// One line of the upcoming list. The values have no names, only places and types, so one added or
// removed in the middle shifts all that follow. The number of entrants is read from the tournament
// at the moment of the call.
TypedArray Row(const Tournament& tournament) {
    const Plan& plan = tournament.plan;
    return {Int(plan.id), plan.title, Byte(plan.picture), Int(plan.fee), Short(plan.tribute), Int(plan.bonus), Short(1),
            Int(plan.Start()), IntArray(plan.rules.begin(), plan.rules.end()), Short(0), Short(100), Byte(0),
            Byte(plan.matches), Int(plan.rounds), Int(plan.maxPlayers), Int(tournament.Entrants().size()),
            Short(plan.seats), Utf()};
}

} // namespace

Tournaments::Tournaments(House& aHouse, Lobby& aLobby) : house(aHouse), lobby(aLobby) {
    // The tables come first, as SettleInterrupted at the end of this constructor already reads and
    // changes them. An entry's key is player and tournament, so there is one row for the two
    // however often he enrols and cancels; count tells how often he enrolled.
    house.database.Build("tournament",
                         {"CREATE TABLE tournament_entries (tournament INTEGER NOT NULL, uid TEXT NOT NULL, "
                          "state INTEGER NOT NULL, count INTEGER NOT NULL, PRIMARY KEY (uid, tournament)) WITHOUT ROWID",
                          "CREATE TABLE tournament_results (tournament INTEGER NOT NULL, uid TEXT NOT NULL, "
                          "name TEXT NOT NULL, matches INTEGER NOT NULL, score INTEGER NOT NULL, payout INTEGER NOT NULL, "
                          "PRIMARY KEY (tournament, uid)) WITHOUT ROWID",
                          "CREATE TABLE tournament_plans (tournament INTEGER PRIMARY KEY, record TEXT NOT NULL)"});
    Desk& desk = house.desk;
    desk.OnWelcome(this, &Tournaments::Welcome);
    desk.OnLogin(this, &Tournaments::LogIn);
    desk.OnAction("tournament/tournament_participation_enroll", this, &Tournaments::Enroll);
    desk.OnAction("tournament/tournament_participation_cancel", this, &Tournaments::Cancel);
    desk.OnAction("tournament/tournament_get_my_finished", this, &Tournaments::GetFinished);
    desk.OnAction("tournament/tournament_get_results", this, &Tournaments::GetResults);
    desk.OnMessage(TOURNAMENT_LIST_UPCOMING, this, &Tournaments::List);
    // Entries change only by the gateway actions above. These two messages are accepted and change
    // nothing.
    desk.OnMessage(TOURNAMENT_USER_ENROLLED, this, &Tournaments::Hear);
    desk.OnMessage(TOURNAMENT_USER_CANCELED, this, &Tournaments::Hear);
    desk.OnMessage(TOURNAMENT_JOIN, this, &Tournaments::Join);
    desk.OnMessage(TOURNAMENT_LOBBY_SYNC, this, &Tournaments::SendState);
    desk.OnRoomLeft(this, &Tournaments::OnRoomLeft);
    desk.OnLeave(this, &Tournaments::OnLeave);
    desk.OnArrive(this, &Tournaments::Greet);
    desk.OnStep(this, &Tournaments::Step);
    // Before the first Step, so that entries of tournaments whose start has passed are closed by
    // the time new ones are opened.
    SettleInterrupted();
}

// Defined here because the header only declares Tournament, and the unique_ptr in the map needs
// the whole type to delete it.
Tournaments::~Tournaments() = default;

// The pointer is good until Step erases the tournament, so look it up again rather than keep it.
Tournament* Tournaments::Find(int id) const {
    const auto found = tournaments.find(id);
    return found == tournaments.end() ? nullptr : found->second.get();
}

// --- The course of time

void Tournaments::Step() {
    // Works at most once in half a second of real time, however often the desk calls. The ids
    // below follow Now() instead, which is asked separately.
    if (house.clock.RealTime() < nextStep) return;
    nextStep = house.clock.RealTime() + 0.5;
    const int next = Plan::IdAt(house.clock.Now());
    // With 6 an hour and next = 100, this opens 100 to 105. The loop after it goes up to 118 and
    // takes the multiples of 6: 102, 108 and 114. That 102 comes up twice does no harm, since Open
    // leaves a known id alone.
    for (int id = next; id < next + perHour; ++id) Open(id);
    for (int id = next; id <= next + perHour * hoursAhead; ++id)
        if (id % perHour == 0) Open(id);
    // Ids are gathered first and erased after the loop, because erasing the current element would
    // break the iteration over the map.
    std::vector<int> old;
    for (const auto& [id, tournament] : tournaments) {
        Guarded("tournament", [&] { tournament->Step(); });
        if (tournament->CanBeForgotten()) old.push_back(id);
    }
    for (const int id : old) tournaments.erase(id);
}

// Creates the tournament once and connects it with this class. The callbacks hold a plain this,
// which works because the map here owns the tournament.
void Tournaments::Open(int id) {
    if (Find(id)) return;
    auto& tournament = tournaments[id] = std::make_unique<Tournament>(house, lobby, id);
    tournament->onFinished = [this](Tournament& each) { Pay(each); };
    tournament->onAborted = [this](Tournament& each) { Abort(each); };
    // A tournament knows only its own entrants, so the question whether a player has a prize
    // coming is put to all that are open.
    tournament->awaitsPrize = [this](const Player& player) {
        return std::ranges::any_of(tournaments, [&](const auto& each) { return each.second->HasPrizeFor(player); });
    };
    // Takes up those who enrolled before the service was last stopped; their fee is paid, so
    // nothing is booked here. An entry whose account is no longer found is passed over.
    for (auto row = house.database.Query("SELECT uid FROM tournament_entries WHERE tournament = ? AND state = ?", id, ENROLLED);
         row.Next();)
        if (const auto account = house.people.AccountOf(row.Text(0))) tournament->Enroll(account);
}

// The service was stopped before they were over: nobody loses his fee.
void Tournaments::SettleInterrupted() {
    // Takes the entries with an id below the next one to start. Step opens ids from that one
    // upwards, so none of these would get a Tournament again, while later entries are left for
    // Open. They are copied out first, as GiveBack changes the table the query is reading.
    std::vector<std::pair<int, std::string>> entries;
    for (auto row = house.database.Query("SELECT tournament, uid FROM tournament_entries WHERE state = ? AND tournament < ?",
                                         ENROLLED, Plan::IdAt(house.clock.Now()));
         row.Next();)
        entries.emplace_back(int(row.Number(0)), row.Text(1));
    for (const auto& [id, uid] : entries) {
        // The fee comes from the plan computed anew from the id, since there is no Tournament
        // object to ask.
        GiveBack(id, uid, Plan::Of(id).fee);
        // A set of players: who lost several tournaments is still told once, by Greet.
        interrupted.insert(uid);
    }
}

// Marks the entry as cancelled and pays the chips inside one Keep, so the two belong together. The
// caller chooses the sum: half the fee after Cancel, the whole fee after Abort or an interruption.
// The entry must exist, as its count is read from the row.
void Tournaments::GiveBack(int id, const std::string& uid, int chips) {
    house.database.Keep([=, this] {
        house.database.Run("UPDATE tournament_entries SET state = ? WHERE tournament = ? AND uid = ?", CANCELLED, id, uid);
        auto row = house.database.Query("SELECT count FROM tournament_entries WHERE tournament = ? AND uid = ?", id, uid);
        row.Next();
        // The count keeps the texts of repeated entries apart. Enrol, cancel, enrol and cancel
        // again gives back number 1 and then back number 2, matching the fees number 1 and 2.
        house.ledger.Settle(fmt::format("tournament {} back to {} {}", id, uid, row.Number(0)), {{uid, goods::CHIPS, chips}});
    });
}

// --- Entries

Tournament& Tournaments::Require(const GatewayRequest& request) const {
    // A request without an id is treated as id 0 and ends in the same error if there is no such
    // tournament.
    Tournament* tournament = Find(request.Number("id").value_or(0));
    if (!tournament) throw ERROR_TOURNAMENT_NOT_FOUND;
    return *tournament;
}

void Tournaments::Enroll(const GatewayRequest& request, Json&) {
    Tournament& tournament = Require(request);
    const std::string uid = request.account->Uid();
    const int id = tournament.plan.id;
    if (tournament.TimeToStart() <= 0 || tournament.IsFull()) throw ERROR_TOURNAMENT_TOO_LATE_FOR_ENROLL;
    // Reading the old entry, taking the fee and writing the new entry are one transaction. The
    // throw for too few chips comes before the INSERT and also skips the Enroll of the tournament
    // below.
    house.database.Transact([&] {
        auto row = house.database.Query("SELECT state, count FROM tournament_entries WHERE tournament = ? AND uid = ?", id, uid);
        const bool isKnown = row.Next();
        // Leaves only the lambda: no second fee is taken, but the tournament is still told below
        // and the client gets a normal answer.
        if (isKnown && row.Number(0) == ENROLLED) return; // the answer got lost
        // A first entry has count 1. Who cancelled and comes back gets the old count plus one,
        // which gives the new fee a text of its own.
        const std::int64_t count = isKnown ? row.Number(1) + 1 : 1;
        if (!house.ledger.Book(fmt::format("tournament {} fee of {} {}", id, uid, count),
                               {{uid, goods::CHIPS, -tournament.plan.fee}}))
            throw ERROR_NOT_ENOUGH_CHIPS;
        house.database.Run("INSERT OR REPLACE INTO tournament_entries VALUES (?, ?, ?, ?)", id, uid, ENROLLED, count);
    });
    // Only after the database has the entry, so that nobody sits in the tournament without having
    // paid.
    tournament.Enroll(request.account);
}

void Tournaments::Cancel(const GatewayRequest& request, Json&) {
    Tournament& tournament = Require(request);
    const std::string uid = request.account->Uid();
    constexpr double latest = 3600;
    // Seconds before the start. At exactly 3600 it can still be cancelled, at 3599 no more.
    if (tournament.TimeToStart() < latest) throw ERROR_TOURNAMENT_TOO_LATE_FOR_CANCEL;
    // The table decides, not the object in memory. Without this check a repeated request would pay
    // the refund again.
    const bool isEnrolled = house.database
                                .Query("SELECT 1 FROM tournament_entries WHERE tournament = ? AND uid = ? AND state = ?",
                                       tournament.plan.id, uid, ENROLLED)
                                .Next();
    if (!isEnrolled) return; // done before
    // The fraction is cut off: a fee of 25 gives 12.5 and so 12 chips back.
    GiveBack(tournament.plan.id, uid, int(cancelRefund * float(tournament.plan.fee)));
    tournament.Cancel(*request.account);
}

// Tells the client the refund share and the ids he is enrolled in, read from the table, so that it
// does not depend on which tournaments are open.
void Tournaments::Welcome(const Account& account, Json& answer) {
    answer["config"]["tournaments"]["cancel_refund"] = cancelRefund;
    answer["tournaments"] = Json::array();
    for (auto row = house.database.Query("SELECT tournament FROM tournament_entries WHERE uid = ? AND state = ?",
                                         account.Uid(), ENROLLED);
         row.Next();)
        answer["tournaments"].push_back(row.Number(0));
}

// Sends first the tournaments that have begun and are still in the map, then the plans of the
// coming hours. Both halves meet at next, so no id appears twice. At 6 an hour the second half has
// 6 * 12 = 72 rows.
void Tournaments::LogIn(Player&, TypedObject& answer) {
    TypedArray rows;
    const auto add = [&](const Plan& plan) {
        rows.Add(TypedArray{Int(plan.id), Int(plan.Start()), Int(plan.Duration()), Byte(plan.matches), plan.title,
                            Int(plan.fee), Short(plan.tribute), Int(plan.bonus), Int(plan.maxPlayers)});
    };
    const int next = Plan::IdAt(house.clock.Now());
    for (const auto& [id, tournament] : tournaments)
        if (id < next) add(tournament->plan);
    // Plans are computed from the id alone. Most of these have no Tournament yet, and none is
    // created for the preview.
    for (int id = next; id < next + perHour * previewHours; ++id) add(Plan::Of(id));
    answer.Set("tnmnts", std::move(rows));
}

// --- The lists

void Tournaments::List(Player& player, const TypedArray&) {
    TypedArray rows;
    for (const auto& [id, tournament] : tournaments)
        if (tournament->CurrentPhase() != Tournament::Phase::FINISHED) rows.Add(Row(*tournament));
    player.Send(TOURNAMENT_LIST_UPCOMING, std::move(rows));
}

void Tournaments::GetFinished(const GatewayRequest& request, Json& answer) {
    answer["data"] = Json::array();
    // The inner query picks the latest 50, the outer one turns them round: of 60 finished ones the
    // client gets the 11th to the 60th, oldest first. The join finds a record because Pay writes
    // it together with the state FINISHED.
    for (auto row = house.database.Query("SELECT record FROM (SELECT tournament, record FROM tournament_entries JOIN "
                                         "tournament_plans USING (tournament) WHERE uid = ? AND state = ? "
                                         "ORDER BY tournament DESC LIMIT ?) ORDER BY tournament",
                                         request.account->Uid(), FINISHED, mostFinished);
         row.Next();)
        answer["data"].push_back(Json::parse(row.Text(0)));
}

void Tournaments::GetResults(const GatewayRequest& request, Json& answer) {
    answer["data"] = Json::array();
    for (auto row = house.database.Query("SELECT uid, name, matches, score, payout FROM tournament_results WHERE tournament = ?",
                                         request.Number("id").value_or(0));
         row.Next();) {
        const auto account = house.people.AccountOf(row.Text(0));
        // The name stored with the result stands in where the account is no longer found.
        Json entry = account ? house.people.Json(*account) : Json{{"uid", row.Text(0)}, {"displayName", EncodeBase64(row.Text(1))}};
        entry["matches_qualified"] = row.Number(2);
        entry["score"] = row.Number(3);
        entry["payout"] = row.Number(4);
        answer["data"].push_back(std::move(entry));
    }
    // A tournament without stored results counts as not found, be it unknown or not yet paid out.
    if (answer["data"].empty()) throw ERROR_TOURNAMENT_NOT_FOUND;
}

// --- The waiting room

void Tournaments::Join(Player& player, const TypedArray& arguments) {
    Tournament* tournament = Find(arguments.Get<Int>(0));
    if (!tournament) throw Refusal(TOURNAMENT_JOIN_FAILED, {Short(ServerErrorType::TOURNAMENT_NOT_FOUND), Int(0)});
    tournament->Enter(player);
}

// The message needs no id: the room the player is in tells which tournament he means.
void Tournaments::SendState(Player& player, const TypedArray&) {
    for (const auto& [id, tournament] : tournaments)
        if (tournament->Room() == player.room) tournament->SendState(player);
}

void Tournaments::OnRoomLeft(Player& player, const SocketRoom& room) {
    for (const auto& [id, tournament] : tournaments)
        if (tournament->Room() == room) tournament->Forget(player);
}

void Tournaments::Greet(Player& player) {
    for (const auto& [id, tournament] : tournaments) tournament->Greet(player);
    // erase gives 0 for those who lost nothing, and removes the others, so the message comes once.
    if (!interrupted.erase(player.uid)) return;
    const char* text = player.account->ReadsGerman()
                           ? "Dein letztes Turnier wurde abgebrochen, denn das Kartenzimmer war geschlossen. Die Gebühr hast du zurück."
                           : "Your last tournament was called off, as the card room was closed. You have your fee back.";
    player.Send(SocketEvent::ADMIN_MESSAGE, SocketEventData{.user = {0, "Admin"}, .message = text});
}

// Also from a table whose result he was reading.
void Tournaments::OnLeave(Player& player) {
    for (const auto& [id, tournament] : tournaments) tournament->Forget(player);
}

// --- The end

void Tournaments::Pay(Tournament& tournament) {
    const Plan& plan = tournament.plan;
    // Stored as text and handed out unchanged by GetFinished, so the keys are those the client
    // gets. Tribute is kept in thousandths: 50 becomes 0.05.
    const Json record{{"id", plan.id}, {"title", plan.title}, {"icon", plan.picture}, {"bet", plan.fee},
                      {"tribute", plan.tribute / 1000.0}, {"bonus", plan.bonus}, {"payoutDistribution", 1},
                      {"start", WriteDate(Clock::WallTime(std::chrono::seconds(plan.Start())))}, {"rules", fmt::format("{}", fmt::join(plan.rules, ";"))},
                      {"minSkill", 0}, {"maxSkill", 100}, {"trust", 0}, {"matches", plan.matches},
                      {"roundsPerMatch", plan.rounds}, {"maxPlayers", plan.maxPlayers},
                      {"numPlayers", tournament.Entrants().size()}, {"playersPerTable", plan.seats}, {"imageUrl", ""}};
    struct Result {
        std::string uid, name;
        int matches, score, payout;
    };
    std::vector<Result> results;
    std::vector<Booking> prizes;
    for (const auto& entrant : tournament.Entrants()) {
        const Account& account = *entrant.account;
        // Clients list first who was qualified for more matches. Whoever missed one was, too: his place is the one he is paid for.
        const int qualified = entrant.CanWin() ? plan.matches : entrant.matches;
        results.push_back({account.Uid(), account.name, qualified, entrant.score, entrant.payout});
        // Computer players appear in the results, but nothing is booked for them.
        if (!entrant.computer && entrant.payout > 0) prizes.push_back({account.Uid(), goods::CHIPS, entrant.payout});
    }
    house.database.Keep([=, this, id = plan.id, text = record.dump()] {
        Database& database = house.database;
        database.Run("INSERT OR REPLACE INTO tournament_plans VALUES (?, ?)", id, text);
        for (const auto& [uid, name, matches, score, payout] : results)
            database.Run("INSERT OR REPLACE INTO tournament_results VALUES (?, ?, ?, ?, ?, ?)", id, uid, name, matches, score, payout);
        // Only entries still enrolled become finished; those who cancelled keep their state and do
        // not see it in GetFinished.
        database.Run("UPDATE tournament_entries SET state = ? WHERE tournament = ? AND state = ?", FINISHED, id, ENROLLED);
        house.ledger.Settle(fmt::format("tournament {} prizes", id), prizes);
        // Waits for the commit, so that a client does not reload its chips before the prize is
        // booked. Winners who are not online are skipped here; their prize is booked all the same.
        database.AfterCommit([=, this] {
            for (const Booking& prize : prizes) // wherever he is by now: as if he had asked what he owns
                if (Player* player = house.people.Find(prize.owner)) house.desk.Hear(*player, RELOAD_MY_USER, {});
        });
    });
}

// Gives back the whole fee, unlike Cancel. The message is built after GiveBack, because it carries
// the player's chips as they then stand.
void Tournaments::Abort(Tournament& tournament) {
    for (const auto& entrant : tournament.Entrants()) {
        if (entrant.computer) continue;
        const std::string uid = entrant.account->Uid();
        GiveBack(tournament.plan.id, uid, tournament.plan.fee);
        if (Player* player = house.people.Find(uid))
            player->Send(TOURNAMENT_ABORTED, TypedArray{Int(tournament.plan.id), Int(entrant.account->chips)});
    }
}

} // namespace pino::practice
