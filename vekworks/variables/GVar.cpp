/*
 * Holds a variable's value, converts it between types and finds its translations. The type decides
 * which value field counts. Setters store the value and call Changed only if it differs, and
 * copying and presets go through them to raise the same event. A text or a set of pop-up labels is
 * tied to a speech line by an ID; its translations are created from that line on demand and
 * dropped when the text changes.
 */
#include "vekworks/variables/GVar.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Numbers.h"
#include "engine/core/Split.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/managers/VariablesManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/savetext/VectorText.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/RuntimeVariables.h"
#include "vekworks/variables/VarPreset.h"

namespace Vek {

namespace {

// The labels of a pop-up are translated as one text, such as "Red]Green".
constexpr char betweenLabels = ']';

/// A preset has no lines of its own. If several say the same, the one counts that the variable has from the start.
int lineOf(const GVar& variable, const std::string& text) {
    // The variable's own line goes first, since another variable can have the same text with a
    // different translation. Failing that, the first variable line with this text is taken, or -1
    // if there is none.
    const GVar* authored = KickStarter::variablesManager().GetVariable(variable.id);
    if (authored && authored->textVal == text && authored->textValLineID >= 0) return authored->textValLineID;
    const std::vector<SpeechLine>& lines = KickStarter::speechManager().lines;
    const auto same = std::ranges::find_if(lines, [&](const SpeechLine& line) {
        return line.textType == Vek_TextType::Variable && line.text == text;
    });
    return same == lines.end() ? -1 : same->lineID;
}

template <class Named>
std::string nameOf(const Named* object) {
    return object ? object->name() : "";
}

// Null for an ID of 0 or below: the variable then has labels of its own.
const PopUpLabelData* sharedLabels(int popUpID) {
    return popUpID > 0 ? KickStarter::variablesManager().GetPopUpLabelData(popUpID) : nullptr;
}

}

// ---- Creation

GVar::GVar(const std::vector<int>& idArray) {
    // The call also sets the id. The label counts from 1, so ID 3 is called "Variable 4".
    label = "Variable " + std::to_string(AssignUniqueID(idArray) + 1);
}

int GVar::AssignUniqueID(const std::vector<int>& idArray) {
    return id = newID(idArray);
}

GVar GVar::RuntimeCopy() const {
    GVar copy = *this;
    // The copy starts without translations, so that they are looked up afresh when first needed.
    copy.runtimeTranslations.clear();
    copy.BackupValue();
    if (type == VariableType::SceneObject) copy.textVal = nameOf(sceneObjectVal.get());
    if (type == VariableType::AssetObject) copy.textVal = nameOf(objectVal.get());
    return copy;
}

// ---- Values

void GVar::Changed() {
    EventManager::Call_OnVariableChange(this);
}

void GVar::setIntegerValue(int value) {
    // With three labels, 5 becomes 2. The inner maximum matters when there are no labels: the
    // upper limit would be -1, and clamp needs limits in order.
    if (type == VariableType::PopUp) value = std::clamp(value, 0, std::max(GetNumPopUpValues() - 1, 0));
    if (std::exchange(val, value) != value) Changed();
}

void GVar::setFloatValue(float value) {
    // This also catches a result that isn't a number, such as zero divided by zero.
    if (!std::isfinite(value)) {  // a formula has divided by zero
        VekDebug::LogWarning("The variable \"" + label + "\" would be infinite. It becomes 0 instead.");
        value = 0;
    }
    // A tiny difference is stored but not reported.
    if (!Engine::isNear(std::exchange(floatVal, value), value)) Changed();
}

void GVar::setTextValue(const std::string& value) {
    // The same text keeps its line and translations.
    if (value == textVal) return;
    textVal = value;
    // The translations belonged to the old text.
    textValLineID = -1;
    isSetByLine = false;
    // Emptied before Changed, so that a listener who reads the value doesn't get a translation of
    // the old text.
    runtimeTranslations.clear();
    Changed();
}

void GVar::setVector3Value(Engine::Vector3 value) {
    const Engine::Vector3 way = value - std::exchange(vector3Val, value);
    // The squared length is compared, so a move of less than 0.00001 isn't reported, though it is
    // stored.
    if (glm::dot(way, way) >= 1e-10f) Changed();
}

void GVar::setSceneObjectValue(Engine::SceneObject* value) {
    // Compared before the assignment. The name above is renewed in either case, as the same object
    // may have been renamed.
    textVal = nameOf(value);
    const bool isNew = sceneObjectVal != value;
    sceneObjectVal = value;
    if (isNew) Changed();
}

void GVar::setAssetObjectValue(Engine::Asset* value) {
    textVal = nameOf(value);
    const bool isNew = objectVal != value;
    objectVal = value;
    if (isNew) Changed();
}

void GVar::SetStringValue(const std::string& newValue, int newLineID) {
    // This has to come first, because a new text resets the line ID that is set below.
    setTextValue(newValue);
    if (newLineID < 0 || type != VariableType::String) return;
    textValLineID = newLineID;
    isSetByLine = true;
    CreateRuntimeTranslations();
    // A bracket can mean a token, so such a translation is told again from its line. Entry 0
    // belongs to language 1.
    for (size_t i = 0; i < runtimeTranslations.size(); ++i)
        if (runtimeTranslations[i].find('[') != std::string::npos) runtimeTranslations[i] = LineIn(int(i) + 1);
}

/// The line that has set the text.
std::string GVar::LineIn(int language) const {
    const SpeechLine* line = KickStarter::speechManager().GetLine(textValLineID);
    if (!line) return textVal;
    return RuntimeLanguages::Retold(textVal, line->text, textValLineID, language, line->textType);
}

/// The line may name this variable itself, or another one whose line does. Then it reads as it is.
std::string GVar::OriginalText() const {
    // The variables whose original text is being told at the moment. If the line of A names B and
    // the line of B names A, the second question for A finds it here and gets its current text,
    // which ends the circle.
    static std::vector<const GVar*> asked;
    if (!isSetByLine || Options::GetLanguage() == 0 || std::ranges::count(asked, this)) return textVal;
    asked.push_back(this);
    std::string text = LineIn(0);
    asked.pop_back();
    return text;
}

void GVar::TakeLine(int language) {
    // The line ID is passed by value, so it survives the reset that a new text causes in
    // setTextValue.
    if (isSetByLine) SetStringValue(LineIn(language), textValLineID);
}

// Only the two number fields are backed up, not texts, vectors or objects.
void GVar::BackupValue() {
    backupVal = val;
    backupFloatVal = floatVal;
}

void GVar::RestoreBackupValue() {
    // Written directly, not through the setters, so no change is reported.
    val = backupVal;
    floatVal = backupFloatVal;
}

int GVar::NumberFrom(const GVar& other) const {
    // Text that isn't a number counts as 0.
    if (other.type == VariableType::String)
        return Engine::wholePartOf(Engine::loneNumberOfText<double>(other.textVal).value_or(0));
    return other.type == VariableType::Float ? Engine::wholePartOf(other.floatVal) : other.val;
}

void GVar::CopyFromVariable(GVar& oldVar, VariableLocation oldLocation) {
    // A linked global may have a newer value elsewhere, so it is fetched before it is read.
    if (oldLocation == VariableLocation::Global) oldVar.Download(oldLocation);
    if (oldVar.HasTranslations() && oldVar.runtimeTranslations.empty()) oldVar.CreateRuntimeTranslations();
    switch (type) {
        case VariableType::String: {
            std::vector<std::string> translations;  // read first: it may be copied to itself
            // Reads the value in each language, which falls back to the original where a
            // translation is missing. From a pop-up this takes the chosen label only: "Red" with
            // its translations, not the whole set.
            for (size_t i = 0; oldVar.HasTranslations() && i < oldVar.runtimeTranslations.size(); ++i)
                translations.push_back(oldVar.GetValue(int(i) + 1));
            setTextValue(oldVar.GetValue());
            // A pop-up's line holds its whole set of labels and can't stand for the one that was
            // copied, so the text then has no line.
            textValLineID = oldVar.type == VariableType::String && oldVar.canTranslate ? oldVar.textValLineID : -1;
            isSetByLine = textValLineID >= 0 && oldVar.isSetByLine;
            // Put in place after setTextValue, which would have emptied them.
            runtimeTranslations = std::move(translations);
            break;
        }
        case VariableType::Float:
            if (oldVar.type == VariableType::String)
                setFloatValue(Engine::loneNumberOfText<float>(oldVar.textVal).value_or(0));
            else if (oldVar.type == VariableType::Boolean || oldVar.type == VariableType::Integer ||
                     oldVar.type == VariableType::PopUp)
                setFloatValue(float(oldVar.val));
            else
                setFloatValue(oldVar.floatVal);
            break;
        case VariableType::Boolean:
        case VariableType::Integer:
            // A changed Boolean is stored as a whole number, too, so both types share this path.
            setIntegerValue(NumberFrom(oldVar));
            runtimeTranslations.clear();
            break;
        case VariableType::PopUp:
            setIntegerValue(NumberFrom(oldVar));
            // If both have the same labels, they can share the translations.
            if (oldVar.type == VariableType::PopUp && oldVar.canTranslate &&
                oldVar.GetPopUpsString() == GetPopUpsString())
                runtimeTranslations = oldVar.runtimeTranslations;
            break;
        case VariableType::Vector3:
            setVector3Value(oldVar.vector3Val);
            break;
        case VariableType::SceneObject:
            setSceneObjectValue(oldVar.sceneObjectVal);
            break;
        case VariableType::AssetObject:
            setAssetObjectValue(oldVar.objectVal);
            break;
    }
}

void GVar::AssignPreset(const PresetValue& preset) {
    switch (type) {
        case VariableType::String:
            // The line is searched by the preset's text. If none is found, -1 leaves the text
            // without a line and so without translations.
            SetStringValue(preset.textVal, lineOf(*this, preset.textVal));
            break;
        case VariableType::Float:
            setFloatValue(preset.floatVal);
            break;
        case VariableType::Boolean:
        case VariableType::Integer:
        case VariableType::PopUp:
            setIntegerValue(preset.val);
            break;
        case VariableType::Vector3:
            setVector3Value(preset.vector3Val);
            break;
        case VariableType::SceneObject:
            setSceneObjectValue(preset.sceneObjectVal);
            break;
        case VariableType::AssetObject:
            setAssetObjectValue(preset.objectVal);
            break;
    }
}

// ---- Translation

/// Null if there is none in that language. Translations are looked up when needed, because variables are created before
/// the lines have been loaded.
const std::string* GVar::TranslationFor(int language) {
    if (language < 1 || !canTranslate) return nullptr;
    // An empty list is tried again at the next call, so lines that are loaded later are still
    // found.
    if (runtimeTranslations.empty()) CreateRuntimeTranslations();
    if (size_t(language) > runtimeTranslations.size() || runtimeTranslations[language - 1].empty()) return nullptr;
    // Points into the list, so it is good only until the translations are created again or
    // cleared.
    return &runtimeTranslations[language - 1];
}

std::string GVar::GetValue(int languageNumber) {
    switch (type) {
        case VariableType::Boolean:
            return val == 1 ? "True" : "False";
        case VariableType::Integer:
            return Engine::textOfNumber(val);
        case VariableType::String: {
            const std::string* translation = TranslationFor(languageNumber);
            return translation ? *translation : textVal;
        }
        case VariableType::Float:
            return Engine::textOfNumber(floatVal);
        case VariableType::PopUp:
            // Language 0 leads straight to the original labels.
            return GetPopUpForIndex(val, canTranslate ? languageNumber : 0);
        case VariableType::Vector3:
            return "(" + textOfVector(vector3Val, ", ") + ")";
        case VariableType::SceneObject:
            return nameOf(sceneObjectVal.get());
        case VariableType::AssetObject:
            return nameOf(objectVal.get());
    }
    return "";
}

std::string GVar::GetPopUpForIndex(int index, int language) {
    if (index < 0) return "";
    if (const std::string* translation = TranslationFor(language)) {
        // The translation covers the whole set: from "Rot]Blau", index 1 gives "Blau" and index 2
        // an empty text.
        const auto labels = Engine::split(*translation, betweenLabels);
        return size_t(index) < labels.size() ? std::string(labels[index]) : "";
    }
    // Shared labels take precedence over the variable's own. If the shared set is missing, the
    // result is empty and the own labels aren't used instead.
    if (popUpID >= 1) {
        const PopUpLabelData* shared = sharedLabels(popUpID);
        return shared ? shared->GetValue(index) : "";
    }
    return size_t(index) < popUps.size() ? popUps[index] : "";
}

int GVar::GetNumPopUpValues() const {
    if (popUpID <= 0) return int(popUps.size());
    const PopUpLabelData* shared = sharedLabels(popUpID);
    return shared ? shared->Length() : 0;
}

std::string GVar::GetPopUpsString() const {
    if (popUpID <= 0) return PopUpLabelData::Join(popUps);
    const PopUpLabelData* shared = sharedLabels(popUpID);
    return shared ? shared->GetPopUpsString() : "";
}

bool GVar::HasTranslations() const {
    return canTranslate && (type == VariableType::String || type == VariableType::PopUp);
}

void GVar::CreateRuntimeTranslations() {
    runtimeTranslations.clear();
    if (!HasTranslations()) return;
    int lineID = type == VariableType::String ? textValLineID : popUpsLineID;
    // Shared labels have a line of their own, which replaces the variable's. If they are missing
    // or can't be translated, no line is used.
    if (type == VariableType::PopUp && popUpID >= 1) {
        const PopUpLabelData* shared = sharedLabels(popUpID);
        lineID = shared && shared->CanTranslate() ? shared->LineID() : -1;
    }
    RuntimeLanguages& languages = KickStarter::runtimeLanguages();
    runtimeTranslations = languages.GetTranslations(lineID);
    // Only the gaps are filled, and translations that exist stay as they are. Entry 0 is asked for
    // as language 1.
    for (size_t i = 0; i < runtimeTranslations.size(); ++i)
        if (runtimeTranslations[i].empty())  // then the language's fallback counts
            runtimeTranslations[i] = languages.GetTranslation(GetTranslatableString(0), lineID, int(i) + 1);
}

std::string GVar::GetTranslatableString(int /*index*/) const {
    if (type == VariableType::String) return textVal;
    return type == VariableType::PopUp ? GetPopUpsString() : "";
}

int GVar::GetTranslationID(int /*index*/) const {
    return type == VariableType::String ? textValLineID : popUpsLineID;
}

// ---- Linked variables

void GVar::Upload(VariableLocation location, Variables* variables) {
    // Links concern only variables that aren't local. Options data is written by saving the
    // preferences, while for a custom script it is up to the listeners of the event to take the
    // value.
    if (location == VariableLocation::Local) return;
    if (link == VarLink::OptionsData) {
        Options::SavePrefs();
    } else if (link == VarLink::CustomScript) {
        EventManager::Call_OnUploadVariable(this, variables);
    }
}

void GVar::Download(VariableLocation location, Variables* variables) {
    // Only a custom script is asked for a value here; a variable linked to the options keeps what
    // it has.
    if (location == VariableLocation::Local || link != VarLink::CustomScript) return;
    EventManager::Call_OnDownloadVariable(this, variables);
}

bool GVar::IsGlobalVariable() const {
    const RuntimeVariables& all = KickStarter::runtimeVariables();
    // Decided by the address: the variable has to lie within the list of globals itself, so a copy
    // of a global one doesn't count. The list is checked first, because an empty one has no front
    // or back.
    return !all.globalVars.empty() && this >= &all.globalVars.front() && this <= &all.globalVars.back();
}

bool GVar::SaveTemplateReference() const {
    return type == VariableType::SceneObject &&
           sceneObjectSaveReferences == SceneObjectParameterReferences::ReferenceTemplate;
}

}
