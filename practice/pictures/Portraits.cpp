/*
 * Puts together a portrait from a coloured background, clothes, an animal from the asset files and
 * sometimes glasses, a hat or a flower. All choices are computed from the number, with the name
 * able to settle the animal, so nothing has to be stored to get the same portrait again. The parts
 * are pieces of SVG in the same 128 units, joined in the order in which they cover each other and
 * rendered at the end.
 */
#include <array>
#include <fmt/format.h>
#include <span>

#include "base/AssetFiles.h"
#include "practice/pictures/Animals.h"
#include "practice/pictures/Pictures.h"
#include "runtime/draw/Picture.h"

namespace pino::practice::pictures {

namespace {

constexpr int size = 128;

// Eight backgrounds and seven cloths: the lists differ in length, so their colours don't repeat in
// step.
constexpr std::array backs{"#3d7d83", "#b06f57", "#5b7bb8", "#a08a3c", "#8b649e", "#4f9a6e", "#b96b75", "#6d818d"};
constexpr std::array cloths{"#f4ecdc", "#e2b457", "#8d3630", "#2b4f70", "#2d5b42", "#47404f", "#c56f4e"};

std::string DrawAnimal(const char* name) {
    const std::string file = ReadFile(AssetPath(fmt::format("portraits/{}.svg", name))).value();
    // The first '>' has to be the end of the opening svg tag, so the file must begin with that
    // element. A missing file throws at value().
    const auto start = file.find('>') + 1; // without the outer element
    return file.substr(start, file.rfind("</svg>") - start);
}

std::string DrawClothes(unsigned kind, const char* cloth, const char* trim) {
    static constexpr const char* kinds[]{
        // bow tie, scarf, collar
        "<path d='M64 106L46 97V117ZM64 106L82 97V117Z' fill='{0}'/><circle cx='64' cy='107' r='5' fill='{0}'/>",
        "<path d='M36 98Q64 116 92 98L95 108Q64 126 33 108ZM72 108L84 106L88 128H74Z' fill='{0}'/>",
        "<path d='M64 112L44 98L38 110L54 122ZM64 112L84 98L90 110L74 122Z' fill='{0}'/>"};
    // The shoulders are an ellipse around y = 136, below the lower edge, of which only the part
    // from 96 to 128 shows. The format is chosen while running, which fmt accepts only through
    // runtime().
    return fmt::format("<ellipse cx='64' cy='136' rx='52' ry='40' fill='{}'/>", cloth) +
           fmt::format(fmt::runtime(kinds[kind % 3]), trim);
}

// Portrait passes kinds 0 to 5, and 3 to 5 add nothing.
std::string DrawExtra(unsigned kind, float crown, const char* trim) {
    if (kind == 0) // glasses
        return "<g fill='none' stroke='#2b211b' stroke-width='3.2'><circle cx='79' cy='62' r='12'/>"
               "<circle cx='49' cy='62' r='12'/><path d='M61 61q3-3 6 0'/></g>";
    // The brim lies at the animal's crown: 34 for the fox, 46 for the frog, whose head begins
    // lower. The flower below sits 5 units further down.
    if (kind == 1) // hat
        return fmt::format("<g transform='translate(0 {})'><path d='M46 0C45 -26 83 -26 82 0Z' fill='#2c2a33'/>"
                           "<rect x='46' y='-7' width='36' height='6' fill='{}'/>"
                           "<ellipse cx='64' cy='0' rx='26' ry='4.5' fill='#2c2a33'/></g>",
                           crown, trim);
    if (kind == 2) // flower
        return fmt::format("<g transform='translate(86 {})' fill='#fbf3e6'><circle cx='0' cy='-7' r='5.5'/>"
                           "<circle cx='7' cy='-2' r='5.5'/><circle cx='4' cy='6' r='5.5'/><circle cx='-4' cy='6' r='5.5'/>"
                           "<circle cx='-7' cy='-2' r='5.5'/><circle cx='0' cy='0' r='4.5' fill='#e8ab35'/></g>",
                           crown + 5);
    return {};
}

// By the last word of the name; else neighbours are different animals.
const Animal& AnimalOf(unsigned number, std::string_view name) {
    // Without a space rfind gives npos, and adding 1 makes it 0, so the whole name is the word.
    // Case counts: "fox" isn't "Fox".
    const std::string_view word = name.substr(name.rfind(' ') + 1);
    // Stops before the animals without names, whose null pointers must not be compared with text.
    for (const Animal& animal : std::span(ANIMALS).first(NAMED_ANIMALS))
        if (word == animal.german || word == animal.english) return animal;
    return ANIMALS[number % ANIMALS.size()];
}

} // namespace

// Number 17 without a name: round 1, mixed 88, so the owl on backs[4], in cloths[4] with a bow tie
// in cloths[0], and 88 % 6 = 4 adds nothing.
Pixels Portrait(unsigned number, std::string_view name) {
    // What they wear and where they sit changes with each round of animals.
    const unsigned round = number / ANIMALS.size(), mixed = number * 5 + round * 3;
    const Animal& animal = AnimalOf(number, name);
    // One to three places after the cloth's own colour in a list of seven, so that the trim stands
    // out from it.
    const char* trim = cloths[(mixed + 1 + number % 3) % cloths.size()];
    std::string svg = fmt::format("<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 {0} {0}' width='{0}' height='{0}'>"
                                  "<rect width='{0}' height='{0}' fill='{1}'/>",
                                  size, backs[(number * 3 + round) % backs.size()]);
    svg += "<circle cx='64' cy='52' r='54' fill='#fff' fill-opacity='0.13'/>";
    svg += DrawClothes(number + round, cloths[mixed % cloths.size()], trim);
    // Comes after the clothes, so the head covers their upper edge, and before the extras, which
    // lie on top of it.
    svg += DrawAnimal(animal.picture);
    svg += DrawExtra(mixed % 6, animal.crown, trim);
    return DrawSvg(svg + "</svg>", size, size).value();
}

} // namespace pino::practice::pictures
