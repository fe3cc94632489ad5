/*
 * Formats the unread badge and tests chat text for readable words.
 */
#include "social/chat/Unread.h"

#include <algorithm>

#include "runtime/SceneObject.h"
#include "ui/Labels.h"

namespace pino {

void ShowUnreadCount(SceneObject& label, int count) {
    SetLabelText(label, count <= 0 ? "" : count < 100 ? std::to_string(count) : "99+");
    label.Parent()->SetActive(count > 0);
}

std::string WithoutBreaks(std::string text) {
    // Each search starts from the front again, so a tag formed by an erasure goes too: "<b<br>r>"
    // ends up empty.
    for (const char* lineBreak : {"<br>", "<BR>", "<bR>", "<Br>"})
        for (std::size_t at; (at = text.find(lineBreak)) != text.npos;) text.erase(at, 4);
    return text;
}

bool HasWords(const std::string& text) {
    return !std::ranges::all_of(WithoutBreaks(text), [](unsigned char letter) { return std::isspace(letter); });
}

} // namespace pino
