// How the next scene is loaded: at once, while the current one stays visible, behind a loading screen, or in advance.
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/scene/SceneChanger.h"

namespace Vek {

using Engine::Routine;
using Engine::Vector3;
namespace Scenes = Engine::Scenes;

namespace {

constexpr float readyToOpen = 0.9f;  // the progress at which a held scene waits

/// True if the scene must not open as soon as it has loaded.
bool isToBeHeld(bool doOverlay) {
    // A scene that isn't opened by address is held in each case, and FollowLoad releases it. One
    // that is opened by address is held only if something has to happen first: taking the last
    // picture or waiting for ActivateLoadedScene.
    return !SceneInfo::AreOpenedByAddress() || doOverlay || KickStarter::settingsManager().manualSceneActivation;
}

// A held load stops short of being done, so waiting for isDone() alone would never end. Being done
// counts as well, so that waiting also ends if the load failed.
bool isReadyToOpen(const Engine::SceneLoad& load) {
    return load.isDone() || load.progress() >= readyToOpen;
}

Routine showLastPicture() {
    co_await Engine::endOfFrame();
    if (MainCamera* camera = KickStarter::mainCamera()) camera->TakeOverlayScreenshot();
}

Engine::SceneLoad beginLoad(const SceneInfo& next, bool isHeld) {
    // OpenAsync starts without a hold, so it is set below for both ways of loading.
    Engine::SceneLoad load = SceneInfo::AreOpenedByAddress() ? next.OpenByAddressAsync(isHeld) : next.OpenAsync();
    if (isHeld) load.hold();
    return load;
}

}

// ---- Loading the next scene

float SceneChanger::GetLoadingProgress() const {
    if (!KickStarter::settingsManager().useAsyncLoading) {
        VekDebug::LogWarning(
            "Cannot get the loading progress because asynchronous loading is not enabled in the Settings Manager.");
        return 0;
    }
    // During a scene change this is the progress of the next scene, otherwise that of the
    // preloaded one.
    const Engine::SceneLoad& load = IsLoading() ? change.load : preload.load;
    if (load.isDone()) return 0;  // there is none, or not yet
    // A held load waits at 0.9, which is reported as 1 so that a progress bar can fill up. Below
    // that the value is passed on as it is: 0.45 stays 0.45.
    return isReadyToOpen(load) ? 1 : load.progress();
}

void SceneChanger::LoadLevel(const SceneInfo& next, bool forceReload, bool doOverlay) {
    change.routine.stop();  // the previous one may still be finishing, if a scene immediately changes to another
    change.from = CurrentSceneId();
    // Keeps the old value in case the change fails. If the player came from A and now leaves B,
    // `previous` becomes B, while `change` remembers B as `from` and A as `previous`.
    change.previous = std::exchange(previous, change.from);
    const SettingsManager& settings = KickStarter::settingsManager();
    const bool loadAsync = settings.useAsyncLoading;
    if (settings.useLoadingScreen) {
        if (!preload.scene.name.empty()) {
            VekDebug::LogWarning("Cannot use preloaded scene " + std::to_string(preload.scene.number) +
                                 " because the loading scene overrides it - discarding preloaded data.");
            DropPreload();
        }
        const std::string name = settings.loadingSceneIs == ChooseSceneBy::Name
                                     ? settings.loadingSceneName
                                     : IndexToName(settings.loadingScene);
        change.routine =
            startRoutine(LoadLevelBehindScreen({Scenes::indexOf(name), name, true}, next, loadAsync, doOverlay));
    } else if (!loadAsync || forceReload) {
        // A forced reload takes this way even if asynchronous loading is on, because only Open()
        // accepts the flag.
        change.routine = startRoutine(LoadLevelImmediately(next, forceReload, doOverlay));
    } else {
        change.routine = startRoutine(LoadLevelAsync(next, doOverlay));
    }
}

Routine SceneChanger::LoadLevelImmediately(SceneInfo next, bool forceReload, bool doOverlay) {
    co_await Engine::endOfFrame();
    if (!next.Open(forceReload)) {
        StayHere(true);
    } else if (MainCamera* camera = KickStarter::mainCamera(); camera && doOverlay) {
        camera->TakeOverlayScreenshot();  // the new scene opens at the start of the next frame
    }
}

// `next` is a copy, because the routine goes on after LoadLevel has returned and its reference may
// no longer be valid.
Routine SceneChanger::LoadLevelAsync(SceneInfo next, bool doOverlay) {
    const bool isPreloaded = next.Filename() == preload.scene.name;
    if (isPreloaded) {  // taken now, because another scene may be preloaded meanwhile
        // PreloadLevel must not go on, as it would still write to `preload`, which is emptied
        // here. If it was still waiting for the load, OnCompleteScenePreload isn't called for this
        // scene.
        preload.routine.stop();
        change.load = std::exchange(preload, Preload()).load;
    }
    if (CleanMemory) co_await CleanMemory("LoadLevelAsync1_" + next.Filename());
    if (isPreloaded) {
        if (doOverlay) {
            // The picture is taken as late as possible, since the current scene goes on until the
            // next one is ready.
            co_await Engine::until([this] { return isReadyToOpen(change.load); });
            co_await showLastPicture();
        }
        // PreloadLevel has put the load on hold. It must be released before FollowLoad, which
        // waits here until the load is done. The picture has been taken by now, so FollowLoad gets
        // false for it.
        change.load.release();
        co_await FollowLoad(next.Filename(), false, false, 0);
        co_return;
    }
    const bool isHeld = isToBeHeld(doOverlay);
    change.load = beginLoad(next, isHeld);
    co_await FollowLoad(next.Filename(), isHeld, doOverlay, 0);
}

Routine SceneChanger::LoadLevelBehindScreen(SceneInfo loadingScene, SceneInfo next, bool loadAsync,
                                            bool doOverlay) {
    co_await Engine::endOfFrame();  // until then, it can be stopped
    if (loadingScene.Open()) {
        // The loading scene opens at the start of the next frame, so the player is looked up only
        // then. If it can't be opened, the next scene is loaded all the same, from the current
        // one.
        co_await Engine::nextFrame();
        if (Player* player = KickStarter::player())
            player->Teleport(player->transform().position() + Vector3(0, -10000, 0));  // out of sight
    }
    if (!loadAsync) {
        if (!next.Open()) StayHere(true);
        co_return;
    }
    const SettingsManager& settings = KickStarter::settingsManager();
    if (settings.loadingDelay > 0) co_await Engine::realSeconds(settings.loadingDelay);
    const bool isHeld = isToBeHeld(doOverlay);
    change.load = beginLoad(next, isHeld);
    // The delay applies before loading and, for a held scene, again before opening: with 2
    // seconds, the loading screen stays for at least 4.
    co_await FollowLoad(next.Filename(), isHeld, doOverlay, settings.loadingDelay);
}

/// Waits until the scene has loaded or, if `isHeld` is set, until it is ready to open. Otherwise it opens
/// automatically.
Routine SceneChanger::FollowLoad(std::string sceneName, bool isHeld, bool doOverlay, float delay) {
    // A copy, so this routine keeps following the same load even if `change.load` is replaced.
    Engine::SceneLoad load = change.load;
    co_await Engine::until([&] { return isHeld ? isReadyToOpen(load) : load.isDone(); });
    // Either the load wasn't held and has finished, or it ended early. Done without a scene means
    // that it failed.
    if (load.isDone()) {
        if (!load.scene()) StayHere(true);
        co_return;
    }

    if (doOverlay) co_await showLastPicture();
    if (KickStarter::settingsManager().manualSceneActivation) {
        // Reset before the event, so that a listener can call ActivateLoadedScene at once, while
        // an earlier call doesn't count.
        change.mayOpen = false;
        EventManager::Call_OnAwaitSceneActivation(sceneName);
        co_await Engine::until([this] { return change.mayOpen; });
    }
    if (delay > 0) co_await Engine::realSeconds(delay);
    co_await Engine::endOfFrame();
    load.release();
}

// ---- Preloading

void SceneChanger::PreloadScene(int nextSceneIndex) {
    if (nextSceneIndex < 0) return;
    if (SceneInfo::AreOpenedByAddress())
        StartPreload({nextSceneIndex, "", true});
    else if (const SceneInfo* next = GetSceneInfo(nextSceneIndex))
        StartPreload(*next);
}

void SceneChanger::PreloadScene(const std::string& nextSceneName) {
    if (!nextSceneName.empty()) StartPreload(GetSceneInfo(nextSceneName));
}

void SceneChanger::StartPreload(const SceneInfo& next) {
    if (SceneInfo::AreOpenedByAddress()) {
        VekDebug::LogWarning("Scene preloading is not currently possible if scenes are loaded via AssetKeys");
        return;
    }
    // The name is entered only when the load starts. A repeated request before that isn't skipped,
    // but starts the routine anew.
    if (next.Filename() == preload.scene.name) {
        VekDebug::Log("Skipping preload of scene '" +
                      (next.BuildIndex() < 0 ? next.Filename() : std::to_string(next.BuildIndex())) +
                      "' - already preloaded.");
        return;
    }
    // There is one preload at a time, so a new one replaces the old one.
    DropPreload();
    preload.routine = startRoutine(PreloadLevel(next));
}

void SceneChanger::DropPreload() {
    // Stopped first, so that the routine can't resume with a load that has been dropped.
    preload.routine.stop();
    preload.load.drop();
    preload = Preload();
}

Routine SceneChanger::PreloadLevel(SceneInfo next) {
    // Waits until a scene change in progress is over before it starts another load.
    co_await Engine::until([this] { return !IsLoading(); });
    preload.load = next.OpenAsync();
    preload.load.hold();
    preload.scene = {next.BuildIndex(), next.Filename()};
    co_await Engine::until([this] { return isReadyToOpen(preload.load); });
    preload.routine = {};
    // The load failed. Its name is forgotten too, otherwise StartPreload would skip the next
    // request for this scene as already preloaded.
    if (!preload.load) {
        preload = Preload();
        co_return;
    }
    EventManager::Call_OnCompleteScenePreload(next.Filename());
}

}
