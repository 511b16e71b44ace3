#pragma once
#include "engine/core/Field.h"
#include "engine/core/Ref.h"

namespace Engine {

class Class;
template <class T>
[[gnu::noinline]] const Class& classOf();

/// What can be referred to: scene objects, components, assets, and whatever else has a class of its own.
class Object {
public:
    virtual ~Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    virtual const Class& type() const = 0;
    int instanceID() const { return id; }  // never 0, never given twice in a run
    bool isReferredTo() const { return life && life->references > 1; }

protected:
    Object();
    /// From here on references read as none, although the memory stays until no call can be inside it.
    void endLife();

private:
    friend Life* lifeOf(const Object* object);
    friend class LifeCycle;
    friend class SceneObject;
    mutable Life* life = nullptr;
    int id;
    bool ended = false;
};

}

/// Stands first in every class that is made by name or referred to.
#define OBJECT_CLASS(Name)                          \
    static constexpr const char* className = #Name; \
    const ::Engine::Class& type() const override {  \
        return ::Engine::classOf<Name>();           \
    }
