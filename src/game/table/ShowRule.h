#pragma once
#include "game/rules/Table.h"

namespace pino {

class SceneObject;

// The way to show a special rule: fills what there is below `place` of "Icon", "Text_Label" and "Text_Description", and a
// Tooltip on it.
void ShowRule(SceneObject& place, PinoRule rule);

// The same for all rules of a table, one below or beside the other; those of a newer service are left out.
void ShowRules(SceneObject& container, std::vector<int> rules, const std::string& templateName);

} // namespace pino
