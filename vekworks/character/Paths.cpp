/*
 * Keeps a series of points and answers which one comes next, how long the way is and where it
 * ends. The path holds no record of anybody's progress: whoever walks passes in the current and
 * the previous node. Node commands go by index, so nodes may only be inserted while there are no
 * commands.
 */
#include "vekworks/character/Paths.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Random.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/VekDebug.h"

namespace Vek {

using Engine::Vector3;

// The parameter is set before the list starts, so that its first action already finds the
// character. A list in the scene gets the object itself, an asset the number of its ConstantID, or
// 0 if it has none.
void NodeCommand::SetParameter(ActionListSource source, Engine::SceneObject* object) const {
    if (source == ActionListSource::InScene && cutscene) {
        if (ActionParameter* parameter = cutscene->GetParameter(parameterID)) parameter->SetValue(object);
        if (!pausesCharacter) cutscene->Interact();
    } else if (source == ActionListSource::AssetFile && actionListAsset) {
        if (ActionParameter* parameter = actionListAsset->GetParameter(parameterID)) {
            const ConstantID* constantID = object->get<ConstantID>();
            if (!constantID)
                VekDebug::LogWarning(object->name() + " requires a ConstantID script component!", object);
            parameter->SetValue(constantID ? constantID->constantID : 0);
        }
        if (!pausesCharacter) AdvGame::RunActionListAsset(actionListAsset);
    }
}

void Paths::onCreated() {
    nodePause = std::max(nodePause, 0.0f);
    if (nodes.empty()) nodes.emplace_back();
    nodes[0] = transform().position();
}

int Paths::GetNextNode(int currentNode, int prevNode, bool playerControlled, Vek_PathType lockedPathType) const {
    const int count = int(nodes.size()), last = count - 1;
    if (count == 1) return -1;
    const int forward = currentNode < last ? currentNode + 1 : -1;
    const int back = currentNode > 0 ? currentNode - 1 : -1;
    if (playerControlled) {
        const bool isReverse = pathType == Vek_PathType::ReverseOnly;
        const int next = isReverse ? back : forward;
        // Past the end, only a path that was a loop before the lock wraps around: with 4 nodes, 3
        // leads to 0 forwards, and 0 leads to 3 in reverse.
        if (next >= 0 || lockedPathType != Vek_PathType::Loop) return next;
        return isReverse ? last : 0;
    }
    switch (pathType) {
        case Vek_PathType::Loop:
            return forward >= 0 ? forward : 0;
        case Vek_PathType::PingPong:
            // Coming from a higher node means going back. With 4 nodes, it turns at node 0 towards
            // 1, and at node 3 towards 2.
            if (prevNode > currentNode) return back >= 0 ? back : 1;
            return forward >= 0 ? forward : last - 1;
        case Vek_PathType::ForwardOnly:
            return forward;
        case Vek_PathType::IsRandom: {
            if (count == 0) return 0;  // there is no other node to choose
            const int other = Engine::Random::range(0, last);
            return other >= currentNode ? other + 1 : other;
        }
        case Vek_PathType::ReverseOnly:
            return currentNode - 1;
    }
    return -1;
}

bool Paths::WillStopAtNextNode(int currentNode) const {
    return GetNextNode(currentNode, currentNode - 1, false, Vek_PathType::ForwardOnly) == -1;
}

void Paths::BuildNavPath(const std::vector<Vector3>& points) {
    if (points.empty()) return;
    affectY = false;
    nodePause = 0;
    pathType = Vek_PathType::ForwardOnly;
    nodeCommands.clear();
    const Vector3 place = transform().position();
    // A first point at the object's own place is skipped, or the path would begin with a stretch
    // of no length. The points must not be this path's own nodes, which are overwritten before the
    // points are copied.
    const bool beginsHere = glm::distance(points[0], place) < 0.001f;
    nodes.assign(1, place);
    nodes.insert(nodes.end(), points.begin() + beginsHere, points.end());
}

int Paths::GetNearestNode(Vector3 position) const {
    int nearest = 0;
    for (int i = 1; i < int(nodes.size()); ++i)
        if (glm::distance(nodes[i], position) < glm::distance(nodes[nearest], position)) nearest = i;
    return nearest;
}

float Paths::GetLengthBetweenNodes(int a, int b) const {
    // Either order works, and nodes outside the path are clamped: with 4 nodes, 5 and 1 give the
    // way from 1 to 3.
    const int last = int(nodes.size()) - 1, end = std::min(std::max(a, b), last);
    float length = 0;
    for (int i = std::max(std::min(a, b), 0); i < end; ++i) length += glm::distance(nodes[i], nodes[i + 1]);
    return length;
}

void Paths::RecalculateToCenter(Vector3 start, float maxNodeDistance) {
    for (Vector3& node : nodes) node += transform().position() - start;
    if (nodeCommands.empty()) nodes = SetMaxDistances(nodes, maxNodeDistance);  // commands must match
}

std::vector<Vector3> Paths::SetMaxDistances(const std::vector<Vector3>& points, float maxNodeDistance) {
    if (points.empty() || maxNodeDistance <= 0) return points;
    std::vector<Vector3> all{points[0]};
    for (size_t i = 1; i < points.size(); ++i) {
        // A stretch of 5 with a maximum of 2 becomes 3 steps of about 1.67. Two equal points still
        // count as one step, so that neither is lost.
        const int steps = std::max(int(std::ceil(glm::distance(points[i - 1], points[i]) / maxNodeDistance)), 1);
        for (int step = 1; step < steps; ++step)
            all.push_back(glm::mix(points[i - 1], points[i], float(step) / float(steps)));
        all.push_back(points[i]);
    }
    return all;
}

Vector3 Paths::Destination() const {
    if (nodes.empty()) return transform().position();
    return pathType == Vek_PathType::ReverseOnly ? nodes.front() : nodes.back();
}

}
