#pragma once
#include "engine/core/Field.h"
#include "engine/core/Ref.h"

namespace Engine {

class Class;
template <class T>
[[gnu::noinline]] const Class& classOf();

/// Anything that references can point to: scene objects, components, assets and so on.
class Object {
public:
    virtual ~Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    virtual const Class& type() const = 0;
    int instanceID() const { return id; }  // never 0, never reused in a run
    bool isReferredTo() const { return life && life->references > 1; }

protected:
    Object();
    /// From here on references read as null. The memory is freed later, when no call can still be inside the
    /// object.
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

/// Goes first in every class that is created by name or referred to.
#define OBJECT_CLASS(Name)                          \
    static constexpr const char* className = #Name; \
    const ::Engine::Class& type() const override {  \
        return ::Engine::classOf<Name>();           \
    }
