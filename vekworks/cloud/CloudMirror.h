#pragma once
#include <functional>
#include <string>
#include <variant>
#include <vector>

#include "engine/frame/Routine.h"

namespace Vek {

/// Copies this device's data to the cloud, one group at a time. If something else is synchronising, it tries again.
/// Other errors are ignored; the device keeps its own data.
class CloudMirror {
public:
    struct Entry {
        std::string key;
        std::variant<std::string, bool> value;
    };
    using Group = std::vector<Entry>;

    /// Runs before a group is written, and may change it. If it throws, the group isn't written.
    using First = std::function<Engine::Routine(Group& group)>;
    /// Groups are written in order. A waiting group whose first key is the same gets replaced.
    static void Write(Group group, First first = {});
    static bool isWriting() { return isRunning; }

private:
    struct Running;
    struct Waiting {
        Group group;
        First first;
    };
    static Engine::Routine WriteAll();
    static Engine::Routine Write(class CloudStore& cloud, Waiting& next);
    /// Unless it is newer, a group doesn't replace one that is waiting.
    static void Enqueue(Waiting next, bool isNewer);

    static inline std::vector<Waiting> waiting;
    static inline bool isRunning = false;
};

}
