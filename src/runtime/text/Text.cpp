#include "runtime/text/Text.h"

#include "runtime/World.h"
#include "runtime/text/Glyphs.h"

namespace pino {

// --- Settings

void Text::Invalidate(Change change) {
    if (change == Change::GLYPHS) shaped.reset();
    if (change != Change::COLORS) layout.reset(), measured.reset();
    MarkMeshChanged();
}

template <class T>
void Text::Set(T& field, T value, Change change) {
    if (field == value) return;
    field = std::move(value);
    Invalidate(change);
}

void Text::Read(std::string newSource, bool hasTags) {
    if (source == newSource && isMarkup == hasTags) return;
    source = std::move(newSource);
    isMarkup = hasTags;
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
    Set(verticalAlign, align, Change::COLORS);
}
void Text::SetWrap(bool wraps) {
    Set(settings.wraps, wraps, Change::PLACES);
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

const ShapedText& Text::Shaped() {
    if (!shaped) {
        Glyphs& glyphs = GetWorld().System<Glyphs>();
        shaped = ShapedText::Make(
            glyphs.GetFonts(), isMarkup ? RichText::FromMarkup(Markup(source)) : RichText::FromPlain(source),
            weight == TextWeight::SEMIBOLD, hasEvenDigits);
        ++glyphs.shapedTexts;
    }
    return *shaped;
}

const TextLayout& Text::Layout() {
    const Vec2 size = Object().Size();
    if (!layout || layoutSize != size) {
        settings.size = fontSize;
        settings.width = std::max(0.0f, size.x);
        settings.height = std::max(0.0f, size.y);
        layout = leastFontSize > 0 && leastFontSize < fontSize
                     ? TextLayout::MakeFitting(Shaped(), settings, leastFontSize)
                     : TextLayout::Make(Shaped(), settings);
        layoutSize = size;
    }
    return *layout;
}

Vec2 Text::PreferredSize(float maxWidth) {
    if (!measured || measured->first != maxWidth) {
        TextLayout::Settings free = settings;
        free.size = fontSize;
        free.width = std::isfinite(maxWidth) ? std::max(0.0f, maxWidth) : 0;
        free.height = 0;
        free.shortens = false;
        const TextLayout whole = TextLayout::Make(Shaped(), free);
        measured = {maxWidth, {whole.width, whole.height}};
    }
    return measured->second;
}

bool Text::IsCut() {
    return Layout().isCut;
}

Vec2 Text::Origin(const TextLayout& shown) const {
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

Text::Caret Text::CaretPosition(std::size_t index) {
    const TextLayout& shown = Layout();
    const Vec2 origin = Origin(shown);
    const auto* line = &shown.lines.back();
    for (const auto& candidate : shown.lines) {
        if (index >= candidate.endCharacter) continue;
        line = &candidate;
        break;
    }
    float x = 0;
    for (std::size_t i = line->begin; i < line->end; ++i) {
        const auto& placed = shown.glyphs[i];
        x = placed.x;
        if (placed.glyph->character >= index) break;
        x += (placed.glyph->advance + settings.spacing) * placed.size;
    }
    return {{origin.x + line->left + x, origin.y - line->top - line->height}, line->height};
}

std::size_t Text::IndexAt(Vec2 point) {
    const TextLayout& shown = Layout();
    const Vec2 place = point - Origin(shown); // y down is negative
    const auto* line = &shown.lines.front();
    for (const auto& candidate : shown.lines)
        if (-place.y >= candidate.top) line = &candidate;
    const bool isLast = line == &shown.lines.back();
    for (std::size_t i = line->begin; i < line->end; ++i) {
        const auto& placed = shown.glyphs[i];
        if (placed.glyph->kind == ShapedText::Kind::LINE_END ||
            place.x < line->left + placed.x + placed.glyph->advance * placed.size / 2)
            return placed.glyph->character;
    }
    // The place behind the last character of a wrapped line is that before the first of the next.
    return isLast || line->endCharacter == line->firstCharacter ? line->endCharacter : line->endCharacter - 1;
}

int Text::LinkAt(Vec2 point) {
    const TextLayout& shown = Layout();
    const Vec2 place = point - Origin(shown);
    for (const auto& line : shown.lines) {
        if (-place.y < line.top || -place.y >= line.top + line.height) continue;
        for (std::size_t i = line.begin; i < line.end; ++i) {
            const auto& placed = shown.glyphs[i];
            const float x = place.x - line.left - placed.x;
            if (x >= 0 && x < (placed.glyph->advance + settings.spacing) * placed.size)
                return Shaped().text.styles[placed.glyph->style].link;
        }
    }
    return -1;
}

std::string Text::LinkTarget(int link) {
    const auto& links = Shaped().text.links;
    return link >= 0 && link < int(links.size()) ? links[link] : std::string();
}

void Text::SetLinkColor(int link, std::optional<Color> newColor) {
    if (link < 0) return;
    if (link >= int(linkColors.size())) linkColors.resize(link + 1);
    Set(linkColors[link], newColor, Change::COLORS);
}

// --- Drawing

bool Text::Serves(float pixelsPerUnit) {
    const auto isSame = [&](float other) { return std::abs(pixelsPerUnit - other) <= other * 1e-4f; };
    const bool isResting = isSame(seenAt);
    seenAt = pixelsPerUnit;
    if (isSame(builtFor)) return true;
    if (isResting) return false;
    // While it grows or shrinks the letters are stretched; once it rests they are made anew.
    GetWorld().MarkChanged();
    return pixelsPerUnit < builtFor * 1.3f && pixelsPerUnit > builtFor * 0.5f;
}

Color Text::ColorOf(const CharacterStyle& style) const {
    if (style.link >= 0 && style.link < int(linkColors.size()) && linkColors[style.link])
        return *linkColors[style.link];
    return style.color.value_or(color);
}

void Text::BuildMesh(Mesh& mesh) {
    builtFor = PixelsPerUnit();
    if (!(builtFor > 0) || source.empty()) return;
    const TextLayout& shown = Layout();
    const Vec2 origin = Origin(shown);
    for (const auto& line : shown.lines) {
        const Vec2 pen{(origin.x + line.left) * builtFor, std::round((origin.y - line.baseline) * builtFor)};
        AddUnderlines(mesh, line, pen);
        for (std::size_t i = line.begin; i < line.end; ++i) AddGlyph(mesh, shown.glyphs[i], pen);
    }
}

// `pen`: the beginning of the line on its baseline, in pixels.
void Text::AddGlyph(Mesh& mesh, const TextLayout::Placed& placed, Vec2 pen) {
    const ShapedText::Glyph& glyph = *placed.glyph;
    if (glyph.kind == ShapedText::Kind::BLANK || glyph.kind == ShapedText::Kind::LINE_END) return;
    const CharacterStyle& style = shaped->text.styles[glyph.style];
    Glyphs& glyphs = GetWorld().System<Glyphs>();
    const float size = Glyphs::PixelSize(placed.size * builtFor);
    const int steps = Glyphs::StepsPerPixel(size);
    const float x = pen.x + (placed.x + glyph.offset.x * placed.size) * builtFor;
    const float snapped = std::round(x * steps) / steps;
    const auto& drawn = glyphs.Get(glyph.font, glyph.glyph, size, snapped, style.isItalic);
    if (!drawn.sprite) return;

    const Sprite& sprite = *drawn.sprite;
    const float unit = 1 / builtFor;
    const float left = std::floor(snapped) + drawn.left;
    const float top = pen.y + std::round(glyph.offset.y * size) + drawn.top;
    const float right = left + sprite.width, bottom = top - sprite.height;
    Color upper = ColorOf(style), lower = upper;
    if (gradient && !style.color) {
        const auto colorAt = [&](float y) {
            return Lerp(gradient->bottom, gradient->top,
                        std::clamp((y - pen.y) / (size * Fonts::capHeight), 0.0f, 1.0f));
        };
        upper = colorAt(top), lower = colorAt(bottom);
    }
    const float u = sprite.x, v = sprite.y, u2 = u + sprite.width, v2 = v + sprite.height;
    mesh.AddQuad(sprite.page, {{{left * unit, bottom * unit}, {u, v2}, lower},
                               {{right * unit, bottom * unit}, {u2, v2}, lower},
                               {{right * unit, top * unit}, {u2, v}, upper},
                               {{left * unit, top * unit}, {u, v}, upper}});
}

void Text::AddUnderlines(Mesh& mesh, const TextLayout::Line& line, Vec2 pen) {
    const auto& styles = shaped->text.styles;
    const auto isUnderlined = [&](std::size_t i) {
        const auto& glyph = *layout->glyphs[i].glyph;
        return styles[glyph.style].isUnderlined && glyph.kind != ShapedText::Kind::LINE_END;
    };
    for (std::size_t begin = line.begin; begin < line.end; ++begin) {
        if (!isUnderlined(begin)) continue;
        const auto& first = layout->glyphs[begin];
        std::size_t end = begin;
        while (end < line.end && isUnderlined(end) && layout->glyphs[end].glyph->style == first.glyph->style)
            ++end;
        const auto& last = layout->glyphs[end - 1];
        const float right = std::min(last.x + last.glyph->advance * last.size, line.width);
        const float size = first.size * builtFor, unit = 1 / builtFor;
        const float height = std::max(1.0f, std::round(size * Fonts::underlineHeight));
        const float y = pen.y + std::round(size * Fonts::underlinePlace);
        const Rect area{(pen.x + first.x * builtFor) * unit, y * unit, (right - first.x), height * unit};
        mesh.AddSprite(*GetWorld().System<Glyphs>().Atlas().White(), area,
                       ColorOf(styles[first.glyph->style]), {0.25f, 0.25f, 0.5f, 0.5f});
        begin = end - 1;
    }
}

} // namespace pino
