#pragma once
#include "engine/core/Field.h"

namespace Vek {

/// What of a save is restored.
struct SelectiveLoad {
    FIELD(bool, loadVariables, true);
    FIELD(bool, loadInventory, true);
    FIELD(bool, loadPlayer, true);
    FIELD(bool, loadScene, true);
    FIELD(bool, loadSubScenes, true);
    FIELD(bool, loadSceneObjects, true);
};

}
