/*
 * Checks the snapshot of a camera's view that GameCameraData holds: how two of them are mixed, and
 * how a camera that follows the pointer fills one in. The mixing test works on plain values
 * without a game. The pointer test sets the mouse position by hand and builds a new snapshot each
 * time, changing the camera's settings step by step, so its later checks depend on the earlier
 * ones.
 */
#include "vekworks/camera/GameCameraData.h"

#include "vekworks/VekGame.h"
#include "vekworks/camera/CursorInfluenceCamera.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/input/PlayerInput.h"

using namespace Vek;
using Engine::Vector2;
using Engine::Vector3;

namespace {

// The size of the turn in degrees, without its direction or axis.
float turnOf(const GameCameraData& data) {
    return glm::degrees(glm::angle(data.rotation));
}

}

TEST(GameCameraData, BlendsValuesAndTakesFlagsFromTheNewView) {
    GameCameraData from, to;
    from.is2D = true;
    from.perspectiveOffset = {4, 0};
    from.fieldOfView = 40;
    to.position = {8, 0, 0};
    to.rotation = Engine::rotationOf({0, 120, 0});
    to.fieldOfView = 60;
    to.isOrthographic = true;

    const GameCameraData mix = from.CreateMix(to, 0.25f, false);
    EXPECT_EQ(mix.position.x, 2);
    EXPECT_EQ(mix.fieldOfView, 45);
    EXPECT_TRUE(mix.isOrthographic);
    EXPECT_EQ(mix.perspectiveOffset, Vector2(0)) << "only a 2D view has one";
    // In this direction the new view is the 2D one, so the offset counts: a quarter of the way
    // from 0 to 4.
    EXPECT_EQ(to.CreateMix(from, 0.25f, false).perspectiveOffset.x, 1);

    // The flag means linear interpolation of the rotation, which is slower at both ends.
    EXPECT_NEAR(turnOf(mix), 30, 0.01f);
    // Quaternions hold half the angle, here 60 degrees. A quarter of the straight line to it is
    // (0.875, 0.217), which is 13.9 degrees, so the turn is 27.8 instead of 30.
    EXPECT_NEAR(turnOf(from.CreateMix(to, 0.25f, true)), 27.8f, 0.05f);
    // Weights outside 0 to 1 are cut to that range in both modes, so a blend never overshoots.
    for (const bool flag : {false, true}) {
        EXPECT_EQ(from.CreateMix(to, -1, flag).position, from.position);
        EXPECT_EQ(from.CreateMix(to, 1.5f, flag).position, to.position);
    }
}

TEST(CursorInfluenceCamera, MovesTowardsThePointer) {
    VekGame game;
    game.open("Room");
    game.frames(6);
    auto& camera = Engine::SceneObject::make("Leaning").add<CursorInfluenceCamera>();
    Engine::Camera& lens = camera.object().add<Engine::Camera>();
    camera.followCursor = true;
    camera.cursorInfluence = {1, 1};
    camera.followCursorSpeed = 1000;  // at once
    camera.constrainCursorInfluenceX = true;
    camera.limitCursorInfluenceX = {0.5f, -0.5f};
    const Vector2 half = lens.targetSize() / 2.0f;
    // Takes the pointer in half screens from the middle, so 1 is the right or upper edge. No frame
    // runs in between: building the snapshot is what reads the pointer.
    const auto look = [&](Vector2 pointer) {
        KickStarter::playerInput()->mousePosition = half + half * pointer;
        return GameCameraData(camera);
    };
    EXPECT_EQ(look({0.25f, -1}).position, Vector3(0.25f, -1, 0));
    EXPECT_EQ(look({1, 0}).position, Vector3(0.5f, 0, 0)) << "not beyond its limits";
    EXPECT_EQ(look({2, 0}).position, Vector3(2, 0, 0)) << "unless the pointer is far outside the screen";
    camera.setIsFor2D(true);
    camera.transform().setEuler({90, 0, 0});
    EXPECT_LT(glm::distance(look({0.25f, -1}).position, Vector3(0.25f, 0, -1)), 1e-4f) << "seen from above";
    camera.transform().setEuler({0, 0, 0});
    camera.setIsFor2D(false);
    camera.limitCursorInfluenceY = {-0.5f, 0.5f};
    camera.constrainCursorInfluenceY = true;
    EXPECT_EQ(look({0.25f, 1}).position, Vector3(0.25f, 0.5f, 0));

    KickStarter::stateHandler().setEnforceCutsceneMode(true);
    // The cutscene mode needs a frame to take effect. After that the camera keeps its last offset
    // although the pointer is in the middle.
    game.frames();
    EXPECT_EQ(look({0, 0}).position, Vector3(0.25f, 0.5f, 0)) << "it rests during a cutscene";
    camera.cursorInfluenceDuringCutscenes = true;
    EXPECT_EQ(look({0, 0}).position, Vector3(0, 0, 0));

    // With a perspective lens the camera turns towards the pointer instead of moving. The limit of
    // 0.5 is lifted so that the pointer at the edge has its full effect.
    lens.orthographic = false;
    camera.constrainCursorInfluenceX = false;
    EXPECT_NEAR(turnOf(look({1, 0})), 5, 0.01f);
    EXPECT_GT((look({1, 0}).rotation * Vector3(0, 0, 1)).x, 0) << "to the right";
}
