#pragma once
#include "engine/scene/Component.h"
#include "vekworks/variables/CustomToken.h"
#include "vekworks/variables/SpeechLog.h"
#include "vekworks/variables/VariableIndex.h"

namespace Vek {

class MainData;
struct VarPreset;

/// The game's global variables as they are now, the lines spoken last, and the texts behind custom tokens.
class RuntimeVariables : public Engine::Component {
public:
    COMPONENT(RuntimeVariables)

    std::vector<GVar> globalVars;
    GVar* GetVariable(int id) { return index.Find(globalVars, id); }

    /// Begins anew with the variables as they were authored.
    void TransferFromManager();
    void OnInitPersistentEngine();
    void AssignOptionsLinkedVariables();

    void AssignFromPreset(const VarPreset& varPreset, bool ignoreOptionLinked = false);
    void AssignFromPreset(int varPresetID, bool ignoreOptionLinked = false);
    VarPreset* GetPreset(int varPresetID);

    // ---- The backlog. Whoever adds to it crops it.

    static constexpr size_t speechLogMax = 100;
    std::vector<SpeechLog> GetSpeechLog() const { return speechLines; }  // the oldest first
    void ClearSpeechLog() { speechLines.clear(); }
    void AddToSpeechLog(SpeechLog line);  // a line that is in it already moves to the end
    void CropSpeechLog();

    // ---- Tokens in shown texts

    /// For each of these, "[key:value]" is replaced by what OnRequestTextTokenReplacement gives.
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
