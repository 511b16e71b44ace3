#pragma once
#include "engine/files/Assets.h"
#include "engine/scene/Component.h"

/// Which clip belongs to which music track, by its address: a reference would keep it loaded.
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

/// Keeps the clips of music tracks out of memory until they are asked for. A track's ID is its place in the
/// settings' music storages as well; there the clip stands for as long as it is loaded. While this is switched off,
/// none is.
class MusicAssetManager : public Engine::Component {
public:
    COMPONENT(MusicAssetManager)
    FIELD(Engine::Ref<MusicAssetData>, data);
    FIELD(std::vector<std::string>, unloadSceneNameArray);  // leaving a scene with one of these in its name unloads
    FIELD(std::vector<int>, preloadTrackIdList);            // these stay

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
    void UnloadAll();  // but for the track that plays and those that stay

    void onCreated() override { handleDataList.clear(); }
    void onStart() override;
    void onDisabled() override;
    void onDestroyed() override;

private:
    HandleData* Find(int trackID);
    const HandleData* Find(int trackID) const { return const_cast<MusicAssetManager*>(this)->Find(trackID); }
    Engine::Routine LoadFile(HandleData& track);
    void BeforeSceneChange(const std::string& nextSceneName);

    bool isSetupMusicData_ = false;
};
