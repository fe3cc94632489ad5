/*
 * Breaks a team's round result into a tree of items to show, without touching any view.
 * ListRoundEndItems puts labels, values and grids in their order, with melds and counted cards as
 * cells of the grids. VerdictTerm chooses the sentence about the outcome from the same data. Both
 * go by the game type and the sign of the score.
 */
#include "table/phases/RoundEndItems.h"

#include "game/rules/Scores.h"

namespace pino {

namespace {

using Type = RoundEndItem::Type;

// The name is the last part of the text's key: "bonus" becomes "game/popups/round_end/bonus".
// Label does the same.
RoundEndItem Number(const char* name, int value) {
    return {.type = Type::VALUE, .term = std::string("game/popups/round_end/") + name, .value = value};
}

RoundEndItem Label(const char* name) {
    return {.type = Type::LABEL, .term = std::string("game/popups/round_end/") + name};
}

RoundEndItem GridOf(std::vector<RoundEndItem> cells) { return {.type = Type::GRID, .cells = std::move(cells)}; }

// Makes one cell per card value, from ace to jack: three aces give a count of 3 and three times an
// ace's points. In a special game the points are 0, which the popup takes as a sign to hide the
// number. Cards of other values get no cell.
std::vector<RoundEndItem> CountCards(const RoundEndPlayerData& team) {
    using enum CardValue;
    std::vector<RoundEndItem> cells;
    for (const CardValue value : {ACE, TEN, KING, QUEEN, JACK}) {
        const auto isAlike = [&](CardFace card) { return card.value == value; };
        const int count = static_cast<int>(std::ranges::count_if(team.trickCards, isAlike));
        if (count == 0) continue;
        cells.push_back({.type = Type::CARD,
                         .value = rules::IsSpecialGame(team.gameType) ? 0 : count * rules::CardPoints(value, team.tableRules),
                         .cardValue = value,
                         .count = count});
    }
    return cells;
}

} // namespace

std::vector<RoundEndItem> ListRoundEndItems(const RoundEndPlayerData& team, bool hasDabb) {
    // Whoever gave up sees only that and his bid, no melds or cards. A team whose score is not
    // negative goes on below, even in the same game type.
    if (team.score < 0 && rules::IsGiveUp(team.gameType)) return {Label("gaveUp"), Number("bidValue", team.bidValue)};

    std::vector<RoundEndItem> items;
    const auto add = [&](auto... more) { (items.push_back(std::move(more)), ...); };
    // Sets the bid beside the points reached, such as 250 against 230, to show why the score is
    // negative.
    if (team.score < 0 && !rules::IsSpecialGame(team.gameType))
        add(Label("overbid"), GridOf({Number("bidValue", team.bidValue), Number("points", team.GetPointSum())}));
    if (!team.melds.empty()) {
        std::vector<RoundEndItem> cells;
        for (const MeldingType meld : team.melds)
            cells.push_back({.type = Type::MELD, .value = team.GetMeldPoints(meld), .meld = meld});
        add(Label("meld"), GridOf(std::move(cells)));
    }
    if (!team.trickCards.empty()) add(Label("card"), GridOf(CountCards(team)));
    // Comes after melds and cards, which a special game still lists, and before the extras, which
    // it does not.
    if (rules::IsSpecialGame(team.gameType)) return items;
    // The same label as above, but here for a team that gets a bonus.
    if (team.bonus > 0) add(Label("gaveUp"), Number("bonus", team.bonus));
    if (team.isBiddingWinner && hasDabb) add(Number("dabb", team.GetDabbScore()));
    if (team.lastTrickWinner) add(Number("last_trick", rules::LAST_TRICK_POINTS));
    return items;
}

// The order matters: giving up is told as such whatever the score, and only then does the game
// type count. A score of exactly 0 is not won.
const char* VerdictTerm(const RoundEndPlayerData& team) {
    const bool isWon = team.score > 0;
    if (rules::IsGiveUp(team.gameType)) return "game/popups/round_end/given_up";
    if (rules::IsSpecialGame(team.gameType)) return isWon ? "game/popups/round_end/special_made" : "game/popups/round_end/special_missed";
    return isWon ? "game/popups/round_end/made" : "game/popups/round_end/missed";
}

} // namespace pino
