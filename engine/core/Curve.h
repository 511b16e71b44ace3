#pragma once
#include <initializer_list>
#include <vector>

#include "engine/core/Field.h"

namespace Engine {

/// A value over time: smooth between its keys, constant before the first and after the last. As a field:
/// FIELD(Curve, speed, {0, 0.5f}, {10, 1}). In data it is a list of keys: [time, value] (with slope 0), [time,
/// value, slope] or [time, value, slope before, slope after].
class Curve {
public:
    struct Key {
        float time = 0, value = 0;
        float in = 0, out = 0;  // slopes, in value per unit of time
        bool operator==(const Key&) const = default;
    };

    Curve() = default;
    Curve(std::initializer_list<Key> keys) : Curve(std::vector<Key>(keys)) {}
    explicit Curve(std::vector<Key> keys);
    static Curve line(Key from, Key to);  // straight, ignoring the slopes of the keys

    float at(float time) const;  // 0 without keys
    bool isEmpty() const { return keys_.empty(); }
    const std::vector<Key>& keys() const { return keys_; }  // in order of time
    float start() const { return isEmpty() ? 0 : keys_.front().time; }
    float end() const { return isEmpty() ? 0 : keys_.back().time; }

    bool operator==(const Curve&) const = default;

private:
    std::vector<Key> keys_;
};

template <>
struct ValueText<Curve> {
    static bool read(Curve& to, const Json& from, Reader& reader);
};

}
