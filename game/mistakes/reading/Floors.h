#pragma once
#include <optional>
#include <vector>

#include "engine/shapes/Figure.h"

struct OpenScene;

/// Where people can stand in a scene.
struct Floors {
    static constexpr float step = 0.2f;  // too low to be noticed

    explicit Floors(const OpenScene& scene);
    bool Has(float height) const;

    std::vector<Engine::Area> all;
    /// The height of the one with which the scene begins; nothing if people also walk to and fro on it.
    std::optional<float> usual;
};
