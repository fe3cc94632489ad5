#pragma once
#include <string>

#include "runtime/text/Localisation.h"

namespace pino {

class SceneObject;

// Write the text of an object, or of its child "Text" (a button's label).

// Follows the language. A term that has no translation is shown itself: texts from the server come the same way.
void SetLabelTerm(SceneObject& object, const std::string& term, const TextValues& values = {});
// Exactly these characters; the template's own term no longer counts.
void SetLabelText(SceneObject& object, const std::string& text);
void SetLabelText(SceneObject& object, const Markup& text);

// The same for a descendant by its name; throws when there is none.
void SetLabelTerm(SceneObject& object, std::string_view name, const std::string& term, const TextValues& values = {});
void SetLabelText(SceneObject& object, std::string_view name, const std::string& text);
// Grouped as the language writes it, and follows it.
void SetLabelNumber(SceneObject& object, std::string_view name, int number);
SceneObject& RequireChild(const SceneObject& object, std::string_view name);

} // namespace pino
