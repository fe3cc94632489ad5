/*
 * Draws card backs and table cloths in six colour themes, both as SVG text and as finished PNG or
 * JPEG files in memory. A card back is the built-in drawing with its two reds replaced, then
 * rendered by SDL_image; a large cloth is computed pixel by pixel. Surfaces free themselves, and a
 * failure in SDL is thrown as a runtime_error with its message. Numbers start at 1, and one
 * outside the themes throws too.
 */
#include "practice/pictures/Pictures.h"

#include <SDL.h>
#include <SDL_image.h>
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <fmt/format.h>
#include <memory>
#include <stdexcept>
#include <vector>

#include "base/AssetFiles.h"

namespace pino::practice::pictures {

namespace {

// Channels run from 0 to 255 but are kept as floats, so that shading is rounded only once, when a
// pixel is written. 0x14533c gives 20, 83 and 60.
struct Colour {
    float red, green, blue;

    constexpr explicit Colour(std::uint32_t rgb = 0)
        : red(float(rgb >> 16 & 255)), green(float(rgb >> 8 & 255)), blue(float(rgb & 255)) {}
    // Capped at 255, since a brighter value wouldn't fit the byte it ends in. There is no lower
    // bound, so factors must not be negative.
    Colour operator*(float factor) const {
        Colour result;
        result.red = std::min(red * factor, 255.f);
        result.green = std::min(green * factor, 255.f);
        result.blue = std::min(blue * factor, 255.f);
        return result;
    }
};

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

Surface MakeSurface(int width, int height) {
    Surface surface(SDL_CreateRGBSurfaceWithFormat(0, width, height, 24, SDL_PIXELFORMAT_RGB24),
                    SDL_FreeSurface);
    if (!surface) throw std::runtime_error(SDL_GetError());
    return surface;
}

// Asks `colourAt` for each pixel, row by row from the top.
template <class F>
Surface Draw(int width, int height, F colourAt) {
    Surface surface = MakeSurface(width, height);
    for (int y = 0; y < height; ++y) {
        // Rows may be padded, so each one starts at a multiple of the pitch and not where the last
        // one ended.
        auto* pixel = static_cast<Uint8*>(surface->pixels) + y * surface->pitch;
        for (int x = 0; x < width; ++x) {
            const Colour colour = colourAt(x, y);
            for (const float part : {colour.red, colour.green, colour.blue}) *pixel++ = Uint8(part + 0.5f);
        }
    }
    return surface;
}

template <class F>
std::string Save(const Surface& surface, F save) {
    // The buffer can't grow while SDL writes, so it starts with four bytes for each pixel and some
    // room for headers: 960 x 600 gives 2,369,536 bytes. It is cut to the written length
    // afterwards.
    std::string bytes(std::size_t(surface->w) * surface->h * 4 + 65536, '\0');
    SDL_RWops* target = SDL_RWFromMem(bytes.data(), int(bytes.size()));
    const bool isSaved = target && save(surface.get(), target) == 0;
    // The position has to be read before the target is closed.
    if (isSaved) bytes.resize(std::size_t(SDL_RWtell(target)));
    if (target) SDL_RWclose(target);
    if (!isSaved) throw std::runtime_error(SDL_GetError());
    return bytes;
}

std::string SavePng(const Surface& surface) {
    // The 0 leaves the target open, because Save still needs it and closes it itself.
    return Save(surface, [](SDL_Surface* from, SDL_RWops* to) { return IMG_SavePNG_RW(from, to, 0); });
}

// Cloths and card backs share their colours.
constexpr std::array<std::uint32_t, COUNT> themes{0x7c2f2a, 0x14533c, 0x28466b, 0x5a3763, 0x6b4a1f, 0x2f5d62};

std::uint32_t ClothTheme(int number) {
    // Swaps the first and third theme: cloth 1 has themes[2], cloth 2 themes[1], and from 4 on
    // cloths and card backs agree.
    constexpr std::array<std::size_t, COUNT> order{2, 1, 0, 3, 4, 5}; // the usual table, 2, is green
    // Number 0 wraps to a huge index, which at() turns down by throwing.
    return themes[order.at(std::size_t(number - 1))];
}

} // namespace

std::string CardBackSvg(int number) {
    // The built-in card back with the theme's colour in place of its own.
    std::string svg = ReadFile(AssetPath("decks/german/card_back.svg")).value();
    const Colour theme(themes.at(std::size_t(number - 1)));
    const auto replace = [&](std::string_view old, Colour colour) {
        // "#", six digits and the closing zero.
        char text[8];
        SDL_snprintf(text, sizeof text, "#%02x%02x%02x", unsigned(colour.red), unsigned(colour.green),
                     unsigned(colour.blue));
        // Goes on behind the new text. Theme 1 puts "#7c2f2a" in place of itself, and searching
        // from the same spot would never end.
        for (auto at = svg.find(old); at != svg.npos; at = svg.find(old, at + 7)) svg.replace(at, 7, text);
    };
    // The lighter red becomes the theme, brightened by a quarter: 0x7c2f2a gives "#9b3a34", with
    // fractions cut off.
    replace("#93423a", theme * 1.25f);
    replace("#7c2f2a", theme);
    return svg;
}

std::string CardBack(int number) {
    const std::string svg = CardBackSvg(number);
    // Reads straight from `svg`, which therefore has to live until the picture is loaded.
    SDL_RWops* source = SDL_RWFromConstMem(svg.data(), int(svg.size()));
    // Width 0 lets the width follow from the height of 408 in the drawing's own proportions.
    const Surface surface(IMG_LoadSizedSVG_RW(source, 0, 408), SDL_FreeSurface);
    SDL_RWclose(source);
    if (!surface) throw std::runtime_error(SDL_GetError());
    return SavePng(surface);
}

std::string TableClothSvg(int number) {
    const std::uint32_t theme = ClothTheme(number);
    // Six digits with leading zeros, as a shorter number would be another colour or none.
    return fmt::format("<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 192 120' width='192' height='120'>"
                       "<rect width='192' height='120' fill='#{:06x}'/>"
                       "<ellipse cx='96' cy='60' rx='76' ry='42' fill='#ffffff' fill-opacity='0.09'/>"
                       "<ellipse cx='96' cy='60' rx='46' ry='24' fill='#ffffff' fill-opacity='0.09'/></svg>",
                       theme);
}

std::string TableCloth(int number) {
    const Colour theme(ClothTheme(number));
    constexpr int width = 960, height = 600;
    const Surface cloth = Draw(width, height, [&](int x, int y) {
        const float dx = float(x) / width - 0.5f, dy = float(y) / height - 0.5f;
        // A light above the middle, and the grain of the cloth.
        const auto grain = float((x * 7919 + y * 104729 + x * y * 31) % 17) / 17 - 0.5f;
        // The factor is 1.1 in the middle and 1.1 - 0.9 * 0.5 = 0.65 in the corners; the grain
        // moves it by at most 0.015. It depends only on the position, so a cloth looks the same
        // each time.
        return theme * (1.1f - 0.9f * (dx * dx + dy * dy) + 0.03f * grain);
    });
    return Save(cloth, [](SDL_Surface* from, SDL_RWops* to) { return IMG_SaveJPG_RW(from, to, 0, 90); });
}

} // namespace pino::practice::pictures
