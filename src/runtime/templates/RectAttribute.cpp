/*
 * Turns one line of text into anchors, pivot, position and size. The first word picks the shape,
 * and the count of numbers behind it decides between a box of fixed size and a strip along an
 * edge, or whether there are margins. What fits no shape throws.
 */
#include "runtime/templates/RectAttribute.h"

#include <sstream>
#include <stdexcept>

namespace pino {

namespace {

struct Side {
    std::string_view name;
    Vec2 anchor;
};
// Fractions of the parent, from its lower left corner.
constexpr Side sides[] = {{"center", {0.5f, 0.5f}}, {"top", {0.5f, 1}},      {"bottom", {0.5f, 0}},
                          {"left", {0, 0.5f}},      {"right", {1, 0.5f}},    {"top-left", {0, 1}},
                          {"top-right", {1, 1}},    {"bottom-left", {0, 0}}, {"bottom-right", {1, 0}}};

} // namespace

RectSettings ParseRect(const std::string& text) {
    std::istringstream words(text);
    std::string kind;
    words >> kind;
    std::vector<float> numbers;
    for (float number; words >> number;) numbers.push_back(number);
    const auto fail = [&] { throw std::invalid_argument("\"" + text + "\" is no rectangle"); };
    if (!words.eof()) fail();

    // The numbers from `first` on as margins: one for all sides, or left, bottom, right, top.
    const auto stretch = [&](Vec2 anchorMin, Vec2 anchorMax, std::size_t first) {
        RectSettings result{anchorMin, anchorMax, {0.5f, 0.5f}, {}, {}};
        // `first` must not lie past the end, or the unsigned count wraps; callers check how many
        // numbers there are.
        const std::size_t count = numbers.size() - first;
        // Margins point inwards, so right and top are subtracted: "fill 10 20 10 0" gives the
        // offsets 10, 20 and -10, 0.
        if (count == 1)
            result.SetOffsets({numbers[first], numbers[first]}, {-numbers[first], -numbers[first]});
        else if (count == 4)
            result.SetOffsets({numbers[first], numbers[first + 1]},
                              {-numbers[first + 2], -numbers[first + 3]});
        else if (count != 0)
            fail();
        return result;
    };
    if (kind == "fill") return stretch({0, 0}, {1, 1}, 0);
    if (kind == "area" && numbers.size() >= 4)
        return stretch({numbers[0], numbers[1]}, {numbers[2], numbers[3]}, 4);

    for (const Side& side : sides) {
        if (side.name != kind) continue;
        if (numbers.size() == 2 || numbers.size() == 4) {
            const Vec2 place = numbers.size() == 4 ? Vec2{numbers[2], numbers[3]} : Vec2();
            // The pivot is the anchor too, so a box at "top-left" touches that corner from inside.
            return {side.anchor, side.anchor, side.anchor, place, {numbers[0], numbers[1]}};
        }
        // Corners have no 0.5 in their anchor; the center has two and is ruled out by name.
        const bool isEdge = side.anchor.x == 0.5f || side.anchor.y == 0.5f;
        if (kind == "center" || !isEdge || (numbers.size() != 1 && numbers.size() != 5)) break;
        // A strip along one side.
        const bool isHorizontal = side.anchor.x == 0.5f;
        const float thickness = numbers[0];
        RectSettings strip = isHorizontal ? stretch({0, side.anchor.y}, {1, side.anchor.y}, 1)
                                          : stretch({side.anchor.x, 0}, {side.anchor.x, 1}, 1);
        // For "top 40 10" the margins give min (10, 10) and max (-10, -10); then min.y becomes -10
        // - 40 = -50. Thickness thus replaces the margin opposite the edge.
        Vec2 min = strip.OffsetMin(), max = strip.OffsetMax();
        if (isHorizontal)
            (side.anchor.y == 0 ? max.y : min.y) = side.anchor.y == 0 ? min.y + thickness : max.y - thickness;
        else
            (side.anchor.x == 0 ? max.x : min.x) = side.anchor.x == 0 ? min.x + thickness : max.x - thickness;
        // Offsets are put back after the pivot has changed, so the strip keeps its edges.
        strip.pivot = side.anchor;
        strip.SetOffsets(min, max);
        return strip;
    }
    fail();
    return {};
}

} // namespace pino
