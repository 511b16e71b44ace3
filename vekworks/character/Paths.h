#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

class ActionListAsset;
class Cutscene;

ENUMERATION(Vek_PathType, Loop, PingPong, ForwardOnly, IsRandom, ReverseOnly)
ENUMERATION(PathSpeed, Walk, Run)

/// A list that runs when a character reaches a node of its path.
class NodeCommand {
public:
    FIELD(Engine::Ref<Cutscene>, cutscene);
    FIELD(Engine::Ref<ActionListAsset>, actionListAsset);
    FIELD(int, parameterID, -1);         // is set to the character
    FIELD(bool, pausesCharacter, true);  // until the list has ended

    /// Also starts the list, if the character doesn't wait for it.
    void SetParameter(ActionListSource source, Engine::SceneObject* object) const;
};

/// A series of points for characters to walk along.
class Paths : public Engine::Component {
public:
    COMPONENT(Paths)

    FIELD(std::vector<Engine::Vector3>, nodes);     // the first is the object's own position
    FIELD(std::vector<NodeCommand>, nodeCommands);  // one per node
    FIELD(ActionListSource, commandSource, ActionListSource::InScene);
    FIELD(Vek_PathType, pathType, Vek_PathType::ForwardOnly);
    FIELD(PathSpeed, pathSpeed, PathSpeed::Walk);
    FIELD(bool, teleportToStart);  // from the last node of a loop, instead of walking back
    FIELD(bool, affectY);          // also controls the height, such as on a ladder
    FIELD(float, nodePause);       // seconds

    /// -1 if the path ends. While a player is locked to the path, it only leads forwards or backwards, and
    /// `lockedPathType` is its original type.
    int GetNextNode(int currentNode, int prevNode, bool playerControlled, Vek_PathType lockedPathType) const;
    bool WillStopAtNextNode(int currentNode) const;
    bool HasNode(int node) const { return node >= 0 && node < int(nodes.size()); }
    /// Builds a path from the object's position through these points.
    void BuildNavPath(const std::vector<Engine::Vector3>& points);
    int GetNearestNode(Engine::Vector3 position) const;
    Engine::Vector3 Destination() const;
    // Distances along the path
    float GetLengthToNode(int node) const { return GetLengthBetweenNodes(0, node); }
    float GetLengthBetweenNodes(int a, int b) const;
    float GetTotalLength() const { return GetLengthToNode(int(nodes.size()) - 1); }
    /// Moves the nodes along after the object itself has moved away from `start`. Nodes farther apart than the
    /// maximum get others inserted between them; 0 means no maximum.
    void RecalculateToCenter(Engine::Vector3 start, float maxNodeDistance = 0);
    static std::vector<Engine::Vector3> SetMaxDistances(const std::vector<Engine::Vector3>& points,
                                                        float maxNodeDistance);

    void onCreated() override;
};

}
