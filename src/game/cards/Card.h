#pragma once
#include <memory>
#include <string>
#include <vector>

#include "base/Signal.h"
#include "game/rules/Cards.h"

namespace pino {

enum class CardColor { BLACK, RED };
// The look that the views give a card.
enum class CardMaterial { NORMAL, HIGHLIGHT, LOWLIGHT };

// One card on the table. A deck holds two copies of each, so stacks and views know a card by its object;
// compare the faces to find out whether two cards are alike.
class Card {
public:
    Card() : Card(CardFace{}) {} // face down
    explicit Card(CardFace aFace);
    Card(const Card&) = delete;

    const int id; // counts from 1 in this process; means nothing to the server

    Signal<> onChanged;  // after the suit or the value was set, also to what it was
    Signal<> onSelected; // after `selected` was set

    CardFace Face() const { return face; }
    CardSuit Suit() const { return face.suit; }
    CardValue Value() const { return face.value; }
    bool IsKnown() const { return face.IsKnown(); }
    void SetSuit(CardSuit suit);
    void SetValue(CardValue value);
    // Suit, then value.
    void SetFace(CardFace newFace);

    // Chosen in the dialog that is open.
    bool IsSelected() const { return isSelected; }
    void SetSelected(bool toSelect);

private:
    CardFace face;
    bool isSelected = false;
};

using CardPtr = std::shared_ptr<Card>;
using Cards = std::vector<CardPtr>;

Cards MakeCards(std::span<const CardFace> faces);
std::vector<CardFace> FacesOf(const Cards& cards);

} // namespace pino
