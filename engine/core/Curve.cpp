#include "engine/core/Curve.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/core/Reader.h"

namespace Engine {

Curve::Curve(std::vector<Key> keys) : keys_(std::move(keys)) {
    std::ranges::stable_sort(keys_, [](const Key& a, const Key& b) { return a.time < b.time; });
}

Curve Curve::line(Key from, Key to) {
    const float slope = to.time == from.time ? 0 : (to.value - from.value) / (to.time - from.time);
    return {{from.time, from.value, slope, slope}, {to.time, to.value, slope, slope}};
}

float Curve::at(float time) const {
    if (isEmpty()) return 0;
    const auto after = std::ranges::upper_bound(keys_, time, {}, &Key::time);
    if (after == keys_.begin()) return after->value;
    const Key& from = after[-1];
    if (after == keys_.end()) return from.value;
    const float length = after->time - from.time;
    const float t = (time - from.time) / length, rest = 1 - t;
    return rest * rest * ((1 + 2 * t) * from.value + t * length * from.out) +
           t * t * ((1 + 2 * rest) * after->value - rest * length * after->in);
}

bool ValueText<Curve>::read(Curve& to, const Json& from, Reader& reader) {
    const auto isKey = [](const Json& key) {
        return key.is_array() && key.size() >= 2 && key.size() <= 4 && std::ranges::all_of(key, fitsFloat);
    };
    if (!from.is_array() || !std::ranges::all_of(from, isKey)) {
        reader.warn("a list of times and values such as [[0, 1], [2.5, 0]] is expected");
        return true;
    }
    std::vector<Curve::Key> keys;
    for (const Json& key : from) {
        const float in = key.size() > 2 ? key[2].get<float>() : 0;
        keys.push_back({key[0], key[1], in, key.size() > 3 ? key[3].get<float>() : in});
    }
    to = Curve(std::move(keys));
    return true;
}

}
