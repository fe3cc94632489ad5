#pragma once
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <iosfwd>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace pino {

// What the game server and the client tell each other is a tree of typed values:
//
//     server->Send(ServerCommandTypes::PLAY_CARD, TypedArray{Short(2), Short(11)});
//     const auto suit = arguments.Get<Short>(0, 0, 3);    // must be a short from 0 to 3
//
// The width of a number is part of the message: 2 is an int, Short(2) a short.
using Byte = std::uint8_t;
using Short = std::int16_t;
using Int = std::int32_t;
using Long = std::int64_t;
using Utf = std::string; // UTF-8
using ByteArray = std::vector<Byte>;
using ShortArray = std::vector<Short>;
using IntArray = std::vector<Int>;
using FloatArray = std::vector<float>;
using UtfArray = std::vector<Utf>;
using BoolArray = std::vector<bool>;

class Value;

// A message that is not what it should be. Its text names the place and the types, never what a text contained.
class ProtocolError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

namespace protocol_detail {
[[noreturn]] void ThrowOutOfRange(const std::string& place, double value, double min, double max);
} // namespace protocol_detail

// Reading shared by TypedArray (by position) and TypedObject (by name). Everything that does not fit throws a
// ProtocolError, which ends the message.
template <class Container, class Key>
class TypedReader {
public:
    // The value, which must be there and of exactly this type.
    template <class T>
    const T& Get(Key key) const;
    // A number that must lie within both bounds.
    template <class T>
    T Get(Key key, std::type_identity_t<T> min, std::type_identity_t<T> max) const {
        const T number = Get<T>(key);
        if (!(number >= min && number <= max)) {
            protocol_detail::ThrowOutOfRange(Container::Place(key), static_cast<double>(number),
                                             static_cast<double>(min), static_cast<double>(max));
        }
        return number;
    }
    // None when the value is missing or null; of another type it is an error all the same.
    template <class T>
    const T* Find(Key key) const;
    template <class T>
    T GetOr(Key key, T fallback) const {
        const T* found = Find<T>(key);
        return found ? *found : std::move(fallback);
    }
    bool Has(Key key) const { return static_cast<const Container&>(*this).At(key) != nullptr; }

protected:
    ~TypedReader() = default;
    TypedReader() = default;
    TypedReader(const TypedReader&) = default;
    TypedReader& operator=(const TypedReader&) = default;
};

// Values by position.
class TypedArray : public TypedReader<TypedArray, std::size_t> {
public:
    TypedArray() = default;
    TypedArray(std::initializer_list<Value> list);
    // To one compiler TypedArray{other} holds the other array, to the next it is a copy. So neither is accepted:
    // write TypedArray{Value(other)} or TypedArray(other).
    TypedArray(std::initializer_list<TypedArray> list) = delete;

    TypedArray& Add(Value value);
    void Reserve(std::size_t count);
    std::size_t Size() const;
    bool IsEmpty() const { return Size() == 0; }
    // None beyond the end.
    const Value* At(std::size_t index) const;
    const Value* begin() const;
    const Value* end() const;
    friend bool operator==(const TypedArray& a, const TypedArray& b);

    static std::string Place(std::size_t index);

private:
    std::vector<Value> values;
};

// Values by name, in the order in which they were set.
class TypedObject : public TypedReader<TypedObject, std::string_view> {
public:
    using Entry = std::pair<std::string, Value>;

    TypedObject() = default;
    TypedObject(std::initializer_list<Entry> list);

    // Replaces the value when the name is there already.
    TypedObject& Set(std::string_view name, Value value);
    std::size_t Size() const;
    bool IsEmpty() const { return Size() == 0; }
    const Value* At(std::string_view name) const;
    const Entry* begin() const;
    const Entry* end() const;
    friend bool operator==(const TypedObject& a, const TypedObject& b);

    static std::string Place(std::string_view name);

private:
    friend class ValueDecoder;
    std::vector<Entry> entries;
};

// An object of a class that both sides know by its full name.
struct Record {
    std::string type;
    TypedObject fields;
    friend bool operator==(const Record&, const Record&) = default;
};

template <class T, class... Types>
concept OneOf = (std::same_as<T, Types> || ...);

template <class T>
concept ValueType = OneOf<T, bool, Byte, Short, Int, Long, float, double, Utf, ByteArray, ShortArray,
                          IntArray, FloatArray, UtfArray, BoolArray, TypedArray, TypedObject, Record>;

class Value {
public:
    // In this order the types are numbered on the wire.
    using Variant =
        std::variant<std::monostate, bool, Byte, Short, Int, Long, float, double, Utf, ByteArray, ShortArray,
                     IntArray, FloatArray, UtfArray, BoolArray, TypedArray, TypedObject, Record>;

    // In Value.cpp, so that not every file compiles what seventeen types need for them.
    Value();
    Value(const Value& other);
    Value(Value&& other) noexcept;
    Value& operator=(const Value& other);
    Value& operator=(Value&& other) noexcept;
    ~Value();

    Value(std::nullptr_t) : Value() {}
    Value(const char* text) : variant(Utf(text)) {}
    Value(std::string_view text) : variant(Utf(text)) {}
    // Only these very types: an enumeration or a size must say how wide it travels.
    template <class T>
    requires ValueType<std::remove_cvref_t<T>> Value(T&& value) : variant(std::forward<T>(value)) {}

    bool IsNull() const { return variant.index() == 0; }
    template <ValueType T>
    const T* As() const {
        return std::get_if<T>(&variant);
    }
    const Variant& Get() const { return variant; }
    // The place of T among the types.
    template <ValueType T>
    static constexpr std::size_t IndexOf() {
        return []<class... Types>(std::variant<Types...>*) {
            std::size_t index = 0;
            (void)((std::same_as<T, Types> || (++index, false)) || ...);
            return index;
        }(static_cast<Variant*>(nullptr));
    }
    const char* TypeName() const { return TypeName(variant.index()); }
    static const char* TypeName(std::size_t index);
    friend bool operator==(const Value& a, const Value& b);
    // For tests that fail. Messages hold secrets: never write one to a log.
    friend void PrintTo(const Value& value, std::ostream* out);

private:
    Variant variant;
};

void PrintTo(const TypedArray& array, std::ostream* out);
void PrintTo(const TypedObject& object, std::ostream* out);

namespace protocol_detail {
[[noreturn]] void ThrowWrongType(const std::string& place, std::size_t expectedIndex, const Value* found);
} // namespace protocol_detail

template <class Container, class Key>
template <class T>
const T* TypedReader<Container, Key>::Find(Key key) const {
    static_assert(ValueType<T>);
    const Value* value = static_cast<const Container&>(*this).At(key);
    if (!value || value->IsNull()) return nullptr;
    const T* found = value->template As<T>();
    if (!found) protocol_detail::ThrowWrongType(Container::Place(key), Value::IndexOf<T>(), value);
    return found;
}

template <class Container, class Key>
template <class T>
const T& TypedReader<Container, Key>::Get(Key key) const {
    const T* found = Find<T>(key);
    if (!found) {
        protocol_detail::ThrowWrongType(Container::Place(key), Value::IndexOf<T>(),
                                        static_cast<const Container&>(*this).At(key));
    }
    return *found;
}

} // namespace pino
