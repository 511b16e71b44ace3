#pragma once
#include <utility>

#include "engine/core/Ref.h"

namespace Vek {

/// While this exists, log messages that name no object refer to this one, for example the running action.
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
