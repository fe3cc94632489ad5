#pragma once
#include "game/rules/Cards.h"
#include "runtime/Component.h"
#include "runtime/templates/ComponentTypes.h"

namespace pino {

// How templates name suits and values.
template <>
inline constexpr EnumName<CardSuit> enumNames<CardSuit>[] = {{"none", CardSuit::BLANK},
                                                             {"diamonds", CardSuit::DIAMONDS},
                                                             {"hearts", CardSuit::HEARTS},
                                                             {"spades", CardSuit::SPADES},
                                                             {"clubs", CardSuit::CLUBS}};
template <>
inline constexpr EnumName<CardValue> enumNames<CardValue>[] = {
    {"ace", CardValue::ACE},     {"ten", CardValue::TEN},   {"king", CardValue::KING}, {"queen", CardValue::QUEEN},
    {"jack", CardValue::JACK},   {"nine", CardValue::NINE}, {"seven", CardValue::SEVEN}};

// The sign of a suit as the deck in use draws it, or with a value the card; in the Image or SpriteRenderer on the same
// object. Without a suit it is hidden.
class CardIconView : public Component {
public:
    CardSuit suit = CardSuit::BLANK; // of the template
    CardValue value = CardValue::BLANK;
    bool isSmall = false; // the sign that decks draw for small places

    void Init(CardSuit newSuit);
    void OnInstantiate() override;

private:
    void Draw();
};

} // namespace pino
