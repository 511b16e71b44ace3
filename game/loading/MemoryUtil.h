#pragma once
#include <cstdint>
#include <string>

#include "engine/frame/Routine.h"

namespace Qarn {

/// Gives back the memory that nothing uses any more: before a scene is loaded, and when the system runs short of
/// it.
class MemoryUtil {
public:
    inline static bool cleanMemoryEnabled = false;  // only the developer's options switch it on

    /// The label says who asks.
    static Engine::Routine CleanMemoryAsync(std::string label);
    static void CleanMemoryImmediate(const std::string& label);

    struct Report {
        std::string name;
        double time = 0;  // real seconds since the start
        // Bytes
        int64_t managed = 0;    // in small blocks
        int64_t allocated = 0;  // in all
        int64_t reserved = 0;   // taken from the system

        static Report Create(const std::string& name);
        static Report Delta(const Report& left, const Report& right);
    };
};

}
