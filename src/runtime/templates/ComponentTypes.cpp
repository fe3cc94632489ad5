/*
 * Turns attribute texts into values for objects and components, one overload for each type. Those
 * made of floats share Numbers, which checks the count, so they can index without asking again;
 * colours are left to the theme.
 */
#include "runtime/templates/ComponentTypes.h"

#include <sstream>

#include "runtime/templates/Theme.h"

namespace pino {

namespace {

// All numbers in the text; throws when something else stands there or their count is none of `counts`.
std::vector<float> Numbers(const std::string& text, std::initializer_list<std::size_t> counts) {
    std::istringstream stream(text);
    std::vector<float> numbers;
    for (float number; stream >> number;) numbers.push_back(number);
    // Reading ends at the first thing that is no number: "3, 4" stops at the comma, before the
    // end, and throws. An empty text gives no numbers, a count that no caller allows.
    if (!stream.eof() || std::find(counts.begin(), counts.end(), numbers.size()) == counts.end())
        throw std::invalid_argument("unexpected numbers \"" + text + "\"");
    return numbers;
}

} // namespace

void ParseAttribute(const std::string& text, World&, std::string& value) {
    value = text;
}
void ParseAttribute(const std::string& text, World&, float& value) {
    value = Numbers(text, {1})[0];
}
void ParseAttribute(const std::string& text, World&, int& value) {
    std::size_t end = 0;
    value = text.empty() ? 0 : std::stoi(text, &end);
    // An empty text leaves `end` at 0; "12px" leaves it at 2 of 4.
    if (end == 0 || end != text.size()) throw std::invalid_argument("\"" + text + "\" is no whole number");
}
void ParseAttribute(const std::string& text, World&, bool& value) {
    if (text != "true" && text != "false")
        throw std::invalid_argument("\"" + text + "\" is neither true nor false");
    value = text == "true";
}
void ParseAttribute(const std::string& text, World&, Vec2& value) {
    const auto numbers = Numbers(text, {1, 2});
    // With one number, back() is the first again.
    value = {numbers[0], numbers.back()};
}
void ParseAttribute(const std::string& text, World&, Vec3& value) {
    const auto numbers = Numbers(text, {1, 2, 3});
    // Two numbers keep the z that came in: "2 3" read into a scale of 1 1 1 gives 2 3 1.
    value = numbers.size() == 1 ? Vec3(numbers[0], numbers[0], numbers[0])
                                : Vec3(numbers[0], numbers[1], numbers.size() == 3 ? numbers[2] : value.z);
}
void ParseAttribute(const std::string& text, World&, Border& value) {
    const auto n = Numbers(text, {1, 4});
    value = n.size() == 1 ? Border{n[0], n[0], n[0], n[0]} : Border{n[0], n[1], n[2], n[3]};
}
void ParseAttribute(const std::string& text, World& world, Color& value) {
    value = world.System<Theme>().GetColor(text);
}

} // namespace pino
