#pragma once
#include <optional>

#include "game/rules/Table.h"

namespace pino {

// A card may serve one meld of each category.
enum class MeldingCategory : std::uint8_t { SEQUENCE, SAME, DIX, PINOCHLE };

// One byte each on the wire. Families of four run diamonds, hearts, spades, clubs.
enum class MeldingType : std::int8_t {
    NONE = -1,
    RUN_DIAMONDS,
    RUN_HEARTS,
    RUN_SPADES,
    RUN_CLUBS,
    RUN_DOUBLE_DIAMONDS,
    RUN_DOUBLE_HEARTS,
    RUN_DOUBLE_SPADES,
    RUN_DOUBLE_CLUBS,
    MARRIAGE_DIAMONDS,
    MARRIAGE_HEARTS,
    MARRIAGE_SPADES,
    MARRIAGE_CLUBS,
    MARRIAGE_DOUBLE_DIAMONDS,
    MARRIAGE_DOUBLE_HEARTS,
    MARRIAGE_DOUBLE_SPADES,
    MARRIAGE_DOUBLE_CLUBS,
    SAME_FOUR_ACE,
    SAME_FOUR_KING,
    SAME_FOUR_QUEEN,
    SAME_FOUR_JACK,
    SAME_EIGHT_ACE,
    SAME_EIGHT_TEN,
    SAME_EIGHT_KING,
    SAME_EIGHT_QUEEN,
    SAME_EIGHT_JACK,
    SAME_EIGHT_SEVEN,
    PINOCHLE,
    PINOCHLE_DOUBLE,
    DIX,
    DIX_DOUBLE,
    RUN_KING_DIAMONDS,
    RUN_KING_HEARTS,
    RUN_KING_SPADES,
    RUN_KING_CLUBS,
    RUN_QUEEN_DIAMONDS,
    RUN_QUEEN_HEARTS,
    RUN_QUEEN_SPADES,
    RUN_QUEEN_CLUBS,
    RUN_MARRIAGE_DIAMONDS,
    RUN_MARRIAGE_HEARTS,
    RUN_MARRIAGE_SPADES,
    RUN_MARRIAGE_CLUBS
};
inline constexpr int MELDING_TYPE_COUNT = 42;

} // namespace pino

namespace pino::rules {

// What melds are worth and made of depends on both.
struct MeldRules {
    CardSuit trump = CardSuit::BLANK;
    RuleSet table;
    bool IsAmerican() const { return table.IsAmerican(); }
};

// The suit of a run or marriage, BLANK for the others.
CardSuit MeldSuit(MeldingType type);
MeldingCategory MeldCategory(MeldingType type);
// The melds of the table in the order of search and choice: the more valuable of a family first.
std::span<const MeldingType> MeldTypes(RuleSet rules);

// 0 for melds that these rules do not know.
int MeldPoints(MeldingType type, MeldRules rules);
int MeldPoints(std::span<const MeldingType> types, MeldRules rules);
std::vector<CardFace> MeldCards(MeldingType type, MeldRules rules);
// The cards to lay on the table for these melds: runs and marriages bring all their cards, the others only
// what does not lie there yet.
std::vector<CardFace> CardsToShow(std::span<const MeldingType> types, MeldRules rules);

// A meld found in a hand.
struct Meld {
    MeldingType type = MeldingType::NONE;
    int points = 0;
    CardSet cards; // positions in the hand
};

// Finds melds in a hand, less the cards that are used already.
class MeldSearch {
public:
    MeldSearch(std::span<const CardFace> hand, MeldRules someRules);

    std::optional<Meld> Find(MeldingType type) const;
    void Use(const Meld& meld);

private:
    MeldRules rules;
    std::array<std::array<CardSet, 15>, 5> positions; // by suit and value
    std::array<CardSet, 4> used;                      // by category
    CardSet selected;                                 // whatever the category: marriages take none of them
};

// The proposal for a hand: each meld in the order of search that still finds its cards.
std::vector<Meld> BestMelds(std::span<const CardFace> hand, MeldRules rules);

// Who melds, in this order: the declarer first; after giving up only the opponents.
std::vector<int> MeldingSeats(const TableForm& form, int declarer, bool isGivenUp);

} // namespace pino::rules
