/*
 * Invents a history of rounds and gives it to whichever statistics popup lies below this object, a
 * player's or a table's. One loop fills both lists, so their rows describe the same rounds. The
 * popups get their player or table number first and their data afterwards.
 */
#include "devtools/StatisticDemo.h"

#include "base/Random.h"
#include "statistics/StatisticPopup.h"
#include "statistics/TableStatisticPopup.h"

namespace pino::devtools {

void StatisticDemo::OnInstantiate() {
    const auto player = std::make_shared<PlayerInfo>(PlayerInfo{.uid = "17", .name = "Wilhelmina", .status = PlayerStatusType::PREMIUM});
    player->clan = std::make_shared<ClanInfo>(ClanInfo{.cid = 1, .name = "Die Trumpfkönige", .tag = "TKB"});
    // The fixed seed keeps the random values the same from one run to the next.
    Random random(7);
    StatisticData data{.currentPage = 1, .totalPages = 3};
    std::vector<TableStatisticItem> table;
    for (int i = 0; i < rounds; ++i) {
        const rules::TableForm form{i % 2 ? 3 : 4, i % 3 ? rules::RuleSet{} : rules::RuleSet{PinoRule::BIGGER_DECK}};
        StatisticItem item;
        // Whole division puts up to four neighbouring rounds at one table: with 100 rounds, i = 0
        // gives 1225 and i = 1 to 4 give 1224.
        item.tableId = 1200 + (rounds - i) / 4;
        item.roundId = 4711 + rounds - i;
        // Newest first: each round is 5 hours and 7 minutes older than the one before.
        item.date = Clock::WallTime(std::chrono::hours(24 * 365 * 57 - 5 * i) - std::chrono::minutes(i * 7));
        // If Below(n) runs from 0 to n - 1, eight in nine rounds get type 0 to 5. The others get
        // 8, or -1 when the second draw is 9, since 9 / 9 * 9 is 9 and anything smaller gives 0.
        item.gameType = random.Below(9) ? random.Below(6) : 8 - random.Below(10) / 9 * 9;
        item.isSoloPlayer = i % 3 == 0;
        item.score = random.Below(300) - (item.isSoloPlayer ? 120 : 0);
        item.isChips = i % 2, item.isLeague = true, item.isCanceled = i == 4;
        item.cards = rules::ShuffleAndDeal(form, random.Engine()).hands[0];
        item.chips = 2000 + (rounds - i) * 13 + random.Below(200);
        item.leagueScore = 300 - 3 * i;
        item.mean = 30 + float(random.Below(100) - i) / 20, item.stddev = 4;
        item.replayAvailable = i % 5 != 0;
        TableStatisticItem row;
        // Copies the part that both row types share. This must come before item is moved into
        // data.items below.
        static_cast<RoundItem&>(row) = item;
        row.player = player;
        table.push_back(std::move(row));
        data.items.push_back(std::move(item));
    }
    if (auto* popup = Object().GetInChildren<GenericStatisticPopupView>()) {
        popup->Init(player);
        popup->SetData(std::make_shared<StatisticData>(std::move(data)));
        popup->SetScreen(tab, true);
    }
    if (auto* popup = Object().GetInChildren<TableStatisticPopupView>()) {
        popup->Init(1234);
        popup->SetData(std::move(table));
    }
}

} // namespace pino::devtools
