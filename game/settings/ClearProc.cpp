#include "game/settings/ClearProc.h"

#include "game/data/Variables.h"
#include "game/settings/SettingManager.h"

Engine::Routine ClearProc::setClear() {
    if (!SetFlag("IsClear", true)) co_return;
    co_await Engine::realSeconds(0.1f);
    if (SettingManager* settings = SettingManager::s_Instance()) settings->Flush();
}
