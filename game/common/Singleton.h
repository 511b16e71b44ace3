#pragma once
#include "engine/scene/Scenes.h"

/// A component of which only one can exist: `class Timer : public Singleton<Timer>`. The first one stays; the
/// objects of any others are destroyed.
template <class T>
class Singleton : public Engine::Component {
public:
    static T* s_Instance() { return s_instance; }
    static void setS_Instance(T* instance) { s_instance = instance; }
    static bool s_InstanceExists() { return s_instance != nullptr; }

    void onCreated() override {
        if (s_instance)
            Engine::destroy(&object());
        else
            s_instance = static_cast<T*>(this);
    }
    void onDestroyed() override {
        if (s_instance == this) s_instance = nullptr;
    }

private:
    inline static Engine::Ref<T> s_instance;
};

/// The same, but it survives scene changes.
template <class T>
class PersistentSingleton : public Singleton<T> {
public:
    void onCreated() override {
        Singleton<T>::onCreated();
        if (this->s_Instance() == this) Engine::Scenes::keep(this->object());
    }
};
