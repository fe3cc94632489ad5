#pragma once
#include <memory>
#include <string>
#include <vector>

#include "base/Clock.h"
#include "base/Signal.h"
#include "game/table/GameConfig.h"
#include "game/table/TableData.h"
#include "people/PlayerInfo.h"

namespace pino {

// One open table of the game server, as its row shows it. A row that disappears stays as a hole for a while, so that
// the rows on the screen do not jump; a new table may take its place.
class GamelistEntry : public Tracked {
public:
    // The clock outlives the entry. `ownUid` tells the own table.
    GamelistEntry(const Clock& clock, std::string ownUid) : uid(std::move(ownUid)), closedFor(clock) {}

    // Throws a ProtocolError; the entry is of no use then.
    void Read(const TypedArray& array, const GameConfig& config);

    int id = -1; // -1: a hole
    int rounds = 0;
    int maxPlayers = 0;
    std::vector<std::shared_ptr<PlayerInfo>> players;
    int requiredExperience = 0; // skill; 0: none
    int requiredTrust = 0;      // percent
    std::vector<int> customRules;
    CountryRules countryRules = CountryRules::GERMAN;
    int chips = 0; // the stake
    bool reopened = false;
    std::string hostId;
    bool canEverJoin = false; // the server's verdict about the own player
    GamePrivacy privacy = GamePrivacy::PUBLIC;
    int scoreLimit = 0;

    bool visible = false; // its row is on the screen
    bool closed = false;
    bool isJoining = false; // he wants to sit here, and has no answer yet
    int attempt = 0;        // which of his wishes that is
    bool isRefused = false; // the host has just said no

    bool IsFull() const { return static_cast<int>(players.size()) >= maxPlayers; }
    bool IsJoinable() const { return !IsFull() && canEverJoin; }
    bool IsPlayersGame() const;
    bool IsRecyclable() const { return closed && !isRefused && closedFor.Elapsed() > 0.5; }

    Signal<> onChanged;                                    // anything that the row shows, but the players
    Signal<> onPlayersChanged;                             // other players than before
    Signal<std::shared_ptr<PlayerInfo>> onPlayerJoined;    // one more

    void PlayerJoined(const std::shared_ptr<PlayerInfo>& player);
    void PlayerLeft(const std::string& name);
    void ResetPlayers();
    void UpdateRounds(int roundsLeft);
    void UpdateRules(bool added, const std::string& rules);
    void SetJoining(bool newJoining);
    void SetRefused(bool newRefused);
    void Close();
    // The newest news of the same table.
    void Apply(const GamelistEntry& other);

    // Fixed tables first, then those that can be joined.
    static bool ComesBefore(const GamelistEntry& a, const GamelistEntry& b);

private:
    std::string uid;
    Stopwatch closedFor;
};

using GamelistEntryPtr = std::shared_ptr<GamelistEntry>;

} // namespace pino
