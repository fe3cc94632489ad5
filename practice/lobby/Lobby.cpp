/*
 * Keeps the list of tables and moves players through it, from opening and joining to the end of a
 * game. Handlers registered with the Desk check what a client asks for, throw a Refusal when it
 * cannot be granted and otherwise change a Table, which is owned by the list. Step does what needs
 * time: it lets requests run out, fills waiting tables and starts them, stores running games and
 * removes those that are over. Player::table and Table::players point at each other and have to be
 * changed together, since a Table is destroyed with its entry in the list.
 */
#include "practice/lobby/Lobby.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "base/Dates.h"
#include "base/Log.h"
#include "practice/House.h"
#include "practice/lobby/Standing.h"
#include "practice/lobby/TableRoom.h"
#include "protocol/TableRecords.h"

namespace pino::practice {

namespace {

// How long a human host may leave a request unanswered before StepWaiting refuses it for him.
// Computer hosts go by the request's own answer time instead.
constexpr double requestPatience = 30;
// A budget for all clients together, not for each.
constexpr int newsPerStep = 100;
constexpr double countInterval = 5;
constexpr double startDelay = 1; // so that everybody sees who came last
constexpr double timeForPeople = 30;
constexpr int beginnersRounds = 20, beginnersStake = 5;
constexpr int maxStake = 10000;
// What a table opened by quick play may cost.
constexpr int quickStakes[]{10, 5, 3};

// Trust is a fraction, the requirement a percentage. Rounding lets 0.896 pass where 90 is
// required, and keeps a tiny floating-point error from shutting somebody out.
bool HasTrust(const Player& player, const TableTerms& terms) {
    return std::nearbyint(player.account->trust * 100) >= terms.requiredTrust;
}

// A clan of 0 means that the table is open to everybody.
bool IsOfClan(const Player& player, const TableTerms& terms) {
    return !terms.clan || player.account->clan.id == terms.clan;
}

// Beginners play for little.
bool IsTooDear(const Player& player, const TableTerms& terms) {
    return player.account->roundsPlayed < beginnersRounds && terms.stake > beginnersStake;
}

// Who has asked for a seat at a private table.
void TellAsker(Player& asker, const Table& table, bool isAccepted) {
    asker.Send(ServerCommandTypes::PRIVATE_GAME_RESPONSE, TypedArray{Int(table.id), Short(isAccepted)});
}

// The computer players are those of the first start: nobody's friend is somebody else the next day.
std::uint64_t SeedOfPeople(House& house) {
    // Only the first start writes a row; later starts read that seed back and ignore the one in
    // the options.
    house.database.Build("people", {"CREATE TABLE people_seed (seed INTEGER NOT NULL)"});
    if (auto row = house.database.Query("SELECT seed FROM people_seed"); row.Next()) return std::uint64_t(row.Number(0));
    house.database.Run("INSERT INTO people_seed VALUES (?)", std::int64_t(house.options.seed));
    return house.options.seed;
}

} // namespace

Lobby::Lobby(House& aHouse) : Lobby(aHouse, SeedOfPeople(aHouse)) {}

// The computer players draw their skills and accounts from `random` while they are constructed, so
// it must still run on the stored seed at that point.
Lobby::Lobby(House& aHouse, std::uint64_t seedOfPeople)
    : house(aHouse),
      clock(house.clock),
      random(seedOfPeople),
      unseenSeeds(house.options.seed),
      computers(house.people, clock, random, house.options.computerPlayers) {
    // With a stored seed of 7 and 9 in the options, the people come from 7 and their moves from 9.
    // When both are equal, as on the first start, the sequence simply runs on.
    if (seedOfPeople != house.options.seed) random = Random(house.options.seed); // what happens is new
    using enum ServerCommandTypes;
    Desk& desk = house.desk;
    desk.OnMessage(JOIN_MAIN_LOBBY, this, &Lobby::OnMainLobby);
    desk.OnMessage(REQUEST_AUTO_RECONNECT, this, &Lobby::OnAutoReconnect);
    desk.OnMessage(GAMELIST, this, &Lobby::OnGameList);
    desk.OnMessage(GAMELIST_UNSUBSCRIBE, this, &Lobby::OnUnsubscribe);
    desk.OnMessage(GAME_LIST_ADD, this, &Lobby::OnOpen);
    desk.OnMessage(JOIN_GAME, this, &Lobby::OnJoin);
    desk.OnMessage(JOIN_TRAINING, this, &Lobby::OnTraining);
    desk.OnMessage(QUICK_PLAY_C_JOIN, this, &Lobby::OnQuickPlay);
    desk.OnMessage(PRIVATE_GAME_RESPONSE, this, &Lobby::OnRequestAnswer);
    for (const ServerCommandTypes command : TableRoom::REQUESTS)
        desk.OnMessage(command, [=, this](Player& player, const TypedObject& parameters) {
            if (!player.IsPlaying()) return; // his time was up while the card was on its way: he has heard that
            const TypedArray arguments = parameters.GetOr<TypedArray>(params::ARGUMENTS, {});
            Table& table = *player.table;
            try {
                table.room->OnRequest(player, command, arguments);
            } catch (const ProtocolError&) {
                throw; // before anything happened
            } catch (const std::exception& error) {
                // The exception may have left the game half changed, so it is not played on. The
                // number is logged first because Abort destroys the table.
                log::Write(LogLevel::EXCEPTION, fmt::format("table {}: {}", table.id, error.what()));
                Abort(table);
            }
        });
    desk.OnStep(this, &Lobby::Step);
    desk.OnRoomLeft(this, &Lobby::OnRoomLeft);
    desk.OnLeave(this, &Lobby::Forget);
    // Restoring comes before Populate: it sets lastTableId and seats players at their old tables,
    // and only then may new tables take numbers and players.
    RestoreTables();
    computers.Populate(*this);
}

Lobby::~Lobby() = default;

// --- What clients ask for

void Lobby::OnMainLobby(Player& player, const TypedArray&) {
    // The order of these questions matters. A finished game of a match is handed back to the
    // match; otherwise the room may let the player go by its own means, and a game that has just
    // begun ignores the request. Only what remains counts as leaving.
    if (player.IsPlaying() && player.table->match && player.table->room->IsGameOver())
        return player.table->match->ReturnFromMatch(player);
    if (player.IsPlaying() && player.table->match && player.table->room->LetGo(player)) return;
    if (player.IsPlaying() && player.table->room->HasJustBegun()) return;
    if (player.IsPlaying()) Leave(player);
    // Whoever has just logged in goes back to the running game.
    const bool isNew = !std::exchange(player.hasArrived, true);
    // The way back is tried on the first arrival only. Whoever asks for the lobby later gets the
    // lobby, even if some room would still take him.
    if (!isNew || !ReturnToTable(player)) house.people.Move(player, MainRoom());
    if (isNew) house.desk.Arrive(player);
}

bool Lobby::ReturnToTable(Player& player) {
    // Tables without a room are passed over: they still wait, or computers play there unseen. The
    // search ends with the first room that takes him.
    return std::ranges::any_of(tables, [&](const auto& table) { return table->room && table->room->Return(player); });
}

void Lobby::OnAutoReconnect(Player& player, const TypedArray& arguments) {
    if (player.IsPlaying()) return;
    // False means that he does not want to return, so each room gets the chance to release a seat
    // kept for him.
    if (!arguments.Get<bool>(0)) {
        for (const auto& table : tables)
            if (table->room) table->room->GiveUpSeat(player);
        return;
    }
    Leave(player); // a table that waits
    if (!ReturnToTable(player)) throw Refusal(ServerErrorType::GAME_ENDED);
}

void Lobby::OnGameList(Player& player, const TypedArray&) {
    Subscribe(player);
}

void Lobby::OnUnsubscribe(Player& player, const TypedArray&) {
    Unsubscribe(player);
}

void Lobby::OnOpen(Player& player, const TypedArray& arguments) {
    TableTerms terms;
    terms.rounds = arguments.Get<Short>(0);
    terms.requiredSkill = arguments.Get<Short>(1);
    terms.requiredTrust = arguments.Get<Short>(2);
    terms.ReadRules(arguments.Get<Utf>(3));
    terms.stake = arguments.Get<Int>(4);
    // Any number can arrive here; CheckTerms refuses those that are no known privacy.
    terms.privacy = GamePrivacy(arguments.Get<Short>(5));
    terms.seats = arguments.Get<Short>(6);
    Open(player, std::move(terms));
    // Where others can come, friends and clan mates have time to find each other.
    if (house.options.isReachable) player.table->computersFrom = clock.RealTime() + timeForPeople;
}

// Nobody must sit down with those he ignores, or who ignore him; the first may do so all the same.
void Lobby::CheckCompany(const Player& player, int tableId) {
    const Table* table = Find(tableId);
    // An unknown number passes, as Join answers it with GAME_ENDED.
    if (!table) return;
    for (const Player* other : table->players) {
        if (house.relations.Ignores(player.uid, other->uid)) throw Refusal(ServerCommandTypes::USER_RELATIONSHIP, {true, Int(tableId)});
        if (house.relations.Ignores(other->uid, player.uid)) throw Refusal(ServerCommandTypes::USER_RELATIONSHIP, {false});
    }
}

// Whoever does not choose his table meets nobody of them at all.
bool Lobby::IsGoodCompany(const Player& player, const Table& table) const {
    return std::ranges::none_of(table.players, [&](const Player* other) {
        return house.relations.Ignores(player.uid, other->uid) || house.relations.Ignores(other->uid, player.uid);
    });
}

void Lobby::OnJoin(Player& player, const TypedArray& arguments) {
    // -1 leaves a table that still waits; clients also send it to be sure.
    if (arguments.Get<Int>(0) != -1) {
        // A missing second argument counts as false, so the check is left out only on explicit
        // wish.
        if (!arguments.GetOr<bool>(1, false)) CheckCompany(player, arguments.Get<Int>(0));
        Join(player, arguments.Get<Int>(0));
    } else if (player.IsPlaying()) {
        player.table->room->LetGo(player);
    } else {
        Leave(player);
    }
}

// At once, for nothing, among computer players.
void Lobby::OnTraining(Player& player, const TypedArray&) {
    // Find creates somebody when nobody is free, so the loop cannot run dry, and Seat marks each
    // guest as taken before the next search. The full table then starts through StepWaiting like
    // any other.
    Open(player, {});
    Table& table = *player.table;
    while (!table.IsFull()) Seat(table, computers.Find(*this, table.terms));
}

void Lobby::OnQuickPlay(Player& player, const TypedObject& parameters) {
    const auto wish = ReadRecord<QuickPlayRequestData>(parameters.Get<Record>(params::RECORD));
    QuickPlay(player, wish.quickPlayMaxBet, wish.quickPlayPlayers, wish.quickPlayAllowCustomRules);
}

void Lobby::OnRequestAnswer(Player& player, const TypedArray& arguments) {
    AnswerRequest(player, arguments.Get<Int>(0), arguments.Get<bool>(1));
}

// Other features may take a player away from a game.
void Lobby::OnRoomLeft(Player& player, const SocketRoom& room) {
    // Comparing the rooms matters: leaving a room other than that of his own game must not cost
    // him his seat.
    if (player.IsPlaying() && room == TableRoom::RoomOf(*player.table)) Leave(player);
}

// --- The list

TypedArray Lobby::Entry(const Table& table, bool canEverJoin) const {
    const TableTerms& terms = table.terms;
    // Clients read by position. The number of players stands before their infos because the
    // entry's length depends on it: two players shift all that follows by two places.
    TypedArray entry{Int(table.id), Short(terms.rounds), Short(terms.seats), Short(table.players.size())};
    for (const Player* player : table.players) entry.Add(player->Info(clock));
    entry.Add(Short(terms.requiredSkill))
        .Add(Short(terms.requiredTrust))
        .Add(terms.RulesText())
        .Add(Int(terms.stake))
        .Add(true) // players opened it: clients list first where one may sit down
        .Add(table.players.empty() ? Utf() : table.Host().uid)
        .Add(canEverJoin)
        .Add(Short(terms.privacy));
    return entry;
}

// What no waiting and no chips can change soon.
bool Lobby::Suits(const Player& player, const TableTerms& terms) {
    // Leaves out the ban and the chips that FindRefusal also looks at, so an entry marked as
    // unsuitable is not one that a little patience would open.
    return player.account->skill >= terms.requiredSkill && HasTrust(player, terms) && !IsTooDear(player, terms) &&
           IsOfClan(player, terms);
}

void Lobby::Tell(ServerCommandTypes command, const TypedArray& arguments) {
    // The message is built once and shared by all who watch the list. It is only queued here and
    // goes out with SendNews.
    const auto news = Player::MakeNews(command, arguments);
    for (Player* player : house.people.Online())
        if (player->seesTableList) player->Queue(news);
}

// Goes round the clients and resumes in the next step where the last one stopped, so that nobody
// at the end of the list starves. If the first sends 60 and the second 50, the budget of 100 is at
// -10 and the third begins next time. The remainder keeps the index in range when people have
// gone, and with nobody online the loop does not reach it.
void Lobby::SendNews() {
    const std::vector<Player*>& people = house.people.Online();
    int left = newsPerStep;
    for (std::size_t i = 0; i < people.size() && left > 0; ++i) {
        nextToHear = (nextToHear + 1) % people.size();
        left -= people[nextToHear]->SendQueued();
    }
}

void Lobby::Subscribe(Player& player) {
    player.seesTableList = true;
    TypedArray list;
    // Running games are left out, just as Start takes a table off the list.
    for (const auto& table : tables)
        if (!table->isPlaying) list.Add(Entry(*table, Suits(player, table->terms)));
    player.Send(ServerCommandTypes::GAMELIST, std::move(list));
}

Table* Lobby::Find(int id) {
    const auto found = std::ranges::find(tables, id, [](const auto& table) { return table->id; });
    return found == tables.end() ? nullptr : found->get();
}

// --- Who may sit where

std::optional<Refusal> Lobby::FindRefusal(const Player& player, const TableTerms& terms) const {
    using enum ServerCommandTypes;
    // Only the first reason found is told, so the order decides what a player hears. Nothing is
    // changed here, which lets QuickPlay and the computer players use it to try terms out.
    const Account& account = *player.account;
    if (!IsOfClan(player, terms)) return Refusal(ServerErrorType::CLAN_INTERNAL_LEAGUE_DIFFERENT_CLAN);
    // Adding 1 before the cut rounds up: with 12.3 left he is told 13, with 0.2 left 1 and not 0.
    // A ban that is over stays in the map and has no effect.
    if (const auto ban = bans.find(account.uid); ban != bans.end() && ban->second > clock.RealTime())
        return Refusal(BANNED_FROM_NEW_GAME, {Int(ban->second - clock.RealTime() + 1)});
    if (IsTooDear(player, terms))
        return Refusal(ServerErrorType::SERVER_ROUNDS_LIMITED);
    if (account.skill < terms.requiredSkill) return Refusal(NOT_ENOUGH_EXPERIENCE);
    if (!HasTrust(player, terms)) return Refusal(NOT_ENOUGH_TRUST);
    if (account.chips < terms.stake) return Refusal(NOT_ENOUGH_CHIPS);
    return {};
}

void Lobby::CheckTerms(const Player& player, const TableTerms& terms) const {
    const auto isWithin = [](int value, int max) { return value >= 0 && value <= max; };
    const bool isSingleRound = terms.rounds == 1;
    const rules::TableForm form{terms.seats, terms.RuleSet()};
    const bool isKnownPrivacy = terms.privacy == GamePrivacy::PUBLIC ||
                                terms.privacy == GamePrivacy::PRIVATE ||
                                terms.privacy == GamePrivacy::CLAN_INTERNAL;
    // A single round is allowed only without a stake. Otherwise everybody gets the same number of
    // turns, at most 12: four seats allow 4, 8 and so on up to 48, but not 6. The form is tested
    // first, so the division is reached only with a number of seats that IsPlayable accepts.
    if (!form.IsPlayable() || !isKnownPrivacy || terms.rules.size() > PINO_RULE_COUNT ||
        !isWithin(terms.stake, maxStake) || !isWithin(terms.requiredSkill, 100) ||
        !isWithin(terms.requiredTrust, 100) || (isSingleRound && terms.stake > 0) ||
        (!isSingleRound &&
         (terms.rounds <= 0 || terms.rounds % terms.seats || terms.rounds > 12 * terms.seats))) {
        throw Refusal(ServerErrorType::STARTING_TABLE_FAILED);
    }
    if (terms.privacy == GamePrivacy::CLAN_INTERNAL) {
        const auto& clan = player.account->clan;
        // Needs its own test: without a clan, terms.clan is 0, and IsOfClan would let him pass.
        if (!clan.id) throw Refusal(ServerErrorType::CLAN_LEAGUE_NO_CLAN);
        if (clan.leagueEnd <= clock.Now()) throw Refusal(ServerErrorType::CLAN_INTERNAL_LEAGUE_NO_TICKET);
    }
    const bool isSpecial = !terms.rules.empty() || terms.privacy == GamePrivacy::PRIVATE ||
                           terms.requiredSkill > 0 || terms.requiredTrust > 0;
    if (isSpecial && !player.HasPremium(clock)) throw Refusal(NOT_OFFERED);
    if (const auto refusal = FindRefusal(player, terms)) throw *refusal;
}

// --- Opening and joining

void Lobby::Open(Player& player, TableTerms terms) {
    if (player.IsPlaying()) throw Refusal(ServerErrorType::LOBBY_MISMATCH);
    // The stake is dropped before the check, so a stake sent along with this rule is overridden
    // and not refused.
    if (terms.RuleSet().Has(PinoRule::PLAY_FOR_LOVE)) terms.stake = 0;
    // Taken from the player's account, not from the request, so nobody can open a table for
    // another clan.
    terms.clan = terms.privacy == GamePrivacy::CLAN_INTERNAL ? player.account->clan.id : 0;
    CheckTerms(player, terms);
    // Comes after the check: whoever is refused keeps the seat and the requests he had.
    Leave(player);
    Table& table = *tables.emplace_back(std::make_unique<Table>());
    table.id = ++lastTableId;
    table.terms = std::move(terms);
    SitDown(table, player); // announced with him: clients take one piece of news after the other, and would show it empty
    // An entry differs between its readers only in whether they can ever join, so two ready
    // messages serve everybody.
    const auto forMost = Player::MakeNews(ServerCommandTypes::GAME_LIST_ADD, TypedArray{Value(Entry(table, true))});
    const auto forOthers =
        Player::MakeNews(ServerCommandTypes::GAME_LIST_ADD, TypedArray{Value(Entry(table, false))});
    for (Player* other : house.people.Online())
        if (other->seesTableList) other->Queue(Suits(*other, table.terms) ? forMost : forOthers);
}

void Lobby::Join(Player& player, int tableId) {
    if (player.IsPlaying()) throw Refusal(ServerErrorType::LOBBY_MISMATCH);
    Table* table = Find(tableId);
    if (!table) throw Refusal(ServerErrorType::GAME_ENDED);
    // He sits there already. Going on would make him leave, and as the last one there he would
    // destroy the table he wants to join.
    if (player.table == table) return;
    if (table->isPlaying || table->IsFull()) throw Refusal(ServerErrorType::GAME_FULL);
    if (const auto refusal = FindRefusal(player, table->terms)) throw *refusal;
    // A player has at most one open request. Asking again at the same table replaces the old one,
    // without telling him of a refusal.
    Withdraw(player, table);
    if (table->terms.privacy != GamePrivacy::PRIVATE) {
        // Leaving may destroy his former table, but not this one: it is a different table, and the
        // list holds pointers, so `table` stays valid when an entry is erased.
        Leave(player);
        return Seat(*table, player);
    }
    // At a private table he only asks, and keeps his present seat until he is accepted. The last
    // time, 2 to 6 from now, is when a computer host answers.
    table->requests.push_back(
        {&player, clock.RealTime() + requestPatience, clock.RealTime() + 2 + 4 * random.Unit()});
    table->Host().Send(ServerCommandTypes::PRIVATE_GAME_REQUEST,
                       TypedArray{Int(player.id), player.Info(clock)});
}

void Lobby::QuickPlay(Player& player, int maxStakeWanted, int seats, bool allowsRules) {
    if (player.IsPlaying()) throw Refusal(ServerErrorType::LOBBY_MISMATCH);
    if (maxStakeWanted < 0) throw Refusal(ServerErrorType::QUICK_PLAY_INVALID_MAX_BET);
    if (seats > 0 && seats != 3 && seats != 4)
        throw Refusal(ServerErrorType::QUICK_PLAY_INVALID_PLAYER_NUMBER);
    // The table where the wait is shortest.
    Table* best = nullptr;
    // Fewest missing players wins: a table for three that lacks one beats a table for four that
    // lacks two. Among equals the older entry stays, as only a smaller number replaces it.
    for (const auto& table : tables) {
        const TableTerms& terms = table->terms;
        if (table->isPlaying || table->IsFull() || terms.privacy != GamePrivacy::PUBLIC ||
            terms.stake > maxStakeWanted || (seats > 0 && terms.seats != seats) ||
            (!allowsRules && !terms.rules.empty()) || FindRefusal(player, terms) || !IsGoodCompany(player, *table))
            continue;
        const auto missing = [](const Table& one) { return one.terms.seats - int(one.players.size()); };
        if (!best || missing(*table) < missing(*best)) best = table.get();
    }
    if (best) return Join(player, best->id);
    TableTerms terms;
    // One turn for each player; three seats when the wish names no number.
    terms.seats = terms.rounds = seats > 0 ? seats : 3;
    // The highest stake that both the wish and the player allow. With a limit of 7 it is 5; a
    // beginner with a limit of 10 also gets 5, since 10 is too dear for him. If none fits, he
    // plays for nothing, and a reason that has nothing to do with stakes, such as a ban, is then
    // thrown by Open.
    for (const int stake : quickStakes) {
        terms.stake = stake;
        if (stake <= maxStakeWanted && !FindRefusal(player, terms)) return Open(player, terms);
    }
    terms.stake = 0;
    Open(player, terms);
}

void Lobby::Seat(Table& table, Player& player) {
    SitDown(table, player);
    Tell(ServerCommandTypes::PLAYER_JOINED, {Int(table.id), player.Info(clock)});
}

// Sets both directions of the link and tells nobody, so that Open can announce table and host
// together. Callers must have taken the player from any former table before. The last guest
// shortens the time to the next move to startDelay.
void Lobby::SitDown(Table& table, Player& player) {
    table.players.push_back(&player);
    player.table = &table;
    table.nextMove = clock.RealTime() + (table.IsFull() ? startDelay : 1 + 2 * random.Unit());
}

// --- Private tables

// The answer may cross with the news that the asker has gone or that the game has begun: then there is nothing left to say.
void Lobby::AnswerRequest(Player& host, int askerId, bool isAccepted) {
    Table* table = host.table;
    // Only the host of a table that still waits has a say.
    if (!table || table->isPlaying || &table->Host() != &host) return;
    const auto request =
        std::ranges::find(table->requests, askerId, [](const Table::Request& one) { return one.asker->id; });
    if (request != table->requests.end()) Answer(*table, *request->asker, isAccepted);
}

void Lobby::Answer(Table& table, Player& asker, bool isAccepted) {
    // Erased first, so that the Withdraw inside Leave does not find this request and send a
    // refusal after the acceptance.
    std::erase_if(table.requests, [&](const Table::Request& one) { return one.asker == &asker; });
    TellAsker(asker, table, isAccepted);
    if (!isAccepted) return;
    // Others may have taken the last seat since he asked. He then keeps the seat he has.
    if (table.IsFull()) return asker.SendError(ServerErrorType::GAME_FULL);
    Leave(asker);
    Seat(table, asker);
}

// Lets the computer players skip those who wait for an answer; another table would withdraw their
// request.
bool Lobby::HasAsked(const Player& player) const {
    return std::ranges::any_of(tables, [&](const auto& table) {
        return std::ranges::find(table->requests, &player, &Table::Request::asker) != table->requests.end();
    });
}

void Lobby::Withdraw(Player& player, const Table* wanted) {
    for (const auto& table : tables) {
        if (!std::erase_if(table->requests, [&](const Table::Request& one) { return one.asker == &player; })) continue;
        // Null in place of the player's info takes the request off the host's screen.
        table->Host().Send(ServerCommandTypes::PRIVATE_GAME_REQUEST, TypedArray{Int(player.id), nullptr});
        // The table he is about to ask again is spared, or he would hear a refusal before his new
        // request is even made.
        if (table.get() != wanted) TellAsker(player, *table, false);
    }
}

// --- Leaving

void Lobby::Leave(Player& player, bool isOnPurpose) {
    // Comes before the test for a table because somebody without a seat can have a request open
    // too.
    Withdraw(player);
    Table* table = player.table;
    if (!table) return;
    // In a running game the room decides what becomes of the seat; isOnPurpose matters only there.
    if (table->isPlaying) return table->room->Leave(player, isOnPurpose);
    Tell(ServerCommandTypes::PLAYER_LEFT, {Int(table->id), player.Name()});
    // Has to be known before he is erased, since the host is found through the list of players.
    const bool wasHost = &table->Host() == &player;
    std::erase(table->players, &player);
    player.table = nullptr;
    if (wasHost || table->players.empty()) {
        // The new host knows nothing of them.
        for (const auto& request : std::exchange(table->requests, {})) TellAsker(*request.asker, *table, false);
    }
    if (!table->players.empty()) return;
    // The list entry is the owner, so `table` is gone after the erasure and clients have to be
    // told before.
    Unlist(*table);
    std::erase_if(tables, [&](const auto& one) { return one.get() == table; });
}

void Lobby::Forget(Player& player) {
    Guarded("leaving a table", [&] {
        // Whoever is expected back keeps his seat in the running game; anybody else leaves it, but
        // not on purpose.
        const bool isMissed = player.IsPlaying() && player.table->room && player.table->room->IsExpectedBack(player);
        isMissed ? player.table->room->KeepSeat(player) : Leave(player, false);
    });
    // Nobody may find him any more, whatever went wrong.
    for (const auto& table : tables)
        std::erase_if(table->requests, [&](const Table::Request& one) { return one.asker == &player; });
    // When leaving failed, a table can still hold a pointer to him. Such a table is ended for
    // everybody, as it could no longer be played without touching a player who has gone.
    const auto stillHasHim = [&](const auto& table) { return std::ranges::find(table->players, &player) != table->players.end(); };
    if (const auto found = std::ranges::find_if(tables, stillHasHim); found != tables.end()) Abort(**found);
}

void Lobby::Abort(Table& table) {
    const auto found = std::ranges::find(tables, &table, &std::unique_ptr<Table>::get);
    // A table that is no longer listed has been dealt with.
    if (found == tables.end()) return;
    // Off the list at once, but kept alive to the end of this method: the reference `table` and
    // the players are still needed for the messages below.
    const std::unique_ptr<Table> ended = std::move(*found);
    tables.erase(found);
    for (Player* player : ended->players)
        if (player->table == &table) player->table = nullptr;

    if (!ended->isPlaying) Unlist(table);
    if (ended->room) ended->room->GiveStakesBack();
    for (const Table::Request& request : ended->requests) TellAsker(*request.asker, table, false);
    for (Player* player : ended->players) {
        if (player->IsComputer()) continue;
        if (ended->isPlaying) house.people.Move(*player, MainRoom());
        player->SendError(ServerErrorType::GAME_ENDED);
    }
}

void Lobby::Unlist(Table& table) {
    // The list shows tables that wait, so this goes out when a game starts as well as when a table
    // ends.
    Tell(ServerCommandTypes::GAME_LIST_UPDATE, {Int(table.id), Short(-1)});
}

// --- Playing

// Whoever has spent his stake while the table waited.
bool Lobby::SendPoorAway(Table& table) {
    // Collected first, because Leave changes the players of the table. If everybody goes, the
    // table is destroyed, so after a true result the caller must not touch it.
    std::vector<Player*> poor;
    std::ranges::copy_if(table.players, std::back_inserter(poor),
                         [&](const Player* player) { return !player->IsComputer() && player->account->chips < table.terms.stake; });
    for (Player* player : poor) {
        Leave(*player);
        player->Send(ServerCommandTypes::NOT_ENOUGH_CHIPS, TypedArray());
    }
    return !poor.empty();
}

void Lobby::Start(Table& table) {
    // Requests are settled in both directions: those made at this table are refused, and those its
    // players made elsewhere are withdrawn. Nobody can then be accepted at another table in the
    // middle of a game.
    for (const auto& request : std::exchange(table.requests, {})) TellAsker(*request.asker, table, false);
    for (Player* player : table.players) Withdraw(*player);
    Unlist(table);
    table.isPlaying = true;
    table.terms.clan = 0; // anybody may have to take a seat over
    if (table.HasPeople()) {
        // Nothing shall hold up what happens at the table.
        for (Player* player : table.players) Unsubscribe(*player);
        table.room = std::make_unique<TableRoom>(*this, table);
        table.room->TakeStakes();
    } else {
        // Computer players among themselves need no room, only a time at which they are done:
        // three rounds take 120 to 210. RemoveEnded then works out the result.
        table.nextMove = clock.RealTime() + table.terms.rounds * (40 + 30 * random.Unit());
    }
}

void Lobby::StepWaiting(Table& table) {
    // Goes through a copy, since Answer erases from the table's own requests.
    for (const Table::Request& request : std::vector(table.requests)) {
        const bool isHostComputer = table.Host().IsComputer();
        if (clock.RealTime() < (isHostComputer ? request.answer : request.end)) continue;
        // A host who did not answer need not any more.
        table.Host().Send(ServerCommandTypes::PRIVATE_GAME_REQUEST, TypedArray{Int(request.asker->id), nullptr});
        // A computer host accepts four times out of five. For people the time has run out, which
        // is a refusal.
        Answer(table, *request.asker, isHostComputer && random.Below(5) > 0);
    }
    if (clock.RealTime() < table.nextMove) return;
    // After somebody was sent away the table may be gone, hence the return without another look at
    // it. Otherwise it waits on with a free seat.
    if (table.IsFull()) return SendPoorAway(table) ? void() : Start(table);
    // Tables without people are filled by ComputerPlayers::Move instead.
    if (!table.HasPeople() || clock.RealTime() < table.computersFrom) return;
    // People do not wait long.
    table.nextMove = clock.RealTime() + 1 + 2 * random.Unit();
    // While a request is open nobody new is sent, so a host has not several computer players to
    // answer at once.
    Player* computer = table.requests.empty() ? computers.FindGuest(*this, table.terms) : nullptr;
    if (computer && IsGoodCompany(*computer, table)) Join(*computer, table.id);
    // There the guest only asks, so the next one comes after 9 to 11 instead of 1 to 3.
    if (table.terms.privacy == GamePrivacy::PRIVATE) table.nextMove += 8;
}

SocketRoom Lobby::MainRoom() const {
    // The computer players are counted as users, like the people online.
    return {1,
            "lobby",
            {{"usercount", Int(house.people.Online().size() + computers.Count())}, {"tablecount", Int(tables.size())}}};
}

void Lobby::CountAll() {
    if (clock.RealTime() < nextCount) return;
    nextCount = clock.RealTime() + countInterval;
    const SocketRoom room = MainRoom();
    // Nothing is sent while the numbers stay the same, and players in a game are not bothered with
    // them.
    if (room.variables == lastMainRoom.variables) return;
    lastMainRoom = room;
    const auto news = Player::MakeNews(SocketEvent::ROOM_VARIABLES_UPDATE, SocketEventData{.room = room});
    for (Player* player : house.people.Online())
        if (!player->IsPlaying()) player->Queue(news);
}

void Lobby::Step() {
    CountAll();
    SendNews();
    std::vector<Table*> failed;
    // Runs by index because a step may end its table or otherwise change the list, which would
    // break an iterator.
    for (std::size_t i = 0; i < tables.size(); ++i) {
        Table& table = *tables[i];
        const bool isWell = Guarded("table", [&] {
            if (!table.isPlaying) return StepWaiting(table); // which may end it
            if (!table.room) return;
            table.room->Step();
            if (table.room->TakeChange()) Store(table);
        });
        // An exception at one table must not stop the others. The failed ones are ended after the
        // loop, as Abort takes entries out of the list it runs over.
        if (!isWell) failed.push_back(&table);
    }
    for (Table* table : failed) Abort(*table);
    // Comes before the computer players' move, so that those whose game has just ended are free
    // again.
    RemoveEnded();
    computers.Step(*this);
}

void Lobby::StartMatch(const TableTerms& terms, const std::vector<Player*>& players, IMatch& match) {
    for (Player* player : players) {
        if (!player->IsComputer()) Leave(*player);
        Unsubscribe(*player);
    }
    // A match skips Open and Start: the table is not announced, its terms are not checked here and
    // no stakes are taken. Each player must point at it before the room is made. The table keeps
    // only the address of the match, which has to outlive it.
    Table& table = *tables.emplace_back(std::make_unique<Table>());
    table.id = ++lastTableId;
    table.terms = terms;
    table.players = players;
    table.match = &match;
    table.isPlaying = true;
    for (Player* player : players) player->table = &table;
    table.room = std::make_unique<TableRoom>(*this, table);
}

QuickGame Lobby::StartUnseen(const TableTerms& terms) {
    // The seed comes from a generator of its own, so these games do not shift what `random` yields
    // for the lobby.
    return {{terms.seats, terms.RuleSet()}, terms.rounds, unseenSeeds.Engine()(), house.options.worksAside};
}

void Lobby::CountUnseen(const TableTerms& terms, const std::vector<Player*>& players, const std::vector<int>& points) {
    const PlayedGame game = Judge(terms, players, points);
    FinishGame(game, terms.stake);
    house.desk.GamePlayed(game);
}

// A table with a room is over when no people are left at it. One without is over when its time has
// come and its unseen game, started at that moment, has a result; until then it stays in the list
// and is asked again with each step.
void Lobby::RemoveEnded() {
    std::erase_if(tables, [&](const std::unique_ptr<Table>& table) {
        bool isOver = table->isPlaying && (table->room ? !table->HasPeople() : clock.RealTime() >= table->nextMove);
        if (isOver && table->room) ForgetTable(house, table->id);
        if (isOver && !table->room) {
            if (!table->unseen) table->unseen = StartUnseen(table->terms);
            isOver = table->unseen->IsReady();
            // A failure in the counting still lets the table go. Unguarded, an exception would
            // break off the removal halfway and leave the list with emptied entries.
            if (isOver) Guarded("a game of computer players", [&] { CountUnseen(table->terms, table->players, table->unseen->Result().points); });
        }
        if (isOver)
            for (Player* player : table->players)
                if (player->table == table.get()) player->table = nullptr;
        return isOver;
    });
}

// --- Beyond the end of the program

void Lobby::Store(const Table& table) {
    if (table.match) return; // that ends with the service
    const TableTerms& terms = table.terms;
    nlohmann::json saved{{"time", WriteDate(clock.Now())},
                         {"rounds", terms.rounds},
                         {"seats", terms.seats},
                         {"rules", terms.rules},
                         {"stake", terms.stake},
                         {"privacy", int(terms.privacy)},
                         {"room", table.room->Save()}};
    // Stored by uid, since pointers mean nothing after a restart. Restore looks the players up by
    // it.
    for (const Player* player : table.players) saved["players"].push_back(player->uid);
    // Each table has one row, which is replaced by its latest state.
    const auto write = [&] { house.database.Run("INSERT OR REPLACE INTO running_tables VALUES (?, ?)", table.id, saved.dump()); };
    Guarded("storing a table", [&] {
        try {
            house.database.Transact(write); // not before an earlier game's end that still waits
        } catch (const DatabaseError& error) {
            if (!error.IsPassing()) throw; // a full disk would tell so with each card
        }
    });
}

void Lobby::ForgetTable(House& house, int tableId) {
    // Carries the number and the database, not the table: RemoveEnded destroys that right
    // afterwards.
    house.database.Keep([&database = house.database, tableId] { database.Run("DELETE FROM running_tables WHERE id = ?", tableId); });
}

void Lobby::RestoreTables() {
    house.database.Build("tables", {"CREATE TABLE running_tables (id INTEGER PRIMARY KEY AUTOINCREMENT, state TEXT NOT NULL)"});
    // Players look their old tables up by these numbers.
    if (auto row = house.database.Query("SELECT seq FROM sqlite_sequence WHERE name = 'running_tables'"); row.Next())
        lastTableId = int(row.Number(0));
    // Read completely before anything is restored, because the steps below write to the same
    // database table.
    std::vector<std::pair<int, std::string>> stored;
    for (auto row = house.database.Query("SELECT id, state FROM running_tables"); row.Next();)
        stored.emplace_back(int(row.Number(0)), row.Text(1));
    for (const auto& [id, state] : stored) {
        // Unreadable text gives no exception here but a value that is no object. It has no time,
        // so it does not count as old; Restore and giveBack then both fail on it, and the row is
        // deleted.
        const nlohmann::json saved = nlohmann::json::parse(state, nullptr, false);
        const auto giveBack = [&] {
            const nlohmann::json& room = saved.at("room");
            TableRoom::GiveStakesBack(house, id, room.at("key"), room.at("absent"));
        };
        // The next day nobody remembers his cards: he would have to play them, or leave a running game.
        const auto time = saved.is_object() ? ReadDate(saved.value("time", "")) : std::nullopt;
        const bool isOld = time && clock.Now() - *time > std::chrono::hours(12);
        const bool isRestored = !isOld && Guarded("a stored table", [&] { Restore(id, saved); });
        // Stakes are given back for games that are too old or cannot be restored. The row is
        // dropped here when even that fails, so that it does not come up again with each start.
        if (!isRestored && !Guarded("its stakes", giveBack)) ForgetTable(house, id);
    }
}

void Lobby::Restore(int id, const nlohmann::json& saved) {
    // Stays out of the list until everything has succeeded; a missing field makes `at` throw, and
    // the half-built table vanishes.
    auto table = std::make_unique<Table>();
    table->id = id;
    table->isPlaying = true;
    table->terms = {.rounds = saved.at("rounds"),
                    .seats = saved.at("seats"),
                    .rules = saved.at("rules"),
                    .stake = saved.at("stake"),
                    .privacy = GamePrivacy(saved.at("privacy").get<int>())};
    std::vector<Player*> seated;
    try {
        for (const std::string uid : saved.at("players")) {
            // People take their seats themselves; until then somebody has to sit there.
            Player* known = house.people.Find(uid);
            // Somebody not known yet, or already seated, is replaced by a computer player. The
            // link is set at once, so that the next search does not find the same one again.
            Player& player = known && !known->table ? *known : computers.Find(*this, table->terms);
            seated.push_back(&player);
            player.table = table.get();
        }
        table->players = seated;
        table->room = std::make_unique<TableRoom>(*this, *table, saved.at("room"));
        table->room->TakeStakes(); // of tables that were stored before stakes were taken at the start
    } catch (...) {
        // Without this the players would keep pointing at a table that is destroyed with the
        // exception, and would not count as free.
        for (Player* player : seated) player->table = nullptr;
        throw;
    }
    // Building the room may have changed who sits there; whoever has lost his seat by it is
    // released.
    for (Player* player : seated)
        if (std::ranges::find(table->players, player) == table->players.end()) player->table = nullptr;
    tables.push_back(std::move(table));
}

} // namespace pino::practice
