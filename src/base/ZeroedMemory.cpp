#include "base/ZeroedMemory.h"

#include <cstdint>
#include <cstdlib>
#ifdef __GLIBC__
#include <malloc.h>
#include <sys/mman.h>
#endif

namespace pino {

#ifdef __GLIBC__
namespace {

constexpr std::size_t hugePage = 2 << 20, page = 4 << 10, largeBlock = 4 * hugePage;

// In large pieces, or the first use holds up a frame: the system may need longer for a piece than the program.
void UseHugePages(void* block, std::size_t size) {
    const auto begin = reinterpret_cast<std::uintptr_t>(block) / page * page; // what the library notes lies before the block
    const auto start = (begin + hugePage - 1) / hugePage * hugePage, end = (begin + size + page) / hugePage * hugePage;
    if (end > start) madvise(reinterpret_cast<void*>(start), end - start, MADV_HUGEPAGE);
}

} // namespace
#endif

void* AllocateZeroed(std::size_t size) {
#ifdef __GLIBC__
    // Left to itself it keeps large blocks after their first use, and clears them by hand the next time.
    [[maybe_unused]] static const int isFixed = mallopt(M_MMAP_THRESHOLD, largeBlock);
    if (size < largeBlock) return std::calloc(size, 1);
    size = (size + page + hugePage - 1) / hugePage * hugePage - page; // then it begins with a huge page
    void* block = std::calloc(size, 1);
    if (block) UseHugePages(block, size);
    return block;
#else
    return std::calloc(size, 1);
#endif
}

void FetchMemory([[maybe_unused]] void* begin, [[maybe_unused]] std::size_t size) {
#if defined(__GLIBC__) && defined(MADV_POPULATE_WRITE)
    const auto start = reinterpret_cast<std::uintptr_t>(begin) / page * page;
    madvise(reinterpret_cast<void*>(start), size / page * page, MADV_POPULATE_WRITE); // older systems do nothing
#endif
}

void ReserveMemory() {
#ifdef __GLIBC__
    constexpr std::size_t enough = 24 << 20, most = 32 << 20; // the library takes no more than that for a small block
    mallopt(M_TRIM_THRESHOLD, 2 * most);                      // what a screen leaves serves the next one
    mallopt(M_MMAP_THRESHOLD, most);
    void* block = std::malloc(enough);
    mallopt(M_MMAP_THRESHOLD, largeBlock);
    if (!block) return;
    UseHugePages(block, enough - page);
    for (std::size_t i = 0; i < enough; i += page) static_cast<volatile char*>(block)[i] = 0;
    std::free(block);
#endif
}

} // namespace pino
