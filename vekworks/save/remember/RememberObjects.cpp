/*
 * Copies the state of components into records and back: names, parameters, colliders, containers,
 * hotspots, characters, ground, variables and conversations. The onCreated methods apply
 * startState, and Load later replaces it with what was saved. Mostly, a component that is missing
 * makes Save and Load do nothing. Lists are stored as text and matched by index on loading, so
 * reordering buttons or options in a scene gives saved states to the wrong ones.
 */
#include "vekworks/save/remember/RememberObjects.h"

#include "engine/core/ClassOf.h"
#include "engine/core/Split.h"
#include "engine/shapes/Shapes.h"
#include "vekworks/character/NPC.h"
#include "vekworks/core/Colliders.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/Vek_Trigger.h"
#include "vekworks/inventory/Container.h"
#include "vekworks/managers/SettingsLayer.h"
#include "vekworks/navigation/NavMeshBase.h"
#include "vekworks/save/SaveSystem.h"
#include "vekworks/save/remember/Placement.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/variables/Variables.h"

namespace Vek {

namespace {

// For components with TurnOn and TurnOff; Colliders::turn is used where only the object's
// colliders are meant.
template <class T>
void turn(T& component, bool on) {
    if (on)
        component.TurnOn();
    else
        component.TurnOff();
}

}

// ---- Names and parameters

void RememberName::Save(NameData& data) {
    data.newName = object().name();
}
void RememberName::Load(const NameData& data) {
    object().setName(data.newName.text());
}

// Writes no record at all without a list, which also lets Save use the list unchecked.
std::string RememberActionListParameters::SaveData() {
    return get<ActionList>() ? RememberRecord::SaveData() : "";
}
void RememberActionListParameters::Save(ActionListParamData& data) {
    // Needs an action list; SaveData makes sure of it before it calls the base class.
    data.paramData = get<ActionList>()->GetParameterData();
}
void RememberActionListParameters::Load(const ActionListParamData& data) {
    if (ActionList* list = get<ActionList>()) list->SetParameterData(data.paramData);
}

// ---- Colliders

void RememberCollider::onCreated() {
    Colliders::turn(*this, startState == Vek_OnOff::On);
}
void RememberCollider::Save(ColliderData& data) {
    data.isOn = Colliders::areOn(*this);
}
void RememberCollider::Load(const ColliderData& data) {
    Colliders::turn(*this, data.isOn);
}

void RememberTrigger::onCreated() {
    if (auto* trigger = get<Vek_Trigger>()) turn(*trigger, startState == Vek_OnOff::On);
}
void RememberTrigger::Save(TriggerData& data) {
    // Read from the colliders rather than from the trigger, and Load sets it the same way.
    data.isOn = Colliders::areOn(*this);
}
void RememberTrigger::Load(const TriggerData& data) {
    Colliders::turn(*this, data.isOn);
}

// ---- Containers

void RememberContainer::Save(ContainerData& data) {
    const auto* container = get<Container>();
    if (!container) return;
    // The older fields must be empty, because Load takes any text in _linkedIDs as a sign of an
    // older save and then ignores collectionData.
    data._linkedIDs = data._counts = data._IDs = "";
    data.collectionData = container->InvCollection()->GetSaveData();
}

void RememberContainer::Load(const ContainerData& data) {
    auto* container = get<Container>();
    if (!container) return;
    const auto ids = ConstantID::StringToIntArray(data._linkedIDs);
    const auto counts = ConstantID::StringToIntArray(data._counts);
    // A newer save, or an older one without items. With no collectionData either, the container is
    // emptied.
    if (data._linkedIDs.empty()) {
        container->setInvCollection(data.collectionData.empty() ? std::make_shared<InvCollection>()
                                                                : InvCollection::LoadData(data.collectionData));
    } else if (ids && counts) {
        // Older saves hold item IDs and counts as two lists: IDs 4 and 7 with counts 1 and 3 add
        // item 4 once and item 7 three times. An ID without a count is dropped. If either list
        // can't be read, the container stays as it is.
        container->setInvCollection(std::make_shared<InvCollection>());
        for (size_t i = 0; i < std::min(ids->size(), counts->size()); ++i) container->Add((*ids)[i], (*counts)[i]);
    }
}

// ---- Hotspots. "1|1,0|0" says which buttons are enabled: examine, then use, then inventory buttons.

namespace {

// The examine button takes part only in this interaction method; with others, its place is filled
// with "0" and skipped on loading.
bool hasExamineButton() {
    return KickStarter::settingsManager().interactionMethod == Vek_InteractionMethod::ContextSensitive;
}

const char* stateOf(const Button& button) {
    return button.isDisabled ? "0" : "1";
}

// No buttons give "0" rather than an empty text, so each part between the bars has something in
// it. Two buttons, the second disabled, give "1,0".
std::string statesOf(const std::vector<Button>& buttons) {
    return buttons.empty() ? "0" : Engine::joined(buttons, ",", stateOf);
}

std::string statesOf(const Hotspot& hotspot) {
    // The first piece is made a std::string so that the + signs join text; two plain literals
    // can't be added. All three parts are written even if an interaction isn't provided, which
    // keeps their positions fixed.
    return std::string(hotspot.provideLookInteraction && hasExamineButton() ? stateOf(hotspot.lookButton) : "0") +
           "|" + (hotspot.provideUseInteraction ? statesOf(hotspot.useButtons) : "0") + "|" +
           (hotspot.provideInvInteraction ? statesOf(hotspot.invButtons) : "0");
}

void setStates(std::vector<Button>& buttons, std::string_view text) {
    const auto states = Engine::split(text, ',');
    // Anything but "1" disables the button. Buttons without a saved state, such as a third one
    // when the text is "1,0", stay as they are.
    for (size_t i = 0; i < std::min(buttons.size(), states.size()); ++i) buttons[i].isDisabled = states[i] != "1";
}

void setStates(Hotspot& hotspot, const std::string& text) {
    // Without saved states, all buttons keep their present state instead of being disabled.
    if (text.empty()) return;
    const auto parts = Engine::split(text, '|');
    // Uses the same conditions as statesOf, so that a "0" which only fills a place doesn't disable
    // a button.
    if (hotspot.provideLookInteraction && hasExamineButton()) hotspot.lookButton.isDisabled = parts[0] != "1";
    if (hotspot.provideUseInteraction && parts.size() > 1) setStates(hotspot.useButtons, parts[1]);
    if (hotspot.provideInvInteraction && parts.size() > 2) setStates(hotspot.invButtons, parts[2]);
}

}

void RememberHotspot::onCreated() {
    if (auto* hotspot = get<Hotspot>()) turn(*hotspot, startState == Vek_OnOff::On);
}

void RememberHotspot::Save(HotspotData& data) {
    const auto* hotspot = get<Hotspot>();
    if (!hotspot) return;
    data.isOn = hotspot->IsOn();
    data.buttonStates = statesOf(*hotspot);
    // The name is saved with its line ID, and Load sets both together.
    data.hotspotName = hotspot->GetName(0);
    data.displayLineID = hotspot->displayLineID;
}

void RememberHotspot::Load(const HotspotData& data) {
    // Done before looking for the hotspot, so the object changes layer even if it has none.
    placeOnLayer(object(), data.isOn ? &SettingsManager::hotspotLayer : &SettingsManager::deactivatedLayer);
    auto* hotspot = get<Hotspot>();
    if (!hotspot) return;
    turn(*hotspot, data.isOn);
    setStates(*hotspot, data.buttonStates);
    // An empty name means that none was saved, and the hotspot keeps its own.
    if (!data.hotspotName.empty()) hotspot->SetName(data.hotspotName, data.displayLineID);
    // Comes last, when the hotspot and its buttons have their restored states.
    hotspot->ResetMainIcon();
}

// ---- Characters

Hotspot* RememberNPC::OwnHotspot() const {
    // If the object also has a RememberHotspot, that one decides whether the hotspot is on.
    // Otherwise both would set it, and the result would depend on which came last.
    return get<RememberHotspot>() ? nullptr : get<Hotspot>();
}

void RememberNPC::onCreated() {
    if (Hotspot* hotspot = OwnHotspot()) turn(*hotspot, startState == Vek_OnOff::On);
}

void RememberNPC::Save(NPCData& data) {
    // Saved even if RememberHotspot looks after the hotspot; Load then ignores it.
    if (const auto* hotspot = get<Hotspot>()) data.isOn = hotspot->IsOn();
    savePlacement(data, object());
    // The NPC gets the record after the placement has been written, so whatever it changes there
    // stands.
    if (auto* npc = get<NPC>()) npc->SaveData(data);
}

void RememberNPC::Load(const NPCData& data) {
    if (Hotspot* hotspot = OwnHotspot()) turn(*hotspot, data.isOn);
    // World space, as in Save. The NPC's own data follows, so that it is applied with the
    // character already in its place.
    loadPlacement(data, object());
    if (auto* npc = get<NPC>()) npc->LoadData(data);
}

// ---- Ground

void RememberNavMesh2D::Save(NavMesh2DData& data) {
    const auto* ground = get<NavigationMesh>();
    if (!ground) return;
    std::vector<int> ids;
    for (const auto& hole : ground->polygonColliderHoles) {
        if (!hole) continue;
        // An ID of 0 means that the object has none. Such a hole couldn't be found again, so it is
        // left out with a warning, and the others are still saved.
        if (const int id = Serializer::GetConstantID(&hole->object(), false))
            ids.push_back(id);
        else
            VekDebug::LogWarning("Cannot save " + object().name() + "'s holes because " + hole->object().name() +
                                     " has no Constant ID!",
                                 this);
    }
    data._linkedIDs = ConstantID::ArrayToString(ids);
}

void RememberNavMesh2D::Load(const NavMesh2DData& data) {
    auto* ground = get<NavigationMesh>();
    if (!ground) return;
    // The present holes go first, or those made since the save would remain beside the restored
    // ones.
    ground->polygonColliderHoles.clear();
    const SceneSettings* scene = KickStarter::sceneSettings();
    // Only the ground that the scene is using is reset, and this has to happen before holes are
    // added again.
    if (scene && scene->navMesh == ground) ground->ResetHoles();
    // If the text can't be read, it counts as an empty list and the ground is left without holes.
    for (const int id : ConstantID::StringToIntArray(data._linkedIDs).value_or(std::vector<int>()))
        ground->AddHole(ConstantID::GetComponent<Engine::PolygonShape>(id, object().scene(), true));
}

// ---- Variables

void RememberVariables::Save(VariablesData& data) {
    auto* variables = get<Variables>();
    if (!variables) return;
    // Each variable is downloaded first, so that the text is made from up-to-date values.
    for (GVar& variable : variables->vars) variable.Download(VariableLocation::Component, variables);
    data.variablesData = SaveSystem::CreateVariablesData(variables->vars, false, VariableLocation::Component);
}

void RememberVariables::Load(const VariablesData& data) {
    auto* variables = get<Variables>();
    if (!variables) return;
    // The reverse of Save: values are read into the variables first, then uploaded. The backup is
    // made last, so that it is taken from the loaded value.
    SaveSystem::UnloadVariablesData(data.variablesData, variables->vars, false, VariableLocation::Component);
    for (GVar& variable : variables->vars) {
        variable.Upload(VariableLocation::Component, variables);
        variable.BackupValue();
    }
}

// ---- Conversations

namespace {

// Collects one field of every option into a list, chosen by a pointer to member, so the same
// function serves bools, numbers and labels.
template <class T>
std::string textOfEach(const std::vector<ButtonDialog>& options, T ButtonDialog::*field) {
    std::vector<T> values;
    for (const ButtonDialog& option : options) values.push_back(option.*field);
    return ConstantID::ArrayToString(values);
}

// The counterpart of textOfEach. Without values, as when the text can't be read, nothing changes.
// If three values were saved and there are now four options, the fourth keeps its own.
template <class T>
void setEach(std::vector<ButtonDialog>& options, T ButtonDialog::*field,
             const std::optional<std::vector<T>>& values) {
    for (size_t i = 0; values && i < std::min(options.size(), values->size()); ++i)
        options[i].*field = (*values)[i];
}

}

void RememberConversation::Save(ConversationData& data) {
    const auto* conversation = get<Conversation>();
    if (!conversation) return;
    // Each field has a list of its own. An option is put together again from the entries at the
    // same index, so all five must be written from the same options in the same order.
    data._optionStates = textOfEach(conversation->options, &ButtonDialog::isOn);
    data._optionLocks = textOfEach(conversation->options, &ButtonDialog::isLocked);
    data._optionChosens = textOfEach(conversation->options, &ButtonDialog::hasBeenChosen);
    data._optionLabels = textOfEach(conversation->options, &ButtonDialog::label);
    data._optionLineIDs = textOfEach(conversation->options, &ButtonDialog::lineID);
    data.lastOption = conversation->lastOption;
}

void RememberConversation::Load(const ConversationData& data) {
    auto* conversation = get<Conversation>();
    if (!conversation) return;
    auto& options = conversation->options;
    // The type read here must match the field's: setEach deduces T from both arguments and won't
    // compile if they differ.
    setEach(options, &ButtonDialog::isOn, ConstantID::StringToBoolArray(data._optionStates));
    setEach(options, &ButtonDialog::isLocked, ConstantID::StringToBoolArray(data._optionLocks));
    setEach(options, &ButtonDialog::hasBeenChosen, ConstantID::StringToBoolArray(data._optionChosens));
    setEach(options, &ButtonDialog::label, ConstantID::StringToStringArray(data._optionLabels));
    setEach(options, &ButtonDialog::lineID, ConstantID::StringToIntArray(data._optionLineIDs));
    conversation->lastOption = data.lastOption;
}

}
