#pragma once
#include <memory>

namespace pino {

struct Sprite;
using SpritePtr = std::shared_ptr<const Sprite>; // whoever looks into it includes Sprite.h

} // namespace pino
