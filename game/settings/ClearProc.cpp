#include "game/settings/ClearProc.h"

#include "game/settings/SettingManager.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

Engine::Routine ClearProc::setClear() {
    Vek::GVar* isClear = Vek::GlobalVariables::GetVariable("IsClear");
    if (!isClear) co_return;
    isClear->setBooleanValue(true);
    isClear->Upload();
    co_await Engine::realSeconds(0.1f);
    if (SettingManager* settings = SettingManager::s_Instance()) settings->Flush();
}
