#include "vekworks/save/BackupSaveData.h"

#include "engine/core/ClassOf.h"
#include "vekworks/save/LevelStorage.h"
#include "vekworks/save/Remember.h"
#include "vekworks/save/RememberTransform.h"
#include "vekworks/save/RememberVariables.h"
#include "vekworks/save/SaveSystem.h"

#include "vekworks/Classes.h"

namespace Vek {

void registerSave(Engine::Classes& classes) {
    classes.add<BackupSaveData>();
    classes.add<LevelStorage>();
    classes.add<Remember>();
    classes.add<RememberTransform>();
    classes.add<RememberVariables>();
    classes.add<SaveSystem>();
}

}
