/*
 * Pairs each record type with the component that fills it. RememberRecord is given the record as
 * its parameter, and the components override Save to fill it and Load to apply it. Where there is
 * a startState, onCreated applies it. Records hold text, numbers and flags rather than pointers,
 * so objects are named by their constant IDs and looked up on loading.
 */
#pragma once
#include "vekworks/save/remember/NPCData.h"
#include "vekworks/save/remember/RememberRecord.h"

// Components that save the state of another component on the same object. `startState` is only for the beginning.
namespace Vek {

// Declarations are enough here, since the header uses only a pointer to Hotspot; the .cpp includes
// the full types.
class ActionList;
class Hotspot;

class NameData : public RememberData {
public:
    FIELD(SavedText, newName);
};
class RememberName : public RememberRecord<NameData> {
public:
    COMPONENT(RememberName)

private:
    void Save(NameData& data) override;
    void Load(const NameData& data) override;
};

class ActionListParamData : public RememberData {
public:
    FIELD(SavedText, paramData);
};
class RememberActionListParameters : public RememberRecord<ActionListParamData> {
public:
    COMPONENT(RememberActionListParameters)
    std::string SaveData() override;  // "" if there is no list

private:
    void Save(ActionListParamData& data) override;
    void Load(const ActionListParamData& data) override;
};

class ColliderData : public RememberData {
public:
    FIELD(bool, isOn);
};
/// Whether the object's collider is enabled.
class RememberCollider : public RememberRecord<ColliderData> {
public:
    COMPONENT(RememberCollider)
    FIELD(Vek_OnOff, startState, Vek_OnOff::On);
    void onCreated() override;

private:
    void Save(ColliderData& data) override;
    void Load(const ColliderData& data) override;
};

class TriggerData : public RememberData {
public:
    FIELD(bool, isOn);
};
// The trigger itself is turned on or off at the start, but its colliders are what is saved and
// restored.
class RememberTrigger : public RememberRecord<TriggerData> {
public:
    COMPONENT(RememberTrigger)
    FIELD(Vek_OnOff, startState, Vek_OnOff::On);
    void onCreated() override;

private:
    void Save(TriggerData& data) override;
    void Load(const TriggerData& data) override;
};

class ContainerData : public RememberData {
public:
    // Older saves stored the items here.
    FIELD(SavedText, _linkedIDs);
    // Matched to _linkedIDs by index.
    FIELD(SavedText, _counts);
    FIELD(SavedText, _IDs);
    // The whole collection as one text; used only if _linkedIDs is empty.
    FIELD(SavedText, collectionData);
};
class RememberContainer : public RememberRecord<ContainerData> {
public:
    COMPONENT(RememberContainer)

private:
    void Save(ContainerData& data) override;
    void Load(const ContainerData& data) override;
};

class HotspotData : public RememberData {
public:
    FIELD(bool, isOn);
    // "1|1,0|0" means that examine and the first use button are enabled.
    FIELD(SavedText, buttonStates);
    // Belongs to hotspotName, and isn't applied if that is empty.
    FIELD(int, displayLineID);
    FIELD(SavedText, hotspotName);
};
class RememberHotspot : public RememberRecord<HotspotData> {
public:
    COMPONENT(RememberHotspot)
    FIELD(Vek_OnOff, startState, Vek_OnOff::On);
    void onCreated() override;

private:
    void Save(HotspotData& data) override;
    void Load(const HotspotData& data) override;
};

// Saves a character's placement and the NPC's own data, and whether its hotspot is on. The hotspot
// is left to RememberHotspot if the object has one.
class RememberNPC : public RememberRecord<NPCData> {
public:
    COMPONENT(RememberNPC)
    FIELD(Vek_OnOff, startState, Vek_OnOff::On);
    void onCreated() override;

private:
    Hotspot* OwnHotspot() const;  // null if another component saves it
    void Save(NPCData& data) override;
    void Load(const NPCData& data) override;
};

class NavMesh2DData : public RememberData {
public:
    // Constant IDs of the objects that make the holes; those without one aren't listed.
    FIELD(SavedText, _linkedIDs);
};
/// The holes in the scene's ground.
class RememberNavMesh2D : public RememberRecord<NavMesh2DData> {
public:
    COMPONENT(RememberNavMesh2D)

private:
    void Save(NavMesh2DData& data) override;
    void Load(const NavMesh2DData& data) override;
};

class VariablesData : public RememberData {
public:
    FIELD(SavedText, variablesData, "");
};
// Saves the variables kept in the object's own Variables component, not global ones.
class RememberVariables : public RememberRecord<VariablesData> {
public:
    COMPONENT(RememberVariables)

private:
    void Save(VariablesData& data) override;
    void Load(const VariablesData& data) override;
};

class ConversationData : public RememberData {
public:
    // One entry per option, by index.
    FIELD(SavedText, _optionStates);
    FIELD(SavedText, _optionLocks);
    FIELD(SavedText, _optionChosens);
    // A single number for the whole conversation, unlike the lists around it.
    FIELD(int, lastOption);
    // Labels are saved too, so changes made to them during the game are restored.
    FIELD(SavedText, _optionLabels);
    FIELD(SavedText, _optionLineIDs);
};
/// Which options are on, and which have been chosen.
class RememberConversation : public RememberRecord<ConversationData> {
public:
    COMPONENT(RememberConversation)

private:
    void Save(ConversationData& data) override;
    void Load(const ConversationData& data) override;
};

}
