#pragma once
#include <array>
#include <optional>
#include <string>

#include "engine/core/Math.h"
#include "engine/core/Numbers.h"
#include "engine/core/Split.h"

// Vectors in save data: "1,2.5,-3".
namespace Vek {

inline std::string textOfVector(Engine::Vector3 vector, std::string_view separator = ",") {
    return Engine::joined(std::array{vector.x, vector.y, vector.z}, separator, Engine::textOfNumber<float>);
}

/// Empty unless there are three parts. A part that isn't a number is read as 0.
inline std::optional<Engine::Vector3> vectorOfText(std::string_view text, char separator = ',') {
    const auto parts = Engine::split(text, separator);
    if (parts.size() != 3) return std::nullopt;
    Engine::Vector3 vector;
    for (int axis = 0; axis < 3; ++axis)
        vector[axis] = Engine::loneNumberOfText<float>(parts[size_t(axis)]).value_or(0);
    return vector;
}

}
