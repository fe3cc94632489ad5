/*
 * Replaces the global operator new and delete for the whole program, so that each allocation
 * through new raises a counter before malloc serves it.
 */
#include "Allocations.h"

#include <atomic>
#include <cstdlib>
#include <new>

static std::atomic<std::int64_t> count = 0;

std::int64_t pino::Allocations() {
    return count;
}

void* operator new(std::size_t size) {
    count.fetch_add(1, std::memory_order_relaxed);
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept {
    std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept {
    std::free(memory);
}
