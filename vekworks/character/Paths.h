#pragma once
#include <vector>

#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

class ActionListAsset;
class Cutscene;

ENUMERATION(Vek_PathType, Loop, PingPong, ForwardOnly, IsRandom, ReverseOnly)
ENUMERATION(PathSpeed, Walk, Run)

/// A list that runs when a figure comes to a point of its path.
class NodeCommand {
public:
    FIELD(Engine::Ref<Cutscene>, cutscene);
    FIELD(Engine::Ref<ActionListAsset>, actionListAsset);
    FIELD(int, parameterID, -1);         // is given the figure
    FIELD(bool, pausesCharacter, true);  // it waits until the list has ended

    /// One that doesn't wait has its list started too.
    void SetParameter(ActionListSource source, Engine::SceneObject* object) const;
};

/// Points in a row that a figure walks along.
class Paths : public Engine::Component {
public:
    COMPONENT(Paths)

    FIELD(std::vector<Engine::Vector3>, nodes);     // the first is its own place
    FIELD(std::vector<NodeCommand>, nodeCommands);  // one a node
    FIELD(ActionListSource, commandSource, ActionListSource::InScene);
    FIELD(Vek_PathType, pathType, Vek_PathType::ForwardOnly);
    FIELD(PathSpeed, pathSpeed, PathSpeed::Walk);
    FIELD(bool, teleportToStart);
    FIELD(bool, affectY);
    FIELD(float, nodePause);  // seconds

    /// -1 where it ends.
    int GetNextNode(int currentNode, int prevNode, bool playerControlled, Vek_PathType lockedPathType) const;
    bool WillStopAtNextNode(int currentNode) const;
    /// From here over these points.
    void BuildNavPath(const std::vector<Engine::Vector3>& points);
    int GetNearestNode(Engine::Vector3 position) const;
    Engine::Vector3 Destination() const;
    // Along the path, from its first point
    float GetLengthToNode(int node) const { return GetLengthBetweenNodes(0, node); }
    float GetLengthBetweenNodes(int a, int b) const;
    float GetTotalLength() const { return GetLengthToNode(int(nodes.size()) - 1); }
    /// Brings its points along when its object has come from `start` to where it is now. Those farther apart than
    /// the distance get others between them; 0 for any distance.
    void RecalculateToCenter(Engine::Vector3 start, float maxNodeDistance = 0);
    static std::vector<Engine::Vector3> SetMaxDistances(const std::vector<Engine::Vector3>& points,
                                                        float maxNodeDistance);

    void onCreated() override;
};

}
