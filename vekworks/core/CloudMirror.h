#pragma once
#include <string>
#include <variant>
#include <vector>

#include "engine/frame/Routine.h"

namespace Vek {

/// Brings to the cloud what this device has stored, one group after another. Where somebody else is synchronising,
/// it tries again; whatever else goes wrong, the device keeps its own.
class CloudMirror {
public:
    struct Entry {
        std::string key;
        std::variant<std::string, bool> value;
    };
    using Group = std::vector<Entry>;

    /// In this order. It takes the place of a group that still waits and begins with the same key.
    static void write(Group group);
    static bool isWriting() { return isRunning; }

private:
    struct Running;
    static Engine::Routine writeAll();
    static Engine::Routine write(class CloudStore& cloud, const Group& group);
    static void wait(Group group, bool isNewer);

    static inline std::vector<Group> waiting;
    static inline bool isRunning = false;
};

}
