#pragma once
#include <optional>
#include <vector>

#include "engine/scene/Component.h"

namespace Vek {

class Player;
class SettingsManager;

/// Moves the player character according to the movement method in the settings.
class PlayerMovement : public Engine::Component {
public:
    COMPONENT(PlayerMovement)

    /// Called once a frame during gameplay.
    void UpdatePlayerMovement();

    /// The ground position that is visible at a screen point (from the lower left); zero if there is none. Any
    /// surface counts as ground unless `onNavMesh` is set.
    Engine::Vector3 ClickPoint(Engine::Vector2 screenPosition, bool onNavMesh = false) const;
    /// Briefly shows a marker at the player's destination.
    void ShowClick(Engine::Vector3 clickPoint);
    Engine::SceneObject* ClickMarkerInstance() const { return clickMarkerInstance; }

protected:
    /// True if the current click or touch began on a screen of the game and shouldn't reach the scene.
    virtual bool IsClickOnUI() const;

private:
    static void Brake(Player& player);
    /// The nearest point on the active ground, at any distance.
    static std::optional<Engine::Vector2> NearestGround(Engine::Vector2 place);

    // ---- Point and click (PlayerMovementByPointer.cpp)

    void PointControlPlayer();
    bool IsGroundClicked() const;
    void GoToPointer(const SettingsManager& settings, Engine::Vector2 pointer, bool run);
    void GoOnceLifted(const SettingsManager& settings);
    // These return true if there is ground, which the player then walks to.
    bool SearchForNavMesh2D(Engine::Vector2 screenPosition, Engine::Vector2 direction, bool run);
    bool RaycastNavMesh(Engine::Vector2 screenPosition, bool run);
    bool ProcessHit(Engine::Vector3 hitPoint, const Engine::SceneObject* hitObject, bool run);
    void PointMovePlayer(const std::vector<Engine::Vector3>& pointArray, bool run);

    void MoveStraightToCursor();
    void StepToPointer(const SettingsManager& settings);
    bool IsPointerHeld(const SettingsManager& settings) const;
    void FollowPointer(const SettingsManager& settings);
    bool IsFollowingPointer(const Player& player) const;
    bool RunsTo(float way) const;
    /// The ground under the pointer, or near it.
    std::optional<Engine::Vector3> GetStraightToCursorClickPoint() const;

    // ---- Dragging, direct control and first person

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
                              Engine::Vector2 moveKeys, Engine::Vector2 before);
    void SteerTank(Player& player, const SettingsManager& settings, bool isFirstPerson, Engine::Vector2 moveKeys);

    struct Press {
        Engine::Vector2 pointer;
        bool run;
        int64_t frame;  // the last frame in which it could still become a tap
    };
    std::optional<Press> press;
    Engine::Ref<Engine::SceneObject> clickMarkerInstance;
    float heldFor = 0;             // seconds since the pointer was pressed
    float nextWayIn = 0;           // seconds until a new way to the held pointer is looked for
    Engine::Ref<Player> follower;  // who last walked to the held pointer
    int followingWalk = 0;         // which of their walks that was
    Engine::Vector2 lastFrameMoveKeys{0, 0};
    Engine::Vector3 cameraAlignedInput{0};
};

}
