#pragma once
#include <optional>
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

protected:
    /// A click or touch that has just begun belongs to the game's screens alone.
    virtual bool IsClickOnUI() const;

private:
    static void Brake(Player& player);
    /// On the ground in use, however far away.
    static std::optional<Engine::Vector2> NearestGround(Engine::Vector2 place);

    // ---- Towards the pointer (PlayerMovementByPointer.cpp). Probes tell whether the player has been sent
    // somewhere.

    void PointControlPlayer();
    bool IsGroundClicked() const;
    void GoToPointer(const SettingsManager& settings, Engine::Vector2 pointer, bool run);
    void GoOnceLifted(const SettingsManager& settings);
    bool SearchForNavMesh2D(Engine::Vector2 screenPosition, Engine::Vector2 direction, bool run);
    bool RaycastNavMesh(Engine::Vector2 screenPosition, bool run);
    bool ProcessHit(Engine::Vector3 hitPoint, const Engine::SceneObject* hitObject, bool run);
    void PointMovePlayer(const std::vector<Engine::Vector3>& pointArray, bool run);

    void MoveStraightToCursor();
    void StepToPointer(const SettingsManager& settings);
    void FollowPointer(const SettingsManager& settings);
    bool RunsTo(float way) const;
    Engine::Vector3 GetStraightToCursorClickPoint() const;
    void UpdateMoveStraightToCursorTime();

    // ---- By drags, keys and looks

    void MoveByMethod(const SettingsManager& settings, Engine::Vector2 moveKeys);
    void Steer(Player& player, Engine::Vector3 direction, bool isInstant);
    void StayOnGround(Player& player);
    void DragPlayer(bool doRotation, Engine::Vector2 moveKeys);
    void DragPlayerTouch(Engine::Vector2 moveKeys);
    void DragPlayerLook();
    void FirstPersonControl(const SettingsManager& settings, Engine::Vector2 moveKeys);
    void FirstPersonControlPlayer();
    void DirectControlPlayer(bool isFirstPerson, Engine::Vector2 moveKeys);
    void DirectControlPlayerPath(Engine::Vector2 moveKeys);
    void MoveRelativeToCamera(Player& player, const SettingsManager& settings, bool isFirstPerson,
                              Engine::Vector2 moveKeys);
    void SteerTank(Player& player, const SettingsManager& settings, bool isFirstPerson, Engine::Vector2 moveKeys);

    struct Press {
        Engine::Vector2 pointer;
        bool run;
        int64_t frame;  // the last one in which it could still become a tap
    };
    std::optional<Press> press;
    Engine::Ref<Engine::SceneObject> clickMarkerInstance;
    float moveStraightToCursorUpdateTime = 0, moveStraightToCursorHoldTime = 0;  // seconds left
    bool movingFromHold = false;
    Engine::Vector2 lastFrameMoveKeys{0, 0};
    Engine::Vector3 cameraAlignedInput{0};
};

}
