/*
 * Draws bytes from Bytes and turns them into letters, drawing again for each byte it had to throw
 * away.
 */
#include "base/Crypto.h"

namespace pino {

std::string SecureRandom::Letters(int count) {
    static constexpr std::string_view letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ";
    // 256 / 52 * 52 is 208. Bytes from 208 on are dropped, or the first 48 letters would come up
    // more often.
    constexpr std::size_t evenlyDivisible = 256 / letters.size() * letters.size();
    std::string text;
    while (int(text.size()) < count) {
        for (const char byte : Bytes(count - int(text.size()))) {
            const auto number = static_cast<unsigned char>(byte);
            if (number < evenlyDivisible) text += letters[number % letters.size()];
        }
    }
    return text;
}

} // namespace pino
