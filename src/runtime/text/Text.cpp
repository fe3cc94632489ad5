/*
 * Turns the source of a text into a mesh in three stages: Shaped gives the glyphs, Layout places
 * them in lines, BuildGlyphs draws them. The first two are kept until a change makes them
 * worthless, and Invalidate decides which of them have to go. The layout points into the shaped
 * texts, so it must not be used once they are gone. Methods about places call Layout or LineOf
 * first and may use `layout` directly after that. A layout measures downwards from its upper left
 * corner, which Origin finds in the object, where y goes up.
 */
#include "runtime/text/Text.h"

#include "runtime/World.h"
#include "runtime/draw/Sprites.h"
#include "runtime/text/Glyphs.h"

namespace pino {

// --- Settings

void Text::Invalidate(Change change) {
    // The layout points to glyphs in these two. GLYPHS also passes the test below, so they go
    // together.
    if (change == Change::GLYPHS) shaped.reset(), shapedShorter.reset();
    if (change != Change::COLORS) {
        layout.reset();
        measured.reset();
        Object().MarkLayout();
    }
    MarkMeshChanged();
}

template <class T>
void Text::Set(T& field, T value, Change change) {
    // An equal value costs nothing, so setters may be called again and again with the same one.
    if (field == value) return;
    field = std::move(value);
    Invalidate(change);
}

void Text::Read(std::string newSource, bool hasTags, std::string newShorter) {
    if (source == newSource && isMarkup == hasTags && shorter == newShorter) return;
    source = std::move(newSource);
    shorter = std::move(newShorter);
    isMarkup = hasTags;
    // Links are numbered by their order in the source, so old colours would land on other links.
    // Colours must therefore be set after the text; setting the same text again keeps them.
    linkColors.clear();
    Invalidate(Change::GLYPHS);
}

void Text::SetFontSize(float units) {
    Set(fontSize, units, Change::PLACES);
}
void Text::SetLeastFontSize(float units) {
    Set(leastFontSize, units, Change::PLACES);
}
void Text::SetWeight(TextWeight newWeight) {
    Set(weight, newWeight, Change::GLYPHS);
}
void Text::SetColor(Color newColor) {
    Set(color, newColor, Change::COLORS);
}
void Text::SetGradient(std::optional<TextGradient> newGradient) {
    Set(gradient, newGradient, Change::COLORS);
}
void Text::SetAlign(TextAlign align) {
    Set(settings.align, align, Change::PLACES);
}
void Text::SetVerticalAlign(VerticalAlign align) {
    // This moves the text as a whole. Origin reads it when the mesh is built, so the places within
    // the layout stay good.
    Set(verticalAlign, align, Change::COLORS);
}
void Text::SetWrap(bool wraps) {
    Set(settings.wraps, wraps, Change::PLACES);
}
void Text::SetBalanced(bool isBalanced) {
    Set(settings.isBalanced, isBalanced, Change::PLACES);
}
void Text::SetLineLimit(int lines) {
    Set(settings.lineLimit, lines, Change::PLACES);
}
void Text::SetOverflow(TextOverflow overflow) {
    Set(settings.shortens, overflow == TextOverflow::ELLIPSIS, Change::PLACES);
}
void Text::SetCharacterSpacing(float em) {
    Set(settings.spacing, em, Change::PLACES);
}
void Text::SetLineSpacing(float factor) {
    Set(settings.lineSpacing, factor, Change::PLACES);
}
void Text::SetEvenDigits(bool areEven) {
    Set(hasEvenDigits, areEven, Change::GLYPHS);
}

// --- Layout

ShapedText Text::Shape(RichText text) const {
    Glyphs& glyphs = GetWorld().System<Glyphs>();
    ++glyphs.shapedTexts;
    return ShapedText::Make(glyphs.GetFonts(), std::move(text), weight == TextWeight::SEMIBOLD, hasEvenDigits);
}

const ShapedText& Text::Shaped() {
    if (!shaped) shaped = Shape(isMarkup ? RichText::FromMarkup(Markup(source)) : RichText::FromPlain(source));
    return *shaped;
}

// Whether all of it has room, at nearly the size that it was meant to have.
bool Text::IsReadable() {
    // Tries the text at four fifths of its size, 16 instead of 20, in the box that Layout has just
    // written into the settings.
    TextLayout::Settings smaller = settings;
    smaller.size *= 0.8f;
    const TextLayout all = TextLayout::Make(Shaped(), smaller);
    // Fits ignores a height of 0. What Make had to leave out for want of height still counts,
    // through isCut.
    smaller.height = 0; // a line may be a little higher than its box
    return all.Fits(smaller);
}

const TextLayout& Text::Layout() {
    const Vec2 size = Object().Size();
    // Besides a dropped layout, a box of another size also asks for a new one; the glyphs are kept
    // then.
    if (!layout || layoutSize != size) {
        settings.size = fontSize;
        settings.width = std::max(0.0f, size.x);
        settings.height = std::max(0.0f, size.y);
        // IsReadable lays out the whole text once more, so it comes last and only runs if there is
        // a shorter text and a width to judge by.
        if (shorter.empty() || size.x <= 0 || IsReadable())
            shapedShorter.reset();
        else if (!shapedShorter)
            shapedShorter = Shape(RichText::FromPlain(shorter));
        // Shown reads `shaped` without making it, and nothing has made it yet if IsReadable did
        // not run.
        Shaped();
        layout = leastFontSize > 0 && leastFontSize < fontSize
                     ? TextLayout::MakeFitting(Shown(), settings, leastFontSize)
                     : TextLayout::Make(Shown(), settings);
        layoutSize = size;
    }
    return *layout;
}

Vec2 Text::PreferredSize(float maxWidth) {
    // One answer is kept, together with the width it was asked for.
    if (!measured || measured->first != maxWidth) {
        TextLayout::Settings free = settings;
        free.size = fontSize;
        // A width of 0 means no limit to the layout. Infinity becomes 0, and so does anything
        // below it.
        free.width = std::isfinite(maxWidth) ? std::max(0.0f, maxWidth) : 0;
        free.height = 0;
        // Nothing is shortened for want of room here, but a line limit still holds.
        free.shortens = false;
        const TextLayout whole = TextLayout::Make(Shaped(), free);
        measured = {maxWidth, {whole.width, whole.height}};
    }
    return measured->second;
}

bool Text::IsCut() {
    return Layout().isCut;
}

float Text::ShownSize() {
    return Layout().glyphs.empty() ? fontSize : Layout().glyphs.front().size;
}

Vec2 Text::Origin(const TextLayout& shown) const {
    // `below` is the room left under the text. In a box 40 high with a text of 30, MIDDLE leaves 5
    // below, so the upper edge is 35 above the box's lower one. A text higher than its box gives a
    // negative room and sticks out: at the bottom for TOP, at both ends for MIDDLE, at the top for
    // BOTTOM.
    const Rect box = Object().LocalRect();
    const float room = box.height - shown.height;
    const float below = verticalAlign == VerticalAlign::TOP      ? room
                        : verticalAlign == VerticalAlign::MIDDLE ? room / 2
                                                                 : 0;
    float left = box.x;
    // Without a box, the text stands around the object's place.
    if (box.width <= 0)
        left -= settings.align == TextAlign::LEFT
                    ? 0
                    : shown.width * (settings.align == TextAlign::CENTER ? 0.5f : 1);
    return {left, box.y + below + shown.height};
}

// --- Places

const TextLayout::Line& Text::LineOf(std::size_t index) {
    const auto& lines = Layout().lines;
    const auto found = std::ranges::find_if(lines, [&](const auto& line) { return index < line.endCharacter; });
    // An index behind the text belongs to the last line. There is at least one, even for an empty
    // text.
    return found == lines.end() ? lines.back() : *found;
}

std::map<std::size_t, float> Text::CaretsOf(const TextLayout::Line& line) const {
    // The line must be one of `layout` itself and no copy, because its address tells whether it is
    // the last. emplace keeps the first caret where several glyphs belong to one character, as
    // with accents.
    std::map<std::size_t, float> result;
    for (std::size_t i = line.begin; i < line.end; ++i)
        if (const auto character = layout->glyphs[i].glyph->character; character < line.endCharacter) // no hyphen put in
            result.emplace(character, line.left + layout->glyphs[i].caret);
    // The place behind the last character of a wrapped line is that before the first of the next.
    if (&line == &layout->lines.back()) result.emplace(line.endCharacter, line.left + line.endCaret);
    return result;
}

// Some letters share a glyph with the next one.
static float PlaceIn(const std::map<std::size_t, float>& carets, std::size_t index) {
    // If one glyph shows characters 3 and 4, there is no entry for 4 and its caret goes to that of
    // 5, behind the glyph.
    const auto found = carets.lower_bound(index);
    return found == carets.end() ? carets.rbegin()->second : found->second;
}

Text::Caret Text::CaretPosition(std::size_t index) {
    // This comes first because it makes the layout that the next lines use.
    const auto& line = LineOf(index);
    const Vec2 origin = Origin(*layout);
    return {{origin.x + PlaceIn(CaretsOf(line), index), origin.y - line.top - line.height}, line.height};
}

std::size_t Text::IndexAt(Vec2 point) {
    const TextLayout& shown = Layout();
    const Vec2 place = point - Origin(shown); // y down is negative
    const auto* line = &shown.lines.front();
    // The last line that begins above the point is taken, so a point over the text finds the first
    // line and one below it the last.
    for (const auto& candidate : shown.lines)
        if (-place.y >= candidate.top) line = &candidate;
    std::size_t result = line->firstCharacter;
    float least = std::numeric_limits<float>::infinity();
    // Of two carets equally near, the later one wins: with carets at 0, 8 and 16, a press at 12
    // gives the index of 16.
    for (const auto& [index, x] : CaretsOf(*line))
        if (const float distance = std::abs(x - place.x); distance <= least) result = index, least = distance;
    return result;
}

std::optional<std::size_t> Text::IndexBeside(std::size_t index, bool isRight) {
    const auto& line = LineOf(index);
    // In a line without words that are read leftwards, the order of the characters is also that of
    // their places.
    if (!line.isTurned) return {};
    const auto carets = CaretsOf(line);
    const float from = PlaceIn(carets, index);
    std::optional<std::size_t> result;
    float least = std::numeric_limits<float>::infinity();
    // Carets at the same x are passed over, or the caret would seem to stand still.
    for (const auto& [other, x] : carets)
        if (const float distance = isRight ? x - from : from - x; distance > 0 && distance <= least) result = other, least = distance;
    if (result) return result;
    // On in the line that is read before or after this one.
    const bool isNext = index != line.firstCharacter && (isRight || index == carets.rbegin()->first);
    // At the start and the end of the text the caret stays. This also keeps `firstCharacter - 1`
    // from being reckoned with 0.
    if (&line == (isNext ? &layout->lines.back() : &layout->lines.front())) return index;
    return isNext ? line.endCharacter : line.firstCharacter - 1;
}

std::vector<Rect> Text::AreasOf(std::size_t begin, std::size_t end) {
    std::vector<Rect> result;
    const TextLayout& shown = Layout();
    const Vec2 origin = Origin(shown);
    for (const auto& line : shown.lines) {
        for (std::size_t i = line.begin; i < line.end; ++i) {
            const auto& placed = shown.glyphs[i];
            // A hyphen or ellipsis that was put in counts as the character behind the text, so it
            // is left out of a range that ends with the text.
            if (placed.glyph->character < begin || placed.glyph->character >= end) continue;
            const bool isLineEnd = placed.glyph->kind == ShapedText::Kind::LINE_END; // to be seen when it is selected
            const float width = isLineEnd ? line.height / 4 : RightOf(placed) - placed.x;
            result.push_back({origin.x + line.left + placed.x, origin.y - line.top - line.height, width, line.height});
        }
    }
    return result;
}

int Text::LinkAt(Vec2 point) {
    const TextLayout& shown = Layout();
    const Vec2 place = point - Origin(shown);
    for (const auto& line : shown.lines) {
        if (-place.y < line.top || -place.y >= line.top + line.height) continue;
        for (std::size_t i = line.begin; i < line.end; ++i) {
            const auto& placed = shown.glyphs[i];
            const float x = place.x - line.left - placed.x;
            // The spacing belongs to the letter before it, so there are no gaps between the
            // letters of a link.
            if (x >= 0 && x < (placed.glyph->advance + settings.spacing) * placed.size)
                return Shown().text.styles[placed.glyph->style].link;
        }
    }
    return -1;
}

std::string Text::LinkTarget(int link) {
    // Link numbers refer to the whole text, not to the shorter one, which is plain and has no
    // links.
    const auto& links = Shaped().text.links;
    return link >= 0 && link < int(links.size()) ? links[link] : std::string();
}

void Text::SetLinkColor(int link, std::optional<Color> newColor) {
    if (link < 0) return;
    // The links in between get no colour by this and keep their own.
    if (link >= int(linkColors.size())) linkColors.resize(link + 1);
    Set(linkColors[link], newColor, Change::COLORS);
}

// --- Drawing

TextGradient Text::ColorsOf(const CharacterStyle& style) const {
    // A colour set for the link goes before that of a tag, and a tag before the gradient. The
    // plain colour is for what is left.
    const bool isMarked = style.link >= 0 && style.link < int(linkColors.size()) && linkColors[style.link];
    const Color plain = isMarked ? *linkColors[style.link] : style.color.value_or(color);
    return gradient && !isMarked && !style.color ? *gradient : TextGradient{plain, plain};
}

void Text::BuildGlyphs(Mesh& made) {
    icons.clear();
    // Without a text no layout is needed, but the icons of the last build are given back above.
    if (source.empty()) return;
    const TextLayout& shown = Layout();
    const Vec2 origin = Origin(shown);
    const float scale = PixelsPerUnit();
    for (const auto& line : shown.lines) {
        // The pen is in pixels from here on, while sizes stay in units. Only y is rounded, so that
        // all letters of a line stand on a whole pixel: at scale 1.5, a baseline at 87.7 units is
        // at 131.55 and goes to 132.
        const Vec2 pen{(origin.x + line.left) * scale, std::round((origin.y - line.baseline) * scale)};
        AddUnderlines(made, line, pen);
        for (std::size_t i = line.begin; i < line.end; ++i) {
            const auto& [glyph, x, size, caret] = shown.glyphs[i];
            if (glyph->kind == ShapedText::Kind::BLANK || glyph->kind == ShapedText::Kind::LINE_END) continue;
            const CharacterStyle& style = Shown().text.styles[glyph->style];
            const Vec2 place = pen + (Vec2{x, 0} + glyph->offset * size) * scale;
            // SetIcon gives a glyph the font ICONS if the icon font has it. Those are drawn like
            // letters, in the colour of the text; the others are pictures.
            if (glyph->kind == ShapedText::Kind::ICON && glyph->font != FontId::ICONS) {
                AddPicture(made, Shown().text.icons[style.icon], place, glyph->advance * size);
                continue;
            }
            AddGlyph(made, glyph->font, glyph->glyph, size, place, ColorsOf(style), style.isItalic);
        }
    }
}

// In the middle of the capital letters beside it, on whole pixels.
void Text::AddPicture(Mesh& made, const std::string& name, Vec2 pen, float size) {
    Sprites& sprites = GetWorld().System<Sprites>();
    const SpritePtr designed = sprites.Get("icons/" + name);
    const float scale = PixelsPerUnit(), unit = 1 / scale;
    // The longer side fills `size`: a picture of 64 by 32 in a size of 16 becomes 16 by 8 units,
    // and at scale 2 that is 32 by 16 pixels.
    const float fit = size / std::max(designed->size.x, designed->size.y);
    const Vec2 pixels{std::round(designed->size.x * fit * scale), std::round(designed->size.y * fit * scale)};
    // `size` is the font size times pictureWidth, so the division gives back the font size, and
    // with it half the height of a capital in pixels.
    const float middle = size / ShapedText::pictureWidth * Fonts::capHeight / 2 * scale;
    const Vec2 low{std::round(pen.x + (size * scale - pixels.x) / 2),
                   std::round(pen.y + middle - pixels.y / 2)};
    const SpritePtr sprite = sprites.ForScale(designed, fit * scale, this);
    made.AddSprite(*sprite, {low.x * unit, low.y * unit, pixels.x * unit, pixels.y * unit}, {});
    // Held until the next build, as the mesh shows it.
    icons.push_back(sprite);
}

void Text::AddUnderlines(Mesh& made, const TextLayout::Line& line, Vec2 pen) {
    const auto& styles = Shown().text.styles;
    const float scale = PixelsPerUnit(), unit = 1 / scale;
    const auto isUnderlined = [&](std::size_t i) {
        const auto& glyph = *layout->glyphs[i].glyph;
        return styles[glyph.style].isUnderlined && glyph.kind != ShapedText::Kind::LINE_END;
    };
    // Neighbours of the same style share one line. Another style begins a new one, since its
    // colour or size may differ.
    for (std::size_t begin = line.begin; begin < line.end; ++begin) {
        if (!isUnderlined(begin)) continue;
        const auto& first = layout->glyphs[begin];
        std::size_t end = begin;
        while (end < line.end && isUnderlined(end) && layout->glyphs[end].glyph->style == first.glyph->style)
            ++end;
        const auto& last = layout->glyphs[end - 1];
        // The width of a line leaves out blanks at its end, so they are not underlined where the
        // line breaks.
        const float right = std::min(last.x + last.glyph->advance * last.size, line.width);
        const float size = first.size * scale;
        // At small sizes it would round to 0 and vanish.
        const float height = std::max(1.0f, std::round(size * Fonts::underlineHeight));
        const float y = pen.y + std::round(size * Fonts::underlinePlace);
        const Rect area{(pen.x + first.x * scale) * unit, y * unit, (right - first.x), height * unit};
        made.AddSprite(*GetWorld().System<Glyphs>().Atlas().White(), area,
                       ColorsOf(styles[first.glyph->style]).bottom, {0.25f, 0.25f, 0.5f, 0.5f});
        // The loop adds the one that is missing here.
        begin = end - 1;
    }
}

} // namespace pino
