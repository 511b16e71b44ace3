#pragma once

namespace Vek {

/// What of a save is restored.
struct SelectiveLoad {
    bool loadVariables = true;
    bool loadInventory = true;
    bool loadPlayer = true;
    bool loadScene = true;
    bool loadSubScenes = true;
    bool loadSceneObjects = true;
};

}
