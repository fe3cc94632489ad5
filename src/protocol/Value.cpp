/*
 * Holds typed values, looks them up and prints them. A Value wraps one variant, and arrays and
 * objects hold further Values, so a message forms a tree. The reading templates in the header
 * fetch entries through At, describe them through Place and report misfits through the two
 * throwing functions here. The printer at the end walks the same tree recursively and writes it as
 * text.
 */
#include "protocol/Value.h"

#include <algorithm>
#include <fmt/format.h>
#include <ostream>

namespace pino {

namespace protocol_detail {

// The numbers arrive as doubles, so a Long beyond 2^53 may appear rounded in the text; the check
// itself was made in the exact type.
void ThrowOutOfRange(const std::string& place, double value, double min, double max) {
    throw ProtocolError(fmt::format("{}: {} is not within {} and {}", place, value, min, max));
}

// A null pointer means the entry is missing and reads "nothing", while a stored null reads "null".
// Asking TypedArray{2} for a Short at 0 gives "element 0: expected short, found int".
void ThrowWrongType(const std::string& place, std::size_t expectedIndex, const Value* found) {
    throw ProtocolError(fmt::format("{}: expected {}, found {}", place, Value::TypeName(expectedIndex),
                                    found ? found->TypeName() : "nothing"));
}

} // namespace protocol_detail

// --- Value

Value::Value() = default;
Value::Value(const Value& other) = default;
Value::Value(Value&& other) noexcept = default;
Value& Value::operator=(const Value& other) = default;
Value& Value::operator=(Value&& other) noexcept = default;
Value::~Value() = default;
// Variants compare the type before the content, so Value(2) and Value(Short(2)) differ.
bool operator==(const Value& a, const Value& b) {
    return a.variant == b.variant;
}

// --- TypedArray

TypedArray::TypedArray(std::initializer_list<Value> list) : values(list) {}

// Taking the value by copy lets an element of this same array be added, even when push_back moves
// the storage.
TypedArray& TypedArray::Add(Value value) {
    values.push_back(std::move(value));
    return *this;
}

void TypedArray::Reserve(std::size_t count) {
    values.reserve(count);
}
std::size_t TypedArray::Size() const {
    return values.size();
}
// The pointer leads into the vector, so an Add that makes it grow leaves it dangling.
const Value* TypedArray::At(std::size_t index) const {
    return index < values.size() ? &values[index] : nullptr;
}
const Value* TypedArray::begin() const {
    return values.data();
}
const Value* TypedArray::end() const {
    return values.data() + values.size();
}
bool operator==(const TypedArray& a, const TypedArray& b) {
    return a.values == b.values;
}
std::string TypedArray::Place(std::size_t index) {
    return fmt::format("element {}", index);
}

// --- TypedObject

TypedObject::TypedObject(std::initializer_list<Entry> list) : entries(list) {}

// A replaced value keeps its old position: setting a, b and a again leaves the order a, b.
TypedObject& TypedObject::Set(std::string_view name, Value value) {
    const auto entry = std::ranges::find(entries, name, &Entry::first);
    if (entry == entries.end())
        entries.emplace_back(name, std::move(value));
    else
        entry->second = std::move(value);
    return *this;
}

std::size_t TypedObject::Size() const {
    return entries.size();
}

const Value* TypedObject::At(std::string_view name) const {
    // The list constructor keeps duplicate names; the search runs from the front, so the first one
    // is found.
    const auto entry = std::ranges::find(entries, name, &Entry::first);
    return entry == entries.end() ? nullptr : &entry->second;
}

const TypedObject::Entry* TypedObject::begin() const {
    return entries.data();
}
const TypedObject::Entry* TypedObject::end() const {
    return entries.data() + entries.size();
}
// Order counts: the same entries set in another order make an unequal object.
bool operator==(const TypedObject& a, const TypedObject& b) {
    return a.entries == b.entries;
}
std::string TypedObject::Place(std::string_view name) {
    return fmt::format("\"{}\"", name);
}

// --- Value

const char* Value::TypeName(std::size_t index) {
    static constexpr const char* names[] = {
        "null",        "bool",       "byte",       "short",       "int",          "long",
        "float",       "double",     "text",       "byte array",  "short array",  "int array",
        "float array", "text array", "bool array", "typed array", "typed object", "record"};
    // Checks the number of names only. A type inserted into the variant needs its name at the same
    // position, or errors name the wrong type.
    static_assert(std::size(names) == std::variant_size_v<Variant>);
    return names[index];
}

// --- For tests

namespace {

struct Printer {
    std::ostream& out;

    void operator()(std::monostate) { out << "null"; }
    void operator()(bool value) { out << (value ? "true" : "false"); }
    // Byte is an unsigned char, which the stream would write as a character without the cast.
    void operator()(Byte value) { out << "Byte(" << int(value) << ')'; }
    void operator()(Short value) { out << "Short(" << value << ')'; }
    void operator()(Int value) { out << value; }
    void operator()(Long value) { out << "Long(" << value << ')'; }
    void operator()(float value) { out << value << 'f'; }
    void operator()(double value) { out << value; }
    void operator()(const Utf& value) { out << '"' << value << '"'; }
    template <class T>
    void operator()(const std::vector<T>& list) {
        out << Value(list).TypeName();
        // A vector<bool> may hand out a proxy instead of a bool; the cast makes the overload for T
        // the one that is called.
        List(
            '{', list, [&](const auto& item) { (*this)(static_cast<T>(item)); }, '}');
    }
    void operator()(const TypedArray& array) {
        List(
            '[', array, [&](const Value& item) { std::visit(*this, item.Get()); }, ']');
    }
    void operator()(const TypedObject& object) {
        const auto print = [&](const TypedObject::Entry& entry) {
            out << entry.first << ": ";
            std::visit(*this, entry.second.Get());
        };
        List('{', object, print, '}');
    }
    void operator()(const Record& record) {
        // The fields go through the overload for objects, giving for example Card{suit: Short(2)}.
        out << record.type;
        (*this)(record.fields);
    }

private:
    template <class L, class F>
    void List(char open, const L& list, F print, char close) {
        const char* separator = "";
        out << open;
        for (const auto& item : list) {
            out << separator;
            print(item);
            separator = ", ";
        }
        out << close;
    }
};

} // namespace

void PrintTo(const Value& value, std::ostream* out) {
    std::visit(Printer{*out}, value.variant);
}
void PrintTo(const TypedArray& array, std::ostream* out) {
    Printer{*out}(array);
}
void PrintTo(const TypedObject& object, std::ostream* out) {
    Printer{*out}(object);
}

} // namespace pino
