/*
 * Holds what actions share: where control goes after one, how it is skipped, logged and copied,
 * and how its inputs get their values. A list hands itself over through AssignParentList, which
 * later supplies local variables, run parameters and the place named in logs. AssignValues then
 * fills the inputs, and the Assign functions choose between a parameter of the run and the value
 * stored in the action. Older single endings are turned into entries of endings by Upgrade, and
 * ActionEnd::Next turns an ending into an index in the list.
 */
#include "vekworks/actionlist/Action.h"

#include <algorithm>

#include "engine/core/FieldCopier.h"
#include "engine/core/Numbers.h"
#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/actionlist/ActionList.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/actionlist/ActionParameter.h"
#include "vekworks/actionlist/RuntimeActionList.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/ConstantID.h"
#include "vekworks/core/EngineVersionHandler.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/ActionsManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/options/Options.h"
#include "vekworks/variables/GlobalVariables.h"
#include "vekworks/variables/LocalVariables.h"
#include "vekworks/variables/Variables.h"

namespace Vek {

using Engine::textOfNumber;

namespace {
// Caps the further rounds in Skip. With the first round, an action is run and ended at most five
// times.
constexpr int mostParts = 4;  // parts of an action that run one after another, such as walking and then turning
}

// An action already under way is not started again, only ended. Each further Run is for an action
// that still reports isRunning after its last part was ended.
void Action::Skip() {
    if (!isRunning) Run();
    GoesOn().End();
    for (int more = 0; isRunning && more < mostParts; ++more) {  // it may turn after arriving
        Run();
        GoesOn().End();
    }
    // Cleared even when the cap stopped the loop, so a skipped action never stays marked as
    // running.
    isRunning = false;
}

// ---- Endings

ActionEnd::ActionEnd(Action* skipActionActual)
    : resultAction(ResultAction::Skip), skipAction(0), skipActionActual(skipActionActual) {}
ActionEnd::ActionEnd(Cutscene* linkedCutscene)
    : resultAction(ResultAction::RunCutscene), linkedCutscene(linkedCutscene) {}
// Shares its result with the Cutscene form; which of the two links is set tells them apart.
ActionEnd::ActionEnd(ActionListAsset* linkedAsset)
    : resultAction(ResultAction::RunCutscene), linkedAsset(linkedAsset) {}

// Gives the index to go on with, or -1 when this ending does not lead to another action of the
// list. Continue at index 4 of a list of five gives 5, so the caller has to compare the result
// with the size.
int ActionEnd::Next(const std::vector<std::shared_ptr<Action>>& actions, int index) const {
    if (resultAction == ResultAction::Continue) return index + 1;
    if (resultAction != ResultAction::Skip) return -1;
    const Action* target = skipActionActual;
    const auto found = std::ranges::find(actions, target, &std::shared_ptr<Action>::get);
    // The linked action wins over the number, so a skip still finds its target after actions have
    // moved. Without a link, or with one to an action outside this list, skipAction is used, and a
    // negative one becomes 0. Testing target keeps a null link from matching an empty entry.
    return target && found != actions.end() ? int(found - actions.begin()) : std::max(skipAction, 0);
}

namespace {

ActionEnd legacyEnding(ResultAction result, int skipAction, Action* skipActionActual, Cutscene* linkedCutscene,
                       ActionListAsset* linkedAsset) {
    // All five values are carried over whatever the result is; Next reads only those its result
    // needs.
    ActionEnd ending;
    ending.resultAction = result;
    ending.skipAction = skipAction;
    ending.skipActionActual = skipActionActual;
    ending.linkedCutscene = linkedCutscene;
    ending.linkedAsset = linkedAsset;
    return ending;
}

}

void Action::Upgrade() {
    // Does nothing when endings are already there or the marker is set, so repeated calls add no
    // second ending.
    if (skipAction == upgraded || !endings.empty()) return;
    endings.push_back(legacyEnding(endAction, skipAction, skipActionActual, linkedCutscene, linkedAsset));
    // The marker overwrites the old number, so it may be written only after legacyEnding has read
    // it.
    skipAction = upgraded;
}

void ActionCheck::Upgrade() {
    if (skipActionTrue == upgraded || !endings.empty()) return;
    // Order matters: the ending for true becomes entry 0 and the one for a failed check entry 1.
    // The marker in skipActionTrue stands for both.
    endings.push_back(
        legacyEnding(resultActionTrue, skipActionTrue, skipActionTrueActual, linkedCutsceneTrue, linkedAssetTrue));
    endings.push_back(
        legacyEnding(resultActionFail, skipActionFail, skipActionFailActual, linkedCutsceneFail, linkedAssetFail));
    skipActionTrue = upgraded;
}

void Action::SetOutputs(const std::vector<ActionEnd>& newEndings) {
    endings = newEndings;
    // Surplus endings are reported but kept: three endings on an action with two sockets stay
    // three.
    if (int(endings.size()) > NumSockets())
        LogWarning("Ending mismatch - setting " + textOfNumber(endings.size()) + " outputs for Action, but only " +
                   textOfNumber(NumSockets()) + " are supported");
}

// ---- Logging

std::string Action::Place() const {
    if (!parentList) return type().name;
    const ActionListAsset* asset = parentList->AssetSource();
    // An action run from an asset is placed by that asset rather than by the list running it. The
    // cast gives both branches one common type.
    return VekDebug::PlaceOf(asset ? static_cast<const Engine::Object*>(asset) : parentList.get()) + ", action " +
           textOfNumber(parentList->IndexOf(this)) + ", " + type().name;
}

void Action::Log(const std::string& message, Engine::Object* context) const {
    // The action itself is the context unless another is given. The cast is needed because the
    // context is passed as a non-const object.
    VekDebug::Log(message, context ? context : const_cast<Action*>(this));
}
void Action::LogWarning(const std::string& message, Engine::Object* context) const {
    VekDebug::LogWarning(message, context ? context : const_cast<Action*>(this));
}
void Action::LogError(const std::string& message, Engine::Object* context) const {
    VekDebug::LogError(message, context ? context : const_cast<Action*>(this));
}

void Action::PrintComment(ActionList* actionList, ActionListAsset* actionListAsset) {
    if (!actionList || comment.empty()) return;
    std::string text =
        AdvGame::ConvertTokens(comment, Options::GetLanguage(), nullptr, actionList->RunParameters());
    text += "\n(From Action '(" + textOfNumber(actionList->IndexOf(this)) + ") " +
            ActionsManager::GetActionTypeLabel(this) + "' in ActionList ";
    // The quote opened here is closed in the last call, giving for example "(From Action '(2)
    // Label' in ActionList asset 'Intro')".
    text += actionListAsset ? "asset '" + actionListAsset->name() : "'" + actionList->object().name();
    Engine::Object* context = actionList;
    if (actionListAsset) context = actionListAsset;
    VekDebug::Log(text + "')", context);
}

// ---- Creation

std::shared_ptr<Action> Action::CreateNew(std::string_view className) {
    // Returns null for an unknown name, for a class without a make function, and for a class that
    // is not an Action.
    const Engine::Class* type = Engine::Classes::all().find(className);
    std::shared_ptr<Engine::Object> made(type && type->make ? type->make() : nullptr);
    return std::dynamic_pointer_cast<Action>(made);
}

std::vector<std::shared_ptr<Action>> Action::CopyAll(const std::vector<std::shared_ptr<Action>>& originals) {
    std::vector<std::shared_ptr<Action>> copies;
    // All copies are made before any field is filled, so action 0 can link to the copy of action
    // 3. Empty entries stay empty, which keeps every index the same in both lists.
    for (const auto& original : originals) copies.push_back(original ? CreateNew(original->type().name) : nullptr);
    // Links to an action of the list are redirected to its copy at the same index; for other
    // targets this gives null.
    const Engine::FieldCopier copier{[&](Engine::Object* target) -> Engine::Object* {
        for (size_t i = 0; i < originals.size(); ++i)
            if (originals[i].get() == target) return copies[i].get();
        return nullptr;
    }};
    for (size_t i = 0; i < originals.size(); ++i) {
        if (!copies[i]) continue;
        const Engine::Class& kind = originals[i]->type();
        copier.copy(kind.cast(copies[i].get()), kind.cast(originals[i].get()), kind.fields());
        copies[i]->isAssetFile = originals[i]->isAssetFile;
    }
    return copies;
}

// ---- Resolving values

void Action::AssignParentList(ActionList* list) {
    if (parentList != list) parentList = list;
    // Set anew for each list, so an action shared between lists follows the one it was last given
    // to. A null list leaves the flag as it was.
    if (list) isAssetFile = dynamic_cast<const RuntimeActionList*>(list);  // lists of scenes can share it
}

void Action::AssignValues(ActionParameters* parameters) {
    // Looked up on the first call and kept for later ones.
    if (!inputs) inputs = &ActionInputs::of(*this);
    inputs->Assign(*this, parameters);
    // Runs last, so an action's own AssignValues sees inputs that already have their values for
    // this run.
    AssignValues();
}

LocalVariables* Action::localVariables() const {
    // The variables belonging to the list's object come first, the current ones from KickStarter
    // only if it has none.
    LocalVariables* found =
        parentList ? EngineVersionHandler::GetLocalVariablesOfObject(&parentList->object()) : nullptr;
    return found ? found : KickStarter::localVariables();
}

std::string Action::ConvertTokens(const std::string& text, ActionParameters* parameters) const {
    // Parameters passed in win over those of the running list; without a parent list they may stay
    // null.
    if (!parameters && parentList) parameters = parentList->RunParameters();
    return AdvGame::ConvertTokens(text, Options::GetLanguage(), localVariables(), parameters);
}

ActionParameter* Action::GetParameterWithID(ActionParameters* parameters, int id) {
    // A negative id means that no parameter is linked. The result points into the given
    // parameters, so it must not outlive them.
    if (!parameters || id < 0) return nullptr;
    for (ActionParameter& parameter : *parameters)
        if (parameter.ID == id) return &parameter;
    return nullptr;
}

namespace {

/// The parameter with this id, if it has one of these types.
template <class... Kind>
ActionParameter* find(ActionParameters* parameters, int id, Kind... kinds) {
    // A parameter of another type counts as not found. If id 3 is a Float, AssignInteger gets null
    // and keeps the field.
    ActionParameter* found = Action::GetParameterWithID(parameters, id);
    return found && ((found->parameterType == kinds) || ...) ? found : nullptr;
}

using Type = ParameterType;

}

int Action::AssignInteger(ActionParameters* parameters, int parameterID, int field) {
    // A PopUp parameter keeps its choice as a number in intValue, so it can serve as an integer
    // too.
    const ActionParameter* found = find(parameters, parameterID, Type::Integer, Type::PopUp);
    return found ? found->intValue : field;
}
float Action::AssignFloat(ActionParameters* parameters, int parameterID, float field) {
    const ActionParameter* found = find(parameters, parameterID, Type::Float);
    return found ? found->floatValue : field;
}
std::string Action::AssignString(ActionParameters* parameters, int parameterID, const std::string& field) {
    const ActionParameter* found = find(parameters, parameterID, Type::String, Type::PopUp);
    return found ? found->GetValueAsString() : field;
}
int Action::AssignLine(ActionParameters* parameters, int parameterID, int lineID, const std::string& text) {
    if (!find(parameters, parameterID, Type::String, Type::PopUp)) return lineID;
    const SpeechLine* line = KickStarter::speechManager().GetLine(lineID);
    return !line || line->text == text ? lineID : -1;
}
BoolValue Action::AssignBoolean(ActionParameters* parameters, int parameterID, BoolValue field) {
    const ActionParameter* found = find(parameters, parameterID, Type::Boolean);
    if (!found) return field;
    // Only 1 counts as true; 0 and all other numbers give False.
    return found->intValue == 1 ? BoolValue::True : BoolValue::False;
}
Engine::Vector3 Action::AssignVector3(ActionParameters* parameters, int parameterID, Engine::Vector3 field) {
    const ActionParameter* found = find(parameters, parameterID, Type::Vector3);
    return found ? found->vector3Value : field;
}
int Action::AssignVariableID(ActionParameters* parameters, int parameterID, int field) {
    const ActionParameter* found = find(parameters, parameterID, Type::GlobalVariable, Type::LocalVariable);
    return found ? found->intValue : field;
}
int Action::AssignInvItemID(ActionParameters* parameters, int parameterID, int field) {
    const ActionParameter* found = find(parameters, parameterID, Type::InventoryItem);
    return found ? found->intValue : field;
}
int Action::AssignDocumentID(ActionParameters* parameters, int parameterID, int field) {
    const ActionParameter* found = find(parameters, parameterID, Type::Document);
    return found ? found->intValue : field;
}
GVar* Action::AssignVariable(ActionParameters* parameters, int parameterID, GVar* field) {
    // No type is checked here: any parameter with this id decides, even if its GetVariable gives
    // null.
    const ActionParameter* found = GetParameterWithID(parameters, parameterID);
    return found ? found->GetVariable() : field;
}
Variables* Action::AssignVariablesComponent(ActionParameters* parameters, int parameterID, Variables* field) {
    const ActionParameter* found = find(parameters, parameterID, Type::ComponentVariable);
    return found ? found->variables.get() : field;
}

RuntimeVariable Action::AssignVariable(ActionParameters* parameters, int parameterID, VariableLocation location,
                                       int variableID, Variables* variables, int variablesConstantID) const {
    switch (location) {
        case VariableLocation::Global:
            return {GlobalVariables::GetVariable(AssignVariableID(parameters, parameterID, variableID), true)};
        case VariableLocation::Local:
            // Actions run from an asset get an empty result for local variables.
            if (isAssetFile) return {};
            return {LocalVariables::GetVariable(AssignVariableID(parameters, parameterID, variableID),
                                                localVariables())};
        case VariableLocation::Component: {
            // The component is resolved first, because the stored variableID is looked up in it. A
            // linked parameter can then replace both the variable and the component.
            Variables* component = AssignFile(variablesConstantID, variables);
            GVar* variable = component ? component->GetVariable(variableID) : nullptr;
            return {AssignVariable(parameters, parameterID, variable),
                    AssignVariablesComponent(parameters, parameterID, component)};
        }
    }
    return {};
}

Player* Action::AssignPlayer(int playerID, ActionParameters* parameters, int playerParameterID) {
    playerID = AssignInteger(parameters, playerParameterID, playerID);
    SettingsManager& settings = KickStarter::settingsManager();
    // Without player switching the id is ignored, even one from a parameter. A negative id also
    // means the current player.
    if (settings.playerSwitching == PlayerSwitching::DoNotAllow || playerID < 0) return KickStarter::player();
    if (const PlayerPrefab* prefab = settings.GetPlayerPrefab(playerID)) return prefab->GetSceneInstance();
    VekDebug::LogWarning("No Player template found with ID = " + textOfNumber(playerID));
    // An unknown id gives null rather than falling back to the current player.
    return nullptr;
}

Engine::Object* Action::AssignObject(ActionParameters* parameters, int parameterID, Engine::Object* field,
                                     const Engine::Class& type) {
    const ActionParameter* found = find(parameters, parameterID, Type::EngineObject);
    if (!found) return field;
    Engine::Asset* object = found->objectValue;
    // A linked parameter with no object gives null, not the field; only an object of the wrong
    // class brings a warning.
    if (!object || type.cast(object)) return object;
    VekDebug::LogWarning("Cannot convert " + object->name() + " to type '" + type.name + "'");
    return nullptr;
}

Engine::Object* Action::AssignFile(ActionParameters* parameters, int parameterID, int constantID,
                                   Engine::Object* field, const Engine::Class& type) {
    const ActionParameter* found = find(parameters, parameterID, Type::ComponentVariable, Type::SceneObject);
    if (!found) {
        // Without a parameter the object found by constantID comes first, and field is used only
        // when none is found.
        Engine::Object* numbered = ConstantID::GetComponent(constantID, type);
        return numbered ? numbered : field;
    }
    // Variables that are set decide alone: the result is null if their object has no part of this
    // type.
    if (found->parameterType == Type::ComponentVariable)
        return found->variables ? found->variables->object().get(type) : field;
    // For a scene object intValue holds a constant ID, tried before the direct reference.
    if (Engine::Object* numbered = ConstantID::GetComponent(found->intValue, type)) return numbered;
    // Only when a Transform is asked for does a set field come before the parameter's sceneObject.
    if (field && &type == &Engine::classOf<Engine::Transform>()) return field;
    if (!found->sceneObject) return nullptr;
    Engine::Object* part = found->sceneObject->get(type);
    if (!part)
        VekDebug::LogWarning(
            std::string("No ") + type.name + " component attached to " + found->sceneObject->name() + "!",
            found->sceneObject);
    return part;
}

}
