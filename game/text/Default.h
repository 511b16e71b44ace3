#pragma once
#include <optional>

/// What something is like before a component replaces it for the player's language. To be a KEPT_FIELD: a copy of what has
/// been replaced still knows the default.
template <class T>
class Default {
public:
    /// For when the component starts. What is there then is the default, unless this is a copy and still has what its
    /// original was given.
    void Capture(const T& present) {
        if (given != present) value = present;
        given = present;
    }
    bool IsCaptured() const { return given.has_value(); }

    const T& operator*() const { return value; }
    void Set(const T& other) { value = other; }

    /// Notes and returns what is to be there from now on.
    T ReplacedBy(const T& other) {
        given = other;
        return other;
    }
    /// Puts the default back, unless something else has changed it meanwhile.
    void Restore(T& present) {
        if (given == present) present = ReplacedBy(value);
    }

private:
    T value{};
    std::optional<T> given;
};
