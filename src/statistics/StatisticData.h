#pragma once
#include <memory>
#include <string>
#include <vector>

#include "base/Clock.h"
#include "base/Json.h"
#include "game/rules/Cards.h"
#include "people/PlayerInfo.h"

namespace pino {

// What the lists of a player and of a table have in common: somebody's part in a round.
struct RoundItem {
    int id = 0;
    int tableId = 0;
    int roundId = 0; // the replay's
    Clock::WallTime date = Clock::WallTime::min();
    int gameType = 0; // a PinoGameType, or one that this client does not know yet
    int score = 0;
    bool isChips = false, isLeague = false, isCanceled = false;
    std::vector<CardFace> cards;
};

struct StatisticItem : RoundItem {
    std::string uid;
    bool isSoloPlayer = false; // the declarer
    int leagueScore = 0, chips = 0;
    int roundsPlayedLeague = 0, roundsPlayedIsko = 0, chipsTotal = 0;
    float mean = 0, stddev = 0; // of the skill
    std::vector<int> rules;
    int playerNum = 0;
    bool replayAvailable = false;

    // As it is shown: smaller differences are not the player's, and a graph would make mountains of them.
    float Experience() const { return std::round((mean - 3 * stddev) * 100) / 100; }
    static StatisticItem FromJson(const Json& json);
};

struct TableStatisticItem : RoundItem {
    std::shared_ptr<PlayerInfo> player;
    static TableStatisticItem FromJson(const Json& json);
};

// Asks for a page.
struct StatisticRequest {
    std::string uid;
    int page = 0;
    bool operator==(const StatisticRequest&) const = default;
};

// A page of somebody's rounds, the newest first.
struct StatisticData {
    StatisticRequest request;
    int currentPage = 0, totalPages = 0;
    std::vector<StatisticItem> items = {};
};
using StatisticDataPtr = std::shared_ptr<const StatisticData>;

} // namespace pino
