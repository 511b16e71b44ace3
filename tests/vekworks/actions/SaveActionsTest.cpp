#include "vekworks/SaveGame.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actions/SaveActions.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/menu/PlayerMenus.h"

using namespace Vek;

namespace {

struct SaveActions : testing::Test {
    SaveGame game;

    /// Runs it like a list and returns the number of frames, or -1 if it never ends.
    int run(Action& action) {
        action.AssignValues(nullptr);
        float wait = action.Run();
        for (int frames = 0; frames < 60; ++frames) {
            if (!action.isRunning) return frames;
            game.frames(wait > 0 ? int(wait * 60 + 0.5f) : 1);
            wait = action.Run();
        }
        return -1;
    }
    template <class T>
    int run(const std::shared_ptr<T>& action) {
        return run(*action);
    }
};

}

TEST_F(SaveActions, SaveActionWaitsUntilSavingIsDone) {
    const auto save = ActionSaveHandle::CreateNew_SaveAutosave();
    EXPECT_EQ(save->Run(), 0.5f);
    EXPECT_EQ(game.ended, "");
    EXPECT_EQ(save->Run(), 0);
    EXPECT_FALSE(save->isRunning);
    EXPECT_EQ(save->Run(), 0);
    EXPECT_EQ(game.ended, "saved 0 saved 0 ");
    EXPECT_EQ(save->NumSockets(), 1);
    EXPECT_EQ(ActionSaveHandle::CreateNew_LoadAutosave()->NumSockets(), 0);
}

TEST_F(SaveActions, SkippedActionSavesToo) {
    ActionSaveHandle::CreateNew_SaveAutosave()->Skip();
    EXPECT_EQ(game.ended, "saved 0 ");
}

TEST_F(SaveActions, LockPreventsSavingButNotTheList) {
    PlayerMenus& menus = KickStarter::playerMenus();
    menus.SetManualSaveLock(true);
    EXPECT_NE(run(ActionSaveHandle::CreateNew_SaveAutosave()), -1);
    EXPECT_FALSE(ActionSaveCheck::CreateNew_IsSavingPossible()->CheckCondition());
    EXPECT_EQ(game.ended, "");
    menus.SetManualSaveLock(false);
    EXPECT_TRUE(ActionSaveCheck::CreateNew_IsSavingPossible()->CheckCondition());
}

TEST_F(SaveActions, FailedLoadDoesNotBlockTheList) {
    auto byVariable = ActionSaveHandle::CreateNew_LoadFromSlot("", "", 0);
    byVariable->selectSaveType = SelectSaveType::SlotIndexFromVariable;
    byVariable->slotVarID = 77;
    auto byID = ActionSaveHandle::CreateNew_LoadFromSlot("", "", -3);
    byID->selectSaveType = SelectSaveType::SetSaveID;
    for (const auto& action :
         {ActionSaveHandle::CreateNew_LoadAutosave(), ActionSaveHandle::CreateNew_ContinueLast(),
          ActionSaveHandle::CreateNew_LoadFromSlot("", "", 3), byVariable, byID})
        EXPECT_NE(run(action), -1);
    EXPECT_EQ(game.ended, "");
}

TEST_F(SaveActions, SlotsAreSavedRenamedAndDeleted) {
    GVar title;
    title.id = 2;
    title.type = VariableType::String;
    title.textVal = "Line 25";
    GlobalVariables::GetAllVars().push_back(title);
    run(ActionSaveHandle::CreateNew_SaveNew(2));
    EXPECT_EQ(SaveSystem::GetSaveSlotLabel(0, 1, true), "Line 25");
    game.variable().setIntegerValue(25);
    run(ActionSaveHandle::CreateNew_SaveInSlot("", "", 4));  // there is no such slot yet
    EXPECT_EQ(game.found(), "1 4 ");
    game.variable().setIntegerValue(26);
    run(ActionSaveHandle::CreateNew_SaveInSlot("", "", 1));
    EXPECT_EQ(game.found(), "1 4 ");
    game.variable().setIntegerValue(0);
    run(ActionSaveHandle::CreateNew_LoadFromSlot("", "", 1));
    EXPECT_EQ(game.variable().IntegerValue(), 26);

    EXPECT_TRUE(ActionSaveCheck::CreateNew_NumberOfSaveGames(1, true, IntCondition::MoreThan)->CheckCondition());
    EXPECT_TRUE(ActionSaveCheck::CreateNew_IsSlotEmpty(3)->CheckCondition());
    EXPECT_FALSE(ActionSaveCheck::CreateNew_IsSlotEmpty(4)->CheckCondition());
    auto byPlace = ActionSaveCheck::CreateNew_IsSlotEmpty(1);
    byPlace->checkByElementIndex = true;
    EXPECT_FALSE(byPlace->CheckCondition());

    run(ActionManageSaves::CreateNew_RenameSave("", "", 2, 1));
    EXPECT_EQ(SaveSystem::GetSaveSlotLabel(0, 4, true), "Line 25");
    run(ActionManageSaves::CreateNew_DeleteSave("", "", 0));
    EXPECT_EQ(game.found(), "4 ");
    run(ActionManageSaves::CreateNew_DeleteSave("", ""));  // there is no autosave
    EXPECT_EQ(game.found(), "4 ");
}

TEST_F(SaveActions, ProfilesMustBeEnabledInTheSettings) {
    EXPECT_EQ(run(ActionManageProfiles::CreateNew_CreateProfile()), 0);
    EXPECT_NE(game.said("Save game profiles are not enabled"), "");
}

TEST(SaveActionsOfProfiles, KeepSavesSeparate) {
    SaveGame game(R"("useProfiles": true)");
    const auto run = [](const std::shared_ptr<Action>& action) {
        action->AssignValues(nullptr);
        action->Run();
    };
    game.save(1);
    run(ActionManageProfiles::CreateNew_CreateProfile());
    EXPECT_EQ(Options::GetActiveProfileID(), 1);
    EXPECT_EQ(game.found(), "");
    game.save(2);
    EXPECT_TRUE(Engine::Files::exists("Case_2_1.save"));
    run(ActionManageProfiles::CreateNew_SwitchActiveProfile(DeleteProfileType::SetProfileID, "", "", 0));
    EXPECT_EQ(game.found(), "1 ");
    EXPECT_TRUE(ActionSaveCheck::CreateNew_NumberOfProfiles(2)->CheckCondition());
    EXPECT_TRUE(ActionSaveCheck::CreateNew_DoesProfileExist(1)->CheckCondition());
    run(ActionManageProfiles::CreateNew_DeleteProfile(DeleteProfileType::SetProfileID, "", "", 1));
    EXPECT_FALSE(Engine::Files::exists("Case_2_1.save"));
    EXPECT_FALSE(ActionSaveCheck::CreateNew_DoesProfileExist(1)->CheckCondition());
    EXPECT_EQ(game.found(), "1 ");
}
