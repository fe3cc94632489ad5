/*
 * Explains a table rule: a SpecialRuleButton sends its rule's number with HELP_SPECIAL_RULE, and
 * the command turns that number into a message popup with the rule's label, description and icon.
 */
#include "table/phases/SpecialRulePopupCommand.h"

#include "core/assets/Library.h"
#include "core/popups/MessagePopupView.h"
#include "events/TableEvents.h"
#include "game/table/GameConfig.h"
#include "runtime/input/Button.h"

namespace pino {

void SpecialRulePopupCommand::Execute() {
    const auto rule = PinoRule(Data<int>());
    auto& popup = Library::Make<MessagePopupView>(TemplateId::POPUP_MESSAGE, *world);
    popup.SetMode(MessagePopupMode::OKAY);
    popup.priority = PopupPriority::READING;
    popup.isGamePopup = true;
    popup.SetHeadlineTerm(RuleLabel(rule));
    popup.SetMessageTerm(RuleDescription(rule));
    popup.SetIcon(Library::GetSprite(DataAssetId::RULE_ICONS, int(rule), *world));
}

void SpecialRuleButton::OnInstantiate() {
    // Reads the rule at the press, so it may be set after this.
    Object().Require<Button>().onClick.AddListener(this, [this] { dispatcher->Dispatch(GameEvent::HELP_SPECIAL_RULE, rule); });
}

} // namespace pino
