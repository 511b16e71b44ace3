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

namespace {

bool isRunning(const ActionList* list) {
    return list && list->IsRunning();
}

bool isRunning(const ActionListAsset* asset) {
    return asset && KickStarter::actionListAssetManager().IsListRunning(asset);
}

/// Creates an action for a scene's list.
template <class T>
std::shared_ptr<T> makeFor(ActionList* actionList) {
    auto made = std::make_shared<T>();
    made->actionList = actionList;
    return made;
}

/// Creates an action for a list asset, which is stored in the given field.
template <class T>
std::shared_ptr<T> makeFor(ActionListAsset* asset, Engine::Ref<ActionListAsset> T::*field) {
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
    if (!std::exchange(runInParallel, true)) {
        endings.resize(std::max<size_t>(endings.size(), 1));
        endings[0] = ActionEnd(true);
    }
    if (std::exchange(setParameters, false)) runMode = RunMode::SetParametersAndRun;
}

void ActionRunActionList::AssignParentList(ActionList* list) {
    Action::AssignParentList(list);
    isSkippable = list->IsSkippable();
}

void ActionRunActionList::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    runtimeRunMode = setParameters ? RunMode::SetParametersAndRun : runMode;  // Upgrade() comes after this
    if (listSource == ListSource::InScene)
        actionList = AssignFile(parameters, parameterID, constantID, actionList.get());
    // A list supplied by a parameter may take other values than those prepared here. Parameter 0 is
    // exempt on purpose.
    if ((listSource == ListSource::InScene ? parameterID : assetParameterID) > 0) runtimeRunMode = RunMode::RunOnly;
    for (size_t i = 0; i < std::min(localParameters.size(), parameterIDs.size()); ++i)
        if (const ActionParameter* own = GetParameterWithID(parameters, parameterIDs[i]))
            localParameters[i].CopyValues(*own);
}

/// False if the list takes no parameters.
bool ActionRunActionList::SendParameters(ActionParameters* target, bool toAsset) {
    if (!target || runtimeRunMode == RunMode::RunOnly) return target != nullptr;
    if (!std::exchange(hasUpgradedAgain, true)) {
        if (!localParameters.empty() && localParameters.size() != target->size())
            LogWarning(
                "Parameter mismatch detected - please check the 'ActionList: Run' Action for its parameter "
                "values.");
        for (size_t i = 0; i < std::min(localParameters.size(), target->size()); ++i)
            localParameters[i].ID = (*target)[i].ID;
    }
    SetParametersBase::SyncLists(*target, localParameters, parameterIDs);
    for (size_t i = 0; i < localParameters.size(); ++i)
        if (parameterIDs[i] < 0) ActionInputs::Expect(*this, localParameters[i]);
    SetParametersBase::BulkAssignParameterValues(*target, localParameters, toAsset);
    return true;
}

bool ActionRunActionList::SendParametersToList() {
    ActionParameters* target = actionList->RunParameters();
    return SendParameters(target, target != &actionList->parameters);
}

/// True if there is a target list and it isn't the one that contains this action.
bool ActionRunActionList::CanRunTarget() const {
    return listSource == ListSource::InScene ? actionList && actionList->IndexOf(this) < 0
                                             : invActionList && !invActionList->Contains(this);
}

void ActionRunActionList::WarnOfTarget() const {
    const bool isInScene = listSource == ListSource::InScene;
    if (isInScene ? actionList != nullptr : invActionList != nullptr)
        LogWarning("An ActionList cannot run itself: let an ending lead back to its first Action instead.");
    else
        LogWarning(isInScene ? "Could not find ActionList to run." : "Could not find ActionList asset to run");
}

int ActionRunActionList::StartIndex() const {
    if (runFromStart) return 0;
    if (const Action* target = jumpToActionActual) {
        const auto& actions = listSource == ListSource::InScene ? actionList->actions : invActionList->actions;
        const auto found = std::ranges::find_if(actions, [&](const auto& a) { return a.get() == target; });
        if (found != actions.end() && found != actions.begin()) return int(found - actions.begin());
    }
    return std::max(jumpToAction, 0);
}

float ActionRunActionList::Run() {
    if (!isRunning) return Begin();
    return IsStillRunning() ? Again() : Done();
}

/// The scene's list for loading doesn't begin anew what the loaded game will go on with.
bool ActionRunActionList::WillGoOnAnyway() const {
    const SceneSettings* scene = KickStarter::sceneSettings();
    const ActionListManager* lists = KickStarter::actionListManager();
    const auto record = lists ? recordOf(actionList, lists->ActiveLists()) : nullptr;
    return record && record->IsToGoOn() && scene && scene->IsBringingBack();
}

float ActionRunActionList::Begin() {
    runtimeActionList = nullptr;
    isRunning = true;
    if (!CanRunTarget()) {
        WarnOfTarget();
        return Done();
    }
    const bool setsOnly = runtimeRunMode == RunMode::SetParametersOnly;
    if (listSource == ListSource::InScene) {
        if (WillGoOnAnyway()) return Done();
        if (actionList->IsRunning()) KickStarter::actionListManager()->EndList(actionList.get());
        if (SendParametersToList() && setsOnly) return Done();
        actionList->Interact(StartIndex(), !isSkippable);
        isAwaitingDelay = actionList && actionList->IsDelayed();
    } else {
        if (SendParameters(invActionList->GetParameters(), true) && setsOnly) return Done();
        if (!invActionList->canRunMultipleInstances)
            KickStarter::actionListAssetManager().EndAssetList(invActionList);
        runtimeActionList = AdvGame::RunActionListAsset(invActionList, StartIndex(), !isSkippable);
    }
    return willWait ? Again() : Done();
}

bool ActionRunActionList::IsStillRunning() {
    isAwaitingDelay = isAwaitingDelay && actionList && actionList->IsDelayed();
    return isAwaitingDelay || IsTargetRunning();
}

bool ActionRunActionList::IsTargetRunning() const {
    if (listSource == ListSource::InScene) return Vek::isRunning(actionList.get());
    if (invActionList && invActionList->canRunMultipleInstances) return Vek::isRunning(runtimeActionList.get());
    return Vek::isRunning(invActionList.get());
}

/// The other list is resumed first.
bool ActionRunActionList::IsOnlyWaiting() const {
    if (!isRunning || isAwaitingDelay) return false;
    const ActionList* target = listSource == ListSource::InScene ? actionList.get() : runtimeActionList.get();
    return !IsTargetRunning() || (target && target->ActionToGoOnBehind());
}

void ActionRunActionList::Skip() {
    if (std::exchange(isRunning, false)) return SkipTarget();
    if (!CanRunTarget()) return;
    const bool setsOnly = runtimeRunMode == RunMode::SetParametersOnly;
    if (listSource == ListSource::InScene) {
        if (!SendParametersToList() || !setsOnly) actionList->Skip(StartIndex());
        return;
    }
    if (SendParameters(invActionList->GetParameters(), true) && setsOnly) return;
    AdvGame::SkipActionListAsset(invActionList, StartIndex());
}

/// Finishes the target list before this one continues.
void ActionRunActionList::SkipTarget() {
    if (listSource == ListSource::InScene) {
        if (!actionList) return;
        if (actionList->IsDelayed() && actionList->IsSkippable()) return actionList->Skip();
        return actionList->SkipRest();
    }
    if (!invActionList) return;
    if (invActionList->canRunMultipleInstances) {
        if (runtimeActionList) runtimeActionList->SkipRest();
        return;
    }
    for (RuntimeActionList* instance : invActionList->GetRuntimeInstances()) instance->SkipRest();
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
    runtimeActionListAsset = AssignObject(parameters, parameterID, actionListAsset.get());
}

float ActionCheckActionList::Run() {
    isSkipping = false;
    if (checkSelfSkipping && parentList) parentList->OnAskedWhetherSkipping(this);
    return 0;
}

bool ActionCheckActionList::CheckCondition() {
    if (checkSelfSkipping) return isSkipping;
    if (isSkipping && TargetIsSkippable()) return false;
    return listSource == ListSource::InScene ? Vek::isRunning(runtimeActionList.get())
                                             : Vek::isRunning(runtimeActionListAsset.get());
}

/// The result isn't kept for skipping, because a list that is skipped as well will have ended by then.
void ActionCheckActionList::SetLastResult(int result) {
    if (checkSelfSkipping || TargetIsSkippable())
        ResetLastResult();
    else
        Action::SetLastResult(result);
}

bool ActionCheckActionList::TargetIsSkippable() const {
    return listSource == ListSource::InScene ? actionList && actionList->IsSkippable()
                                             : actionListAsset && actionListAsset->IsSkippable();
}

// ---- Stopping

std::shared_ptr<ActionStopActionList> ActionStopActionList::CreateNew(ActionList* actionList) {
    return makeFor<ActionStopActionList>(actionList);
}
std::shared_ptr<ActionStopActionList> ActionStopActionList::CreateNew(ActionListAsset* invActionList) {
    return makeFor(invActionList, &ActionStopActionList::invActionList);
}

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
        runtimeActionLists.clear();
        if (pauseResume == PauseResume::Resume)
            Resume();
        else
            Pause();
        return willWait && !runtimeActionLists.empty() ? Again() : 0;
    }
    return std::ranges::any_of(runtimeActionLists, [](const auto& list) { return Vek::isRunning(list.get()); })
               ? Again()
               : Done();
}

void ActionPauseActionList::Resume() {
    if (listSource == ListSource::InScene) {
        if (_runtimeActionList && _runtimeActionList->IndexOf(this) < 0 && KickStarter::actionListManager())
            KickStarter::actionListManager()->Resume(_runtimeActionList, rerunPausedActions);
    } else if (actionListAsset && !actionListAsset->Contains(this)) {
        KickStarter::actionListAssetManager().Resume(actionListAsset, rerunPausedActions);
    }
}

void ActionPauseActionList::Pause() {
    if (listSource == ListSource::InScene) {
        if (!_runtimeActionList) return;
        if (_runtimeActionList->IndexOf(this) >= 0)
            return LogWarning("An ActionList cannot Pause itself - it must be performed indirectly.");
        _runtimeActionList->Pause();
        runtimeActionLists = {_runtimeActionList};
    } else if (actionListAsset) {
        if (actionListAsset->Contains(this))
            return LogWarning("An ActionList Asset cannot Pause itself - it must be performed indirectly.");
        for (RuntimeActionList* list : KickStarter::actionListAssetManager().Pause(actionListAsset))
            runtimeActionLists.emplace_back(list);
    }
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
    convertedText = AdvGame::ConvertTokens(commentText, 0, localVariables(), parameters);
}

float ActionComment::Run() {
    if (convertedText.empty()) return 0;
    if (vekLogType == VekLogType::AsInfo) Log(convertedText);
    if (vekLogType == VekLogType::AsWarning) LogWarning(convertedText);
    if (vekLogType == VekLogType::AsError) LogError(convertedText);
    return 0;
}

}
