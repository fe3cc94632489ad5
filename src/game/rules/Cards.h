#pragma once
#include <array>
#include <bit>
#include <cstdint>
#include <span>
#include <vector>

namespace pino {

// The server sends both numbers less one.
enum class CardSuit : std::uint8_t { BLANK, DIAMONDS, HEARTS, SPADES, CLUBS };
enum class CardValue : std::uint8_t {
    BLANK,
    ACE,
    TWO,
    THREE,
    FOUR,
    FIVE,
    SIX,
    SEVEN,
    EIGHT,
    NINE,
    TEN,
    JACK,
    QUEEN,
    KING,
    JOKER
};
inline constexpr std::array SUITS = {CardSuit::DIAMONDS, CardSuit::HEARTS, CardSuit::SPADES, CardSuit::CLUBS};

struct CardFace {
    CardSuit suit = CardSuit::BLANK;
    CardValue value = CardValue::BLANK;

    // A face-down card is not known.
    bool IsKnown() const { return suit != CardSuit::BLANK && value != CardValue::BLANK; }
    friend bool operator==(CardFace, CardFace) = default;
};

} // namespace pino

namespace pino::rules {

class RuleSet;

// Positions in a list of cards, in rising order. A list has at most 64 cards; the whole deck has 48.
class CardSet {
public:
    class Iterator {
    public:
        explicit constexpr Iterator(std::uint64_t someBits) : bits(someBits) {}
        constexpr int operator*() const { return std::countr_zero(bits); }
        constexpr Iterator& operator++() { return bits &= bits - 1, *this; }
        friend constexpr bool operator==(Iterator, Iterator) = default;

    private:
        std::uint64_t bits;
    };

    constexpr CardSet() = default;
    static constexpr CardSet All(std::size_t size) { return CardSet(size < 64 ? (1ull << size) - 1 : ~0ull); }

    constexpr void Add(int position) { bits |= 1ull << position; }
    constexpr bool Contains(int position) const {
        return position >= 0 && position < 64 && bits >> position & 1;
    }
    constexpr bool IsEmpty() const { return bits == 0; }
    constexpr int Size() const { return std::popcount(bits); }
    constexpr int First() const { return std::countr_zero(bits); }
    constexpr Iterator begin() const { return Iterator(bits); }
    constexpr Iterator end() const { return Iterator(0); }

    friend constexpr CardSet operator|(CardSet a, CardSet b) { return CardSet(a.bits | b.bits); }
    friend constexpr CardSet operator-(CardSet a, CardSet b) { return CardSet(a.bits & ~b.bits); }
    friend constexpr bool operator==(CardSet, CardSet) = default;

private:
    explicit constexpr CardSet(std::uint64_t someBits) : bits(someBits) {}
    std::uint64_t bits = 0;
};

// Ace, ten, king, queen, jack, then the number cards.
int Rank(CardValue value);

// What it counts at a table with these rules.
int CardPoints(CardValue value, RuleSet rules);
int CardPoints(std::span<const CardFace> cards, RuleSet rules);

// The order of a hand on the screen: trump first, then the other suits as listed, each from the ace down.
// Negative when x stands before y, 0 for two copies of one card.
using SuitOrder = std::array<CardSuit, 4>;
int CompareInHand(CardFace x, CardFace y, CardSuit trump, const SuitOrder& suits);

} // namespace pino::rules
