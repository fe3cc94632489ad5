/*
 * Fades an object in while it grows to full size, or puts it at that end state immediately.
 */
#include "ui/Appear.h"

#include "runtime/SceneObject.h"
#include "runtime/draw/Canvas.h"
#include "runtime/motion/Tweens.h"

namespace pino {

void Appear(SceneObject& object, float firstSize) {
    constexpr double seconds = 0.15;
    auto* found = object.Get<Group>();
    auto& group = found ? *found : object.AddComponent<Group>();
    group.SetAlpha(0);
    object.SetScale({firstSize, firstSize, 1});
    Tweens(object).Fade(1, seconds);
    Tweens(object).Scale(1, seconds).With(Ease::OUT_CUBIC);
}

void AppearAtOnce(SceneObject& object) {
    // Comes first, or running tweens would overwrite the values set below. The Group must exist
    // already, as it does after Appear.
    Tweens(object).Cancel();
    object.Require<Group>().SetAlpha(1);
    object.SetScale({1, 1, 1});
}

} // namespace pino
