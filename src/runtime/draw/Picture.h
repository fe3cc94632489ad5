#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "runtime/Geometry.h"
#include "runtime/draw/Pixels.h"

namespace pino {

struct Sprite;

// --- Files. Pictures may come from anywhere: what is no picture, or claims to be too large, gives none.

// PNG or JPEG. One of more pixels is not unpacked: a small file can hold a picture that fills the memory.
constexpr std::int64_t mostPixels = 32 << 20;
std::optional<Pixels> DecodePicture(std::string_view file, std::int64_t most = mostPixels);
std::string EncodePng(const Pixels& picture);
std::string EncodeJpeg(const Pixels& picture, int quality = 99); // transparency is lost
bool WritePng(const Pixels& picture, const std::filesystem::path& file);

// A vector picture: its own size, and its pixels at any other.
std::optional<Vec2> SvgSize(std::string_view file);
std::optional<Pixels> DrawSvg(const std::string& file, int width, int height);

// --- Changes

Pixels Scaled(const Pixels& picture, int width, int height);
// The longer side becomes `side`, the other one follows.
Pixels ScaledTo(const Pixels& picture, int side);
Pixels Cropped(const Pixels& picture, int x, int y, int width, int height); // from the top left
Pixels CroppedToSquare(const Pixels& picture);                              // its middle
// The mask's transparency in place of the picture's own; nothing when they differ in size.
Pixels Masked(const Pixels& picture, const Pixels& mask);
// As it looks on white paper.
Pixels WithoutAlpha(Pixels picture);
// A copy of what a sprite shows.
Pixels PixelsOf(const Sprite& sprite);

} // namespace pino
