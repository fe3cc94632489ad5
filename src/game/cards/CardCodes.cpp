/*
 * Turns cards into the protocol's numbers and back, as lists of bytes, as pairs inside a larger
 * array and as digits in a text. Reading ends in ToCard and writing in ToNumbers, so the range
 * check and the shift by one stand in one place each.
 */
#include "game/cards/CardCodes.h"

#include <fmt/format.h>

namespace pino {

namespace {

// The shift leaves 0 for blank: suit 1 with value 0 becomes 2 and 1, the ace of hearts.
CardFace ToCard(int suit, int value) {
    if (suit < 0 || suit > 3 || value < 0 || value > 13)
        throw ProtocolError(fmt::format("suit {} with value {} is no card", suit, value));
    return {static_cast<CardSuit>(suit + 1), static_cast<CardValue>(value + 1)};
}

template <class Number>
std::pair<Number, Number> ToNumbers(CardFace card) {
    if (!card.IsKnown()) throw ProtocolError("a card face down cannot be sent");
    return {static_cast<Number>(static_cast<int>(card.suit) - 1),
            static_cast<Number>(static_cast<int>(card.value) - 1)};
}

} // namespace

std::vector<CardFace> ReadCards(const ByteArray& bytes) {
    // The loop reads pairs, so an odd count would take it past the end.
    if (bytes.size() % 2 != 0) throw ProtocolError("half a card at the end of a list");
    std::vector<CardFace> cards;
    for (std::size_t i = 0; i < bytes.size(); i += 2) cards.push_back(ToCard(bytes[i], bytes[i + 1]));
    return cards;
}
ByteArray WriteCards(std::span<const CardFace> cards) {
    ByteArray bytes;
    for (const CardFace card : cards) {
        const auto [suit, value] = ToNumbers<Byte>(card);
        bytes.push_back(suit);
        bytes.push_back(value);
    }
    return bytes;
}

template <class Number>
CardFace ReadCard(const TypedArray& array, std::size_t index) {
    return ToCard(array.Get<Number>(index), array.Get<Number>(index + 1));
}
template <class Number>
TypedArray WriteCard(CardFace card) {
    const auto [suit, value] = ToNumbers<Number>(card);
    return {suit, value};
}
// The templates are defined in this file, so other files can link only with the types listed here.
template CardFace ReadCard<Byte>(const TypedArray&, std::size_t);
template CardFace ReadCard<Short>(const TypedArray&, std::size_t);
template TypedArray WriteCard<Byte>(CardFace);
template TypedArray WriteCard<Short>(CardFace);

std::vector<CardFace> ReadCards(std::string_view text) {
    std::vector<CardFace> cards;
    // Adding to i, instead of subtracting 3 from the unsigned size, keeps a text shorter than
    // three characters from wrapping around.
    for (std::size_t i = 0; i + 3 <= text.size(); i += 3) {
        const auto digit = [&](std::size_t place) {
            const char character = text[i + place];
            if (character < '0' || character > '9') throw ProtocolError("a card's number is no number");
            return character - '0';
        };
        // "113" gives suit 1 and value 13, a joker; ToCard refuses two digits above 13.
        cards.push_back(ToCard(digit(0), digit(1) * 10 + digit(2)));
    }
    return cards;
}

} // namespace pino
