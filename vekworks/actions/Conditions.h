#pragma once
#include <string>

#include "engine/core/Math.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

class Action;
class GVar;

ENUMERATION(IntCondition, EqualTo, NotEqualTo, LessThan, MoreThan)
ENUMERATION(BoolCondition, EqualTo, NotEqualTo)
ENUMERATION(VectorCondition, EqualTo, MagnitudeGreaterThan)

// Compares two values, as the check actions do. An unknown condition is false.

inline bool holds(int value, IntCondition condition, int other) {
    switch (condition) {
        case IntCondition::EqualTo:
            return value == other;
        case IntCondition::NotEqualTo:
            return value != other;
        case IntCondition::LessThan:
            return value < other;
        case IntCondition::MoreThan:
            return value > other;
    }
    return false;
}

inline bool holds(float value, IntCondition condition, float other) {
    switch (condition) {
        case IntCondition::EqualTo:
            return Engine::isNear(value, other);
        case IntCondition::NotEqualTo:
            return !Engine::isNear(value, other);
        case IntCondition::LessThan:
            return value < other;
        case IntCondition::MoreThan:
            return value > other;
    }
    return false;
}

template <class T>
bool holds(const T& value, BoolCondition condition, const T& other) {
    return (condition == BoolCondition::EqualTo && value == other) ||
           (condition == BoolCondition::NotEqualTo && value != other);
}

/// A text as it reads now, and as its author wrote it. The two differ in other languages, but the story is the same there.
struct Wording {
    std::string present, original;

    Wording(const std::string& text) : present(text), original(text) {}
    Wording(const GVar& variable);
    Wording(const Action& action, const std::string& entered);  // in the action
};
/// Two texts are equal if either of them is.
bool holds(const Wording& value, BoolCondition condition, const Wording& other, bool checkCase = true);

/// Whether the vectors are equal, or whether the first one is longer than `length`.
inline bool holds(Engine::Vector3 value, VectorCondition condition, Engine::Vector3 other, float length) {
    const Engine::Vector3 difference = value - other;
    constexpr float tolerance = 1e-5f;
    return (condition == VectorCondition::EqualTo && glm::length(difference) < tolerance) ||
           (condition == VectorCondition::MagnitudeGreaterThan && glm::length(value) > length);
}

}
