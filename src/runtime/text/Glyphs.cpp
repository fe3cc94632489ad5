/*
 * Keeps drawn glyphs by key: the first Get of a key draws the glyph through the fonts and puts it
 * on the atlas, later ones find it. A reference from Get lasts until Forget or LetGo erases its
 * entry.
 */
#include "runtime/text/Glyphs.h"

#include "runtime/draw/Drawing.h"
#include "runtime/draw/Sprite.h"
#include "runtime/draw/Sprites.h"
#include "runtime/text/Text.h"

namespace pino {

Glyphs::Glyphs(World& aWorld) : WorldSystem(aWorld), fonts(Fonts::Default()) {
    world.System<Sprites>().onLetGo.AddListener(this, &Glyphs::LetGo);
}

void Glyphs::OnPhase(Phase phase) {
    constexpr std::size_t most = 8000; // after many sizes have come and gone
    if (phase == Phase::INPUT && glyphs.size() >= most) Forget();
}

// Their places on the pages go to others, so whoever shows one draws itself anew.
void Glyphs::Forget() {
    glyphs.clear();
    world.System<Drawing>().ForgetMeshes();
}

// Few large ones need as much memory as all others, and each is shown once.
void Glyphs::LetGo() {
    std::erase_if(glyphs, [](const auto& entry) { return entry.second.sprite && entry.second.sprite->IsUnseen(); });
}

void Glyphs::SetFonts(std::shared_ptr<const Fonts> newFonts) {
    const bool areOthers = newFonts != fonts;
    fonts = std::move(newFonts);
    for (const auto& root : world.Roots())
        for (Text* text : root->GetAllInChildren<Text>()) text->SetAnew();
    // Other fonts may have different pictures under the same keys; the same fonts with more files
    // leave the kept ones valid.
    if (areOthers) Forget();
    onFontsChanged.Dispatch();
}

SpriteAtlas& Glyphs::Atlas() const {
    return world.System<Sprites>().Atlas();
}

const Glyphs::Glyph& Glyphs::Get(FontId font, std::uint32_t glyph, float pixelSize, float penX,
                                 bool isSlanted) {
    const int steps = StepsPerPixel(pixelSize);
    // With 4 steps, 10.25 gives step 1. The remainder catches a fraction that rounding has made 1,
    // which would be step 4.
    const int step = int((penX - std::floor(penX)) * steps) % steps;
    // The size is counted in eighths, so it has to come from PixelSize(), whose results are
    // multiples of 1/8: 20.5 becomes 164.
    const std::uint64_t key = std::uint64_t(glyph) << 48 | std::uint64_t(pixelSize * 8) << 24 |
                              std::uint64_t(font) << 4 | std::uint64_t(step) << 1 | std::uint64_t(isSlanted);
    if (const auto found = glyphs.find(key); found != glyphs.end()) return found->second;
    Fonts::Raster raster = fonts->Draw(font, glyph, pixelSize, float(step) / float(steps), isSlanted);
    ++drawnGlyphs;
    Glyph made{nullptr, raster.left, raster.top};
    // A blank is kept without a sprite, so that it is not drawn again either.
    if (!raster.pixels.IsEmpty()) made.sprite = Atlas().Add(raster.pixels, "glyph");
    return glyphs.emplace(key, std::move(made)).first->second;
}

} // namespace pino
