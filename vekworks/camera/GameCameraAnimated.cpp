/*
 * Drives an animator, either by playing a clip on its own or by showing the frame that matches how
 * far the target has got along a path. In the second case, _Update leads to MoveCamera, and
 * GetProgress searches the path for the place closest to the target, one segment at a time. The
 * clip then places the camera; nothing here sets a position.
 */
#include "vekworks/camera/GameCameraAnimated.h"

#include <limits>

#include "engine/motion/Animator.h"
#include "vekworks/character/CharEnumerations.h"
#include "vekworks/character/Paths.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector3;

void GameCameraAnimated::onStart() {
    CursorInfluenceCamera::onStart();
    if (animatedCameraType == AnimatedCameraType::PlayWhenActive) {
        if (playOnStart) PlayClip();
    } else if (pathToFollow) {
        // The target comes first, because the progress is measured from it.
        ResetTarget();
        MoveCameraInstant();
    }
}

Engine::Animator* GameCameraAnimated::Animation() const {
    return get<Engine::Animator>();
}

void GameCameraAnimated::PlayClip() {
    if (animatedCameraType == AnimatedCameraType::PlayWhenActive)
        AdvGame::PlayAnimClip(Animation(), 0, clip, loopClip ? AnimPlayMode::Loop : AnimPlayMode::PlayOnce);
}

void GameCameraAnimated::MoveCamera() {
    if (animatedCameraType == AnimatedCameraType::SyncWithTargetMovement && Target())
        AdvGame::PlayAnimClipFrame(Animation(), 0, clip, GetProgress());
}

bool GameCameraAnimated::IsPlaying() const {
    return clip && Animation() && Animation()->isPlaying(*clip);
}

// ---- Following the target's progress

float GameCameraAnimated::GetProgress() const {
    const float length = pathToFollow ? pathToFollow->GetTotalLength() : 0;
    if (length <= 0 || !Target()) return 0;
    const std::vector<Vector3>& nodes = pathToFollow->nodes;
    const auto apart = [](Vector3 a, Vector3 b) { return glm::dot(a - b, a - b); };
    const Vector3 place = Target()->position();
    float shortest = std::numeric_limits<float>::infinity();
    size_t best = 0;
    Vector3 nearest = nodes[0];
    // Stops at the first local minimum, so that a path can pass the same place twice.
    for (size_t node = 0; node + 1 < nodes.size(); ++node) {
        const Vector3 point = GetNearestPointOnSegment(nodes[node], nodes[node + 1]);
        // Near a corner, two segments can share their nearest point. Its equal distance would end
        // the search below, so it is skipped.
        if (node > 0 && apart(point, nearest) < 1e-10f) continue;
        const float distance = apart(point, place);
        if (distance >= shortest) break;
        shortest = distance;
        best = node;
        nearest = point;
    }
    // With segments of 4 and 6 units and the nearest point 3 units into the second, this is (4 +
    // 3) / 10 = 0.7.
    return (pathToFollow->GetLengthToNode(int(best)) + glm::distance(nodes[best], nearest)) / length;
}

Vector3 GameCameraAnimated::GetNearestPointOnSegment(Vector3 p1, Vector3 p2) const {
    if (!Target()) return p1;
    const auto flat = [](Vector3 way) {
        return SceneSettings::IsEngine2D() ? Engine::Vector2(way) : Engine::Vector2(way.x, way.z);
    };
    const Engine::Vector2 way = flat(p2 - p1);
    // Zero if the nodes coincide or, seen from above, one is right over the other. The division
    // below needs more than that.
    const float square = glm::dot(way, way);
    if (square <= 0) return p1;
    // The share is measured flat but applied to the full points, so the result keeps the height of
    // the path.
    return glm::mix(p1, p2, Engine::clamp01(glm::dot(flat(Target()->position() - p1), way) / square));
}

}
