/*
 * Keeps one picture of the screen and builds it anew when the world's count of changes or removals
 * has moved on; at rest only removals count. Hit and the capture of the screen go through Picture
 * first, because they read what it built. HitSeen skips that while nothing was removed.
 */
#include "runtime/draw/Drawing.h"

#include "runtime/draw/Rasterizer.h"
#include "runtime/draw/Sprites.h"
#include "runtime/layout/Screen.h"

namespace pino {

Camera* Drawing::MainCamera() const {
    for (Camera* camera : cameras)
        if (camera->IsRunning()) return camera;
    return nullptr;
}

const DrawList& Drawing::Picture() {
    // Also at rest it may name nothing that is no more.
    const bool isStale = removalsBefore != world.Removals();
    if (!picture || isStale || (pictureOf != world.Changes() && !isResting)) {
        // Both counts are read before the building, so what is counted during it still differs at
        // the next call.
        pictureOf = world.Changes();
        removalsBefore = world.Removals();
        picture = &builder.BuildScreen(MainCamera(), world.System<Screen>().Size());
    }
    return *picture;
}

std::vector<Graphic*> Drawing::Hit(Vec2 screenPoint, bool isTouch) {
    Picture();
    return builder.Hit(screenPoint, isTouch);
}

std::vector<Graphic*> Drawing::HitSeen(Vec2 screenPoint, bool isTouch) {
    if (!picture || removalsBefore != world.Removals()) return Hit(screenPoint, isTouch); // it names what is no more
    return builder.Hit(screenPoint, isTouch);
}

void Drawing::SetEffects(bool has) {
    if (std::exchange(hasEffects, has) != has) ForgetMeshes();
}

void Drawing::ForgetMeshes() {
    for (const auto& root : world.Roots())
        for (Graphic* graphic : root->GetAllInChildren<Graphic>()) graphic->MarkMeshChanged();
}

Pixels Drawing::Capture() {
    return Rasterize(Picture());
}

Pixels Drawing::Capture(const Canvas& canvas) {
    // A builder of its own leaves the screen's picture, and the last walk it copies from, as they
    // are.
    DrawListBuilder own(world);
    auto& sprites = world.System<Sprites>();
    sprites.drawsLater = false;
    const DrawList& list = own.BuildCanvas(canvas);
    sprites.drawsLater = true;
    return Rasterize(list);
}

} // namespace pino
