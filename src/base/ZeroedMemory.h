#pragma once
#include <cstddef>

namespace pino {

// As std::calloc, to be freed by std::free. Large blocks come zeroed from the system, and cost nothing until they are used.
void* AllocateZeroed(std::size_t size);

} // namespace pino
