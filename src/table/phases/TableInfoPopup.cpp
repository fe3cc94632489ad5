/*
 * Fills a popup with the stake, the jackpot, the rounds left, the bid, the players and the rules
 * of a table. The mediator reads all this once, when it registers, and nothing here refreshes the
 * numbers later. Only the names stay current, because the rows are entered in the seats that the
 * base class looks up. A new bid or a question about a special rule closes the popup.
 */
#include "table/phases/TableInfoPopup.h"

#include "core/assets/Library.h"
#include "events/HelpSection.h"
#include "game/table/GameModel.h"
#include "game/table/ShowRule.h"
#include "protocol/ServerCommandTypes.h"
#include "runtime/templates/Templates.h"
#include "table/phases/SpecialRulePopupCommand.h"
#include "table/seats/PlayersView.h"
#include "ui/Labels.h"
#include "ui/OnClick.h"

namespace pino {

void TableInfoPopupView::OnInstantiate() {
    TablePopupView::OnInstantiate();
    Connect("Button_Rules", onRulesClicked);
    OnClick(*this, "Button_Close_Lower", &TableInfoPopupView::OnClickClose);
}

void TableInfoPopupView::Init(const GameModel& table, int biddingValue) {
    SetLabelTerm(Object(), "Text_Input", "game/popups/table_info/input", {table.input});
    SetLabelTerm(Object(), "Text_Jackpot", "game/popups/table_info/jackpot", {table.Jackpot()});
    RequireChild(Object(), "Line1").SetActive(table.input != 0);
    ShowRoundsLeft(RequireChild(Object(), "Text_Remaining_Rounds"), table.remainingRounds);
    SetLabelTerm(Object(), "Text_Bidding_Value", "game/popups/table_info/bid", {biddingValue});
    // The label gets its text even for a bid of 0, but is then switched off.
    RequireChild(Object(), "Text_Bidding_Value").SetActive(biddingValue > 0);
    InitPlayers(table.localPlayers);
    InitRules(table.rules);
}

// Each row is entered under its seat number, which OnPlayerChanged of the base class uses to find
// it. A second player with the same seat would take over that entry.
void TableInfoPopupView::InitPlayers(const CardPlayers& players) {
    SceneObject& list = RequireChild(Object(), "Container_Player_Info");
    for (const CardPlayerPtr& player : players) {
        auto& row = Library::Make<SeatPlayerView>(TemplateId::TABLE_INFO_PLAYER, list);
        row.SetPlayer(player->info);
        seats[player->seat] = &row;
        // Points are read only here: a change of player passes on the info alone, so the score
        // stays as it was on opening.
        ShowSignedNumber(RequireChild(row.Object(), "Player_Score"), player->points);
    }
}

void TableInfoPopupView::InitRules(const std::vector<int>& rules) {
    SceneObject& list = RequireChild(Object(), "Container_Rules");
    for (const PinoRule rule : ListedRules(rules)) {
        SceneObject* sign = GetWorld().System<Templates>().Instantiate("Game_Templates/Game/Table_Rule", &list);
        if (!sign) return;
        ShowRule(*sign, rule);
        sign->AddComponent<SpecialRuleButton>().rule = int(rule);
    }
    // Depends on the list as it came, not on how many signs were made above.
    RequireChild(Object(), "Text_No_Special_Rules").SetActive(rules.empty());
    RequireChild(Object(), "Special_Rules").SetActive(!rules.empty());
}

void TableInfoPopupMediator::UpdateListeners(bool toAdd) {
    LookupPopupMediator::UpdateListeners(toAdd);
    // The bid in sight was read in OnRegister, so it would be out of date after this command.
    dispatcher->UpdateListener(toAdd, ServerCommandTypes::PINO_BID, this, &TableInfoPopupMediator::End);
    dispatcher->UpdateListener(toAdd, GameEvent::HELP_SPECIAL_RULE, this, &TableInfoPopupMediator::End);
    view->onRulesClicked.UpdateListener(toAdd, this, &TableInfoPopupMediator::OnRulesClicked);
}

void TableInfoPopupMediator::OnRulesClicked() {
    // Ends first, so this popup is already on its way out when the help is asked for.
    End();
    dispatcher->Dispatch(GameEvent::HELP, HelpSection::BIDDING);
}

} // namespace pino
