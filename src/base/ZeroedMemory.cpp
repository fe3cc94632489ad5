#include "base/ZeroedMemory.h"

#include <cstdint>
#include <cstdlib>
#ifdef __GLIBC__
#include <malloc.h>
#include <sys/mman.h>
#endif

namespace pino {

void* AllocateZeroed(std::size_t size) {
#ifdef __GLIBC__
    // Left to itself it keeps large blocks after their first use, and clears them by hand the next time.
    [[maybe_unused]] static const int isFixed = mallopt(M_MMAP_THRESHOLD, 8 << 20);
    constexpr std::size_t hugePage = 2 << 20;
    void* block = std::calloc(size, 1);
    if (block && size >= 4 * hugePage) { // in large pieces, or their first use holds up a frame
        const auto start = (reinterpret_cast<std::uintptr_t>(block) + hugePage - 1) / hugePage * hugePage;
        madvise(reinterpret_cast<void*>(start), (size - hugePage) / hugePage * hugePage, MADV_HUGEPAGE);
    }
    return block;
#else
    return std::calloc(size, 1);
#endif
}

} // namespace pino
