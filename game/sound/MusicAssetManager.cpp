/*
 * Keeps one HandleData per entry of the data asset and loads its clip asynchronously when asked.
 * LoadFile() passes a finished clip to the settings' music storage for that track, and Unload()
 * releases the handle and empties the storage again. Find() searches only what setup() has listed,
 * so setup() has to come before any request. The framework's music asks through Music::LoadTrack,
 * and a scene change may trigger UnloadAll().
 */
#include "game/sound/MusicAssetManager.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/sound/AudioClip.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/sound/Soundtrack.h"

using namespace Vek;

namespace {

// With 40 storages, ids 0 to 39 give a storage, while -1 and 40 give null, which callers have to
// check.
MusicStorage* storageOf(int trackID) {
    SettingsManager& settings = KickStarter::settingsManager();
    const bool isThere = trackID >= 0 && size_t(trackID) < settings.musicStorages.size();
    return isThere ? &settings.musicStorages[size_t(trackID)] : nullptr;
}

}

void MusicAssetManager::HandleData::AfterLoad() const {
    auto* clip = handle.result<Engine::AudioClip>();
    if (!clip) return;
    if (MusicStorage* storage = storageOf(assetEntry.trackID))
        storage->audioClip = clip;
    else
        Engine::Log::warning("There is no music track " + std::to_string(assetEntry.trackID) +
                             " to load a clip for");
}

void MusicAssetManager::HandleData::Unload() {
    // Clearing this also cancels a load under way: LoadFile() sees it on resuming and stops before
    // it keeps the handle.
    isLoading = false;
    if (handle.result<Engine::AudioClip>()) handle.release();
    if (MusicStorage* storage = storageOf(assetEntry.trackID)) storage->audioClip = nullptr;
}

void MusicAssetManager::setup() {
    // The list is filled once. Running LoadFile() routines hold references to its elements, and
    // adding more later could move them.
    if (!data || !handleDataList.empty()) return;
    for (const MusicAssetEntry& entry : data->DataArrays()) handleDataList.push_back({entry, Engine::AssetLoad()});
}

MusicAssetManager::HandleData* MusicAssetManager::Find(int trackID) {
    const auto found = std::ranges::find_if(
        handleDataList, [&](const HandleData& one) { return one.assetEntry.trackID == trackID; });
    return found == handleDataList.end() ? nullptr : &*found;
}

Engine::Routine MusicAssetManager::LoadFile(HandleData& track) {
    // A track that already has its handle skips the wait and only stores its clip again.
    if (!track.handle.isValid()) {
        const Engine::AssetLoad loading = Engine::Assets::loadAsync(track.assetEntry.reference);
        track.isLoading = true;
        co_await finished(loading);
        // The flag is taken and cleared in one step, so of two overlapping requests for a track
        // only the first to finish goes on.
        if (!std::exchange(track.isLoading, false)) co_return;  // unloaded meanwhile
        track.handle = loading;
    }
    track.AfterLoad();
}

void MusicAssetManager::Load(int trackID) {
    if (HandleData* track = Find(trackID)) startRoutine(LoadFile(*track));
}

bool MusicAssetManager::IsLoading(int trackID) const {
    const HandleData* track = Find(trackID);
    return track && track->isLoading;
}

bool MusicAssetManager::IsLoaded(int trackID) const {
    // Asks the storage, not the handle, so a clip that was stored there by other means counts too.
    const MusicStorage* storage = storageOf(trackID);
    return storage && storage->audioClip;
}

void MusicAssetManager::Unload(int trackID) {
    if (HandleData* track = Find(trackID)) track->Unload();
}

void MusicAssetManager::Preload() {
    for (const int trackID : preloadTrackIdList) Load(trackID);
}

void MusicAssetManager::LoadAll() {
    for (HandleData& track : handleDataList) startRoutine(LoadFile(track));
}

void MusicAssetManager::UnloadAll() {
    // With track 5 playing and 1 and 2 in the preload list, tracks 1 to 6 lose only 3, 4 and 6.
    const int playing = KickStarter::stateHandler().GetMusicEngine()->GetCurrentTrackID();
    for (HandleData& track : handleDataList)
        if (track.assetEntry.trackID != playing &&
            !std::ranges::count(preloadTrackIdList, track.assetEntry.trackID))
            track.Unload();
}

void MusicAssetManager::BeforeSceneChange(const std::string& /*nextSceneName*/) {
    // The scene being left decides, not the next one, and a part of its name is enough.
    const std::string& leaving = SceneChanger::CurrentSceneName();
    if (std::ranges::any_of(unloadSceneNameArray,
                            [&](const std::string& part) { return leaving.find(part) != leaving.npos; }))
        UnloadAll();
}

void MusicAssetManager::onStart() {
    setup();
    Music::LoadTrack = [manager = Engine::Ref<MusicAssetManager>(this)](int trackID) {
        const HandleData* track = manager ? manager->Find(trackID) : nullptr;
        // An unknown track gets an empty AssetLoad. For a known one, Load() fills the storage
        // while the caller gets a load of its own to wait for.
        if (!track) return Engine::AssetLoad();
        manager->Load(trackID);
        return Engine::Assets::loadAsync(track->assetEntry.reference);
    };
    EventManager::OnBeforeChangeScene.add(this, &MusicAssetManager::BeforeSceneChange);
}

void MusicAssetManager::onDisabled() {
    // Unlike UnloadAll(), this spares neither the current track nor the preloaded ones.
    for (HandleData& track : handleDataList) track.Unload();
}

void MusicAssetManager::onDestroyed() {
    onDisabled();
}
