/*
 * Cuts players' pictures to a shape, lays frames around them and draws the small pictures of
 * items. Everything is put together as SVG text from the same six outlines, wrapped into a
 * document and, for avatars, turned into pixels. Ids carry the choice: the digit after the first
 * underscore is the shape, the last character of a frame's id is its metal.
 */
#include <array>
#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include "practice/pictures/Pictures.h"
#include "runtime/draw/Picture.h"

namespace pino::practice::pictures {

namespace {

// Both the units of the outlines and the pixels of the finished avatar.
constexpr int side = 128;

// Circle, square, honeycomb, shield, octagon, leaf.
constexpr std::array<const char*, SHAPES> shapes{
    "M64 2A62 62 0 1 0 64 126A62 62 0 1 0 64 2Z",
    "M30 4H98Q124 4 124 30V98Q124 124 98 124H30Q4 124 4 98V30Q4 4 30 4Z",
    "M64 2L119 33V95L64 126L9 95V33Z",
    "M8 8H120V66C120 98 92 116 64 126C36 116 8 98 8 66Z",
    "M39 4H89L124 39V89L89 124H39L4 89V39Z",
    "M4 4H76Q124 4 124 52V124H52Q4 124 4 76Z"};
// Frame 1 has the first metal, hence the index frame - 1.
constexpr std::array<const char*, FRAMES> metals{"#b8794a", "#ccd3db", "#f0c04e"};

std::string Wrap(const std::string& content) {
    return fmt::format("<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 {0} {0}' width='{0}' height='{0}'>{1}</svg>", side, content);
}

// The number behind the first underscore; none for what is no such id.
std::optional<std::size_t> ShapeOf(std::string_view id) {
    // Only one digit is read: "avts_3" and "avtf_3_1" both give 3. A character below '0' gives a
    // negative number and is turned down like one that is too large.
    const auto at = id.find('_');
    if (at == id.npos || at + 1 >= id.size()) return {};
    const int number = id[at + 1] - '0';
    return number >= 0 && number < SHAPES ? std::optional(std::size_t(number)) : std::nullopt;
}

// Half a stroke lies outside its outline, so the ring is shrunk about the middle: the circle's
// edge at 2 moves to 64 - 62 * 0.95 = 5.1, and a stroke of 8 then begins at 1.3, still within the
// picture.
std::string Ring(std::size_t shape, const char* colour, int width, double opacity = 1) {
    return fmt::format("<g transform='translate(64 64) scale(.95) translate(-64 -64)'><path d='{}' fill='none' stroke='{}' "
                       "stroke-width='{}' stroke-opacity='{}' stroke-linejoin='round'/></g>",
                       shapes[shape], colour, width, opacity);
}

std::string DrawFrame(std::string_view id) {
    const auto shape = ShapeOf(id);
    const int frame = id.back() - '0';
    // "avtf_0_0" ends here, as frame 0 has no metal; the empty text tells Avatar that there is no
    // frame.
    if (!shape || frame < 1 || frame > FRAMES) return {};
    // The dark ring is wider by 4, so 2 units of it show on either side of the metal. Frames 2 and
    // 3 get a thin light line on top.
    std::string rings = Ring(*shape, "#2b211b", 12) + Ring(*shape, metals[std::size_t(frame - 1)], 8);
    if (frame > 1) rings += Ring(*shape, "#fffbe8", 1);
    return rings;
}

std::string DrawShape(std::size_t shape, const char* colour = "#fff") {
    return fmt::format("<path d='{}' fill='{}'/>", shapes[shape], colour);
}

// Somebody in that shape, for who has no picture, or where none is meant.
std::string DrawSomebody(std::size_t shape) {
    return DrawShape(shape, "#4f7d7a") + "<g fill='#e9dcc3'><circle cx='64' cy='49' r='19'/>"
                                         "<path d='M64 74C43 74 31 84 29 97Q45 107 64 107T99 97C97 84 85 74 64 74Z'/></g>";
}

// On what lies below it.
void Cover(Pixels& picture, const Pixels& above) {
    // Both pictures need the same size, with four bytes for each pixel and alpha last.
    for (std::size_t i = 0; i < picture.data.size(); i += 4) {
        // Colours aren't multiplied by alpha, so the sum is divided out again. Half covering over
        // an opaque pixel gives alpha 0.5, rest 0.5, sum 1: an even mix. Where both are clear the
        // sum is 0, and the colour is left as it is.
        const float alpha = above.data[i + 3] / 255.f, rest = picture.data[i + 3] / 255.f * (1 - alpha), sum = alpha + rest;
        for (std::size_t c = 0; c < 3 && sum > 0; ++c)
            picture.data[i + c] = std::uint8_t((above.data[i + c] * alpha + picture.data[i + c] * rest) / sum + 0.5f);
        picture.data[i + 3] = std::uint8_t(sum * 255 + 0.5f);
    }
}

} // namespace

// Five characters and one digit, so "avts_5" passes while "avts_6" and "avts_12" don't.
bool IsShape(std::string_view id) { return id.starts_with("avts_") && id.size() == 6 && ShapeOf(id); }

std::string Avatar(const Pixels& picture, const std::string& shape, const std::string& frame, bool hasPremium) {
    // A shape that can't be read becomes the circle.
    const std::size_t number = ShapeOf(shape).value_or(0);
    Pixels cut = Masked(Scaled(picture, side, side), DrawSvg(Wrap(DrawShape(number)), side, side).value());
    std::string rings = DrawFrame(frame);
    // The premium ring shows only where no frame is worn, and follows the shape of the cut, not
    // the frame's id.
    if (rings.empty() && hasPremium) rings = Ring(number, "#f0c04e", 6);
    if (!rings.empty()) Cover(cut, DrawSvg(Wrap(rings), side, side).value());
    return EncodePng(cut);
}

// Makes 43 entries: 6 card backs, 6 cloths, 5 for each of the 6 shapes, and the crossed-out ring
// for no frame.
std::string ItemPack() {
    nlohmann::json pack;
    for (int i = 1; i <= COUNT; ++i) {
        pack[fmt::format("cb_{}", i)] = CardBackSvg(i);
        pack[fmt::format("tbl_{}", i)] = TableClothSvg(i);
    }
    for (std::size_t shape = 0; shape < shapes.size(); ++shape) {
        const std::string id = fmt::format("avts_{}", shape);
        pack[id] = Wrap(DrawSomebody(shape));
        pack[id + "_efx"] = Wrap(Ring(shape, "#000000", 8, 0.15));
        for (int frame = 1; frame <= FRAMES; ++frame) {
            // The id is built first and then read back by DrawFrame, so key and picture can't
            // disagree.
            const std::string frameId = fmt::format("avtf_{}_{}", shape, frame);
            pack[frameId] = Wrap(DrawFrame(frameId));
        }
    }
    pack["avtf_0_0"] = Wrap(Ring(0, "#8a7a66", 3) + "<path d='M23 105L105 23' stroke='#8a7a66' stroke-width='3'/>"); // none
    return pack.dump();
}

} // namespace pino::practice::pictures
