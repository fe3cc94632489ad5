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

void ShowRules(SceneObject& container, std::vector<int> rules, const std::string& templateName) {
    std::erase_if(rules, [](int rule) { return rule < 0 || rule >= PINO_RULE_COUNT; });
    auto& templates = container.GetWorld().System<Templates>();
    while (container.ChildCount() < rules.size() && templates.Instantiate(templateName, &container)) {}
    const std::vector<SceneObject*> shown = container.Children();
    for (std::size_t i = 0; i < shown.size(); ++i) {
        shown[i]->SetActive(i < rules.size());
        if (i < rules.size()) ShowRule(*shown[i], PinoRule(rules[i]));
    }
}

} // namespace pino
