/*
 * Tests how an action gets its inputs from authored values, object references, constant IDs and
 * parameters. Everything declares inputs of many kinds, the Inputs fixture loads it from a list in
 * a room, and the tests change its fields and call AssignValues, which fills the runtime fields
 * again. Further tests cover factories that make actions in code and positions that are relative
 * to an object.
 */
#include "engine/core/ClassOf.h"
#include "vekworks/VekGame.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actions/RelativeAction.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/variables/Variables.h"

using namespace Vek;

namespace {

/// Has one input of every kind.
class Everything final : public Action {
public:
    ACTION(Everything, Custom, "Everything", "Takes whatever there is.")
    INPUT(int, number, numberParameterID, 7);
    INPUT(float, length, lengthParameterID);
    INPUT(std::string, text, textParameterID);
    INPUT(BoolValue, flag, flagParameterID, BoolValue::True);
    INPUT(Engine::Vector3, place, placeParameterID, 1, 2, 3);
    INPUT(Engine::Ref<ActionListAsset>, asset, assetParameterID);
    ITEM(invID, invParameterID);
    TEXT(menuName, menuParameterID, runtimeMenuName);
    OBJECT(Conversation, conversation, constantID, conversationParameterID, runtimeConversation);
    OBJECT(Engine::SceneObject, object, objectID, objectParameterID, runtimeObject);
    DOCUMENT(documentID, documentParameterID);
    OBJECT(Char, speaker, speakerID, speakerParameterID, runtimeSpeaker);
    OR_PLAYER(runtimeSpeaker, isPlayer, playerID, speakerParameterID);
    VARIABLE(location, variableID, variableParameterID, variables, variablesConstantID, runtimeVariable);
    FACTORY(CreateNew, number, text, willWait)
};

struct Inputs : testing::Test {
    // The room names the class Everything, so it has to be known before a game is opened; this
    // runs before the first fixture is constructed.
    static void SetUpTestSuite() { Engine::Classes::all().add<Everything>(); }

    VekGame game{{{"managers/variables.json", R"({"class": "VariablesManager",
                      "vars": [{"id": 3, "type": "Integer", "val": 5}, {"id": 4, "type": "Integer", "val": 6}]})"},
                  {"lists/other.json", R"({"class": "ActionListAsset"})"},
                  {"templates/Mara.json",
                   R"({"class": "Template", "object": {"name": "Mara", "components": [{"class": "Player"}]}})"},
                  {"scenes/Room.json", VekGame::scene(R"(
        {"name": "Talk", "components": [{"class": "Conversation"}, {"class": "ConstantID", "constantID": 10}]},
        {"name": "Other", "components": [{"class": "Conversation"}, {"class": "ConstantID", "constantID": 11}]},
        {"name": "Watchman", "components": [{"class": "NPC"}]},
        {"name": "Chair", "components": [{"class": "Variables", "vars": [{"id": 9, "type": "Integer", "val": 8}]}]},
        {"name": "List", "components": [{"class": "ActionList", "actions": [{"class": "Everything",
            "text": "[var:3]", "menuName": "Menu [var:3]", "conversation": "Talk", "object": "Chair",
            "speaker": "Watchman", "variableID": 3}]}]})")}},
                 R"("player": "templates/Mara")"};
    ActionParameters parameters;
    // Belongs to the list in the room, so it is valid only as long as that list.
    Everything* action = nullptr;

    void SetUp() override {
        game.open("Room");
        action = dynamic_cast<Everything*>(Engine::Scenes::findObject("List")->get<ActionList>()->actions[0].get());
        // After a fatal failure here GoogleTest does not run the test body, which uses action
        // without a check.
        ASSERT_TRUE(action);
    }
    ActionParameter& add(ParameterType type) {
        // The ID is the position in the list: the first parameter gets 0, the next 1.
        parameters.emplace_back(int(parameters.size()));
        parameters.back().parameterType = type;
        return parameters.back();
    }
    Engine::SceneObject* find(const char* name) { return Engine::Scenes::findObject(name); }
};

}

TEST_F(Inputs, UseAuthoredValuesWithoutParameters) {
    action->AssignValues(nullptr);
    EXPECT_EQ(action->number, 7);
    EXPECT_EQ(action->flag, BoolValue::True);
    // A plain INPUT keeps its tokens, while TEXT replaces them in the runtime field: variable 3 is
    // 5, hence "Menu 5" below.
    EXPECT_EQ(action->text, "[var:3]");
    EXPECT_EQ(action->runtimeMenuName, "Menu 5");
    EXPECT_EQ(&action->runtimeConversation->object(), find("Talk"));
    EXPECT_EQ(action->runtimeObject, find("Chair"));
    ASSERT_TRUE(action->runtimeVariable);
    EXPECT_EQ(action->runtimeVariable->IntegerValue(), 5);
    EXPECT_EQ(action->runtimeSpeaker->object().name(), "Watchman");
    EXPECT_EQ(action->playerID, -1);

    action->isPlayer = true;
    action->constantID = 11;  // used instead of the reference if there is such an object
    // No object in the room has the ID 99, so the reference to Chair still counts.
    action->objectID = 99;
    action->AssignValues(nullptr);
    EXPECT_EQ(&action->runtimeConversation->object(), find("Other"));
    EXPECT_EQ(action->runtimeObject, find("Chair"));
    EXPECT_EQ(action->runtimeSpeaker, KickStarter::player());
    // The authored speaker Watchman is still set; isPlayer keeps it from being used.
    KickStarter::setPlayer(nullptr);
    action->AssignValues(nullptr);
    EXPECT_FALSE(action->runtimeSpeaker) << "nobody stands in for the player";
}

TEST_F(Inputs, AreReplacedByParametersOfTheRightType) {
    add(ParameterType::Integer).intValue = 1;
    add(ParameterType::Float).floatValue = 2.5f;
    add(ParameterType::String).stringValue = "[var:4]";
    add(ParameterType::Boolean).intValue = 2;  // only 1 is true
    add(ParameterType::Vector3).vector3Value = {4, 5, 6};
    auto* other = Engine::Assets::load<ActionListAsset>("lists/other");
    add(ParameterType::EngineObject).objectValue = other;
    add(ParameterType::InventoryItem).intValue = 30;
    add(ParameterType::SceneObject).SetValue(find("Other"));
    add(ParameterType::GlobalVariable).intValue = 4;
    add(ParameterType::Document).intValue = 40;
    // In the order in which the parameters were added, since the loop below gives entry i the
    // parameter ID i.
    int* const ids[] = {&action->numberParameterID,  &action->lengthParameterID,       &action->textParameterID,
                        &action->flagParameterID,    &action->placeParameterID,        &action->assetParameterID,
                        &action->invParameterID,     &action->conversationParameterID, &action->variableParameterID,
                        &action->documentParameterID};
    for (int i = 0; i < int(std::size(ids)); ++i) *ids[i] = i;
    action->menuParameterID = 2;
    action->AssignValues(&parameters);
    EXPECT_EQ(action->number, 1);
    EXPECT_EQ(action->length, 2.5f);
    EXPECT_EQ(action->text, "[var:4]");
    // Shares its parameter with text: the raw token stays there, and here it becomes the value of
    // variable 4, which is 6.
    EXPECT_EQ(action->runtimeMenuName, "6");
    EXPECT_EQ(action->flag, BoolValue::False);
    EXPECT_EQ(action->place, Engine::Vector3(4, 5, 6));
    EXPECT_EQ(action->asset, other);
    EXPECT_EQ(action->invID, 30);
    EXPECT_EQ(action->documentID, 40);
    EXPECT_EQ(&action->runtimeConversation->object(), find("Other"));
    EXPECT_EQ(action->runtimeVariable->IntegerValue(), 6);

    // Parameters of the wrong kind change nothing; parameters that find nothing give null.
    for (int i = 0; i < int(std::size(ids)); ++i) *ids[i] = (i + 1) % int(std::size(ids));
    // The shift gives each input its neighbour's parameter: number now points to the Float one and
    // keeps the 1 from before. The conversation goes back to the SceneObject parameter, which now
    // leads to Chair, an object without a Conversation.
    action->conversationParameterID = 7;
    parameters[7].SetValue(find("Chair"));
    action->AssignValues(&parameters);
    EXPECT_EQ(action->number, 1);
    EXPECT_EQ(action->place, Engine::Vector3(4, 5, 6));
    EXPECT_EQ(action->invID, 30);
    EXPECT_FALSE(action->runtimeConversation);
    EXPECT_NE(game.said("No Conversation component attached to Chair!"), "");
}

TEST_F(Inputs, TellWhichVariableIsMissing) {
    add(ParameterType::GlobalVariable).intValue = 77;
    action->variableParameterID = 0;
    expectWarning("There is no variable 77");
    action->AssignValues(&parameters);
    // The authored variableID 3 exists, but it must not be used in place of the missing one.
    EXPECT_FALSE(action->runtimeVariable);
}

TEST_F(Inputs, ComponentVariableGivesItsObject) {
    ActionParameter& parameter = add(ParameterType::ComponentVariable);
    parameter.SetValue(find("Chair")->get<Variables>(), 9);
    // One parameter serves two inputs: the object input takes the owner of the variable, the
    // variable input the variable itself. With the authored object cleared below, Chair can only
    // come from the parameter.
    action->objectParameterID = action->variableParameterID = 0;
    action->location = VariableLocation::Component;
    action->object = nullptr;
    action->AssignValues(&parameters);
    EXPECT_EQ(action->runtimeObject, find("Chair"));
    ASSERT_TRUE(action->runtimeVariable);
    EXPECT_EQ(action->runtimeVariable->IntegerValue(), 8);
    EXPECT_EQ(action->runtimeVariable.variables, find("Chair")->get<Variables>());
    // The runtime variable has to notice that its owner is gone rather than keep pointing into it.
    Engine::destroyNow(find("Chair"));
    EXPECT_FALSE(action->runtimeVariable) << "the action may still be waiting";
}

TEST_F(Inputs, FactoriesSetOnlyTheirOwnFields) {
    const auto made = Everything::CreateNew(3, "text", true);
    EXPECT_EQ(made->number, 3);
    EXPECT_EQ(made->text, "text");
    EXPECT_TRUE(made->willWait);
    EXPECT_EQ(made->numberParameterID, -1);
    EXPECT_EQ(made->place, Engine::Vector3(1, 2, 3));
    EXPECT_TRUE(Action::CreateNew("Vek.ActionPause"));
    // Conversation is a known class but not an action, so the result is null.
    EXPECT_FALSE(Action::CreateNew("Conversation"));
}

namespace {

class Placing final : public RelativeAction {
public:
    ACTION(Placing, Custom, "Placing", "")
    Engine::Vector3 at(Engine::Vector3 position) {
        // Runs on each call, so a test can change the fields between two calls.
        AssignValues(nullptr);
        return GetPlace({position, Engine::rotationOf({0, 0, 0})}).position;
    }
};

}

TEST_F(Inputs, PositionsCanBeRelativeToObjects) {
    Placing action;
    find("Chair")->transform().setPosition({10, 0, 0});
    find("Chair")->transform().setRotation(Engine::rotationOf({0, 0, 90}));
    action.relativeSceneObject = find("Chair");
    action.relativeVector = {0, 0, 5};
    // The entered position is absolute by default, so relativeSceneObject and relativeVector have
    // no effect yet.
    EXPECT_EQ(action.at({1, 2, 0}), Engine::Vector3(1, 2, 0));
    action.positionRelativeTo = PositionRelativeTo::EnteredValue;
    EXPECT_EQ(action.at({1, 2, 0}), Engine::Vector3(1, 2, 5));
    action.positionRelativeTo = PositionRelativeTo::RelativeToSceneObject;
    // A quarter turn about z takes (1, 2, 0) to (-2, 1, 0), and Chair's position adds 10 to x,
    // which gives (8, 1, 0). The rotation rounds, hence the tolerance.
    const Engine::Vector3 turned = action.at({1, 2, 0});
    EXPECT_NEAR(turned.x, 8, 1e-5f);
    EXPECT_NEAR(turned.y, 1, 1e-5f);
    action.positionRelativeTo = PositionRelativeTo::RelativeToPlayer;  // there is no player
    // Without a player the position stays as entered.
    EXPECT_EQ(action.at({1, 2, 0}), Engine::Vector3(1, 2, 0));
}
