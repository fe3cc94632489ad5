/*
 * Makes hex digests and random bytes for the browser client. Both hashes share one template, which
 * runs the library's begin, add and end steps.
 */
#include "base/Crypto.h"

#include <md5.h>
#include <sha2.h>
#include <stdexcept>
#include <unistd.h>

#include "base/Encoding.h"

namespace pino {

namespace {

// Context is deduced from the three functions, so they must belong to the same algorithm, and size
// must be its digest length.
template <class Context>
std::string Digest(std::string_view bytes, void (*begin)(Context*), void (*add)(Context*, const std::uint8_t*, std::size_t),
                   void (*end)(std::uint8_t*, Context*), std::size_t size) {
    Context context;
    std::string digest(size, '\0');
    begin(&context);
    add(&context, reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size());
    end(reinterpret_cast<std::uint8_t*>(digest.data()), &context);
    return ToHex(digest);
}

} // namespace

std::string Sha256(std::string_view bytes) {
    return Digest(bytes, SHA256Init, SHA256Update, SHA256Final, SHA256_DIGEST_LENGTH);
}
std::string Md5(std::string_view bytes) {
    return Digest(bytes, MD5Init, MD5Update, MD5Final, MD5_DIGEST_LENGTH);
}

std::string SecureRandom::Bytes(int count) {
    // getentropy refuses more than 256 bytes a call: 600 are fetched as 256, 256 and 88. A
    // negative count gives an empty string.
    constexpr int most = 256; // at once
    std::string bytes(std::max(count, 0), '\0');
    for (int at = 0; at < count; at += most)
        if (getentropy(bytes.data() + at, std::min(most, count - at)) != 0) throw std::runtime_error("no secure random numbers");
    return bytes;
}

} // namespace pino
