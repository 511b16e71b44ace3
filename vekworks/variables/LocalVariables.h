/*
 * Declares the component that holds a scene's variables and their presets. The static functions
 * serve the current scene, while presets, backups and translations work on the instance. To read
 * or set a value in another scene, pass its component to GetVariable and use the variable that it
 * returns.
 */
#pragma once
#include "engine/scene/Component.h"
#include "vekworks/variables/VarPreset.h"
#include "vekworks/variables/VariableIndex.h"

namespace Vek {

/// The variables of a scene. References without a component mean those of the current scene.
class LocalVariables : public Engine::Component, public ITranslatable {
public:
    COMPONENT(LocalVariables)

    FIELD(std::vector<GVar>, localVars);
    FIELD(std::vector<VarPreset>, varPresets);

    void OnInitGameEngine();
    void BackupAllValues();

    // The result points into `localVars`, so don't keep it while variables are added or removed.
    static GVar* GetVariable(int variableID, LocalVariables* owner = nullptr);
    static GVar* GetVariable(const std::string& variableName, LocalVariables* owner = nullptr);
    static std::vector<GVar>* GetAllVars();

    static int GetIntegerValue(int variableID);
    static bool GetBooleanValue(int variableID);
    static float GetFloatValue(int variableID);
    static Engine::Vector3 GetVector3Value(int variableID);
    static std::string GetStringValue(int variableID, int languageNumber = 0);
    static std::string GetPopupValue(int variableID, int languageNumber = 0);

    static void SetIntegerValue(int variableID, int newValue);
    static void SetBooleanValue(int variableID, bool newValue);
    static void SetFloatValue(int variableID, float newValue);
    static void SetVector3Value(int variableID, Engine::Vector3 newValue);
    static void SetStringValue(int variableID, const std::string& newValue);
    // A pop-up stores the index of its label as an integer, so no separate setter is needed.
    static void SetPopupValue(int variableID, int newValue) { SetIntegerValue(variableID, newValue); }

    void AssignFromPreset(const VarPreset& varPreset);
    void AssignFromPreset(int varPresetID);
    VarPreset* GetPreset(int varPresetID);

    // `index` is a position in `localVars`, not a variable id. One out of range throws
    // std::out_of_range.
    std::string GetTranslatableString(int index) const override {
        return localVars.at(index).GetTranslatableString(0);
    }
    int GetTranslationID(int index) const override { return localVars.at(index).GetTranslationID(0); }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Variable; }

private:
    VariableIndex index;
};

}
