#include "game/cards/CardAtlas.h"

#include <cmath>

#include "game/cards/CardNames.h"

namespace pino {

void CardAtlas::SetDeck(CardDeck deck, Pictures newPictures) {
    pictures = std::move(newPictures);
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
    const auto found = pictures.find(name);
    return found == pictures.end() ? nullptr : found->second;
}

} // namespace pino
