/*
 * Checks that values are read strictly by type, with no conversion from short to int, and that
 * errors name the place, the expected type and what was found.
 */
#include <gmock/gmock.h>

#include "protocol/Value.h"

namespace pino {
namespace {

// Gives the message of a ProtocolError, or an empty text if nothing was thrown; other exceptions
// pass through.
template <class F>
std::string ErrorOf(F read) {
    try {
        read();
    } catch (const ProtocolError& error) {
        return error.what();
    }
    return "";
}

TEST(Value, ReadsOnlyTheExactTypeWithinItsRange) {
    const TypedArray array{Short(2), "secret", nullptr, TypedObject{{"chips", 500}}};
    EXPECT_EQ(array.Get<Short>(0), 2);
    EXPECT_EQ(array.Get<Short>(0, 0, 2), 2);
    EXPECT_EQ(array.Get<TypedObject>(3).Get<Int>("chips"), 500);
    // Find treats null and a missing element alike, but a value of the wrong type is still an
    // error, as the text at 1 shows.
    EXPECT_EQ(array.Find<Utf>(2), nullptr);
    EXPECT_EQ(array.Find<Utf>(9), nullptr);
    EXPECT_EQ(array.GetOr<Int>(9, -1), -1);

    EXPECT_EQ(ErrorOf([&] { array.Get<Int>(0); }), "element 0: expected int, found short");
    EXPECT_EQ(ErrorOf([&] { array.Get<Short>(0, 3, 4); }), "element 0: 2 is not within 3 and 4");
    EXPECT_EQ(ErrorOf([&] { array.Find<Short>(1); }), "element 1: expected short, found text");
    EXPECT_EQ(ErrorOf([&] { array.Get<Short>(4); }), "element 4: expected short, found nothing");
    EXPECT_EQ(ErrorOf([&] { array.Get<TypedObject>(3).Get<Utf>("name"); }),
              "\"name\": expected text, found nothing");
}

TEST(Value, AnArrayIsHeldAsAnElementOrCopied) {
    const TypedArray inner{Byte(3), Byte(0)};
    // Wrapping in Value makes the array one element of a new one; parentheses copy it.
    EXPECT_EQ(TypedArray{Value(inner)}.Get<TypedArray>(0), inner);
    EXPECT_EQ(TypedArray(inner), inner);
}

} // namespace
} // namespace pino
