#pragma once
#include <array>
#include <bit>
#include <functional>
#include <type_traits>

namespace Engine {

/// Reads and writes a value of an object as plain numbers, for code such as tweens that changes it over time.
struct Accessor {
    int parts = 0;  // how many numbers it has: one to four
    void (*get)(void* self, float* to) = nullptr;
    void (*set)(void* self, const float* from) = nullptr;

    template <class V>
    using Parts = std::array<float, sizeof(V) / sizeof(float)>;
    template <class V>
    static void write(V value, float* to) {
        for (float part : std::bit_cast<Parts<V>>(value)) *to++ = part;
    }
    template <class V>
    static V read(const float* from) {
        Parts<V> parts;
        for (float& part : parts) part = *from++;
        return std::bit_cast<V>(parts);
    }

    /// For a T with a getter and a setter.
    template <class T, auto reader, auto writer>
    static Accessor of() {
        using V = std::decay_t<std::invoke_result_t<decltype(reader), T&>>;
        return {int(Parts<V>().size()),
                [](void* self, float* to) { write<V>(std::invoke(reader, *static_cast<T*>(self)), to); },
                [](void* self, const float* from) { std::invoke(writer, *static_cast<T*>(self), read<V>(from)); }};
    }
    /// For a plain member of T.
    template <class T, auto member>
    static Accessor of() {
        using V = std::decay_t<std::invoke_result_t<decltype(member), T&>>;
        return {int(Parts<V>().size()), [](void* self, float* to) { write<V>(static_cast<T*>(self)->*member, to); },
                [](void* self, const float* from) { static_cast<T*>(self)->*member = read<V>(from); }};
    }
    /// For the value itself.
    template <class V>
    static Accessor of() {
        return {int(Parts<V>().size()), [](void* self, float* to) { write<V>(*static_cast<V*>(self), to); },
                [](void* self, const float* from) { *static_cast<V*>(self) = read<V>(from); }};
    }
};

}
