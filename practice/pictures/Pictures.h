#pragma once
#include <string>
#include <string_view>

namespace pino::pictures {

// An animal dressed for an evening of cards, round, of 128 x 128 pixels, as PNG: always the same for the same number and name.
std::string Avatar(unsigned number, std::string_view name, bool hasPremium);
// The back of a card as PNG; the number chooses its colour.
std::string CardBack(int number, int width, int height);
// The cloth of a table as JPEG; the number chooses its colour.
std::string TableCloth(int number);
// How many card backs and cloths there are, numbered from 1.
inline constexpr int COUNT = 6;

} // namespace pino::pictures
