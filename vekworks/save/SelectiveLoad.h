#pragma once
#include "engine/core/Field.h"

namespace Vek {

/// Which parts of a save are restored.
struct SelectiveLoad {
    FIELD(bool, loadVariables, true);
    FIELD(bool, loadInventory, true);  // and documents and objectives
    FIELD(bool, loadPlayer, true);
    FIELD(bool, loadScene, true);         // otherwise the player stays in the current scene
    FIELD(bool, loadSubScenes, true);     // only counts with loadScene
    FIELD(bool, loadSceneObjects, true);  // and the camera
};

}
