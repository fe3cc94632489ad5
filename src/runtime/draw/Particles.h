#pragma once
#include "runtime/draw/Graphic.h"

namespace pino {

// Throws sprites from its object's rectangle: bursts, or a steady stream, or both. Lengths are in the object's units.
class Particles : public Graphic {
public:
    // `count` at once, now.
    void Burst(int count);
    void SetRate(float perSecond) { rate = perSecond; }
    void SetBurstOnShow(int count) { burstOnShow = count; }

    // --- For those that are thrown from now on. Two numbers: anything between them.
    void SetSprite(SpritePtr newSprite);
    void SetLife(Vec2 seconds) { life = seconds; }
    void SetSpeed(Vec2 unitsPerSecond) { speed = unitsPerSecond; }
    void SetSize(Vec2 units) { size = units; }
    void SetSpin(Vec2 degreesPerSecond) { spin = degreesPerSecond; }
    // Where they fly: degrees from the right, and how far to both sides of it.
    void SetDirection(float degrees) { direction = degrees; }
    void SetSpread(float degrees) { spread = degrees; }
    // --- For all
    void SetGravity(Vec2 unitsPerSecondSquared) { gravity = unitsPerSecondSquared; }
    void SetStartColor(Color color) { startColor = color; }
    void SetEndColor(Color color) { endColor = color; }
    void SetTimeScale(float factor) { timeScale = factor; }

    void OnShown() override;
    void OnFrame() override;
    void OnHidden() override { particles.clear(); }

protected:
    void BuildMesh(Mesh& mesh) override;

private:
    struct Particle {
        Vec2 place, velocity;
        float age, life, size, angle, spin;
    };
    void Throw();

    std::vector<Particle> particles;
    SpritePtr sprite, shown;
    float rate = 0, due = 0, direction = 90, spread = 180, timeScale = 1;
    int burstOnShow = 0;
    Vec2 life{0.6f, 1.2f}, speed{40, 160}, size{6, 14}, spin, gravity{0, -120};
    Color startColor, endColor{1, 1, 1, 0};
};

} // namespace pino
