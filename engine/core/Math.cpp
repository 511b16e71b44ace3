#include "engine/core/Math.h"

#include <charconv>
#include <cmath>

namespace Engine {

namespace {
constexpr float radians = 3.14159265358979f / 180;

float turn(float degrees) {
    degrees = std::fmod(degrees, 360.0f);
    if (degrees < 0) degrees += 360;
    return degrees > 359.999f ? 0 : degrees;  // rounding must not turn 0 into 360
}
}

std::optional<Colour> colourOf(std::string_view text) {
    const size_t digits = text.size() == 4 || text.size() == 5 ? 1 : 2;  // per channel
    const size_t parts = (text.size() - 1) / digits;
    if (!text.starts_with('#') || text.size() != 1 + parts * digits || parts < 3 || parts > 4) return std::nullopt;
    float values[4] = {1, 1, 1, 1};
    for (size_t i = 0; i < parts; ++i) {
        unsigned value = 0;
        const char *start = text.data() + 1 + i * digits, *end = start + digits;
        if (std::from_chars(start, end, value, 16).ptr != end) return std::nullopt;
        values[i] = float(value) / (digits == 1 ? 15 : 255);
    }
    return Colour{values[0], values[1], values[2], values[3]};
}

Quaternion rotationOf(Vector3 euler) {
    return glm::angleAxis(euler.y * radians, Vector3(0, 1, 0)) *
           glm::angleAxis(euler.x * radians, Vector3(1, 0, 0)) *
           glm::angleAxis(euler.z * radians, Vector3(0, 0, 1));
}

Vector3 eulerOf(Quaternion q) {
    const glm::mat3 m = glm::mat3_cast(glm::normalize(q));
    const float sinX = glm::clamp(-m[2][1], -1.0f, 1.0f);
    Vector3 angles;
    angles.x = std::asin(sinX);
    if (std::abs(sinX) < 0.99999f) {
        angles.y = std::atan2(m[2][0], m[2][2]);
        angles.z = std::atan2(m[0][1], m[1][1]);
    } else {  // looking straight up or down: only y ± z is defined, so y gets all of it
        angles.y = std::atan2(-m[0][2], m[0][0]);
        angles.z = 0;
    }
    return withinATurn(angles / radians);
}

Vector3 withinATurn(Vector3 euler) {
    return {turn(euler.x), turn(euler.y), turn(euler.z)};
}

}
