#pragma once
#include "runtime/Component.h"
#include "runtime/Geometry.h"

namespace pino {

// Shows the world, which is everything outside canvases. It looks along z from its object's place; the first
// one that is enabled is in use, and without one only canvases are drawn.
class Camera : public Component {
public:
    // Half the height that it sees, in world units.
    float OrthographicSize() const { return orthographicSize; }
    void SetOrthographicSize(float size);
    // What lies behind everything.
    Color Background() const { return background; }
    void SetBackground(Color color);

    // Pixels of the screen, from its lower left.
    Vec2 ToScreen(Vec3 worldPoint) const { return ScreenMatrix().Point(worldPoint).XY(); }
    Vec3 ToWorld(Vec2 screenPoint) const; // at z 0
    Matrix ScreenMatrix() const;

    void OnShown() override;
    void OnHidden() override;
    void OnDestroyed() override;

private:
    float orthographicSize = 5;
    Color background{0, 0, 0, 1};
};

} // namespace pino
