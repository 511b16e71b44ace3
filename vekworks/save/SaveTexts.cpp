/*
 * Joins and splits the text of a saved game and turns variables into text and back. A save has two
 * parts, each escaped before they are joined, cut apart at the divider and only then unescaped.
 * Variables are written as records of an id and a value, and reading looks the ids up in a list
 * that already exists, so it changes values but adds no variables. Writing and reading must agree
 * on the location of the variables, because it decides whether an object is stored as a template's
 * name or as a Constant ID.
 */
#include "vekworks/save/SaveTexts.h"

#include <algorithm>
#include <unordered_map>

#include "engine/core/ClassOf.h"
#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/scene/SceneReader.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/AssetLoader.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/savetext/VectorText.h"
#include "vekworks/scene/SceneInfo.h"
#include "vekworks/variables/GlobalVariables.h"
#include "vekworks/variables/RuntimeVariables.h"

namespace Vek {

const iFileFormatHandler& SaveTexts::FileFormatHandler() {
    static const FileFormatHandler_Binary binary;
    // The override is looked up on each call, so a change counts from the next call on. References
    // handed out before then still point to the old handler.
    if (fileFormatHandlerOverride) return *fileFormatHandlerOverride;
    return binary;
}

const iFileFormatHandler& SaveTexts::OptionsFileFormatHandler() {
    // Without an override of their own, the options use the same handler as saves, including its
    // override.
    return optionsFileFormatHandlerOverride ? *optionsFileFormatHandlerOverride : FileFormatHandler();
}

// ---- The two parts of save data

namespace {

// A "||" inside a part would be taken for the border between the parts, so it is stored in the
// escaped form.
constexpr std::string_view divider = "||", escapedDivider = "*DOUBLEPIPE*";

std::string replaced(std::string text, std::string_view from, std::string_view to) {
    Engine::replaceAll(text, from, to);
    return text;
}

}

// For example, "a||b" and "c" become "a*DOUBLEPIPE*b||c". Both parts have to be escaped before the
// real divider is added, or it would be escaped too.
std::string SaveTexts::MergeData(std::string mainData, std::string levelData) {
    return replaced(std::move(mainData), divider, escapedDivider)
        .append(divider)
        .append(replaced(std::move(levelData), divider, escapedDivider));
}

std::optional<SaveData> SaveTexts::ExtractMainData(std::string_view text) {
    const size_t end = GetDivider(text);
    // A text without a divider has no recognizable parts, so nothing is parsed.
    if (text.empty() || end == text.npos) return std::nullopt;
    // Unescaping has to wait until the part is cut out. "a*DOUBLEPIPE*b||c" is cut at position 14
    // and then gives "a||b"; unescaped first, it would be cut after "a". The caller gets only the
    // record or nothing, because the reason for a refusal is lost in the conversion to a plain
    // optional.
    return Serializer::DeserializeObject<SaveData>(
        replaced(std::string(text.substr(0, end)), escapedDivider, divider));
}

std::optional<std::vector<SingleLevelData>> SaveTexts::ExtractSceneData(std::string_view text) {
    const size_t end = GetDivider(text);
    std::vector<SingleLevelData> scenes;
    if (end == text.npos) return std::nullopt;
    const std::string part = replaced(std::string(text.substr(end + divider.size())), escapedDivider, divider);
    // A refusal counts as true here. The scenes go straight to the handler instead of through
    // Serializer, so neither its check for XML nor its removal of a format name applies to them. A
    // readable text without scenes gives an empty list, which differs from nullopt.
    if (FileFormatHandler().DeserializeAllRoomData(part, scenes)) return std::nullopt;
    return scenes;
}

std::string SaveTexts::SceneOf(const SaveData& saveData) {
    // Several players can be in the save, but only the current one decides on the scene.
    const auto player =
        std::ranges::find(saveData.playerData, saveData.mainData.currentPlayerID, &PlayerData::playerID);
    if (player == saveData.playerData.end()) return "";
    std::string name = player->currentSceneName, numbered = Engine::Scenes::nameOf(player->currentScene);
    // The setting decides which of the two names is tried first, and the other one fills in if
    // that is empty. With the saved name "Hall" and a number that belongs to "Cellar", the result
    // is "Hall" if scenes are referred to by name, otherwise "Cellar".
    if (!SceneInfo::IsReferredToByName()) std::swap(name, numbered);
    return name.empty() ? numbered : name;
}

// The checks go from coarse to fine, and each needs the one before it: the scene can only be
// looked up once the main data is readable. Both parts are fully parsed, although only the main
// data is used afterwards.
std::string SaveTexts::FaultOf(std::string_view text) {
    // Has to come first, because an empty text also has no divider and would be reported as
    // damaged.
    if (text.empty()) return "it is empty or can't be read";
    const auto data = ExtractMainData(text);
    if (!data || !ExtractSceneData(text)) return "it is damaged";
    const std::string scene = SceneOf(*data);
    if (scene.empty()) return "it has no player in any scene";
    return Engine::Scenes::exists(scene) ? "" : "there is no scene \"" + scene + "\"";
}

// ---- Writing variables

namespace {

/// Objects in other scenes can't be found later, so global variables store the name of a template instead.
bool namesTemplate(const GVar& variable, VariableLocation location) {
    // Readers and writers both ask this, so a variable's text is understood in the way it was
    // written.
    return location == VariableLocation::Global || variable.SaveTemplateReference();
}

std::string templateName(const Engine::SceneObject& object) {
    // Compares addresses, not names, so another object that merely has the same name as a template
    // isn't mistaken for it.
    for (const Engine::Template* one : Engine::Assets::loaded<Engine::Template>())
        if (!one->isWaiting() && &one->object() == &object) return AssetLoader::GetSaveName(one);
    // An object that belongs to no loaded template is stored under its own name.
    return object.name();
}

std::string objectText(const GVar& variable, VariableLocation location) {
    Engine::SceneObject* object = variable.sceneObjectVal;
    if (!object) return "";
    if (namesTemplate(variable, location)) return templateName(*object);
    // The number 0 means that there is no Constant ID. The general report is turned off, because
    // the warning below also names the variable.
    if (const int id = Serializer::GetConstantID(object, false)) return std::to_string(id);
    // Global variables never get this far, as they always name a template, so two words are
    // enough.
    const char* place = location == VariableLocation::Local ? "Local" : "Component";
    VekDebug::LogWarning(std::string("Cannot save ") + place + " variable '" + variable.label +
                             "': " + object->name() + " has no Constant ID number!",
                         object);
    // The same text as for no object. readObject tells the two apart by looking at the object that
    // the variable holds when loading.
    return "";
}

std::string valueText(const GVar& variable, VariableLocation location) {
    switch (variable.type) {
        case VariableType::Boolean:
        case VariableType::Integer:
        case VariableType::PopUp:
            return std::to_string(variable.val);
        case VariableType::String:
            // The line ID becomes a third field, which only strings have. Text passes through
            // PrepareStringForSaving here and through PrepareStringForLoading in readValue, so the
            // two calls belong together.
            return AdvGame::PrepareStringForSaving(variable.textVal) + ":" + std::to_string(variable.textValLineID);
        case VariableType::Float:
            return Engine::textOfNumber(variable.floatVal);
        case VariableType::Vector3:
            return textOfVector(variable.vector3Val);
        case VariableType::SceneObject:
            return AdvGame::PrepareStringForSaving(objectText(variable, location));
        case VariableType::AssetObject:
            return AdvGame::PrepareStringForSaving(AssetLoader::GetSaveName(variable.objectVal));
    }
    return "";
}

}

std::string SaveTexts::CreateVariablesData(const std::vector<GVar>& vars, bool isOptionsData,
                                           VariableLocation location) {
    std::string text;
    // The link only matters for global variables; local and component variables are all written,
    // whatever `isOptionsData` says.
    for (const GVar& variable : vars)
        if (location != VariableLocation::Global || isOptionsData == (variable.link == VarLink::OptionsData))
            text += std::to_string(variable.id) + ":" + valueText(variable, location) + "|";
    // Each record ends with "|", so the last one is removed. Without variables there is none, and
    // pop_back on an empty string is undefined.
    if (!text.empty()) text.pop_back();
    return text;
}

// ---- Reading variables

namespace {

template <class T>
T* savedAsset(const std::string& name, const GVar& variable) {
    // If nothing is found, the callers leave the variable as it is instead of clearing it.
    T* asset = AssetLoader::FindSaved<T>(name);
    if (!asset)
        VekDebug::LogWarning("Could not find '" + name + "' among the resources for variable '" + variable.label +
                             "'!");
    return asset;
}

/// An empty text stands for nothing, or for an object without a number, which must stay.
void readObject(GVar& variable, const std::string& value, VariableLocation location) {
    const bool isTemplate = namesTemplate(variable, location);
    if (value.empty()) {
        // Clears the variable only if its present object could have been saved. If that object has
        // no number, the empty text may come from it, and clearing would lose an object that was
        // never gone.
        if (isTemplate || Serializer::GetConstantID(variable.sceneObjectVal, false))
            variable.setSceneObjectValue(nullptr);
        return;
    }
    if (isTemplate) {
        // The variable holds a pointer to a changeable object, but the template gives out a
        // constant one, hence the cast.
        if (const auto* original = savedAsset<Engine::Template>(value, variable))
            variable.setSceneObjectValue(const_cast<Engine::SceneObject*>(&original->object()));
        return;
    }
    // Text that is no number becomes 0, which is no valid ID, so the variable keeps its object.
    const int id = Engine::numberOfText<int>(value).value_or(0);
    if (!id) return;
    const ConstantID* found = ConstantID::GetComponent(id);
    // The search through all scenes, inactive objects included, only runs if the normal lookup
    // fails.
    if (!found) found = Serializer::FindEvenInactive(id);
    if (found)
        variable.setSceneObjectValue(&found->object());
    else
        VekDebug::LogWarning("Could not find the object with Constant ID " + value + " for variable '" +
                             variable.label + "'!");
}

void readValue(GVar& variable, const std::vector<std::string_view>& fields, VariableLocation location) {
    // The caller guarantees at least two fields. The value is a string of its own, independent of
    // the text being read.
    const std::string value = AdvGame::PrepareStringForLoading(std::string(fields[1]));
    switch (variable.type) {
        case VariableType::String:
            variable.SetStringValue(value,
                                    fields.size() > 2 ? Engine::numberOfText<int>(fields[2]).value_or(0) : -1);
            break;
        case VariableType::Float:
            variable.setFloatValue(Engine::loneNumberOfText<float>(value).value_or(0));
            break;
        case VariableType::Vector3:
            variable.setVector3Value(vectorOfText(value).value_or(Engine::Vector3(0)));
            break;
        case VariableType::SceneObject:
            readObject(variable, value, location);
            break;
        case VariableType::AssetObject:
            // Three cases: a found asset is set, a name that isn't found leaves the old asset in
            // place, and an empty text clears the variable unless its asset has no name to save.
            if (auto* asset = value.empty() ? nullptr : savedAsset<Engine::Asset>(value, variable))
                variable.setAssetObjectValue(asset);
            else if (value.empty() && !AssetLoader::GetSaveName(variable.objectVal).empty())
                variable.setAssetObjectValue(nullptr);  // not what can't be named
            break;
        default:
            // Booleans, integers and pop-ups all share the integer value, as in valueText.
            // Unreadable text counts as 0.
            variable.setIntegerValue(Engine::numberOfText<int>(value).value_or(0));
    }
}

}

void SaveTexts::UnloadVariablesData(std::string_view data, std::vector<GVar>& existingVars, bool fromOptions,
                                    VariableLocation location) {
    if (data.empty()) return;
    // Maps each id to positions in the list. If several variables have the same id, all of them
    // get the value.
    std::unordered_multimap<int, size_t> places;
    for (size_t i = 0; i < existingVars.size(); ++i) places.emplace(existingVars[i].id, i);
    // "3:1|4:name:-1" gives the records "3:1" and "4:name:-1", and the second has the fields "4",
    // "name" and "-1". These are views into `data`, which therefore must stay unchanged until the
    // loop ends.
    for (const std::string_view record : Engine::split(data, '|')) {
        const auto fields = Engine::split(record, ':');
        if (fields.size() < 2) continue;
        const auto [first, last] = places.equal_range(Engine::numberOfText<int>(fields[0]).value_or(0));
        for (auto place = first; place != last; ++place) {
            // Checked for each value, so a list that has become shorter since the positions were
            // noted isn't read beyond its end.
            if (place->second >= existingVars.size()) continue;
            GVar& variable = existingVars[place->second];
            const bool isOptions = variable.link == VarLink::OptionsData;
            // Outside the options, variables linked to a custom script are skipped too and keep
            // their values, although CreateVariablesData writes them.
            if (fromOptions ? isOptions : !isOptions && variable.link != VarLink::CustomScript)
                readValue(variable, fields, location);
        }
    }
}

/// `runtimeVariablesData` is a copy, because event listeners may change the options that it comes from.
void SaveTexts::AssignVariables(SavedText runtimeVariablesData, bool fromOptions) {
    RuntimeVariables& all = KickStarter::runtimeVariables();
    // Missing differs from empty: a missing text leaves even the speech log alone, while an empty
    // one clears the log and still uploads, but changes no variable.
    if (runtimeVariablesData.isMissing()) return;
    all.ClearSpeechLog();
    UnloadVariablesData(runtimeVariablesData, all.globalVars, fromOptions, VariableLocation::Global);
    // Has to follow the reading, so that the new values are uploaded and not the old ones.
    GlobalVariables::UploadAll();
}

}
