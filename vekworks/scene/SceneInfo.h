#pragma once
#include <string>

#include "engine/scene/Scenes.h"

namespace Vek {

/// One scene, and what can be done with it.
class SceneInfo {
public:
    SceneInfo(int buildIndex, std::string filename, bool addedToBuildSettings)
        : buildIndex(buildIndex), filename(std::move(filename)), addedToBuildSettings(addedToBuildSettings) {}

    /// As the settings want it, in saves and wherever either would do; else scenes go by number.
    static bool IsReferredToByName();

    const std::string& Filename() const { return filename; }
    int BuildIndex() const { return buildIndex; }
    bool IsCurrentActive() const;

    /// False when it can't be opened, or is there already.
    bool Open(bool forceReload = false, Engine::Scenes::Mode mode = Engine::Scenes::Mode::Alone) const;
    bool Add() const { return Open(false, Engine::Scenes::Mode::Beside); }
    Engine::SceneLoad OpenAsync() const;
    Engine::SceneLoad OpenByAddressAsync(bool manualActivation) const;
    void Close(bool evenIfCurrent = false) const;

private:
    bool IsOpenedByAddress() const;

    int buildIndex;             // in the build table; -1 for one that is asked for by name
    std::string filename;       // without folder and ending
    bool addedToBuildSettings;  // else it may be an asset, loaded by address
};

}
