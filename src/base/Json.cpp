/*
 * Reads JSON of uncertain shape without throwing on bad text. ParseJson first scans the raw text
 * against the limits, so that the parser builds nothing from input that is too deep or too large.
 * The readers then build on each other: whole numbers go through ToNumber, which takes strings
 * through ToText.
 */
#include "base/Json.h"

#include <cmath>
#include <limits>
#include <nlohmann/json.hpp>

#include "base/Encoding.h"
#include "base/Limits.h"

namespace pino {

namespace {

// Beyond it, copying or writing a value could end the program: both go as deep as the value does.
constexpr int mostDepth = 64;
constexpr std::size_t mostValues = 1 << 20;

bool IsWithinLimits(std::string_view text) {
    ReadingLimit limit(mostDepth, mostValues);
    // Brackets and commas within strings do not count. A backslash there skips the next character,
    // so an escaped quote does not end the string.
    bool isInText = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (c == '"')
            isInText = !isInText;
        else if (isInText)
            i += c == '\\';
        else if (c == '[' || c == '{') {
            // One for the list or object and one for each comma: [1,2,3] counts 3.
            if (!limit.Enter() || !limit.Count()) return false;
        } else if (c == ']' || c == '}')
            limit.Leave();
        else if (c == ',' && !limit.Count())
            return false;
    }
    return true;
}

} // namespace

Json ParseJson(std::string_view text) {
    return IsWithinLimits(text) ? Json::parse(text, nullptr, false) : Json(Json::value_t::discarded);
}

std::string ToText(const Json& value) {
    if (value.is_string()) return value.get<std::string>();
    return value.is_primitive() && !value.is_null() ? value.dump() : "";
}

double ToNumber(const Json& value) {
    if (value.is_boolean()) return value.get<bool>();
    if (value.is_number()) return value.get<double>();
    const std::string text = ToText(value);
    double number = 0;
    // The whole text has to be a number: "12 points" gives 0, and so does "1e999", which is
    // infinite. Null, lists and objects come as empty text and keep the 0.
    return ReadDecimal(text, number).empty() && std::isfinite(number) ? number : 0;
}

int ToInt(const Json& value) {
    using Limits = std::numeric_limits<int>;
    // Clamped first, since converting a double outside the range of int is undefined.
    return static_cast<int>(std::clamp<double>(ToNumber(value), Limits::min(), Limits::max()));
}

const Json& Member(const Json& object, std::string_view name) {
    // Static, because callers get a reference to it.
    static const Json none;
    if (!object.is_object()) return none;
    const auto found = object.find(name);
    return found == object.end() ? none : *found;
}

bool ReadBool(const Json& object, std::string_view name) {
    const Json& value = Member(object, name);
    // A true is already 1 as a number; only the word needs the comparison.
    return ToNumber(value) != 0 || ToText(value) == "true";
}

} // namespace pino
