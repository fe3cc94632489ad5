#pragma once
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>

namespace pino {

// Reads answers of a service that writes 12 or "12", true or "1", as it likes. What is missing or does not
// fit reads as empty, 0 or false; everything works on any kind of value.
using Json = nlohmann::json;

// Every text from outside is read by this. What is no JSON, or is nested or counts more than anybody means to write, is a
// discarded value: no object, no list.
Json ParseJson(std::string_view text);

std::string ToText(const Json& value);
double ToNumber(const Json& value);
int ToInt(const Json& value); // cut to a whole number, within the range of int

// The member of an object; null when there is none.
const Json& Member(const Json& object, std::string_view name);
inline std::string ReadText(const Json& object, std::string_view name) {
    return ToText(Member(object, name));
}
inline double ReadNumber(const Json& object, std::string_view name) {
    return ToNumber(Member(object, name));
}
inline int ReadInt(const Json& object, std::string_view name) {
    return ToInt(Member(object, name));
}
// Also for 1 and "1".
bool ReadBool(const Json& object, std::string_view name);

} // namespace pino
