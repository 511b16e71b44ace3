#pragma once
#include <memory>
#include <string_view>

#include "engine/core/Class.h"
#include "engine/frame/Routine.h"

namespace Engine {

class SceneObject;
class Transform;
template <class Signature>
class Signal;

/// A part of a scene object. Its callbacks do nothing by default, and only overridden ones cost anything.
///
/// Created and enabled come inside the call that adds the component or copies its template, or with its scene;
/// created waits for as long as the object is switched off. Start comes once, before the first frame callback.
class Component : public Object {
public:
    // Hide these in a class to get its callbacks earlier (below 0) or later than those of others.
    static constexpr int order = 0;         // start, physics step, frame, after frame
    static constexpr int createdOrder = 0;  // created
    // A class that needs a certain kind of Transform says so: `using NeedsTransform = RectTransform;`. Its object gets one.

    SceneObject& object() const { return *owner; }
    Transform& transform() const;

    bool isEnabled() const { return enabled; }
    void setEnabled(bool on);
    bool isActive() const;  // enabled, and its object active in the hierarchy

    template <class T>
    T* get() const;  // another component of the same object

    /// Runs the routine up to its first wait. It ends with the component, or when its object is switched off.
    RoutineHandle startRoutine(Routine routine, std::string_view name = {});
    void stopRoutines(std::string_view name);  // "" for all
    void stopAllRoutines() { stopRoutines({}); }

    /// Until the component is switched off, so it is said in onEnabled():
    ///
    ///     hear(Scenes::onChanged, &Compass::turn);
    ///
    /// Who hears while switched off uses the signal's own `add`.
    template <class R, class... A, class T>
    void hear(Signal<R(A...)>& signal, R (T::*operation)(A...)) {
        T* self = static_cast<T*>(this);
        signal.add(&waking(), [self, operation](A... arguments) { return (self->*operation)(arguments...); });
    }
    template <class Signature, class Listener>
    void hear(Signal<Signature>& signal, Listener listener) {
        signal.add(&waking(), std::move(listener));
    }

    virtual void onCreated() {}
    virtual void onEnabled() {}
    virtual void onStart() {}
    virtual void onPhysicsStep() {}
    virtual void onFrame() {}
    virtual void onAfterFrame() {}
    virtual void onDisabled() {}
    virtual void onDestroyed() {}
    virtual void onPaused(bool /*paused*/) {}  // the application went to the background, or came back
    virtual void onFocus(bool /*focused*/) {}

    enum Callback : uint8_t { Start = 1, PhysicsStep = 2, Frame = 4, AfterFrame = 8, Paused = 16, Focus = 32 };

    /// The callbacks that a class has of its own: one that it does not override still belongs to Component.
    template <class T>
    static constexpr uint8_t overridden(T*) {
        using Plain = void (Component::*)();
        using Told = void (Component::*)(bool);
        return (std::is_same_v<decltype(&T::onStart), Plain> ? 0 : Start) |
               (std::is_same_v<decltype(&T::onPhysicsStep), Plain> ? 0 : PhysicsStep) |
               (std::is_same_v<decltype(&T::onFrame), Plain> ? 0 : Frame) |
               (std::is_same_v<decltype(&T::onAfterFrame), Plain> ? 0 : AfterFrame) |
               (std::is_same_v<decltype(&T::onPaused), Told> ? 0 : Paused) |
               (std::is_same_v<decltype(&T::onFocus), Told> ? 0 : Focus);
    }

private:
    friend class SceneObject;
    friend class LifeCycle;
    friend class SceneReader;
    friend struct Detail::Run;

    Object& waking();

    SceneObject* owner = nullptr;
    Detail::Run* firstRoutine = nullptr;
    std::unique_ptr<Object> ears;              // since it was switched on: what it hears ends with it
    int places[6] = {-1, -1, -1, -1, -1, -1};  // in the walks of its callbacks
    bool enabled = true;
    bool created = false;  // created callback has run
    bool awake = false;    // enabled callback has run, disabled has not
    bool started = false;
    bool dying = false;  // no new callbacks
};

}

/// Stands first in every component class.
#define COMPONENT(Name) OBJECT_CLASS(Name)
