#pragma once
#include <cstdint>
#include <string>

#include "engine/frame/Routine.h"

namespace Qarn {

/// Frees unused memory, before a scene is loaded and when the system runs low.
class MemoryUtil {
public:
    /// Without it, cleaning does nothing. Only the developer options switch it on.
    inline static bool cleanMemoryEnabled = false;

    // `label` names the caller and has no effect.
    static Engine::Routine CleanMemoryAsync(std::string label);
    static void CleanMemoryImmediate(const std::string& label);

    struct Report {
        std::string name;
        double time = 0;  // real seconds since the start
        // Bytes
        int64_t managed = 0;    // in small blocks
        int64_t allocated = 0;  // in total
        int64_t reserved = 0;   // obtained from the system

        static Report Create(const std::string& name);
        static Report Delta(const Report& left, const Report& right);
    };
};

}
