#pragma once
#include <string>
#include <vector>

#include "engine/core/Math.h"

namespace Vek {

class GVar;

/// Access to the game's global variables by id. With `synchronise`, a linked variable is first updated from its
/// source, or a new value is passed on to it.
class GlobalVariables {
public:
    static std::vector<GVar>& GetAllVars();
    static GVar* GetVariable(int variableID, bool synchronise = false);
    static GVar* GetVariable(const std::string& variableName, bool synchronise = false);

    // If the variable doesn't exist, these log a warning and return a default value.
    static int GetIntegerValue(int variableID, bool synchronise = false);
    static bool GetBooleanValue(int variableID, bool synchronise = false);
    static float GetFloatValue(int variableID, bool synchronise = false);
    static Engine::Vector3 GetVector3Value(int variableID, bool synchronise = false);
    static std::string GetStringValue(int variableID, bool synchronise = false, int languageNumber = 0);
    static std::string GetPopupValue(int variableID, bool synchronise = false, int languageNumber = 0);

    static void SetIntegerValue(int variableID, int newValue, bool synchronise = false);
    static void SetBooleanValue(int variableID, bool newValue, bool synchronise = false);
    static void SetFloatValue(int variableID, float newValue, bool synchronise = false);
    static void SetVector3Value(int variableID, Engine::Vector3 newValue, bool synchronise = false);
    static void SetStringValue(int variableID, const std::string& newValue, bool synchronise = false);
    static void SetPopupValue(int variableID, int newValue, bool synchronise = false) {
        SetIntegerValue(variableID, newValue, synchronise);
    }

    static void UploadAll();
    static void DownloadAll();
    static void BackupAll();
};

}
