#pragma once
#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/Geometry.h"
#include "runtime/draw/Pixels.h"

namespace pino {

// From OTHERS on: the fonts for other scripts, which players use in names and messages.
enum class FontId : std::uint16_t { REGULAR, SEMIBOLD, SYMBOLS, ICONS, OTHERS };

// The font files: which glyphs a text consists of, where they stand, and what they look like at a size. All
// measures are in em, the size of the font; they are the same at every scale of the screen.
class Fonts {
public:
    // One glyph of a run. `character` is its place in the text that was shaped.
    struct Shape {
        std::uint32_t character, glyph;
        float advance;
        Vec2 offset;
    };
    struct Raster {
        Pixels pixels;
        int left = 0, top = 0; // from the pen to the upper left corner, in pixels, y up
    };

    // The text font decides the height of lines, so that a foreign symbol does not push them apart.
    static constexpr float ascent = 0.96875f, descent = 0.2412f, capHeight = 0.727f;
    static constexpr float iconDescent = 1.0f / 7;
    static constexpr float underlinePlace = -0.17f, underlineHeight = 0.07f;

    explicit Fonts(const std::filesystem::path& folder);
    ~Fonts();
    // The files beside the program, opened at the first use.
    static const std::shared_ptr<Fonts>& Default();

    // The font that has the character: `wanted` if possible. One that none of them has becomes an empty box.
    FontId FontFor(char32_t& character, FontId wanted) const;
    // What became a box since the last call: a page then loads more fonts and calls FindOthers.
    std::set<char32_t> TakeMissing() const;
    // More fonts for other scripts have come, and those that are open stay; Glyphs::SetFonts shows them.
    void FindOthers();
    // `hasEvenDigits`: all digits equally wide, for counters and columns.
    void ShapeRun(FontId font, std::u32string_view text, bool hasEvenDigits,
                  std::vector<Shape>& result) const;
    // `shift`: where the pen stands between two pixels, 0 to 1.
    Raster Draw(FontId font, std::uint32_t glyph, float pixelSize, float shift, bool isSlanted) const;

    // A sign of the icon font by its usual name, such as "times" or "cog".
    std::optional<Shape> Icon(std::string_view name) const;

private:
    struct Library;
    std::unique_ptr<Library> library;
};

} // namespace pino
