/*
 * Makes the text components usable from templates, by tying attribute names to setters and words
 * to enum values. RegisterTextTypes enters Text, LocalizedText and Icon in the ComponentTypes it
 * is given. The enumNames tables pair the words for alignment, weight and overflow with their
 * values, and ParseAttribute turns a string into a Term after checking it against the world's
 * Localisation.
 */
#include "runtime/templates/ComponentTypes.h"
#include "runtime/text/Icon.h"
#include "runtime/text/LocalizedText.h"
#include "runtime/text/Text.h"

namespace pino {

// A specialisation has to be declared before the first use that would instantiate enumNames for
// its type, so these tables stay above RegisterTextTypes.
template <>
inline constexpr EnumName<TextAlign> enumNames<TextAlign>[] = {
    {"left", TextAlign::LEFT}, {"center", TextAlign::CENTER}, {"right", TextAlign::RIGHT}};
template <>
inline constexpr EnumName<VerticalAlign> enumNames<VerticalAlign>[] = {
    {"top", VerticalAlign::TOP}, {"middle", VerticalAlign::MIDDLE}, {"bottom", VerticalAlign::BOTTOM}};
template <>
inline constexpr EnumName<TextWeight> enumNames<TextWeight>[] = {{"regular", TextWeight::REGULAR},
                                                                 {"semibold", TextWeight::SEMIBOLD}};
template <>
inline constexpr EnumName<TextOverflow> enumNames<TextOverflow>[] = {{"ellipsis", TextOverflow::ELLIPSIS},
                                                                     {"visible", TextOverflow::VISIBLE}};

// A template with a term that no language has is wrong.
void ParseAttribute(const std::string& text, World& world, Term& value) {
    // The check comes before the assignment, so an unknown term throws and leaves value as it was.
    // Localisation must have its terms by now, or good ones are refused too.
    if (!world.System<Localisation>().Has(text))
        throw std::invalid_argument("no term \"" + text + "\" in assets/texts");
    value.key = text;
}

void RegisterTextTypes(ComponentTypes& types) {
    // The cast picks the SetText that takes a single std::string, as a member pointer needs one
    // exact signature.
    types.Register<Text>("Text")
        .Attribute("text", static_cast<void (Text::*)(std::string)>(&Text::SetText))
        .Attribute("size", &Text::SetFontSize)
        .Attribute("leastSize", &Text::SetLeastFontSize)
        .Attribute("weight", &Text::SetWeight)
        .Attribute("color", &Text::SetColor)
        .Attribute("tint", &Text::SetTint)
        .Attribute("alpha", &Text::SetAlpha)
        .Attribute("align", &Text::SetAlign)
        .Attribute("verticalAlign", &Text::SetVerticalAlign)
        .Attribute("wrap", &Text::SetWrap)
        .Attribute("lines", &Text::SetLineLimit)
        .Attribute("whole", &Text::isWhole)
        .Attribute("balanced", &Text::SetBalanced)
        .Attribute("overflow", &Text::SetOverflow)
        .Attribute("spacing", &Text::SetCharacterSpacing)
        .Attribute("lineSpacing", &Text::SetLineSpacing)
        .Attribute("evenDigits", &Text::SetEvenDigits)
        .Attribute("takesPointer", &Text::SetTakesPointer);
    // Here the cast picks the SetTerm that takes a Term.
    types.Register<LocalizedText>("LocalizedText")
        .Attribute("term", static_cast<void (LocalizedText::*)(Term)>(&LocalizedText::SetTerm))
        .Attribute("upperCase", &LocalizedText::SetUpperCase);
    types.Register<Icon>("Icon")
        .Attribute("icon", &Icon::SetIcon)
        .Attribute("tint", &Icon::SetTint)
        .Attribute("alpha", &Icon::SetAlpha)
        .Attribute("takesPointer", &Icon::SetTakesPointer);
}

} // namespace pino
