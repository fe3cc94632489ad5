#pragma once
#include <string>
#include <string_view>

#include "game/cards/Card.h"
#include "game/rules/Melds.h"

namespace pino {

// --- Pictures in the atlas of a deck

std::string PictureName(CardFace card);       // "hearts_01", "blank_0" for a card face down
std::string SmallPictureName(CardFace card);  // "small_hearts_01"
std::string_view SuitName(CardSuit suit);     // "hearts", also the icon; "blank"
std::string SmallSuitIconName(CardSuit suit); // "hearts_small"

// --- Terms for the texts; "" where there is none

std::string_view ValueName(CardValue value); // "ace", "two" ... "joker"

std::string SuitTerm(CardSuit suit);
// Singular for counts up to 1.
std::string ValueTerm(CardValue value, int count = 1);
std::string ShortValueTerm(CardValue value);
std::string GameTypeTerm(PinoGameType game);

// A seat's role in a hand: who opens the bidding, then on in playing order.
enum class HandType { NONE, FOREHAND, MIDDLEHAND, REARHAND, DEALER };
std::string HandTypeTerm(HandType hand);
std::string ShortHandTypeTerm(HandType hand);

std::string MeldTerm(MeldingType type);
// Name the cards of four or eight alike: "A" and "aces", which stands in the text of MeldTerm.
std::string MeldValueTerm(MeldingType type);
std::string MeldCardsTerm(MeldingType type);

CardColor ColorOf(CardSuit suit);

} // namespace pino
