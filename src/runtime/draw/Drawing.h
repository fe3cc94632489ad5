#pragma once
#include <vector>

#include "runtime/World.h"
#include "runtime/draw/Camera.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/DrawListBuilder.h"
#include "runtime/draw/Graphic.h"

namespace pino {

struct Pixels;

// Puts all graphics of the world in order: by layer, order, depth (the smaller z in front), then place in the tree.
class Drawing : public WorldSystem {
public:
    explicit Drawing(World& aWorld) : WorldSystem(aWorld), builder(aWorld) {}
    void OnPhase(Phase) override {}

    // The one in use, or none.
    Camera* MainCamera() const;

    // What takes the pointer at a point of the screen, from the front to the back.
    std::vector<Graphic*> Hit(Vec2 screenPoint, bool isTouch = false);
    // The same in the last picture, which the player sees: what has moved since costs nothing.
    std::vector<Graphic*> HitSeen(Vec2 screenPoint, bool isTouch = false);

    // The screen as it is now; the very same list while nothing changes.
    const DrawList& Picture();

    // Off on weak devices: no soft shadows, and fewer particles.
    bool HasEffects() const { return hasEffects; }
    void SetEffects(bool has);
    // All graphics are made anew for the next picture.
    void ForgetMeshes();
    // While something else covers the whole screen, such as an advertisement, the picture stays as it is.
    void SetResting(bool rests) { isResting = rests; }
    bool IsResting() const { return isResting; }

    // Drawn without a graphics card, whether there is a window or not.
    Pixels Capture();
    // Only what lies in this canvas, on a transparent ground: see Canvas::SetPictureSize.
    Pixels Capture(const Canvas& canvas);

private:
    friend Camera;
    DrawListBuilder builder;
    const DrawList* picture = nullptr;
    std::uint64_t pictureOf = 0;  // World::Changes() that it shows
    std::uint64_t removalsBefore = 0;
    std::vector<Camera*> cameras; // shown, in the order of showing
    bool hasEffects = true, isResting = false;
};

} // namespace pino
