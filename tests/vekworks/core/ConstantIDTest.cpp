#include "engine/ui/Canvas.h"
#include "vekworks/VekGame.h"
#include "vekworks/interaction/Highlight.h"
#include "vekworks/save/remember/Remember.h"
#include "vekworks/scene/SceneChanger.h"

using namespace Vek;
namespace Scenes = Engine::Scenes;

namespace {

std::string numbered(const std::string& name, int id, const std::string& more = "") {
    return filled(R"({"name": "$1", "components": [{"class": "ConstantID", "constantID": $2}, $3]})", name, id,
                  more);
}
std::string nameOf(const Engine::Component* found) {
    return found ? found->object().name() : "";
}
constexpr const char* highlight = R"({"class": "Highlight"})";

/// Objects that are called after their scene and number.
struct NumberedObjects : testing::Test {
    VekGame game{
        {{"scenes/Room.json", VekGame::scene(listed({numbered("room 7", 7), numbered("room 7 lit", 7, highlight),
                                                     numbered("room 8", 8), numbered("room", 0)}))},
         {"scenes/Hall.json", VekGame::scene(listed({numbered("hall 7", 7), numbered("hall 9", 9)}))}}};
    void SetUp() override { game.open("Room"); }
};

}

TEST_F(NumberedObjects, FirstActiveOneWithTheComponentIsFound) {
    EXPECT_EQ(nameOf(ConstantID::GetComponent(7)), "room 7");
    EXPECT_EQ(nameOf(ConstantID::GetComponent<Highlight>(7)), "room 7 lit");
    EXPECT_EQ(ConstantID::GetComponent(0), nullptr) << "0 is no number";
    Scenes::findObject("room 7")->setActive(false);
    EXPECT_EQ(nameOf(ConstantID::GetComponent(7)), "room 7 lit");
}

TEST_F(NumberedObjects, WithTwoScenesOpenTheSceneDecides) {
    game.open("Hall", Scenes::Mode::Beside);
    const Engine::Scene &room = *Scenes::find("Room"), &hall = *Scenes::find("Hall");
    EXPECT_EQ(nameOf(ConstantID::GetComponent(7)), "room 7");
    EXPECT_EQ(nameOf(ConstantID::GetComponent(9)), "hall 9");
    EXPECT_EQ(nameOf(ConstantID::GetComponent(7, hall, false)), "hall 7");
    EXPECT_EQ(nameOf(ConstantID::GetComponent(8, hall, false)), "");
    EXPECT_EQ(nameOf(ConstantID::GetComponent(8, hall, true)), "room 8");
    EXPECT_EQ(nameOf(ConstantID::GetComponent(0, room, true)), "") << "0 is no number";
    EXPECT_TRUE(ConstantID::GetComponents<ConstantID>(0).empty());
    EXPECT_EQ(ConstantID::GetComponents<ConstantID>(7).size(), 3u);
    EXPECT_EQ(ConstantID::GetComponents<ConstantID>(7, room).size(), 2u);
}

TEST_F(NumberedObjects, PersistentOnesAreCollected) {
    const ConstantIDManager& ids = KickStarter::stateHandler().constantIDManager;
    EXPECT_TRUE(ids.GetPersistentButNotPlayerComponents<Highlight>().empty());
    Scenes::keep(*Scenes::findObject("room 7 lit"));
    EXPECT_EQ(ids.GetPersistentButNotPlayerComponents<Highlight>().size(), 1u);
}

TEST(ConstantID, InactiveMenusKeepTheirSavedComponents) {
    VekGame game;
    game.open("Room");
    Engine::SceneObject& menu = Engine::SceneObject::make("Menu");
    menu.add<Engine::Canvas>();
    Scenes::keep(menu);
    Engine::SceneObject& entry = Engine::SceneObject::make("Entry", &menu);
    entry.add<Highlight>();
    auto& remembered = entry.add<Remember>();
    menu.setActive(false);
    const ConstantIDManager& ids = KickStarter::stateHandler().constantIDManager;
    EXPECT_FALSE(ids.constantIDs.Contains(&remembered));
    EXPECT_EQ(ids.GetPersistentButNotPlayerComponents<Highlight>().size(), 1u);
}

TEST(ConstantID, ArraysSurviveConversionToText) {
    using Texts = std::vector<std::string>;
    const Texts texts{"a:b", "c|d", ""};
    EXPECT_EQ(ConstantID::ArrayToString(texts), "a*COLON*b|c*PIPE*d|");
    EXPECT_EQ(ConstantID::StringToStringArray("a*COLON*b|c*PIPE*d|"), texts);
    EXPECT_EQ(ConstantID::ArrayToString(std::vector<float>{0.1f, -2}), "0.1|-2");
    EXPECT_EQ(ConstantID::StringToFloatArray("0.1|-2"), (std::vector<float>{0.1f, -2}));
    EXPECT_EQ(ConstantID::StringToBoolArray("True|False|x|"), (std::vector<bool>{true, false, true, true}));
    EXPECT_EQ(ConstantID::StringToIntArray("1|x"), std::nullopt);
    EXPECT_EQ(ConstantID::StringToIntArray(""), std::nullopt);
}
