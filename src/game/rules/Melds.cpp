/*
 * Describes melds by their type number and finds them in a hand. PatternOf splits a type into
 * family, suit and value, and NeededFor turns that into the cards that both MeldCards and
 * MeldSearch::Find work from. BestMelds goes through MeldTypes in order, asks Find for each type
 * and marks the cards with Use, which limits what later types can find. Ranges and offsets in the
 * numbering of MeldingType stand for families and suits, so its order cannot change without
 * changes here.
 */
#include "game/rules/Melds.h"

#include <algorithm>

namespace pino::rules {

namespace {

using enum CardValue;
using enum MeldingType;

enum class Family : std::uint8_t {
    RUN,
    RUN_DOUBLE,
    MARRIAGE,
    MARRIAGE_DOUBLE,
    SAME_FOUR,
    SAME_EIGHT,
    PINOCHLE,
    DIX,
    RUN_KING,
    RUN_QUEEN,
    RUN_MARRIAGE
};

// The cards of a meld in the order in which a search takes them; at most the ten of a double run.
class Needed {
public:
    void Add(CardFace card, int copies = 1) {
        while (copies-- > 0) cards[size++] = card;
    }
    const CardFace* begin() const { return cards.data(); }
    const CardFace* end() const { return cards.data() + size; }

private:
    std::array<CardFace, 10> cards;
    int size = 0;
};

struct Pattern {
    Family family;
    CardSuit suit = CardSuit::BLANK;
    CardValue value = BLANK; // of four or eight alike
};

// Expects a valid type, since NONE is -1 and would pass the first comparison as a run. The first
// four families start at multiples of four, so the lowest two bits give the suit:
// RUN_DOUBLE_SPADES is 6, and 6 & 3 is 2, spades.
Pattern PatternOf(MeldingType type) {
    const int number = static_cast<int>(type);
    const CardSuit suit = SUITS[number & 3];
    if (type <= RUN_CLUBS) return {Family::RUN, suit};
    if (type <= RUN_DOUBLE_CLUBS) return {Family::RUN_DOUBLE, suit};
    if (type <= MARRIAGE_CLUBS) return {Family::MARRIAGE, suit};
    if (type <= MARRIAGE_DOUBLE_CLUBS) return {Family::MARRIAGE_DOUBLE, suit};
    constexpr std::array alike = {ACE, KING, QUEEN, JACK, ACE, TEN, KING, QUEEN, JACK, SEVEN};
    if (type <= SAME_EIGHT_SEVEN)
        return {type <= SAME_FOUR_JACK ? Family::SAME_FOUR : Family::SAME_EIGHT, CardSuit::BLANK,
                alike[number - static_cast<int>(SAME_FOUR_ACE)]};
    if (type <= PINOCHLE_DOUBLE) return {Family::PINOCHLE};
    if (type <= DIX_DOUBLE) return {Family::DIX};
    // These runs start at 30, no multiple of four, so the suit is counted from there:
    // RUN_QUEEN_SPADES is 36, place 6, which gives 6 / 4 = 1 for RUN_QUEEN and 6 % 4 = 2 for
    // spades.
    const int place = number - static_cast<int>(RUN_KING_DIAMONDS);
    constexpr std::array extended = {Family::RUN_KING, Family::RUN_QUEEN, Family::RUN_MARRIAGE};
    return {extended[place / 4], SUITS[place % 4]};
}

bool IsValid(MeldingType type) {
    return type > NONE && static_cast<int>(type) < MELDING_TYPE_COUNT;
}

Needed NeededFor(MeldingType type, MeldRules rules) {
    const Pattern pattern = PatternOf(type);
    const CardSuit suit = pattern.suit;
    Needed cards;
    // Queens and kings are counted apart because the extended runs double only these: RUN_MARRIAGE
    // is one ten, jack and ace with two queens and two kings.
    const auto addRun = [&](int copies, int queens, int kings) {
        cards.Add({suit, TEN}, copies);
        cards.Add({suit, JACK}, copies);
        cards.Add({suit, QUEEN}, queens);
        cards.Add({suit, KING}, kings);
        cards.Add({suit, ACE}, copies);
    };
    const int copies = type == PINOCHLE_DOUBLE || type == DIX_DOUBLE ? 2 : 1;
    switch (pattern.family) {
        case Family::RUN:
            addRun(1, 1, 1);
            break;
        case Family::RUN_KING:
            addRun(1, 1, 2);
            break;
        case Family::RUN_QUEEN:
            addRun(1, 2, 1);
            break;
        case Family::RUN_MARRIAGE:
            addRun(1, 2, 2);
            break;
        case Family::RUN_DOUBLE:
            addRun(2, 2, 2);
            break;
        case Family::MARRIAGE:
        case Family::MARRIAGE_DOUBLE:
            cards.Add({suit, QUEEN}, pattern.family == Family::MARRIAGE ? 1 : 2);
            cards.Add({suit, KING}, pattern.family == Family::MARRIAGE ? 1 : 2);
            break;
        case Family::SAME_FOUR:
        case Family::SAME_EIGHT:
            for (const CardSuit each : SUITS)
                cards.Add({each, pattern.value}, pattern.family == Family::SAME_FOUR ? 1 : 2);
            break;
        case Family::PINOCHLE:
            cards.Add({CardSuit::DIAMONDS, JACK}, copies);
            cards.Add({CardSuit::SPADES, QUEEN}, copies);
            break;
        case Family::DIX:
            cards.Add({rules.trump, rules.IsAmerican() ? NINE : SEVEN}, copies);
            break;
    }
    return cards;
}

// The order decides what BestMelds proposes. Within a suit the larger runs must come before the
// plain run, and the double marriage before the single one, or the smaller meld would use up cards
// of the larger.
std::vector<MeldingType> ListTypes(bool isAmerican) {
    std::vector<MeldingType> types;
    const auto add = [&](MeldingType first, int offset = 0) {
        types.push_back(static_cast<MeldingType>(static_cast<int>(first) + offset));
    };
    for (int suit = 0; suit < 4; ++suit) {
        add(RUN_DOUBLE_DIAMONDS, suit);
        if (isAmerican)
            for (const MeldingType first : {RUN_MARRIAGE_DIAMONDS, RUN_KING_DIAMONDS, RUN_QUEEN_DIAMONDS})
                add(first, suit);
        for (const MeldingType first : {RUN_DIAMONDS, MARRIAGE_DOUBLE_DIAMONDS, MARRIAGE_DIAMONDS})
            add(first, suit);
    }
    for (const MeldingType type :
         {PINOCHLE_DOUBLE, PINOCHLE, SAME_EIGHT_ACE, SAME_EIGHT_KING, SAME_EIGHT_QUEEN, SAME_EIGHT_JACK,
          SAME_EIGHT_TEN, SAME_EIGHT_SEVEN, SAME_FOUR_ACE, SAME_FOUR_KING, SAME_FOUR_QUEEN, SAME_FOUR_JACK,
          DIX_DOUBLE, DIX})
        if (!isAmerican || (type != SAME_EIGHT_TEN && type != SAME_EIGHT_SEVEN)) types.push_back(type);
    return types;
}

} // namespace

CardSuit MeldSuit(MeldingType type) {
    return IsValid(type) ? PatternOf(type).suit : CardSuit::BLANK;
}

// The extended runs are numbered after DIX_DOUBLE but are sequences too, hence the check at both
// ends. NONE also comes out as SEQUENCE.
MeldingCategory MeldCategory(MeldingType type) {
    if (type < SAME_FOUR_ACE || type > DIX_DOUBLE) return MeldingCategory::SEQUENCE;
    if (type <= SAME_EIGHT_SEVEN) return MeldingCategory::SAME;
    return type <= PINOCHLE_DOUBLE ? MeldingCategory::PINOCHLE : MeldingCategory::DIX;
}

std::span<const MeldingType> MeldTypes(RuleSet rules) {
    static const std::array types = {ListTypes(false), ListTypes(true)};
    return types[rules.IsAmerican()];
}

int MeldPoints(MeldingType type, MeldRules rules) {
    if (!IsValid(type)) return 0;
    const auto [family, suit, value] = PatternOf(type);
    // Says nothing about melds without a suit, as their BLANK may equal a BLANK trump; their cases
    // do not use it.
    const bool isTrump = suit == rules.trump;
    const bool counts = isTrump || !rules.IsAmerican(); // American runs are trump runs
    switch (family) {
        case Family::RUN:
            return !counts ? 0 : isTrump ? 150 : 100;
        case Family::RUN_DOUBLE:
            return counts ? 1500 : 0;
        case Family::RUN_KING:
        case Family::RUN_QUEEN:
            return rules.IsAmerican() && isTrump ? 190 : 0;
        case Family::RUN_MARRIAGE:
            return rules.IsAmerican() && isTrump ? 230 : 0;
        case Family::MARRIAGE:
            return isTrump ? 40 : 20;
        case Family::MARRIAGE_DOUBLE:
            return isTrump ? 80 : 40;
        case Family::SAME_FOUR:
            return value == ACE ? 100 : value == KING ? 80 : value == QUEEN ? 60 : 40;
        case Family::SAME_EIGHT:
            if (!rules.IsAmerican()) return 1000;
            return value == ACE ? 1000 : value == KING ? 800 : value == QUEEN ? 600 : value == JACK ? 400 : 0;
        case Family::PINOCHLE:
            return type == PINOCHLE_DOUBLE ? 300 : 40;
        case Family::DIX:
            return type == DIX_DOUBLE ? 20 : 10;
    }
    return 0;
}

int MeldPoints(std::span<const MeldingType> types, MeldRules rules) {
    int points = 0;
    for (const MeldingType type : types) points += MeldPoints(type, rules);
    return points;
}

std::vector<CardFace> MeldCards(MeldingType type, MeldRules rules) {
    if (!IsValid(type)) return {};
    const Needed needed = NeededFor(type, rules);
    return {needed.begin(), needed.end()};
}

// A card that lies there strikes off one missing copy only, so doubles still bring their second
// copy. MARRIAGE_SPADES and PINOCHLE give the queen and king of spades, then just the jack of
// diamonds. Sequences go first, wherever they stand in the list, so that the others can share
// their cards.
std::vector<CardFace> CardsToShow(std::span<const MeldingType> types, MeldRules rules) {
    std::vector<CardFace> cards;
    for (const MeldingType type : types)
        if (MeldCategory(type) == MeldingCategory::SEQUENCE)
            for (const CardFace card : MeldCards(type, rules)) cards.push_back(card);
    for (const MeldingType type : types) {
        if (MeldCategory(type) == MeldingCategory::SEQUENCE) continue;
        std::vector<CardFace> missing = MeldCards(type, rules);
        for (const CardFace card : cards) {
            const auto found = std::find(missing.begin(), missing.end(), card);
            if (found != missing.end()) missing.erase(found);
        }
        cards.insert(cards.end(), missing.begin(), missing.end());
    }
    return cards;
}

MeldSearch::MeldSearch(std::span<const CardFace> hand, MeldRules someRules) : rules(someRules) {
    for (const int i : CardSet::All(hand.size()))
        positions[static_cast<int>(hand[i].suit)][static_cast<int>(hand[i].value)].Add(i);
}

// Marks nothing itself: until Use gets the result, the same cards can be found again. The result
// is empty for an invalid type or when a single card is missing.
std::optional<Meld> MeldSearch::Find(MeldingType type) const {
    if (!IsValid(type)) return {};
    const MeldingCategory category = MeldCategory(type);
    const Family family = PatternOf(type).family;
    const bool isMarriage = family == Family::MARRIAGE || family == Family::MARRIAGE_DOUBLE;
    if (rules.IsAmerican() && category == MeldingCategory::SEQUENCE && !isMarriage &&
        MeldSuit(type) != rules.trump)
        return {};
    // Other melds avoid only cards used in their own category, but a marriage avoids those of all
    // categories. Once SAME_FOUR_QUEEN has used the only queen of hearts, MARRIAGE_HEARTS is not
    // found, while a trump run may still take that queen.
    const CardSet taken =
        isMarriage ? used[static_cast<int>(category)] | selected : used[static_cast<int>(category)];
    CardSet cards;
    for (const CardFace card : NeededFor(type, rules)) {
        // Leaving out the cards picked so far makes the second copy in a double meld come from
        // another position.
        const CardSet free =
            positions[static_cast<int>(card.suit)][static_cast<int>(card.value)] - taken - cards;
        if (free.IsEmpty() || !card.IsKnown()) return {};
        cards.Add(free.First());
    }
    return Meld{type, MeldPoints(type, rules), cards};
}

// The cards are positions, so the meld must come from a search over the same hand.
void MeldSearch::Use(const Meld& meld) {
    CardSet& cards = used[static_cast<int>(MeldCategory(meld.type))];
    cards = cards | meld.cards;
    selected = selected | meld.cards;
}

// Tries each type once and never takes a find back. With hearts as trump, outside American rules,
// one ten, jack and ace with two queens and two kings of hearts give RUN_HEARTS for 150, then
// MARRIAGE_HEARTS from the second pair for 40.
std::vector<Meld> BestMelds(std::span<const CardFace> hand, MeldRules rules) {
    MeldSearch search(hand, rules);
    std::vector<Meld> melds;
    for (const MeldingType type : MeldTypes(rules.table)) {
        const std::optional<Meld> meld = search.Find(type);
        if (!meld) continue;
        search.Use(*meld);
        melds.push_back(*meld);
    }
    return melds;
}

// With four players outside American rules, declarer 0 gives the order 0, 3, 2, 1; after giving
// up, 3 and 1 remain.
std::vector<int> MeldingSeats(const TableForm& form, int declarer, bool isGivenUp) {
    std::vector<int> seats = form.SeatsFrom(declarer);
    if (isGivenUp) std::erase_if(seats, [&](int seat) { return form.Team(seat) == form.Team(declarer); });
    return seats;
}

} // namespace pino::rules
