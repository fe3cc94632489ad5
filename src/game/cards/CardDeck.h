#pragma once
#include <span>
#include <string>
#include <string_view>

#include "base/Language.h"
#include "core/assets/AssetIds.h"
#include "game/rules/Cards.h"

namespace pino {

// A design of the cards. The numbers are stored and part of the inventory's ids.
enum class CardDeck {
    QV_FRENCH,
    QV_TOURNAMENT,
    QV_GERMAN,
    ASS_FRENCH,
    ASS_TOURNAMENT,
    ASS_GERMAN,
    ASS_BAVARIAN,
    ASS_FRANCONIAN,
    QV_BAVARIAN,
    AMERICAN,
    AMERICAN_BALANCED,
    AMERICAN_POKER,
    QV_PINOCHLE
};

// Decides how suits and values are called.
enum class CardDeckType { FRENCH, GERMAN, BAVARIAN };

// What can be chosen, and what of it needs no item.
std::span<const CardDeck> OfferedDecks();
std::span<const CardDeck> FreeDecks();
CardDeck DefaultDeck(Language language);

CardDeckType DeckType(CardDeck deck);
bool IsAssDeck(CardDeck deck);
Atlases DeckAtlas(CardDeck deck, Language language);

// The number of the inventory's item type that unlocks the deck.
int DeckItemType(CardDeck deck);
bool IsDeckItemType(int itemType);
std::string DeckItemId(CardDeck deck); // "deck12"
// QV_FRENCH for every other text.
CardDeck DeckFromItemId(std::string_view itemId);

// --- Terms; "" where there is none

std::string DeckTerm(CardDeck deck);
std::string DeckSuitTerm(CardDeck deck, CardSuit suit);
std::string DeckValueTerm(CardDeck deck, CardValue value, bool isPlural);
// For the corner of a card: ace, jack, queen, king and joker have one.
std::string DeckShortTerm(CardDeck deck, CardValue value);

} // namespace pino
