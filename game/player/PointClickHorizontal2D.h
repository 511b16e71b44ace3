#pragma once
#include <optional>

#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"

namespace Engine {
class Camera;
}
namespace Vek {
class Button;
class CameraRig;
class DetectHotspots;
class GVar;
class Hotspot;
class Player;
}

/// Lets the player character on its object walk along a line: to where the player taps, or while a key or stick is
/// held. It also uses hotspots chosen with keys or a pad. The limits are the edges of the floor in the picture, or
/// the scene's attributes: 0 for both sides, or 1 for the left and 2 for the right. If the setting `movementMethod`
/// isn't None, that is used instead.
class PointClickHorizontal2D : public Engine::Component {
public:
    COMPONENT(PointClickHorizontal2D)
    /// What ends at the scene's edges. Original: a view of 16:9. Expanded: the whole picture of a wider screen.
    /// Flexible: the picture while the border is hidden, otherwise the view.
    INNER_ENUMERATION(BoundaryType, Original, Expanded, Flexible)
    FIELD(BoundaryType, boundaryType, BoundaryType::Original);

    Engine::Vector2 horizontalLimits{-100, 100};
    Engine::Ref<Engine::Camera> mCamera;

    void SceneWidth();       // reads the scene's limits again, also for the view
    void fitFollowCamera();  // moves the camera at once to where it is going
    void PlayerRunSetting();
    static bool InputGetMouseButtonDown(int button);

    void onStart() override;
    void onFrame() override;
    void onAfterFrame() override;

private:
    void OnAfterChangeScene(Vek::LoadingGame loadingGame);
    void OnHotspotInteract(Vek::Hotspot* hotspot, Vek::Button* button);
    void OnPointAndClick(const std::vector<Engine::Vector3>& points, bool run);
    void OnVariableChange(Vek::GVar* variable);
    void Refresh();
    void HearPress();
    void OnTap();
    void OnKey();
    void WalkToPointer();
    Engine::Vector3 PlaceAtPointer(const Vek::Player& player) const;
    void BeginLeading(Engine::Vector3 goal);
    void FollowLead(Vek::Player& player);
    static void Use(Vek::Hotspot& hotspot);
    static bool CanWalk();
    Engine::Vector3 PlaceBeside(const Vek::Player& player, Engine::Vector3 place) const;
    bool isSentByFramework = false;  // to where the player tapped, just now
    /// A finger or a button that has stayed down since a tap on the ground.
    struct Lead {
        double next;  // when it sends her on
        Engine::Vector3 to;
    };
    std::optional<Lead> lead;

    // ---- Keys and sticks. The ways are -1 for left, 1 for right and 0 for neither.
    void Steer(Vek::Player& player, int way);
    void Stop(Vek::Player& player, int way);
    static bool TurnsFirst(Vek::Player& player, int way);
    static void SelectAboveOrBelow(Vek::DetectHotspots& detector);
    /// The key or stick that is held.
    struct Push {
        int way = 0;
        double from = 0;                    // when she walks
        std::optional<Engine::Vector3> to;  // the end of the scene, once she does
    } push;
    /// What she does once she has come to a stand.
    struct {
        int turns = 0;                      // this way
        Engine::Ref<Vek::Hotspot> talksTo;  // somebody beside her
    } onceStill;

    // ---- The view
    void LimitView(Vek::CameraRig& rig);
    /// How much of what a screen wider than 16:9 shows besides is kept within the scene's edges, from 0 to 1.
    float PartBeside(float wider, float safeRate) const;
    float _prevSideBorderScale = 0;  // the border's safeRate in the frame before
};
