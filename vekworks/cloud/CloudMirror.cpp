/*
 * Writes queued groups to the cloud store from one coroutine. A call adds its group to the shared
 * queue and starts the coroutine unless it is running. The coroutine waits until the store is
 * idle, takes the first group out and synchronises before and after saving its entries.
 */
#include "vekworks/cloud/CloudMirror.h"

#include <algorithm>

#include "vekworks/cloud/CloudStore.h"

namespace Vek {

// A local of the coroutine, so its destructor resets the shared state however the coroutine ends.
// Groups still waiting when the store disappears are dropped with it.
struct CloudMirror::Running {
    Running() { isRunning = true; }
    ~Running() {
        isRunning = false;
        waiting.clear();
    }
};

void CloudMirror::Enqueue(Waiting next, bool isNewer) {
    const auto same = std::ranges::find_if(
        waiting, [&](const Waiting& other) { return other.group.front().key == next.group.front().key; });
    if (same == waiting.end())
        waiting.push_back(std::move(next));
    else if (isNewer)
        *same = std::move(next);
}

void CloudMirror::Write(Group group, First first) {
    if (!CloudStore::current || group.empty()) return;
    Enqueue({std::move(group), std::move(first)}, true);
    if (!isRunning) Engine::Tasks::start(WriteAll(), Engine::Tasks::Failure::Ignored);
}

Engine::Routine CloudMirror::WriteAll() {
    const Running running;
    while (!waiting.empty()) {
        co_await Engine::until([] { return !CloudStore::current || !CloudStore::current->IsSynchronizing(); });
        CloudStore* cloud = CloudStore::current;
        if (!cloud) break;
        Waiting next = std::move(waiting.front());
        waiting.erase(waiting.begin());
        bool wasBusy = false;
        try {
            co_await Write(*cloud, next);
        } catch (const std::exception&) {
            // Only retry if something else is synchronising.
            wasBusy = cloud == CloudStore::current && cloud->IsSynchronizing();
        }
        // The group left the queue before it was written, so a newer one with the same first key
        // may be waiting by now. That one stays and this is dropped; otherwise this one goes to
        // the end.
        if (wasBusy) Enqueue(next, false);
    }
}

Engine::Routine CloudMirror::Write(CloudStore& cloud, Waiting& next) {
    co_await cloud.synchronize();
    if (next.first) co_await next.first(next.group);
    for (const Entry& entry : next.group) {
        if (const auto* text = std::get_if<std::string>(&entry.value))
            co_await cloud.saveString(entry.key, *text);
        else
            co_await cloud.saveBool(entry.key, std::get<bool>(entry.value));
    }
    co_await cloud.synchronize();
}

}
