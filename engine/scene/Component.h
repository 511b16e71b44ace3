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

/// A part of a scene object. Its callbacks do nothing by default, and only those that are overridden cost time.
///
/// onCreated and onEnabled run during the call that adds the component or copies its template, or when its scene
/// opens. While the object is inactive, onCreated waits. onStart runs once, before the first frame callback.
class Component : public Object {
public:
    // Redefine these in a subclass to get its callbacks earlier (below 0) or later than other classes.
    static constexpr int order = 0;         // start, physics step, frame, after frame
    static constexpr int createdOrder = 0;  // created
    // A class that needs a certain kind of Transform declares `using NeedsTransform = RectTransform;`. Its object
    // gets one.

    SceneObject& object() const { return *owner; }
    Transform& transform() const;

    bool isEnabled() const { return enabled; }
    void setEnabled(bool on);
    bool isActive() const;  // enabled, and its object is active with all parents

    template <class T>
    T* get() const;  // another component of the same object

    /// Runs the routine up to its first wait. It ends with the component or when the object is switched off, but not
    /// when only the component is disabled. On an inactive object nothing starts, and the handle is empty.
    RoutineHandle startRoutine(Routine routine, std::string_view name = {});
    void stopRoutines(std::string_view name);  // "" for all
    void stopAllRoutines() { stopRoutines({}); }

    /// Listens until the component is switched off or about to be destroyed, so call it in onEnabled():
    ///
    ///     hear(Scenes::onChanged, &Compass::turn);
    ///
    /// To listen while switched off too, use the signal's own `add`.
    template <class R, class... A, class T>
    void hear(Signal<R(A...)>& signal, R (T::*operation)(A...)) {
        T* self = static_cast<T*>(this);
        hear(signal, [self, operation](A... arguments) { return (self->*operation)(arguments...); });
    }
    template <class R, class... A, class Listener>
    void hear(Signal<R(A...)>& signal, Listener listener) {
        signal.add(&waking(), [this, listener = std::move(listener)](A... arguments) mutable {
            if (std::is_void_v<R> && isDying()) return R();  // whoever needs an answer still gets it
            return R(listener(arguments...));
        });
    }

    virtual void onCreated() {}
    virtual void onEnabled() {}
    virtual void onStart() {}
    virtual void onPhysicsStep() {}
    virtual void onFrame() {}
    virtual void onAfterFrame() {}
    virtual void onDisabled() {}
    virtual void onDestroyed() {}
    virtual void onPaused(bool /*paused*/) {}  // the application went to the background or came back
    virtual void onFocus(bool /*focused*/) {}

    /// Those that many components get at once.
    enum Callback : uint8_t { PhysicsStep, Frame, AfterFrame, Paused, Focus };
    static constexpr int callbackCount = 5;

    /// Which of them a class overrides, with a bit for each. The type of a member function pointer shows the class that
    /// defines it.
    template <class T>
    static constexpr uint8_t overridden(T*) {
        using Plain = void (Component::*)();
        using Told = void (Component::*)(bool);
        return (std::is_same_v<decltype(&T::onPhysicsStep), Plain> ? 0 : 1 << PhysicsStep) |
               (std::is_same_v<decltype(&T::onFrame), Plain> ? 0 : 1 << Frame) |
               (std::is_same_v<decltype(&T::onAfterFrame), Plain> ? 0 : 1 << AfterFrame) |
               (std::is_same_v<decltype(&T::onPaused), Told> ? 0 : 1 << Paused) |
               (std::is_same_v<decltype(&T::onFocus), Told> ? 0 : 1 << Focus);
    }

private:
    friend class SceneObject;
    friend class LifeCycle;
    friend class SceneReader;

    enum class Stage : uint8_t {
        New,
        Created,    // onCreated has been called,
        Started,    // and onStart
        Condemned,  // it will be destroyed: onDestroyed is due
        Ended
    };

    Object& waking();
    bool isDying() const;  // it or its object will be destroyed, so it gets no callbacks but the last ones

    SceneObject* owner = nullptr;
    RoutineGroup routines;
    std::unique_ptr<Object> ears;                      // owns the listeners of hear(); reset when switched off
    int places[callbackCount] = {-1, -1, -1, -1, -1};  // indices in the lists of its callbacks
    Stage stage = Stage::New;
    bool enabled = true;
    bool awake = false;  // onEnabled has been called, and onDisabled hasn't yet
};

}

/// Goes first in every component class.
#define COMPONENT(Name) OBJECT_CLASS(Name)
