#pragma once
#include <cstddef>

namespace pino {

// As std::calloc, to be freed by std::free. Large blocks come zeroed from the system, and cost nothing until they are used.
void* AllocateZeroed(std::size_t size);

// Large blocks take a while when they are first written to. Any thread can have that done before, also while others write.
void FetchMemory(void* begin, std::size_t size);

// Takes from the system what a lobby and a table need, so that no frame waits for it.
void ReserveMemory();

} // namespace pino
