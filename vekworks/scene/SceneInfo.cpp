#include "vekworks/scene/SceneInfo.h"

#include <map>

#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/scene/SceneChanger.h"

namespace Vek {

using Engine::SceneLoad;
namespace Scenes = Engine::Scenes;

namespace {

/// The scenes that were opened by address and are still open, or will be. By file name.
std::map<std::string, SceneLoad>& openSceneHandles() {
    static std::map<std::string, SceneLoad> handles;
    // However a scene has closed, its handle then leads nowhere.
    std::erase_if(handles, [](const auto& one) { return one.second.isDone() && !one.second.scene(); });
    return handles;
}

bool isByNumber() {
    const SettingsManager* settings = KickStarter::settingsManager();
    return !settings || settings->referenceScenesInSave == ChooseSceneBy::Number;
}

}

bool SceneInfo::isOpenedByAddress() const {
    const SettingsManager* settings = KickStarter::settingsManager();
    return !isByNumber() && !addedToBuildSettings && settings && settings->loadScenesByAddress;
}

bool SceneInfo::IsCurrentActive() const {
    return isByNumber() ? buildIndex == SceneChanger::CurrentSceneIndex()
                        : filename == SceneChanger::CurrentSceneName();
}

bool SceneInfo::Open(bool forceReload, Scenes::Mode mode) const {
    const SettingsManager* settings = KickStarter::settingsManager();
    if (!forceReload && !(settings && settings->reloadSceneWhenLoading) && IsCurrentActive()) return false;
    if (isByNumber()) return bool(Scenes::open(buildIndex, mode));
    if (!isOpenedByAddress()) return bool(Scenes::open(filename, mode));

    if (mode == Scenes::Mode::Beside && openSceneHandles().contains(filename)) return false;
    const SceneLoad load = Scenes::open(filename, mode);
    if (load) openSceneHandles().insert_or_assign(filename, load);
    return bool(load);
}

SceneLoad SceneInfo::OpenAsync() const {
    return Scenes::openAsync(isByNumber() ? Scenes::nameOf(buildIndex) : filename);
}

SceneLoad SceneInfo::OpenByAddressAsync(bool manualActivation) const {
    SceneLoad load = Scenes::openAsync(filename);
    if (manualActivation) load.hold();
    if (load) openSceneHandles().insert_or_assign(filename, load);
    return load;
}

void SceneInfo::Close(bool evenIfCurrent) const {
    if (!evenIfCurrent && IsCurrentActive()) return;
    if (!isOpenedByAddress()) {
        if (Engine::Scene* scene = Scenes::find(isByNumber() ? Scenes::nameOf(buildIndex) : filename))
            Scenes::close(*scene);
        return;
    }
    const auto handle = openSceneHandles().extract(filename);
    if (!handle) {
        VekDebug::LogWarning("Cannot close scene '" + filename + " because no recorded AsyncOperation was found.");
    } else if (Engine::Scene* scene = handle.mapped().scene()) {
        Scenes::close(*scene);
    } else {
        handle.mapped().drop();  // it was still on its way
    }
}

}
