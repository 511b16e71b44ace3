#pragma once
#include <functional>
#include <span>

#include "engine/scene/SceneObject.h"

namespace Engine {

/// When which callback of which component runs. The loop, the scenes and the objects call it; nobody else needs to.
class LifeCycle {
public:
    /// Created callbacks of all that is active in these, then the enabled ones. What has had them is left alone.
    static void wake(std::span<SceneObject* const> roots);
    static void wake(SceneObject& object);
    static void wake(Component& component);
    static void sleep(Component& component);
    /// Disabled callbacks for all in the object that is awake but no longer active.
    static void sleep(SceneObject& object);

    static void destroyLater(Object& object);
    static void destroyNow(Object& object);
    static void close(Scene& scene);  // destroys its objects
    /// What is taken out of an object that is about to be destroyed lives on; what is put into one ends with it.
    static void shareFate(SceneObject& object);

    static void start();  // of all that has not had it yet
    static void physicsStep();
    static void frame();
    static void afterFrame();
    static void paused(bool paused);
    static void focus(bool focused);
    /// Any further callback: none for a component that sleeps or is about to end, and what it throws ends only itself.
    static void tell(Component& component, const std::function<void()>& callback);
    static void carryOutDestruction();
    /// Frees the memory of what was destroyed. Only where no callback is running.
    static void bury();

private:
    struct Walk;
    static Walk walks[6];

    static void join(Component& component);
    static void leave(Component& component);
    static void markDying(SceneObject& object, bool ending = false);
    static void end(std::span<SceneObject* const> roots);
    static void detach(SceneObject& object);
};

}
