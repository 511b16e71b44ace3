/*
 * Decides when a scene is created whether it is the main scene or a sub-scene, and gets the main
 * one started. Outside the active scene it hands itself to a new SubScene; inside, it checks the
 * managers and initialises the KickStarter. The start process is then tried from onStart, if so
 * set, and from onFrame, but does nothing unless SceneChanger is in its entering phase. Restoring
 * is left to SaveSystem.
 */
#include "vekworks/scene/MultiSceneChecker.h"

#include "vekworks/core/EngineVersionHandler.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Resource.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/References.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/scene/SubScene.h"

namespace Vek {

MultiSceneChecker* MultiSceneChecker::GetSceneInstance(const Engine::Scene& scene) {
    return EngineVersionHandler::GetSceneInstance<MultiSceneChecker>(scene);
}

void MultiSceneChecker::onCreated() {
    if (!EngineVersionHandler::ObjectIsInActiveScene(&object())) {
        Engine::SceneObject::make("").add<SubScene>().Initialise(*this);
    } else if (!TestManagerPresence()) {
        setEnabled(false);
    } else if (auto* kickStarter = get<KickStarter>()) {
        kickStarter->Initialise();
    }
}

bool MultiSceneChecker::TestManagerPresence() {
    const References* references = Resource::References();
    if (!references) {
        VekDebug::LogError("No References object found. Please set one using the main Vek Works window");
        return false;
    }
    std::string missing;
    const auto check = [&](bool isThere, const std::string& className) {
        if (isThere) return;
        // Cuts the name before "Manager", so "SettingsManager" is listed as "Settings". A name
        // without that word stays whole.
        missing += (missing.empty() ? "" : ", ") + className.substr(0, className.find("Manager"));
    };
#define CHECK(Type, name) check(references->name.get() != nullptr, #Type);
    VEK_MANAGERS(CHECK)
#undef CHECK
    if (missing.empty()) return true;
    if (KickStarter::sceneSettings())
        KickStarter::CheckRequiredManagerPackage(KickStarter::sceneSettings()->requiredManagerPackage);
    VekDebug::LogError("Unassigned Vek Manager(s): " + missing +
                           " - all Managers must be assigned in the Vek Game Editor window for Vek to initialise",
                       const_cast<References*>(references));
    return false;
}

void MultiSceneChecker::onEnabled() {
    if (EngineVersionHandler::ObjectIsInActiveScene(&object()))
        KickStarter::stateHandler().Register(get<KickStarter>());
}

void MultiSceneChecker::onDisabled() {
    KickStarter::stateHandler().Unregister(get<KickStarter>());
}

void MultiSceneChecker::onStart() {
    if (callStartupProcess == CallStartupProcess::Start) RunStartProcess();
}

/// Usually the scene has started by now.
void MultiSceneChecker::onFrame() {
    RunStartProcess();
}

// This is asked again on each attempt. A requested load, a loading scene or a scene that isn't
// active holds the start back.
bool MultiSceneChecker::runStart() const {
    return KickStarter::sceneChanger().phase() == SceneChanger::Phase::Entering &&
           !KickStarter::saveSystem().IsLoadRequested() && !KickStarter::settingsManager().IsInLoadingScene() &&
           EngineVersionHandler::ObjectIsInActiveScene(&object());
}

namespace {

/// False if there is no autosave or it can't be loaded.
bool goOnFromAutosave() {
    if (!SaveSystem::DoesSaveExist(0)) return false;
    bool hasFailed = false;
    // The listener refers to a local variable, so it must be removed before returning. A failure
    // reported during the call counts even if LoadAutoSave returns true.
    const int listener = EventManager::OnFailLoading.add([&](int) { hasFailed = true; });
    const bool hasBegun = SaveSystem::LoadAutoSave();
    EventManager::OnFailLoading.remove(listener);
    return hasBegun && !hasFailed;
}

}

void MultiSceneChecker::RunStartProcess() {
    if (!runStart()) return;
    // The flag is cleared before the attempt, so a failed autosave isn't tried again on the next
    // frame. The scene then starts in the usual way.
    const bool isInItsPlace = std::exchange(goesOnFromAutosave, false) && goOnFromAutosave();
    if (!isInItsPlace) KickStarter::saveSystem().InitAfterLoad();
}

}
