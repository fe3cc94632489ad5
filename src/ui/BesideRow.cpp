#include "ui/BesideRow.h"

#include "runtime/World.h"
#include "runtime/layout/CanvasScaler.h"

namespace pino {

void BesideRow::OnInstantiate() { GetWorld().System<Screen>().onResize.AddListener(this, &BesideRow::Place); }

void BesideRow::Place() {
    const auto* canvas = Object().GetInParents<CanvasScaler>();
    const bool isAway = bool(gap), toLeave = canvas && canvas->IsLow();
    if (toLeave == isAway) return;
    if (isAway) {
        Object().SetParent(gap->Parent());
        Object().SetSiblingIndex(gap->SiblingIndex());
        gap->Destroy();
        gap = {};
        return;
    }
    SceneObject *home = Object().Parent(), *host = home ? home->FindNearest(row) : nullptr;
    if (!host || Object().IsInside(*host)) return;
    gap = &home->AddChild("Gap");
    gap->SetActive(false);
    gap->SetSiblingIndex(Object().SiblingIndex());
    Object().SetParent(host);
}

} // namespace pino
