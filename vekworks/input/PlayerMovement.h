#pragma once
#include <vector>

#include "engine/scene/Component.h"

namespace Vek {

class Player;
class SettingsManager;

/// Moves the player's figure as the input says, by one of the ways that the settings choose from.
class PlayerMovement : public Engine::Component {
public:
    COMPONENT(PlayerMovement)

    /// Once a frame of play.
    void UpdatePlayerMovement();

    /// The ground that the screen shows at a point, from the lower left; zero where there is none. Without
    /// `onNavMesh` anything counts as ground.
    Engine::Vector3 ClickPoint(Engine::Vector2 screenPosition, bool onNavMesh = false) const;
    /// Shows for a moment where the player goes.
    void ShowClick(Engine::Vector3 clickPoint);
    Engine::SceneObject* ClickMarkerInstance() const { return clickMarkerInstance; }

private:
    // ---- Towards a tap (PlayerMovementByPointer.cpp). Probes tell whether the player has been sent somewhere.

    void PointControlPlayer();
    bool CanClickMove() const;
    bool SearchAround(Engine::Vector2 pointer, bool run);
    bool ProcessNearestGround(Engine::Vector2 pointer, bool run);
    bool SearchForNavMesh2D(Engine::Vector2 screenPosition, Engine::Vector2 direction, bool run);
    bool RaycastNavMesh(Engine::Vector2 screenPosition, bool run);
    bool ProcessHit(Engine::Vector3 hitPoint, Engine::SceneObject* hitObject, bool run);
    void PointMovePlayer(const std::vector<Engine::Vector3>& pointArray, bool run);

    void MoveStraightToCursor();
    Engine::Vector3 GetStraightToCursorClickPoint() const;
    void UpdateMoveStraightToCursorTime();

    // ---- By drags, keys and looks (PlayerMovement.cpp)

    void DragPlayer(bool doRotation, Engine::Vector2 moveKeys);
    void DragPlayerTouch(Engine::Vector2 moveKeys);
    void DragPlayerLook();
    void DirectControlPlayer(bool isFirstPerson, Engine::Vector2 moveKeys);
    void DirectControlPlayerPath(Engine::Vector2 moveKeys);
    void FirstPersonControlPlayer();
    virtual bool IsClickOnUI() const;

    Engine::Ref<Engine::SceneObject> clickMarkerInstance;
    float moveStraightToCursorUpdateTime = 0, moveStraightToCursorHoldTime = 0;  // seconds left
    bool movingFromHold = false;
    Engine::Vector2 lastFrameMoveKeys{0, 0};
    Engine::Vector3 cameraAlignedInput{0};
};

}
