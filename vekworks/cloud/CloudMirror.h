#pragma once
#include <functional>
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

    /// What has to be done before a group is written. It may change the group.
    using First = std::function<Engine::Routine(Group& group)>;
    /// In this order. It takes the place of a group that still waits and begins with the same key.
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
    static void Wait(Waiting next, bool isNewer);

    static inline std::vector<Waiting> waiting;
    static inline bool isRunning = false;
};

}
