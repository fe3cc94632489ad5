/*
 * Computes SHA-256 and MD5 digests as hex text and draws random bytes, all through OpenSSL, and
 * throws when the library reports a failure.
 */
#include "base/Crypto.h"

#include <openssl/evp.h>
#include <openssl/rand.h>
#include <stdexcept>

#include "base/Encoding.h"

namespace pino {

namespace {

std::string Digest(const EVP_MD* kind, std::string_view bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int size = 0;
    if (EVP_Digest(bytes.data(), bytes.size(), digest, &size, kind, nullptr) != 1) {
        throw std::runtime_error("this system cannot compute the digest");
    }
    // OpenSSL has set size: 32 bytes for SHA-256 become 64 characters, 16 for MD5 become 32.
    return ToHex({reinterpret_cast<const char*>(digest), size});
}

} // namespace

std::string Sha256(std::string_view bytes) {
    return Digest(EVP_sha256(), bytes);
}
std::string Md5(std::string_view bytes) {
    return Digest(EVP_md5(), bytes);
}

std::string SecureRandom::Bytes(int count) {
    // A negative count gives an empty string.
    std::string bytes(std::max(count, 0), '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), int(bytes.size())) != 1) {
        throw std::runtime_error("no secure random numbers");
    }
    return bytes;
}

} // namespace pino
