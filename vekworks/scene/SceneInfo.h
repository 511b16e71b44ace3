#pragma once
#include <string>

#include "engine/scene/Scenes.h"

namespace Vek {

/// How saves refer to a scene.
struct SceneId {
    int number = -1;  // in the build table
    std::string name;

    /// By the number, unless the settings prefer names or one of them has none.
    bool operator==(const SceneId& other) const;
};

/// A scene that can be opened.
class SceneInfo {
public:
    SceneInfo(int buildIndex, std::string filename, bool addedToBuildSettings)
        : buildIndex(buildIndex), filename(std::move(filename)), addedToBuildSettings(addedToBuildSettings) {}

    /// Whether the settings prefer names to numbers for scenes, for example in saves.
    static bool IsReferredToByName();
    /// Whether scenes are opened by their addresses, so they don't need a number.
    static bool AreOpenedByAddress();

    const std::string& Filename() const { return filename; }
    int BuildIndex() const { return buildIndex; }
    bool IsCurrentActive() const;

    /// False if it can't be opened or is already open.
    bool Open(bool forceReload = false, Engine::Scenes::Mode mode = Engine::Scenes::Mode::Alone) const;
    bool Add() const { return Open(false, Engine::Scenes::Mode::Beside); }
    bool IsBeingAdded() const;  // it isn't open yet
    Engine::SceneLoad OpenAsync() const;
    Engine::SceneLoad OpenByAddressAsync(bool manualActivation) const;  // true: it only opens when released
    void Close(bool evenIfCurrent = false) const;

    static void CancelAdding();  // of those that aren't open yet
    /// Until the next frame, when what was added opens and what was closed is gone.
    static bool AreChanging();

private:
    bool IsOpenedByAddress() const;

    int buildIndex;             // in the build table; -1 if the scene was requested by name
    std::string filename;       // without folder and extension
    bool addedToBuildSettings;  // otherwise it may be an asset, loaded by its address
};

}
