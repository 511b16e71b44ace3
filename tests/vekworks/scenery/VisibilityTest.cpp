// Lists, fades and saves want something to be seen or not; whether the present camera shows it is another question.
#include "engine/picture/SpriteRenderer.h"
#include "engine/ui/Image.h"
#include "vekworks/SaveGame.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/save/remember/RememberScenery.h"
#include "vekworks/scenery/BackgroundImage.h"
#include "vekworks/scenery/LimitVisibility.h"
#include "vekworks/scenery/SpriteFader.h"

using namespace Vek;
using Engine::SpriteRenderer;

namespace {

/// Things on a shelf that is only seen from near.
struct Shelf : SaveGame {
    explicit Shelf(const std::string& remember = "")
        : SaveGame("", {{"scenes/Room.json", scene(filled(R"(
        {"name": "Near", "components": [{"class": "Camera"}, {"class": "_Camera"}, {"class": "ConstantID", "constantID": 1}]},
        {"name": "Far", "components": [{"class": "Camera"}, {"class": "_Camera"}, {"class": "ConstantID", "constantID": 2}]},
        {"name": "Shelf", "components": [{"class": "LimitVisibility", "limitToCameras": ["Near"], "affectChildren": true}, $1],
         "children": [
            {"name": "Candle", "components": [{"class": "SpriteRenderer"}, {"class": "RememberVisibility", "constantID": 5}]},
            {"name": "Lamp", "components": [{"class": "SpriteRenderer"}, {"class": "RememberVisibility", "constantID": 6}]},
            {"name": "Place", "components": [{"class": "SpriteRenderer"}, {"class": "Marker"}]}]})",
                                                          remember))}}) {
        look("Near");
    }
    void look(const char* camera) {
        KickStarter::mainCamera()->SetGameCamera(Engine::Scenes::findObject(camera)->get<_Camera>(), 0);
        frames(3);
    }
    static SpriteRenderer& sprite(const char* name) {
        return *Engine::Scenes::findObject("Shelf")->find(name)->get<SpriteRenderer>();
    }
    static std::string seen() {
        std::string names;
        for (const char* name : {"Candle", "Lamp", "Place"})
            if (sprite(name).isEnabled()) names += std::string(name) + " ";
        return names;
    }
};

}

TEST(Visibility, CutsBringBackWhatIsWanted) {
    Shelf game;
    EXPECT_EQ(game.seen(), "Candle Lamp ");
    LimitVisibility::Show(game.sprite("Candle"), false);
    game.look("Far");
    EXPECT_EQ(game.seen(), "");
    game.look("Near");
    EXPECT_EQ(game.seen(), "Lamp ");
    game.look("Far");
    LimitVisibility::Show(game.sprite("Candle"), true);  // while nobody sees it
    LimitVisibility::Show(game.sprite("Lamp"), false);
    EXPECT_EQ(game.seen(), "");
    game.look("Near");
    EXPECT_EQ(game.seen(), "Candle ");
}

TEST(Visibility, SavesTellWhatIsWantedWithAnyCamera) {
    const std::string group = R"({"class": "RememberVisibility", "constantID": 7, "affectChildren": true})";
    for (const std::string& remember : {std::string(), group})
        for (const char* camera : {"Near", "Far"})
            for (const bool isReopened : {false, true}) {
                SCOPED_TRACE(remember + camera + (isReopened ? " reopened" : ""));
                Shelf game(remember);
                LimitVisibility::Show(game.sprite("Candle"), false);
                game.look(camera);
                ASSERT_EQ(game.save(1), "saved 1 ");
                if (isReopened) game.restart("Hall");
                ASSERT_EQ(game.load(1), "loaded ");
                EXPECT_EQ(game.seen(), camera == std::string("Near") ? "Lamp " : "");
                game.look("Far");
                EXPECT_EQ(game.seen(), "");
                game.look("Near");
                EXPECT_EQ(game.seen(), "Lamp ");
            }
}

/// They say of what only the camera hid that it was off.
TEST(Visibility, OlderSavesLoseNothing) {
    Shelf game;
    game.look("Far");
    game.save(1);
    const std::string text = *Engine::Files::read("Case_1.save");
    auto rooms = *SaveSystem::ExtractSceneData(text);
    for (ScriptData& record : rooms[0].allScriptData) {
        if (record.objectID != 5 && record.objectID != 6) continue;
        VisibilityData data = *Serializer::LoadScriptData<VisibilityData>(record.data);
        data.isOn = data.isFadingIn = false;
        record.data = Serializer::SaveScriptData(data);
    }
    Engine::Files::write("Case_1.save",
                         SaveSystem::MergeData(text.substr(0, SaveSystem::GetDivider(text)),
                                               SaveSystem::FileFormatHandler().SerializeAllRoomData(rooms)));
    ASSERT_EQ(game.load(1), "loaded ");
    EXPECT_EQ(game.seen(), "");
    game.look("Near");
    EXPECT_EQ(game.seen(), "Candle Lamp ");
}

TEST(Visibility, FadesOfAGroupAndOfWhatIsHidden) {
    SaveGame game("", {{"scenes/Room.json", VekGame::scene(R"(
        {"name": "Ghosts", "components": [{"class": "SpriteFader", "affectChildren": true},
                                          {"class": "RememberVisibility", "constantID": 5, "affectChildren": true}],
         "children": [{"name": "Mother", "components": [{"class": "SpriteRenderer"}]},
                      {"name": "Child", "components": [{"class": "SpriteRenderer"}]}]})")}});
    const auto sprite = [](const char* name) {
        return Engine::Scenes::findObject("Ghosts")->find(name)->get<SpriteRenderer>();
    };
    const auto fade = [](FadeType type, float time) {
        Engine::Scenes::findObject("Ghosts")->get<SpriteFader>()->Fade(type, time);
    };
    game.save(1);
    game.load(1);
    EXPECT_EQ(sprite("Child")->colour.a, 1);
    sprite("Child")->setEnabled(false);
    fade(FadeType::fadeOut, 2);
    game.seconds(1);
    EXPECT_NEAR(sprite("Mother")->colour.a, 0.5f, 0.1f);
    EXPECT_FALSE(sprite("Child")->isEnabled()) << "it doesn't come to vanish";
    fade(FadeType::fadeIn, 0);
    EXPECT_TRUE(sprite("Child")->isEnabled() && sprite("Child")->colour.a == 1) << "however short it is";
    for (const char* name : {"Mother", "Child"}) sprite(name)->setEnabled(false);
    fade(FadeType::fadeOut, 2);
    for (int i = 0; i < 10; ++i, game.frames(6)) EXPECT_EQ(sprite("Mother")->colour.a, 0);
}

TEST(Visibility, StartStatesApplyOnce) {
    SaveGame game(
        "", {{"game.json", R"({"layers": ["Default", "Untouchable", "Hotspot"]})"},
             {"scenes/Room.json", VekGame::scene(R"({"name": "Drawer", "children": [{"name": "Key", "components": [
        {"class": "BoxShape"}, {"class": "Hotspot"}, {"class": "RememberHotspot", "constantID": 5},
        {"class": "SpriteRenderer"}, {"class": "RememberVisibility", "constantID": 5}]}]})")}});
    Engine::SceneObject& drawer = *Engine::Scenes::findObject("Drawer");
    Engine::SceneObject& key = *drawer.find("Key");
    key.get<Hotspot>()->TurnOff();
    key.get<SpriteRenderer>()->setEnabled(false);
    for (const bool isOpen : {false, true}) {
        drawer.setActive(isOpen);
        game.frames(3);
    }
    EXPECT_FALSE(key.get<Hotspot>()->IsOn());
    EXPECT_FALSE(key.get<SpriteRenderer>()->isEnabled());
}

/// The view changes before the film has begun.
TEST(Visibility, AFilmLeavesNoStillPictureBehind) {
    SaveGame game("", {{"game.json", R"({"layers": ["Default", "Untouchable", "BackgroundImage"]})"},
                       {"scenes/Room.json", VekGame::scene(R"(
        {"name": "Behind", "components": [{"class": "Camera"}, {"class": "BackgroundCamera"}]},
        {"name": "Screen", "components": [{"class": "Canvas"},
            {"class": "BackgroundImageUI", "canvas": "Screen", "rawImage": "Screen/Picture"}],
         "children": [{"name": "Picture", "components": [{"class": "RectTransform"}, {"class": "RawImage"}]}]},
        {"name": "Sea", "components": [{"class": "BackgroundImage", "backgroundImageSource": "VideoClip",
            "backgroundTexture": "curtain"}]})")}});
    const auto* picture = Engine::Scenes::findObject("Screen/Picture")->get<Engine::RawImage>();
    auto* sea = Engine::Scenes::findObject("Sea")->get<BackgroundImage>();
    sea->TurnOn();
    EXPECT_TRUE(picture->isEnabled() && picture->texture);
    sea->TurnOff();
    game.frames(20);
    EXPECT_FALSE(picture->isEnabled() && picture->texture);
}
