#pragma once
#include "engine/files/Assets.h"
#include "engine/scene/Component.h"

/// Maps a music track to its clip by address, since a reference would keep it loaded.
struct MusicAssetEntry {
    FIELD(int, trackID);
    FIELD(std::string, reference);
};

class MusicAssetData : public Engine::Asset {
public:
    OBJECT_CLASS(MusicAssetData)
    FIELD(std::vector<MusicAssetEntry>, musicAssetEntries);
    const std::vector<MusicAssetEntry>& DataArrays() const { return musicAssetEntries; }
};

/// Loads the clips of music tracks only when they are requested. A track's id is also its index in the settings'
/// music storages, where the clip is stored while it is loaded. Switched off, it unloads them all.
class MusicAssetManager : public Engine::Component {
public:
    COMPONENT(MusicAssetManager)
    FIELD(Engine::Ref<MusicAssetData>, data);
    /// UnloadAll() follows scenes with one of these in the name.
    FIELD(std::vector<std::string>, unloadSceneNameArray);
    FIELD(std::vector<int>, preloadTrackIdList);  // loaded by Preload(), and kept by UnloadAll()

    struct HandleData {
        MusicAssetEntry assetEntry;
        Engine::AssetLoad handle;
        bool isLoading = false;

        void Unload();
        void AfterLoad() const;
    };
    std::vector<HandleData> handleDataList;

    MusicAssetData* Data() const { return data.get(); }
    void setup();
    void Load(int trackID);
    void Unload(int trackID);
    void Preload();
    void LoadAll();
    bool IsLoading(int trackID) const;
    bool IsLoaded(int trackID) const;
    void UnloadAll();  // except the current track and those above

    void onStart() override;
    void onDisabled() override;
    void onDestroyed() override;

private:
    HandleData* Find(int trackID);
    const HandleData* Find(int trackID) const { return const_cast<MusicAssetManager*>(this)->Find(trackID); }
    Engine::Routine LoadFile(HandleData& track);
    void BeforeSceneChange(const std::string& nextSceneName);
};
