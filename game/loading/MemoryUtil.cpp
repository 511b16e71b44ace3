/*
 * Unloads unused assets, returns free heap memory to the system and measures the heap in reports
 * that can be subtracted. The async form waits for frames in between, the immediate one does it in
 * one call.
 */
#include "game/loading/MemoryUtil.h"

#include <malloc.h>

#include "engine/files/Assets.h"
#include "engine/frame/Time.h"

namespace Qarn {

Engine::Routine MemoryUtil::CleanMemoryAsync(std::string /*label*/) {
    if (!cleanMemoryEnabled) co_return;
    Engine::Assets::unloadUnused();
    co_await Engine::nextFrame();  // destroyed objects are freed at the end of the frame
    co_await Engine::nextFrame();
    malloc_trim(0);
    co_await Engine::nextFrame();
}

void MemoryUtil::CleanMemoryImmediate(const std::string& /*label*/) {
    if (!cleanMemoryEnabled) return;
    Engine::Assets::unloadUnused();
    malloc_trim(0);
}

MemoryUtil::Report MemoryUtil::Report::Create(const std::string& name) {
    const struct mallinfo2 heap = mallinfo2();
    // hblkhd counts blocks mapped outside the arena: 300 in use, 500 in the arena and 200 mapped
    // give 300, 500 and 700.
    return {name, Engine::Time::real(), int64_t(heap.uordblks), int64_t(heap.uordblks + heap.hblkhd),
            int64_t(heap.arena + heap.hblkhd)};
}

MemoryUtil::Report MemoryUtil::Report::Delta(const Report& left, const Report& right) {
    return {left.name + " - " + right.name, left.time - right.time, left.managed - right.managed,
            left.allocated - right.allocated, left.reserved - right.reserved};
}

}
