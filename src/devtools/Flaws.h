#pragma once
#include <string>
#include <vector>

namespace pino {

class World;

// What a player finds wrong with the texts in the picture as it is now: cut off, too small, outside of the screen, half
// covered, over one another, or in different sizes down a list. What only passes by, such as an animation, counts too.
std::vector<std::string> FindFlaws(World& world);

} // namespace pino
