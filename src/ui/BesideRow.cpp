/*
 * Moves its object into another row on low canvases and back again, when it is shown and when the
 * screen is resized. An inactive gap stays behind at the old place, and whether it exists tells
 * which of the two states holds.
 */
#include "ui/BesideRow.h"

#include "runtime/World.h"
#include "runtime/layout/CanvasScaler.h"

namespace pino {

void BesideRow::OnInstantiate() { GetWorld().System<Screen>().onResize.AddListener(this, &BesideRow::Place); }

void BesideRow::Place() {
    const auto* canvas = Object().GetInParents<CanvasScaler>();
    const bool isAway = bool(gap), toLeave = canvas && canvas->IsLow() && Object().IsActive();
    if (toLeave == isAway) return;
    if (isAway) {
        // Kept now, since Parent() is another one after the move.
        SceneObject& host = *Object().Parent();
        Object().SetParent(gap->Parent());
        host.SetActive(!host.Children().empty()); // else its row would keep a space for it
        Object().SetSiblingIndex(gap->SiblingIndex());
        gap->Destroy();
        gap = {};
        return ShowHidden(true);
    }
    SceneObject *home = Object().Parent(), *host = home ? home->FindNearest(row) : nullptr;
    if (!host || Object().IsInside(*host)) return;
    // The search starts at the parent, so this has to come before the move here and after it on
    // the way back.
    ShowHidden(false);
    gap = &home->AddChild("Gap");
    gap->SetActive(false);
    gap->SetSiblingIndex(Object().SiblingIndex());
    host->SetActive(true);
    Object().SetParent(host);
}

void BesideRow::ShowHidden(bool isShown) {
    SceneObject* found = hides.empty() ? nullptr : Object().Parent()->FindNearest(hides);
    if (found) found->SetActive(isShown);
}

} // namespace pino
