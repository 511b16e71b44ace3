#pragma once
#include <utility>

#include "engine/core/Ref.h"

namespace Vek {

/// What the framework's messages are about that name nothing themselves, for as long as it stands: the action that
/// runs, the object whose text is looked up.
class LogContext {
public:
    explicit LogContext(const Engine::Object& about)
        : outer(std::exchange(current, const_cast<Engine::Object*>(&about))) {}
    ~LogContext() { current = outer; }
    LogContext(const LogContext&) = delete;
    static Engine::Object* present() { return current; }

private:
    inline static Engine::Ref<Engine::Object> current;
    Engine::Ref<Engine::Object> outer;
};

}
