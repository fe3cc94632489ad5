#pragma once
#include <map>
#include <string>
#include <string_view>

#include "base/Signal.h"
#include "game/cards/CardDeck.h"
#include "runtime/World.h"
#include "runtime/draw/SpritePtr.h"

namespace pino {

// The pictures of the deck that is shown, under the names of CardNames.h: world.System<CardAtlas>(). Whoever loads a
// deck hands them in; until then there is the one that comes with the program. Views take them anew at each signal.
class CardAtlas : public WorldSystem {
public:
    explicit CardAtlas(World& aWorld) : WorldSystem(aWorld) { UseBuiltInDeck(CardDeck::QV_FRENCH); }
    void OnPhase(Phase) override {}

    using Pictures = std::map<std::string, std::string, std::less<>>; // what Sprites calls them

    Signal<CardDeck> onDeckChanged;
    Signal<> onBackChanged;

    bool IsLoaded() const { return !pictures.empty(); } // a deck was handed in
    void SetDeck(CardDeck deck, Pictures newPictures);
    // The program's own, with the suits of this deck and its letters in the language of the texts.
    void UseBuiltInDeck(CardDeck deck);
    // How texts call the cards: {hearts}, {king}, {kings}, {king_short}. Follows the deck that is shown by itself.
    void NameCards(CardDeck deck);
    // None for the deck's own back.
    void SetBack(SpritePtr newBack);

    // None when the deck has no such picture.
    SpritePtr GetBack() const { return back ? back : Get("card_back"); }
    SpritePtr GetCard(CardFace card) const;
    SpritePtr GetSmallCard(CardFace card) const;
    SpritePtr GetIcon(CardSuit suit) const;
    SpritePtr GetSmallIcon(CardSuit suit) const;
    // Of the deck's own back, in whole pixels: a chosen one may still have the width of the deck before.
    Vec2 CardSize() const { return cardSize; }

private:
    SpritePtr Get(std::string_view name) const;
    void Announce(CardDeck deck);
    Pictures pictures;
    std::string builtIn;  // the folder of the program's own deck
    std::string lettered; // ... and of its cards with other letters, or none
    SpritePtr back;
    Vec2 cardSize;
};

} // namespace pino
