#pragma once
#include <bit>
#include <cstdint>
#include <span>

#include "game/rules/Cards.h"

namespace pino::practice {

// One of the 24 kinds of a deck, by suit and then from the weakest rank up.
using CardKind = int;
inline constexpr int RANKS = 6, KINDS = 24;

constexpr int SuitIndex(CardSuit suit) {
    return static_cast<int>(suit) - 1; // -1 without a suit
}
constexpr int SuitIndex(CardKind kind) {
    return kind / RANKS;
}
constexpr int RankIndex(CardKind kind) {
    return kind % RANKS;
}
inline CardKind KindOf(CardFace card) {
    int rank = 0; // sevens and nines are never in the same deck
    switch (card.value) {
        case CardValue::ACE:
            rank = 5;
            break;
        case CardValue::TEN:
            rank = 4;
            break;
        case CardValue::KING:
            rank = 3;
            break;
        case CardValue::QUEEN:
            rank = 2;
            break;
        case CardValue::JACK:
            rank = 1;
            break;
        default:
            break;
    }
    return SuitIndex(card.suit) * RANKS + rank;
}
inline CardFace FaceOf(CardKind kind, bool isAmerican) {
    using enum CardValue;
    const std::array values = {isAmerican ? NINE : SEVEN, JACK, QUEEN, KING, TEN, ACE};
    return {SUITS[SuitIndex(kind)], values[RankIndex(kind)]};
}

// Kinds of cards as a set: two bits for each, of which the lower one is used.
class KindSet {
public:
    class Iterator {
    public:
        explicit constexpr Iterator(std::uint64_t someBits) : bits(someBits) {}
        constexpr CardKind operator*() const { return std::countr_zero(bits) / 2; }
        constexpr Iterator& operator++() { return bits &= bits - 1, *this; }
        friend constexpr bool operator==(Iterator, Iterator) = default;

    private:
        std::uint64_t bits;
    };

    static constexpr std::uint64_t MASK = 0x555555555555;
    constexpr KindSet() = default;
    explicit constexpr KindSet(std::uint64_t someBits) : bits(someBits & MASK) {}
    static constexpr KindSet OfSuit(int suit) { return KindSet(0xFFFull << (suit * 2 * RANKS)); }
    static constexpr KindSet Only(CardKind kind) { return KindSet(1ull << (2 * kind)); }
    // All stronger kinds of the same suit.
    static constexpr KindSet Above(CardKind kind) {
        return OfSuit(SuitIndex(kind)) & KindSet(~0ull << (2 * kind + 2));
    }

    constexpr bool IsEmpty() const { return bits == 0; }
    constexpr int Size() const { return std::popcount(bits); }
    constexpr bool Has(CardKind kind) const { return bits >> (2 * kind) & 1; }
    constexpr CardKind First() const { return std::countr_zero(bits) / 2; }
    constexpr CardKind Last() const { return (63 - std::countl_zero(bits)) / 2; }
    constexpr Iterator begin() const { return Iterator(bits); }
    constexpr Iterator end() const { return Iterator(0); }
    friend constexpr KindSet operator&(KindSet a, KindSet b) { return KindSet(a.bits & b.bits); }
    friend constexpr KindSet operator|(KindSet a, KindSet b) { return KindSet(a.bits | b.bits); }
    friend constexpr KindSet operator-(KindSet a, KindSet b) { return KindSet(a.bits & ~b.bits); }

private:
    std::uint64_t bits = 0;
};

// Up to two cards of each kind in one number, one bit for each card: what is dealt and played thousands of
// times for one decision.
class CardPile {
public:
    constexpr CardPile() = default;
    explicit CardPile(std::span<const CardFace> cards) {
        for (const CardFace card : cards) Add(KindOf(card));
    }

    constexpr void Add(CardKind kind) { bits |= Has(kind) ? 2ull << (2 * kind) : 1ull << (2 * kind); }
    constexpr void Remove(CardKind kind) {
        const std::uint64_t second = 2ull << (2 * kind);
        bits &= ~(bits & second ? second : second >> 1);
    }
    constexpr bool Has(CardKind kind) const { return bits >> (2 * kind) & 1; }
    constexpr int Count(CardKind kind) const { return std::popcount(bits >> (2 * kind) & 3); }
    constexpr int Size() const { return std::popcount(bits); }
    constexpr bool IsEmpty() const { return bits == 0; }
    constexpr KindSet Kinds() const { return KindSet(bits); }

    std::vector<CardFace> Faces(bool isAmerican) const {
        std::vector<CardFace> faces;
        for (const CardKind kind : Kinds()) faces.insert(faces.end(), Count(kind), FaceOf(kind, isAmerican));
        return faces;
    }

private:
    std::uint64_t bits = 0;
};

} // namespace pino::practice
