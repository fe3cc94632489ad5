#pragma once
#include <string>
#include <vector>

namespace pino {

class World;

// What a player finds wrong with the texts and buttons in the picture as it is now: cut off, too small, outside of the screen
// or of what they lie on, half covered, over one another, or in different sizes down a list; and dialogs over the own cards.
// What only passes by, such as an animation, counts too.
std::vector<std::string> FindFlaws(World& world);

} // namespace pino
