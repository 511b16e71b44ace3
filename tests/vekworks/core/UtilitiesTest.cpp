/*
 * Checks helpers that have little to do with each other: interpolation and angles, character
 * directions, smoothing over time, CSV, logging, mixer volume, the cursor lock, object names and
 * saved assets. The tests share no state. Plain functions are called directly, while those that
 * depend on settings, managers or the scene get a game of their own with an open room. Smoothing
 * needs a game as well, because it moves on with the frames.
 */
#include "engine/files/Assets.h"
#include "engine/sound/AudioMixer.h"
#include "vekworks/VekGame.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/AssetLoader.h"
#include "vekworks/core/CSVReader.h"
#include "vekworks/core/EngineVersionHandler.h"
#include "vekworks/core/LerpUtils.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/SettingsManager.h"

using namespace Vek;

TEST(Utilities, InterpolatesBeyondTheEnds) {
    // Values past 1 aren't clamped but follow the same formula. Linear goes on to 1.5. Smooth and
    // Curved match (1 - cos(πt)) / 2, which is back at 0.5 for t = 1.5. EaseIn matches 1 -
    // cos(πt/2) and climbs to 1.707, while EaseOut matches sin(πt/2) and falls to 0.707.
    // CustomCurve without a curve gives 1 throughout.
    const struct {
        MoveMethod method;
        float quarter, end, beyond;
    } cases[] = {{MoveMethod::Linear, 0.25f, 1, 1.5f},
                 {MoveMethod::Smooth, 0.1464466f, 1, 0.5f},
                 {MoveMethod::Curved, 0.1464466f, 1, 0.5f},
                 {MoveMethod::EaseIn, 0.0761205f, 1, 1.7071068f},
                 {MoveMethod::EaseOut, 0.3826834f, 1, 0.7071068f},
                 {MoveMethod::CustomCurve, 1, 1, 1}};
    for (const auto& [method, quarter, end, beyond] : cases) {
        EXPECT_NEAR(AdvGame::Interpolate(0.25f, method), quarter, 1e-5f) << int(method);
        EXPECT_NEAR(AdvGame::Interpolate(1, method), end, 1e-5f) << int(method);
        EXPECT_NEAR(AdvGame::Interpolate(1.5f, method), beyond, 1e-5f) << int(method);
    }
    // The value is a share of the curve's own time span and not a time on it: half of 2 to 4 is
    // time 3, where the line from 10 to 20 stands at 15.
    EXPECT_FLOAT_EQ(AdvGame::Interpolate(0.5f, MoveMethod::CustomCurve, Engine::Curve::line({2, 10}, {4, 20})), 15);
    // Counter-clockwise is positive, and the lengths of the vectors don't matter.
    EXPECT_FLOAT_EQ(AdvGame::SignedAngle({1, 0}, {0, 2}), 90);
    EXPECT_FLOAT_EQ(AdvGame::SignedAngle({0, 2}, {1, 0}), -90);
}

TEST(Utilities, DirectionsAreRelativeToScreenOrCharacter) {
    VekGame game;
    game.open("Room");
    auto& figure = Engine::SceneObject::make("Ida").add<Char>();
    figure.turn2DCharactersIn3DSpace = false;
    // No frame runs before the checks, so the figure has to face +x at once.
    figure.SetLookDirection({1, 0, 0}, true);
    const float half = std::sqrt(0.5f);
    // Without a figure, up is +z and right is +x. For the figure facing +x, up means forward (+x)
    // and right means -z, so DownRight is backward and right in equal parts: (-0.707, 0, -0.707).
    const struct {
        CharDirection direction;
        Engine::Vector3 onScreen, ofFigure;
    } cases[] = {{CharDirection::Up, {0, 0, 1}, {1, 0, 0}},
                 {CharDirection::Down, {0, 0, -1}, {-1, 0, 0}},
                 {CharDirection::Left, {-1, 0, 0}, {0, 0, 1}},
                 {CharDirection::Right, {1, 0, 0}, {0, 0, -1}},
                 {CharDirection::DownRight, {half, 0, -half}, {-half, 0, -half}}};
    for (const auto& [direction, onScreen, ofFigure] : cases) {
        EXPECT_LT(glm::distance(AdvGame::GetCharLookVector(direction), onScreen), 1e-3f) << int(direction);
        EXPECT_LT(glm::distance(AdvGame::GetCharLookVector(direction, &figure), ofFigure), 1e-3f) << int(direction);
    }
}

TEST(Utilities, LerpTakesItsTimeAndRestartsForANewTarget) {
    TestGame game;
    game.frames();
    LerpUtils::FloatLerp smoother;
    float value = 0;
    int frames = 0;
    // The loop ends only if the smoother lands exactly on 10; coming ever closer would never
    // finish it.
    for (; value != 10; ++frames) {
        game.frames();
        const float next = smoother.Update(value, 10, 2);
        EXPECT_GT(next, value);
        // This is the 30th of about 60 frames. Slowing down towards the end gives 1 - 0.5² = 0.75
        // of the way from 0 to 10.
        if (frames == 29) {
            EXPECT_NEAR(next, 7.5f, 0.01f) << "half the time, three quarters of the way";
        }
        value = next;
    }
    EXPECT_NEAR(frames, 60, 1);

    // The true makes the motion even, so 30 of 60 frames bring it half of the way, from 0 to 4.
    LerpUtils::Vector2Lerp even(true);
    Engine::Vector2 place{0, 0};
    for (int i = 0; i < 30; ++i) {
        game.frames();
        place = even.Update(place, {8, 0}, 2);
    }
    EXPECT_NEAR(place.x, 4, 0.01f);
    for (int i = 0; i < 30; ++i) {
        game.frames();
        // With a new target the full time starts again from where the value stands: 30 frames
        // cover half of the way from 4 to 0, which leaves 2.
        place = even.Update(place, {0, 0}, 2);
    }
    EXPECT_NEAR(place.x, 2, 0.01f);
    EXPECT_EQ(even.End(place, {0, 0}), Engine::Vector2(0, 0));
}

TEST(Utilities, ReadsAndWritesCsv) {
    // The grid is addressed by column, then row. Two header cells give three columns, and three
    // lines with text give four rows: one spare of each, left empty. The blank line takes no row,
    // the surplus cell is dropped, and the cell missing after 2 reads as empty.
    const auto grid = CSVReader::SplitCsvGrid("id,text\r\n\r\n1,\"a, \"\"b\"\"\",surplus\n2\n");
    ASSERT_EQ(grid.size(), 3u);
    ASSERT_EQ(grid[0].size(), 4u);
    EXPECT_EQ(grid[1][1], "a, \"b\"");
    EXPECT_EQ(grid[2][1], "");
    EXPECT_EQ(grid[1][2], "");
    EXPECT_TRUE(CSVReader::SplitCsvGrid("\n").empty());
    // Cells of several lines, and marks that belong to the text.
    const std::pair<const char*, const char*> cases[] = {{"1,\"a\nb\"\n2,c\n", "a\nb|c"},
                                                         {"1,\"a \"\"b\"\"\n,c\"\r\n2,d", "a \"b\"\n,c|d"},
                                                         {"1,12\" nail\n2,5\" nail\n", "12\" nail|5\" nail"},
                                                         {"1,\"a\n2,\"b\"\n", "\"a|b"}};
    // Two records and the spare row make three cells in the column. A quote in the middle of a
    // cell, as in 12" nail, is plain text. In the last case the opening quote has no proper end,
    // so it is kept as text and the line break ends the cell.
    for (const auto& [text, cells] : cases) {
        const auto column = CSVReader::SplitCsvGrid(text).at(1);
        ASSERT_EQ(column.size(), 3u) << text;
        EXPECT_EQ(column[0] + "|" + column[1], cells);
    }
    EXPECT_EQ(CSVReader::SplitCsvGrid(CSVReader::CreateCSVGrid({{"a\nb", "c"}}))[0][0], "a\nb");
    // CreateCSVGrid takes rows, unlike the grid that is read. Only a cell that needs quotes gets
    // them, with the marks inside doubled.
    EXPECT_EQ(CSVReader::CreateCSVGrid({{"1", "a, \"b\""}, {"2"}}), "1,\"a, \"\"b\"\"\"\n2\n");
}

TEST(Utilities, LogDisplaysOnlyWhatTheSettingsAllow) {
    VekGame game({}, R"("showDebugLogs": "OnlyWarningsOrErrors")");
    game.open("Room");
    EXPECT_FALSE(VekDebug::CanDisplay(DebugLogType::Info));
    EXPECT_TRUE(VekDebug::CanDisplay(DebugLogType::Warning));
}

TEST(Utilities, MixerVolumeIsInDecibels) {
    VekGame game({{"sounds/mixer.json", R"({"class": "AudioMixer"})"},
                  {"sounds/music.json", R"({"class": "MixerGroup", "mixer": "sounds/mixer"})"}},
                 R"("volumeControl": "AudioMixerGroups")");
    game.open("Room");
    auto* music = Engine::Assets::load<Engine::MixerGroup>("sounds/music");
    AdvGame::SetMixerVolume(music, "volume", 0.1f);
    // 20 · log10(0.1) = -20. The logarithm of 0 has no finite value, so silence is set to -80
    // instead.
    EXPECT_FLOAT_EQ(music->mixer->parameter("volume"), -20);
    AdvGame::SetMixerVolume(music, "volume", 0);
    EXPECT_FLOAT_EQ(music->mixer->parameter("volume"), -80);
}

TEST(Utilities, CursorIsOnlyLockedIfTheSettingsAllowIt) {
    VekGame game;
    game.open("Room");
    EngineVersionHandler::setCursorLock(true);
    EXPECT_TRUE(EngineVersionHandler::CursorLock());
    KickStarter::cursorManager().lockSystemCursor = false;
    // Asking for the lock again while it isn't allowed must also release the one already held.
    EngineVersionHandler::setCursorLock(true);
    EXPECT_FALSE(EngineVersionHandler::CursorLock());
}

TEST(Utilities, ObjectsGetUniqueNamesAndTheirFolder) {
    VekGame game;
    game.open("Room");
    for (const char* name : {"Lamp", "Lamp2"}) Engine::SceneObject::make(name);
    EXPECT_EQ(AdvGame::UniqueName("Lamp"), "Lamp3");
    EXPECT_EQ(AdvGame::UniqueName("Door"), "Door");
    Engine::SceneObject& folder = Engine::SceneObject::make("_Sounds", Engine::Scenes::findObject("Engine"));
    Engine::SceneObject& lamp = *Engine::Scenes::findObject("Lamp");
    // A folder that doesn't exist isn't created, and the object stays where it is.
    EngineVersionHandler::PutInFolder(lamp, "_Lights");
    EXPECT_FALSE(lamp.parent());
    EngineVersionHandler::PutInFolder(lamp, "_Sounds");
    EXPECT_EQ(lamp.parent(), &folder);
}

TEST(Utilities, SavedAssetsAreFoundByAnyOfTheirNames) {
    constexpr const char* list = R"({"class": "ActionListAsset"})";
    VekGame game({{"SaveableData/ActionLists/Bell.json", list}, {"day/Drum.json", list}, {"night/Drum.json", list}},
                 "");
    game.open("Room");
    auto* bell = Engine::Assets::load<ActionListAsset>("SaveableData/ActionLists/Bell");
    // A saved game may hold an ID, a name with the suffix of an instance, or an address, and each
    // has to lead to the same asset.
    for (const std::string& id :
         {AssetLoader::GetAssetInstanceID(bell), std::string("Bell (Instance)"), bell->address()})
        EXPECT_EQ(AssetLoader::RetrieveAsset<ActionListAsset>(nullptr, id), bell) << id;
    // An ID that leads out of the asset folders finds nothing, so the asset passed in comes back.
    EXPECT_EQ(AssetLoader::RetrieveAsset(bell, "../../References"), bell);

    // What components have can lie anywhere. If its name isn't the only one, they keep what they have.
    Engine::Ref<ActionListAsset> present = bell;
    auto *first = Engine::Assets::load<ActionListAsset>("day/Drum"),
         *second = Engine::Assets::load<ActionListAsset>("night/Drum");
    // The ID taken from the second drum doesn't tell the two apart: with the bell present it gives
    // the first one. If the asset already held answers to the ID, it is kept.
    const std::string drum = AssetLoader::GetAssetInstanceID(second);
    EXPECT_EQ(AssetLoader::Restore(present, drum), first);
    present = second;
    EXPECT_EQ(AssetLoader::Restore(present, drum), second);
    EXPECT_EQ(AssetLoader::Restore(present, "Gone"), second);
}
