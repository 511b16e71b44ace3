#pragma once
#include "engine/core/Field.h"

namespace Vek {

/// Which parts of a save are restored.
struct SelectiveLoad {
    FIELD(bool, loadVariables, true);
    FIELD(bool, loadInventory, true);
    FIELD(bool, loadPlayer, true);
    FIELD(bool, loadScene, true);
    FIELD(bool, loadSubScenes, true);
    FIELD(bool, loadSceneObjects, true);
};

}
