// A scene is opened, then restored, then left: what counts for it, and when it can be saved.
#include "engine/core/ClassOf.h"
#include "vekworks/SaveGame.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/save/remember/Remember.h"
#include "vekworks/scene/MultiSceneChecker.h"
#include "vekworks/scene/PlayerStart.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/scene/SubScene.h"
#include "vekworks/speech/Conversation.h"

using namespace Vek;
namespace Scenes = Engine::Scenes;

namespace {

constexpr const char* rememberedCrate =
    R"({"name": "Crate", "components": [{"class": "RememberTransform", "constantID": 5}]})";

float crateX() {
    return Scenes::findObject("Crate")->transform().position().x;
}

void goTo(SaveGame& game, const char* scene) {
    ASSERT_TRUE(KickStarter::sceneChanger().ChangeScene(scene, true));
    game.frames(9);
}

/// Can't be restored.
class Torn : public Remember {
public:
    COMPONENT(Torn)
    std::string SaveData() override { return "torn"; }
    void LoadData(const std::string&) override { throw std::runtime_error("a page is missing"); }
};

}

TEST(ScenePhase, WhatHappenedInARoomOutlivesWhoeverComesTooEarly) {
    for (const bool leadsOn : {false, true}) {
        SCOPED_TRACE(leadsOn ? "leads on" : "saves");
        SaveGame game("", {{"scenes/Room.json", VekGame::scene(rememberedCrate)}});
        Scenes::findObject("Crate")->transform().setPosition({7, 0, 0});
        goTo(game, "Hall");
        const int listener = Scenes::onLoaded.add([&](Engine::Scene& scene) {
            if (scene.name() != "Room") return;
            if (leadsOn)
                KickStarter::sceneChanger().ChangeScene("Hall", true);
            else
                SaveSystem::SaveAutoSave();
        });
        goTo(game, "Room");
        Scenes::onLoaded.remove(listener);
        if (leadsOn)
            goTo(game, "Room");
        else
            game.load(0);
        EXPECT_EQ(crateX(), 7);
    }
}

TEST(ScenePhase, WhatListsDoWhileTheNextSceneLoadsCountsForTheRoom) {
    SaveGame game(R"("useAsyncLoading": true)", {{"scenes/Room.json", VekGame::scene(R"(
        {"name": "Coin", "components": [{"class": "RememberTransform", "constantID": 5, "saveScenePresence": true}]},
        {"name": "Take it", "components": [{"class": "Cutscene", "actionListType": "RunInBackground", "actions": [
            {"class": "ActionPause", "timeToPause": 0.3}, {"class": "ActionInventorySet", "invID": 1},
            {"class": "ActionInstantiate", "invAction": "Remove", "sceneObject": "Coin"}]}]})")}});
    SceneChanger& scenes = KickStarter::sceneChanger();
    const auto goSlowly = [&](const char* scene) {
        SceneChanger::CleanMemory = [](const std::string&) -> Engine::Routine { co_await Engine::seconds(1); };
        ASSERT_TRUE(scenes.ChangeScene(scene, true));
        game.seconds(2);
        SceneChanger::CleanMemory = {};
    };
    for (const bool isNewGame : {false, true}) {
        Scenes::findObject("Take it")->get<ActionList>()->Interact();
        goSlowly("Hall");
        goSlowly("Room");
        EXPECT_EQ(game.coins(), 1);
        EXPECT_FALSE(Scenes::findObject("Coin"));
        if (isNewGame) break;
        // The room that is left while a new game begins isn't part of that.
        scenes.ChangeScene("Hall", true);
        KickStarter::RestartGame(true, "", true);
        game.seconds(1);
        goSlowly("Room");
        EXPECT_TRUE(Scenes::findObject("Coin"));
    }
}

TEST(ScenePhase, SceneAddedWhileTheNextOneLoadsIsRemembered) {
    SaveGame game(R"("useAsyncLoading": true)", {{"scenes/Annexe.json", VekGame::scene(rememberedCrate)}});
    SceneChanger& scenes = KickStarter::sceneChanger();
    SceneChanger::CleanMemory = [](const std::string&) -> Engine::Routine { co_await Engine::seconds(1); };
    ASSERT_TRUE(scenes.ChangeScene("Hall", true));
    ASSERT_TRUE(scenes.AddSubScene("Annexe"));
    game.frames(3);
    Scenes::findObject("Crate")->transform().setPosition({7, 0, 0});
    game.seconds(2);
    SceneChanger::CleanMemory = {};
    ASSERT_TRUE(scenes.AddSubScene("Annexe"));
    game.frames(3);
    EXPECT_EQ(crateX(), 7);
}

TEST(ScenePhase, AddedSceneRemembersWhatHappenedInIt) {
    SaveGame game("", {{"game.json", R"({"layers": ["Default", "Untouchable", "Hotspot"]})"},
                       {"scenes/Annexe.json", VekGame::scene(R"(
        {"name": "Porter", "components": [
            {"class": "Conversation", "options": [{"ID": 1, "label": "Good evening"}]},
            {"class": "RememberConversation", "constantID": 5}]},
        {"name": "Drawer", "components": [{"class": "BoxShape"}, {"class": "Hotspot"},
            {"class": "RememberHotspot", "constantID": 6}]},
        {"name": "Back door", "components": [{"class": "PlayerStart"}, {"class": "ConstantID", "constantID": 7}]})")}});
    SceneChanger& scenes = KickStarter::sceneChanger();
    const auto porter = [] { return Scenes::findObject("Porter")->get<Conversation>(); };
    const auto drawer = [] { return Scenes::findObject("Drawer")->get<Hotspot>(); };
    std::string announced;
    EventManager::OnAddSubScene.add(&scenes, [&](SubScene* added) {
        announced += added->SceneName() + (drawer()->IsOn() ? " as authored " : " as left ");
    });
    const auto expect = [&](const char* when) {
        SCOPED_TRACE(when);
        game.frames(6);
        ASSERT_TRUE(scenes.GetSubScene("Annexe"));
        EXPECT_TRUE(porter()->options[0].hasBeenChosen);
        EXPECT_FALSE(drawer()->IsOn());
        EXPECT_TRUE(scenes.GetSubScene("Annexe")->sceneSettings()->defaultPlayerStart);
    };
    ASSERT_TRUE(scenes.AddSubScene("Annexe"));
    game.frames(6);
    porter()->options[0].hasBeenChosen = true;
    drawer()->TurnOff();
    scenes.GetSubScene("Annexe")->sceneSettings()->defaultPlayerStart =
        Scenes::findObject("Back door")->get<PlayerStart>();
    ASSERT_TRUE(scenes.RemoveScene("Annexe"));
    game.frames(6);
    ASSERT_TRUE(scenes.AddSubScene("Annexe"));
    expect("opened again");
    ASSERT_EQ(game.save(1), "saved 1 ");
    ASSERT_EQ(game.load(1), "loaded ");
    expect("loaded");
    EXPECT_EQ(announced, "Annexe as authored Annexe as left Annexe as left ");
}

TEST(ScenePhase, FormerMainSceneGoesOnAsItIs) {
    SaveGame game("", {{"scenes/Room.json", VekGame::scene(rememberedCrate)}});
    game.save(1);
    Scenes::findObject("Crate")->transform().setPosition({7, 0, 0});
    ASSERT_TRUE(KickStarter::sceneChanger().AddSubScene("Hall"));
    game.frames(3);
    Scenes::setActive(*Scenes::find("Hall"));
    game.frames(3);
    EXPECT_EQ(crateX(), 7);
    EXPECT_EQ(game.save(2), "saved 2 ");
    game.restart();
    game.load(2);
    EXPECT_EQ(SceneChanger::CurrentSceneName(), "Hall");
    EXPECT_EQ(crateX(), 7);
}

TEST(ScenePhase, RoomThatCantBeRestoredCanBePlayedAndSaved) {
    expectWarning("a page is missing");
    Engine::Classes::all().add<Torn>();
    SaveGame game(
        "",
        {{"scenes/Room.json",
          VekGame::scene(listed(
              {rememberedCrate, R"({"name": "Diary", "components": [{"class": "Torn", "constantID": 6}]})"}))}});
    EXPECT_EQ(game.save(1), "saved 1 ");
    for (int i = 0; i < 2; ++i) EXPECT_EQ(game.load(1), "loaded ");
    EXPECT_EQ(game.save(2), "saved 2 ");
    goTo(game, "Hall");
    EXPECT_EQ(SceneChanger::CurrentSceneName(), "Hall");
}

/// It opens when a game can't go on from its autosave after all.
TEST(ScenePhase, FirstSceneBeginsIfNoSaveOpens) {
    expectWarning("Ruin.json");
    SaveGame game("", {{"scenes/Ruin.json", VekGame::scene()}});
    game.open("Ruin");
    game.frames(3);
    game.save(0);
    int started = 0;
    MultiSceneChecker::goesOnFromAutosave = true;
    game.begin();
    const int ruin = EventManager::OnBeforeLoading.add([&](SaveFile*) { game.write("scenes/Ruin.json", "{"); });
    const int start = EventManager::OnStartScene.add([&] { ++started; });
    game.start();
    game.frames(12);
    EventManager::OnBeforeLoading.remove(ruin);
    EventManager::OnStartScene.remove(start);
    EXPECT_EQ(SceneChanger::CurrentSceneName(), "Room");
    EXPECT_EQ(started, 1);
    EXPECT_EQ(game.save(1), "saved 1 ");
}
