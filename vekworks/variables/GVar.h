#pragma once
#include <string>
#include <vector>

#include "engine/core/Field.h"
#include "vekworks/core/ITranslatable.h"

namespace Engine {
class Asset;
class SceneObject;
}

namespace Vek {

struct PresetValue;
class Variables;

ENUMERATION(VariableType, Boolean, Integer, String, Float, PopUp, Vector3, SceneObject, AssetObject)
ENUMERATION(VarLink, None, ScriptToolVariable, OptionsData, CustomScript)
ENUMERATION(VariableLocation, Global, Local, Component)
ENUMERATION(SceneObjectParameterReferences, ReferenceTemplate, ReferenceSceneInstance)

/// A global, local or component variable. Changing its value raises OnVariableChange.
class GVar : public ITranslatable {
public:
    FIELD(std::string, label);
    FIELD(int, id);
    FIELD(VariableType, type, VariableType::Boolean);
    FIELD(int, val);  // 1 means true; for a pop-up, the index of the label
    FIELD(float, floatVal);
    FIELD(std::string, textVal);  // for an object: its name
    FIELD(Engine::Ref<Engine::SceneObject>, sceneObjectVal);
    FIELD(SceneObjectParameterReferences, sceneObjectSaveReferences,
          SceneObjectParameterReferences::ReferenceSceneInstance);
    FIELD(Engine::Ref<Engine::Asset>, objectVal);
    FIELD(std::vector<std::string>, popUps);
    FIELD(Engine::Vector3, vector3Val, 0, 0, 0);
    FIELD(VarLink, link, VarLink::None);  // what has a copy of the value: the player's options, or listeners
    FIELD(std::string, smVar);            // not used
    FIELD(bool, updateLinkOnStart);       // takes its first value from there; otherwise passes its own on
    FIELD(bool, canTranslate, true);
    FIELD(int, popUpID);  // id of a shared set of labels; 0 for its own
    FIELD(int, textValLineID, -1);
    FIELD(int, popUpsLineID, -1);

    GVar() = default;
    explicit GVar(const std::vector<int>& idArray);
    /// A copy with the initial value, for a new game.
    GVar RuntimeCopy() const;
    int AssignUniqueID(const std::vector<int>& idArray);

    int IntegerValue() const { return val; }
    bool BooleanValue() const { return val == 1; }
    float FloatValue() const { return floatVal; }
    const std::string& TextValue() const { return textVal; }
    /// In the language of the author, even if a list has set it in that of the player.
    std::string OriginalText() const;
    Engine::Vector3 Vector3Value() const { return vector3Val; }
    Engine::SceneObject* SceneObjectValue() const { return sceneObjectVal; }
    Engine::Asset* AssetObjectValue() const { return objectVal; }
    /// Returns a default value if the variable is null.
    template <class T>
    static T ValueOf(const GVar* variable, T (GVar::*value)() const) {
        return variable ? (variable->*value)() : T{};
    }
    void setIntegerValue(int value);
    void setBooleanValue(bool value) { setIntegerValue(value); }
    void setFloatValue(float value);
    void setTextValue(const std::string& value);  // not translated
    void setVector3Value(Engine::Vector3 value);
    void setSceneObjectValue(Engine::SceneObject* value);
    void setAssetObjectValue(Engine::Asset* value);
    /// With a line ID of 0 or more, the text is translated.
    void SetStringValue(const std::string& newValue, int newLineID = -1);
    /// If the text was set with a line ID, sets it to the translation in this language.
    void TakeLine(int language);

    /// As shown to players.
    std::string GetValue(int languageNumber = 0);
    std::string GetPopUpForIndex(int index, int language);
    int GetNumPopUpValues() const;
    std::string GetPopUpsString() const;  // all labels, separated by "]"

    /// Copies the value to or from whatever the variable is linked to. Local variables have no links.
    void Upload(VariableLocation location = VariableLocation::Global, Variables* variables = nullptr);
    void Download(VariableLocation location = VariableLocation::Global, Variables* variables = nullptr);
    void BackupValue();  // numbers only: what a skipped increase is added to
    void RestoreBackupValue();

    void CreateRuntimeTranslations();
    bool HasTranslations() const;
    const std::vector<std::string>& GetTranslations() const { return runtimeTranslations; }
    /// Copies the other variable's value, converted to this type.
    void CopyFromVariable(GVar& oldVar, VariableLocation oldLocation);
    void AssignPreset(const PresetValue& presetValue);

    bool IsGlobalVariable() const;
    bool SaveTemplateReference() const;

    std::string GetTranslatableString(int index) const override;
    int GetTranslationID(int index) const override;
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Variable; }

private:
    void Changed();
    std::string LineIn(int language) const;
    const std::string* TranslationFor(int language);
    int NumberFrom(const GVar& other) const;

    std::vector<std::string> runtimeTranslations;  // from language 1 on; for a pop-up, all labels separated by "]"
    float backupFloatVal = 0;
    int backupVal = 0;
    bool isSetByLine = false;  // the text is in the language of that time, not the original one
};

}
