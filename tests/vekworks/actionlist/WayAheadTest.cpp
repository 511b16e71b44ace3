#include "vekworks/actionlist/WayAhead.h"

#include "engine/core/ClassOf.h"
#include "vekworks/ListGame.h"
#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/actions/ListActions.h"

using namespace Vek;

class WayAheadTest : public testing::Test, protected Written {};

TEST_F(WayAheadTest, IsTheOneThatTheListThenTakes) {
    const std::string fails = R"({"class": "ActionObjectCheck", $1})", ends = R"("endings": [{}])";
    ListGame game(
        {{"Stops", listed({filled(fails, ""), say("a")})},
         {"Has one ending", listed({filled(fails, ends), say("a")})},
         {"Skips", listed({filled(fails, R"("endings": [{}, {"resultAction": "Skip", "skipAction": 2}])"), say("a"),
                           say("b")})},
         {"Is told nothing", listed({R"({"class": "ActionParamCheck", "parameterID": 0})", say("a")})},
         {"Is told to go on",
          filled(R"("useParameters": true, "parameters": [{"parameterType": "Boolean", "intValue": 1}] | $1)",
                 listed({R"({"class": "ActionParamCheck", "parameterID": 0})", say("a")}))},
         {"Goes by a choice",
          listed(
              {R"({"class": "ActionVarPopup", "variableID": 2, "endings": [{}, {"resultAction": "Skip", "skipAction": 2}]})",
               say("a"), say("b")})},
         {"Tells another",
          R"({"class": "ActionRunActionList", "actionList": "Is told to go on", "runInParallel": true,
                        "runMode": "SetParametersAndRun", "localParameters": [{"parameterType": "Boolean", "intValue": 0}]})"},
         {"Runs another",
          listed({R"({"class": "ActionRunActionList", "actionList": "Skips", "runInParallel": true})", say("c")})}},
        {{"managers/variables.json", R"({"class": "VariablesManager", "vars": [
            {"id": 2, "type": "PopUp", "popUps": ["Left", "Right"], "val": 1}]})"}});
    for (const char* name : {"Stops", "Has one ending", "Skips", "Is told nothing", "Is told to go on",
                             "Goes by a choice", "Tells another", "Runs another"}) {
        std::string said;
        const auto note = [&](const Action& action) {
            const auto* comment = dynamic_cast<const ActionComment*>(&action);
            if (comment) said += (said.empty() ? "" : " ") + comment->commentText;
            return true;
        };
        lookAhead(game.list(name).GetActions(), note, 0, game.list(name).RunParameters());
        EXPECT_EQ(game.heard(), "") << name;
        game.list(name).Interact();
        game.frames(3);
        EXPECT_EQ(said, game.heard()) << name;
    }
}

namespace {

/// Something happens to whoever is asked.
class ActionOracle final : public ActionCheck {
public:
    OBJECT_CLASS(ActionOracle)
    bool CheckCondition() override { return ++asked; }
    bool OnlyReads() const override { return false; }
    static inline int asked = 0;
};

}

TEST_F(WayAheadTest, EndsAtACheckThatChangesSomething) {
    Engine::Classes::all().add<ActionOracle>();
    ListGame game({{"Asks", listed({say("a"), R"({"class": "ActionOracle"})", say("b")})}});
    std::string said;
    lookAhead(game.list("Asks").GetActions(), [&](const Action& action) {
        if (const auto* comment = dynamic_cast<const ActionComment*>(&action)) said += comment->commentText;
        return true;
    });
    EXPECT_EQ(said, "a");
    EXPECT_EQ(ActionOracle::asked, 0);
}
