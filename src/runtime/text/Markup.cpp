/*
 * Reads text with tags into characters and styles. Walk goes through the code once, cuts it into
 * runs of text and the tags that ReadTag knows, and hands both to its callbacks; a tag that a
 * callback refuses stays text. FromMarkup passes them to a Reader, which keeps the current style
 * and the open tags and writes into a RichText. Map changes only the runs of text, and Plain rests
 * on FromMarkup to get rid of the tags. Literal is the counterpart: it writes the escapes that
 * Walk takes out again.
 */
#include "runtime/text/Markup.h"

#include <array>
#include <charconv>

#include "base/Encoding.h"

namespace pino {

namespace {

// Stands before a character that is no part of a tag. Literal() puts it at its beginning, so that it cannot
// complete a tag before it, and before each "<"; it lets no foreign one through.
constexpr char escape = '\x01';

// The order matters: ReadTag takes the kinds from SIZE to SPRITE for those with a value, so a new
// kind has to go on the right side of that range.
enum class TagKind {
    BOLD,
    ITALIC,
    UNDERLINE,
    SIZE,
    COLOR,
    INDENT,
    ALIGN,
    LINK,
    SPRITE,
    BREAK,
    PAGE,
    NOPARSE
};

// `value` points into the text given to ReadTag, so a Tag must not outlive that text.
struct Tag {
    TagKind kind{};
    bool isClosing = false;
    std::string_view value{};
    std::size_t length = 0; // with its brackets
};

constexpr std::pair<std::string_view, TagKind> tagNames[] = {
    {"b", TagKind::BOLD},      {"i", TagKind::ITALIC},    {"u", TagKind::UNDERLINE},
    {"size", TagKind::SIZE},   {"color", TagKind::COLOR}, {"indent", TagKind::INDENT},
    {"align", TagKind::ALIGN}, {"link", TagKind::LINK},   {"sprite", TagKind::SPRITE},
    {"br", TagKind::BREAK},    {"page", TagKind::PAGE},   {"noparse", TagKind::NOPARSE}};

// `lower` has to be in lower case already, since only `a` is converted.
bool EqualsIgnoringCase(std::string_view a, std::string_view lower) {
    return std::ranges::equal(a, lower, {}, [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
}

std::string_view Trim(std::string_view text) {
    while (text.starts_with(' ')) text.remove_prefix(1);
    while (text.ends_with(' ')) text.remove_suffix(1);
    return text;
}

// The tag that `text` begins with, if it is one that is known.
std::optional<Tag> ReadTag(std::string_view text) {
    constexpr std::size_t longest = 2100; // links hold addresses; a lone "<" must not search a whole book
    const std::size_t end = text.substr(0, longest).find('>');
    if (end == text.npos) return std::nullopt;
    std::string_view inside = text.substr(1, end - 1);
    Tag tag{.length = end + 1};
    if (inside.starts_with('/')) tag.isClosing = true, inside.remove_prefix(1);
    // "<#ff8000>" is short for "<color=#ff8000>"; the "#" stays in the value, since ReadColor asks
    // for it.
    if (inside.starts_with('#')) {
        tag.kind = TagKind::COLOR, tag.value = inside;
        return tag;
    }
    const std::size_t nameEnd = std::min(inside.find_first_of(" =/"), inside.size());
    for (const auto& [name, kind] : tagNames) {
        if (!EqualsIgnoringCase(inside.substr(0, nameEnd), name)) continue;
        tag.kind = kind;
        inside.remove_prefix(nameEnd);
        // Takes the slash off "<br/>" and "<sprite="cog"/>", but not off an unquoted value that
        // ends in one, as the address of a link may.
        if (inside == "/" || inside.ends_with(" /") || inside.ends_with("\"/")) inside.remove_suffix(1);
        const bool takesValue = !tag.isClosing && kind >= TagKind::SIZE && kind <= TagKind::SPRITE;
        const std::size_t equals = takesValue ? inside.find('=') : inside.npos;
        if (equals == inside.npos && !Trim(inside).empty()) return std::nullopt; // "<b or not b>"
        // What stands before the equals sign is passed over: "<sprite name="cog">" reads like
        // "<sprite="cog">".
        if (equals != inside.npos) tag.value = Trim(inside.substr(equals + 1));
        if (tag.value.size() >= 2 && tag.value.front() == '"' && tag.value.back() == '"')
            tag.value = tag.value.substr(1, tag.value.size() - 2);
        return tag;
    }
    return std::nullopt;
}

std::optional<float> ReadNumber(std::string_view text, std::string_view& unit) {
    double number = 0;
    // ReadDecimal returns what follows the number, so an equal length means that none was read.
    // "50%" gives 50 and the unit "%".
    unit = ReadDecimal(text, number);
    if (unit.size() == text.size() || !(number >= 0 && number <= 1000)) return std::nullopt;
    return float(number);
}

std::optional<Color> ReadColor(std::string_view text) {
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return std::nullopt;
    std::uint32_t bits = 0;
    const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), bits, 16);
    // from_chars stops at the first character that is no hex digit, so without the check of `end`
    // "#12345g" would pass.
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    // A colour without alpha becomes opaque: "#FF8000" turns into FF8000FF, with the parts 1,
    // 128/255, 0 and 1.
    if (text.size() == 7) bits = bits << 8 | 255;
    const auto part = [&](int shift) { return float(bits >> shift & 255) / 255; };
    return Color{part(24), part(16), part(8), part(0)};
}

// Walks the code once and tells what it meets. `onTag` answers whether the tag is understood; if not, it is text.
template <class OnText, class OnTag>
void Walk(std::string_view code, OnText onText, OnTag onTag) {
    bool isLiteral = false;
    std::size_t textBegin = 0;
    const auto flush = [&](std::size_t end) {
        if (end > textBegin) onText(code.substr(textBegin, end - textBegin));
    };
    for (std::size_t i = 0; i < code.size();) {
        if (code[i] == escape) {
            flush(i);
            // The escape is left out, and the character after it is not examined, even if it is
            // "<". What Literal() makes of "a<b" thus arrives as two runs, "a" and "<b".
            textBegin = ++i;
            if (i < code.size()) ++i;
            continue;
        }
        if (code[i] != '<') {
            ++i;
            continue;
        }
        const auto tag = ReadTag(code.substr(i));
        // Inside noparse no tag counts but its closing one; if that is lacking, the rest of the
        // code is text.
        const bool endsLiteral = isLiteral && tag && tag->kind == TagKind::NOPARSE && tag->isClosing;
        if (!tag || (isLiteral && !endsLiteral)) {
            ++i;
            continue;
        }
        flush(i);
        // If the tag is refused below, the next run starts with its "<", so that it is shown as
        // written.
        textBegin = i;
        if (tag->kind == TagKind::NOPARSE)
            isLiteral = !tag->isClosing;
        else if (!onTag(*tag, code.substr(i, tag->length))) {
            ++i;
            continue;
        }
        textBegin = i += tag->length;
    }
    flush(code.size());
}

// A link may have been filled in as literal text.
std::string WithoutEscapes(std::string_view text) {
    std::string result(text);
    std::erase(result, escape);
    return result;
}

// Without those that stand for icons.
std::u32string Characters(std::string_view text) {
    std::u32string result = ToCodePoints(text);
    // In plain text this character would look like an icon without an entry in `icons`, and
    // Plain() would drop it.
    std::ranges::replace(result, RichText::iconCharacter, U'\xFFFD');
    return result;
}

// Builds a RichText from what Walk meets. Each entry of `open` has the whole style that applies
// inside its tag, and `style` equals the last entry's, or the default when none is open.
class Reader {
public:
    explicit Reader(RichText& aResult) : result(aResult) {}

    void AddText(std::string_view text) {
        for (const char32_t c : Characters(text))
            if (c != '\r') AddCharacter(c);
    }

    bool ReadTag(const Tag& tag) {
        switch (tag.kind) {
            case TagKind::BREAK:
                AddCharacter('\n');
                return true;
            case TagKind::PAGE:
                return true;
            case TagKind::SPRITE: {
                if (tag.isClosing || tag.value.empty()) return false;
                // Only this one character refers to the icon; the former style returns at once, as
                // no closing tag follows.
                const CharacterStyle before = style;
                style.icon = static_cast<int>(result.icons.size());
                result.icons.push_back(WithoutEscapes(tag.value));
                AddCharacter(RichText::iconCharacter);
                style = before;
                return true;
            }
            default:
                return tag.isClosing ? Close(tag.kind) : Open(tag);
        }
    }

private:
    void AddCharacter(char32_t c) {
        // A style is stored only if it differs from the last one, so neighbours share an index.
        // The result has to come with one style from the start, or back() has nothing to refer to.
        if (result.styles.back() != style) result.styles.push_back(style);
        result.characters.push_back(c);
        result.styleOf.push_back(static_cast<std::uint32_t>(result.styles.size() - 1));
    }

    bool Open(const Tag& tag) {
        CharacterStyle next = style;
        std::string_view unit;
        switch (tag.kind) {
            case TagKind::BOLD:
                next.isBold = true;
                break;
            case TagKind::ITALIC:
                next.isItalic = true;
                break;
            case TagKind::UNDERLINE:
                next.isUnderlined = true;
                break;
            case TagKind::SIZE: {
                const auto number = ReadNumber(tag.value, unit);
                if (!number || *number == 0) return false;
                // A percentage replaces an outer one and is not multiplied with it: 50% inside 50%
                // gives the factor 0.5 again.
                if (unit == "%")
                    next.size = 0, next.sizeFactor = *number / 100;
                else if (unit.empty())
                    next.size = *number;
                else
                    return false;
                break;
            }
            case TagKind::COLOR:
                // A failed read empties only `next`, a copy; `style` keeps its colour.
                if (!(next.color = ReadColor(tag.value))) return false;
                break;
            case TagKind::INDENT: {
                const auto number = ReadNumber(tag.value, unit);
                if (!number || unit != "em") return false;
                next.indent = *number;
                break;
            }
            case TagKind::ALIGN:
                if (tag.value == "left")
                    next.align = TextAlign::LEFT;
                else if (tag.value == "center")
                    next.align = TextAlign::CENTER;
                else if (tag.value == "right")
                    next.align = TextAlign::RIGHT;
                else
                    return false;
                break;
            case TagKind::LINK:
                next.link = static_cast<int>(result.links.size());
                result.links.push_back(WithoutEscapes(tag.value));
                break;
            default:
                return false;
        }
        constexpr std::size_t deepest = 64; // what lies deeper is read but changes nothing
        if (open.size() < deepest) {
            open.emplace_back(tag.kind, next);
            style = next;
        }
        return true;
    }

    // Tags may overlap, as in <b><u></b></u>: what was opened later keeps its own settings.
    bool Close(TagKind kind) {
        // Searches from the end, so that of two open colours the inner one is closed first.
        const auto last =
            std::find_if(open.rbegin(), open.rend(), [&](const auto& o) { return o.first == kind; });
        // A closing tag that has nothing to close is swallowed, not shown as text.
        if (last == open.rend()) return true;
        // Turns the reverse iterator into an index: the last of three open tags gives 3 - 1 = 2.
        const std::size_t place = open.rend() - last - 1;
        const CharacterStyle before = place > 0 ? open[place - 1].second : CharacterStyle();
        open.erase(open.begin() + place);
        // With "<b><u></b>", the entry of the underline took over the bold when it was opened and
        // has to lose it now. No entry from `place` on set this kind itself, since the last such
        // tag was the one found, so overwriting loses nothing.
        for (std::size_t i = place; i < open.size(); ++i) Restore(kind, before, open[i].second);
        style = open.empty() ? CharacterStyle() : open.back().second;
        return true;
    }

    static void Restore(TagKind kind, const CharacterStyle& from, CharacterStyle& to) {
        switch (kind) {
            case TagKind::BOLD:
                to.isBold = from.isBold;
                break;
            case TagKind::ITALIC:
                to.isItalic = from.isItalic;
                break;
            case TagKind::UNDERLINE:
                to.isUnderlined = from.isUnderlined;
                break;
            case TagKind::SIZE:
                to.size = from.size, to.sizeFactor = from.sizeFactor;
                break;
            case TagKind::COLOR:
                to.color = from.color;
                break;
            case TagKind::INDENT:
                to.indent = from.indent;
                break;
            case TagKind::ALIGN:
                to.align = from.align;
                break;
            case TagKind::LINK:
                to.link = from.link;
                break;
            default:
                break;
        }
    }

    RichText& result;
    CharacterStyle style;
    std::vector<std::pair<TagKind, CharacterStyle>> open;
};

} // namespace

Markup Markup::Literal(std::string_view text) {
    std::string code;
    for (const char c : text) {
        if (c == escape) continue;
        // "a<b" becomes escape, "a", escape, "<", "b"; an empty text stays empty.
        if (c == '<' || code.empty()) code += escape;
        code += c;
    }
    return Markup(std::move(code));
}

std::string Markup::Plain() const {
    std::u32string characters = RichText::FromMarkup(*this).characters;
    // Only icons from sprite tags are removed here, as Characters() has replaced this character in
    // the text itself.
    std::erase(characters, RichText::iconCharacter);
    return FromCodePoints(characters);
}

Markup Markup::Map(const std::function<std::string(const std::string&)>& change) const {
    Markup result;
    Walk(
        code, [&](std::string_view text) { result += std::string_view(change(std::string(text))); },
        [&](const Tag&, std::string_view source) {
            // Known tags are copied as written, even with a value that Reader would refuse.
            // `change` gets each run by itself and cannot see across a tag or an escape.
            result.code += source;
            return true;
        });
    return result;
}

RichText RichText::FromPlain(std::string_view text) {
    RichText result;
    result.characters = Characters(text);
    // The new entries are 0, so all characters share the first style.
    result.styleOf.resize(result.characters.size());
    return result;
}

RichText RichText::FromMarkup(const Markup& markup) {
    RichText result;
    Reader reader(result);
    Walk(
        markup.Code(), [&](std::string_view text) { reader.AddText(text); },
        [&](const Tag& tag, std::string_view) { return reader.ReadTag(tag); });
    return result;
}

} // namespace pino
