#include "table/cards/CardIconView.h"

#include "game/cards/CardAtlas.h"
#include "runtime/World.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/SpriteRenderer.h"

namespace pino {

void CardIconView::OnInstantiate() {
    GetWorld().System<CardAtlas>().onDeckChanged.AddListener(this, &CardIconView::Draw);
    Draw();
}

void CardIconView::Init(CardSuit newSuit) {
    suit = newSuit;
    Draw();
}

void CardIconView::Draw() {
    Object().SetActive(suit != CardSuit::BLANK);
    if (suit == CardSuit::BLANK) return;
    const auto& atlas = GetWorld().System<CardAtlas>();
    const SpritePtr icon = isSmall ? atlas.GetSmallIcon(suit) : atlas.GetIcon(suit);
    const SpritePtr picture = value == CardValue::BLANK ? icon : atlas.GetCard({suit, value});
    if (auto* onTable = Object().Get<SpriteRenderer>())
        onTable->SetSprite(picture);
    else
        Object().Require<Image>().SetSprite(picture);
}

} // namespace pino
