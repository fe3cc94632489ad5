#include "game/table/ShowRule.h"

#include "core/assets/Library.h"
#include "game/table/GameConfig.h"
#include "runtime/draw/Image.h"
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

} // namespace pino
