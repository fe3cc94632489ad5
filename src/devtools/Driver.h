#pragma once
#include <functional>
#include <optional>
#include <string>

#include "runtime/World.h"
#include "runtime/input/Input.h"

namespace pino {

// Plays the player: finds things by name as they are on the screen, and uses them through real pointer and
// key events. What it cannot do within its time ends the test with an exception that says why.
class Driver {
public:
    // `step` moves everything by some seconds: clock, services, one frame of the world.
    Driver(World& aWorld, std::function<void(double)> aStep) : world(aWorld), step(std::move(aStep)) {}
    Driver(World& aWorld, Clock& clock)
        : Driver(aWorld, [&](double seconds) {
              clock.Step(seconds);
              aWorld.RunFrame();
          }) {}

    void Run(double seconds); // in steps of at most 50 ms; 0 is one short frame
    bool RunUntil(const std::function<bool()>& isDone, double seconds = 5);

    // A name may say below what, and which one of several: "POPUP_MESSAGE/Button_OK", "Button_Add#3". Hidden ones do not count.
    SceneObject* FindShown(const std::string& name) const;
    SceneObject& WaitFor(const std::string& name, double seconds = 5);
    void WaitUntilGone(const std::string& name, double seconds = 5);

    // Where on the screen a press reaches the object: its middle, or what the others leave free of it.
    std::optional<Vec2> FindPlace(const SceneObject& object) const;

    // Waits until the pointer can reach it; clicks its middle.
    void Click(const std::string& name, double seconds = 5);
    void ClickAt(Vec2 point, PointerButton button = PointerButton::LEFT);
    void MoveTo(Vec2 point);
    void Drag(Vec2 from, Vec2 to, double seconds = 0.2);
    void Type(const std::string& text);
    void Press(Key key, KeyModifiers modifiers = {}); // and releases it

    bool isFinger = false; // presses as phones report it: nothing rests on the screen between two touches

private:
    Input& GetInput() const { return world.System<Input>(); }
    World& world;
    std::function<void(double)> step;
};

} // namespace pino
