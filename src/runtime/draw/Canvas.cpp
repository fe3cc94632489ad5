/*
 * Holds the settings by which canvases and groups change how a branch is drawn and touched, and
 * marks their object when one is set, so that the next picture takes it in.
 */
#include "runtime/draw/Canvas.h"

#include "runtime/World.h"
#include "runtime/layout/Screen.h"

namespace pino {

void Canvas::SetLayer(Layer newLayer) {
    layer = newLayer;
    Object().MarkChanged();
}

void Canvas::SetOrder(int newOrder) {
    order = newOrder;
    Object().MarkChanged();
}

Vec2 Canvas::PixelSize() const {
    return IsOffScreen() ? pictureSize : GetWorld().System<Screen>().Size();
}

void Canvas::SetPictureSize(Vec2 size) {
    pictureSize = size;
    Object().MarkChanged();
    Object().MarkLayout(); // a scaler beside it gives the canvas its new size
}

void Group::SetAlpha(float newAlpha) {
    if (alpha == newAlpha) return;
    alpha = newAlpha;
    Object().MarkChanged();
}

void Group::SetInteractable(bool interactable) {
    if (isInteractable == interactable) return;
    isInteractable = interactable;
    Object().MarkChanged(); // its elements look different
    // Called after the flag is stored, so a listener that asks IsInteractable gets the new answer.
    for (auto* listener : Object().GetAllInChildren<IGroupListener>()) listener->OnGroupChanged();
}

void Group::SetBlocksPointer(bool blocks) {
    blocksPointer = blocks;
    Object().MarkChanged();
}

bool Group::IsInteractable(const SceneObject& object) {
    // Starts at the object itself. One enabled group that is off decides, whatever the others say;
    // without groups the answer is true.
    for (const SceneObject* above = &object; above; above = above->Parent())
        if (const Group* group = above->Get<Group>(); group && group->IsEnabled() && !group->isInteractable)
            return false;
    return true;
}

} // namespace pino
