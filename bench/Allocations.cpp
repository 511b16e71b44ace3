/*
 * Replaces the program's global new and delete with malloc and free that keep the counters in
 * Allocations up to date.
 */
#include "Allocations.h"

#include <cstdlib>
#include <new>

void* operator new(size_t size) {
    Allocations::count.fetch_add(1, std::memory_order_relaxed);
    Allocations::kept.fetch_add(1, std::memory_order_relaxed);
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept {
    // Null was never counted, so deleting it must leave `kept` alone.
    if (memory) Allocations::kept.fetch_sub(1, std::memory_order_relaxed);
    std::free(memory);
}
void operator delete(void* memory, size_t) noexcept {
    operator delete(memory);
}
