/*
 * Brings up the framework, first with placeholder managers and later with the installed ones. The
 * first start loads the placeholders, shows the root, creates the singletons and restarts the
 * framework; later starts only make sure that the input bridge exists and show the root.
 * resetVekworks() hands the singletons to the current scene and listens for the next scene change,
 * which creates them again and restarts the framework.
 */
#include "game/boot/Bootup.h"

#include "engine/files/Assets.h"
#include "engine/frame/Job.h"
#include "engine/video/FilmLibrary.h"
#include "game/boot/Singletons.h"
#include "game/common/Show.h"
#include "game/debug/Debug.h"
#include "game/input/VekInputBridge.h"
#include "game/settings/BootupUtil.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Resource.h"
#include "vekworks/managers/References.h"
#include "vekworks/scene/SceneSettings.h"

namespace Qarn::Bootup {

using Vek::KickStarter;
namespace Scenes = Engine::Scenes;

void Bootup::onCreated() {
    DebugLogOverwrap::setIsDebugBuild(false);
}

void Bootup::onStart() {
    startRoutine(initializeAndLoadScene());
}

Engine::Routine Bootup::initializeAndLoadScene() {
    if (isFirstBoot_g) {
        Engine::Jobs::start([] { Engine::FilmLibrary::get(); });  // takes longer than a frame
        BootupUtil::setTargetFrameRate();
        const Engine::AssetLoad load = Engine::Assets::loadAsync(VekReferencesAssets_g);
        co_await Engine::finished(load);
        Vek::Resource::setReferences(load.result<Vek::References>());
        co_await Engine::nextFrame();
    }
    if (!VekInputBridge::instance) VekInputBridge::OnAfterSceneLoadRuntimeMethod();
    Show(root_, true);
    if (isFirstBoot_g) onSceneSetting();
}

void Bootup::PassBy() {
    VekInputBridge::OnAfterSceneLoadRuntimeMethod();
    Singletons::MakeMissing();
    isFirstBoot_g = false;
}

void Bootup::onSceneSetting() {
    // Managers that were looked up before this may belong to an earlier scene.
    KickStarter::ClearManagerCache();
    Singletons::MakeMissing();
    if (KickStarter::actionListManager()) KickStarter::RestartGame(true, "", true);
    isFirstBoot_g = false;
}

void Bootup::releaseSetting() {
    Singletons::Release();
}

void Bootup::resetVekworks() {
    if (!VekInputBridge::instance) VekInputBridge::OnAfterSceneLoadRuntimeMethod();
    releaseSetting();
    // Removing the listener first keeps a second call, made before the scene changes, from
    // registering it twice.
    Scenes::onActiveChanged.remove(sceneListener);
    sceneListener = Scenes::onActiveChanged.add(&Bootup::onSceneChanged);
}

void Bootup::onSceneChanged(Engine::Scene* /*previous*/, Engine::Scene* next) {
    // One change is enough: the singletons then stay until resetVekworks() is called again.
    Scenes::onActiveChanged.remove(sceneListener);
    // The new scene hasn't started yet. Don't let the framework wait for that, as it would then remove the new
    // player character.
    for (const Engine::SceneObject* root : next->roots()) {
        if (const auto* settings = root->getBelow<Vek::SceneSettings>(true)) {
            KickStarter::SetGameEngine(&settings->object());
            break;
        }
    }
    onSceneSetting();
}

}
