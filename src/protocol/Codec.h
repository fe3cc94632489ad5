#pragma once
#include <cstddef>
#include <string>
#include <string_view>

#include "protocol/Value.h"

namespace pino {

// What a message may hold at most; beyond it both directions throw a ProtocolError.
constexpr std::size_t maxMessageSize = 4 << 20;
constexpr int maxMessageDepth = 16;
constexpr std::size_t maxMessageValues = 1 << 19;

// Typed values as bytes: the number of the type, then the value, big-endian; counts take 32 bits. Texts must
// be UTF-8, floating-point numbers finite, and nothing may follow the object.
std::string Encode(const TypedObject& object);
TypedObject Decode(std::string_view bytes);

} // namespace pino
