#pragma once
#include <functional>
#include <memory>
#include <string>
#include <unordered_map>

#include "base/Signal.h"
#include "runtime/World.h"
#include "runtime/draw/SpritePtr.h"
#include "runtime/text/Fonts.h"

namespace pino {

class SpriteAtlas;

// The drawn glyphs of the world, each kept for the sizes it is shown at, on the pages that all pictures share.
class Glyphs : public WorldSystem {
public:
    struct Glyph {
        SpritePtr sprite; // none: nothing to see, as of a blank
        int left = 0, top = 0;
    };

    explicit Glyphs(World& aWorld);
    void OnPhase(Phase phase) override;

    const Fonts& GetFonts() const { return *fonts; }
    // Also when these fonts have become more: all texts are set anew.
    void SetFonts(std::shared_ptr<const Fonts> newFonts);
    Signal<> onFontsChanged; // the letters of a text may stand elsewhere now

    // The nearest size that is kept, so that sizes which differ by next to nothing share their glyphs.
    static float PixelSize(float wanted) {
        if (!(wanted > 1)) return 1;
        const float step = std::max(1 / 8.0f, std::exp2(std::floor(std::log2(wanted))) / 32);
        return std::round(wanted / step) * step;
    }
    // `penX`: where the pen stands, in pixels; only its part between two pixels counts.
    const Glyph& Get(FontId font, std::uint32_t glyph, float pixelSize, float penX, bool isSlanted);
    // How many parts of a pixel a pen can stand at: small letters need it to be well spaced.
    static int StepsPerPixel(float pixelSize) { return pixelSize < 48 ? 4 : 1; }

    SpriteAtlas& Atlas() const;

    // How often a text was shaped and a glyph drawn since the start: an idle screen needs neither.
    std::uint64_t shapedTexts = 0, drawnGlyphs = 0;

private:
    void Forget();
    void LetGo();

    std::shared_ptr<const Fonts> fonts;
    std::unordered_map<std::uint64_t, Glyph> glyphs;
};

} // namespace pino
