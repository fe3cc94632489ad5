/*
 * Checks the text codecs and digests against known answers, round trips and malformed input. The
 * functions refuse bad input in different ways: DecodeBase64 throws, ToWhole returns nothing,
 * ReadDecimal hands back what it did not read, and CleanUtf8 repairs.
 */
#include <gtest/gtest.h>

#include "base/Crypto.h"
#include "base/Encoding.h"

namespace pino {
namespace {

TEST(Encoding, Base64) {
    // One, two and three bytes cover the three lengths of fill. The last two cases produce the "/"
    // of the alphabet.
    const std::pair<std::string, std::string> cases[] = {
        {"", ""},        {"f", "Zg=="},       {"fo", "Zm8="},
        {"foo", "Zm9v"}, {"ü?>", "w7w/Pg=="}, {std::string(3, '\xff'), "////"}};
    for (const auto& [plain, encoded] : cases) {
        EXPECT_EQ(EncodeBase64(plain), encoded);
        EXPECT_EQ(DecodeBase64(encoded), plain);
        // Without a "=" find returns npos, and substr then keeps the whole text.
        EXPECT_EQ(DecodeBase64(encoded.substr(0, encoded.find('='))), plain) << "without fill";
    }
    // The alphabet for URLs has "_" where the usual one has "/".
    EXPECT_EQ(DecodeBase64("w7w_Pg"), "ü?>");
    // The bytes are FF and 41. The first is no UTF-8 and becomes the replacement character, the
    // second is "A".
    EXPECT_EQ(DecodeBase64Text("/0E="), "\uFFFDA");
    // A lone character holds only six bits, less than a byte. The others have fill in excess or
    // out of place, or characters outside the alphabet.
    for (const char* wrong : {"a", "Zm9v=", "Zm 9", "====", "Z=g=", "Zm9\xc3"}) {
        EXPECT_THROW(DecodeBase64(wrong), std::invalid_argument) << wrong;
    }
}

TEST(Encoding, Urls) {
    EXPECT_EQ(EscapeUrl("a b+ü&c=~-_.()*\x7f/"), "a%20b%2B%C3%BC%26c%3D~-_.()*%7F%2F");
    // A plus is a space when reading, small hex digits count, and a "%" with nothing behind it
    // stays as it is.
    EXPECT_EQ(UnescapeUrl("a+b%20%2B%c3%BC%"), "a b +ü%");
    std::string all;
    for (int i = 0; i < 256; ++i) all += char(i);
    EXPECT_EQ(UnescapeUrl(EscapeUrl(all)), all);
}

TEST(Encoding, Decimals) {
    const struct {
        // The rest is what stands behind the number. An "e" without digits is no exponent and
        // stays, and where no number begins the whole text is handed back.
        const char *text, *rest;
        double number;
    } cases[] = {{"12", "", 12}, {"-1.5e3", "", -1500}, {".5em", "em", 0.5}, {"2e", "e", 2},
                 {"+1", "+1", 0}, {" 1", " 1", 0},      {"nan", "nan", 0},   {"0x1", "x1", 0}};
    for (const auto& c : cases) {
        double number = 0;
        EXPECT_EQ(ReadDecimal(c.text, number), c.rest) << c.text;
        EXPECT_EQ(number, c.number) << c.text;
    }
}

TEST(Encoding, WholeNumbersAreAllOfTheText) {
    EXPECT_EQ(ToWhole("-12"), -12);
    EXPECT_EQ(ToWhole<std::int64_t>("99999999999"), 99999999999);
    // The last one is too large for the default type, though the line above reads it with 64 bits.
    for (const char* wrong : {"", "+1", " 1", "1 ", "1.5", "0x1", "99999999999"}) EXPECT_FALSE(ToWhole(wrong)) << wrong;
}

TEST(Encoding, Utf8) {
    const std::string text = "aü€🂡b"; // 1, 2, 3 and 4 bytes
    EXPECT_TRUE(IsUtf8(text + "12345678" + text));
    EXPECT_EQ(CountCharacters(text), 5u);
    // The playing card takes two UTF-16 units, so 1+1+1+2+1 makes 6. Four units would cut it in
    // half, and FirstUtf16 stops at three.
    EXPECT_EQ(CountUtf16(text), 6u);
    EXPECT_EQ(FirstCharacters(text, 4), "aü€🂡");
    EXPECT_EQ(FirstUtf16(text, 4), "aü€") << "half of a pair does not fit";
    EXPECT_EQ(FirstUtf16(text, 5), "aü€🂡");
    EXPECT_EQ(FirstUtf16(text, 99), text);
    // Cut, too long, surrogate, beyond the last character, a byte out of place.
    for (const char* wrong :
         {"\xe2\x82", "\xc0\xaf", "\xe0\x80\xaf", "\xed\xa0\x80", "\xf4\x90\x80\x80", "abcdefgh\x80"}) {
        EXPECT_FALSE(IsUtf8(wrong)) << wrong;
        EXPECT_TRUE(IsUtf8(CleanUtf8(wrong)));
    }
    EXPECT_EQ(CleanUtf8("a\xffü"), "a\uFFFDü");
}

TEST(Crypto, DigestsAndSecrets) {
    EXPECT_EQ(Sha256("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    EXPECT_EQ(Md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(SecureRandom::Letters(0), "");
    const std::string letters = SecureRandom::Letters(2000);
    EXPECT_EQ(letters.size(), 2000u);
    // With 2000 letters drawn evenly from 52, the chance that one of them is missing is
    // negligible.
    for (char letter = 'a'; letter <= 'z'; ++letter) {
        EXPECT_NE(letters.find(letter), letters.npos);
        EXPECT_NE(letters.find(char(letter - 'a' + 'A')), letters.npos);
    }
    EXPECT_NE(SecureRandom::Bytes(16), SecureRandom::Bytes(16));
}

} // namespace
} // namespace pino
