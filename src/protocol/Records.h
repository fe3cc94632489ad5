/*
 * Reads and writes structs as Records without separate code for each struct. A struct names its
 * record in `type` and lists its members in a static Fields; ReadRecord and WriteRecord pass
 * Fields a callback that handles one member at a time. ReadField and WriteField choose by the
 * member's type at compile time and call back into the record functions for nested structs.
 */
#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "protocol/Value.h"

namespace pino {

// Structures that travel by name beside a command; TableRecords.h has them.
//
//     const auto pause = ReadRecord<PauseDTO>(record); // another record or a wrong type is a ProtocolError
//     const Record request = WriteRecord(QuickChatActionDTO{3});
//
// A field that did not arrive keeps its default, unless it is NEEDED.
template <class T>
T ReadRecord(const Record& record);
template <class T>
Record WriteRecord(const T& data);

enum class Presence { OPTIONAL, NEEDED };

namespace protocol_detail {

// Stands before T::type in a record's name, both on writing and in the check on reading.
constexpr std::string_view recordPackage = "de.mholbrin.requests.serialization.";

template <class T>
void ReadField(const Value& value, T& field);
template <class T>
Value WriteField(const T& field);

// Has a Type for vectors alone, which is how the branches below recognize a list.
template <class T>
struct ElementOf {};
template <class T>
struct ElementOf<std::vector<T>> {
    using Type = T;
};

} // namespace protocol_detail

template <class T>
T ReadRecord(const Record& record) {
    using namespace protocol_detail;
    const std::string_view name = record.type;
    // starts_with has to come first: substr throws std::out_of_range when the name is shorter than
    // the prefix.
    if (!name.starts_with(recordPackage) || name.substr(recordPackage.size()) != T::type)
        throw ProtocolError("another record than " + std::string(T::type));
    T data;
    T::Fields(data, [&](std::string_view fieldName, auto& field, Presence presence = Presence::OPTIONAL) {
        const Value* value = record.fields.At(fieldName);
        // Null counts as not arrived: it leaves the default, or throws if the field is NEEDED.
        if (value && !value->IsNull())
            ReadField(*value, field);
        else if (presence == Presence::NEEDED)
            throw ProtocolError(std::string(T::type) + " without " + std::string(fieldName));
    });
    return data;
}

template <class T>
Record WriteRecord(const T& data) {
    using namespace protocol_detail;
    Record record{std::string(recordPackage) + std::string(T::type), {}};
    T::Fields(data, [&](std::string_view fieldName, const auto& field, Presence = Presence::OPTIONAL) {
        // Defaults are written too, and NEEDED has no effect in this direction.
        record.fields.Set(fieldName, WriteField(field));
    });
    return record;
}

namespace protocol_detail {

template <class T>
const T& Expect(const Value& value) {
    if (const T* found = value.As<T>()) return *found;
    ThrowWrongType("a record's field", Value(T()).Get().index(), &value);
}

template <class T>
void ReadField(const Value& value, T& field) {
    // IntArray is a value type too, but as a record's field it goes the way of the lists, element
    // by element.
    if constexpr (ValueType<T> && !std::same_as<T, IntArray>) {
        field = Expect<T>(value);
    } else if constexpr (requires { typename ElementOf<T>::Type; }) {
        // Lists travel as arrays of single values.
        for (const Value& element : Expect<TypedArray>(value)) ReadField(element, field.emplace_back());
    } else if constexpr (requires { field.emplace(); }) {
        // Creates the value inside the optional, then reads into it; ReadRecord has already
        // skipped a null.
        ReadField(value, field.emplace());
    } else {
        field = ReadRecord<T>(Expect<Record>(value));
    }
}

template <class T>
Value WriteField(const T& field) {
    if constexpr (ValueType<T> && !std::same_as<T, IntArray>) {
        return field;
    } else if constexpr (requires { typename ElementOf<T>::Type; }) {
        TypedArray list;
        for (const auto& element : field) list.Add(WriteField(element));
        return list;
    } else if constexpr (requires { field.has_value(); }) {
        // An empty optional becomes null, which ReadRecord takes for a missing field.
        return field ? WriteField(*field) : Value();
    } else {
        return WriteRecord(field);
    }
}

} // namespace protocol_detail

} // namespace pino
