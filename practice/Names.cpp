#include "practice/Names.h"

#include <memory>
#include <stdexcept>
#include <unicode/uchar.h>
#include <unicode/unistr.h>
#include <unicode/uspoof.h>

#include "base/Encoding.h"

namespace pino::practice {

namespace {

// Where fonts draw nothing, though it has a width.
bool IsBlank(char32_t c) {
    constexpr std::u32string_view empty = U"\u2800\ufffc\U0001d159"; // Braille without dots, a missing object, a note without a head
    return u_isUWhiteSpace(UChar32(c)) || empty.find(c) != empty.npos;
}

// Joiners and others that only change their neighbors, and what means something to one font alone.
bool IsHidden(char32_t c) {
    return u_hasBinaryProperty(UChar32(c), UCHAR_DEFAULT_IGNORABLE_CODE_POINT) || u_charType(UChar32(c)) == U_PRIVATE_USE_CHAR;
}

// Accents and vowel signs, which need a letter to stand on.
bool IsMark(char32_t c) { return (U_GET_GC_MASK(UChar32(c)) & U_GC_M_MASK) != 0; }

// Would change the texts around the name, too.
bool Disturbs(char32_t c) {
    return u_hasBinaryProperty(UChar32(c), UCHAR_BIDI_CONTROL) ||
           (U_GET_GC_MASK(UChar32(c)) & (U_GC_CC_MASK | U_GC_ZL_MASK | U_GC_ZP_MASK)) != 0;
}

// Letters that look alike become one, and small and large ones, too.
std::u32string Simplify(std::string_view name) {
    UErrorCode error = U_ZERO_ERROR;
    static const icu::LocalUSpoofCheckerPointer checker(uspoof_open(&error));
    icu::UnicodeString simple;
    uspoof_getSkeletonUnicodeString(checker.getAlias(), 0, icu::UnicodeString::fromUTF8({name.data(), int(name.size())}), simple, &error);
    if (U_FAILURE(error)) throw std::runtime_error(std::string("names cannot be compared: ") + u_errorName(error));
    std::string text;
    return ToCodePoints(simple.foldCase().toUTF8String(text));
}

} // namespace

std::string LookOf(std::string_view name) {
    std::u32string look;
    for (const char32_t c : Simplify(name)) {
        if (IsHidden(c) || (look.empty() && IsMark(c))) continue;
        if (!IsBlank(c)) look += c;
        else if (!look.empty() && look.back() != ' ') look += ' ';
    }
    if (look.ends_with(' ')) look.pop_back();
    return FromCodePoints(look);
}

bool IsGoodName(std::string_view name) {
    const std::size_t length = CountCharacters(name);
    return length >= 3 && length <= 30 && IsUtf8(name) && name.front() != ' ' && name.back() != ' ' &&
           name.find("  ") == name.npos && std::ranges::none_of(ToCodePoints(name), Disturbs) && !LookOf(name).empty();
}

} // namespace pino::practice
