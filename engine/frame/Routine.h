#pragma once

// Code that waits. A Routine is a coroutine; `co_await` names what it waits for:
//
//     Routine Door::open() {
//         co_await seconds(0.5f);
//         co_await slideAside();              // another routine; one that never waits costs no frame
//         co_await until([&] { return free; });
//     }
//
// A component runs one with startRoutine(); Tasks::start() runs one that belongs to no component.
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <string_view>

#include "engine/core/Ref.h"

namespace Engine {

enum class Outcome { Running, Done, Failed, Cancelled, TimeLimit };

/// Stands for a started routine; can be kept, asked and awaited when the routine has long ended.
class RoutineHandle {
public:
    bool isRunning() const;
    Outcome outcome() const;
    void stop();  // from inside the routine itself: it runs on to its next wait, then ends
    // co_await handle gives its Outcome
};

template <class T = void>
class Task;
using Routine = Task<>;

}
