#include "lobby/tables/PrerequisitesPopup.h"

#include "core/assets/Library.h"
#include "core/text/Numbers.h"
#include "core/views/PopupContainer.h"
#include "game/rules/Table.h"
#include "game/table/TableSurroundings.h"
#include "lobby/tables/GamelistEvent.h"
#include "lobby/tables/SeatViews.h"
#include "ui/Labels.h"

namespace pino {

void PrerequisitesesPopupView::OnInstantiate() {
    BasePopupView::OnInstantiate();
    SetPopupParent(Object(), PopupContainer::LOBBY);
    RequireChild(Object(), "Button_Join").Require<Button>().onClick.AddListener(this, &PrerequisitesesPopupView::OnJoin);
}

void PrerequisitesesPopupView::ShowLine(const char* line, bool isShown, const std::string& value) {
    SceneObject& fact = RequireChild(Object(), line);
    fact.SetActive(isShown);
    if (isShown) SetLabelText(fact, "Text_Value", value);
}

void PrerequisitesesPopupView::Init(GamelistEntryPtr newEntry, float tribute) {
    entry = std::move(newEntry);
    const auto& texts = GetWorld().System<Localisation>();
    const Culture& culture = texts.GetCulture();
    const bool hasStake = entry->chips > 0;
    ShowSeats(RequireChild(Object(), "Seats").Children(), entry.get());
    ShowLine("Line_Rounds", true, std::to_string(entry->rounds));
    ShowLine("Line_Fee", true, hasStake ? culture.Number(entry->chips) : texts.Translate("lang/lobby/table/no_stake"));
    ShowLine("Line_Jackpot", hasStake, culture.Number(rules::Jackpot(entry->chips, entry->maxPlayers, tribute)));
    ShowLine("Line_Skill", entry->requiredExperience > 0, std::to_string(StarsOf(entry->requiredExperience)));
    ShowLine("Line_Trust", entry->requiredTrust > 0, std::to_string(entry->requiredTrust) + "%");
    RequireChild(Object(), "Text_Privacy").SetActive(entry->privacy != GamePrivacy::PUBLIC);
    SetLabelTerm(Object(), "Text_Privacy", entry->privacy == GamePrivacy::PRIVATE ? "lang/lobby/table/private_details"
                                                                                  : "lang/lobby/table/clan_details");
    ShowRules();

    Button& join = RequireChild(Object(), "Button_Join").Require<Button>();
    join.Object().SetActive(entry->IsJoinable() || entry->IsPlayersGame());
    join.SetInteractable(entry->IsJoinable() && !entry->IsPlayersGame());
}

// Each with a sentence for those who do not know its name.
void PrerequisitesesPopupView::ShowRules() {
    const auto& texts = GetWorld().System<Localisation>();
    Markup lines;
    for (const int rule : entry->customRules) {
        if (rule < 0 || rule >= PINO_RULE_COUNT) continue; // of a newer service
        if (!lines.IsEmpty()) lines += Markup("<br>");
        lines += Markup("<b>") + texts.Translate(RuleLabel(PinoRule(rule))) + Markup("</b> ");
        lines += texts.Translate(RuleDescription(PinoRule(rule)));
    }
    RequireChild(Object(), "Container_Rules").SetActive(!lines.IsEmpty());
    SetLabelText(RequireChild(Object(), "Text_Rules"), lines);
}

void PrerequisitesesPopupView::OnJoin() {
    onJoin.Dispatch();
    Object().Destroy();
}

void PrerequisitesPopupMediator::UpdateListeners(bool toAdd) {
    view->onJoin.UpdateListener(toAdd, this, &PrerequisitesPopupMediator::OnJoin);
}

void PrerequisitesPopupMediator::OnJoin() {
    dispatcher->Dispatch(GamelistEntryViewEvent::JOIN_REQUEST, view->Entry());
}

void PrerequesitesPopupCommand::Execute() {
    const auto& entry = Data<GamelistEntryPtr>();
    if (!entry || entry->closed) return;
    Library::Make<PrerequisitesesPopupView>(TemplateId::POPUP_PREREQUESITES, *world)
        .Init(entry, surroundings->ChipsTribute());
}

} // namespace pino
