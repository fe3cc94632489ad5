#pragma once
#include <string>
#include <string_view>

namespace pino {

// Digests as lower-case hexadecimal digits.
std::string Sha256(std::string_view bytes);
// Only where a peer asks for it: it protects nothing.
std::string Md5(std::string_view bytes);

// For passwords, salts, sessions and tokens. Throws when the system has no randomness to give.
class SecureRandom {
public:
    static std::string Bytes(int count);
    // a-z and A-Z, each as likely as the others.
    static std::string Letters(int count);
};

} // namespace pino
