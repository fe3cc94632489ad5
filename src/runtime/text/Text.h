#pragma once
#include <limits>
#include <map>
#include <optional>
#include <string>

#include "runtime/layout/LayoutElement.h"
#include "runtime/text/GlyphGraphic.h"
#include "runtime/text/Markup.h"
#include "runtime/text/TextLayout.h"

namespace pino {

enum class TextWeight { REGULAR, SEMIBOLD };
enum class VerticalAlign { TOP, MIDDLE, BOTTOM };
enum class TextOverflow { ELLIPSIS, VISIBLE }; // what a box does with a text that is too long for it

// Shows a text in its object's rectangle, sharp at every scale of the screen. Sizes are in units of the
// object.
//
//     label.SetText(player.name);                          // exactly these characters
//     label.SetText(Markup("<b>") + player.name + Markup("</b> <sprite name=\"chip\">"));
class Text : public GlyphGraphic, public ILayoutElement {
public:
    void SetText(std::string plain) { Read(std::move(plain), false); }
    void SetText(const char* plain) { Read(plain, false); }
    // `ifNarrow` are the characters that matter most: they stand alone where the whole text would become much smaller.
    void SetText(const Markup& markup, std::string ifNarrow = {}) { Read(markup.Code(), true, std::move(ifNarrow)); }
    // What a reader sees, without tags and icons.
    std::string GetText() const { return isMarkup ? Markup(source).Plain() : source; }

    float FontSize() const { return fontSize; }
    void SetFontSize(float units);
    // Shrinks from the font size down to this one to fit the box. 0: never.
    void SetLeastFontSize(float units);
    void SetWeight(TextWeight newWeight);
    TextWeight Weight() const { return weight; }
    // Of the letters without a colour of their own. The tint lies over everything, icons too: use it for fading.
    void SetColor(Color newColor);
    Color GetColor() const { return color; }
    // Instead of the colour.
    void SetGradient(std::optional<TextGradient> newGradient);
    const std::optional<TextGradient>& Gradient() const { return gradient; }

    void SetAlign(TextAlign align);
    void SetVerticalAlign(VerticalAlign align);
    void SetWrap(bool wraps);     // off: breaks only where the text says so
    void SetLineLimit(int lines); // 0: none
    void SetBalanced(bool isBalanced); // for messages: all lines get about the same length
    void SetOverflow(TextOverflow overflow);
    void SetCharacterSpacing(float em);
    void SetLineSpacing(float factor);
    void SetEvenDigits(bool areEven); // counters do not tremble
    void SetAnew() { Invalidate(Change::GLYPHS); } // the fonts have changed

    // The room that the whole text takes at its full font size when it may be so wide. It need not be shown.
    Vec2 PreferredSize(float maxWidth = std::numeric_limits<float>::infinity());
    LayoutWish WidthWish() override { return {.preferred = PreferredSize().x}; }
    LayoutWish HeightWish(float width) override {
        const float all = PreferredSize(width).y;
        return {.min = isWhole ? all : -1, .preferred = all};
    }
    bool isWhole = false; // where room is short, others give way: nothing of it may be left out
    // Whether something had to be left out.
    bool IsCut();
    float ShownSize(); // what is left of the font size after shrinking

    // --- Places, in units of the object. Characters are counted as shown, from 0; an icon is one.
    struct Caret {
        Vec2 place; // the lower end, before the character: right of it in Hebrew and Arabic
        float height;
    };
    Caret CaretPosition(std::size_t index);
    // Where a caret lands for a press at this point.
    std::size_t IndexAt(Vec2 point);
    // The next place for a caret at this side, itself at the end, where letters are read leftwards. None: go by their order.
    std::optional<std::size_t> IndexBeside(std::size_t index, bool isRight);
    // What these characters cover, one after the other.
    std::vector<Rect> AreasOf(std::size_t begin, std::size_t end);

    // --- Links, from 0 in the order of the text
    int LinkAt(Vec2 point); // -1: none
    std::string LinkTarget(int link);
    // None gives it back its own colour.
    void SetLinkColor(int link, std::optional<Color> newColor);

protected:
    void BuildGlyphs(Mesh& mesh) override;

private:
    // What a change makes worthless: the mesh, also the places of the glyphs, or also the glyphs themselves.
    enum class Change { COLORS, PLACES, GLYPHS };
    template <class T>
    void Set(T& field, T value, Change change);
    void Invalidate(Change change);
    void Read(std::string newSource, bool hasTags, std::string newShorter = {});

    ShapedText Shape(RichText text) const;
    const ShapedText& Shaped();
    bool IsReadable();
    const ShapedText& Shown() const { return shapedShorter ? *shapedShorter : *shaped; } // by the layout
    const TextLayout& Layout();
    Vec2 Origin(const TextLayout& shown) const; // the upper left corner of the text
    const TextLayout::Line& LineOf(std::size_t index);
    float RightOf(const TextLayout::Placed& placed) const { return placed.x + (placed.glyph->advance + settings.spacing) * placed.size; }
    std::map<std::size_t, float> CaretsOf(const TextLayout::Line& line) const; // by the character behind
    TextGradient ColorsOf(const CharacterStyle& style) const;
    void AddPicture(Mesh& mesh, const std::string& name, Vec2 pen, float size);
    void AddUnderlines(Mesh& mesh, const TextLayout::Line& line, Vec2 pen);

    std::string source, shorter;
    bool isMarkup = false, hasEvenDigits = false;
    TextWeight weight = TextWeight::REGULAR;
    float fontSize = 14, leastFontSize = 0;
    TextLayout::Settings settings;
    VerticalAlign verticalAlign = VerticalAlign::MIDDLE;
    Color color;
    std::optional<TextGradient> gradient;
    std::vector<std::optional<Color>> linkColors;
    std::vector<SpritePtr> icons; // as shown

    std::optional<ShapedText> shaped, shapedShorter;
    std::optional<TextLayout> layout;
    Vec2 layoutSize;
    std::optional<std::pair<float, Vec2>> measured; // the last answer of PreferredSize
};

} // namespace pino
