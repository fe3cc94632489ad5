/*
 * Keeps at most one frame, on the element that Input last reported; the old one goes before a new
 * one is made.
 */
#include "ui/SelectionMark.h"

#include "runtime/draw/Canvas.h"
#include "runtime/input/Input.h"
#include "runtime/templates/Templates.h"

namespace pino {

SelectionMark::SelectionMark(World& aWorld) : WorldSystem(aWorld) {
    world.System<Input>().onLed.AddListener(this, &SelectionMark::Show);
}

void SelectionMark::Show(SceneObject* selected) {
    if (frame) frame->Destroy();
    // Elements outside a Canvas get no frame.
    const bool showsItself = selected && !selected->GetInParents<Canvas>(); // cards on the table rise
    frame = selected && !showsItself ? world.System<Templates>().Instantiate("elements/Selection", selected) : nullptr;
}

} // namespace pino
