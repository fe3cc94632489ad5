/*
 * Simulates particles and draws each one as a turned, coloured square. `OnFrame` moves and ages
 * them, removes the expired, throws as many new ones as the rate has earned and marks the mesh;
 * `BuildMesh` then only reads the list. Each particle starts somewhere in the object's rectangle,
 * with its properties picked at random from their ranges.
 */
#include "runtime/draw/Particles.h"

#include <numbers>

#include "runtime/draw/Drawing.h"
#include "runtime/draw/Sprite.h"
#include "runtime/draw/Sprites.h"

namespace pino {

namespace {

constexpr float toRadians = std::numbers::pi_v<float> / 180;

Vec2 Way(float degrees) {
    return {std::cos(degrees * toRadians), std::sin(degrees * toRadians)};
}

} // namespace

void Particles::SetSprite(SpritePtr newSprite) {
    sprite = std::move(newSprite);
    MarkMeshChanged();
}

void Particles::Throw() {
    constexpr std::size_t most = 2000, mostOnWeakDevices = 100;
    // At the limit nothing is thrown, so a burst can give fewer than it was asked for.
    if (particles.size() >= (GetWorld().System<Drawing>().HasEffects() ? most : mostOnWeakDevices)) return;
    Random& random = GetWorld().GetRandom();
    const auto any = [&](Vec2 range) { return Lerp(range.x, range.y, static_cast<float>(random.Unit())); };
    const Rect from = Object().LocalRect();
    const Vec2 way = Way(direction + any({-spread, spread}));
    // A life of at least 0.01 keeps the division by it in `BuildMesh` valid. Without any spin the
    // sprites stay upright.
    particles.push_back({{any({from.x, from.Right()}), any({from.y, from.Top()})},
                         way * any(speed),
                         0,
                         std::max(any(life), 0.01f),
                         any(size),
                         spin == Vec2() ? 0 : any({0, 360}),
                         any(spin)});
}

void Particles::Burst(int count) {
    for (int i = 0; i < count; ++i) Throw();
    MarkMeshChanged();
}

void Particles::OnShown() {
    if (burstOnShow > 0) Burst(burstOnShow);
}

void Particles::OnFrame() {
    const float seconds = static_cast<float>(GetWorld().GetClock().FrameDelta()) * timeScale;
    if (particles.empty() && rate <= 0) return;
    for (Particle& particle : particles) {
        particle.age += seconds;
        particle.velocity = particle.velocity + gravity * seconds;
        particle.place = particle.place + particle.velocity * seconds;
        particle.angle += particle.spin * seconds;
    }
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.life; });
    // `due` carries fractions over: a rate of 30 at 60 frames a second adds 0.5 each time and
    // throws one every second frame. This comes after the ageing, so new particles start at age 0.
    for (due += std::min(rate * seconds, 1000.0f); due >= 1; --due) Throw();
    MarkMeshChanged();
}

void Particles::BuildMesh(Mesh& mesh) {
    if (!sprite) sprite = GetWorld().System<Sprites>().Get("particles/spark");
    // One sprite serves all particles, so its scale follows the upper end of the size range.
    shown = GetWorld().System<Sprites>().ForScale(sprite, size.y * PixelsPerUnit() / sprite->size.x, this);
    const float left = shown->x, right = left + shown->width, top = shown->y, bottom = top + shown->height;
    for (const Particle& particle : particles) {
        const Color color = Lerp(startColor, endColor, particle.age / particle.life);
        // `up` is `across` turned by 90 degrees and equally long, so the quad is square whatever
        // the picture's proportions.
        const Vec2 across = Way(particle.angle) * (particle.size / 2), up{-across.y, across.x};
        mesh.AddQuad(shown->page, {{particle.place - across - up, {left, bottom}, color},
                                   {particle.place + across - up, {right, bottom}, color},
                                   {particle.place + across + up, {right, top}, color},
                                   {particle.place - across + up, {left, top}, color}});
    }
}

} // namespace pino
