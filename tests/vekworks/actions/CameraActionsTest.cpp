#include "engine/picture/Bitmap.h"
#include "vekworks/VekGame.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"

using namespace Vek;
using Engine::Scenes::findObject;

namespace {

/// The view is that of "Near", at x = 0, while a list runs the actions. "Far" is at x = 50, and "Rail" moves within a
/// second from x = 100 to 110.
class Viewed : public VekGame {
public:
    explicit Viewed(const std::string& actions)
        : VekGame(
              {{"snow.png", Engine::Bitmap{1, 1, {255, 255, 255, 255}}.png()},
               {"rail.json", R"({"class": "AnimationClip", "curves": [{"property": "Transform.position.x",
                        "keys": [[0, 100, 10], [1, 110, 10]]}]})"},
               {"scenes/Room.json",
                scene(filled(
                    R"({"name": "Near", "position": [0, 0, -10], "components": [{"class": "Camera"}, {"class": "_Camera"}]},
            {"name": "Far", "position": [50, 0, -10], "components": [{"class": "Camera"}, {"class": "_Camera"}]},
            {"name": "Rail", "components": [{"class": "Camera"}, {"class": "Animator"}, {"class": "GameCameraAnimated", "clip": "rail"}]},
            {"name": "List", "components": [{"class": "Cutscene", "actionListType": "RunInBackground", "actions": [$1,
                {"class": "ActionComment", "commentText": "over"}]}]})",
                    actions))}}) {
        open("Room");
        KickStarter::mainCamera()->SetGameCamera(findObject("Near")->get<_Camera>());
        frames(3);
        messages.clear();
        findObject("List")->get<Cutscene>()->Interact();
    }
    static Engine::Transform& view() { return KickStarter::mainCamera()->transform(); }
};

}

TEST(ActionFade, StartsFromWhereItIsOrCompletely) {
    const std::string half =
        R"({"class": "ActionFade", "fadeType": "fadeOut", "fadeSpeed": 1}, {"class": "ActionPause", "timeToPause": 0.5})";
    const struct {
        const char* fade;
        float alpha;  // a quarter of a second later
        const char* texture;
    } cases[] = {
        {R"("fadeSpeed": 1)", 0.75f, "curtain"},
        {R"("fadeSpeed": 1, "forceCompleteTransition": false)", 0.25f, "curtain"},
        {R"("fadeType": "fadeOut", "fadeSpeed": 1)", 0.25f, "curtain"},
        {R"("fadeType": "fadeOut", "fadeSpeed": 1, "forceCompleteTransition": false)", 0.75f, "curtain"},
        {R"("fadeType": "fadeOut", "isInstant": true, "setTexture": true, "tempTexture": "snow")", 1, "snow"},
        {R"("fadeType": "fadeOut", "isInstant": true, "tempTexture": "snow")", 1, "curtain"}};
    for (const auto& one : cases) {
        Viewed game(listed({half, filled(R"({"class": "ActionFade", $1})", one.fade)}));
        game.seconds(0.75f);
        const MainCamera& camera = *KickStarter::mainCamera();
        EXPECT_NEAR(camera.GetFadeAlpha(), one.alpha, 0.1f) << one.fade;
        EXPECT_EQ(camera.GetFadeTexture()->name(), one.texture) << one.fade;
    }
}

TEST(ActionCameraShake, MovesOrTurnsTheView) {
    const struct {
        const char* effect;
        bool moves, turns;
    } cases[] = {{"Translate", true, false}, {"Rotate", false, true}, {"TranslateAndRotate", true, true}};
    for (const auto& one : cases) {
        Viewed game(filled(R"({"class": "ActionCameraShake", "shakeIntensity": 67, "cameraShakeEffect": "$1"})",
                           one.effect));
        game.frames(3);
        EXPECT_EQ(game.view().position() != Engine::Vector3(0, 0, -10), one.moves) << one.effect;
        EXPECT_EQ(glm::length(game.view().euler()) > 0.001f, one.turns) << one.effect;
    }
}

TEST(ActionCamera, TakesTheOldCamerasMovementAlongOrWaitsForTheNewOnes) {
    const struct {
        const char* options;
        float x;  // after half of a second, while the old camera has moved to x = 20
        bool isOver;
    } cases[] = {{R"("linkedCamera": "Far", "transitionTime": 1)", 25, false},
                 {R"("linkedCamera": "Far", "transitionTime": 1, "retainPreviousSpeed": true)", 35, false},
                 {R"("linkedCamera": "Far", "waitForAnimation": true)", 50, true},
                 {R"("linkedCamera": "Rail")", 105, true},
                 {R"("linkedCamera": "Rail", "waitForAnimation": true)", 105, false}};
    for (const auto& one : cases) {
        Viewed game(filled(R"({"class": "ActionCamera", "willWait": true, $1})", one.options));
        findObject("Near")->transform().setPosition({20, 0, -10});
        game.seconds(0.5f);
        EXPECT_NEAR(game.view().position().x, one.x, 1) << one.options;
        EXPECT_EQ(game.said("over") != "", one.isOver) << one.options;
        game.seconds(0.7f);
        EXPECT_NE(game.said("over"), "") << one.options;
    }
}
