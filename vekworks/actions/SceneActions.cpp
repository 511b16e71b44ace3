/*
 * Switches, preloads, adds, removes and checks scenes for action lists. ActionScene and
 * ActionSceneAdd resolve their target through withScene, which passes on a name or a number as the
 * settings demand, so GoTo and Change are templates over both types. Switching hands the work to
 * SceneChanger and returns 0 at once, whereas adding and removing subscribe to the engine's load
 * and unload events and let Run be called again until the event or a frame limit comes. The two
 * checks change no scene: one compares the current or previous scene, the other an attribute held
 * by SceneSettings.
 */
#include "vekworks/actions/SceneActions.h"

#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/scene/SubScene.h"

namespace Vek {

namespace {

/// Calls the function with the scene's number or name, depending on the settings. Doesn't call it if there is no
/// such scene.
template <class Action, class Function>
void withScene(const Action& action, const Function& function) {
    const SceneChanger& scenes = KickStarter::sceneChanger();
    const bool isByName = action.chooseSceneBy == ChooseSceneBy::Name;
    // An unset choice ends quietly here: an empty name, or a negative number such as the -1 that
    // the name factories pass. Just the field that isByName selects is tested, so a leftover value
    // in the other doesn't count.
    if (isByName ? action.sceneName.empty() : action.sceneNumber < 0) return;
    const std::string named = isByName ? action.ConvertTokens(action.sceneName) : "";
    if (SceneInfo::IsReferredToByName()) {
        // The action's choice and the project's setting are independent, so a number may have to
        // become a name here, and a name a number in the other branch. Number 3, for instance,
        // goes through IndexToName(3) and the function gets a std::string.
        const std::string name = isByName ? named : scenes.IndexToName(action.sceneNumber);
        if (name.empty()) return;
        if (Engine::Scenes::exists(name))
            function(name);
        else
            action.LogWarning("There is no scene \"" + name + "\"");
    } else {
        // NameToIndex returns 0 for unknown names, which would open the wrong scene.
        const int index = isByName ? Engine::Scenes::indexOf(named) : action.sceneNumber;
        // Only a name can fail this test, since negative numbers have returned already.
        // NameToIndex is then called for its warning alone and its result is dropped.
        if (index >= 0)
            function(index);
        else
            scenes.NameToIndex(named);  // warns
    }
}

/// Whether each player has their own current and previous scene.
bool playersHaveScenes() {
    // If this is false, both callers use SceneChanger's own records, whichever player is asked
    // for.
    return SettingsManager::CanSwitchPlayers();
}

}

// chooseSceneBy keeps its default, Number, which makes newSceneIndex the value that withScene
// reads.
std::shared_ptr<ActionScene> ActionScene::CreateNew_Switch(int newSceneIndex, bool forceReload,
                                                           bool overlayCurrentScreen) {
    auto made = std::make_shared<ActionScene>();
    made->sceneNumber = newSceneIndex;
    made->forceReload = forceReload;
    made->assignScreenOverlay = overlayCurrentScreen;
    return made;
}

std::shared_ptr<ActionScene> ActionScene::CreateNew_Switch(const std::string& newSceneName, bool forceReload,
                                                           bool overlayCurrentScreen) {
    // The -1 selects the int overload and marks the number as unset. chooseSceneBy has to become
    // Name afterwards, or withScene would see the -1 and do nothing.
    auto made = CreateNew_Switch(-1, forceReload, overlayCurrentScreen);
    made->chooseSceneBy = ChooseSceneBy::Name;
    made->sceneName = newSceneName;
    return made;
}

std::shared_ptr<ActionScene> ActionScene::CreateNew_PreloadOnly(int preloadSceneIndex) {
    // Reload and overlay are off because GoTo reads neither of them when onlyPreload is set.
    auto made = CreateNew_Switch(preloadSceneIndex, false, false);
    made->onlyPreload = true;
    return made;
}

std::shared_ptr<ActionScene> ActionScene::CreateNew_PreloadOnly(const std::string& preloadSceneName) {
    auto made = CreateNew_Switch(preloadSceneName, false, false);
    made->onlyPreload = true;
    return made;
}

// Scene is int or std::string, as withScene decides. A preload needs useAsyncLoading; without it
// the action just logs the reason, and the text about loading scenes is chosen if useLoadingScreen
// is on.
template <class Scene>
void ActionScene::GoTo(const Scene& scene) {
    SceneChanger& scenes = KickStarter::sceneChanger();
    const SettingsManager& settings = KickStarter::settingsManager();
    if (!onlyPreload) {
        // Comes before ChangeScene, while the marker of the scene being left can still be used.
        // With relativePosition set but no marker resolved, the scene changes all the same, just
        // without this call.
        if (relativePosition && runtimeRelativeMarker) scenes.SetRelativePosition(runtimeRelativeMarker);
        scenes.ChangeScene(scene, true, forceReload, assignScreenOverlay);
    } else if (settings.useAsyncLoading) {
        scenes.PreloadScene(scene);
    } else {
        LogWarning(
            settings.useLoadingScreen
                ? "Scenes cannot be preloaded when loading scenes are used in the Settings Manager."
                : "To pre-load scenes, 'Load scenes asynchronously?' must be enabled in the Settings Manager.");
    }
}

float ActionScene::Run() {
    // The generic lambda is compiled for both int and std::string, so GoTo must accept either. If
    // withScene finds no scene, GoTo isn't called and the action still returns 0.
    withScene(*this, [&](const auto& scene) { GoTo(scene); });
    return 0;
}

// ---- The previous scene

std::shared_ptr<ActionSceneSwitchPrevious> ActionSceneSwitchPrevious::CreateNew(bool overlayCurrentScreen) {
    auto made = std::make_shared<ActionSceneSwitchPrevious>();
    made->assignScreenOverlay = overlayCurrentScreen;
    return made;
}

// Follows ActionScene::GoTo, but passes false for the reload and lets relativePosition outweigh
// onlyPreload. If both are true, the first condition is false || true, so the scene changes, and
// the inner test then skips SetRelativePosition.
template <class Scene>
void ActionSceneSwitchPrevious::GoTo(const Scene& scene) {
    SceneChanger& scenes = KickStarter::sceneChanger();
    if (!onlyPreload || relativePosition) {  // on purpose: both together change the scene
        if (!onlyPreload && relativePosition && runtimeRelativeMarker)
            scenes.SetRelativePosition(runtimeRelativeMarker);
        scenes.ChangeScene(scene, true, false, assignScreenOverlay);
    } else if (KickStarter::settingsManager().useAsyncLoading) {
        scenes.PreloadScene(scene);
    } else {
        LogWarning("To pre-load scenes, 'Load scenes asynchronously?' must be enabled in the Settings Manager.");
    }
}

float ActionSceneSwitchPrevious::Run() {
    const SceneChanger& scenes = KickStarter::sceneChanger();
    SaveSystem& saves = KickStarter::saveSystem();
    // The player's own record counts only if the action asks for it, players can be switched and
    // there is data for the current player. If one of these fails, both getters are called as in a
    // game without player switching.
    const bool isOfPlayer = useActivePlayer && playersHaveScenes() && saves.GetPlayerData(saves.CurrentPlayerID());
    const std::string name = scenes.GetPreviousSceneName(isOfPlayer);
    const int index = scenes.GetPreviousSceneIndex(isOfPlayer);
    // Only the value that the settings use is tested. With numbers, 0 is a valid previous scene
    // and a negative index means there is none.
    if (SceneInfo::IsReferredToByName() ? name.empty() : index < 0)
        LogWarning("Cannot load previous scene as there is no data stored - is this the first scene in the game?");
    else if (SceneInfo::IsReferredToByName())
        GoTo(name);
    else
        GoTo(index);
    return 0;
}

// ---- Additional scenes

std::shared_ptr<ActionSceneAdd> ActionSceneAdd::CreateNew_Add(int newSceneIndex, bool runCutsceneOnStart) {
    auto made = std::make_shared<ActionSceneAdd>();
    made->sceneNumber = newSceneIndex;
    made->runCutsceneOnStart = runCutsceneOnStart;
    return made;
}

std::shared_ptr<ActionSceneAdd> ActionSceneAdd::CreateNew_Add(const std::string& newSceneName,
                                                              bool runCutsceneOnStart) {
    // As in ActionScene, the -1 is never read once chooseSceneBy is Name.
    auto made = CreateNew_Add(-1, runCutsceneOnStart);
    made->chooseSceneBy = ChooseSceneBy::Name;
    made->sceneName = newSceneName;
    return made;
}

// Builds an adding action without a cutscene and turns it into a removing one. The removing path
// of Change doesn't look at the cutscene fields.
std::shared_ptr<ActionSceneAdd> ActionSceneAdd::CreateNew_Remove(int removeSceneIndex) {
    auto made = CreateNew_Add(removeSceneIndex, false);
    made->sceneAddRemove = SceneAddRemove::Remove;
    return made;
}

std::shared_ptr<ActionSceneAdd> ActionSceneAdd::CreateNew_Remove(const std::string& removeSceneName) {
    auto made = CreateNew_Add(removeSceneName, false);
    made->sceneAddRemove = SceneAddRemove::Remove;
    return made;
}

// The first call starts the work; later ones, told apart by isRunning, just poll. Await sets
// awaitingCallback and the event handlers clear it, which is how the events reach this method.
float ActionSceneAdd::Run() {
    constexpr int mostIterations = 49;  // frames, after the first
    // The counter is raised before it is compared. The first call leaves it at 0 and waits, calls
    // 2 to 50 raise it to 1 to 49 and wait, and call 51 makes it 50, which ends the action
    // although the event hasn't come. If the event does come, awaitingCallback is false and the
    // next call ends the action without counting.
    if (isRunning) return awaitingCallback && ++numIterations <= mostIterations ? Again() : Done();

    numIterations = 0;
    awaitingCallback = false;
    // A run that reached the frame limit has left its subscription in place, so it is dropped
    // before Await can add another.
    StopListening();
    // This is merely reported: the scene is opened or closed all the same. sceneSettings() can be
    // null, hence the first test.
    if (KickStarter::sceneSettings() && KickStarter::sceneSettings()->OverridesCameraPerspective())
        LogError(
            "The current scene overrides the default camera perspective - this feature should not be used in "
            "conjunction with multiple-open scenes.");
    withScene(*this, [&](const auto& scene) { Change(scene); });
    // Still false if withScene found no scene or Change had nothing to wait for; the list then
    // continues at once.
    return awaitingCallback ? Again() : 0;
}

// Starts the change and arms the wait. When adding, a newly opened scene is awaited, while one
// that is open already may get its start cutscene right here and isn't waited for.
template <class Scene>
void ActionSceneAdd::Change(const Scene& scene) {
    SceneChanger& scenes = KickStarter::sceneChanger();
    std::string name;
    // The events are matched by name, so a number has to be turned into one first. The choice is
    // made at compile time, so nameOf isn't compiled with a std::string.
    if constexpr (std::is_same_v<Scene, int>)
        name = Engine::Scenes::nameOf(scene);
    else
        name = scene;
    if (sceneAddRemove == SceneAddRemove::Remove) {
        // Await comes first here, so that an unload reported during RemoveScene isn't missed. When
        // adding, the result of AddSubScene decides whether there is anything to wait for, so
        // Await has to follow it.
        Await(name);
        scenes.RemoveScene(scene);
    } else if (scenes.AddSubScene(scene)) {
        Await(name);
    } else if (const SubScene* open = scenes.GetSubScene(scene);
               open && runCutsceneIfAlreadyOpen && runCutsceneOnStart) {
        // An open scene gives no new load event that could start the cutscene, so it is started
        // directly.
        if (open->sceneSettings()) open->sceneSettings()->RunStartCutscene();
    }
}

// The name is stored before subscribing, since the handlers compare each reported scene with it.
void ActionSceneAdd::Await(const std::string& name) {
    awaitedScene = name;
    awaitingCallback = true;
    if (sceneAddRemove == SceneAddRemove::Add)
        Engine::Scenes::onLoaded.add(this, &ActionSceneAdd::OnSceneLoaded);
    else
        Engine::Scenes::onUnloaded.add(this, &ActionSceneAdd::OnSceneUnloaded);
}

// Removes both handlers, whichever Await added, so a caller needn't know the mode of the run that
// subscribed. Run also calls this before the first Await, when neither is registered.
void ActionSceneAdd::StopListening() {
    Engine::Scenes::onLoaded.remove(this, &ActionSceneAdd::OnSceneLoaded);
    Engine::Scenes::onUnloaded.remove(this, &ActionSceneAdd::OnSceneUnloaded);
}

// The list may already have continued. The cutscene of a scene that takes long to load still has to run.
void ActionSceneAdd::OnSceneLoaded(Engine::Scene& scene) {
    // The event isn't limited to the awaited scene. Others are passed over and the subscription
    // stays.
    if (scene.name() != awaitedScene) return;
    StopListening();
    // Ends the wait: if the list is still at this action, the next Run returns Done().
    awaitingCallback = false;
    // A scene without a SubScene only causes a warning. The wait is over by then, so the list goes
    // on.
    const SubScene* added = KickStarter::sceneChanger().GetSubScene(scene);
    if (!added)
        LogWarning("Could not find SubScene class for scene " +
                   (SceneInfo::IsReferredToByName() ? scene.name() : std::to_string(scene.buildIndex())) +
                   " - is it added to the Build settings? If it has no Vek scene objects, it needs a SubScene "
                   "component with 'selfInitialise' set.");
    else if (runCutsceneOnStart && added->sceneSettings())
        added->sceneSettings()->RunStartCutscene();
}

// Ends the wait for a removal in the same way, with nothing to run afterwards.
void ActionSceneAdd::OnSceneUnloaded(Engine::Scene& scene) {
    if (scene.name() != awaitedScene) return;
    StopListening();
    awaitingCallback = false;
}

// ---- Checking the scene

std::shared_ptr<ActionSceneCheck> ActionSceneCheck::CreateNew(int sceneNumber, SceneToCheck sceneToCheck) {
    auto made = std::make_shared<ActionSceneCheck>();
    made->sceneNumber = sceneNumber;
    made->sceneToCheck = sceneToCheck;
    return made;
}

std::shared_ptr<ActionSceneCheck> ActionSceneCheck::CreateNew(const std::string& sceneName,
                                                              SceneToCheck sceneToCheck) {
    auto made = CreateNew(-1, sceneToCheck);
    made->chooseSceneBy = ChooseSceneBy::Name;
    made->sceneName = sceneName;
    return made;
}

// Picks the scene to look at, from the player's record or from SceneChanger, and leaves the usual
// comparison to Compare. Player 0 is a valid one; a negative playerID means no player.
bool ActionSceneCheck::CheckCondition() {
    const bool isOfPlayer = playerID >= 0 && playersHaveScenes();
    const PlayerData* record = isOfPlayer ? KickStarter::saveSystem().GetPlayerData(playerID) : nullptr;
    if (isOfPlayer && !record) {
        LogWarning("Could not find scene data for Player ID = " + std::to_string(playerID));
        return Compare(0, "", chooseSceneBy == ChooseSceneBy::Name);
    }

    const SceneChanger& scenes = KickStarter::sceneChanger();
    const bool isPrevious = sceneToCheck == SceneToCheck::Previous;
    int index = isPrevious ? scenes.PreviousSceneIndex() : SceneChanger::CurrentSceneIndex();
    std::string name = isPrevious ? scenes.PreviousSceneName() : SceneChanger::CurrentSceneName();
    bool isByName = chooseSceneBy == ChooseSceneBy::Name;
    // With a record, chooseSceneByPlayerSwitching replaces chooseSceneBy. 1 compares names, and
    // values other than 1 and 2, among them the default -1, compare numbers.
    if (record) {
        index = isPrevious ? record->previousScene : record->currentScene;
        name = (isPrevious ? record->previousSceneName : record->currentSceneName).text();
        isByName = chooseSceneByPlayerSwitching == 1;
        // Answers directly whether the player's scene is the one now open, so sceneNumber,
        // sceneName and intCondition play no part.
        if (chooseSceneByPlayerSwitching == 2)
            return SceneInfo::IsReferredToByName() ? name == SceneChanger::CurrentSceneName()
                                                   : index == SceneChanger::CurrentSceneIndex();
    }
    // An empty sceneName asks whether there is no previous scene. This must precede Compare, which
    // can warn and return false in that case. With an empty name, Holds(true) is true for EqualTo
    // and false for NotEqualTo.
    if (isPrevious && isByName && sceneName.empty()) return Holds(name.empty());
    return Compare(index, name, isByName);
}

/// Compares a scene with the one that is asked for. Depending on the settings, either its name or its number is
/// known, and the other is looked up.
bool ActionSceneCheck::Compare(int index, std::string name, bool isByName) const {
    const bool isPrevious = sceneToCheck == SceneToCheck::Previous;
    if (SceneInfo::IsReferredToByName()) {
        // Without a previous scene the result is false for NotEqualTo as well, since Holds isn't
        // asked.
        if (isPrevious && name.empty()) {
            LogWarning("The Previous scene's name is currently empty - is this the game's first scene?");
            return false;
        }
        index = Engine::Scenes::indexOf(name);
    } else {
        if (isPrevious && index == -1) {
            LogWarning("The Previous scene's Build Index is currently -1 - is this the game's first scene?");
            return false;
        }
        name = Engine::Scenes::nameOf(index);
    }
    // The looked-up value matters when the action's choice differs from the setting. If the
    // settings use numbers, the index is 2 and the choice is by name, nameOf(2) is compared with
    // sceneName after its tokens are converted.
    return Holds(isByName ? name == ConvertTokens(sceneName) : index == sceneNumber);
}

// ---- Scene attributes

std::shared_ptr<ActionSceneCheckAttribute> ActionSceneCheckAttribute::CreateNew(int attributeID, bool value) {
    auto made = std::make_shared<ActionSceneCheckAttribute>();
    made->attributeID = attributeID;
    made->boolValue = BoolValue(value);
    return made;
}

std::shared_ptr<ActionSceneCheckAttribute> ActionSceneCheckAttribute::CreateNew(int attributeID, int value,
                                                                                IntCondition condition) {
    // The true merely selects the bool overload; boolValue isn't read for an Integer attribute.
    // The attribute's type, not the factory, decides which value is compared.
    auto made = CreateNew(attributeID, true);
    made->intValue = value;
    made->intCondition = condition;
    return made;
}

std::shared_ptr<ActionSceneCheckAttribute> ActionSceneCheckAttribute::CreateNew(int attributeID, float value,
                                                                                IntCondition condition) {
    // The 0 selects the int overload, which also stores the condition. Floats use intCondition
    // too, but not intValue.
    auto made = CreateNew(attributeID, 0, condition);
    made->floatValue = value;
    return made;
}

std::shared_ptr<ActionSceneCheckAttribute> ActionSceneCheckAttribute::CreateNew(int attributeID,
                                                                                const std::string& value,
                                                                                bool isCaseSensitive) {
    auto made = CreateNew(attributeID, true);
    made->stringValue = value;
    made->checkCase = isCaseSensitive;
    return made;
}

// Takes the current scene's settings only where none are set, and keeps them for later calls. It
// has to run before GetNextOutputIndex, which would otherwise find no attribute.
void ActionSceneCheckAttribute::AssignParentList(ActionList* list) {
    if (!sceneSettings) sceneSettings = KickStarter::sceneSettings();
    ActionCheck::AssignParentList(list);
}

// Output 0 means that the condition holds, 1 that it doesn't. An unset attributeID gives -1
// quietly and an ID that isn't found gives -1 with a warning, so neither is mistaken for a failed
// condition.
int ActionSceneCheckAttribute::GetNextOutputIndex() {
    if (attributeID == -1) return -1;
    const InvVar* attribute = sceneSettings ? sceneSettings->GetAttribute(attributeID) : nullptr;
    if (attribute) return CheckCondition(attribute) ? 0 : 1;
    LogWarning("Cannot find the scene attribute with an ID of " + std::to_string(attributeID));
    return -1;
}

bool ActionSceneCheckAttribute::CheckCondition(const InvVar* attribute) {
    // GetNextOutputIndex has ruled out null already; this is for direct callers, as the method is
    // public.
    if (!attribute) {
        LogWarning("Cannot check state of attribute since it cannot be found!");
        return false;
    }
    // The attribute's type selects the fields that count. Booleans are compared as integers, and a
    // type without a case gives false.
    switch (attribute->type) {
        case VariableType::Boolean:
            return holds(attribute->IntegerValue(), boolCondition, int(boolValue));
        case VariableType::Integer:
        case VariableType::PopUp:
            return holds(attribute->IntegerValue(), intCondition, intValue);
        case VariableType::Float:
            return holds(attribute->FloatValue(), intCondition, floatValue);
        case VariableType::String:
            return holds(*attribute, boolCondition, Wording(*this, stringValue), checkCase);
        default:
            return false;
    }
}

}
