#include "engine/platform/Memory.h"

#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <bit>
#include <cerrno>
#include <cstdint>
#include <cstdlib>
#include <utility>

namespace Engine::Memory {

namespace {

constexpr int megabyte = 1 << 20;
constexpr uintptr_t largePage = 2 * megabyte;

}

void begin() {
    static bool isTaken = false;
    if (isTaken) return;
    isTaken = true;
    mallopt(M_ARENA_MAX, 1);  // memory in per-thread arenas would never be returned
    mallopt(M_MMAP_THRESHOLD, 32 * megabyte);
    mallopt(M_TRIM_THRESHOLD, 128 * megabyte);
    mallopt(M_TOP_PAD, 64 * megabyte);
    void* first = std::malloc(largePage);
    mallopt(M_TOP_PAD, megabyte);
    const uintptr_t from = reinterpret_cast<uintptr_t>(first) / largePage * largePage + largePage;
    const uintptr_t to = reinterpret_cast<uintptr_t>(sbrk(0)) / largePage * largePage;
    if (from < to) madvise(reinterpret_cast<void*>(from), to - from, MADV_HUGEPAGE);
    std::free(first);
}

void giveBack() {
    static bool isDone = false;
    if (std::exchange(isDone, true)) return;
    mallopt(M_MMAP_THRESHOLD, megabyte);
    malloc_trim(0);
}

}

/// Replaces the C library's function, from which software renderers take the memory of a texture before they clear it.
/// Large ones get huge pages: page by page, a background would take longer than a frame.
extern "C" int posix_memalign(void** result, size_t alignment, size_t size) noexcept {
    using Engine::Memory::largePage;
    if (alignment < sizeof(void*) || !std::has_single_bit(alignment)) return EINVAL;
    const bool isLarge = size >= 2 * largePage;
    void* block = memalign(isLarge ? std::max(alignment, largePage) : alignment, size);
    if (!block) return ENOMEM;
    if (isLarge) madvise(block, size, MADV_HUGEPAGE);
    *result = block;
    return 0;
}
