/*
 * Sets the flag "IsClear" and waits for FlushSoon if SetFlag returns true.
 */
#include "game/settings/ClearProc.h"

#include "game/data/Variables.h"
#include "game/settings/SettingManager.h"

Engine::Routine ClearProc::setClear() {
    if (SetFlag("IsClear", true)) co_await SettingManager::FlushSoon();
}
