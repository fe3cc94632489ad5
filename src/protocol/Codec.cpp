/*
 * Turns a TypedObject into bytes and back, with the same layout and limits in both directions.
 * ValueEncoder is a visitor that appends to one string; ValueDecoder consumes a view from the
 * front and picks a reader by the type number before each value. Arrays and objects recurse
 * through Tagged and ReadValue, while a Budget made for each call counts depth and values. A
 * failure throws a ProtocolError and gives no partial result; the encoder or decoder ends with it.
 */
#include "protocol/Codec.h"

#include <array>
#include <bit>
#include <cmath>
#include <type_traits>

#include "base/Encoding.h"
#include "base/Limits.h"

namespace pino {

namespace {

// bool is left out because it has its own encoding, one byte of 0 or 1, and its own check on
// reading.
template <class T>
concept Number = std::is_arithmetic_v<T> && !std::same_as<T, bool>;

// std::bit_cast needs a type of exactly the same size, and an unsigned one keeps sign bits out of
// the shifts.
template <std::size_t size>
using Bits =
    std::conditional_t<size == 1, std::uint8_t,
                       std::conditional_t<size == 2, std::uint16_t,
                                          std::conditional_t<size == 4, std::uint32_t, std::uint64_t>>>;

// What both directions limit.
class Budget {
public:
    void Enter() {
        if (!limit.Enter()) throw ProtocolError("message nested too deeply");
    }
    void Leave() { limit.Leave(); }
    void CountValue() {
        if (!limit.Count()) throw ProtocolError("message with too many values");
    }

private:
    ReadingLimit limit{maxMessageDepth, maxMessageValues};
};

class ValueEncoder {
public:
    std::string bytes;

    void operator()(std::monostate) {}
    void operator()(bool value) { (*this)(Byte(value)); }
    template <Number T>
    void operator()(T value) {
        if constexpr (std::is_floating_point_v<T>) {
            if (!std::isfinite(value)) throw ProtocolError("number that is not finite");
        }
        const auto bits = std::bit_cast<Bits<sizeof(T)>>(value);
        char buffer[sizeof(T)];
        // Highest byte first: the Int 258 is 0x102, so the shifts by 24, 16, 8 and 0 give 00 00 01
        // 02.
        for (std::size_t i = 0; i < sizeof(T); ++i) buffer[i] = char(bits >> 8 * (sizeof(T) - 1 - i));
        bytes.append(buffer, sizeof(T));
        CheckSize();
    }
    void operator()(const Utf& text) {
        if (!IsUtf8(text)) throw ProtocolError("text that is not UTF-8");
        Count(text.size());
        bytes += text;
        CheckSize();
    }
    template <class T>
    void operator()(const std::vector<T>& list) {
        Count(list.size());
        // The items carry no type number and are not counted as values. The cast turns a proxy,
        // which a std::vector<bool> may yield, into a plain T, so that the right overload is
        // chosen.
        for (const auto& item : list) (*this)(static_cast<const T&>(item));
    }
    void operator()(const TypedArray& array) {
        budget.Enter();
        Count(array.Size());
        for (const Value& value : array) Tagged(value);
        budget.Leave();
    }
    void operator()(const TypedObject& object) {
        budget.Enter();
        Count(object.Size());
        // A name has no type number. As outermost object, {"is": Byte(1)} takes 12 bytes: count 4,
        // name length 4, name 2, type 1, value 1.
        for (const auto& [name, value] : object) {
            (*this)(name);
            Tagged(value);
        }
        budget.Leave();
    }
    void operator()(const Record& record) {
        (*this)(record.type);
        (*this)(record.fields);
    }

private:
    void Tagged(const Value& value) {
        budget.CountValue();
        // The number is the position in Value::Variant, so reordering its alternatives changes the
        // format.
        bytes += char(value.Get().index());
        std::visit(*this, value.Get());
    }
    void Count(std::size_t count) {
        // This also guards the cast below: 4194304 fits an Int, a larger size might not.
        if (count > maxMessageSize) throw ProtocolError("message too long");
        (*this)(Int(count));
    }
    void CheckSize() const {
        if (bytes.size() > maxMessageSize) throw ProtocolError("message too long");
    }

    Budget budget;
};

} // namespace

class ValueDecoder {
public:
    explicit ValueDecoder(std::string_view bytes) : rest(bytes) {}

    template <class T>
    auto Read() -> std::conditional_t<std::same_as<T, std::monostate>, std::nullptr_t, T>;
    bool IsAtEnd() const { return rest.empty(); }

private:
    std::string_view Take(std::size_t size) {
        if (size > rest.size()) throw ProtocolError("message cut short");
        const auto taken = rest.substr(0, size);
        rest.remove_prefix(size);
        return taken;
    }
    // Each item takes at least `itemSize` bytes, so a wrong count is found before memory is asked for.
    std::size_t ReadCount(std::size_t itemSize) {
        // As unsigned, a negative count such as -1 becomes 4294967295 and fails the next test.
        const auto count = std::bit_cast<std::uint32_t>(Read<Int>());
        // Dividing avoids the overflow that a product could have. With 10 bytes left and items of
        // 4 bytes, 10 / 4 allows 2, so a count of 3 throws.
        if (count > rest.size() / itemSize) throw ProtocolError("message cut short");
        return count;
    }
    Value ReadValue();

    std::string_view rest;
    Budget budget;
};

template <class T>
auto ValueDecoder::Read() -> std::conditional_t<std::same_as<T, std::monostate>, std::nullptr_t, T> {
    if constexpr (std::same_as<T, std::monostate>) {
        return nullptr;
    } else if constexpr (std::same_as<T, bool>) {
        const Byte value = Read<Byte>();
        if (value > 1) throw ProtocolError("neither true nor false");
        return value == 1;
    } else if constexpr (Number<T>) {
        Bits<sizeof(T)> bits = 0;
        // The cast to std::uint8_t keeps a char above 127 from being sign-extended over the bytes
        // already read.
        for (const char byte : Take(sizeof(T))) {
            bits = Bits<sizeof(T)>(std::uint64_t(bits) << 8 | static_cast<std::uint8_t>(byte));
        }
        const T value = std::bit_cast<T>(bits);
        if constexpr (std::is_floating_point_v<T>) {
            if (!std::isfinite(value)) throw ProtocolError("number that is not finite");
        }
        return value;
    } else if constexpr (std::same_as<T, Utf>) {
        const auto text = Take(ReadCount(1));
        if (!IsUtf8(text)) throw ProtocolError("text that is not UTF-8");
        return Utf(text);
    } else if constexpr (std::same_as<T, TypedArray>) {
        budget.Enter();
        TypedArray array;
        const std::size_t count = ReadCount(1);
        array.Reserve(std::min<std::size_t>(count, 64)); // a short message must not ask for much memory
        for (std::size_t i = 0; i < count; ++i) array.Add(ReadValue());
        budget.Leave();
        return array;
    } else if constexpr (std::same_as<T, TypedObject>) {
        budget.Enter();
        TypedObject object;
        // An entry takes at least 5 bytes: 4 for the length of its name and 1 for the type of its
        // value.
        const std::size_t count = ReadCount(5);
        for (std::size_t i = 0; i < count; ++i) {
            // A statement of its own, since the order in which arguments are evaluated is not
            // fixed and the name comes first in the bytes.
            Utf name = Read<Utf>();
            object.entries.emplace_back(std::move(name), ReadValue());
        }
        budget.Leave();
        return object;
    } else if constexpr (std::same_as<T, Record>) {
        Utf type = Read<Utf>();
        return {std::move(type), Read<TypedObject>()};
    } else {
        using Item = typename T::value_type;
        // The size in the message, not in memory: even an empty text takes its 4-byte count.
        constexpr std::size_t itemSize = std::same_as<Item, Utf> ? sizeof(Int) : sizeof(Item);
        T list(ReadCount(itemSize));
        for (std::size_t i = 0; i < list.size(); ++i) list[i] = Read<Item>();
        return list;
    }
}

template <std::size_t... types>
constexpr auto ReadersOf(std::index_sequence<types...>) {
    using Reader = Value (*)(ValueDecoder&);
    // One captureless lambda per alternative, in the variant's order, so a type number indexes its
    // reader directly.
    return std::array<Reader, sizeof...(types)>{[](ValueDecoder& decoder) -> Value {
        return decoder.Read<std::variant_alternative_t<types, Value::Variant>>();
    }...};
}

Value ValueDecoder::ReadValue() {
    static constexpr auto readers =
        ReadersOf(std::make_index_sequence<std::variant_size_v<Value::Variant>>());
    budget.CountValue();
    const Byte type = Read<Byte>();
    if (type >= readers.size()) throw ProtocolError("value of an unknown type");
    return readers[type](*this);
}

std::string Encode(const TypedObject& object) {
    ValueEncoder encoder;
    // The outermost object goes without a type number, as Decode expects.
    encoder(object);
    return std::move(encoder.bytes);
}

TypedObject Decode(std::string_view bytes) {
    if (bytes.size() > maxMessageSize) throw ProtocolError("message too long");
    ValueDecoder decoder(bytes);
    auto object = decoder.Read<TypedObject>();
    if (!decoder.IsAtEnd()) throw ProtocolError("message with something behind its end");
    return object;
}

} // namespace pino
