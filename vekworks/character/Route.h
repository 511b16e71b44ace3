#pragma once
#include "vekworks/character/NodePause.h"
#include "vekworks/character/Paths.h"

namespace Vek {

/// The path that a character is following, its progress, and the previous path.
class Route {
public:
    Engine::Ref<Paths> activePath;
    int targetNode = 0;

    Paths* GetPath() const { return activePath; }
    int GetTargetNode() const { return targetNode; }
    int GetPreviousNode() const { return prevNode; }
    bool IsMovingAlongPath() const { return activePath && !pause.IsOn(); }
    /// True on its own path, which is rebuilt for each walk.
    bool IsPathfinding() const { return activePath && activePath == ownPath; }
    bool WillStopAtNextNode() const { return activePath && activePath->WillStopAtNextNode(targetNode); }
    void ReverseDirection() { std::swap(targetNode, prevNode); }

    void SetLastPath(Paths* path, int newTargetNode, int newPrevNode);
    Paths* GetLastPath() const { return lastPath; }
    int GetLastTargetNode() const { return lastTargetNode; }
    int GetLastPrevNode() const { return lastPrevNode; }
    /// Null if it has reached its end.
    Paths* PathToResume() const { return lastPath && lastPath->HasNode(lastTargetNode) ? lastPath.get() : nullptr; }

    /// The number of the current walk. It increases each time the character is put on a path.
    int Walk() const { return walk; }
    /// True if that walk reached its end without being stopped or replaced.
    bool HasWalked(int number) const { return lastWalked == number; }

protected:
    struct Nodes {
        int target = 0, prev = 0;
    };
    void Enter(Paths* path, int newTargetNode, int newPrevNode);
    /// The path can be resumed later with these nodes, if it belongs to the scene.
    void Leave(Nodes rest);
    bool HasTargetNode() const { return activePath && activePath->HasNode(targetNode); }

    Engine::Ref<Paths> ownPath;
    Vek_PathType lockedPathType = Vek_PathType::Loop;
    int prevNode = 0;
    int walk = 0;  // counts the paths it was set on
    int lastWalked = 0;
    float pathfindUpdateTime = 0;  // seconds until the way is recalculated; never if 0 or below
    NodePause pause;

private:
    Engine::Ref<Paths> lastPath;
    int lastTargetNode = 0, lastPrevNode = 0;
};

}
