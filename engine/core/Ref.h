#pragma once
#include <cstddef>
#include <cstdint>
#include <utility>

namespace Engine {

class Object;

/// Says whether an object still lives. It stays for as long as a reference asks it, the object's memory does not.
struct Life {
    Object* object = nullptr;  // none once destroyed
    uint32_t references = 0;   // the object's own is one of them

    // Close together, since every reading through a reference asks one.
    static void* operator new(size_t);
    static void operator delete(void* life);
};

Life* lifeOf(const Object* object);  // of none: one that never lives
inline Life neverAlive;
inline bool isAlive(const Object* object) {  // false for none
    return lifeOf(object)->object;
}

/// A reference that reads as none once its object is destroyed. Main thread only.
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
    /// For authored data, which knows a target class by its registration alone.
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
    /// True for a reference that had an object which is gone now; none from the start gives false.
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
