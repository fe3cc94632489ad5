#pragma once
#include "game/rules/Melds.h"
#include "game/table/CardPlayer.h"

namespace pino {

class GameModel;

// One team's result of a round.
struct RoundEndPlayerData {
    CardPlayers players; // as they were then
    FloatArray skill; // change for each player of the team
    ShortArray chips; // the same
    int score = 0;    // as the server counts it
    std::vector<MeldingType> melds;
    std::vector<CardFace> trickCards;
    std::vector<CardFace> dabbCards; // laid away by this team
    bool lastTrickWinner = false;
    bool isBiddingWinner = false;
    int bidValue = 0; // the declarer's team only
    int bonus = 0;
    // The same for all teams.
    PinoGameType gameType = PinoGameType::DIAMONDS;
    int playerNum = 0;
    rules::RuleSet tableRules;

    int GetMeldPoints(MeldingType type) const;
    int GetMeldsScore() const; // of all, if they count
    int GetTrickCount() const;
    int GetTrickScore() const;
    int GetDabbScore() const;
    // Melds count once the team has a trick, under American rules one that holds points.
    bool AreMeldsSafe() const;
    int GetPointSum() const;
};

struct RoundEndData {
    CardPlayerPtr declarer;
    std::vector<RoundEndPlayerData> playerDataList; // by team
    std::vector<CardFace> originalDabb, discardedDabb;
    std::vector<CardFace> tradeReceived, tradeDiscarded; // at tables with trading

    static RoundEndData Read(const TypedArray& message, const GameModel& table, const CardPlayer& declarer,
                             PinoGameType game);
};

} // namespace pino
