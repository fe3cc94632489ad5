/*
 * Measures a template's height on a sample cell and keeps it by id.
 */
#include "ui/lists/DataItem.h"

#include "core/assets/Library.h"
#include "runtime/layout/LayoutElement.h"

namespace pino {

float TemplateHeights::Of(TemplateId id, SceneObject& parent) {
    // Entered as 0 first, so a template that cannot be made is not tried again.
    const auto [entry, isNew] = known.try_emplace(id, 0.0f);
    if (!isNew) return entry->second;
    SceneObject* sample = Library::Instantiate(id, parent);
    if (!sample) return 0;
    const LayoutWish wish = HeightWishOf(*sample, parent.Size().x);
    entry->second = wish.min > 0 ? wish.min : std::max(wish.preferred, 0.0f);
    sample->DestroyNow();
    return entry->second;
}

std::string PathOf(TemplateId id) { return std::string(InfoOf(id).path); }

} // namespace pino
