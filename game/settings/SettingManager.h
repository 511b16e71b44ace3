#pragma once
#include "game/common/Singleton.h"

namespace Vek {
class GVar;
class Variables;
}

/// Keeps the variables whose link is CustomScript, which belong to the player and not to a saved game, in a file of
/// their own.
class SettingManager : public PersistentSingleton<SettingManager> {
public:
    COMPONENT(SettingManager)
    struct GVarKeyValue {
        FIELD(std::string, key);
        FIELD(std::string, value);
    };
    struct GVarSaveWrapper {
        FIELD(std::vector<GVarKeyValue>, data);
    };

    /// Makes the one that there is.
    static void OnAfterSceneLoadRuntimeMethod();

    void Flush();  // writes the file

    void onEnabled() override;
    void onDisabled() override;

private:
    void OnUploadVariable(Vek::GVar* variable, Vek::Variables* variables);

    std::vector<int> bufferedVariables;  // by number, in the order of their first upload
};
