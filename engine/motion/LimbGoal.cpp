/*
 * Bends a two-bone limb so that its end reaches a goal, on top of whatever the animations have
 * posed. Each frame restore() first takes back the last turn, then the animations run, then
 * reach() records the animated rotations, solves the joint's position from the triangle of bone
 * lengths, and blends the result in by weight.
 */
#include "engine/motion/LimbGoal.h"

#include <algorithm>
#include <cmath>

namespace Engine {

namespace {

/// Turns the bone so that its child moves from one place towards another. It turns in the space of its parent, which may
/// be mirrored.
void aim(Transform& bone, Vector3 from, Vector3 to) {
    const SceneObject* parent = bone.object().parent();
    const auto wayTo = [&](Vector3 place) {
        return unitOf((parent ? parent->transform().toLocal(place) : place) - bone.localPosition());
    };
    const Vector3 present = wayTo(from), wanted = wayTo(to);
    if (present != Vector3(0) && wanted != Vector3(0))
        bone.setLocalRotation(Quaternion(present, wanted) * bone.localRotation());
}

/// The position of the joint between two bones of these lengths that reach from start to goal, or as far as they
/// can.
Vector3 jointOf(Vector3 start, Vector3 goal, float upper, float lower, Vector3 towards) {
    const Vector3 way = unitOf(goal - start);
    // Out of reach, the limb is stretched straight. Lengths 3 and 4 with the goal at 5 give along
    // = 1.8 and 2.4 aside; a goal at 10 is cut to 7, with along = 3 and nothing aside.
    const float distance = std::clamp(glm::length(goal - start), std::abs(upper - lower), upper + lower);
    const float along =
        distance > 1e-5f ? (upper * upper - lower * lower + distance * distance) / (2 * distance) : 0;
    const Vector3 aside = unitOf(towards - way * glm::dot(towards, way));
    return start + way * along + aside * std::sqrt(std::max(upper * upper - along * along, 0.0f));
}

}

void TurnedBone::restore() {
    // If something else has turned the bone since end(), that rotation stays.
    if (bone && bone->localRotation() == turned) bone->setLocalRotation(animated);
    turned = animated;
}

void TurnedBone::begin(Transform* newBone) {
    restore();
    bone = newBone;
    if (bone) animated = turned = bone->localRotation();
}

void TurnedBone::end() {
    if (bone) turned = bone->localRotation();
}

void TurnedBone::blend(float weight) {
    if (bone && weight < 1) bone->setLocalRotation(glm::slerp(animated, bone->localRotation(), weight));
}

void LimbGoal::restore() {
    if (isReaching)
        for (TurnedBone& bone : bones) bone.restore();
}

void LimbGoal::reach(Transform& end, const SceneObject& body, Vector3 joint) {
    const float place = clamp01(positionWeight), turn = clamp01(rotationWeight);
    // After both weights drop to 0, one more pass runs, so that begin() can take back the last
    // turn.
    if (place <= 0 && turn <= 0 && !isReaching) return;
    isReaching = place > 0 || turn > 0;

    const auto above = [&](const Transform* bone) -> Transform* {
        SceneObject* parent = bone ? bone->object().parent() : nullptr;
        return parent && parent != &body ? &parent->transform() : nullptr;
    };
    Transform* const lower = above(&end);
    Transform* const upper = above(lower);
    bones[0].begin(upper);
    bones[1].begin(lower);
    bones[2].begin(&end);

    if (place > 0 && upper) {
        const Vector3 start = upper->position(), middle = lower->position();
        aim(*upper, middle,
            jointOf(start, position, glm::length(middle - start), glm::length(end.position() - middle), joint));
    }
    // This has to follow the upper bone's turn, which has moved both the joint and the end.
    // Blending waits until both are solved at full strength.
    if (place > 0 && lower) aim(*lower, end.position(), position);
    bones[0].blend(place);
    bones[1].blend(place);
    if (turn > 0) end.setRotation(glm::slerp(end.rotation(), rotation, turn));
    for (TurnedBone& bone : bones) bone.end();
}

}
