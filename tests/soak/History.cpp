/*
 * Keeps the newest 120 notes, each with its frame time, and hands them out as one indented text,
 * oldest first.
 */
#include "soak/History.h"

#include <fmt/format.h>

#include "base/Clock.h"
#include "runtime/SceneObject.h"

namespace pino {

void History::Note(const std::string& what) {
    lines.push_back(fmt::format("{:.2f} {}", clock.FrameTime(), what));
    if (lines.size() > 120) lines.pop_front();
}

void History::Note(const std::string& what, const SceneObject& object) {
    std::string name = object.Name();
    // At most four names are joined, the outermost first: the object's own and up to three
    // parents'.
    int names = 1;
    for (const SceneObject* parent = object.Parent(); parent && names < 4; parent = parent->Parent(), ++names)
        name = parent->Name() + "/" + name;
    Note(what + name);
}

std::string History::Text() const {
    std::string all;
    for (const std::string& line : lines) all += "\n    " + line;
    return all;
}

} // namespace pino
