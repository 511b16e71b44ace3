/*
 * Notes before loading whether the file is an autosave, as the later event doesn't pass the file,
 * and reports a change to Autosave if it wasn't.
 */
#include "game/settings/LoadedGame.h"

#include "vekworks/core/EventManager.h"
#include "vekworks/save/Autosave.h"
#include "vekworks/save/files/SaveFile.h"

using namespace Vek;

void LoadedGame::onEnabled() {
    hear(EventManager::OnBeforeLoading, [this](SaveFile* file) { isAutosave = file->IsAutoSave(); });
    hear(EventManager::OnFinishLoading, [this] {
        if (!isAutosave) Autosave::OnChange();
    });
}
