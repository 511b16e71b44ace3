#pragma once
#include <cstddef>
#include <cstdint>
#include <utility>

namespace Engine {

class Object;

/// Tells whether an object is still alive. It lives until the last reference is gone, so it can outlive the object.
struct Life {
    Object* object = nullptr;  // null once destroyed
    uint32_t references = 0;   // including the object's own

    // Allocated from one pool: every access through a reference reads one, so they should be close together in
    // memory.
    static void* operator new(size_t);
    static void operator delete(void* life);
};

Life* lifeOf(const Object* object);  // for null: one that is never alive
inline Life neverAlive;
inline bool isAlive(const Object* object) {  // false for null
    return lifeOf(object)->object;
}

/// A weak reference: it reads as null once its object is destroyed. Main thread only.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    template <class U>
    requires requires(U* u, T* t) { t = u; }
    Ref(U* object) : pointer(object), life(lifeOf(object)) { hold(); }
    template <class U>
    requires requires(U* u, T* t) { t = u; }
    Ref(const Ref<U>& other) : Ref(other.get()) {}
    /// For authored data, where the target class is known only at run time.
    Ref(T* asTarget, Object* object) : pointer(asTarget), life(lifeOf(object)) { hold(); }
    Ref(const Ref& other) : pointer(other.pointer), life(other.life) { hold(); }
    Ref(Ref&& other) noexcept
        : pointer(std::exchange(other.pointer, nullptr)), life(std::exchange(other.life, &neverAlive)) {}
    Ref& operator=(Ref other) noexcept {
        std::swap(pointer, other.pointer);
        std::swap(life, other.life);
        return *this;
    }
    ~Ref() { release(); }

    T* get() const { return life->object ? pointer : nullptr; }
    operator T*() const { return get(); }
    T* operator->() const { return get(); }
    Object* object() const { return life->object; }
    /// True if the object it pointed to is gone; false for a reference that was null from the start.
    bool isLost() const { return pointer && !life->object; }

private:
    void hold() { ++life->references; }
    void release() {
        if (life != &neverAlive && --life->references == 0) delete life;
    }

    T* pointer = nullptr;
    Life* life = &neverAlive;
};

}
