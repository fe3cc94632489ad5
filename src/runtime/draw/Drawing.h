#pragma once
#include <vector>

#include "runtime/World.h"
#include "runtime/draw/Camera.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/Graphic.h"

namespace pino {

// Puts all graphics of the world in order: by layer, order, depth (the smaller z in front), then place in the tree.
class Drawing : public WorldSystem {
public:
    using WorldSystem::WorldSystem;
    void OnPhase(Phase) override {}

    // In pixels. The window tells it; headless, whoever runs the world does.
    Vec2 ScreenSize() const { return screenSize; }
    void SetScreenSize(Vec2 pixels);

    // The one in use, or none.
    Camera* MainCamera() const;

    // What takes the pointer at a point of the screen, from the front to the back.
    std::vector<Graphic*> Hit(Vec2 screenPoint);

private:
    friend Camera;
    struct Item {
        Graphic* graphic;
        Layer layer;
        int order;
        float depth;
        int place; // of the canvas or world picture that it belongs to
        Matrix toScreen;
        Rect clip;
    };
    struct Surroundings;
    void Collect(const SceneObject& object, Surroundings around);

    std::vector<Item> items; // from the back to the front
    std::uint64_t collectedAt = ~0ull;
    std::vector<Camera*> cameras; // shown, in the order of showing
    Vec2 screenSize{1280, 720};
};

} // namespace pino
