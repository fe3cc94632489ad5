#pragma once
#include <string>

namespace pino {

class SceneObject;

// How many messages or chats wait, on a badge that is there only while there are any: "99+" is the most. `label` is its
// text, the badge its parent.
void ShowUnreadCount(SceneObject& label, int count);

// Without the tags that would end a line.
std::string WithoutBreaks(std::string text);
// Whether there is something to read in a text that was typed.
bool HasWords(const std::string& text);

} // namespace pino
