#pragma once
#include "engine/scene/Scenes.h"

/// Of which there is one at a time: `class Timer : public Singleton<Timer>`. The first stays; the object of any
/// later one goes at once.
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

/// The same, and it outlives its scene.
template <class T>
class PersistentSingleton : public Singleton<T> {
public:
    void onCreated() override {
        Singleton<T>::onCreated();
        if (this->s_Instance() == this) Engine::Scenes::keep(this->object());
    }
};
