#include "runtime/draw/Drawing.h"

#include "runtime/draw/Rasterizer.h"
#include "runtime/draw/Sprite.h"
#include "runtime/layout/Screen.h"

namespace pino {

Camera* Drawing::MainCamera() const {
    for (Camera* camera : cameras)
        if (camera->IsRunning()) return camera;
    return nullptr;
}

const DrawList& Drawing::Picture() {
    if (!picture || pictureOf != world.Changes()) {
        pictureOf = world.Changes();
        picture = &builder.BuildScreen(MainCamera(), world.System<Screen>().Size());
    }
    return *picture;
}

std::vector<Graphic*> Drawing::Hit(Vec2 screenPoint) {
    Picture();
    return builder.Hit(screenPoint);
}

Pixels Drawing::Capture() {
    return Rasterize(Picture());
}

Pixels Drawing::Capture(const Canvas& canvas) {
    DrawListBuilder own(world);
    return Rasterize(own.BuildCanvas(canvas));
}

Pixels Render(World& world, Vec2 size) {
    world.System<Screen>().SetSize(size);
    world.Settle();
    return world.System<Drawing>().Capture();
}

} // namespace pino
