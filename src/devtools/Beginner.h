#pragma once
#include <optional>
#include <string>

#include "devtools/Driver.h"

namespace pino {

// Knows what somebody who plays for the first time would press next, from the greeting through a whole game and back to
// the lobby: for whoever presses from outside, as a browser's test does.
class Beginner {
public:
    explicit Beginner(World& aWorld) : world(aWorld), driver(aWorld, [](double) {}) {}

    struct Wish {
        std::string what; // the same for presses of one kind
        Vec2 place;       // on the screen, in pixels from its lower left corner
    };
    // None while there is nothing to do but wait.
    std::optional<Wish> Next();

private:
    std::optional<Wish> Press(const std::string& what, const SceneObject* object) const;
    std::optional<Wish> JoinTable() const;
    std::optional<Wish> PlayCard();
    bool WantsToBid() const;

    World& world;
    Driver driver;
    bool hasDeclared = false;
};

} // namespace pino
