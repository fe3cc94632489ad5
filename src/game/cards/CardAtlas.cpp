#include "game/cards/CardAtlas.h"

#include <cmath>

#include "game/cards/CardNames.h"
#include "runtime/draw/Sprites.h"

namespace pino {

void CardAtlas::SetDeck(CardDeck deck, Pictures newPictures) {
    pictures = std::move(newPictures);
    Announce(deck);
}

void CardAtlas::UseBuiltInDeck(CardDeck deck) {
    pictures.clear();
    builtIn = DeckType(deck) == CardDeckType::FRENCH ? "decks/french/" : "decks/german/";
    Announce(deck);
}

void CardAtlas::Announce(CardDeck deck) {
    if (const SpritePtr shown = GetBack()) cardSize = {std::ceil(shown->size.x), std::ceil(shown->size.y)};
    onDeckChanged.Dispatch(deck);
}

void CardAtlas::SetBack(SpritePtr newBack) {
    back = std::move(newBack);
    onBackChanged.Dispatch();
}

SpritePtr CardAtlas::GetCard(CardFace card) const { return Get(PictureName(card)); }
SpritePtr CardAtlas::GetSmallCard(CardFace card) const { return Get(SmallPictureName(card)); }
SpritePtr CardAtlas::GetIcon(CardSuit suit) const { return Get(SuitName(suit)); }
SpritePtr CardAtlas::GetSmallIcon(CardSuit suit) const { return Get(SmallSuitIconName(suit)); }

SpritePtr CardAtlas::Get(std::string_view name) const {
    if (pictures.empty()) return world.System<Sprites>().Find(builtIn + std::string(name));
    const auto found = pictures.find(name);
    return found == pictures.end() ? nullptr : found->second;
}

} // namespace pino
