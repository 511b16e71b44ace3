#pragma once
#include <string>

#include "engine/frame/Routine.h"

namespace Vek {

/// Key-value storage that the player's devices share. The game implements it and provides it at boot. Every task
/// throws on failure.
class CloudStore {
public:
    virtual ~CloudStore() = default;

    /// Must have succeeded once before anything is read or written. Fails if another one is running.
    virtual Engine::Routine synchronize() = 0;
    virtual bool IsSynchronizing() const = 0;

    virtual Engine::Task<std::string> loadString(std::string key) = 0;
    virtual Engine::Routine saveString(std::string key, std::string data) = 0;
    virtual Engine::Task<bool> loadBool(std::string key) = 0;
    virtual Engine::Routine saveBool(std::string key, bool data) = 0;

    static inline CloudStore* current = nullptr;
};

}
