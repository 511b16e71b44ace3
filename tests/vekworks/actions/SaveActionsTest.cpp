/*
 * Checks the actions that save, load, rename and delete games, the conditions that ask about saves
 * and profiles, and the actions that manage profiles. Most tests make an action with one of its
 * CreateNew functions, step it by hand and read the effect back from the SaveGame helper,
 * SaveSystem or Options. Two table tests instead write the action as JSON into a Cutscene of the
 * Room scene, so its options come from data and a list runs it. Both change variable 1 after the
 * list has run, which shows whether a text token was resolved early or is still open.
 */
#include "vekworks/SaveGame.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actions/SaveActions.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/menu/PlayerMenus.h"

using namespace Vek;

namespace {

// The test framework builds a new fixture for each test, so the saves, locks and variables of one
// test are not meant to reach the next through this object.
struct SaveActions : testing::Test {
    SaveGame game;

    /// Runs it like a list and returns the number of frames, or -1 if it never ends.
    int run(Action& action) {
        action.AssignValues(nullptr);
        float wait = action.Run();
        // The counter rises by one per round, however long the round is. A wait of 0.5 becomes
        // int(30.5) = 30 frames and counts once, and a wait of 0 while the action still runs moves
        // on by one frame, so the loop can't stand still.
        for (int frames = 0; frames < 60; ++frames) {
            if (!action.isRunning) return frames;
            game.frames(wait > 0 ? int(wait * 60 + 0.5f) : 1);
            wait = action.Run();
        }
        return -1;
    }
    // Lets a test pass the result of a CreateNew function directly. The temporary pointer lives
    // until the whole expression ends, so the action outlives the run.
    template <class T>
    int run(const std::shared_ptr<T>& action) {
        return run(*action);
    }
};

}

TEST_F(SaveActions, SaveActionWaitsUntilSavingIsDone) {
    const auto save = ActionSaveHandle::CreateNew_SaveAutosave();
    // No frame passes between these calls. The first Run just asks for half a second and nothing
    // has been saved when it returns. Running the finished action once more saves slot 0 again,
    // this time without a wait, hence two entries in the end.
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
    // The result is read right after Skip, with no Run and no frame between them, so Skip has to
    // complete the save by itself.
    ActionSaveHandle::CreateNew_SaveAutosave()->Skip();
    EXPECT_EQ(game.ended, "saved 0 ");
}

TEST_F(SaveActions, LockPreventsSavingButNotTheList) {
    PlayerMenus& menus = KickStarter::playerMenus();
    menus.SetManualSaveLock(true);
    // Anything but -1 will do: the action may take its time, but it must end although nothing is
    // saved, or a list would hang for as long as the lock holds.
    EXPECT_NE(run(ActionSaveHandle::CreateNew_SaveAutosave()), -1);
    EXPECT_FALSE(ActionSaveCheck::CreateNew_IsSavingPossible()->CheckCondition());
    EXPECT_EQ(game.ended, "");
    menus.SetManualSaveLock(false);
    EXPECT_TRUE(ActionSaveCheck::CreateNew_IsSavingPossible()->CheckCondition());
}

TEST_F(SaveActions, LocksEndWithTheGameThatTheyBelongTo) {
    // This save must come before the locks, because saving is refused while they hold and the
    // first way to begin needs a game to load.
    EXPECT_EQ(game.save(1), "saved 1 ");
    const std::function<void()> others[]{[&] { game.load(1); }, [] { KickStarter::stateHandler().ResetSystems(); }};
    for (const auto& begin : others) {
        // Both locks are set anew in each round, since the round before has released them.
        KickStarter::playerMenus().SetManualSaveLock(true);
        KickStarter::stateHandler().SetDraggableSystem(false);
        begin();
        EXPECT_FALSE(KickStarter::playerMenus().IsSavingLocked());
        EXPECT_TRUE(KickStarter::stateHandler().CanInteractWithDraggables());
    }
}

TEST_F(SaveActions, FailedLoadDoesNotBlockTheList) {
    auto byVariable = ActionSaveHandle::CreateNew_LoadFromSlot("", "", 0);
    byVariable->selectSaveType = SelectSaveType::SlotIndexFromVariable;
    byVariable->slotVarID = 77;
    auto byID = ActionSaveHandle::CreateNew_LoadFromSlot("", "", -3);
    byID->selectSaveType = SelectSaveType::SetSaveID;
    // The game is new and has no save to offer, so these loads fail. The action must still end by
    // itself, and no "loaded " may be reported.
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
    // The 2 is the ID of the variable that holds the label, so the variable has to be in the list
    // before this runs. The new save gets ID 1.
    run(ActionSaveHandle::CreateNew_SaveNew(2));
    EXPECT_EQ(SaveSystem::GetSaveSlotLabel(0, 1, true), "Line 25");
    // The values 25, 26 and 0 tell the saved states apart. The slot number is a place in the list
    // of saves, not an ID: with one save just place 0 is filled, so place 4 is free and a new save
    // with ID 4 is made.
    game.variable().setIntegerValue(25);
    run(ActionSaveHandle::CreateNew_SaveInSlot("", "", 4));  // there is no such slot yet
    EXPECT_EQ(game.found(), "1 4 ");
    game.variable().setIntegerValue(26);
    // Place 1 is filled by now, so a save is overwritten and no third one appears. Loading the
    // same place must then bring back 26, neither the older 25 nor the present 0.
    run(ActionSaveHandle::CreateNew_SaveInSlot("", "", 1));
    EXPECT_EQ(game.found(), "1 4 ");
    game.variable().setIntegerValue(0);
    run(ActionSaveHandle::CreateNew_LoadFromSlot("", "", 1));
    EXPECT_EQ(game.variable().IntegerValue(), 26);

    EXPECT_TRUE(ActionSaveCheck::CreateNew_NumberOfSaveGames(1, true, IntCondition::MoreThan)->CheckCondition());
    // Here the number is a save ID unless checkByElementIndex is set: 3 is free and 4 is taken,
    // although just places 0 and 1 are filled. With the option set, 1 means the second place,
    // which save 4 holds.
    EXPECT_TRUE(ActionSaveCheck::CreateNew_IsSlotEmpty(3)->CheckCondition());
    EXPECT_FALSE(ActionSaveCheck::CreateNew_IsSlotEmpty(4)->CheckCondition());
    auto byPlace = ActionSaveCheck::CreateNew_IsSlotEmpty(1);
    byPlace->checkByElementIndex = true;
    EXPECT_FALSE(byPlace->CheckCondition());

    // The label comes from variable 2 and goes to place 1, which is save 4. The deletion below
    // takes place 0, which is save 1.
    run(ActionManageSaves::CreateNew_RenameSave("", "", 2, 1));
    EXPECT_EQ(SaveSystem::GetSaveSlotLabel(0, 4, true), "Line 25");
    run(ActionManageSaves::CreateNew_DeleteSave("", "", 0));
    EXPECT_EQ(game.found(), "4 ");
    run(ActionManageSaves::CreateNew_DeleteSave("", ""));  // there is no autosave
    EXPECT_EQ(game.found(), "4 ");

    run(ActionSaveHandle::CreateNew_SaveInSlot("", "", 4));  // an empty slot, whose number is taken
    EXPECT_EQ(game.found(), "4 5 ");
    // The remaining saves move up after a deletion, so deleting place 0 twice removes save 4 and
    // then save 5.
    for (int i = 0; i < 2; ++i) run(ActionManageSaves::CreateNew_DeleteSave("", "", 0));
    run(ActionSaveHandle::CreateNew_SaveInSlot("", "", 0));  // 0 would be the autosave
    EXPECT_EQ(game.found(), "1 ");
}

TEST(SaveActionLabels, FollowTheirOptions) {
    // The token stands for variable 1, which is 2 while the list runs and 3 when the label is
    // read. "At 2" therefore means that the token was resolved on saving, "At 3" that it was
    // stored as it is.
    const std::string custom = R"("customLabel": true, "customLabelText": "At [var:1]")";
    const struct {
        std::string options;
        const char* label;  // of the save that is made or overwritten
    } cases[] = {
        {listed({R"("saveHandling": "SaveNewGame")", custom}), "At 2"},
        {listed({R"("saveHandling": "SaveNewGame", "preProcessTokens": false)", custom}), "At 3"},
        {R"("saveHandling": "SaveNewGame", "customLabelText": "At night")", "Save 2"},
        {listed(
             {R"("saveHandling": "OverwriteExistingSave", "selectSaveType": "SetSaveID", "saveIndex": 1)", custom}),
         "Old"},
        {listed(
             {R"("saveHandling": "OverwriteExistingSave", "selectSaveType": "SetSaveID", "saveIndex": 1, "updateLabel": true)",
              custom}),
         "At 2"},
        {listed({R"("saveHandling": "OverwriteExistingSave", "updateLabel": true)", custom}), "Autosave"}};
    for (const auto& one : cases) {
        SaveGame game("", {{"scenes/Room.json", VekGame::scene(filled(R"({"name": "List", "components": [
            {"class": "Cutscene", "actions": [{"class": "ActionSaveHandle", $1}]}]})",
                                                                      one.options))}});
        game.variable().setIntegerValue(2);
        // Save 1 must exist before the list runs: it is the target for overwriting, and it makes
        // the next new save number 2. The second that follows lets this save finish first.
        SaveSystem::SaveGame(1, true, "Old");
        game.seconds(1);
        Engine::Scenes::findObject("List")->get<Cutscene>()->Interact();
        game.seconds(1);
        game.variable().setIntegerValue(3);
        // Finds the save that the list has touched. A new save (2) or the autosave (0) differs
        // from 1; if there is no other, save 1 itself was overwritten.
        int changed = 1;
        for (const SaveFile& file : game.saves().foundSaveFiles)
            if (file.saveID != 1) changed = file.saveID;
        const std::string label = SaveSystem::GetSaveSlotLabel(0, changed, true);
        // If there is no " (", find returns npos and substr keeps the whole label.
        EXPECT_EQ(label.substr(0, label.find(" (")), one.label) << one.options;  // without the date
    }
}

TEST_F(SaveActions, ProfilesMustBeEnabledInTheSettings) {
    // A result of 0 means that the very first Run ended the action. The fixture's game is made
    // without useProfiles, so a message is the only effect looked for.
    EXPECT_EQ(run(ActionManageProfiles::CreateNew_CreateProfile()), 0);
    EXPECT_NE(game.said("Save game profiles are not enabled"), "");
}

TEST(SaveActionsOfProfiles, KeepSavesSeparate) {
    SaveGame game(R"("useProfiles": true)");
    // Runs the action once and lets no frame pass, so the checks below expect the change to be
    // complete when Run returns.
    const auto run = [](const std::shared_ptr<Action>& action) {
        action->AssignValues(nullptr);
        action->Run();
    };
    game.save(1);
    run(ActionManageProfiles::CreateNew_CreateProfile());
    // A new profile becomes the active one at once, and the save made under profile 0 is no longer
    // found.
    EXPECT_EQ(Options::GetActiveProfileID(), 1);
    EXPECT_EQ(game.found(), "");
    game.save(2);
    // The file name carries the save's ID and then the profile's, here save 2 of profile 1.
    // Deleting that profile must remove this file too, while save 1 of profile 0 stays.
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

TEST(SaveActionsOfProfiles, ChooseThemByIdPlaceOrVariable) {
    const struct {
        const char *change, *profiles;  // of "Ada", "Bo" and "Cleo", where the last one is active
    } cases[] = {
        {R"("useCustomLabel": true, "customLabel": "No. [var:1]")", "Ada, Bo, Cleo, No. 2*"},
        {R"("useCustomLabel": true, "customLabel": "No. [var:1]", "preProcessTokens": false)",
         "Ada, Bo, Cleo, No. 3*"},
        {R"("manageProfileType": "RenameProfile", "customLabel": "Dan")", "Ada, Bo, Dan*"},
        {R"("manageProfileType": "RenameProfile", "customLabel": "Dan", "deleteProfileType": "SetProfileID", "profileIndex": 1)",
         "Ada, Dan, Cleo*"},
        {R"("manageProfileType": "RenameProfile", "customLabel": "Dan", "deleteProfileType": "SetSlotIndex")",
         "Dan, Bo, Cleo*"},
        {R"("manageProfileType": "SwitchActiveProfile", "deleteProfileType": "SlotIndexFromVariable", "slotVarID": 1)",
         "Ada, Bo, Cleo*"},
        {R"("manageProfileType": "SwitchActiveProfile", "deleteProfileType": "SetSlotIndex", "profileIndex": 1)",
         "Ada, Bo*, Cleo"},
        {R"("manageProfileType": "SwitchActiveProfile")", "Ada, Bo, Cleo*"},
        {R"("manageProfileType": "DeleteProfile", "deleteProfileType": "SlotIndexFromVariable", "slotVarID": 1)",
         "Ada*, Bo"},
        {R"("manageProfileType": "DeleteProfile")", "Ada*, Bo"},
        {R"("manageProfileType": "DeleteProfile", "deleteProfileType": "SetProfileID")", "Bo, Cleo*"},
        {R"("manageProfileType": "DeleteProfile", "deleteProfileType": "SetProfileID", "profileIndex": 9)",
         "Ada, Bo, Cleo*"}};
    for (const auto& one : cases) {
        SaveGame game(R"("useProfiles": true)",
                      {{"scenes/Room.json", VekGame::scene(filled(R"({"name": "List", "components": [
            {"class": "Cutscene", "actions": [{"class": "ActionManageProfiles", $1}]}]})",
                                                                  one.change))}});
        // The first profile exists already and has ID 0, so it is just renamed. Each created
        // profile becomes active, which leaves Cleo, with ID 2, as the active one.
        Options::RenameProfile("Ada");
        Options::CreateProfile("Bo");
        Options::CreateProfile("Cleo");
        // While the list runs, variable 1 is 2, which as a slot index means the third profile,
        // Cleo. It becomes 3 before the names are read, so a label whose token was kept shows "No.
        // 3".
        GlobalVariables::SetIntegerValue(1, 2);
        Engine::Scenes::findObject("List")->get<Cutscene>()->Interact();
        game.frames(5);
        GlobalVariables::SetIntegerValue(1, 3);
        std::string profiles;
        // Goes through the IDs instead of the places, since a deletion leaves a gap: without Ada,
        // IDs 1 and 2 remain and give "Bo, Cleo*". The star marks the active profile.
        for (int id = 0; id < 9; ++id)
            if (Options::DoesProfileIDExist(id))
                profiles = listed(
                    {profiles, Options::GetProfileIDName(id) + (id == Options::GetActiveProfileID() ? "*" : "")});
        EXPECT_EQ(profiles, one.profiles) << one.change;
    }
}
