#include "tournaments/lists/ResultPopup.h"

#include "core/assets/Library.h"
#include "core/views/PopupContainer.h"
#include "game/table/ShowRule.h"
#include "protocol/ServerCommandTypes.h"
#include "ui/Labels.h"
#include "ui/lists/DataItem.h"
#include "ui/players/ShowPlayer.h"

namespace pino {

void TournamentResultPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetStretchedPopupParent(Object(), PopupContainer::LOBBY_PAGE);
}

void TournamentResultPopupView::Init(const TournamentDetailData& tournament, std::vector<TournamentPlayerResult> theResults) {
    results = std::move(theResults);
    const auto& texts = GetWorld().System<Localisation>();
    SetLabelTerm(Object(), "Text_Subline", tournament.title.term, tournament.title.Values());
    SetLabelText(Object(), "Text_Date", ", " + texts.GetCulture().Date(tournament.startsAt, DateFormat::DATE));
    auto* list = Object().GetInChildren<RecyclingList>();
    list->SetSource(*this);
    list->Reload();
}

std::string TournamentResultPopupView::CellTemplate(int) { return PathOf(TemplateId::TOURNAMENT_RESULT_ITEM); }

void TournamentResultPopupView::FillCell(SceneObject& cell, int index) {
    const TournamentPlayerResult& result = results[std::size_t(index)];
    const Culture& culture = GetWorld().System<Localisation>().GetCulture();
    ShowPlayer(cell, result.player);
    const std::pair<const char*, int> numbers[]{{"Text_Rank", result.rank},
                                                {"Text_Score", result.score},
                                                {"Text_Matches", result.matchesQualified},
                                                {"Text_Payout", result.payout}};
    for (const auto& [name, number] : numbers) SetLabelText(cell, name, culture.Number(number));
    RequireChild(cell, "Image_Selected").SetActive(result.isMe);
}

void TournamentGameRulePopupView::UpdateListeners(bool toAdd) {
    dispatcher->UpdateListener(toAdd, ServerCommandTypes::ROUND_START, this, &TournamentGameRulePopupView::Close);
}

void TournamentShowGameRulesCommand::Execute() {
    const auto& rules = Data<std::vector<int>>();
    SceneObject* popup = Library::Instantiate(TemplateId::POPUP_TOURNAMENT_GAME_RULES, *world);
    if (!popup) return;
    RequireChild(*popup, "Container_No_Rules").SetActive(rules.empty());
    ShowRules(RequireChild(*popup, "Container_Rules"), rules, PathOf(TemplateId::GAME_RULE_MINI));
}

} // namespace pino
