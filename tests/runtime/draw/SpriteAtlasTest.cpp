#include <gtest/gtest.h>

#include "runtime/draw/Sprite.h"

namespace pino {
namespace {

TEST(SpriteAtlasTest, PlacesAreUsedAgain) {
    SpriteAtlas atlas;
    const Sprite first = *atlas.Add(Pixels(100, 100)); // a copy holds its place, too
    for (int i = 0; i < 500; ++i) { // more than a page holds
        const SpritePtr passing = atlas.Add(Pixels(100, 100));
        EXPECT_EQ(passing->page, first.page);
        EXPECT_NE(std::pair(passing->x, passing->y), std::pair(first.x, first.y));
    }
}

} // namespace
} // namespace pino
