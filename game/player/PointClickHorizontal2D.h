#pragma once
#include "engine/scene/Component.h"
#include "game/player/RoomView.h"
#include "game/player/WalkByKeys.h"
#include "game/player/WalkByPointer.h"

namespace Engine {
class Camera;
}

/// Lets the player character on its object walk along a line: to where the player taps, or while a key or stick is
/// held. It also uses hotspots chosen with keys or a pad. The limits are the edges of the floor in the picture, or
/// the scene's attributes: 0 for both sides, or 1 for the left and 2 for the right. If the setting `movementMethod`
/// isn't None, that is used instead.
class PointClickHorizontal2D : public Engine::Component {
public:
    COMPONENT(PointClickHorizontal2D)
    using BoundaryType = RoomView::BoundaryType;
    FIELD(BoundaryType, boundaryType, BoundaryType::Original);

    Engine::Vector2 horizontalLimits{-100, 100};
    static Engine::Camera* mCamera();  // that shows the room

    void SceneWidth();  // reads the scene's limits again, also for the view
    static void fitFollowCamera() { RoomView::Fit(); }
    static void PlayerRunSetting();  // lets the player run or walk, as the settings and the scene say
    static bool InputGetMouseButtonDown(int button);

    void onStart() override;
    void onFrame() override;
    void onAfterFrame() override;

private:
    void HearPress();

    WalkByPointer pointer{horizontalLimits};
    WalkByKeys keys{horizontalLimits};
    RoomView view;
};
