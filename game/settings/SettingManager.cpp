#include "game/settings/SettingManager.h"

#include <algorithm>

#include "engine/core/ClassOf.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/options/OptionsFileHandler_Mobile.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Vek;

void SettingManager::OnAfterSceneLoadRuntimeMethod() {
    Engine::SceneObject::make("SettingManager").add<SettingManager>();
}

void SettingManager::onEnabled() {
    EventManager::OnUploadVariable.add(this, &SettingManager::OnUploadVariable);
}
void SettingManager::onDisabled() {
    EventManager::OnUploadVariable.remove(this, &SettingManager::OnUploadVariable);
}

void SettingManager::OnUploadVariable(GVar* variable, Variables* variables) {
    const bool isOfObject = variables;  // whose numbers mean something else
    if (!isOfObject && std::ranges::find(bufferedVariables, variable->id) == bufferedVariables.end())
        bufferedVariables.push_back(variable->id);
}

void SettingManager::Flush() {
    GVarSaveWrapper wrapper;
    for (const int id : bufferedVariables)
        if (GVar* variable = GlobalVariables::GetVariable(id))
            wrapper.data.push_back({std::to_string(id), variable->GetValue(0)});
    OptionsFileHandler_Mobile().SaveOptions(Options::GetActiveProfileID(),
                                            Serializer::SerializeObject(wrapper, true), true);
}
