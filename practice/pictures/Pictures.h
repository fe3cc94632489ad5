#pragma once
#include <string>
#include <string_view>

#include "runtime/draw/Pixels.h"

namespace pino::practice::pictures {

// An animal dressed for an evening of cards, of 128 x 128 pixels: always the same for the same number and name.
Pixels Portrait(unsigned number, std::string_view name);
// A picture as others see it, as PNG of 128 x 128 pixels: cut to a shape, "avts_3", with a frame, "avtf_3_1".
std::string Avatar(const Pixels& picture, const std::string& shape, const std::string& frame, bool hasPremium);
bool IsShape(std::string_view id);
inline constexpr int SHAPES = 6, FRAMES = 3; // frames for each shape

// Small pictures of all items by their ids, as a pack of vector pictures. Besides "avts_3", the shape in white, and
// "avts_3_efx", the light that lies on it.
std::string ItemPack();
// The back of a card as PNG; the number chooses its colour. As large as the cards of all decks here.
std::string CardBack(int number);
// The cloth of a table as JPEG; the number chooses its colour.
std::string TableCloth(int number);
// The same as vector pictures, a cloth as small as a tile.
std::string CardBackSvg(int number);
std::string TableClothSvg(int number);
// How many card backs and cloths there are, numbered from 1.
inline constexpr int COUNT = 6;

} // namespace pino::practice::pictures
