/*
 * Loads the managers and takes newer data from the cloud while the boot scene is open. Each of the
 * two tasks sets a local variable when it ends and reports to the checker, which then looks for
 * save 0. The loaded managers are installed only when their loader is destroyed, so until then the
 * scene keeps those it began with.
 */
#include "game/boot/Loaders.h"

#include "game/boot/Bootup.h"
#include "game/input/SystemInput.h"
#include "game/online/AchievementWrapper.h"
#include "game/online/SocialService.h"
#include "game/settings/Progress.h"
#include "game/settings/SettingManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Resource.h"
#include "vekworks/managers/References.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/options/OptionsFileHandler_Mobile.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/files/SaveFileHandler_Mobile.h"
#include "vekworks/variables/LocalVariables.h"

namespace Qarn::Bootup {

using namespace Vek;

// This runs at each report, so their order doesn't matter. Until both flags are true, isInput is
// left as it is.
void InitializeChecker::check() {
    if (isInitVekRefLoader && isInitMobileSetup && input_) input_->isInput = SaveSystem::DoesSaveExist(0);
}

void OpeningAttensinSkipEnable::onStart() {
    if (systemInput_) systemInput_->isInput = SaveSystem::DoesSaveExist(0);
}

// ---- The managers

void VekReferencesLoader::startVekReferencesLoading() {
    // The name tells the real managers from the placeholders. If the real ones are already
    // installed, loadedData stays empty and onDestroyed() changes nothing about them.
    const References* present = Resource::References();
    if (present && present->name() == VekReferencesAssets_g) {
        onCompleted();
        return;
    }
    Bootup::resetVekworks();
    LocalVariables::SetBooleanValue(loadingCompleteFlagID, false);
    startRoutine(initializeAndLoadByAddress());
}

Engine::Routine VekReferencesLoader::initializeAndLoadByAddress() {
    loadHandle = Engine::Assets::loadAsync(VekReferencesAssets_g);
    co_await Engine::finished(loadHandle);
    loadedData = loadHandle.result<References>();
    onCompleted();
}

void VekReferencesLoader::onCompleted() {
    LocalVariables::SetBooleanValue(loadingCompleteFlagID, true);
    if (initChecker_) initChecker_->setInitializedFlag<VekReferencesLoader>(true);
}

void VekReferencesLoader::onDestroyed() {
    if (loadedData) {
        Resource::setReferences(loadedData);
        if (SettingsManager* settings = loadedData->settingsManager) {
            settings->saveAssetReferencesByAddress = true;
            settings->referenceScenesInSave = ChooseSceneBy::Name;
            settings->loadScenesByAddress = true;
        }
        if (SpeechManager* speech = loadedData->speechManager)
            speech->referenceSpeechFiles = ReferenceSpeechFiles::ByAddress;
    }
    loadHandle.release();
}

// ---- The cloud

void MobileCloudServiceInitializer::initializeCloudSystem() {
    LocalVariables::SetBooleanValue(isInitializedFlagID, false);
    // This routine can outlive the component, which is why it gets a reference that it tests
    // before use.
    Engine::Tasks::start(Initialize(this));
}

Engine::Routine MobileCloudServiceInitializer::Initialize(Engine::Ref<MobileCloudServiceInitializer> self) {
    constexpr float patience = 5;  // seconds, because the player sees nothing but a pencil until then
    bool hasSettings = false;      // there are new settings, which must be read even if later steps fail
    // The task writes to hasSettings, a variable of this routine, so it must have ended or been
    // stopped before this routine returns.
    Engine::RoutineHandle taking =
        Engine::Tasks::start(TakeFromCloud(hasSettings), Engine::Tasks::Failure::Ignored);
    const Engine::Outcome outcome = co_await Engine::within(patience, taking);
    if (outcome == Engine::Outcome::TimeLimit) {
        // A later answer could replace a game that has begun meanwhile. Before this device writes to the cloud, it
        // keeps what others have stored there.
        taking.stop();
        hasSettings = true;  // it may have been stopped between storing them and telling
    }
    // After a failure or the time limit, either sync may not have reached its end.
    if (outcome != Engine::Outcome::Done) {
        OptionsFileHandler_Mobile::forceComplete();
        SaveFileHandler_Mobile::forceComplete();
    }
    KickStarter::saveSystem().GatherSaveFiles();  // new ones may have been downloaded
    if (hasSettings) {
        // The manager is one of the singletons that are released and created again around a scene
        // change, so it may not exist at this moment.
        co_await Engine::until([] { return SettingManager::s_InstanceExists(); });
        SettingManager::s_Instance()->RestoreAllGVarsFromCustomFile();
    }
    // The boot scene may have closed meanwhile. The saves and settings have been dealt with by
    // then, and only the report is dropped.
    if (!self) co_return;
    LocalVariables::SetBooleanValue(self->isInitializedFlagID, true);
    if (self->initChecker_) self->initChecker_->setInitializedFlag<MobileCloudServiceInitializer>(true);
}

// Each step waits for the one before, and a failure skips the rest. If the sync of the saves
// fails, for example, hasSettings is already true, so Initialize() still reads the new settings.
Engine::Routine MobileCloudServiceInitializer::TakeFromCloud(bool& hasSettings) {
    co_await SocialService::signin(false);
    co_await SocialService::synchronize();
    co_await OptionsFileHandler_Mobile::sync(&Progress::Join);
    hasSettings = true;
    co_await SaveFileHandler_Mobile::sync();
    // Nothing waits for this task, so it counts neither towards the time limit nor towards the
    // outcome.
    Engine::Tasks::start(AchievementWrapper::reunlockAchievemnet(), Engine::Tasks::Failure::Ignored);
}

}
