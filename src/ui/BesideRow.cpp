#include "ui/BesideRow.h"

#include "runtime/World.h"
#include "runtime/layout/CanvasScaler.h"

namespace pino {

void BesideRow::OnInstantiate() { GetWorld().System<Screen>().onResize.AddListener(this, &BesideRow::Place); }

void BesideRow::Place() {
    const auto* canvas = Object().GetInParents<CanvasScaler>();
    const bool isAway = bool(home), toLeave = canvas && canvas->IsLow();
    if (toLeave == isAway) return;
    if (isAway) {
        Object().SetParent(home.Get());
        Object().SetSiblingIndex(index);
        home = {};
        return;
    }
    SceneObject *from = Object().Parent(), *host = nullptr;
    for (SceneObject* above = from; above && !host; above = above->Parent()) host = above->FindDeepChild(row);
    if (!host || Object().IsInside(*host)) return;
    index = Object().SiblingIndex();
    Object().SetParent(host);
    home = from;
}

} // namespace pino
