#pragma once
#include "engine/scene/Component.h"
#include "vekworks/variables/CustomToken.h"
#include "vekworks/variables/SpeechLog.h"
#include "vekworks/variables/VariableIndex.h"

namespace Vek {

class MainData;
struct VarPreset;

/// The current global variables, the speech log, and the texts for custom tokens.
class RuntimeVariables : public Engine::Component {
public:
    COMPONENT(RuntimeVariables)

    std::vector<GVar> globalVars;
    GVar* GetVariable(int id) { return index.Find(globalVars, id); }

    /// Resets all variables to their authored values.
    void TransferFromManager();
    void OnInitPersistentEngine();
    void AssignOptionsLinkedVariables();

    void AssignFromPreset(const VarPreset& varPreset, bool ignoreOptionLinked = false);
    void AssignFromPreset(int varPresetID, bool ignoreOptionLinked = false);
    VarPreset* GetPreset(int varPresetID);

    // ---- Speech log. Call CropSpeechLog after adding lines.

    static constexpr size_t speechLogMax = 100;
    std::vector<SpeechLog> GetSpeechLog() const { return speechLines; }  // oldest first
    void ClearSpeechLog() { speechLines.clear(); }
    void AddToSpeechLog(SpeechLog line);  // moves the line to the end if it is already included
    void CropSpeechLog();

    // ---- Tokens in displayed texts

    /// For each of these keys, OnRequestTextTokenReplacement supplies the replacement for "[key:value]".
    const std::vector<std::string>& TextEventTokenKeys() const { return textEventTokenKeys; }
    void setTextEventTokenKeys(std::vector<std::string> keys) { textEventTokenKeys = std::move(keys); }
    void SetCustomToken(int ID, const std::string& text);
    void ClearCustomTokens() { customTokens.clear(); }
    std::string ConvertCustomTokens(std::string text) const;
    std::string GetCustomTokensAsString() const;
    void AssignCustomTokensFromString(const std::string& tokenData);

    MainData& SaveMainData(MainData& mainData);
    void onEnabled() override;

private:
    void OnChangeLanguage(int language);
    void LinkAllValues();

    VariableIndex index;
    std::vector<SpeechLog> speechLines;
    std::vector<CustomToken> customTokens;
    std::vector<std::string> textEventTokenKeys;
};

}
