/*
 * Keeps one row of the list of tables. Read fills it from the server's array, Apply takes such a
 * fresh reading over into a row that already exists, and the smaller methods change players,
 * rules, rounds or the state of the player's own request. Whatever changes a row in place
 * dispatches a signal afterwards, so that listeners find the new state; Read dispatches none.
 * ComesBefore gives the order of the rows.
 */
#include "lobby/tables/GamelistEntry.h"

#include "protocol/Value.h"

namespace pino {

void GamelistEntry::Read(const TypedArray& array, const GameConfig& config) {
    // The values have no names, so i must advance in the server's order; one step too few shifts
    // all that follow. With two players and a fixed number of seats the count is at 2, the players
    // at 3 and 4, requiredExperience at 5; a dynamic number moves each of these one on.
    std::size_t i = 0;
    id = array.Get<Int>(i++);
    rounds = array.Get<Short>(i++);
    maxPlayers = config.requiredNumberOfPlayers;
    if (config.dynamicNumberOfPlayers) maxPlayers = array.Get<Short>(i++);
    const int count = array.Get<Short>(i++);
    players.clear();
    for (int n = 0; n < count; ++n) players.push_back(PlayerInfo::Read(array.Get<TypedArray>(i++)));
    requiredExperience = array.Get<Short>(i++);
    requiredTrust = array.Get<Short>(i++);
    customRules = ReadRules(array, i++);
    chips = array.Get<Int>(i++);
    reopened = array.Get<bool>(i++);
    hostId = array.Get<Utf>(i++);
    canEverJoin = array.Get<bool>(i++);
    const auto kind = static_cast<GamePrivacy>(array.Get<Short>(i++));
    // Any other value leaves privacy as it was, so no unknown kind gets in.
    if (kind == GamePrivacy::PRIVATE || kind == GamePrivacy::CLAN_INTERNAL) privacy = kind;
    // The last value may be missing, and 0 stands for that.
    scoreLimit = array.Has(i) ? array.Get<Short>(i) : 0;
    countryRules = CountryRulesOf(customRules);
}

bool GamelistEntry::IsPlayersGame() const {
    return std::ranges::any_of(players, [&](const auto& player) { return player->uid == uid; });
}

// Players are told apart by uid, so a repeated announcement replaces the old info instead of
// filling a second seat. The signal goes out either way.
void GamelistEntry::PlayerJoined(const std::shared_ptr<PlayerInfo>& player) {
    const auto found = std::ranges::find(players, player->uid, [](const auto& each) { return each->uid; });
    if (found == players.end()) players.push_back(player);
    else *found = player; // announced once more
    onPlayerJoined.Dispatch(player);
}

// Only the name is known here, so the first player who bears it goes. An unknown name removes
// nobody, yet the signal is still sent.
void GamelistEntry::PlayerLeft(const std::string& name) {
    const auto found = std::ranges::find_if(players, [&](const auto& player) { return player->name == name; });
    if (found != players.end()) players.erase(found);
    onPlayersChanged.Dispatch();
}

void GamelistEntry::ResetPlayers() {
    players.clear();
    onPlayersChanged.Dispatch();
}

void GamelistEntry::UpdateRounds(int roundsLeft) {
    rounds = roundsLeft;
    onChanged.Dispatch();
}

// Can be repeated without harm: with rules 1 and 3, adding 3 and 5 gives 1, 3, 5, and removing 1
// twice gives 3, 5.
void GamelistEntry::UpdateRules(bool added, const std::string& text) {
    for (const int rule : ReadRules(text)) {
        const auto found = std::ranges::find(customRules, rule);
        if (added && found == customRules.end()) customRules.push_back(rule);
        if (!added && found != customRules.end()) customRules.erase(found);
    }
    onChanged.Dispatch();
}

void GamelistEntry::SetJoining(bool newJoining) {
    isJoining = newJoining;
    onChanged.Dispatch();
}

void GamelistEntry::SetRefused(bool newRefused) {
    isRefused = newRefused;
    onChanged.Dispatch();
}

void GamelistEntry::Close() {
    // From here on the row no longer bears the number of a table; closedFor measures the time
    // since.
    id = -1;
    closed = true;
    isJoining = false; // the host's no can still be read: it comes just before, when the table begins
    closedFor.Restart();
    onChanged.Dispatch();
}

// Copies what the server tells and leaves what belongs to this row: its id, the refusal, the
// attempt and whether it is in sight. A new value in Read must be added here too, or existing rows
// keep the old one.
void GamelistEntry::Apply(const GamelistEntry& other) {
    rounds = other.rounds;
    maxPlayers = other.maxPlayers;
    players = other.players;
    requiredExperience = other.requiredExperience;
    requiredTrust = other.requiredTrust;
    customRules = other.customRules;
    countryRules = other.countryRules;
    chips = other.chips;
    reopened = other.reopened;
    hostId = other.hostId;
    canEverJoin = other.canEverJoin;
    privacy = other.privacy;
    scoreLimit = other.scoreLimit;
    // Needs the new players from above: only if he sits among them has his waiting ended.
    if (IsPlayersGame()) isJoining = false; // else he waits as before
    onPlayersChanged.Dispatch();
}

// Tables that were not reopened come first, then reopened ones he can join, then the rest. In the
// first two groups the lower id leads, in the last the higher: 5 before 9, but there 9 before 5.
// Equal rows give false both ways, as sorting requires.
bool GamelistEntry::ComesBefore(const GamelistEntry& a, const GamelistEntry& b) {
    const auto rank = [](const GamelistEntry& entry) { return !entry.reopened ? 0 : entry.IsJoinable() ? 1 : 2; };
    if (rank(a) != rank(b)) return rank(a) < rank(b);
    return rank(a) == 2 ? a.id > b.id : a.id < b.id;
}

} // namespace pino
