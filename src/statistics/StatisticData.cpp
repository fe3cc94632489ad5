/*
 * Turns the backend's JSON into records of played rounds. Read fills the part that both kinds
 * share, through a reference to their base, and each FromJson adds its own fields.
 */
#include "statistics/StatisticData.h"

#include "core/text/Numbers.h"
#include "core/text/Times.h"
#include "game/cards/CardCodes.h"

namespace pino {

namespace {

void Read(RoundItem& round, const Json& json) {
    round.id = ReadInt(json, "id");
    round.tableId = ReadInt(json, "table_id");
    round.roundId = ReadInt(json, "round_id");
    round.date = ReadTime(ReadText(json, "date"));
    round.gameType = ReadInt(json, "solotype");
    round.score = ReadInt(json, "score");
    // These flags come as numbers, and only 1 counts as set; replayAvailable below is read as a
    // bool instead.
    round.isChips = ReadInt(json, "isChips") == 1;
    round.isLeague = ReadInt(json, "league") == 1;
    round.isCanceled = ReadInt(json, "canceled") == 1;
    // The text lives until the end of this statement, long enough for the view that is passed in.
    round.cards = ReadCards(std::string_view(ReadText(json, "cards")));
}

} // namespace

StatisticItem StatisticItem::FromJson(const Json& json) {
    StatisticItem item;
    Read(item, json);
    item.uid = ReadText(json, "uid");
    item.isSoloPlayer = ReadInt(json, "isSoloplayer") == 1;
    item.leagueScore = ReadInt(json, "leagueScore");
    item.chips = ReadInt(json, "chips");
    item.roundsPlayedLeague = ReadInt(json, "roundsPlayedLeague");
    item.roundsPlayedIsko = ReadInt(json, "roundsPlayedIsko");
    item.chipsTotal = ReadInt(json, "chipsTotal");
    // Experience() takes three stddev off the mean: 20 and 2.5 give 12.5.
    item.mean = float(ReadNumber(json, "mean"));
    item.stddev = float(ReadNumber(json, "stddev"));
    // The list can come as the word null in a text; rules then stays empty.
    if (const std::string rules = ReadText(json, "rules"); rules != "null") item.rules = ReadList(rules);
    item.playerNum = ReadInt(json, "numPlayers");
    item.replayAvailable = ReadBool(json, "replayAvailable");
    return item;
}

TableStatisticItem TableStatisticItem::FromJson(const Json& json) {
    TableStatisticItem item;
    Read(item, json);
    item.player = PlayerInfo::Read(json, false);
    // Rows dereference the player without a test, so one who cannot be read is replaced by a guest
    // with the name alone.
    if (!item.player) item.player = PlayerInfo::Guest(ReadText(json, "displayName"), "");
    return item;
}

} // namespace pino
