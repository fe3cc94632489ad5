#pragma once
#include <cstdint>
#include <vector>

#include "runtime/text/Fonts.h"
#include "runtime/text/Markup.h"

namespace pino {

// A text as a row of glyphs, in em. Made once for each change of the text; all sizes and widths use it.
struct ShapedText {
    enum class Kind : std::uint8_t { LETTER, BLANK, HYPHEN, SOFT_HYPHEN, LINE_END, ICON };
    struct Glyph {
        std::uint32_t character, style, glyph;
        float advance;
        Vec2 offset;
        FontId font;
        Kind kind;
    };
    static constexpr float pictureWidth = 1.15f; // em, of an icon that is a picture and no sign of the font

    RichText text;
    std::vector<Glyph> glyphs;
    Glyph hyphen{}, ellipsis{}; // put in where a line breaks and where a text is cut
    bool readsLeftwards = false; // some of it

    static ShapedText Make(const Fonts& fonts, RichText text, bool isBold, bool hasEvenDigits);
};

// Where the glyphs stand for one size and width: in units, from the upper left corner, y down.
struct TextLayout {
    struct Settings {
        float size = 16;
        float width = 0, height = 0; // of the box; 0: no limit
        bool wraps = true, shortens = true;
        bool fillsLines = false; // a word wider than the box begins behind what stands before it
        bool dividesNames = false; // as in Rosi|99, Herzdame_|Gabi and Kartenhexe|Inge
        int lineLimit = 0;
        float spacing = 0, lineSpacing = 1; // spacing between characters in em
        TextAlign align = TextAlign::LEFT;
        bool isBalanced = false; // lines of about the same length: no last word stands alone
    };
    struct Placed {
        const ShapedText::Glyph* glyph;
        float x, size;
        float caret; // before it: right of Hebrew and Arabic letters
    };
    struct Line {
        std::size_t begin, end; // of its glyphs
        float left = 0, width = 0;
        float top = 0, baseline = 0, height = 0;
        std::uint32_t firstCharacter = 0, endCharacter = 0; // the character that ended it is the last
        float endCaret = 0;
        bool isTurned = false; // some of it is read leftwards
    };

    std::vector<Placed> glyphs;
    std::vector<Line> lines;
    float width = 0, height = 0;
    bool isCut = false, hasBrokenWord = false;

    static TextLayout Make(const ShapedText& text, const Settings& settings);
    bool Fits(const Settings& settings, bool mayBreakWords = false) const;
    // The largest size from `least` to `settings.size` at which everything fits. Where it would be hard to read, names go on
    // in the next line. So does a word that is too long even for the least size; it begins behind a shorter one if there is
    // no room else.
    static TextLayout MakeFitting(const ShapedText& text, Settings settings, float least);

private:
    static TextLayout Balanced(const ShapedText& text, const Settings& settings, TextLayout loose);
    static TextLayout MakeLoose(const ShapedText& text, const Settings& settings);
};

} // namespace pino
