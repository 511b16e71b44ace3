#pragma once
#include <array>

#include "engine/scene/SceneObject.h"

namespace Engine {

/// A bone that is turned on top of the animations. It must be restored before they run again: a clip may change
/// only part of its rotation, or nothing.
class TurnedBone {
public:
    void restore();  // before the next animations
    /// Call these once per frame, after the animations.
    void begin(Transform* newBone);
    void end();
    /// Blends with the animated rotation: 1 keeps the turned one, 0 the animated.
    void blend(float weight);

private:
    Ref<Transform> bone;
    Quaternion animated{1, 0, 0, 0}, turned{1, 0, 0, 0};  // local rotations
};

/// Moves the end of a limb, such as a hand, to a goal on top of the animations, by turning the two bones above it.
class LimbGoal {
public:
    Vector3 position{0, 0, 0};
    Quaternion rotation{1, 0, 0, 0};
    float positionWeight = 0, rotationWeight = 0;  // 0: as animated, 1: at the goal if it is in range

    void restore();  // before the animations
    /// Call it once per frame, after the animations. Only bones below `body` turn. `joint` is the direction in
    /// which the elbow or knee bends.
    void reach(Transform& end, const SceneObject& body, Vector3 joint);

private:
    std::array<TurnedBone, 3> bones;  // the last one is the end of the limb
    bool isReaching = false;
};

}
