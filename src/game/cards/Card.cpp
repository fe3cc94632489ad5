/*
 * Changes a card's state and tells its listeners, and converts between faces and card objects.
 */
#include "game/cards/Card.h"

namespace pino {

static int lastId = 0;

Card::Card(CardFace aFace) : id(++lastId), face(aFace) {}

void Card::SetSuit(CardSuit suit) {
    face.suit = suit;
    onChanged.Dispatch();
}

void Card::SetValue(CardValue value) {
    face.value = value;
    onChanged.Dispatch();
}

// Dispatches onChanged twice. From the king of hearts to the ace of spades, listeners first see
// the king of spades, so they must bear a mixed face.
void Card::SetFace(CardFace newFace) {
    SetSuit(newFace.suit);
    SetValue(newFace.value);
}

void Card::SetSelected(bool toSelect) {
    isSelected = toSelect;
    onSelected.Dispatch();
}

Cards MakeCards(std::span<const CardFace> faces) {
    Cards cards;
    for (const CardFace face : faces) cards.push_back(std::make_shared<Card>(face));
    return cards;
}

std::vector<CardFace> FacesOf(const Cards& cards) {
    std::vector<CardFace> faces;
    for (const CardPtr& card : cards) faces.push_back(card->Face());
    return faces;
}

} // namespace pino
