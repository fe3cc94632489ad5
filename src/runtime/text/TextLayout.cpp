/*
 * Makes glyphs of a text and places them in lines. ShapedText::Make shapes runs of one style and
 * font; Breaker then fills line after line, cuts with an ellipsis what has no room and aligns the
 * result. TextLayout::Make adds balancing, and MakeFitting calls it with several sizes until the
 * text fits. Placed glyphs point into the ShapedText, so it must stay alive and in place as long
 * as its layouts are used. Everything is in units, with y going down from the upper edge of the
 * text.
 */
#include "runtime/text/TextLayout.h"

#include <tuple>

namespace pino {

namespace {

using Glyph = ShapedText::Glyph;
using Kind = ShapedText::Kind;

constexpr float slack = 0.05f; // units; a box as wide as its text must not cut it

Kind KindOf(char32_t c) {
    switch (c) {
        case '\n':
            return Kind::LINE_END;
        case ' ':
        case '\t':
        case 0x200B:
            return Kind::BLANK; // the last is a place to break that cannot be seen
        case '-':
        case 0x2010:
        case 0x2013:
            return Kind::HYPHEN;
        case 0xAD:
            return Kind::SOFT_HYPHEN;
        case RichText::iconCharacter:
            return Kind::ICON;
        default:
            // The figure space 0x2007 and the no-break space 0xA0 count as letters, so no line
            // ends at them as it would at a blank.
            return c >= 0x2000 && c <= 0x200A && c != 0x2007 ? Kind::BLANK : Kind::LETTER;
    }
}

// Hebrew, Arabic and their relatives.
bool ReadsLeftwards(char32_t c) { return (c >= 0x590 && c < 0x900) || (c >= 0xFB1D && c < 0xFE00) || (c >= 0xFE70 && c < 0xFEFF); }

// Chinese, Japanese and Korean have no blanks: a line ends anywhere.
bool IsWordByItself(char32_t c) { return (c >= 0x2E80 && c < 0xD7B0) || (c >= 0xF900 && c < 0xFB00) || (c >= 0x20000 && c < 0x40000); }

// Between the parts of a name that somebody has put together. Numbers stay whole, and no last sign stands alone.
bool IsJoint(char32_t last, char32_t next) {
    // "MaxPower99" has joints before P and before the first 9. "v1.5" has one before 1 but none
    // before 5, and none stands between a digit and a letter behind it.
    const auto isIn = [](char32_t c, char32_t first, char32_t end) { return c >= first && c <= end; };
    const bool isSmall = isIn(last, 'a', 'z') || isIn(last, U'ß', U'ÿ'), isLetter = isSmall || isIn(last, 'A', 'Z');
    const bool isNumber = isIn(next, '0', '9');
    return last == '_' || next == '_' || (last == '.' && !isNumber) || (isSmall && isIn(next, 'A', 'Z')) || (isLetter && isNumber);
}

// In small letters. As German and English mostly do it: the last consonant before a vowel begins a syllable, with those that
// belong to it.
bool BeginsSyllable(std::u32string_view word, std::size_t place) {
    // `place` must be at least 1, or `vowel - 1` could fall below 0. In "wasser" place 3 is a
    // beginning: the next vowel is at 4, and one consonant goes with it. In "fenster" the vowel is
    // at 5, "st" stands before it, and so the syllable begins at 3 and not at 4. A vowel itself
    // never begins one here.
    static constexpr std::u32string_view vowels = U"aeiouyäöüáàâéèêíìîóòôúùû", groups[]{
        U"bl", U"br", U"ch", U"ck", U"cl", U"cr", U"dr", U"fl", U"fr", U"gl", U"gr", U"kl", U"kn", U"kr", U"pf", U"ph", U"pl", U"pr",
        U"sch", U"schl", U"schm", U"schn", U"schr", U"schw", U"sh", U"sp", U"spr", U"st", U"str", U"th", U"tr"};
    const std::size_t vowel = word.find_first_of(vowels, place);
    if (vowel == word.npos) return false;
    std::size_t start = vowel - 1;
    for (const auto group : groups)
        if (word.substr(0, vowel).ends_with(group)) start = std::min(start, vowel - group.size());
    // The comparison with 'a' keeps digits and signs from beginning a syllable.
    return start == place && word[place] >= 'a';
}

// Fills one line after the other.
class Breaker {
public:
    Breaker(const ShapedText& aText, const TextLayout::Settings& aSettings)
        : text(aText), settings(aSettings) {
        result.glyphs.reserve(text.glyphs.size() + 1);
    }

    // Moves its result out at the end, so a Breaker runs only once. `previous` is where the line
    // before began: when a line turns out to have no room, it is taken back and the one before it
    // is filled again with an ellipsis. IsOver only says so from the second line on, so there is
    // always one before.
    TextLayout Run() {
        std::size_t next = 0, previous = 0;
        while (next < text.glyphs.size() || needsLine) {
            needsLine = false;
            const std::size_t begin = next;
            next = AddLine(begin);
            if (IsOver()) {
                Undo();
                Shorten(previous);
                break;
            }
            // Without wrapping, each line that is too wide gets an ellipsis of its own, and the
            // text goes on behind the next line end.
            if (!settings.wraps && settings.shortens && result.lines.back().width > Limit()) Shorten(begin);
            previous = begin;
        }
        Align();
        return std::move(result);
    }

private:
    char32_t CharacterOf(const Glyph& glyph) const {
        const auto& characters = text.text.characters;
        return glyph.character < characters.size() ? characters[glyph.character] : U'\0'; // what was put in has none
    }
    const CharacterStyle& StyleOf(const Glyph& glyph) const { return text.text.styles[glyph.style]; }
    // A size given in units does not follow the size of the settings, so MakeFitting cannot shrink
    // it. A part does: 80% of 20 is 16, and when the label shrinks to 15 it is 12.
    float SizeOf(const Glyph& glyph) const {
        const CharacterStyle& style = StyleOf(glyph);
        return style.size > 0 ? style.size : settings.size * style.sizeFactor;
    }
    float AdvanceOf(const Glyph& glyph) const {
        // Accents and other glyphs without a width get no spacing, or they would push the next
        // letter away.
        return glyph.advance == 0 ? 0 : (glyph.advance + settings.spacing) * SizeOf(glyph);
    }
    float Limit() const { return settings.width > 0 ? settings.width + slack : 1e9f; }

    // Narrow lines keep most of their width for the text.
    float IndentOf(const Glyph& glyph) const { return StyleOf(glyph).indent * std::min(SizeOf(glyph), Limit() / 40); }

    // The indent is a least place, not an addition: a pen that is already further right stays
    // there. In a box 400 wide one em of it counts as about 10 units at most, so 3em at size 20
    // are about 30 and not 60.
    void Place(const Glyph& glyph, float& pen) {
        pen = std::max(pen, IndentOf(glyph));
        result.glyphs.push_back({&glyph, pen, SizeOf(glyph), pen});
        pen += AdvanceOf(glyph);
    }

    // Where a line ends, how wide it is then, and what it ends with.
    struct Break {
        std::size_t next;
        float width = 0;
        const Glyph* glyph = nullptr;
    };

    // Answers where the next line begins.
    std::size_t AddLine(std::size_t begin) {
        // Places glyphs until one crosses the limit, and then goes back to the last place where a
        // break was allowed. `last` holds that place; as long as it stands at `begin`, the line
        // has none. `width` stops at the last glyph that is no blank, so blanks at the end of a
        // line do not count when it is aligned.
        TextLayout::Line line{.begin = result.glyphs.size(), .end = 0};
        float pen = 0, width = 0;
        std::size_t i = begin;
        Break last{begin};
        for (; i < text.glyphs.size(); ++i) {
            const Glyph& glyph = text.glyphs[i];
            if (glyph.kind == Kind::LINE_END) break;
            const float start = std::max(pen, IndentOf(glyph));
            const float end = start + AdvanceOf(glyph);
            // Blanks never start a new line, they may hang over the edge. At least one glyph goes
            // into each line, however narrow the box is, or the text would never come to its end.
            if (settings.wraps && glyph.kind != Kind::BLANK && i > begin && end - Gap(glyph) > Limit()) {
                // With fillsLines, a word that would have to be broken in the next line anyway
                // begins in the room that is left in this one.
                const bool isBetweenWords = last.next > begin && !(settings.fillsLines && IsTooWide(last.next));
                const Break here = isBetweenWords ? BreakAt(last, line, begin) : BreakWord(line, begin, i);
                Close(line, begin, here.next, here.width);
                return here.next;
            }
            Place(glyph, pen);
            if (glyph.kind != Kind::BLANK) width = end - Gap(glyph);
            // This comes after Place, so `pen` already stands behind the glyph, where a hyphen
            // would go.
            if (MayBreakBehind(i, begin, pen)) last = {i + 1, width, &glyph};
        }
        if (i < text.glyphs.size()) { // the line end belongs to its line
            Place(text.glyphs[i], pen);
            ++i;
            needsLine = i == text.glyphs.size(); // an empty line follows
        }
        Close(line, begin, i, width);
        return i;
    }

    // Looks back no further than the line's first glyph. A soft hyphen only counts if the visible
    // hyphen that BreakAt puts in still has room.
    bool MayBreakBehind(std::size_t i, std::size_t begin, float pen) const {
        const Glyph& glyph = text.glyphs[i];
        if (glyph.kind == Kind::BLANK || IsWordByItself(CharacterOf(glyph))) return true;
        if (glyph.kind == Kind::SOFT_HYPHEN && pen + text.hyphen.advance * SizeOf(glyph) <= Limit()) return true;
        // Not behind a single letter, as in "e-mail".
        if (glyph.kind == Kind::HYPHEN && i > begin + 1 && text.glyphs[i - 1].kind == Kind::LETTER && text.glyphs[i - 2].kind == Kind::LETTER)
            return true;
        // At least two glyphs must follow, so that the last one is not left alone.
        return settings.dividesNames && i + 2 < text.glyphs.size() && IsJoint(CharacterOf(glyph), CharacterOf(text.glyphs[i + 1]));
    }

    // Takes back what was placed behind it.
    Break BreakAt(Break place, const TextLayout::Line& line, std::size_t begin) {
        // Until here the line holds one placed glyph for each glyph of the text from `begin` on,
        // so both can be counted the same way.
        result.glyphs.resize(line.begin + (place.next - begin));
        if (place.glyph->kind == Kind::SOFT_HYPHEN) {
            // Place moves place.width on, so the width that is returned includes the hyphen.
            Place(text.hyphen, place.width);
            // The hyphen has the first style of the text, so it takes its size from the soft
            // hyphen it stands for.
            result.glyphs.back().size = SizeOf(*place.glyph);
        }
        return place;
    }

    // The word has no room from `end` on.
    Break BreakWord(const TextLayout::Line& line, std::size_t begin, std::size_t end) {
        // When lines are to be filled, the word is broken at the last glyph that has room,
        // whatever the syllables are.
        if (!settings.fillsLines) end = SyllableBefore(begin, end);
        while (end > begin + 1 && text.glyphs[end].advance == 0) --end; // an accent stays with its letter
        result.glyphs.resize(line.begin + (end - begin));
        // Fits refuses such a layout unless broken words are allowed, and Make does not balance
        // it.
        result.hasBrokenWord = true;
        return {end, RightOf(result.glyphs.back())};
    }

    // Where a word goes on below that has no room until `end`: there, if its syllables cannot be told.
    std::size_t SyllableBefore(std::size_t begin, std::size_t end) const {
        // One character is added for each glyph, so places in `word` are counted from `begin`.
        // Five more are read behind `end`, because a syllable is only known by the vowel that
        // follows.
        std::u32string word;
        for (std::size_t i = begin; i < std::min(end + 5, text.glyphs.size()); ++i) {
            const char32_t c = CharacterOf(text.glyphs[i]);
            word += (c >= 'A' && c <= 'Z') || (c >= U'À' && c <= U'Þ') ? c + 0x20 : c;
        }
        // Goes backwards to keep the line as full as possible, but leaves more than a third of it:
        // with 12 glyphs it tries the places from 12 down to 5.
        for (std::size_t place = end - begin; place > (end - begin) / 3; --place)
            if (BeginsSyllable(word, place)) return begin + place;
        return end;
    }

    // Even in a line of its own.
    bool IsTooWide(std::size_t word) const {
        // Stops as soon as the limit is crossed, so a very long word is not measured to its end.
        float width = 0;
        for (; word < text.glyphs.size() && width <= Limit(); ++word) {
            const Glyph& glyph = text.glyphs[word];
            if (glyph.kind == Kind::BLANK || glyph.kind == Kind::LINE_END) return false;
            width += AdvanceOf(glyph);
        }
        return width > Limit();
    }

    // The spacing after the last letter does not count.
    float Gap(const Glyph& glyph) const { return glyph.advance == 0 ? 0 : settings.spacing * SizeOf(glyph); }
    float RightOf(const TextLayout::Placed& last) const { return last.x + AdvanceOf(*last.glyph) - Gap(*last.glyph); }

    // `begin` and `end` count glyphs of the text, while the line keeps them as characters, by
    // which Text finds the line of a caret. The end of one line is the beginning of the next,
    // without gaps.
    void Close(TextLayout::Line& line, std::size_t begin, std::size_t end, float width) {
        line.end = result.glyphs.size();
        line.width = width;
        if (line.begin < line.end) line.endCaret = result.glyphs.back().x + AdvanceOf(*result.glyphs.back().glyph);
        const std::uint32_t characters = std::uint32_t(text.text.characters.size());
        line.firstCharacter = begin < text.glyphs.size() ? text.glyphs[begin].character : characters;
        line.endCharacter = end < text.glyphs.size() ? text.glyphs[end].character : characters;
        // An empty line has no glyph to take its height from, so it gets that of the settings.
        float size = line.begin == line.end ? settings.size : 0;
        for (std::size_t i = line.begin; i < line.end; ++i) size = std::max(size, result.glyphs[i].size);
        line.top = result.height;
        line.height = size * (Fonts::ascent + Fonts::descent) * settings.lineSpacing;
        // With a line spacing of 1 this is the ascent below the top. More spacing is shared evenly
        // above and below the letters.
        line.baseline = line.top + line.height / 2 + size * (Fonts::ascent - Fonts::descent) / 2;
        result.height += line.height;
        result.lines.push_back(line);
    }

    // Whether the last line has no room: the box may cut off a little of the space around it.
    bool IsOver() const {
        // The line limit holds even when the text may not be shortened; the height only counts
        // when it may. The first line is kept however low the box is.
        if (settings.lineLimit > 0 && int(result.lines.size()) > settings.lineLimit) return true;
        constexpr float needed = 0.8f;
        const auto& line = result.lines.back();
        return settings.height > 0 && settings.shortens && result.lines.size() > 1 &&
               line.top + line.height * needed > settings.height + slack;
    }

    // The line's own values are needed first, so it is dropped last. The width of the whole text
    // needs no repair, since Align finds it at the end.
    void Undo() {
        result.height = result.lines.back().top;
        result.glyphs.resize(result.lines.back().begin);
        result.lines.pop_back();
    }

    // Fills the last line again, up to where the ellipsis still has room.
    void Shorten(std::size_t begin) {
        // Expects the line that begins at `begin` to be the last one in the result, and replaces
        // it.
        Undo();
        result.isCut = true;
        TextLayout::Line line{.begin = result.glyphs.size(), .end = 0};
        float pen = 0, width = 0;
        std::size_t keep = line.begin;
        const Glyph* last = nullptr;
        std::size_t i = begin;
        for (; i < text.glyphs.size() && text.glyphs[i].kind != Kind::LINE_END; ++i) {
            const Glyph& glyph = text.glyphs[i];
            Place(glyph, pen);
            if (pen + text.ellipsis.advance * SizeOf(glyph) > Limit()) break;
            if (glyph.kind == Kind::BLANK) continue;
            // Only glyphs with room for the ellipsis behind them get here. Blanks do not move
            // `keep`, so the ellipsis stands right behind a letter.
            keep = result.glyphs.size(), width = pen, last = &glyph;
        }
        result.glyphs.resize(keep);
        // If not even one glyph has room, the ellipsis stands alone in the size of the settings.
        const float size = last ? SizeOf(*last) : settings.size;
        result.glyphs.push_back({&text.ellipsis, width, size, width});
        width += text.ellipsis.advance * size;
        while (i < text.glyphs.size() && text.glyphs[i].kind != Kind::LINE_END) ++i;
        Close(line, begin, i, width);
    }

    // Words that are read leftwards stand in the order of their letters until here. The place between them and others
    // belongs to them: so each place has a caret of its own.
    void Turn(TextLayout::Line& line) {
        // Turns after the breaking, since lines are filled in the order of reading. Each run is
        // mirrored within the room it already has, so the width of the line stays the same.
        const auto characterAt = [&](std::size_t i) { return CharacterOf(*result.glyphs[i].glyph); };
        const auto isNumber = [&](std::size_t i) { return characterAt(i) < 0x80 && std::isdigit(int(characterAt(i))); };
        const auto endOf = [&](std::size_t i) { return result.glyphs[i].x + AdvanceOf(*result.glyphs[i].glyph); };
        for (std::size_t begin = line.begin; begin < line.end; ++begin) {
            if (!ReadsLeftwards(characterAt(begin))) continue;
            std::size_t end = begin + 1;
            // Blanks and ASCII signs join the run only if something read leftwards or a number
            // follows. Those at its end stay outside.
            for (std::size_t i = end; i < line.end; ++i) {
                const char32_t c = characterAt(i);
                if (ReadsLeftwards(c) || isNumber(i)) end = i + 1;
                else if (c >= 0x80 || std::isalpha(int(c))) break;
            }
            const float left = result.glyphs[begin].x, right = endOf(end - 1);
            for (std::size_t first = begin; first < end;) { // numbers stay as they are, accents with their letter
                std::size_t next = first + 1;
                while (next < end && (result.glyphs[next].glyph->advance == 0 || (isNumber(first) && isNumber(next)))) ++next;
                // Three letters 10 wide at 0, 10 and 20 have left 0 and right 30. The first goes
                // to 20 with its caret at 30, the last to 0 with its caret at 10. The caret behind
                // the run is then at 0.
                const float start = result.glyphs[first].x, stop = next < end ? result.glyphs[next].x : right;
                for (std::size_t i = first; i < next; ++i) {
                    auto& placed = result.glyphs[i];
                    // The digits of a number move together and keep their order within it.
                    placed.x = left + right - stop + (isNumber(i) ? placed.x - start : 0);
                    placed.caret = i == first ? left + right - start : placed.x;
                }
                first = next;
            }
            (end < line.end ? result.glyphs[end].caret : line.endCaret) = left;
            line.isTurned = true;
            begin = end;
        }
    }

    void Align() {
        if (text.readsLeftwards)
            for (auto& line : result.lines) Turn(line);
        // This must be complete before the next loop, which uses it as the box when there is none.
        for (const auto& line : result.lines) result.width = std::max(result.width, line.width);
        for (auto& line : result.lines) {
            TextAlign align = settings.align;
            // The first glyph of a line decides for the whole line, in the order of reading.
            if (line.begin < line.end)
                align = StyleOf(*result.glyphs[line.begin].glyph).align.value_or(align);
            // In a box of 200, a line of 120 begins at 40 when centred and at 80 on the right. The
            // room is negative for a line wider than its box, which then sticks out at both sides
            // or on the left.
            const float room = (settings.width > 0 ? settings.width : result.width) - line.width;
            line.left = align == TextAlign::LEFT ? 0 : align == TextAlign::CENTER ? room / 2 : room;
        }
    }

    const ShapedText& text;
    const TextLayout::Settings& settings;
    TextLayout result;
    bool needsLine = true; // an empty text has one line too
};

// One of the icon font, or else a picture.
void SetIcon(Glyph& glyph, const Fonts& fonts, const std::string& name) {
    // Glyphs of the icon font are told from pictures by their font later, when Text draws them.
    if (const auto icon = fonts.Icon(name)) glyph.font = FontId::ICONS, glyph.glyph = icon->glyph, glyph.advance = icon->advance;
    else glyph.advance = ShapedText::pictureWidth;
}

} // namespace

// The text moves into the result, since glyphs refer to its characters and styles by number. Line
// ends and icons become glyphs of their own, and the runs between them go to the font.
ShapedText ShapedText::Make(const Fonts& fonts, RichText richText, bool isBold, bool hasEvenDigits) {
    ShapedText result;
    result.text = std::move(richText);
    const RichText& text = result.text;
    std::vector<Fonts::Shape> shapes;
    // A copy for the fonts alone, with one character for each of the text, so places agree. What
    // kind a glyph is comes from the text itself, where tabs and line ends can still be told.
    std::u32string characters = text.characters;
    for (char32_t& c : characters)
        if (c < 0x20 || c == 0x7F) c = c == '\t' ? ' ' : 0x200B; // control characters cannot be seen
    const std::size_t count = characters.size();
    std::vector<FontId> fontOf(count);
    for (std::size_t i = 0; i < count; ++i) {
        const bool bold = isBold || text.styles[text.styleOf[i]].isBold;
        // Align only looks for words to turn if this is set.
        result.readsLeftwards |= ReadsLeftwards(characters[i]);
        fontOf[i] = fonts.FontFor(characters[i], bold ? FontId::SEMIBOLD : FontId::REGULAR);
    }
    result.glyphs.reserve(count);
    for (std::size_t begin = 0; begin < count;) {
        const Kind first = KindOf(text.characters[begin]);
        const std::uint32_t style = text.styleOf[begin];
        const std::uint32_t place = std::uint32_t(begin);
        const FontId font = fontOf[begin];
        if (first == Kind::LINE_END || first == Kind::ICON) {
            Glyph& glyph = result.glyphs.emplace_back(Glyph{place, style, 0, 0, {}, font, first});
            if (first == Kind::ICON) SetIcon(glyph, fonts, text.icons[text.styles[style].icon]);
            ++begin;
            continue;
        }
        // A run ends where the style or the font changes, so letters of different styles are
        // shaped apart.
        std::size_t end = begin + 1;
        while (end < count && text.styleOf[end] == style && fontOf[end] == font &&
               text.characters[end] != '\n' && text.characters[end] != RichText::iconCharacter)
            ++end;
        shapes.clear();
        fonts.ShapeRun(font, std::u32string_view(characters).substr(begin, end - begin), hasEvenDigits,
                       shapes);
        for (const Fonts::Shape& shape : shapes) {
            // The font counts from the beginning of the run, the glyph from that of the text.
            const std::uint32_t character = place + shape.character;
            result.glyphs.push_back({character, style, shape.glyph, shape.advance, shape.offset, font,
                                     KindOf(text.characters[character])});
        }
        begin = end;
    }
    const auto shapeOne = [&](char32_t character) {
        const FontId font = isBold ? FontId::SEMIBOLD : FontId::REGULAR;
        shapes.clear();
        fonts.ShapeRun(font, std::u32string_view(&character, 1), false, shapes);
        if (shapes.empty()) return Glyph{};
        // The place behind the last character marks a glyph that was put in: CharacterOf finds no
        // character for it, and Text gives it no caret.
        return Glyph{std::uint32_t(count), 0, shapes[0].glyph, shapes[0].advance, {}, font, Kind::LETTER};
    };
    // Both are made beforehand and stay in the result, because placed glyphs point to them.
    result.hyphen = shapeOne(0x2010);
    result.ellipsis = shapeOne(0x2026);
    return result;
}

TextLayout TextLayout::MakeLoose(const ShapedText& text, const Settings& settings) {
    return Breaker(text, settings).Run();
}

TextLayout TextLayout::Make(const ShapedText& text, const Settings& settings) {
    TextLayout loose = MakeLoose(text, settings);
    // Where a word had to be broken, narrower lines could only break more, so MakeFitting decides
    // about balancing then.
    return settings.isBalanced && !loose.hasBrokenWord ? Balanced(text, settings, std::move(loose)) : loose;
}

// The narrowest box that needs no more lines.
TextLayout TextLayout::Balanced(const ShapedText& text, const Settings& settings, TextLayout loose) {
    // Halves the range between half the width and the whole. For 400 and a size of 20 it tries 300
    // first, and after five tries the range is no wider than half the size.
    constexpr std::size_t mostLines = 6; // longer ones are read as pages
    const std::size_t lines = loose.lines.size();
    // With no width, a single line or a cut text there is nothing to even out.
    if (settings.width <= 0 || lines < 2 || lines > mostLines || loose.isCut) return loose;
    const bool breaksWords = loose.hasBrokenWord;
    TextLayout best = std::move(loose);
    Settings narrow = settings;
    float low = settings.width / 2, high = settings.width, chosen = high;
    while (high - low > settings.size / 2) {
        narrow.width = (low + high) / 2;
        TextLayout tried = MakeLoose(text, narrow);
        // A narrower box must not cost a line, nor cut the text, nor break words if none were
        // broken before.
        if (tried.lines.size() <= lines && !tried.isCut && (breaksWords || !tried.hasBrokenWord))
            high = chosen = narrow.width, best = std::move(tried);
        else
            low = narrow.width;
    }
    // The lines were aligned in the narrower box and have to move into the real one. If 300 of 400
    // was chosen, centred lines go 50 to the right.
    const float room = settings.width - chosen;
    for (Line& line : best.lines)
        line.left += settings.align == TextAlign::LEFT ? 0 : settings.align == TextAlign::CENTER ? room / 2 : room;
    return best;
}

// A width or height of 0 or less sets no limit. The slack for the width is the same as in Breaker,
// so a line that was filled up to the limit is not refused here.
bool TextLayout::Fits(const Settings& settings, bool mayBreakWords) const {
    return !isCut && (mayBreakWords || !hasBrokenWord) && (settings.width <= 0 || width <= settings.width + slack) &&
           (settings.height <= 0 || height <= settings.height + slack);
}

TextLayout TextLayout::MakeFitting(const ShapedText& text, Settings settings, float least) {
    TextLayout best = Make(text, settings);
    if (best.Fits(settings)) return best;
    // The full size is kept here, because settings.size changes with each try.
    const float most = settings.size, legible = std::max(least, 0.8f * most);
    // From the mildest to the harshest: for 20 and a least size of 10, it first goes down to 16
    // with whole words, then divides names at 16, then does the same at 10, and breaks words only
    // at last.
    for (const auto& [smallest, dividesNames, mayBreakWords] :
         {std::tuple{legible, false, false}, {legible, true, false}, {least, false, false}, {least, true, false}, {least, false, true}}) {
        settings.size = smallest;
        settings.dividesNames = dividesNames;
        best = Make(text, settings);
        // The smallest size of a try is tested first. If that does not fit, a larger one need not
        // be tried.
        if (!best.Fits(settings, mayBreakWords)) continue;
        constexpr float precision = 0.25f;
        // Looks for the largest size that still fits. If 16 fits and 20 does not, it tries 18, and
        // then 19 or 17, until the two are no more than a quarter of a unit apart. `settings`
        // holds a size that fits throughout.
        for (float high = most; high - settings.size > precision;) {
            Settings larger = settings;
            larger.size = (settings.size + high) / 2;
            TextLayout tried = Make(text, larger);
            if (tried.Fits(larger, mayBreakWords)) settings = larger, best = std::move(tried);
            else high = larger.size;
        }
        // Make leaves layouts with broken words unbalanced, so it is done here, whether or not the
        // settings ask for it.
        return mayBreakWords ? Balanced(text, settings, std::move(best)) : best;
    }
    // Nothing fitted, and `best` is the last try, at the least size. Filling the lines only helps
    // if words are broken and the text may be cut.
    if (!best.hasBrokenWord || !settings.shortens) return best;
    // Long words now begin in the room left in a line, so more of the text is shown before the
    // ellipsis.
    settings.fillsLines = true;
    return Make(text, settings);
}

} // namespace pino
