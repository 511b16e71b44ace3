// How vectors, colours and other values are written in JSON.
#include <nlohmann/json.hpp>

#include "engine/core/Reader.h"

namespace Engine {

namespace {

template <int N>
bool readVector(float* to, const Json& from) {
    if (!from.is_array() || from.size() != N) return false;
    for (const Json& part : from)
        if (!fitsFloat(part)) return false;
    for (int i = 0; i < N; ++i) to[i] = from[i].get<float>();
    return true;
}

}

bool ValueText<Vector2>::read(Vector2& to, const Json& from, Reader&) {
    return readVector<2>(&to.x, from);
}
bool ValueText<Vector3>::read(Vector3& to, const Json& from, Reader&) {
    return readVector<3>(&to.x, from);
}
bool ValueText<Vector4>::read(Vector4& to, const Json& from, Reader&) {
    return readVector<4>(&to.x, from);
}
bool ValueText<Rect>::read(Rect& to, const Json& from, Reader&) {
    return readVector<4>(&to.x, from);
}

bool ValueText<Argument>::read(Argument& to, const Json& from, Reader&) {
    if (from.is_null())
        to = {};
    else if (from.is_boolean())
        to = from.get<bool>() ? 1.0f : 0.0f;
    else if (fitsFloat(from))
        to = from.get<float>();
    else if (from.is_string())
        to = from.get<std::string>();
    else
        return false;
    return true;
}

bool ValueText<Colour>::read(Colour& to, const Json& from, Reader&) {
    if (readVector<4>(&to.r, from)) return true;
    if (readVector<3>(&to.r, from)) {
        to.a = 1;
        return true;
    }
    if (!from.is_string()) return false;
    const std::optional<Colour> colour = colourOf(from.get_ref<const std::string&>());
    to = colour.value_or(to);
    return colour.has_value();
}

}
