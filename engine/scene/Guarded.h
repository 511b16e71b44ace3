#pragma once
#include <exception>

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

/// Runs a callback of a component. What it throws is logged, and ends only this callback.
template <class T, class Callback>
void guarded(T& component, const Callback& callback) {
    try {
        callback(component);
    } catch (const std::exception& error) {
        Log::error(component.object().path() + ": " + error.what());
    }
}

}
