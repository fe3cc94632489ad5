#pragma once
#include "game/rules/Table.h"

namespace pino {

class SceneObject;

// The way to show a special rule: fills what there is below `place` of "Icon", "Text_Label" and "Text_Description", and a
// Tooltip on it.
void ShowRule(SceneObject& place, PinoRule rule);

// The rules of a table in the order in which they are listed everywhere; those of a newer service are left out.
std::vector<PinoRule> ListedRules(const std::vector<int>& rules);

// Shows all of them, one below or beside the other.
void ShowRules(SceneObject& container, const std::vector<int>& rules, const std::string& templateName);

} // namespace pino
