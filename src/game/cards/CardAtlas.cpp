/*
 * Finds the pictures of the current deck, either in the map that was handed in or in the program's
 * own folders. A change of deck stores the source first and then goes through Announce(), which
 * renews size and names before any listener hears of it.
 */
#include "game/cards/CardAtlas.h"

#include <cmath>

#include "game/cards/CardNames.h"
#include "runtime/draw/Sprites.h"
#include "runtime/text/Localisation.h"

namespace pino {

void CardAtlas::SetDeck(CardDeck deck, Pictures newPictures) {
    pictures = std::move(newPictures);
    Announce(deck);
}

// Emptying the map is what makes Get() turn to the folders. The language is read here once, so the
// letters on the pictures follow a later change only after another call.
void CardAtlas::UseBuiltInDeck(CardDeck deck) {
    pictures.clear();
    const Language language = LanguageOf(world.System<Localisation>().Language());
    lettered = InfoOf(DeckAtlas(deck, language)).path.ends_with("_de") ? "decks/french_de/" : "";
    builtIn = DeckType(deck) == CardDeckType::FRENCH ? "decks/french/" : "decks/german/";
    Announce(deck);
}

void CardAtlas::Announce(CardDeck deck) {
    // A deck without this picture leaves the size of the one before. Fractions are rounded up:
    // 119.2 becomes 120.
    if (const SpritePtr own = Get("card_back")) cardSize = {std::ceil(own->size.x), std::ceil(own->size.y)};
    NameCards(deck);
    onDeckChanged.Dispatch(deck);
}

void CardAtlas::NameCards(CardDeck deck) {
    auto& texts = world.System<Localisation>();
    // Relies on the values from ACE to JOKER being consecutive numbers.
    for (int number = int(CardValue::ACE); number <= int(CardValue::JOKER); ++number) {
        const auto value = CardValue(number);
        const std::string name(ValueName(value));
        texts.SetValue(name, Term{DeckValueTerm(deck, value, false)});
        texts.SetValue(name + "s", Term{DeckValueTerm(deck, value, true)});
        texts.SetValue(name + "_short", Term{DeckShortTerm(deck, value)});
    }
    for (const CardSuit suit : {CardSuit::BLANK, CardSuit::DIAMONDS, CardSuit::HEARTS, CardSuit::SPADES, CardSuit::CLUBS})
        texts.SetValue(std::string(SuitName(suit)), Term{DeckSuitTerm(deck, suit)});
}

void CardAtlas::SetBack(SpritePtr newBack) {
    back = std::move(newBack);
    onBackChanged.Dispatch();
}

SpritePtr CardAtlas::GetCard(CardFace card) const { return Get(PictureName(card)); }
SpritePtr CardAtlas::GetSmallCard(CardFace card) const { return Get(SmallPictureName(card)); }
SpritePtr CardAtlas::GetIcon(CardSuit suit) const { return Get(SuitName(suit)); }
SpritePtr CardAtlas::GetSmallIcon(CardSuit suit) const { return Get(SmallSuitIconName(suit)); }

// In the program's own deck, the lettered folder goes first and the common one fills its gaps. A
// deck that was handed in has no such fallback: a missing name gives null.
SpritePtr CardAtlas::Get(std::string_view name) const {
    auto& sprites = world.System<Sprites>();
    if (pictures.empty()) {
        const SpritePtr own = lettered.empty() ? nullptr : sprites.Find(lettered + std::string(name));
        return own ? own : sprites.Find(builtIn + std::string(name));
    }
    const auto found = pictures.find(name);
    return found == pictures.end() ? nullptr : sprites.Find(found->second);
}

} // namespace pino
