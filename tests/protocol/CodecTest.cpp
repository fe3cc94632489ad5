/*
 * Checks that Encode and Decode are exact opposites and share the same limits. Messages holding
 * many kinds of value must come back equal, and whatever one side refuses the other must not
 * produce. Broken input, whether cut, built by hand or changed at random, may end in nothing but a
 * ProtocolError or a valid message.
 */
#include <gtest/gtest.h>
#include <limits>
#include <random>

#include "protocol/Codec.h"

namespace pino {
namespace {

// Uses the ends of the number ranges, empty arrays, an empty key and text beyond ASCII, where
// mistakes in width, sign or length would show.
TypedObject OneOfEach() {
    return {{"null", nullptr},
            {"bool", true},
            {"byte", Byte(255)},
            {"short", Short(-32768)},
            {"int", std::numeric_limits<Int>::min()},
            {"long", std::numeric_limits<Long>::max()},
            {"float", -1.5f},
            {"double", 0.1},
            {"text", "Ünal ♥ 🂡"},
            {"bytes", ByteArray{3, 0, 1, 9}},
            {"shorts", ShortArray{-1, 2}},
            {"ints", IntArray{1, 6}},
            {"floats", FloatArray{0.5f}},
            {"texts", UtfArray{"", "a"}},
            {"bools", BoolArray{true, false, true}},
            {"", TypedArray{Short(2), TypedArray{}, TypedArray{TypedObject{{"a", 1}}}}},
            {"serializedObject", Record{"some.Type", {{"playerIndex", 2}, {"none", nullptr}}}}};
}

// The outermost object counts as a level: 1 gives an empty object, 3 gives two objects nested
// inside it.
TypedObject Nested(int levels) {
    TypedObject object;
    for (int i = 1; i < levels; ++i) object = TypedObject{{"in", object}};
    return object;
}

TEST(Codec, KeepsEveryTypeAndWidth) {
    const TypedObject message = OneOfEach();
    EXPECT_EQ(Decode(Encode(message)), message);
    EXPECT_EQ(Decode(Encode(Nested(maxMessageDepth))), Nested(maxMessageDepth));
}

TEST(Codec, RefusesToWriteWhatItWouldNotRead) {
    // These are one level too many, a text that fills the whole size limit and leaves no room for
    // its key, a byte that is not UTF-8, and a number that is not one.
    for (const TypedObject& message :
         {Nested(maxMessageDepth + 1), TypedObject{{"a", Utf(maxMessageSize, 'a')}},
          TypedObject{{"a", "\xff"}}, TypedObject{{"a", std::numeric_limits<double>::quiet_NaN()}}}) {
        EXPECT_THROW(Encode(message), ProtocolError);
    }
}

TEST(Codec, RefusesEveryCutMessageAndWrongParts) {
    const std::string bytes = Encode(OneOfEach());
    // No beginning of a message may pass for a complete one, not even the empty one.
    for (std::size_t size = 0; size < bytes.size(); ++size) {
        EXPECT_THROW(Decode(std::string_view(bytes).substr(0, size)), ProtocolError) << size;
    }
    EXPECT_THROW(Decode(bytes + '\0'), ProtocolError);
    EXPECT_THROW(Decode(std::string(maxMessageSize + 1, '\0')), ProtocolError);

    // The length 9 is given because the text contains zero bytes: four for the count, four for the
    // length of the name, one for the name.
    const std::string start("\0\0\0\1\0\0\0\1a", 9); // one value, named a
    using namespace std::string_literals;
    for (const std::string& value : {"\x12"s, "\x01\x02"s, "\x0f\xff\xff\xff\xff"s, "\x06\x7f\x80\0\0"s}) {
        EXPECT_THROW(Decode(start + value), ProtocolError) << testing::PrintToString(value);
    }
    std::string deep = start;
    // Each piece opens another array with one element. The depth has to be checked on the way
    // down, or 100'000 levels could exhaust the stack of a recursive decoder.
    for (int i = 0; i < 100'000; ++i) deep += "\x0f\0\0\0\1"s;
    EXPECT_THROW(Decode(deep), ProtocolError);
}

// Whatever arrives is either refused or a message like any other.
TEST(Codec, SurvivesMutatedMessages) {
    const std::string original = Encode(OneOfEach());
    // The fixed seed makes each run try the same changes, so a failure can be repeated.
    std::mt19937 random(1);
    int accepted = 0;
    for (int i = 0; i < 200'000; ++i) {
        std::string bytes = original;
        for (int changes = 1 + random() % 4; changes > 0; --changes) {
            const std::size_t place = random() % bytes.size();
            switch (random() % 4) {
                case 0:
                    bytes[place] = char(random());
                    break;
                case 1:
                    bytes[place] ^= char(1 << random() % 8);
                    break;
                case 2:
                    bytes.erase(place, 1 + random() % 8);
                    break;
                default:
                    bytes.insert(place, bytes.substr(random() % bytes.size(), random() % 40));
            }
            // The next round would take a remainder by the size, which must not be 0.
            if (bytes.empty()) break;
        }
        try {
            const TypedObject message = Decode(bytes);
            ++accepted;
            // An accepted message must encode to the very bytes it came from, so there is one
            // spelling for each. Sampling by index keeps the test short.
            if (i % 16 == 0) {
                ASSERT_EQ(Encode(message), bytes);
            }
        } catch (const ProtocolError&) {
        }
    }
    // Makes sure that enough changed messages were accepted for the comparison above to mean
    // something.
    EXPECT_GT(accepted, 1000);
}

} // namespace
} // namespace pino
