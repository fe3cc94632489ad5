/*
 * Draws a suit's sign or a whole card from the deck in use, into whichever renderer the object
 * has. OnInstantiate, Init and a change of the deck all end in Draw, which works from the fields
 * alone and can be repeated at will.
 */
#include "table/cards/CardIconView.h"

#include "game/cards/CardAtlas.h"
#include "runtime/World.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/SpriteRenderer.h"
#include "runtime/draw/Sprites.h"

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
    auto* onTable = Object().Get<SpriteRenderer>();
    // Without a SpriteRenderer there must be an Image; its scale is left alone.
    if (!onTable) return Object().Require<Image>().SetSprite(picture);
    onTable->SetSprite(picture);
    if (!picture) return;
    // A picture 200 wide gets 0.5. The check above keeps a missing one from being read.
    const float scale = 100 / picture->size.x; // one unit wide, whatever the deck's size
    Object().SetScale({scale, scale, 1});
}

} // namespace pino
