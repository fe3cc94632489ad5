/*
 * Answers what a deck looks like, which item type unlocks it and how its cards are called. Most
 * answers come from one table row per deck, picked by the deck's number; the two decks whose
 * pictures depend on the language are settled in DeckAtlas. Item ids carry the same number, so
 * reordering the decks would make stored ids name other ones.
 */
#include "game/cards/CardDeck.h"

#include <algorithm>
#include <fmt/format.h>

#include "base/Encoding.h"
#include "game/cards/CardNames.h"

namespace pino {

namespace {

using enum CardDeck;
using enum Atlases;

struct DeckData {
    std::string_view name;
    CardDeckType type;
    int itemType;
    Atlases atlas; // NONE: by language
};

constexpr CardDeckType french = CardDeckType::FRENCH;
constexpr CardDeckType german = CardDeckType::GERMAN;
constexpr CardDeckType bavarian = CardDeckType::BAVARIAN;

// A deck's number is its index here, so the rows must follow the order of CardDeck. The item types
// run in another order but fill 9 to 21 without a gap, on which IsDeckItemType relies.
constexpr std::array<DeckData, 13> decks = {{
    {"qv_french", french, 9, NONE},
    {"qv_tournament", french, 10, NONE},
    {"qv_german", german, 11, DECK_QV_GERMAN},
    {"ass_french", french, 17, DECK_ASS_FRENCH_DE},
    {"ass_tournament", french, 18, DECK_ASS_TOURNAMENT_DE},
    {"ass_german", german, 19, DECK_ASS_GERMAN},
    // Shares the pictures of QV_BAVARIAN.
    {"ass_bavarian", bavarian, 20, DECK_QV_BAVARIAN},
    {"ass_franconian", bavarian, 21, DECK_ASS_FRANCONIAN},
    {"qv_bavarian", bavarian, 12, DECK_QV_BAVARIAN},
    {"american", french, 14, DECK_AMERICAN_DE},
    {"american_balanced", french, 15, DECK_QV_FRENCH_EN},
    {"american_poker", french, 16, DECK_AMERICAN_POKER},
    {"qv_pinochle", german, 13, DECK_QV_PINOCHLE},
}};

const DeckData& DataOf(CardDeck deck) {
    return decks[static_cast<int>(deck)];
}

// The free ones first.
constexpr std::array offered = {QV_PINOCHLE, AMERICAN_POKER, QV_FRENCH,   QV_TOURNAMENT,
                                QV_GERMAN,   QV_BAVARIAN,    ASS_FRENCH,  ASS_TOURNAMENT,
                                ASS_GERMAN,  ASS_FRANCONIAN, ASS_BAVARIAN};

} // namespace

std::span<const CardDeck> OfferedDecks() {
    return offered;
}
std::span<const CardDeck> FreeDecks() {
    // These six end with QV_BAVARIAN; another free deck in the list needs a higher count.
    return std::span(offered).first(6);
}
CardDeck DefaultDeck(Language language) {
    return language == Language::GERMAN ? QV_PINOCHLE : AMERICAN_POKER;
}

CardDeckType DeckType(CardDeck deck) {
    return DataOf(deck).type;
}
bool IsAssDeck(CardDeck deck) {
    // Holds only while these decks, 3 to 7, stand next to each other in the enum.
    return deck >= ASS_FRENCH && deck <= ASS_FRANCONIAN;
}

Atlases DeckAtlas(CardDeck deck, Language language) {
    // German, English, Polish, Russian, French.
    constexpr std::array frenchDeck = {DECK_QV_FRENCH_DE, DECK_QV_FRENCH_EN, DECK_QV_FRENCH_EN,
                                       DECK_QV_FRENCH_RU, DECK_QV_FRENCH_FR};
    constexpr std::array tournamentDeck = {DECK_QV_TOURNAMENT_DE, DECK_QV_TOURNAMENT_EN,
                                           DECK_QV_TOURNAMENT_EN, DECK_QV_TOURNAMENT_RU,
                                           DECK_QV_TOURNAMENT_FR};
    // The language's number is the index, so both lists must keep the order of Language. These two
    // decks are caught here because their rows hold only NONE.
    if (deck == QV_FRENCH) return frenchDeck[static_cast<int>(language)];
    if (deck == QV_TOURNAMENT) return tournamentDeck[static_cast<int>(language)];
    return DataOf(deck).atlas;
}

int DeckItemType(CardDeck deck) {
    return DataOf(deck).itemType;
}
bool IsDeckItemType(int itemType) {
    return itemType >= 9 && itemType <= 21;
}
std::string DeckItemId(CardDeck deck) {
    return fmt::format("deck{}", static_cast<int>(deck));
}

// "deck12" leaves "12" and gives QV_PINOCHLE; "deck13" is past the last row and gives QV_FRENCH. A
// minus sign is dropped like a letter, so only the upper bound is tested. The dot is kept, so
// "deck1.5" reaches ToWhole as "1.5" and not as "15".
CardDeck DeckFromItemId(std::string_view itemId) {
    std::string digits;
    for (const char character : itemId)
        if ((character >= '0' && character <= '9') || character == '.') digits += character;
    const auto number = ToWhole(digits);
    return number && *number < static_cast<int>(decks.size()) ? static_cast<CardDeck>(*number) : QV_FRENCH;
}

std::string DeckTerm(CardDeck deck) {
    return fmt::format("lang/decks/{}", DataOf(deck).name);
}

static std::string TypeTerm(CardDeck deck, std::string_view name) {
    return fmt::format("lang/deck_types/type_{}/{}", static_cast<int>(DeckType(deck)), name);
}

std::string DeckSuitTerm(CardDeck deck, CardSuit suit) {
    return suit == CardSuit::BLANK ? "" : TypeTerm(deck, SuitName(suit));
}

std::string DeckValueTerm(CardDeck deck, CardValue value, bool isPlural) {
    // Without the test a blank would give a path with no name at its end.
    return value == CardValue::BLANK ? "" : TypeTerm(deck, ValueName(value)) + (isPlural ? "s" : "");
}

std::string DeckShortTerm(CardDeck deck, CardValue value) {
    using enum CardValue;
    // The ace has the number 1 and needs its own test; blank, 0, drops out with two to ten.
    if (value != ACE && value < JACK) return "";
    return fmt::format("lang/deck_shorts/{}/{}", DataOf(deck).name, ValueName(value));
}

} // namespace pino
