/*
 * Holds what changes during a game: the global variables, the speech log and the custom tokens.
 * TransferFromManager fills the variables from the authored ones and has to run before
 * OnInitPersistentEngine, which goes on to apply the option values and synchronise the links.
 * Variables and tokens are turned into text for saving, and a change of language updates the texts
 * of global, scene and object variables.
 */
#include "vekworks/variables/RuntimeVariables.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/scene/Scenes.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/records/MainData.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/GlobalVariables.h"
#include "vekworks/variables/LocalVariables.h"
#include "vekworks/variables/Variables.h"

namespace Vek {

void RuntimeVariables::TransferFromManager() {
    // Pointers to global variables obtained before this are invalid afterwards, so look them up
    // again.
    globalVars.clear();
    for (const GVar& authored : KickStarter::variablesManager().vars) globalVars.push_back(authored.RuntimeCopy());
    for (GVar& variable : globalVars) variable.CreateRuntimeTranslations();
}

void RuntimeVariables::OnInitPersistentEngine() {
    speechLines.clear();
    customTokens.clear();
    // Has to come before LinkAllValues, where a variable without `updateLinkOnStart` uploads its
    // value. In the other order, it would pass on a value that the player's options hadn't been
    // applied to yet.
    AssignOptionsLinkedVariables();
    LinkAllValues();
}

/// What the options lack is as in a new game. Another profile's values may be there until now.
void RuntimeVariables::AssignOptionsLinkedVariables() {
    Options::areVariablesDue = false;
    if (!Options::optionsData) return;
    const std::string authored =
        SaveSystem::CreateVariablesData(KickStarter::variablesManager().vars, true, VariableLocation::Global);
    // The authored values come first in the joined text and those of the options last. If there
    // are no authored ones, nothing is assigned.
    if (!authored.empty())
        SaveSystem::AssignVariables(authored + "|" + Options::optionsData->linkedVariables.text(), true);
}

void RuntimeVariables::LinkAllValues() {
    for (size_t i = 0; i < globalVars.size(); ++i) {
        // Taken anew on each pass and not used after the call below, since a listener may add
        // variables and so move the list.
        GVar& variable = globalVars[i];
        if (variable.link != VarLink::OptionsData && variable.link != VarLink::CustomScript) continue;
        if (variable.updateLinkOnStart)
            variable.Download();
        else
            variable.Upload();
    }
}

void RuntimeVariables::AssignFromPreset(const VarPreset& varPreset, bool ignoreOptionLinked) {
    for (const PresetValue& value : varPreset.presetValues) {
        GVar* variable = GetVariable(value.id);
        if (!variable) continue;
        // With the flag set, variables linked to the options or a custom script keep their values.
        // Those with a ScriptToolVariable link still take the preset.
        if (ignoreOptionLinked &&
            (variable->link == VarLink::OptionsData || variable->link == VarLink::CustomScript))
            continue;
        variable->AssignPreset(value);
        // Passes the preset's value on, or the next download would bring back the old one.
        variable->Upload();
    }
}

void RuntimeVariables::AssignFromPreset(int varPresetID, bool ignoreOptionLinked) {
    if (const VarPreset* preset = GetPreset(varPresetID)) AssignFromPreset(*preset, ignoreOptionLinked);
}

VarPreset* RuntimeVariables::GetPreset(int varPresetID) {
    return firstWith(KickStarter::variablesManager().varPresets, varPresetID, &VarPreset::ID);
}

void RuntimeVariables::onEnabled() {
    hear(EventManager::OnChangeLanguage, &RuntimeVariables::OnChangeLanguage);
    // The game may have been saved in another language.
    hear(EventManager::OnFinishLoading, [this] { OnChangeLanguage(Options::GetLanguage()); });
}

/// Includes the variables of scenes and objects, also of those that are switched off.
void RuntimeVariables::OnChangeLanguage(int language) {
    for (GVar& variable : globalVars) variable.TakeLine(language);
    for (LocalVariables* scene : Engine::Scenes::findAll<LocalVariables>(true))
        for (GVar& variable : scene->localVars) variable.TakeLine(language);
    for (Variables* object : Engine::Scenes::findAll<Variables>(true))
        for (GVar& variable : object->vars) variable.TakeLine(language);
}

// ---- Speech log

std::string SpeechLog::TextIn(int language) const {
    // A text with rich text tags is returned as it is, whatever the language.
    if (!textWithRichTextTags.empty()) return textWithRichTextTags;
    return RuntimeLanguages::WithNewLines(
        RuntimeLanguages::Retold(told, fullText, lineID, language, Vek_TextType::Speech));
}

void RuntimeVariables::AddToSpeechLog(SpeechLog line) {
    // `told` isn't needed for a line with rich text tags, because TextIn returns that text first.
    if (line.told.empty() && line.textWithRichTextTags.empty())
        line.told =
            RuntimeLanguages::Told(line.fullText, line.lineID, Options::GetLanguage(), Vek_TextType::Speech);
    if (line.shownName.empty()) line.shownName = line.speakerName;
    // Lines with a negative ID are never treated as repeats. Otherwise, each new line with -1
    // would remove an unrelated one.
    if (line.lineID >= 0) {
        const auto earlier = std::ranges::find(speechLines, line.lineID, &SpeechLog::lineID);
        if (earlier != speechLines.end()) speechLines.erase(earlier);
    }
    line.playerID = KickStarter::saveSystem().CurrentPlayerID();
    speechLines.push_back(std::move(line));
}

void RuntimeVariables::CropSpeechLog() {
    // With 103 lines, the oldest three are erased. The size check is needed because, with fewer
    // than 100, the end of the range would lie before the start of the list.
    if (speechLines.size() > speechLogMax) speechLines.erase(speechLines.begin(), speechLines.end() - speechLogMax);
}

// ---- Tokens

void RuntimeVariables::SetCustomToken(int ID, const std::string& text) {
    const auto earlier = std::ranges::find(customTokens, ID, &CustomToken::ID);
    // Keeps each ID unique, and moves a changed token to the end of the list.
    if (earlier != customTokens.end()) customTokens.erase(earlier);
    customTokens.push_back({ID, text});
}

std::string RuntimeVariables::ConvertCustomTokens(std::string text) const {
    if (text.find("[token:") == text.npos) return text;
    // Tokens are replaced in list order, so a replacement may itself contain the mark of a later
    // token, but not of an earlier one. Marks with an unknown ID stay in the text.
    for (const CustomToken& token : customTokens)
        Engine::replaceAll(text, "[token:" + std::to_string(token.ID) + "]", token.replacementText);
    return text;
}

std::string RuntimeVariables::GetCustomTokensAsString() const {
    return Engine::joined(customTokens, "|", [](const CustomToken& token) {
        return std::to_string(token.ID) + ":" + token.GetSafeReplacementText();
    });
}

void RuntimeVariables::AssignCustomTokensFromString(const std::string& tokenData) {
    if (tokenData.empty()) return;
    customTokens.clear();
    for (const std::string_view entry : Engine::split(tokenData, '|')) {
        // Only the first colon separates, so "4:at 10:30" gives ID 4 and the text "at 10:30". An
        // entry without a colon is skipped.
        const size_t colon = entry.find(':');
        if (colon == entry.npos) continue;
        CustomToken& token = customTokens.emplace_back();
        token.ID = Engine::numberOfText<int>(entry.substr(0, colon)).value_or(0);
        token.SetSafeReplacementText(std::string(entry.substr(colon + 1)));
    }
}

MainData& RuntimeVariables::SaveMainData(MainData& mainData) {
    // Fetches the linked values first, so that the save doesn't contain outdated copies.
    GlobalVariables::DownloadAll();
    mainData.runtimeVariablesData = SaveSystem::CreateVariablesData(globalVars, false, VariableLocation::Global);
    mainData.customTokenData = GetCustomTokensAsString();
    return mainData;
}

}
