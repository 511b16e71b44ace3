/*
 * Queues groups of entries and writes them to the current CloudStore in one background routine.
 * Callers add to the shared list through write, which starts writeAll if it isn't running;
 * writeAll waits until the store is idle, then synchronises, saves the entries in order and
 * synchronises again.
 */
#include "vekworks/core/CloudMirror.h"

#include <algorithm>

#include "vekworks/core/CloudStore.h"

namespace Vek {

struct CloudMirror::Running {
    Running() { isRunning = true; }
    ~Running() {
        // Runs however writeAll ends, so a later write can start it again; groups left over
        // without a store are dropped.
        isRunning = false;
        waiting.clear();
    }
};

void CloudMirror::wait(Group group, bool isNewer) {
    const auto same =
        std::ranges::find_if(waiting, [&](const Group& other) { return other.front().key == group.front().key; });
    if (same == waiting.end())
        waiting.push_back(std::move(group));
    else if (isNewer)
        *same = std::move(group);
}

void CloudMirror::write(Group group) {
    if (!CloudStore::current || group.empty()) return;
    wait(std::move(group), true);
    if (!isRunning) Engine::Tasks::start(writeAll(), Engine::Tasks::Failure::Ignored);
}

Engine::Routine CloudMirror::writeAll() {
    const Running running;
    while (!waiting.empty()) {
        co_await Engine::until([] { return !CloudStore::current || !CloudStore::current->isSynchronizing(); });
        CloudStore* cloud = CloudStore::current;
        if (!cloud) break;
        // Taken out before the awaits, because write can change the list meanwhile.
        const Group group = std::move(waiting.front());
        waiting.erase(waiting.begin());
        bool metAnother = false;
        try {
            co_await write(*cloud, group);
        } catch (const std::exception&) {
            // Somebody else's; only that is worth another try.
            metAnother = cloud == CloudStore::current && cloud->isSynchronizing();
        }
        // If a group with the same first key was queued during the attempt, that newer one stays
        // and this one is dropped.
        if (metAnother) wait(group, false);
    }
}

Engine::Routine CloudMirror::write(CloudStore& cloud, const Group& group) {
    co_await cloud.synchronize();
    for (const Entry& entry : group) {
        if (const auto* text = std::get_if<std::string>(&entry.value))
            co_await cloud.saveString(entry.key, *text);
        else
            co_await cloud.saveBool(entry.key, std::get<bool>(entry.value));
    }
    co_await cloud.synchronize();
}

}
