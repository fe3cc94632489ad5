#pragma once
#include <string>
#include <vector>

#include "runtime/Component.h"
#include "runtime/draw/SpritePtr.h"

namespace pino {

// Pictures that the Image on its object shows one after the other. Animations move the property `frame`.
class SpriteSequence : public Component {
public:
    void SetSprites(std::vector<SpritePtr> newSprites);
    void SetNames(const std::string& names); // of the assets, with spaces between them
    std::size_t Count() const { return sprites.size(); }

    int Frame() const { return frame; }
    void SetFrame(int newFrame); // from 0; for others the picture stays

    void OnInstantiate() override { SetFrame(frame); }

private:
    std::vector<SpritePtr> sprites;
    int frame = 0;
};

} // namespace pino
