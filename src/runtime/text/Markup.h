#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/Geometry.h"

namespace pino {

enum class TextAlign { LEFT, CENTER, RIGHT };

// A text with tags: <b> <i> <u> <size=20> <size=80%> <color=#6fbf73> <indent=3em> <align=center>
// <link="target"> <sprite name="icon"> <br> <page> <noparse>. What is no such tag is shown as it stands.
//
// Plain strings join it as literal text, so a player's name can never bring tags of its own:
//     label.SetText(Markup("<b>") + player.name + Markup("</b>"));
class Markup {
public:
    Markup() = default;
    explicit Markup(std::string aCode) : code(std::move(aCode)) {}
    static Markup Literal(std::string_view text);

    Markup& operator+=(const Markup& other) { return code += other.code, *this; }
    Markup& operator+=(std::string_view literal) { return *this += Literal(literal); }
    friend Markup operator+(Markup a, const Markup& b) { return std::move(a += b); }
    friend Markup operator+(Markup a, std::string_view literal) { return std::move(a += literal); }
    friend Markup operator+(std::string_view literal, const Markup& b) { return Literal(literal) += b; }
    friend bool operator==(const Markup&, const Markup&) = default;

    const std::string& Code() const { return code; }
    bool IsEmpty() const { return code.empty(); }
    // What a reader sees, without tags and icons.
    std::string Plain() const;
    // Changes the words and leaves the tags, as for upper case.
    Markup Map(const std::function<std::string(const std::string&)>& change) const;

private:
    std::string code;
};

// How one character of a text looks.
struct CharacterStyle {
    bool isBold = false, isItalic = false, isUnderlined = false;
    float size = 0, sizeFactor = 1; // a size of its own, or a part of the label's
    float indent = 0;               // em
    std::optional<Color> color;
    std::optional<TextAlign> align;
    int link = -1, icon = -1; // places in the lists of the text
    friend bool operator==(const CharacterStyle&, const CharacterStyle&) = default;
};

// A text after its tags were read.
struct RichText {
    static constexpr char32_t iconCharacter = 0xFFFC;

    std::u32string characters;          // "\n" ends a line
    std::vector<std::uint32_t> styleOf; // of each character
    std::vector<CharacterStyle> styles{{}};
    std::vector<std::string> links, icons;

    static RichText FromPlain(std::string_view text);
    static RichText FromMarkup(const Markup& markup);
};

} // namespace pino
