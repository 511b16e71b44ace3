/*
 * Runs, checks, stops, pauses and resumes other action lists, and writes comments to the log. The
 * run, check and pause actions wrap their settings in a ListTarget, which answers the same
 * questions for a scene's list and for an asset. An action that waits is called repeatedly:
 * isRunning tells its first call, which does the work, from later ones, which only look whether
 * the other list is still going. The run action also keeps a record of what it started, which
 * waiting and skipping both consult. It fills in the target's parameters before it starts the
 * list.
 */
#include "vekworks/actions/ListActions.h"

#include <algorithm>

#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionListAssetManager.h"
#include "vekworks/actionlist/ActionListManager.h"
#include "vekworks/actionlist/RuntimeActionList.h"
#include "vekworks/actionlist/SetParametersBase.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

// ---- What an action names

const std::vector<std::shared_ptr<Action>>& ListTarget::Actions() const {
    // Static because a reference is returned, which has to outlive the call when there is neither
    // a list nor an asset.
    static const std::vector<std::shared_ptr<Action>> none;
    return list ? list->GetActions() : asset ? asset->actions : none;
}

ActionParameters* ListTarget::Parameters() const {
    return list ? list->RunParameters() : asset ? asset->GetParameters() : nullptr;
}

// The run and pause actions use this to refuse a target that they are part of themselves.
bool ListTarget::Contains(const Action& action) const {
    const auto hasIt = [&](const ActionList* one) { return one->IndexOf(&action) >= 0; };
    if (list) return hasIt(list);
    if (!asset) return false;
    // One that takes the place of a running instance has copies. Where there can be several, they may run each other.
    return asset->Contains(&action) ||
           (!asset->canRunMultipleInstances && std::ranges::any_of(asset->GetRuntimeInstances(), hasIt));
}

bool ListTarget::IsRunning() const {
    return list ? list->IsRunning() : asset && KickStarter::actionListAssetManager().IsListRunning(asset);
}

bool ListTarget::IsSkippable() const {
    return list ? list->IsSkippable() : asset && asset->IsSkippable();
}

namespace {

/// Creates an action for a scene's list.
template <class T>
std::shared_ptr<T> makeFor(ActionList* actionList) {
    // The source needn't be set, since it defaults to InScene in the classes made here.
    auto made = std::make_shared<T>();
    made->actionList = actionList;
    return made;
}

/// Creates an action for a list asset, which is stored in the given field.
template <class T>
std::shared_ptr<T> makeFor(ActionListAsset* asset, Engine::Ref<ActionListAsset> T::*field) {
    // The field is passed as a member pointer because the classes name it differently:
    // invActionList in some, actionListAsset in others.
    auto made = std::make_shared<T>();
    made->listSource = ListSource::AssetFile;
    (*made).*field = asset;
    return made;
}

}

// ---- Running

std::shared_ptr<ActionRunActionList> ActionRunActionList::CreateNew(ActionList* actionList,
                                                                    int startingActionIndex) {
    auto made = makeFor<ActionRunActionList>(actionList);
    // An index of 0 or less means the start. With 3, runFromStart is false and StartIndex works
    // from jumpToAction.
    made->runFromStart = startingActionIndex < 1;
    made->jumpToAction = startingActionIndex;
    return made;
}

std::shared_ptr<ActionRunActionList> ActionRunActionList::CreateNew(ActionListAsset* asset,
                                                                    int startingActionIndex) {
    auto made = makeFor(asset, &ActionRunActionList::invActionList);
    made->runFromStart = startingActionIndex < 1;
    made->jumpToAction = startingActionIndex;
    return made;
}

void ActionRunActionList::Upgrade() {
    Action::Upgrade();
    // Converts older data once: the exchange leaves the flag true, so a second upgrade keeps the
    // endings. The resize guarantees a first ending to overwrite, even if there were none.
    if (!std::exchange(runInParallel, true)) {
        endings.resize(std::max<size_t>(endings.size(), 1));
        endings[0] = ActionEnd(true);
    }
    // The flag is cleared as it is converted, so that a later upgrade doesn't overwrite a run mode
    // chosen since.
    if (std::exchange(setParameters, false)) runMode = RunMode::SetParametersAndRun;
}

void ActionRunActionList::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    if (listSource == ListSource::InScene)
        actionList = AssignFile(parameters, parameterID, constantID, actionList.get());
    // Values tied to a parameter of this list are refreshed from it before they are handed on;
    // where no such parameter is found, the prepared value stays. The loop stops at the shorter
    // vector because the two may differ in length.
    for (size_t i = 0; i < std::min(localParameters.size(), parameterIDs.size()); ++i)
        if (const ActionParameter* own = GetParameterWithID(parameters, parameterIDs[i]))
            localParameters[i].CopyValues(*own);
}

/// A list supplied by a parameter may take other values than those prepared here. Parameter 0 is exempt on purpose.
ActionRunActionList::RunMode ActionRunActionList::PresentMode() const {
    return (listSource == ListSource::InScene ? parameterID : assetParameterID) > 0 ? RunMode::RunOnly : runMode;
}

bool ActionRunActionList::SendParameters(ActionParameters& target, bool toAsset) {
    if (PresentMode() == RunMode::RunOnly) return true;
    // Done once per action, for data matched by order: the first value takes the ID of the
    // target's first parameter, and so on up to the shorter list. With two values and three
    // parameters it warns, then sets two IDs. This has to precede SyncLists, which is given the
    // values with these IDs.
    if (!std::exchange(hasUpgradedAgain, true)) {
        if (!localParameters.empty() && localParameters.size() != target.size())
            LogWarning(
                "Parameter mismatch detected - please check the 'ActionList: Run' Action for its parameter "
                "values.");
        for (size_t i = 0; i < std::min(localParameters.size(), target.size()); ++i)
            localParameters[i].ID = target[i].ID;
    }
    // The loop below indexes parameterIDs by the position of each value without a check, so it
    // relies on this call leaving at least as many IDs as values.
    SetParametersBase::SyncLists(target, localParameters, parameterIDs);
    for (size_t i = 0; i < localParameters.size(); ++i)
        if (parameterIDs[i] < 0) ActionInputs::Expect(*this, localParameters[i]);
    SetParametersBase::BulkAssignParameterValues(target, localParameters, toAsset);
    // PresentMode returned something other than RunOnly above, so it equals runMode here.
    return runMode != RunMode::SetParametersOnly;
}

bool ActionRunActionList::PrepareTarget() {
    const ListTarget target = Target();
    ActionParameters* parameters = target.Parameters();
    // The last argument is false only if the parameters are the scene list's own. A scene list can
    // also run with parameters stored elsewhere, and these count as an asset's.
    return !parameters || SendParameters(*parameters, !target.list || parameters != &target.list->parameters);
}

bool ActionRunActionList::CanRunTarget() const {
    return Target() && !Target().Contains(*this);
}

// Lets an ActionEnd work out the index, from the reference or else from jumpToAction. A result of
// 0 is also what a failed search would leave, so the plain number decides then: 4 stays 4, and -1
// becomes 0.
int ActionRunActionList::StartIndex() const {
    if (runFromStart) return 0;
    ActionEnd start(jumpToActionActual.get());
    start.skipAction = jumpToAction;
    const int index = start.Next(Target().Actions(), 0);
    return index ? index : std::max(jumpToAction, 0);
}

// The first call starts the target. Later ones happen only while waiting, and finish once it has
// stopped.
float ActionRunActionList::Run() {
    if (!isRunning) return Begin();
    return IsStillRunning() ? Again() : Done();
}

/// The scene's list for loading doesn't begin anew what the loaded game will go on with.
bool ActionRunActionList::WillGoOnAnyway() const {
    const SceneSettings* scene = KickStarter::sceneSettings();
    const ActionListManager* lists = KickStarter::actionListManager();
    const auto record = lists ? recordOf(Target().list, lists->ActiveLists()) : nullptr;
    return record && record->IsToGoOn() && scene && scene->IsBringingBack();
}

float ActionRunActionList::Begin() {
    // The old record is dropped at once, because the early returns below would otherwise leave it
    // for a later skip or check to find.
    isRunning = true;
    run = nullptr;
    const ListTarget target = Target();
    if (!CanRunTarget()) {
        if (target)
            LogWarning("An ActionList cannot run itself: let an ending lead back to its first Action instead.");
        else
            LogWarning(listSource == ListSource::InScene ? "Could not find ActionList to run."
                                                         : "Could not find ActionList asset to run");
        return Done();
    }
    // Must come before EndList, or the list that the loaded game is to continue would be ended
    // here.
    if (WillGoOnAnyway()) return Done();
    // A list of the scene is over before it gets its values, an asset's only if it is to start again.
    if (target.list && target.IsRunning()) KickStarter::actionListManager()->EndList(target.list);
    // With SetParametersOnly the work is over here, and instances of an asset that are already
    // running go on.
    if (!PrepareTarget()) return Done();
    if (target.asset && !target.asset->canRunMultipleInstances)
        KickStarter::actionListAssetManager().EndAssetList(target.asset);
    // The start index is worked out only now, after the values are sent and any earlier run has
    // been ended.
    run = ActiveList::ToBegin(target.list, target.asset, StartIndex());
    run->GoOn(!parentList || !parentList->IsSkippable());
    return willWait ? Again() : Done();
}

bool ActionRunActionList::isAwaitingDelay() const {
    return run && run->IsToGoOn();
}

bool ActionRunActionList::IsStillRunning() const {
    const ListTarget target = Target();
    // An asset with several instances counts as running while any of them is, so waiting on it
    // could outlast the instance started here. In that case only this action's own record is
    // asked.
    const bool isOneOfSeveral = target.asset && target.asset->canRunMultipleInstances;
    return isAwaitingDelay() || (isOneOfSeveral ? run && run->IsRunning() : target.IsRunning());
}

/// The other list is resumed first.
bool ActionRunActionList::IsOnlyWaiting() const {
    // An action that hasn't begun, or whose target still waits for its trigger time, has work of
    // its own left. Otherwise it is only waiting if the target has ended or has an action of its
    // own to go on behind.
    if (!isRunning || isAwaitingDelay()) return false;
    return !IsStillRunning() || (run && run->actionList && run->actionList->ActionToGoOnBehind());
}

void ActionRunActionList::Skip() {
    // If the target was already started, it is finished rather than started a second time.
    // Clearing the flag makes the next Run begin afresh.
    if (std::exchange(isRunning, false)) return SkipTarget();
    // A skipped action still hands over its values, and with SetParametersOnly that is all it
    // does.
    if (!CanRunTarget() || !PrepareTarget()) return;
    if (const ListTarget target = Target(); target.list)
        target.list->Skip(StartIndex());
    else
        AdvGame::SkipActionListAsset(target.asset, StartIndex());
}

/// Finishes the target list before this one continues.
void ActionRunActionList::SkipTarget() {
    // A target waiting for its trigger time is skipped through its scene list if that allows it;
    // otherwise the record is skipped. The record is null if Begin returned early, and then
    // nothing is left to finish.
    if (isAwaitingDelay() && run->actionList && run->actionList->IsSkippable()) return run->actionList->Skip();
    if (run) run->Skip();
}

// ---- Checking

std::shared_ptr<ActionCheckActionList> ActionCheckActionList::CreateNew_CheckSelfIsSkipping() {
    auto made = std::make_shared<ActionCheckActionList>();
    made->checkSelfSkipping = true;
    return made;
}
std::shared_ptr<ActionCheckActionList> ActionCheckActionList::CreateNew_CheckOther(ActionList* actionList) {
    return makeFor<ActionCheckActionList>(actionList);
}
std::shared_ptr<ActionCheckActionList> ActionCheckActionList::CreateNew_CheckOther(
    ActionListAsset* actionListAsset) {
    return makeFor(actionListAsset, &ActionCheckActionList::actionListAsset);
}

void ActionCheckActionList::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    // Kept apart from the authored field, which stays as it was set. Target reads this copy, so
    // values must be assigned before the condition is checked.
    runtimeActionListAsset = AssignObject(parameters, parameterID, actionListAsset.get());
}

float ActionCheckActionList::Run() {
    // Skip sets this flag and a normal run clears it, so CheckCondition knows in which way the
    // action was last performed.
    isSkipping = false;
    if (checkSelfSkipping && parentList) parentList->OnAskedWhetherSkipping(this);
    return 0;
}

bool ActionCheckActionList::CheckCondition() {
    if (checkSelfSkipping) return isSkipping;
    // During a skip, a skippable target counts as stopped even if it is still running, while one
    // that can't be skipped is reported as it is.
    return !(isSkipping && Target().IsSkippable()) && Target().IsRunning();
}

/// The result isn't kept for skipping, because a list that is skipped as well will have ended by then.
void ActionCheckActionList::SetLastResult(int result) {
    if (checkSelfSkipping || Target().IsSkippable())
        ResetLastResult();
    else
        Action::SetLastResult(result);
}

// ---- Stopping

std::shared_ptr<ActionStopActionList> ActionStopActionList::CreateNew(ActionList* actionList) {
    return makeFor<ActionStopActionList>(actionList);
}
std::shared_ptr<ActionStopActionList> ActionStopActionList::CreateNew(ActionListAsset* invActionList) {
    return makeFor(invActionList, &ActionStopActionList::invActionList);
}

// A missing target is passed over without a warning, whichever source is chosen.
float ActionStopActionList::Run() {
    if (listSource == ListSource::InScene) {
        if (runtimeActionList) runtimeActionList->Kill();
    } else if (invActionList) {
        KickStarter::actionListAssetManager().EndAssetList(invActionList, this);
    }
    return 0;
}

// ---- Pausing

std::shared_ptr<ActionPauseActionList> ActionPauseActionList::CreateNew_Pause(ActionList* actionList,
                                                                              bool waitUntilFinish) {
    auto made = makeFor<ActionPauseActionList>(actionList);
    made->willWait = waitUntilFinish;
    return made;
}
std::shared_ptr<ActionPauseActionList> ActionPauseActionList::CreateNew_Pause(ActionListAsset* asset,
                                                                              bool waitUntilFinish) {
    auto made = makeFor(asset, &ActionPauseActionList::actionListAsset);
    made->willWait = waitUntilFinish;
    return made;
}
std::shared_ptr<ActionPauseActionList> ActionPauseActionList::CreateNew_Resume(ActionList* actionList,
                                                                               bool rerunLastAction) {
    auto made = makeFor<ActionPauseActionList>(actionList);
    made->pauseResume = PauseResume::Resume;
    made->rerunPausedActions = rerunLastAction;
    return made;
}
std::shared_ptr<ActionPauseActionList> ActionPauseActionList::CreateNew_Resume(ActionListAsset* asset,
                                                                               bool rerunLastAction) {
    auto made = makeFor(asset, &ActionPauseActionList::actionListAsset);
    made->pauseResume = PauseResume::Resume;
    made->rerunPausedActions = rerunLastAction;
    return made;
}

void ActionPauseActionList::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    if (listSource == ListSource::AssetFile)
        actionListAsset = AssignObject(parameters, parameterID, actionListAsset.get());
}

float ActionPauseActionList::Run() {
    if (!isRunning) {
        // Lists left from an earlier run would otherwise be waited for again.
        runtimeActionLists.clear();
        if (pauseResume == PauseResume::Resume)
            Resume();
        else
            Pause();
        // Resume leaves the vector empty, so willWait has an effect only when pausing.
        return willWait && !runtimeActionLists.empty() ? Again() : 0;
    }
    // A reference that has become null counts as stopped, so a list that is gone doesn't hold this
    // one up.
    return std::ranges::any_of(runtimeActionLists, [](const auto& list) { return list && list->IsRunning(); })
               ? Again()
               : Done();
}

// A target that holds this action is passed over silently, whereas Pause warns about it.
void ActionPauseActionList::Resume() {
    const ListTarget target = Target();
    if (!target || target.Contains(*this)) return;
    if (target.asset)
        KickStarter::actionListAssetManager().Resume(target.asset, rerunPausedActions);
    else if (ActionListManager* lists = KickStarter::actionListManager())
        lists->Resume(target.list, rerunPausedActions);
}

void ActionPauseActionList::Pause() {
    const ListTarget target = Target();
    if (!target) return;
    if (target.Contains(*this))
        return LogWarning(std::string("An ActionList") + (target.asset ? " Asset" : "") +
                          " cannot Pause itself - it must be performed indirectly.");
    if (target.list) {
        target.list->Pause();
        runtimeActionLists = {target.list};
        return;
    }
    // One asset can have several instances, so each one that the manager returns is kept to be
    // waited for.
    for (RuntimeActionList* list : KickStarter::actionListAssetManager().Pause(target.asset))
        runtimeActionLists.emplace_back(list);
}

// ---- The log

std::shared_ptr<ActionComment> ActionComment::CreateNew(const std::string& text, bool displayAsWarning) {
    auto made = std::make_shared<ActionComment>();
    made->commentText = text;
    if (displayAsWarning) made->vekLogType = VekLogType::AsWarning;
    return made;
}

void ActionComment::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    // Run prints only this converted text, so a comment whose values were never assigned prints
    // nothing.
    convertedText = AdvGame::ConvertTokens(commentText, 0, localVariables(), parameters);
}

float ActionComment::Run() {
    if (convertedText.empty()) return 0;
    // With the type No, none of the three comparisons holds and the comment stays silent.
    if (vekLogType == VekLogType::AsInfo) Log(convertedText);
    if (vekLogType == VekLogType::AsWarning) LogWarning(convertedText);
    if (vekLogType == VekLogType::AsError) LogError(convertedText);
    return 0;
}

}
