/*
 * Checks that a finished game is noted in options profile 0, and that no profile appears when the
 * game declares no variables. Each test builds a tiny game around one ClearProc, calls the
 * manager's after-load method by hand, then SetClear, and lets frames pass. The variable changes
 * some frames before the file does, so the frame counts between the checks matter.
 */
#include "game/settings/SettingManager.h"

#include "engine/core/ClassOf.h"
#include "game/LanguageRoom.h"
#include "game/settings/ClearProc.h"
#include "vekworks/options/OptionsFileHandler_Mobile.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Vek;

TEST(SettingManager, TheEndOfTheGameIsNotedAtOnce) {
    LanguageRoom game(R"({"name": "End", "components": [{"class": "ClearProc"}]})",
                      {{"managers/variables.json", R"({"class": "VariablesManager", "vars": [
            {"id": 63, "type": "Boolean", "label": "IsClear", "link": "CustomScript"}, {"id": 68, "type": "Float", "link": "CustomScript"}]})"}});
    SettingManager::OnAfterSceneLoadRuntimeMethod();
    const auto stored = [] {
        std::string all;
        const SavedText text = OptionsFileHandler_Mobile().LoadOptions(0, false);
        // A null wrapper counts as an empty list, so stored() gives "" as long as nothing can be
        // read.
        const auto wrapper = Serializer::DeserializeObject<SettingManager::GVarSaveWrapper>(text);
        for (const auto& [key, value] : wrapper ? wrapper->data : std::vector<SettingManager::GVarKeyValue>())
            all += key + "=" + value + " ";
        return all;
    };
    GlobalVariables::SetFloatValue(68, 0.5f, true);
    EXPECT_EQ(stored(), "");
    game.the<ClearProc>("End").SetClear();
    Engine::destroy(Engine::Scenes::findObject("End"));  // the screen goes while it waits
    game.frames(3);
    EXPECT_TRUE(GlobalVariables::GetBooleanValue(63));
    EXPECT_EQ(stored(), "");
    game.frames(6);
    EXPECT_EQ(stored(), "68=0.5 63=True ");
}

TEST(SettingManager, NothingIsWrittenForAGameWithoutAnEnd) {
    LanguageRoom game(R"({"name": "End", "components": [{"class": "ClearProc"}]})");
    SettingManager::OnAfterSceneLoadRuntimeMethod();
    game.the<ClearProc>("End").SetClear();
    // Twelve frames are more than the nine after which the test above finds its file written.
    game.frames(12);
    EXPECT_FALSE(OptionsFileHandler_Mobile().DoesProfileExist(0));
}
