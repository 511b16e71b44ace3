#pragma once
#include <array>

#include "engine/scene/SceneObject.h"

namespace Engine {

/// A bone that is turned on top of what animations show. They must not find it turned: a clip may change it in part
/// or not at all.
class TurnedBone {
public:
    void restore();  // before the next animations
    /// Once a frame, after them.
    void begin(Transform* newBone);
    void end();
    /// Leaves something of how it was: a weight of 1 nothing, 0 all.
    void blend(float weight);

private:
    Ref<Transform> bone;
    Quaternion animated{1, 0, 0, 0}, turned{1, 0, 0, 0};  // in its parent
};

/// Draws the end of a limb to a place, on top of what animations show: a hand, by the two bones above it.
class LimbGoal {
public:
    Vector3 position{0, 0, 0};
    Quaternion rotation{1, 0, 0, 0};
    float positionWeight = 0, rotationWeight = 0;  // 0 leaves it to the animations, 1 is there if the limb can be

    void restore();  // before the animations
    /// Once a frame, after them. No bone turns that isn't below the body; the joint between the two goes where it
    /// is asked to.
    void reach(Transform& end, const SceneObject& body, Vector3 joint);

private:
    std::array<TurnedBone, 3> bones;  // the end is the last
    bool isReaching = false;
};

}
