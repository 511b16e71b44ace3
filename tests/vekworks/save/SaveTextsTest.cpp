#include "vekworks/VekGame.h"
#include "vekworks/character/Paths.h"
#include "vekworks/options/OptionsData.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/save/files/SaveFile.h"
#include "vekworks/save/remember/RememberObjects.h"
#include "vekworks/variables/Variables.h"

using namespace Vek;

TEST(SaveTexts, ContainTheGameAndItsScenes) {
    SaveData save;
    save.mainData.currentPlayerID = 4;
    std::vector<SingleLevelData> scenes(1);
    scenes[0].sceneName = "Room";
    const std::string main = Serializer::SerializeObject(save, true);
    const std::string text =
        SaveSystem::MergeData(main, SaveSystem::FileFormatHandler().SerializeAllRoomData(scenes));
    EXPECT_TRUE(text.starts_with("BinaryAAEAAAD/////"));

    EXPECT_EQ(SaveSystem::ExtractMainData(text)->mainData.currentPlayerID, 4);
    EXPECT_EQ(SaveSystem::ExtractSceneData(text)->at(0).sceneName, "Room");
    EXPECT_EQ(SaveSystem::ExtractMainData(text.substr(6))->mainData.currentPlayerID,
              4);  // the method's name may be missing
    EXPECT_EQ(SaveSystem::ExtractMainData("\n " + text + "\n")->mainData.currentPlayerID, 4);
    const std::string xml = R"(<?xml version="1.0"?><SaveData><mainData><menuLockData>a*DOUBLEPIPE*b</menuLockData>
        </mainData></SaveData>||)";
    EXPECT_EQ(SaveSystem::ExtractMainData(xml)->mainData.menuLockData, "a||b");
    EXPECT_EQ(SaveSystem::MergeData("a||b", "||"), "a*DOUBLEPIPE*b||*DOUBLEPIPE*");

    for (const std::string& broken :
         {std::string(), main, "||" + main, main.substr(0, 400) + "||", std::string("x||x")}) {
        EXPECT_FALSE(SaveSystem::ExtractMainData(broken)) << broken.substr(0, 20);
        EXPECT_FALSE(SaveSystem::ExtractSceneData(broken)) << broken.substr(0, 20);
    }
}

TEST(SaveTexts, WarnOfXmlWithoutAnEndTag) {
    VekGame game;
    game.open("Room");
    const auto read =
        Serializer::DeserializeObject<SaveData>("XML<?xml version=\"1.0\"?><OptionsData></OptionsData>");
    EXPECT_FALSE(read);
    EXPECT_EQ(game.said("タグ"),
              "'</SaveData>'タグが見つからない. dataType: SaveData, ToString: Vek.SaveData, "
              "Name: SaveData, FullName: Vek.SaveData");
}

TEST(SaveTexts, ContainTheVariablesOfAnObject) {
    VekGame game;
    game.open("Room");
    Engine::SceneObject& chest = Engine::SceneObject::make("Chest");
    auto& remember = chest.add<RememberVariables>();
    auto& variables = chest.add<Variables>();
    variables.vars.resize(1);
    variables.vars[0].val = 1;
    const std::string text = remember.SaveData();
    variables.vars[0].val = 0;
    remember.LoadData("nothing of the kind");
    EXPECT_FALSE(remember.LoadedData());
    remember.LoadData(text);
    EXPECT_TRUE(remember.LoadedData());
    EXPECT_EQ(variables.GetVariable(0)->val, 1);
    EXPECT_TRUE(Serializer::LoadScriptData<ColliderData>(text).refusal.isOtherClass);

    remember.savePrevented = true;
    const std::string prevented = remember.SaveData();
    remember.savePrevented = false;
    variables.vars[0].val = 0;
    remember.LoadData(prevented);
    EXPECT_TRUE(remember.savePrevented);
    EXPECT_EQ(variables.vars[0].val, 0);
}

TEST(SaveTexts, ContainPaths) {
    Paths path;
    path.nodes = {{1, -0.5f, 3}, {1e-7f, 0, 2}};
    const std::string text = Serializer::CreatePathData(path);
    EXPECT_EQ(text, "1:-0.5:3|0.0000001:0:2");
    Paths read;
    read.nodePause = 1;
    Serializer::RestorePathData(&read, "");
    EXPECT_EQ(read.nodePause, 1);
    Serializer::RestorePathData(&read, text + "|1:2|4:5,5:x");
    EXPECT_EQ(read.nodePause, 0);
    EXPECT_TRUE(read.affectY);
    EXPECT_EQ(Serializer::CreatePathData(read), text + "|4:5.5:0");
}

TEST(SaveFile, SortsNewerSavesFirst) {
    const std::pair<int, int> times[] = {{0, 0}, {-5, 0}, {1, 199'999'999}, {300'000'000, -100'000'000}};
    for (const auto& [time, key] : times) EXPECT_EQ(SaveFile(1, 0, "", "", nullptr, "", time).updatedTime, key);
}
