#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace pino {

// What the compiler knows of a type's name, also of one that is only declared.
struct TypeInfo {
    const char* signature;    // of a function that names the type
    const char* (*members)(); // of an enumeration: of a function that names its first values
};

template <class T>
constexpr const char* TypeSignature() {
    return __PRETTY_FUNCTION__;
}
template <class E, E... V>
const char* MemberSignature() {
    return __PRETTY_FUNCTION__;
}
template <class E, int... I>
const char* FirstMembers(std::integer_sequence<int, I...>) {
    return MemberSignature<E, static_cast<E>(I)...>();
}
template <class T>
constexpr TypeInfo MakeTypeInfo() {
    if constexpr (std::is_enum_v<T> && !std::is_convertible_v<T, int>)
        return {TypeSignature<T>(), [] { return FirstMembers<T>(std::make_integer_sequence<int, 128>()); }};
    else
        return {TypeSignature<T>(), nullptr};
}
template <class T>
inline constexpr TypeInfo typeInfo = MakeTypeInfo<T>();

// A type as a value: cheap to compare, readable in the log.
class TypeKey {
public:
    template <class T>
    static constexpr TypeKey Of() {
        return TypeKey(&typeInfo<T>);
    }
    std::string Name() const;
    const TypeInfo& Info() const { return *info; }
    friend bool operator==(TypeKey, TypeKey) = default;

private:
    constexpr explicit TypeKey(const TypeInfo* anInfo) : info(anInfo) {}
    const TypeInfo* info;
};

std::string NameOf(const std::type_info& type);

// A member of any enumeration. Those of different enumerations differ, whatever their numbers.
class EnumValue {
public:
    template <class E>
    requires std::is_enum_v<E>
    constexpr EnumValue(E value) : type(TypeKey::Of<E>()), number(static_cast<int>(value)) {}

    TypeKey Type() const { return type; }
    int Number() const { return number; }
    template <class E>
    std::optional<E> As() const {
        return type == TypeKey::Of<E>() ? std::optional(static_cast<E>(number)) : std::nullopt;
    }
    std::string Name() const; // "GameEvent::START", or "GameEvent 350" for large numbers
    // The member of this name; none for those with large numbers.
    static std::optional<EnumValue> Find(TypeKey enumeration, std::string_view name);
    std::string Member() const; // "START", or "350" for large numbers
    // By its name in any letters, or by its number, as outside texts name members.
    template <class E>
    static std::optional<E> Read(std::string_view member) {
        const auto found = Read(TypeKey::Of<E>(), member);
        return found ? found->template As<E>() : std::nullopt;
    }
    friend bool operator==(EnumValue, EnumValue) = default;

private:
    static std::optional<EnumValue> Read(TypeKey enumeration, std::string_view member);
    EnumValue(TypeKey aType, int aNumber) : type(aType), number(aNumber) {}

    TypeKey type;
    int number;
};

} // namespace pino

template <>
struct std::hash<pino::TypeKey> {
    std::size_t operator()(pino::TypeKey key) const { return std::hash<const void*>()(&key.Info()); }
};
template <>
struct std::hash<pino::EnumValue> {
    std::size_t operator()(pino::EnumValue key) const {
        return std::hash<pino::TypeKey>()(key.Type()) ^
               (static_cast<std::size_t>(key.Number()) * 0x9e3779b97f4a7c15u);
    }
};
