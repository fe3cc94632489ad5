/*
 * Places an object between two neighbouring spots according to one number. Names are only stored
 * until OnInstantiate looks them up below the parent; SetSpots then applies the position that was
 * set in the meantime.
 */
#include "runtime/motion/PathAnimation.h"

#include <sstream>

#include "runtime/SceneObject.h"

namespace pino {

void PathAnimation::OnInstantiate() {
    std::istringstream stream(spotNames);
    std::vector<SceneObject*> found;
    for (std::string name; stream >> name;) {
        found.push_back(Object().Parent() ? Object().Parent()->FindDeepChild(name) : nullptr);
        if (!found.back()) ThrowMissing(Object(), name.c_str());
    }
    if (!found.empty()) SetSpots(std::move(found));
}

void PathAnimation::SetSpots(std::vector<SceneObject*> newSpots) {
    spots.assign(newSpots.begin(), newSpots.end());
    SetPosition(position);
}

void PathAnimation::SetPosition(float newPosition) {
    position = std::clamp(newPosition, 0.0f, 1.0f);
    if (spots.empty()) return;
    const std::size_t last = spots.size() - 1;
    const float index = position * float(last);
    constexpr float near = 0.1f; // the last bit snaps into place
    // Snaps only near the first and last spot. With five spots, 0.98 gives 3.92 and becomes 4,
    // while 0.51 stays at 2.04.
    const float snapped = std::abs(index - std::round(index)) < near && (index < near || index > float(last) - near)
                              ? std::round(index)
                              : index;
    // At the last spot both ends are the same one, which keeps `to` inside the list.
    const auto from = std::min(std::size_t(snapped), last), to = std::min(from + 1, last);
    if (spots[from] && spots[to])
        Object().SetPosition(Lerp(spots[from]->Position(), spots[to]->Position(), snapped - float(from)));
}

} // namespace pino
