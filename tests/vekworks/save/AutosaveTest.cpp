/*
 * Checks when the game writes save 0 by itself, and how it goes on when that save is loaded. Most
 * tests build a room from JSON, run a list in it until a save is made, restart as if the game had
 * been killed, load save 0 and compare coins, a variable and objects with what an unbroken game
 * would show. The results of saving and loading gather as text in `ended`, for instance "saved 0
 * ", so it has to be emptied before the next result is checked alone. Lists are timed by counted
 * frames, so their pauses and the frame numbers belong together.
 */
#include <algorithm>

#include "SoundFiles.h"
#include "engine/files/Assets.h"
#include "engine/loop/Loop.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/scene/LifeCycle.h"
#include "engine/sound/AudioSource.h"
#include "vekworks/SaveGame.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Char.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/moveable/Moveable.h"
#include "vekworks/save/Autosave.h"
#include "vekworks/save/files/SaveFileHandler_Mobile.h"
#include "vekworks/scenery/SpriteFader.h"
#include "vekworks/sound/Soundtrack.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/speech/Dialog.h"

using namespace Vek;

namespace {

/// Simulates a full disk.
struct Full : SaveFileHandler_Mobile {
    // Only writing is replaced. Everything else is inherited, and nothing is passed on to the real
    // handler.
    bool Write(const std::string&, const std::string&) override { return false; }
};

/// Searching gives a coin in a separate list, followed by a line about it.
struct Search : SaveGame {
    // The pause of a second takes the place of the spoken line. The tests rely on 30 frames ending
    // within it and 80 frames reaching beyond it, to the variable. With constantID 0 the list has
    // no ConstantID.
    explicit Search(int constantID = 0)
        : SaveGame("", {{"find.json", R"({"class": "ActionListAsset", "autosaveAfter": true, "actions": [
                {"class": "ActionInventorySet", "invID": 1}]})"},
                        {"scenes/Room.json",
                         scene(filled(R"({"name": "Search", "components": [$1, {"class": "Cutscene", "actions": [
                {"class": "ActionRunActionList", "listSource": "AssetFile", "invActionList": "find", "runInParallel": true,
                 "willWait": true},
                {"class": "ActionPause", "timeToPause": 1},
                {"class": "ActionVarSet", "variableID": 1, "intValue": 25}]}]})",
                                      numberOf(constantID)))}}) {}
    static std::string numberOf(int constantID) {
        if (!constantID) return "";
        return filled(R"({"class": "ConstantID", "constantID": $1})", constantID);
    }
    // The override is static and would otherwise still refuse to write in the tests that follow.
    ~Search() { SaveSystem::saveFileHandlerOverride.reset(); }
    // Found anew each time, since a restart replaces the scene and its lists.
    static ActionList& list() { return *Engine::Scenes::findObject("Search")->get<ActionList>(); }
    // Takes the text out of `ended`, so that the next check sees only later results.
    std::string search(int wait) {
        list().Interact();
        frames(wait);
        return std::exchange(ended, "");
    }
    /// Continues after a restart. Returns the number of coins and the variable, which the end of the list sets to 25.
    std::string goesOn() {
        // Both are read right after loading, before the pause can end. "1 0" therefore means that
        // the coin was saved but the list was still under way, and "1 25" that it was over.
        restart();
        load(0);
        return std::to_string(coins()) + " " + std::to_string(variable().IntegerValue());
    }
};

/// The saved game goes on as it is, or is loaded first.
void goOn(SaveGame& game, bool isLoaded) {
    // Exactly one save must have ended before. Both ways then have to lead to the same result,
    // which the caller checks.
    EXPECT_EQ(game.ended, "saved 0 ");
    if (isLoaded) {
        game.restart();
        game.load(0);
    }
    // Long enough for the longest pause that the callers still have to wait for, which is one
    // second.
    game.frames(100);
}

}

TEST(Autosave, RefusedBeforeTheFirstSceneMeansThatNoGameIsOn) {
    VekGame game;
    // There is no room here as in SaveGame. Asking for a save must not by itself count as a game
    // being on.
    SaveSystem::SaveAutoSave();
    EXPECT_FALSE(Autosave::IsGameOn());
}

TEST(Autosave, SavesAFindAtOnceAndWhenPlayResumes) {
    Search game;
    // The separate list is over and saves, although the list that ran it is still in its pause.
    EXPECT_EQ(game.search(30), "saved 0 ") << "she still speaks of it";
    game.frames(60);
    EXPECT_EQ(std::exchange(game.ended, ""), "saved 0 ");
    // The second save has replaced the first one. With the first, the variable would still be 0
    // here.
    EXPECT_EQ(game.goesOn(), "1 25");
}

/// While the player walks about: what a list in the background gives, and what is taken in hand or laid back.
TEST(Autosave, SavesAtOnceInPassing) {
    SaveGame game("", {{"scenes/Room.json", SaveGame::scene(R"(
        {"name": "Drops", "components": [{"class": "Cutscene", "actionListType": "RunInBackground", "actions": [
            {"class": "ActionPause", "timeToPause": 0.2}, {"class": "ActionInventorySet", "invID": 1}]}]})")}});
    // Set again by the lambda after each restart, because the inventory from before the restart
    // must not be used any more.
    RuntimeInventory* inventory = nullptr;
    // Lets 20 frames pass, which covers the pause of 0.2 seconds, and expects exactly one save in
    // them. The coin must be there each time, whether it is held or not.
    const auto isHeldAfterKill = [&] {
        game.frames(20);
        EXPECT_EQ(std::exchange(game.ended, ""), "saved 0 ");
        game.restart();
        game.load(0);
        EXPECT_EQ(game.coins(), 1);
        inventory = &KickStarter::runtimeInventory();
        return inventory->SelectedInstance() != nullptr;
    };
    // Puts a game on first. SavesInBackgroundAtOnceOrAfterSpeech shows that nothing is kept before
    // that.
    game.save(0);
    Engine::Scenes::findObject("Drops")->get<ActionList>()->Interact();
    EXPECT_FALSE(isHeldAfterKill());
    // Nothing but the choice of the item has changed since loading, and that alone must lead to a
    // save.
    inventory->SelectItemByID(1);
    EXPECT_TRUE(isHeldAfterKill());
    inventory->SetNull();
    EXPECT_FALSE(isHeldAfterKill());
}

/// As while the bag is open. A save would take what lies on the workbench off it.
TEST(Autosave, SavesWhatIsMadeInAPause) {
    SaveGame game;
    RuntimeInventory& inventory = KickStarter::runtimeInventory();
    inventory.Add(1, 2);
    game.save(0);
    KickStarter::stateHandler().setEnforcePauseMode(true);
    // Lays both coins on the workbench, so the save has to wait until they are taken off again.
    inventory.CraftingInvCollection()->Add(inventory.GetInstance(1));
    inventory.Add(1, 3);
    game.frames(3);
    EXPECT_EQ(game.ended, "");
    // They must still lie there: waiting may not clear the workbench either.
    EXPECT_EQ(inventory.CraftingInvCollection()->GetCount(), 2);
    // Empties the workbench. The enforced pause stays on, so it is the workbench that held up the
    // save and not the pause.
    inventory.RemoveRecipes();
    game.frames(3);
    EXPECT_EQ(game.ended, "saved 0 ");
    game.restart();
    game.load(0);
    // The two coins that were on the workbench and the three added in the pause.
    EXPECT_EQ(game.coins(), 5);
}

TEST(Autosave, GoesOnIfThePlayerStays) {
    SaveGame game;
    game.save(0);
    // Leaving ends the game as far as autosaves are concerned, but the player may still change
    // their mind.
    EXPECT_TRUE(Autosave::KeepBeforeLeaving());
    EXPECT_FALSE(Autosave::IsGameOn());
    game.frames(3);
    game.ended.clear();
    // A change after that shows that play goes on, and it is saved as before.
    KickStarter::runtimeInventory().Add(1, 2);
    game.frames(3);
    EXPECT_EQ(game.ended, "saved 0 ");
    KickStarter::RestartGame(true, "Hall", true);
    game.frames(5);
    KickStarter::runtimeInventory().Add(1, 2);
    game.frames(3);
    // The text hasn't been emptied since the last check, so it being the same means that nothing
    // was saved after the restart.
    EXPECT_EQ(game.ended, "saved 0 ") << "that isn't the same game any more";
}

/// Two players share a device.
TEST(Autosave, LeavesTheGameOfAnotherProfileAlone) {
    SaveGame game(R"("useProfiles": true)");
    // The variable holds the hour, which tells the games of the two profiles apart: 21 in the
    // first and 7 in the second.
    const auto play = [&](int hour) {
        game.variable().setIntegerValue(hour);
        SaveSystem::SaveAutoSave();
        game.frames(5);
    };
    // Also leaves the game in that profile, with its save loaded. The steps below depend on which
    // one was asked for last.
    const auto hourOf = [&](int profile) {
        EXPECT_TRUE(Options::SwitchProfileID(profile));
        game.load(0);
        return game.variable().IntegerValue();
    };
    play(21);
    const int sister = Options::CreateProfile("Ada");
    EXPECT_TRUE(Autosave::IsGameOn()) << "it goes on in the new one";
    play(7);
    EXPECT_EQ(hourOf(0), 21);
    // The game that is on was loaded from the first profile by hourOf(0), while the profile is now
    // the second one. Saving it here would replace hour 7 with 21.
    ASSERT_TRUE(Options::SwitchProfileID(sister));
    KickStarter::runtimeInventory().Add(1, 2);
    Engine::LifeCycle::paused(true);
    // Having nothing to keep for this profile isn't a failure.
    EXPECT_TRUE(Autosave::KeepBeforeLeaving());
    game.frames(5);
    EXPECT_EQ(hourOf(sister), 7);
    // This time the game and the profile belong together, so the coins are saved.
    KickStarter::runtimeInventory().Add(1, 2);
    game.frames(5);
    EXPECT_EQ(hourOf(0), 21);
    EXPECT_EQ(hourOf(sister), 7);
    // Only the two coins added last. Those added to the other profile's game haven't got here.
    EXPECT_EQ(game.coins(), 2);
}

TEST(Autosave, ActionListGoesOnAfterLoading) {
    // A list with a ConstantID and one without it must both go on, whether the game was killed or
    // left properly.
    for (const auto& [constantID, isLeft] : {std::pair{7, false}, {7, true}, {0, false}, {0, true}}) {
        SCOPED_TRACE(isLeft ? "left" : "killed");
        Search game(constantID);
        game.start();
        EXPECT_EQ(game.search(30), "saved 0 ");
        if (isLeft) {
            EXPECT_TRUE(Autosave::KeepBeforeLeaving());
            // The save made after the find is still good enough, so leaving doesn't write another
            // one.
            EXPECT_EQ(game.ended, "");
        }
        EXPECT_EQ(game.goesOn(), "1 0");
        game.frames(30);
        // Saving must also work while a list that was itself resumed is in its pause.
        EXPECT_EQ(game.save(2), "saved 2 ") << "by somebody who doesn't ask whether that is possible";
        game.frames(70);
        EXPECT_EQ(game.variable().IntegerValue(), 25);
        // Still one coin: the list goes on behind the find and doesn't repeat it.
        EXPECT_EQ(game.coins(), 1);
    }
}

/// Each list waits for the next one, or for the end of a conversation, and the last one finds a coin. If the game
/// ends right after that, a loaded game resumes all of them in the right order.
TEST(Autosave, ResumesListsThatWaitForEachOther) {
    // For the innermost list. It saves after the find, then waits half a second and sets the
    // variable to 2, so the save catches it in the pause.
    constexpr const char* find =
        R"({"class": "ActionRunActionList", "listSource": "AssetFile", "invActionList": "find",
        "runInParallel": true, "willWait": true}, {"class": "ActionPause", "timeToPause": 0.5},
        {"class": "ActionVarSet", "variableID": 1, "intValue": 2})";
    // Appends a 5 to the number, so that the result shows the order. After the 2 it gives
    // 2*10+5=25, and a second time 25*10+5=255. A list that went on too early would make 5 of 0,
    // and the 2 would then replace it.
    constexpr const char* thenFive =
        R"({"class": "ActionVarSet", "variableID": 1, "setVarMethod": "Formula", "formula": "[var:1]*10+5"})";
    // In the last case there is one more list between the outer and the inner one, which appends a
    // 5 of its own, hence 255.
    const struct {
        const char* waits;
        int end;
    } cases[] = {
        {R"({"class": "ActionRunActionList", "actionList": "Inner", "runInParallel": true, "willWait": true})", 25},
        {R"({"class": "ActionConversation", "conversation": "Talk", "willWait": true})", 25},
        {R"({"class": "ActionRunActionList", "listSource": "AssetFile", "invActionList": "between",
             "runInParallel": true, "willWait": true})",
         255},
    };
    for (const auto& [waits, end] : cases) {
        SCOPED_TRACE(waits);
        SaveGame game("", {{"find.json", R"({"class": "ActionListAsset", "autosaveAfter": true, "actions": [
                {"class": "ActionInventorySet", "invID": 1}]})"},
                           {"between.json", filled(R"({"class": "ActionListAsset", "actions": [
                {"class": "ActionRunActionList", "constantID": 8, "runInParallel": true, "willWait": true}, $1]})",
                                                   thenFive)},
                           {"scenes/Room.json",
                            SaveGame::scene(filled(
                                R"({"name": "Outer", "components": [{"class": "Cutscene", "actions": [$1, $2]}]},
                {"name": "Inner", "components": [{"class": "ConstantID", "constantID": 8},
                    {"class": "DialogueOption", "actions": [$3]}]},
                {"name": "Talk", "components": [{"class": "Conversation", "options": [{"ID": 1, "dialogueOption": "Inner"}]}]})",
                                waits, thenFive, find))}});
        Engine::Scenes::findObject("Outer")->get<ActionList>()->Interact();
        game.frames(2);
        // Only the case with the conversation has one open here. Its answer runs the same inner
        // list as the other cases.
        if (Conversation* talk = KickStarter::playerInput()->activeConversation) talk->RunOption(0);
        game.frames(10);
        EXPECT_EQ(game.ended, "saved 0 ");
        game.restart();
        game.load(0);
        EXPECT_EQ(game.coins(), 1);
        // No list has got beyond its waiting yet, so everything that follows has to happen in the
        // loaded game.
        EXPECT_EQ(game.variable().IntegerValue(), 0);
        game.frames(60);
        // The outer list waits for the end of the conversation, not only for that of the answer.
        KickStarter::playerInput()->EndConversation();  // it has come back after the answer
        game.frames(3);
        EXPECT_EQ(game.variable().IntegerValue(), end);
        EXPECT_EQ(game.coins(), 1);
    }
}

/// The list that goes on first leads to another scene, where the one that has waited for it goes on.
TEST(Autosave, GoesOnInTheNextScene) {
    // The asset "night" runs the room's list number 8 and waits for it. That list finds the coin,
    // pauses and changes to Hall, and only "night" survives this to set the variable to 2.
    SaveGame game(
        "", {{"find.json", R"({"class": "ActionListAsset", "autosaveAfter": true, "actions": [
                {"class": "ActionInventorySet", "invID": 1}]})"},
             {"night.json", R"({"class": "ActionListAsset", "canSurviveSceneChanges": true, "isSkippable": false,
                "actions": [
                {"class": "ActionRunActionList", "constantID": 8, "runInParallel": true, "willWait": true},
                {"class": "ActionVarSet", "variableID": 1, "intValue": 2}]})"},
             {"scenes/Room.json", SaveGame::scene(R"(
                {"name": "Leave", "components": [{"class": "ConstantID", "constantID": 8}, {"class": "Cutscene", "actions": [
                    {"class": "ActionRunActionList", "listSource": "AssetFile", "invActionList": "find",
                     "runInParallel": true, "willWait": true},
                    {"class": "ActionPause", "timeToPause": 0.5},
                    {"class": "ActionScene", "chooseSceneBy": "Name", "sceneName": "Hall"}]}]})")}});
    for (const bool isLoaded : {false, true}) {
        SCOPED_TRACE(isLoaded);
        // Both runs share one game, so the second one must not begin in Hall with the variable
        // already set.
        game.restart();
        AdvGame::RunActionListAsset(Engine::Assets::load<ActionListAsset>("night"));
        // Enough for the find and its save, but less than the pause of half a second before the
        // door.
        game.frames(10);
        goOn(game, isLoaded);
        EXPECT_EQ(SceneChanger::CurrentSceneName(), "Hall");
        // The list it waited for has gone with its room, and this must count as its end.
        EXPECT_EQ(game.variable().IntegerValue(), 2);
    }
}

namespace {

/// A list called "Search" finds something, which saves the game, and goes on for a second. It does more before and
/// after that.
struct SearchAfter : SaveGame {
    // `before` and `objects` are followed by a comma here, so they must not end with one. `after`
    // must begin with its own comma, as nothing is put in front of it.
    SearchAfter(const std::string& before, const std::string& objects, const Content& more = {},
                const std::string& after = "")
        : SaveGame("", with(before, objects, more, after)) {}
    // Ends with the restart. The test itself loads, so it can first prepare the settings of the
    // new game.
    void searchAndLoad(int wait) {
        Engine::Scenes::findObject("Search")->get<ActionList>()->Interact();
        frames(wait);
        EXPECT_EQ(ended, "saved 0 ");
        restart();
    }

private:
    // Static, because it is called for the base class's argument, before there is an object.
    // `more` is a copy to which the two common files are added.
    static Content with(const std::string& before, const std::string& objects, Content more,
                        const std::string& after) {
        more.emplace_back("find.json", R"({"class": "ActionListAsset", "autosaveAfter": true, "actions": [
            {"class": "ActionInventorySet", "invID": 1}]})");
        more.emplace_back(
            "scenes/Room.json",
            scene(filled(R"($2, {"name": "Search", "components": [{"class": "Cutscene", "actions": [$1,
            {"class": "ActionRunActionList", "listSource": "AssetFile", "invActionList": "find", "runInParallel": true,
             "willWait": true}, {"class": "ActionPause", "timeToPause": 1}$3]}]})",
                         before, objects, after)));
        return more;
    }
};

}

/// One list hides whatever it is told to: a lamp many times, and a kite.
TEST(Autosave, BringsBackAllThatOneListHasChanged) {
    // The object to hide is a parameter, so the same list has a different effect each time it is
    // run.
    constexpr const char* hide = R"("useParameters": true, "parameters": [{"parameterType": "SceneObject"}],
        "actions": [{"class": "ActionVisible", "parameterID": 0, "visState": "Invisible"}])";
    // Once the list is an asset, and once an object of the room.
    for (const char* list : {R"("listSource": "AssetFile", "invActionList": "hide")", R"("actionList": "Hide")"}) {
        SCOPED_TRACE(list);
        std::string hidings;
        // Run 9 hides the kite and the other 19 hide the lamp. The kite comes in the middle, so
        // remembering only the first or the last run would miss it.
        for (int i = 0; i < 20; ++i)
            hidings += filled(R"($1{"class": "ActionRunActionList", $2, "runInParallel": true, "willWait": true,
                "runMode": "SetParametersAndRun",
                "localParameters": [{"parameterType": "SceneObject", "sceneObject": "$3"}]})",
                              i ? ", " : "", list, i == 9 ? "Kite" : "Lamp");
        SearchAfter game(hidings,
                         filled(R"(
            {"name": "Lamp", "components": [{"class": "ConstantID", "constantID": 11}, {"class": "SpriteRenderer"}]},
            {"name": "Kite", "components": [{"class": "ConstantID", "constantID": 12}, {"class": "SpriteRenderer"}]},
            {"name": "Hide", "components": [{"class": "Cutscene", $1}]})",
                                hide),
                         {{"hide.json", filled(R"({"class": "ActionListAsset", $1})", hide)}});
        game.searchAndLoad(60);
        game.load(0);
        const std::string data = KickStarter::actionListManager()->GetSaveData(nullptr);
        // One for each hidden object, not one for each of the twenty runs. Otherwise a list that
        // is run often would make the save grow without end.
        EXPECT_EQ(std::ranges::count(data, '+'), 2) << data;
        for (const char* name : {"Lamp", "Kite"})
            EXPECT_FALSE(Engine::Scenes::findObject(name)->get<Engine::SpriteRenderer>()->isEnabled()) << name;
    }
}

TEST(Autosave, BringsBackWhatHasFadedMovedOrGone) {
    // None of these objects has a component for remembering, so their state must be kept because a
    // list has changed it. The last pause gives the fade and the clip, of 0.1 seconds each, time
    // to end before the find.
    SearchAfter game(
        R"({"class": "ActionSpriteFade", "spriteFader": "Ghost", "fadeType": "fadeOut", "fadeSpeed": 0.1},
           {"class": "ActionTransform", "linkedProp": "Curtain", "newVector": [4, 0, 0], "toBy": "By"},
           {"class": "ActionParent", "obToAffect": "Hat", "parentTransform": "Curtain"},
           {"class": "ActionInstantiate", "invAction": "Remove", "sceneObject": "Vase"},
           {"class": "ActionInstantiate", "linkedTemplate": "bench"},
           {"class": "ActionAnim", "_anim": "Lift", "clip": "rises", "playMode": "PlayOnceAndClamp"},
           {"class": "ActionCharPathFind", "charToMove": "Porter", "marker": "Door", "willWait": true},
           {"class": "ActionCharRename", "_char": "Porter", "newName": "Emil"},
           {"class": "ActionSound", "soundObject": "Radio", "loop": true},
           {"class": "ActionFade", "fadeType": "fadeOut", "isInstant": true},
           {"class": "ActionPause", "timeToPause": 0.2})",
        R"({"name": "Ghost", "components": [{"class": "SpriteRenderer"}, {"class": "SpriteFader"}]},
           {"name": "Curtain", "components": [{"class": "Moveable"}]}, {"name": "Hat"}, {"name": "Vase"},
           {"name": "Lift", "components": [{"class": "Animator"}]},
           {"name": "Porter", "components": [{"class": "NPC"}, {"class": "Paths"}]},
           {"name": "Door", "position": [1, 0, 0], "components": [{"class": "Marker"}]},
           {"name": "Radio", "components": [{"class": "AudioSource", "clip": "tune", "playsOnCreation": false},
               {"class": "Sound"}]})",
        {{"tune.wav", soundOf(std::string(3200, 0))},
         {"bench.json", R"({"class": "Template", "object": {"name": "Bench", "components": [
            {"class": "ConstantID", "constantID": 9}]}})"},
         {"rises.json", R"({"class": "AnimationClip", "curves": [
            {"property": "Transform.position.y", "keys": [[0, 0], [0.1, 4]]}]})"}});
    KickStarter::settingsManager().reloadSceneWhenLoading = true;
    game.searchAndLoad(100);
    // Needed on both sides of the restart in searchAndLoad, for the game that saves and for the
    // one that loads.
    KickStarter::settingsManager().reloadSceneWhenLoading = true;
    game.load(0);
    EXPECT_EQ(Engine::Scenes::findObject("Ghost")->get<SpriteFader>()->GetAlpha(), 0);
    // Moved by 4 from 0. Doing the move again on top of the loaded position would give 8.
    EXPECT_EQ(Engine::Scenes::findObject("Curtain")->transform().position().x, 4);
    EXPECT_TRUE(Engine::Scenes::findObject("Curtain/Hat"));
    EXPECT_FALSE(Engine::Scenes::findObject("Vase"));
    EXPECT_TRUE(Engine::Scenes::findObject("Bench"));
    // The height of the clip's last key, which it keeps because it is played once and clamped.
    EXPECT_EQ(Engine::Scenes::findObject("Lift")->transform().position().y, 4);
    const Engine::SceneObject* porter = Engine::Scenes::findObject("Porter");
    EXPECT_NEAR(porter->transform().position().x, 1, 0.1f);
    EXPECT_EQ(porter->get<Char>()->GetName(0), "Emil");
    // The source doesn't play on creation, so it can only play because the list's sound has been
    // brought back.
    EXPECT_TRUE(Engine::Scenes::findObject("Radio")->get<Engine::AudioSource>()->isPlaying());
    EXPECT_EQ(KickStarter::mainCamera()->GetFadeAlpha(), 1);
}

/// The scene's list for loading waits for its start list, which saves.
TEST(Autosave, WaitsForNoListThatWaitsForIt) {
    // "Loaded" waits for "Start", and "Start" saves. If that save waited until no list was
    // running, none of them would ever go on.
    std::string room = SaveGame::scene(R"(
        {"name": "Start", "components": [{"class": "Cutscene", "actions": [
            {"class": "ActionSaveHandle", "saveHandling": "OverwriteExistingSave"}]}]},
        {"name": "Loaded", "components": [{"class": "Cutscene", "actions": [
            {"class": "ActionRunActionList", "actionList": "Start", "runInParallel": true, "willWait": true},
            {"class": "ActionVarSet", "variableID": 1, "intValue": 25}]}]})");
    const std::string settings = R"("SceneSettings")";
    // Puts the two lists into the scene's settings, right behind the class name. The text must
    // occur in the room, or replace would throw.
    room.replace(room.find(settings), settings.size(),
                 settings + R"(, "cutsceneOnStart": "Start", "cutsceneOnLoad": "Loaded")");
    SaveGame game("", {{"scenes/Room.json", room}});
    game.frames(60);
    game.save(1);
    const std::string loaded = game.load(1);
    game.frames(60);
    // Joined, so that it doesn't matter whether the save ends while loading or in the frames after
    // it.
    EXPECT_EQ(loaded + game.ended, "loaded saved 0 ");
    // Set behind the waiting, so the loading list has really got past it.
    EXPECT_EQ(game.variable().IntegerValue(), 25);
}

/// Another list still holds the game when the scene's first one, which saves at its end, is over or has been skipped.
TEST(Autosave, ComesLaterIfTheStartIsSkipped) {
    // "Start" would save after half a second, but "Other" can't be skipped and runs for two
    // seconds.
    std::string room = SaveGame::scene(R"(
        {"name": "Start", "components": [{"class": "Cutscene", "actions": [{"class": "ActionPause", "timeToPause": 0.5},
            {"class": "ActionSaveHandle", "saveHandling": "OverwriteExistingSave"}]}]},
        {"name": "Other", "components": [{"class": "Cutscene", "isSkippable": false, "actions": [
            {"class": "ActionPause", "timeToPause": 2}]}]})");
    const std::string settings = R"("SceneSettings")";
    room.replace(room.find(settings), settings.size(), settings + R"(, "cutsceneOnStart": "Start")");
    for (const bool isSkipped : {false, true}) {
        SaveGame game("", {{"scenes/Room.json", room}});
        Engine::Scenes::findObject("Other")->get<ActionList>()->Interact();
        game.frames(5);
        // Skips "Start" during its pause, before it has reached the action that saves. The save
        // must be neither lost nor made early.
        if (isSkipped) KickStarter::actionListManager()->EndCutscene();
        game.frames(90);
        // After 95 frames "Start" is over in both runs, while "Other" still has some time to go.
        EXPECT_EQ(game.ended, "");
        game.frames(60);
        EXPECT_EQ(game.ended, "saved 0 ");
    }
}

/// A short tune, and then another one without end.
TEST(Autosave, RepeatsNoTuneThatHasEnded) {
    // Track 0 ends during the half second before the find, and track 1, which was queued behind
    // it, is playing when the game is saved.
    SearchAfter game(
        R"({"class": "ActionMusic", "trackID": 0}, {"class": "ActionMusic", "trackID": 1, "loop": true, "isQueued": true},
        {"class": "ActionPause", "timeToPause": 0.5})",
        R"({"name": "Lamp"})", {{"tune.wav", soundOf(std::string(3200, 0))}});
    // The tracks are added by code and not by a file of the game, so they have to be added again
    // after the restart.
    const auto addTracks = [] {
        for (const int ID : {0, 1}) {
            MusicStorage track;
            track.ID = ID;
            track.audioClip = Engine::Assets::load<Engine::AudioClip>("tune");
            KickStarter::settingsManager().musicStorages.push_back(track);
        }
    };
    addTracks();
    game.searchAndLoad(60);
    addTracks();
    // Called directly instead of game.load, so that the loop sees every frame from the beginning
    // and would notice even a short return of track 0.
    SaveSystem::LoadGame(0);
    for (int i = 0; i < 20; ++i) {
        game.frames(1);
        EXPECT_NE(KickStarter::music()->GetCurrentTrackID(), 0) << i;
    }
    EXPECT_EQ(KickStarter::music()->GetCurrentTrackID(), 1);
}

/// The first list waits for the second one, which begins it anew. It then stops at once.
TEST(Autosave, BeginsAWaitingListAnew) {
    // "Waits" makes 0*10+1=1 at first, passes the check and runs "Search". When "Search" starts it
    // again at its end, it makes 1*10+1=11, fails the check and stops. A 9 would mean that the old
    // waiting had gone on as well.
    SearchAfter game(R"({"class": "ActionPause", "timeToPause": 0.1})", R"(
        {"name": "Waits", "components": [{"class": "ConstantID", "constantID": 8}, {"class": "Cutscene", "actions": [
            {"class": "ActionVarSet", "variableID": 1, "setVarMethod": "Formula", "formula": "[var:1]*10+1"},
            {"class": "ActionVarCheck", "variableID": 1, "intValue": 1, "endings": [{}, {"resultAction": "Stop"}]},
            {"class": "ActionRunActionList", "actionList": "Search", "runInParallel": true, "willWait": true},
            {"class": "ActionVarSet", "variableID": 1, "intValue": 9}]}]})",
                     {}, R"(, {"class": "ActionRunActionList", "constantID": 8, "runInParallel": true})");
    for (const bool isLoaded : {false, true}) {
        SCOPED_TRACE(isLoaded);
        game.restart();
        Engine::Scenes::findObject("Waits")->get<ActionList>()->Interact();
        // Covers the first pause of 0.1 seconds and the find, but not the second after it.
        game.frames(20);
        goOn(game, isLoaded);
        // Also rules out that "Waits" began once more because of loading, which would give 111.
        EXPECT_EQ(game.variable().IntegerValue(), 11);
    }
}

/// With the next question, or with the list that has waited for the last one.
TEST(Autosave, GoesOnBehindAnAnswer) {
    SaveGame game("", {{"scenes/Room.json", SaveGame::scene(R"(
        {"name": "Asks", "components": [{"class": "Cutscene", "actions": [
            {"class": "ActionConversation", "conversation": "Talk", "willWait": true},
            {"class": "ActionPause", "timeToPause": 1},
            {"class": "ActionVarSet", "variableID": 1, "setVarMethod": "Formula", "formula": "[var:1]*10+5"}]}]},
        {"name": "Two", "components": [{"class": "DialogueOption", "actions": [
            {"class": "ActionVarSet", "variableID": 1, "intValue": 2}]}]},
        {"name": "Three", "components": [{"class": "DialogueOption", "actions": [
            {"class": "ActionVarSet", "variableID": 1, "intValue": 3}, {"class": "ActionDialogueEndConversation"}]}]},
        {"name": "Talk", "components": [{"class": "Conversation", "options": [
            {"ID": 1, "dialogueOption": "Two"}, {"ID": 2, "dialogueOption": "Three"}]}]})")}});
    // Null if no question is open. It is asked anew each time, since every answer is followed by a
    // restart.
    const auto talk = [] { return KickStarter::playerInput()->activeConversation.get(); };
    for (const bool isOnlyDecided : {false, true}) {  // its list hasn't run yet when the game ends
        SCOPED_TRACE(isOnlyDecided);
        // Answers, then kills and loads the game, so whatever follows the answer has to be reached
        // from the save. A failed ASSERT leaves only this lambda and not the test.
        const auto answer = [&](size_t number) {
            ASSERT_TRUE(talk());
            if (isOnlyDecided)
                talk()->Decide(talk()->options[number]);
            else
                talk()->RunListOf(talk()->options[number]);
            game.frames(5);
            game.restart();
            game.load(0);
            game.frames(4);
        };
        // There must be a game on before the answers can be saved.
        game.save(0);
        Engine::Scenes::findObject("Asks")->get<ActionList>()->Interact();
        game.frames(2);
        answer(0);
        EXPECT_EQ(game.variable().IntegerValue(), 2);
        // The same question has come back after the first answer, in the loaded game. The second
        // answer ends the talk.
        answer(1);
        EXPECT_FALSE(talk());
        // "Asks" has only just begun its pause of a second and hasn't appended its 5 yet.
        EXPECT_EQ(game.variable().IntegerValue(), 3);
        game.frames(100);
        // 3*10+5, once: the list that waited has survived two restarts and goes on a single time.
        EXPECT_EQ(game.variable().IntegerValue(), 35);
    }
}

/// Saved on the way there, the game would come back to it for ever.
TEST(Autosave, IsFromBeforeAListThatLoadsIt) {
    // "Falls" loads the autosave by itself after its line. "Asks" does it through an answer, so a
    // list that merely leads to a question has to be treated in the same way.
    SaveGame game("", {{"scenes/Room.json", SaveGame::scene(R"(
        {"name": "Falls", "components": [{"class": "Cutscene", "actions": [
            {"class": "ActionSpeech", "messageText": "I fall."}, {"class": "ActionEndGame", "endGameType": "LoadAutosave"}]}]},
        {"name": "Asks", "components": [{"class": "Cutscene", "actions": [
            {"class": "ActionSpeech", "messageText": "I have fallen."}, {"class": "ActionConversation", "conversation": "Again"}]}]},
        {"name": "Again", "components": [{"class": "Conversation", "options": [{"ID": 1, "dialogueOption": "Yes"}]}]},
        {"name": "Yes", "components": [{"class": "DialogueOption", "actions": [{"class": "ActionSaveHandle"}]}]})",
                                                            R"({"class": "Dialog"})")},
                       {"managers/speech.json", R"({"class": "SpeechManager", "screenTimeFactor": 0.1})"}});
    for (const char* list : {"Falls", "Asks"}) {
        SCOPED_TRACE(list);
        // Makes the save that is to be loaded, before the list begins. The text is emptied
        // afterwards, so only what the list causes is checked.
        Autosave::Ask();
        game.frames(5);
        game.ended.clear();
        Engine::Scenes::findObject(list)->get<ActionList>()->Interact();
        // Ten rounds give a game that was saved on the way enough time to load itself again and
        // again, answering whenever it is asked.
        for (int i = 0; i < 10; ++i) {
            game.frames(60);
            if (Conversation* talk = KickStarter::playerInput()->activeConversation)
                talk->RunListOf(talk->options[0]);
        }
        EXPECT_EQ(Present::state(), GameState::Normal);
        // One load and no save. A second "loaded 0" or a save in between would show here as
        // further text.
        EXPECT_EQ(game.ended, "loaded ");
    }
}

/// A question that begins while somebody still speaks is shown only afterwards, also in a loaded game. Its answer comes a
/// little later, and then the talk is over.
TEST(Autosave, GoesOnInTheOrderOfATalk) {
    SaveGame game("", {{"scenes/Room.json", SaveGame::scene(R"(
        {"name": "Line", "components": [{"class": "Cutscene", "actions": [
            {"class": "ActionSpeech", "messageText": "Who is there?"}, {"class": "ActionVarSet", "variableID": 1, "intValue": 2}]}]},
        {"name": "Answer", "components": [{"class": "DialogueOption", "triggerTime": 0.5, "actions": [
            {"class": "ActionDialogueEndConversation"}, {"class": "ActionSpeech", "messageText": "Nobody."},
            {"class": "ActionVarSet", "variableID": 1, "setVarMethod": "Formula", "formula": "[var:1]*10+5"}]}]},
        {"name": "Talk", "components": [{"class": "Conversation", "options": [{"ID": 1, "dialogueOption": "Answer"}]}]},
        {"name": "Asks", "components": [{"class": "Cutscene", "actions": [
            {"class": "ActionRunActionList", "actionList": "Line", "runInParallel": true},
            {"class": "ActionConversation", "conversation": "Talk"}]}]})",
                                                            R"({"class": "Dialog"})")},
                       {"managers/speech.json", R"({"class": "SpeechManager", "screenTimeFactor": 0.1})"}});
    const auto talk = [] { return KickStarter::playerInput()->activeConversation.get(); };
    const auto isSaying = [] { return KickStarter::dialog()->IsAnySpeechPlaying(); };
    // Waits for at most 600 frames and then checks once more, so that something that never happens
    // fails the test instead of hanging it.
    const auto playUntil = [&](auto isSo) {
        for (int i = 0; i < 600 && !isSo(); ++i) game.frames(1);
        EXPECT_TRUE(isSo());
    };
    // Six runs: each of the three moments with the setting on and off.
    for (const bool reloads : {true, false})
        for (const int moment : {1, 2, 3}) {
            SCOPED_TRACE(moment);
            game.restart();
            KickStarter::settingsManager().reloadSceneWhenLoading = reloads;
            // Called at all three moments, but acts only at the one chosen for this run, so each
            // run loads once.
            const auto loadAt = [&](int one) {
                if (one != moment) return;
                game.save(0);
                game.load(0);
            };
            Engine::Scenes::findObject("Asks")->get<ActionList>()->Interact();
            game.frames(5);
            // The first line is still being spoken and the question is waiting for its end.
            loadAt(1);
            playUntil([&] { return talk() && Present::state() == GameState::DialogOptions; });
            EXPECT_EQ(game.variable().IntegerValue(), 2) << "the line comes first";
            talk()->RunOption(0);
            game.frames(30);
            // The question is answered, but the test hasn't yet waited for the reply to be heard.
            loadAt(2);
            playUntil(isSaying);
            // In the middle of the reply, after the talk itself has been ended by its list.
            loadAt(3);
            // The 2 comes from the first line and the 5 is appended after the reply: 2*10+5.
            playUntil([&] { return game.variable().IntegerValue() == 25; });
            game.frames(30);
            // The question must not return, although the game was saved while its answer was under
            // way.
            EXPECT_FALSE(talk());
        }
}

/// Such as one that lets a lamp flicker, and is started after loading, too.
TEST(Autosave, GoesOnBesideAListThatNeverEnds) {
    // The pause of "Flicker" always skips back to action 0, so the list never ends. Whatever goes
    // on after loading must not wait until all lists are over.
    std::string room = SaveGame::scene(R"(
        {"name": "Flicker", "components": [{"class": "Cutscene", "actionListType": "RunInBackground", "actions": [
            {"class": "ActionPause", "timeToPause": 0.3, "endings": [{"resultAction": "Skip", "skipAction": 0}]}]}]},
        {"name": "Answer", "components": [{"class": "DialogueOption", "actions": [{"class": "ActionPause"}]}]},
        {"name": "Talk", "components": [{"class": "Conversation", "options": [{"ID": 1, "dialogueOption": "Answer"}]}]})");
    const std::string settings = R"("SceneSettings")";
    room.replace(room.find(settings), settings.size(), settings + R"(, "cutsceneOnLoad": "Flicker")");
    SaveGame game("", {{"scenes/Room.json", room}});
    game.save(0);
    // Valid only until the restart below, which replaces the scene.
    auto& talk = *Engine::Scenes::findObject("Talk")->get<Conversation>();
    talk.Interact();
    talk.RunListOf(talk.options[0]);
    game.frames(5);
    game.restart();
    game.load(0);
    game.frames(300);
    // The answer's list has ended and the question is open again, while the lamp still flickers.
    EXPECT_TRUE(KickStarter::playerInput()->activeConversation);
}

/// A loaded game doesn't go on with its talks, so what was answered would miss what follows.
TEST(Autosave, SavesNoHalfTalkOfAnAddedScene) {
    SaveGame game("", {{"scenes/Cellar.json", SaveGame::scene(R"(
        {"name": "Answer", "components": [{"class": "DialogueOption", "actions": [
            {"class": "ActionVarSet", "variableID": 1, "intValue": 2}, {"class": "ActionPause"}]}]},
        {"name": "Talk", "components": [{"class": "Conversation", "options": [{"ID": 1, "dialogueOption": "Answer"}]}]})")}});
    // Made with the variable at 0, before the cellar is added. This is the save that has to
    // remain.
    game.save(0);
    ASSERT_TRUE(KickStarter::sceneChanger().AddSubScene("Cellar"));
    game.frames(5);
    auto& talk = *Engine::Scenes::findObject("Talk")->get<Conversation>();
    talk.Interact();
    talk.RunListOf(talk.options[0]);
    game.frames(5);
    // The answer has taken effect in the running game, and its list is now in its pause. A save
    // made here would contain half a talk.
    EXPECT_EQ(game.variable().IntegerValue(), 2);
    game.restart();
    game.load(0);
    EXPECT_EQ(game.variable().IntegerValue(), 0);
}

TEST(Autosave, GoesOnWhereAnAnswerLeads) {
    // Each answer has its own ending. 1 skips to action 2, which sets 1; 2 goes on with the next
    // action, which sets 2 and stops; 3 stops at once and sets nothing.
    SaveGame game("", {{"scenes/Room.json", SaveGame::scene(R"(
        {"name": "Asks", "components": [{"class": "Cutscene", "actions": [
            {"class": "ActionConversation", "conversation": "Talk", "overrideOptions": true, "overrideOptionSocketIDs": [1, 2, 3],
             "endings": [{"resultAction": "Skip", "skipAction": 2}, {}, {"resultAction": "Stop"}]},
            {"class": "ActionVarSet", "variableID": 1, "intValue": 2, "endings": [{"resultAction": "Stop"}]},
            {"class": "ActionVarSet", "variableID": 1, "intValue": 1}]}]},
        {"name": "Talk", "components": [{"class": "ConstantID", "constantID": 4}, {"class": "RememberConversation", "constantID": 4},
            {"class": "Conversation", "options": [{"ID": 1, "autoTurnOff": true}, {"ID": 2, "autoTurnOff": true},
                {"ID": 3, "autoTurnOff": true}]}]})")}});
    const auto talk = [] { return Engine::Scenes::findObject("Talk")->get<Conversation>(); };
    for (const bool isOnlyDecided : {false, true})  // the list hasn't gone on yet when the game ends
        for (const int answer : {1, 2, 3}) {
            SCOPED_TRACE(std::to_string(answer) + (isOnlyDecided ? " is only decided" : ""));
            // Answer 3 changes nothing, so its number has to be there beforehand. This way the
            // variable equals the answer in all cases.
            game.variable().setIntegerValue(3);
            // The options turn themselves off when chosen, and all the runs share one game.
            talk()->TurnAllOptionsOn(false);
            game.save(0);
            Engine::Scenes::findObject("Asks")->get<ActionList>()->Interact();
            game.frames(2);
            ASSERT_TRUE(talk()->IsActive());
            if (isOnlyDecided) {
                talk()->Decide(*talk()->GetOptionWithID(answer));
                game.frames(5);
            } else {
                // No frames are run between this and the restart, unlike after a mere decision.
                talk()->RunOptionWithID(answer);
            }
            game.restart();
            game.load(0);
            game.frames(4);
            EXPECT_FALSE(KickStarter::playerInput()->activeConversation);
            EXPECT_EQ(game.variable().IntegerValue(), answer);
            // Loading must bring back not only where the answer leads but also that it has been
            // used.
            EXPECT_FALSE(talk()->OptionWithIDIsActive(answer)) << "it could be chosen once";
        }
}

TEST(Autosave, SavesInBackgroundAtOnceOrAfterSpeech) {
    Search game;
    // Puts the game into the background without running any frames, so whatever is saved must be
    // saved within this call.
    Engine::LifeCycle::paused(true);
    EXPECT_EQ(game.ended, "") << "there is no game yet to be gone on with";
    game.save(0);
    KickStarter::runtimeInventory().Add(1, 4);
    Engine::LifeCycle::paused(true);
    EXPECT_EQ(std::exchange(game.ended, ""), "saved 0 ");
    EXPECT_EQ(game.goesOn(), "4 0");

    // The save after the find ends within these ten frames, and search takes its text away.
    game.search(10);
    Engine::LifeCycle::paused(true);
    // The list is still in its pause, so going into the background adds nothing to the save made
    // after the find.
    EXPECT_EQ(game.ended, "");
    Engine::LifeCycle::paused(false);
    // Together with the ten frames before, this is more than the pause. The save that follows is
    // the one made when play resumes.
    game.frames(70);
    EXPECT_EQ(std::exchange(game.ended, ""), "saved 0 ");
    KickStarter::RestartGame(true, "Hall", true);
    game.frames(5);
    Engine::LifeCycle::paused(true);
    EXPECT_EQ(game.ended, "") << "it has been left";
}

TEST(Autosave, ReportsAFullDiskAndRetries) {
    Search game;
    game.save(0);
    SaveSystem::saveFileHandlerOverride = std::make_unique<Full>();
    // One attempt after the find and one when the list is over. The first failure doesn't keep the
    // second from being tried.
    EXPECT_EQ(game.search(80), "unsaved 0 unsaved 0 ");
    // Tells the caller that leaving now would lose something.
    EXPECT_FALSE(Autosave::KeepBeforeLeaving());
    game.ended.clear();
    SaveSystem::saveFileHandlerOverride.reset();
    game.search(80);
    EXPECT_TRUE(Autosave::KeepBeforeLeaving());
    // The first coin is included, although neither of the attempts to save it succeeded.
    EXPECT_EQ(game.goesOn(), "2 25");
}

TEST(Autosave, SavesBeforeTermination) {
    Search game;
    game.save(0);
    KickStarter::runtimeInventory().Add(1, 7);
    // Refuses an ordinary request to close, which must then leave the loop running. It is taken
    // back below, as it is static and would also apply to later tests.
    Engine::Loop::mayClose = [] { return false; };
    Engine::Loop::close();
    EXPECT_FALSE(Engine::Loop::isQuitting());
    Engine::Loop::mayClose = nullptr;
    // The signal takes effect in the loop, so a frame is run before checking.
    raise(SIGTERM);
    game.frames(1);
    EXPECT_TRUE(Engine::Loop::isQuitting());
    // The coins were added after the last save that the test asked for, so they have been saved on
    // the way out.
    EXPECT_EQ(game.goesOn(), "7 0");
}
