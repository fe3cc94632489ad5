#pragma once
#include "game/rules/Table.h"

namespace pino {

class SceneObject;

// The way to show a special rule: fills what there is below `place` of "Icon", "Text_Label" and "Text_Description", and a
// Tooltip on it.
void ShowRule(SceneObject& place, PinoRule rule);

} // namespace pino
