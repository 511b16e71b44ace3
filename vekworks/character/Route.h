#pragma once
#include "vekworks/character/NodePause.h"
#include "vekworks/character/Paths.h"

namespace Vek {

/// The path that a figure is on, how far it has come there, and the one it was on before.
class Route {
public:
    Engine::Ref<Paths> activePath;
    int targetNode = 0;

    Paths* GetPath() const { return activePath; }
    int GetTargetNode() const { return targetNode; }
    int GetPreviousNode() const { return prevNode; }
    bool IsMovingAlongPath() const { return activePath && !pause.IsOn(); }
    /// On its own path, which is made anew each time.
    bool IsPathfinding() const { return activePath && activePath == ownPath; }
    bool WillStopAtNextNode() const { return activePath && activePath->WillStopAtNextNode(targetNode); }
    void ReverseDirection() { std::swap(targetNode, prevNode); }

    void SetLastPath(Paths* path, int newTargetNode, int newPrevNode);
    Paths* GetLastPath() const { return lastPath; }
    int GetLastTargetNode() const { return lastTargetNode; }
    int GetLastPrevNode() const { return lastPrevNode; }

    /// The number of the path it was set on last. That of another one is another.
    int Walk() const { return walk; }
    /// It went to the end of that path, and was neither stopped on the way nor sent elsewhere.
    bool HasWalked(int number) const { return lastWalked == number; }

protected:
    void Enter(Paths* path, int newTargetNode, int newPrevNode);
    /// Only a path of the scene can be gone on with later.
    void Leave();
    bool HasTargetNode() const {
        return activePath && targetNode >= 0 && targetNode < int(activePath->nodes.size());
    }

    Engine::Ref<Paths> ownPath;
    Vek_PathType lockedPathType = Vek_PathType::Loop;
    int prevNode = 0;
    int walk = 0;  // counts the paths it was set on
    int lastWalked = 0;
    float pathfindUpdateTime = 0;  // seconds until it finds its way anew; 0 or below for never
    NodePause pause;

private:
    Engine::Ref<Paths> lastPath;
    int lastTargetNode = 0, lastPrevNode = 0;
};

}
