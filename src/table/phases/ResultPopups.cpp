/*
 * Fills a table of results for a finished round or a finished game. Each mediator's OnRegister
 * turns its data into rows of ready-made strings and passes them to the shared Show, which makes
 * one object per row. The round's data comes from the table model, but the game's result lies in
 * its view and has to be set there before the mediator registers.
 */
#include "table/phases/ResultPopups.h"

#include "core/assets/Library.h"
#include "game/round/RoundEndData.h"
#include "runtime/text/LocalizedText.h"
#include "runtime/text/Text.h"

namespace pino {

void ResultPopupView::OnInstantiate() {
    TablePopupView::OnInstantiate();
    Connect("Button_OK", onOk);
}

// Appends to "Rows" and clears nothing, so a second call would add its rows to the first ones.
void ResultPopupView::Show(const std::vector<Row>& rows) {
    SceneObject& list = *Object().FindDeepChild("Rows");
    for (const Row& row : rows) {
        SceneObject* made = Library::Instantiate(TemplateId::PLAYER_RESULT_SCORE, list);
        // Ends the whole fill, not just this row: the rows after it need the same template.
        if (!made) return;
        made->FindDeepChild("Mine")->SetActive(row.isMine);
        made->FindDeepChild("Text_Name")->Require<Text>().SetText(row.name);
        const auto cells = made->FindDeepChild("Values")->Children();
        // The template decides how many cells there are. Those without a value are hidden, and
        // values without a cell are dropped: with four cells, a game's row of two values hides the
        // last two.
        for (std::size_t i = 0; i < cells.size(); ++i) {
            cells[i]->SetActive(i < row.values.size());
            if (i < row.values.size()) cells[i]->Require<Text>().SetText(row.values[i]);
        }
    }
}

void RoundEndPopupMediator::UpdateListeners(bool toAdd) {
    TablePopupMediator::UpdateListeners(toAdd);
    view->onOk.UpdateListener(toAdd, this, &RoundEndPopupMediator::End);
}

void RoundEndPopupMediator::OnRegister() {
    if (!table->roundEndData) return End();
    std::vector<ResultPopupView::Row> rows;
    for (const RoundEndPlayerData& team : table->roundEndData->playerDataList) {
        ResultPopupView::Row row;
        for (const CardPlayerPtr& player : team.players) {
            // The separator goes only between names: partners become "Anna · Ben", a single player
            // stays "Anna".
            row.name += (row.name.empty() ? "" : " · ") + player->info->name;
            // One own player makes it the own row, and the |= keeps that when a partner follows.
            row.isMine |= player->isMe;
        }
        // The order has to match the columns. Dabb points count with the tricks, so 120 and 10
        // show as 130. Only the team that won the bidding has a bid; the others get a dash.
        row.values = {std::to_string(team.GetMeldsScore()), std::to_string(team.GetTrickScore() + team.GetDabbScore()),
                      team.isBiddingWinner ? std::to_string(team.bidValue) : "–", std::to_string(team.score)};
        rows.push_back(std::move(row));
    }
    view->Show(rows);
}

// However it went away: the next round and the game's result wait for it.
void RoundEndPopupMediator::OnRemove() { dispatcher->Dispatch(PinoEvent::ROUND_RESULT_REMOVED); }

void GameEndPopupMediator::UpdateListeners(bool toAdd) {
    TablePopupMediator::UpdateListeners(toAdd);
    view->onOk.UpdateListener(toAdd, this, &GameEndPopupMediator::OnOk);
}

void GameEndPopupMediator::OnRegister() {
    const GameResult& result = view->result;
    view->Object().FindDeepChild("Text_Popup_Headline")->Require<LocalizedText>().SetTerm(
        result.isCanceled ? "game/popups/game_end/canceled" : "game/popups/game_end/place", {result.place});
    CardPlayers players = result.players;
    // Sorts a copy, as the view's result is const here. Being stable, it leaves players of equal
    // rank in the order in which they came.
    std::ranges::stable_sort(players, {}, [](const CardPlayerPtr& player) { return player->rank; });
    std::vector<ResultPopupView::Row> rows;
    for (const CardPlayerPtr& player : players) {
        // Who is missing from the chips has won nothing: he gets 0 instead of an error.
        const auto chips = result.chips.find(player->info->uid);
        const int won = chips == result.chips.end() ? 0 : chips->second;
        // Only a gain needs its sign added: 50 becomes "+50", while 0 stays "0" and -50 has its
        // minus already.
        rows.push_back({std::to_string(player->rank) + ".  " + player->info->name,
                        {std::to_string(player->points), (won > 0 ? "+" : "") + std::to_string(won)},
                        player->isMe});
    }
    view->Show(rows);
}

void GameEndPopupMediator::OnOk() {
    End();
    dispatcher->Dispatch(GameEvent::BACK_TO_LOBBY);
}

} // namespace pino
