#pragma once
#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"

namespace Engine {
class Camera;
}
namespace Vek {
class Button;
class CameraRig;
class Char;
class GVar;
class Hotspot;
class InvVar;
class MainCamera;
class Paths;
}

/// Lets the player, on whose object it lies, walk along one line: to where it is tapped, or as long as a key or
/// stick is held. It also uses the thing that keys or a pad have chosen. She goes as far as there is floor
/// in the picture, or as the scene's attributes say: 0 to either side, or 1 to the left and 2 to the right. Where
/// the settings' `movementMethod` is not None, she walks as that says.
class PointClickHorizontal2D : public Engine::Component {
public:
    COMPONENT(PointClickHorizontal2D)
    /// Whether the view ends where the scene does, or as far beyond as the screen is wider; Flexible only while the
    /// border is away.
    INNER_ENUMERATION(BoundaryType, Original, Expanded, Flexible)
    FIELD(BoundaryType, boundaryType, BoundaryType::Original);

    Engine::Vector2 horizontalLimits{-100, 100};
    Engine::Ref<Engine::Camera> mCamera;

    void SceneWidth();
    void fitFollowCamera();
    void PlayerRunSetting();
    static bool InputGetMouseButtonDown(int button);

    /// What the present scene says; where it says nothing the limits stay as they are.
    static Engine::Vector2 LimitsOfScene(Engine::Vector2 otherwise);
    static float UnitsOf(const Vek::InvVar& attribute);

    void onStart() override;
    void onFrame() override;
    void onAfterFrame() override;

private:
    void OnAfterChangeScene(Vek::LoadingGame loadingGame);
    void OnStartScene() { Refresh(); }
    void OnHotspotInteract(Vek::Hotspot* hotspot, Vek::Button* button);
    void OnPointAndClick(const std::vector<Engine::Vector3>& points, bool run);
    void OnVariableChange(Vek::GVar* variable);
    void OnUpdatePlayableScreenArea() { SceneWidth(); }
    void Refresh();
    void OnTap();
    static bool IsPressed();
    static bool CanWalk();

    float _prevSideBorderScale = 0;
    int pushedWay = 0;  // by keys or a stick: -1 to the left, 1 to the right
    Engine::Vector3 pushedTo{0};
};

/// Keeps the player, on whose object it lies, within the same limits, however she moves.
class PlayerMoveRestriction : public Engine::Component {
public:
    COMPONENT(PlayerMoveRestriction)
    static constexpr int order = 1;

    Engine::Vector2 horizontalLimits{-100, 100};

    void SceneWidth();
    void RestrictPos();
    void onStart() override;
    void onAfterFrame() override;

private:
    void OnAfterChangeScene(Vek::LoadingGame /*loadingGame*/) { SceneWidth(); }
    void OnCharacterSetPath(Vek::Char* character, Vek::Paths* path);
    Engine::Vector3 Restricted(Engine::Vector3 place) const;
};

class PlayerFunction : public Engine::Component {
public:
    COMPONENT(PlayerFunction)
    /// Something on the research board or among the people waits for this item.
    static bool IsCheckSceneSiryo(const std::string& itemLabel);
};
