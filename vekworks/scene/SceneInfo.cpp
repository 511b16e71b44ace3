/*
 * Opens and closes scenes by file name and keeps track of the additional ones. Open() records the
 * load of an additional scene in a map that all SceneInfo objects share, so any object with the
 * same file name can ask about it or close it later. Close() takes the entry out again. Loads
 * started by OpenAsync() or OpenByAddressAsync() aren't recorded, so the caller has to keep them.
 */
#include "vekworks/scene/SceneInfo.h"

#include <algorithm>
#include <map>

#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/scene/SceneChanger.h"

namespace Vek {

using Engine::SceneLoad;
namespace Scenes = Engine::Scenes;

namespace {

/// The additional scenes that are open or on their way, by file name.
std::map<std::string, SceneLoad>& openSceneHandles() {
    static std::map<std::string, SceneLoad> handles;
    // Removes the handles of scenes that have been closed.
    std::erase_if(handles, [](const auto& one) { return one.second.isDone() && !one.second.scene(); });
    return handles;
}

SceneLoad lastClosing;  // they close in order

bool isOnItsWay(const std::pair<const std::string, SceneLoad>& handle) {
    return !handle.second.isDone();
}

}

bool SceneId::operator==(const SceneId& other) const {
    // With numbers preferred, {3, "Hall"} equals {3, "Attic"}, but {-1, "Hall"} is compared by
    // name and equals {3, "Hall"}.
    const bool isByName = SceneInfo::IsReferredToByName() || number < 0 || other.number < 0;
    return isByName ? name == other.name : number == other.number;
}

bool SceneInfo::IsReferredToByName() {
    return KickStarter::settingsManager().referenceScenesInSave == ChooseSceneBy::Name;
}

bool SceneInfo::AreOpenedByAddress() {
    return IsReferredToByName() && KickStarter::settingsManager().loadScenesByAddress;
}

bool SceneInfo::IsOpenedByAddress() const {
    return !addedToBuildSettings && KickStarter::settingsManager().loadScenesByAddress;
}

bool SceneInfo::IsCurrentActive() const {
    return filename == SceneChanger::CurrentSceneName();
}

bool SceneInfo::Open(bool forceReload, Scenes::Mode mode) const {
    if (!forceReload && !KickStarter::settingsManager().reloadSceneWhenLoading && IsCurrentActive()) return false;
    const bool isAdded = mode == Scenes::Mode::Beside;
    if (isAdded && openSceneHandles().contains(filename)) return false;
    const SceneLoad load = Scenes::open(filename, mode);
    // A failed attempt leaves no entry, so it can be repeated.
    if (isAdded && load) openSceneHandles().emplace(filename, load);
    return bool(load);
}

bool SceneInfo::IsBeingAdded() const {
    const auto handle = openSceneHandles().find(filename);
    return handle != openSceneHandles().end() && isOnItsWay(*handle);
}

void SceneInfo::CancelAdding() {
    for (auto& handle : openSceneHandles())
        if (isOnItsWay(handle)) handle.second.drop();
}

bool SceneInfo::AreChanging() {
    // As scenes close in order, checking the last one is enough.
    return !lastClosing.isDone() || std::ranges::any_of(openSceneHandles(), isOnItsWay);
}

SceneLoad SceneInfo::OpenAsync() const {
    return Scenes::openAsync(filename);
}

SceneLoad SceneInfo::OpenByAddressAsync(bool manualActivation) const {
    SceneLoad load = Scenes::openAsync(filename);
    if (manualActivation) load.hold();
    return load;
}

void SceneInfo::Close(bool evenIfCurrent) const {
    if (!evenIfCurrent && IsCurrentActive()) return;
    // Taken out of the map at once, so that the scene no longer counts as open or being added. A
    // scene without an entry, such as the main one, is looked up by name.
    const auto handle = openSceneHandles().extract(filename);
    if (Engine::Scene* scene = handle ? handle.mapped().scene() : Scenes::find(filename))
        lastClosing = Scenes::close(*scene);
    else if (handle)
        handle.mapped().drop();  // it was still loading
    else if (IsOpenedByAddress())
        VekDebug::LogWarning("Cannot close scene '" + filename + " because no recorded AsyncOperation was found.");
}

}
