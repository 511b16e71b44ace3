#pragma once
#include <string>

#include "engine/frame/Routine.h"

namespace Vek {

/// Texts and switches by key that the player finds on every device. The game knows how they are reached and provides
/// them at boot. Each task throws where it fails.
class CloudStore {
public:
    virtual ~CloudStore() = default;

    /// Must have gone well once before anything is read or written. Only one can run; a second fails.
    virtual Engine::Routine synchronize() = 0;
    virtual bool IsSynchronizing() const = 0;

    virtual Engine::Task<std::string> loadString(std::string key) = 0;
    virtual Engine::Routine saveString(std::string key, std::string data) = 0;
    virtual Engine::Task<bool> loadBool(std::string key) = 0;
    virtual Engine::Routine saveBool(std::string key, bool data) = 0;

    static inline CloudStore* current = nullptr;
};

}
