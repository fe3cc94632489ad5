/*
 * Tints the icons below it in order, the first ones as stars.
 */
#include "ui/players/SkillRatingView.h"

#include "runtime/SceneObject.h"
#include "runtime/World.h"
#include "runtime/templates/Theme.h"
#include "runtime/text/Icon.h"

namespace pino {

// With 2 the count runs 2, 1, 0, -1: two icons get the accent.
void SkillRatingView::SetStars(int count) {
    const Theme& theme = GetWorld().System<Theme>();
    for (Icon* star : Object().GetAllInChildren<Icon>()) star->SetTint(theme.GetColor(count-- > 0 ? "accent" : "line"));
}

} // namespace pino
