/*
 * Runs a pool of made-up players who keep the lobby busy. The constructor fills the pool through
 * Add; after that Step, paced by the real-time clock, makes at most one Move per call, while
 * Populate makes many in a row. A Move has one of them leave a table, open one or join one through
 * the Lobby's own methods, so the Lobby's refusals hold for them as well. The Lobby in turn draws
 * guests from here for people's tables, and the pool grows when nobody free suits the terms.
 */
#include "practice/lobby/ComputerPlayers.h"

#include <algorithm>
#include <fmt/format.h>

#include "practice/lobby/Lobby.h"
#include "practice/lobby/Standing.h"

namespace pino::practice {

namespace {

constexpr const char* names[]{
    "Anna",      "Ben",    "Clara",     "David",    "Emilia",    "Felix",  "Greta",   "Henry",
    "Ida",       "Jonas",  "Katharina", "Leo",      "Marie",     "Noah",   "Olivia",  "Paul",
    "Rosa",      "Samuel", "Theresa",   "Vincent",  "Charlotte", "Oscar",  "Amelie",  "George",
    "Lena",      "Jack",   "Matilda",   "Anton",    "Sophie",    "Harry",  "Johanna", "Emil",
    "Grace",     "Moritz", "Lucy",      "Jakob",    "Alice",     "Tobias", "Ruth",    "Arthur",
    "Franziska", "Simon",  "Daisy",     "Lukas",    "Helen",     "Martin", "Ella",    "Konrad",
    "Molly",     "Peter",  "Elisabeth", "Thomas",   "Ruby",      "Georg",  "Hannah",  "William",
    "Lotte",     "Albert", "Rose",      "Karl",     "Magdalena", "Edward", "Frieda",  "Max",
    "Emily",     "Hugo",   "Judith",    "Daniel",   "Nora",      "Walter", "Susanne", "Philip",
    "Carla",     "Robert", "Zoe",       "Matthias", "Victoria",  "Julian", "Eva",     "Kurt"};
constexpr const char* clients[]{"gp", "ios", "desktop", "sa"};
// So many stay free for people who look for company.
constexpr int reserve = 6;

} // namespace

ComputerPlayers::ComputerPlayers(People& thePeople, const Clock& aClock, Random& aRandom, int count)
    : people(thePeople), clock(aClock), random(aRandom) {
    // Two random factors instead of one make weak players common and strong ones rare: with 0.5
    // and 0.5 the skill is 11.25, not 22.5.
    for (int i = 0; i < count; ++i) Add(45 * random.Unit() * random.Unit());
}

// The player lives behind a unique_ptr, so pointers held by tables stay valid while the pool
// grows. Names start again with a suffix once all 80 are used: the 81st player has repeated = 1
// and becomes "Anna 2".
Player& ComputerPlayers::Add(double skill) {
    const int number = int(players.size()) + 1, repeated = (number - 1) / int(std::size(names));
    Player& player = *players.emplace_back(std::make_unique<Player>());
    player.id = -number;
    player.client = clients[random.Below(int(std::size(clients)))];
    player.account = std::make_shared<Account>();
    Account& account = *player.account;
    account.uid = -number;
    player.uid = account.Uid();
    account.name = names[(number - 1) % int(std::size(names))];
    if (repeated > 0) account.name += fmt::format(" {}", repeated + 1);
    account.skill = skill;
    account.trust = 1 - 0.15 * random.Unit() * random.Unit();
    // With at least 30 rounds none of them falls under the lobby's stake limit for beginners.
    // Skill 20 gives 1630 to 1689 rounds and so, before the cap, level 14 or 15.
    account.roundsPlayed = 30 + int(skill * skill * 4) + random.Below(60);
    account.level = std::min(MAX_LEVEL, 1 + account.roundsPlayed / 120);
    account.elo = 850 + int(skill * 12) + random.Below(100);
    account.chips = 500 + random.Below(20) * random.Below(20) * 100;
    if (random.Below(3) == 0) account.premiumUntil = Clock::WallTime::max();
    people.Enter(player);
    return player;
}

// Picks at random among all who fit, so that the first of the pool are not busier than the rest. A
// pending request at a private table counts as not free.
Player* ComputerPlayers::FindFree(const Lobby& lobby, const TableTerms& terms, bool needsPremium) {
    std::vector<Player*> free;
    for (const auto& player : players)
        if (!player->table && !lobby.HasAsked(*player) && !lobby.FindRefusal(*player, terms) &&
            (!needsPremium || player->HasPremium(clock)))
            free.push_back(player.get());
    return free.empty() ? nullptr : free[std::size_t(random.Below(int(free.size())))];
}

Player& ComputerPlayers::Find(const Lobby& lobby, const TableTerms& terms) {
    if (Player* player = FindFree(lobby, terms)) return *player;
    // Made to fit: the skill starts at the required one, full trust meets any percentage, and the
    // added chips cover the stake.
    Player& newcomer = Add(terms.requiredSkill + 5 * random.Unit());
    newcomer.account->trust = 1;
    newcomer.account->chips += 2 * terms.stake;
    return newcomer;
}

Player* ComputerPlayers::FindGuest(const Lobby& lobby, const TableTerms& terms) {
    return terms.clan ? FindFree(lobby, terms) : &Find(lobby, terms);
}

void ComputerPlayers::Populate(Lobby& lobby) {
    for (std::size_t i = 0; i < players.size() / 2; ++i) Move(lobby);
}

void ComputerPlayers::Step(Lobby& lobby) {
    // With 120 players the base is 0.5, which gives a pause of 0.2 to 0.8. From 300 players on the
    // base stays at 0.2.
    if (players.empty() || clock.RealTime() < nextMove) return;
    // The more there are, the more happens, up to what a client can follow.
    nextMove = clock.RealTime() + std::max(0.2, 60. / double(players.size())) * (0.4 + 1.2 * random.Unit());
    Move(lobby);
}

void ComputerPlayers::Move(Lobby& lobby) {
    std::vector<Table*> waiting;
    for (const auto& table : lobby.Tables())
        if (!table->isPlaying && !table->HasPeople() && !table->IsFull()) waiting.push_back(table.get());
    const auto free = std::ranges::count_if(players, [](const auto& player) { return !player->table; });
    // The number of waiting tables is steered towards a quarter of the pool. With 40 players
    // wanted is 10: at 4 waiting tables the draw from 0 to 10 opens another in 7 of 11 cases, at
    // 11 in none, and joining begins at 6.
    const int wanted = int(players.size()) / 4;
    const auto someTable = [&]() -> Table& {
        return *waiting[std::size_t(random.Below(int(waiting.size())))];
    };

    if (!waiting.empty() && random.Below(12) == 0) {
        Table& table = someTable();
        lobby.Leave(*table.players[std::size_t(random.Below(int(table.players.size())))]);
    } else if (free > reserve && (waiting.empty() || random.Below(wanted + 1) >= int(waiting.size()))) {
        const TableTerms terms = ThinkUpTerms();
        // These terms need premium in Lobby::CheckTerms; a host without it would make Open throw.
        const bool isSpecial = !terms.rules.empty() || terms.privacy != GamePrivacy::PUBLIC || terms.requiredSkill > 0;
        if (Player* host = FindFree(lobby, terms, isSpecial)) lobby.Open(*host, terms);
    } else if (free > reserve && int(waiting.size()) > wanted / 2) {
        // Enough tables stay open for people who look for one.
        Table& table = someTable();
        if (Player* guest = FindGuest(lobby, table.terms)) lobby.Join(*guest, table.id);
    }
}

TableTerms ComputerPlayers::ThinkUpTerms() {
    // Repeated entries are weights: 5 comes up in 6 of 17 draws, 100 in one.
    static constexpr int stakes[]{0, 0, 1, 1, 3, 3, 3, 3, 5, 5, 5, 5, 5, 5, 10, 25, 100};
    static const std::vector<int> ruleSets[]{{0}, {0, 1, 2}, {3}, {9}, {0, 6}, {5}};
    TableTerms terms;
    terms.seats = random.Below(5) < 3 ? 3 : 4;
    // Whole turns around the table, as CheckTerms demands: 3, 6 or 9 rounds for three seats, 4, 8
    // or 12 for four.
    terms.rounds = terms.seats * (1 + random.Below(3));
    terms.stake = stakes[random.Below(int(std::size(stakes)))];
    if (terms.seats == 4 && terms.stake == 1) terms.stake = 3;
    if (random.Below(4) == 0) terms.rules = ruleSets[random.Below(int(std::size(ruleSets)))];
    if (!rules::TableForm{terms.seats, terms.RuleSet()}.IsPlayable()) terms.rules = {0};
    if (random.Below(16) == 0) terms.requiredSkill = 10;
    if (random.Below(12) == 0) terms.privacy = GamePrivacy::PRIVATE;
    return terms;
}

} // namespace pino::practice
