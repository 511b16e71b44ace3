#include "engine/motion/Animator.h"
#include "engine/picture/Material.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/ui/Canvas.h"
#include "game/HudGame.h"
#include "game/actions/FollowCameraActions.h"
#include "game/actions/PresentationActions.h"
#include "game/actions/SmallActions.h"
#include "game/finds/FindActions.h"
#include "game/glasses/SenseActions.h"
#include "game/hud/BrainUIManager.h"
#include "game/sound/VekSoundSupporter.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/camera/CameraRig.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/variables/LocalVariables.h"

using namespace Engine;
using Vek::KickStarter;

namespace {

template <class Action>
Vek::Cutscene& listOf(const std::function<void(Action&)>& set = {}) {
    const auto action = std::make_shared<Action>();
    if (set) set(*action);
    auto& list = SceneObject::make("List").add<Vek::Cutscene>();
    list.actions = {action};
    return list;
}
template <class Action>
Vek::Cutscene& run(const std::function<void(Action&)>& set = {}) {
    Vek::Cutscene& list = listOf(set);
    list.Interact();
    return list;
}

}

TEST(ActionSenseOff, TurnsTheGlassesRoundAndLeavesWhatIsThereToBeTouched) {
    HudGame game(R"({"name": "_SetGeometry", "children": [
            {"name": "Bench", "components": [{"class": "SpriteRenderer", "material": "Char"}, {"class": "BoxShape"}, {"class": "Hotspot"}]}]},
        {"name": "_VirtualGeometry", "children": [{"name": "Tag", "components": [{"class": "BoxShape"}, {"class": "Hotspot"}]}]})",
                 "", "",
                 {{"Char.json", R"({"class": "Material", "shader": "Grey", "keywords": ["GREYSCALE_ON"]})"}});
    const auto& icons = IntractIconManager::Instance();
    const int layer = 1 << Layers::number("VirtualGeometry");
    const auto canBeTouched = [&](const char* thing) { return !game.the<Vek::Hotspot>(thing).IsDeactivated(); };
    const auto state = [&] {
        return std::tuple(icons.IsSenseVirtualOn, (KickStarter::CameraMain()->cullingMask & layer) != 0,
                          canBeTouched("_SetGeometry/Bench"));
    };
    const Material& grey = *game.the<SpriteRenderer>("_SetGeometry/Bench").material;
    run<Vek::ActionSenseVirtual>([](auto& action) { action.isVirtual = true; });
    run<Vek::ActionSenseOff>();
    game.seconds(0.8f);
    EXPECT_EQ(state(), std::tuple(true, true, true));
    EXPECT_FALSE(grey.hasKeyword("GREYSCALE_ON"));
    EXPECT_TRUE(canBeTouched("_VirtualGeometry/Tag"));

    listOf<Vek::ActionSenseOff>().Skip();  // nothing has begun yet
    game.seconds(0.8f);
    EXPECT_EQ(state(), std::tuple(true, true, true));
    run<Vek::ActionSenseOff>();
    game.seconds(0.3f);
    KickStarter::actionListManager()->EndCutscene();
    game.frames(2);
    EXPECT_EQ(state(), std::tuple(false, false, true));
    EXPECT_FALSE(canBeTouched("_VirtualGeometry/Tag"));
}

TEST(ActionBrain, TakesTheScenesPlaceAndGivesItBack) {
    const auto menu = [](const std::string& title, const std::string& more = "") {
        return R"({"class": "Menu", "title": ")" + title + R"(", "menuSource": "CanvasTemplate", "canvas": ")" +
               title + R"(", "rectTransformID": 100)" + more + "}";
    };
    const auto canvas = [](const std::string& name, const std::string& components) {
        return R"({"class": "Template", "object": {"name": ")" + name +
               R"(", "components": [{"class": "Canvas"}, )" + components +
               R"(], "children": [{"name": "Edge", "components": [{"class": "RectTransform"}, {"class": "ConstantID", "constantID": 100}]}]}})";
    };
    for (const bool isLeft : {false, true}) {
        SCOPED_TRACE(isLeft ? "by a change of scene" : "by its list");
        HudGame game(
            "", "", menu("InGame", R"(, "appearType": "DuringGameplay")") + ", " + menu("Brain"),
            {{"InGame.json", canvas("InGame", R"({"class": "InGameInput"})")},
             {"Brain.json",
              canvas(
                  "BrainUI",
                  R"({"class": "Image", "material": "thoughts"}, {"class": "BrainUIManager", "_destroyedFx": "BrainUI"})")},
             {"thoughts.json", R"({"class": "Material", "shader": "Dissolve", "values": {"_Amount": 1}})"}});
        const auto isActing = [] {
            return KickStarter::stateHandler()->gameState() == Vek::GameState::Normal &&
                   KickStarter::stateHandler()->GetMovementSystem();
        };
        EXPECT_EQ(game.keymap(), "Default, InGame");
        run<Vek::ActionBrain>();
        game.seconds(1.2f);
        const auto& brain = *Scenes::findFirst<BrainUIManager>(true);
        EXPECT_EQ(game.state("Brain"), "on");
        EXPECT_EQ(game.state("InGame"), "off");
        EXPECT_EQ(brain.get<Canvas>()->sortingOrder, 9);
        EXPECT_EQ(brain._destroyedFx->materialInUse()->number("_Amount"), 0);
        EXPECT_FALSE(isActing());
        if (isLeft) {
            Vek::EventManager::Call_OnBeforeChangeScene("");
        } else {
            run<Vek::ActionBrain>([](auto& action) { action.onOff = Vek::Vek_OnOff::Off; });
            game.seconds(1);
            EXPECT_GT(brain._destroyedFx->materialInUse()->number("_Amount"), 0.3f);
        }
        game.seconds(1);
        EXPECT_EQ(game.state("Brain"), "off");
        EXPECT_EQ(game.state("InGame"), "on");
        EXPECT_EQ(game.keymap(), "Default, InGame");
        EXPECT_TRUE(isActing());
    }
}

TEST(ActionFollowCamera, ChangesTheRigOfTheRoom) {
    HudGame game(R"({"name": "_Cameras", "children": [{"name": "_GameCameras", "children": [
            {"name": "NavCam 1", "components": [{"class": "CameraRig", "targets": [{}], "shakePresets": [{}]}]}]}]},
        {"name": "Girl", "components": [{"class": "NPC"}], "children": [{"name": "Head", "children": [{"name": "CameraTarget"}]}]},
        {"name": "Porter", "components": [{"class": "NPC"}]})");
    const auto& rig = game.the<Vek::CameraRig>("_Cameras/_GameCameras/NavCam 1");
    run<Vek::ActionFollowCameraClearTarget>();
    EXPECT_TRUE(rig.targets.empty());
    for (const char* name : {"Porter", "Girl"})
        run<Vek::ActionFollowCameraAddTarget>(
            [&](auto& action) { action.charToCamera = &game.the<Vek::Char>(name); });
    ASSERT_EQ(rig.targets.size(), 1u);
    EXPECT_EQ(rig.targets[0].transform->object().name(), "CameraTarget");
    run<Vek::ActionFollowCameraSetSmoothness>([](auto& action) { action.smoothness = 2; });
    EXPECT_EQ(rig.horizontalFollowSmoothness, 2);
    game.seconds(5);
    const Vector3 rest = rig.transform().position();
    run<Vek::ActionFollowCameraShake>();
    game.frames(3);
    EXPECT_NE(rig.transform().position(), rest);
}

TEST(ActionWaitForLocalVar, GoesOnOnceTheScenesVariableIsTrue) {
    HudGame game;
    auto& variables = KickStarter::localVariables()->localVars;
    variables.resize(2);
    variables[1].id = 1;
    variables[1].type = Vek::VariableType::Integer;
    const auto& other = run<ActionWaitForLocalVar>([](auto& action) { action.variableID = 1; });
    const auto& list = run<ActionWaitForLocalVar>();
    game.frames(9);
    EXPECT_FALSE(other.IsRunning()) << "a number is nothing to wait for";
    EXPECT_TRUE(list.IsRunning());
    variables[0].setBooleanValue(true);
    game.frames(2);
    EXPECT_FALSE(list.IsRunning());
}

TEST(ActionInventoryDebug, GivesWhatTheQuestsSoFarAskFor) {
    HudGame game;
    run<Vek::ActionInventoryDebug>([](auto& action) { action.objectiveID = 1; });
    const auto count = [](int item) { return KickStarter::runtimeInventory()->GetCount(item); };
    EXPECT_EQ(count(10) + count(11) + count(12) + count(13), 4);
    EXPECT_EQ(count(20), 0);
    EXPECT_EQ(game.current(), 2);
    EXPECT_TRUE(game.flag(13) && game.flag(14) && game.flag(15));
}

TEST(ActionCanvasGroupFade, FadesAndASkipEndsAsIfItHadBeenSeen) {
    HudGame game(
        R"({"name": "Page", "components": [{"class": "Canvas"}, {"class": "CanvasGroup", "alpha": 0}], "children": [
        {"name": "Cat", "components": [{"class": "Animator"}]}]})");
    auto& group = game.the<CanvasGroup>("Page");
    const auto& animator = game.the<Animator>("Page/Cat");
    const auto fade = [&](bool isIn) {
        return [&group, isIn](Vek::ActionCanvasGroupFade& action) {
            using Fade = Vek::ActionCanvasGroupFade::FadeType;
            action.canvasGroupFader = &group;
            action.fadeType = isIn ? Fade::fadeIn : Fade::fadeOut;
            action.fadeSpeed = 0.5f;
            action.willWait = action.isAnimationChange = true;
        };
    };
    const auto& list = run<Vek::ActionCanvasGroupFade>(fade(true));
    game.seconds(0.25f);
    EXPECT_GT(group.alpha, 0.2f);
    EXPECT_LT(group.alpha, 1);
    EXPECT_EQ(animator.speed, 0);
    EXPECT_TRUE(list.IsRunning());
    game.seconds(0.4f);
    EXPECT_EQ(group.alpha, 1);
    EXPECT_EQ(animator.speed, 1);
    EXPECT_FALSE(list.IsRunning());
    for (const bool isIn : {false, true}) {
        listOf<Vek::ActionCanvasGroupFade>(fade(isIn)).Skip();
        game.seconds(0.6f);
        EXPECT_EQ(group.alpha, isIn ? 1 : 0);
        EXPECT_EQ(animator.speed, 1);
    }
}

TEST(ActionPlayerFaceDirection, TurnsMaraToSomebody) {
    HudGame game(R"({"name": "Girl", "position": [3, 0, 0], "components": [{"class": "NPC"}]})");
    const auto face = [&](auto& action) { action.charToMove = &game.the<Vek::Char>("Girl"); };
    const auto look = [&] { return game.mara().GetLookDirection().x > 0 ? "right" : "left"; };
    run<Vek::ActionPlayerFaceDirection>(face);
    EXPECT_STREQ(look(), "right");
    game.the<Vek::Char>("Girl").Teleport({-3, 0, 0});
    listOf<Vek::ActionPlayerFaceDirection>(face).Skip();
    EXPECT_STREQ(look(), "left");
}

TEST(ActionSceneObject, GoesToTheSceneOfTheStoryAndNowhereElse) {
    const auto goTo = [](int scene) { return [scene](Vek::ActionSceneObject& action) { action.sceneID = scene; }; };
    for (const bool isByName : {false, true}) {
        HudGame game("", "", "",
                     {{"scenes/Ride.json", Vek::VekGame::scene()},
                      {"game.json", R"({"scenes": ["Room", "Ride"]})"},
                      {"Database/SceneData.json", R"({"class": "Entity_SceneData", "sheets": [{"list": [
                        {"ID": 4, "filename": "Nowhere", "order": 2}, {"ID": 4, "filename": "Ride", "order": 1}]}]})"}});
        KickStarter::settingsManager().referenceScenesInSave =
            isByName ? Vek::ChooseSceneBy::Name : Vek::ChooseSceneBy::Number;
        for (const int unknown : {-1, 5}) run<Vek::ActionSceneObject>(goTo(unknown));
        game.seconds(0.5f);
        EXPECT_EQ(Vek::SceneChanger::CurrentSceneName(), "Room");
        run<Vek::ActionSceneObject>(goTo(4));
        game.seconds(0.5f);
        EXPECT_EQ(Vek::SceneChanger::CurrentSceneName(), "Ride");
    }
}

TEST(ActionLoadMusic, EndsForATrackThatCantBeLoaded) {
    HudGame game("", "", "",
                 {{"VekSoundSupporter.json", R"({"class": "Template", "object": {"name": "Sounds", "components": [
            {"class": "VekSoundSupporter", "musicAssetManager": "Sounds"}, {"class": "MusicAssetManager", "data": "music"}]}})"},
                  {"music.json",
                   R"({"class": "MusicAssetData", "musicAssetEntries": [{"trackID": 0, "reference": "gone"}]})"}});
    VekSoundSupporter::OnAfterSceneLoadRuntimeMethod();
    VekSoundSupporter::s_Instance()->setup();
    KickStarter::settingsManager().musicStorages = {{}};
    game.frames(2);
    for (const int track : {0, 7}) {
        game.complaints.clear();
        const auto& list = run<Vek::ActionLoadMusic>([&](auto& action) {
            action.trackID = track;
            action.willWaitComplete = true;
        });
        game.seconds(0.5f);
        EXPECT_FALSE(list.IsRunning());
        ASSERT_FALSE(game.complaints.empty());
        EXPECT_NE(game.complaints[0].find("Music track " + std::to_string(track)), std::string::npos);
    }
}
