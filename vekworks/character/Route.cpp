/*
 * Puts a character on a path and takes it off again, remembering the last scene path so that it
 * can be resumed.
 */
#include "vekworks/character/Route.h"

namespace Vek {

void Route::SetLastPath(Paths* path, int newTargetNode, int newPrevNode) {
    lastPath = path;
    lastTargetNode = newTargetNode;
    lastPrevNode = newPrevNode;
}

void Route::Enter(Paths* path, int newTargetNode, int newPrevNode) {
    ++walk;
    // Entering the same scene path again keeps a pause that is still running.
    if (activePath != path || path == ownPath) pause.End();  // its own path is another one each time
    activePath = path;
    targetNode = newTargetNode;
    prevNode = newPrevNode;
    pathfindUpdateTime = 0;
}

void Route::Leave(Nodes rest) {
    pause.End();
    if (activePath && !IsPathfinding()) SetLastPath(activePath, rest.target, rest.prev);
    activePath = nullptr;
    targetNode = 0;
}

}
