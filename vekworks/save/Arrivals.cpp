/*
 * Uses a loaded asset at once and queues the others; only the front of the queue is taken, so a
 * slow asset holds back those behind it even if they are loaded.
 */
#include "vekworks/save/Arrivals.h"

#include <utility>

namespace Vek {

void Arrivals::Await(const std::string& address, Use use) {
    const Engine::AssetLoad load = Engine::Assets::loadAsync(address);
    if (load.isDone())
        use(load.result());
    else
        due.push_back({address, load, std::move(use)});
}

/// Using it may name more.
void Arrivals::TakeFirst() {
    const Arrival first = std::move(due.front());
    // Removed before its use runs, because that may add to the queue.
    due.pop_front();
    first.use(first.load.result());
}

void Arrivals::Take() {
    while (!due.empty() && due.front().load.isDone()) TakeFirst();
}

void Arrivals::TakeAll() {
    while (!due.empty()) {
        if (!due.front().load.isDone()) Engine::Assets::load(due.front().address);
        TakeFirst();
    }
}

}
