/*
 * Gets readable names of types and enumerators out of the texts that the compiler writes for
 * function signatures, and reads names back into values. Name and Find walk the same member list,
 * in which the position of an entry is its number.
 */
#include "wiring/TypeKey.h"

#include <cstdlib>
#include <cxxabi.h>
#include <fmt/format.h>
#include <memory>
#include <string_view>

#include "base/Encoding.h"

namespace pino {

namespace {

std::string_view WithoutNamespace(std::string_view name) {
    // Tried in this order, one after the other, so "pino::{anonymous}::Place" loses both prefixes.
    // Inner namespaces stay: "pino::practice::Player" becomes "practice::Player".
    for (const std::string_view prefix : {"pino::", "{anonymous}::", "(anonymous namespace)::"})
        if (name.starts_with(prefix)) name.remove_prefix(prefix.size());
    return name;
}

} // namespace

std::string TypeKey::Name() const {
    // "constexpr const char* pino::TypeSignature() [with T = pino::IServer]"
    std::string_view text = info->signature;
    text.remove_prefix(text.find("T = ") + 4);
    text.remove_suffix(1);
    return std::string(WithoutNamespace(text));
}

std::string NameOf(const std::type_info& type) {
    int status = 0;
    // The demangled text comes from malloc, hence free as the deleter.
    const std::unique_ptr<char, decltype(&std::free)> text(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
    return std::string(WithoutNamespace(status == 0 ? text.get() : type.name()));
}

std::string EnumValue::Name() const {
    if (type.Info().members && number >= 0) {
        // "... V = {pino::GameEvent::START, (pino::GameEvent)1, ...}]"
        std::string_view text = type.Info().members();
        // 5 skips "V = " and the opening bracket. Number 2 then drops two entries; a number past
        // the end of the list empties the text and leads to the numeric form below.
        text.remove_prefix(text.rfind("V = ") + 5);
        for (int i = 0; i < number && !text.empty(); ++i) {
            const std::size_t comma = text.find(", ");
            text.remove_prefix(comma == text.npos ? text.size() : comma + 2);
        }
        text = WithoutNamespace(text);
        text = text.substr(0, text.find_first_of(",}>"));
        // An entry that starts with a bracket is a cast such as "(pino::GameEvent)1": no
        // enumerator has that number.
        if (!text.empty() && text.front() != '(') return std::string(text);
    }
    return fmt::format("{} {}", type.Name(), number);
}

std::string EnumValue::Member() const {
    const std::string name = Name();
    // Cuts after the last colon or space, whichever form Name gave.
    return name.substr(name.find_last_of(": ") + 1);
}

std::optional<EnumValue> EnumValue::Read(TypeKey enumeration, std::string_view member) {
    if (const auto number = ToWhole(member)) {
        const EnumValue value(enumeration, *number);
        // A space occurs only in the numeric form, so a number without a known name is refused.
        return value.Name().find(' ') == std::string::npos ? std::optional(value) : std::nullopt;
    }
    return Find(enumeration, enumeration.Name() + "::" + ToUpper(std::string(member)));
}

std::optional<EnumValue> EnumValue::Find(TypeKey enumeration, std::string_view name) {
    if (!name.starts_with(enumeration.Name() + "::")) return std::nullopt;
    std::string_view members = enumeration.Info().members();
    members.remove_prefix(members.rfind("V = ") + 5);
    for (int number = 0; !members.empty(); ++number) {
        const std::string_view member = members.substr(0, members.find_first_of(",}>"));
        if (WithoutNamespace(member) == name) return EnumValue(enumeration, number);
        // Two characters for ", " and also for the closing "}]" after the last entry, so the text
        // ends up empty and the loop stops.
        members.remove_prefix(std::min(member.size() + 2, members.size()));
    }
    return std::nullopt;
}

} // namespace pino
