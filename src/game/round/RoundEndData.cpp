/*
 * Turns the server's message about the end of a round into one record for each team and works out
 * its points. Each record carries the game and the table's rules, so its sums depend on nothing
 * that the next round changes. The server's own score is kept beside them and does not enter the
 * sum.
 */
#include "game/round/RoundEndData.h"

#include "game/cards/CardCodes.h"
#include "game/round/Melding.h"
#include "game/rules/Scores.h"
#include "game/table/GameModel.h"

namespace pino {

int RoundEndPlayerData::GetMeldPoints(MeldingType type) const {
    return rules::MeldPoints(type, {rules::TrumpOf(gameType), tableRules});
}

int RoundEndPlayerData::GetMeldsScore() const {
    return AreMeldsSafe() ? rules::MeldPoints(melds, {rules::TrumpOf(gameType), tableRules}) : 0;
}

int RoundEndPlayerData::GetTrickCount() const {
    // Each player adds one card to a trick: 12 cards at a table of four are 3 tricks. Zero
    // players, as in a record not yet filled, give 0.
    return playerNum == 0 ? 0 : static_cast<int>(trickCards.size()) / playerNum;
}

int RoundEndPlayerData::GetTrickScore() const {
    return rules::CardPoints(trickCards, tableRules);
}
int RoundEndPlayerData::GetDabbScore() const {
    return rules::CardPoints(dabbCards, tableRules);
}

bool RoundEndPlayerData::AreMeldsSafe() const {
    // After giving up, melds count without a trick. Otherwise, under American rules, a team whose
    // tricks hold no points loses its melds, while elsewhere one trick is enough.
    return rules::IsGiveUp(gameType) || (tableRules.IsAmerican() ? GetTrickScore() > 0 : !trickCards.empty());
}

int RoundEndPlayerData::GetPointSum() const {
    // A special game has a fixed value, whatever the tricks and melds are worth.
    if (rules::IsSpecialGame(gameType)) return rules::SPECIAL_GAME_POINTS;
    // Melds that do not count add 0, and so does the dabb for a team that has not laid it away.
    // Tricks of 120, melds of 40 and a dabb of 10 make 170, before any bonus and the points for
    // the last trick.
    return bonus + GetTrickScore() + GetMeldsScore() + GetDabbScore() + (lastTrickWinner ? rules::LAST_TRICK_POINTS : 0);
}

static RoundEndPlayerData ReadTeam(const TypedArray& array) {
    RoundEndPlayerData team;
    team.skill = array.Get<FloatArray>(0);
    team.chips = array.Get<ShortArray>(1);
    team.score = array.Get<Int>(3);
    // A short entry has only skill, chips and score; melds and cards stay empty.
    if (array.Size() < 5) return team;
    team.melds = ReadMeldings(array.Get<ByteArray>(4));
    team.trickCards = ReadCards(array.Get<ByteArray>(5));
    team.lastTrickWinner = array.Get<bool>(6);
    team.bonus = array.GetOr<Byte>(7, 0);
    return team;
}

RoundEndData RoundEndData::Read(const TypedArray& message, const GameModel& table, const CardPlayer& declarer,
                                PinoGameType game) {
    RoundEndData data;
    data.discardedDabb = ReadCards(message.Get<ByteArray>(0));
    data.originalDabb = ReadCards(message.Get<ByteArray>(1));
    const Short bid = message.Get<Short>(2);
    const int teams = table.TeamCount();
    // Copies keep the players as they are now, even if the table changes while the result is
    // shown. The declarer and the teams share the same copies; the declarer is found by using his
    // seat as the index.
    const CardPlayers players = CopiesOf(table.serverPlayers);
    data.declarer = players[declarer.seat];
    for (int i = 0; i < teams; ++i) {
        // The teams follow the three common fields: two teams are at 3 and 4, which puts the
        // trading at 5.
        RoundEndPlayerData team = ReadTeam(message.Get<TypedArray>(3 + i));
        for (const CardPlayerPtr& player : players)
            if (player->team == i) team.players.push_back(player);
        team.isBiddingWinner = i == declarer.team;
        // Only the declarer's team gets the laid away cards and the bid; the others keep an empty
        // dabb and a bid of 0.
        if (team.isBiddingWinner) {
            team.dabbCards = data.discardedDabb;
            team.bidValue = bid;
        }
        team.gameType = game;
        team.playerNum = table.playerNum;
        team.tableRules = table.Form().rules;
        data.playerDataList.push_back(std::move(team));
    }
    if (table.IsRuleActive(PinoRule::TRADING)) {
        const TypedArray& trading = message.Get<TypedArray>(3 + teams);
        data.tradeReceived = ReadCards(trading.Get<ByteArray>(0));
        data.tradeDiscarded = ReadCards(trading.Get<ByteArray>(1));
    }
    return data;
}

} // namespace pino
