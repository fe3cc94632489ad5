/*
 * Puts special rules on screen: label, description, tooltip and icon of one rule, or a whole list
 * of them in a container. ShowRules filters and orders the numbers through ListedRules, then fills
 * one child for each rule through ShowRule.
 */
#include "game/table/ShowRule.h"

#include "core/assets/Library.h"
#include "game/table/GameConfig.h"
#include "runtime/draw/Image.h"
#include "runtime/templates/Templates.h"
#include "ui/Labels.h"
#include "ui/tooltips/Tooltips.h"

namespace pino {

void ShowRule(SceneObject& place, PinoRule rule) {
    const std::string label = RuleLabel(rule), description = RuleDescription(rule);
    if (place.FindDeepChild("Text_Label")) SetLabelTerm(place, "Text_Label", label);
    if (place.FindDeepChild("Text_Description")) SetLabelTerm(place, "Text_Description", description);
    if (auto* tooltip = place.Get<TooltipCreatorView>()) tooltip->Init(label, description);
    if (const SceneObject* icon = place.FindDeepChild("Icon"))
        icon->Require<Image>().SetSprite(Library::GetSprite(DataAssetId::RULE_ICONS, int(rule), place.GetWorld()));
}

// Walks the configured order and not the given list, so unknown numbers drop out and a number
// given twice adds no second entry.
std::vector<PinoRule> ListedRules(const std::vector<int>& rules) {
    std::vector<PinoRule> listed = GameConfig().ruleOrder;
    std::erase_if(listed, [&](PinoRule rule) { return std::ranges::count(rules, int(rule)) == 0; });
    return listed;
}

void ShowRules(SceneObject& container, const std::vector<int>& rules, const std::string& templateName) {
    const std::vector<PinoRule> listed = ListedRules(rules);
    auto& templates = container.GetWorld().System<Templates>();
    // Existing children are reused. The loop also ends when the template cannot be made, which
    // would otherwise repeat forever.
    while (container.ChildCount() < listed.size() && templates.Instantiate(templateName, &container)) {}
    const std::vector<SceneObject*> shown = container.Children();
    for (std::size_t i = 0; i < shown.size(); ++i) {
        // Surplus children are hidden, not destroyed: with 5 children and 3 rules the last two go
        // inactive and wait for a longer list.
        shown[i]->SetActive(i < listed.size());
        if (i < listed.size()) ShowRule(*shown[i], listed[i]);
    }
}

} // namespace pino
