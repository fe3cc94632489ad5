#pragma once
#include <string_view>

#include "game/rules/Cards.h"
#include "protocol/Value.h"

namespace pino {

// How cards travel: the suit's and the value's number, each less one. Readers throw a ProtocolError for what
// is no card; a card face down cannot be written.

// A list of cards: two bytes for each.
std::vector<CardFace> ReadCards(const ByteArray& bytes);
ByteArray WriteCards(std::span<const CardFace> cards);

// The two elements from `index` on: bytes for a called card, shorts for a played one.
template <class Number>
CardFace ReadCard(const TypedArray& array, std::size_t index = 0);
template <class Number>
TypedArray WriteCard(CardFace card);

// Three digits for each card in statistics: "309100" is the ten of clubs and the ace of hearts. What is left
// over at the end does not count.
std::vector<CardFace> ReadCards(std::string_view text);

} // namespace pino
