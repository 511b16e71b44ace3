/*
 * Lets an action list switch a whole hotspot or one of its buttons on and off, test whether a
 * button is enabled, and give a hotspot a new name. The target is declared the same way
 * throughout, as an OBJECT with constantID, parameterID and runtimeHotspot. The actions that
 * change something do it in Run, while the check supplies CheckCondition and leaves the rest to
 * ActionCheck.
 */
#pragma once
#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/save/remember/Remember.h"

// Actions on hotspots and their interactions. `number` is an index into the hotspot's use or inventory buttons. Its
// only Examine button needs none.
namespace Vek {

class ActionHotspotEnable final : public Action {
public:
    ACTION(ActionHotspotEnable, Hotspot, "Enable or disable",
           "Turns a Hotspot on or off. To record the state of a Hotspot in save games, be sure to add the "
           "RememberHotspot script to the Hotspot in question.")
    OBJECT(Hotspot, hotspot, constantID, parameterID, runtimeHotspot);
    // CreateNew doesn't take this field, so code that wants the children included sets it on the
    // action it gets back.
    FIELD(bool, affectChildren);  // also enables or disables hotspots on its children
    FIELD(ChangeType, changeType, ChangeType::Enable);
    FACTORY(CreateNew, hotspot, changeType)

    float Run() override;
    bool ChangesScene() const override { return true; }

private:
    // Takes the hotspot as an argument, so the same changeType can be applied to the chosen
    // hotspot and to others. It is const because the action itself doesn't change.
    void DoChange(Hotspot& changed) const;
};

class ActionInteraction final : public Action {
public:
    ACTION(ActionInteraction, Hotspot, "Change interaction",
           "Enables and disables individual Interactions on a Hotspot.")
    OBJECT(Hotspot, hotspot, constantID, parameterID, runtimeHotspot);
    FIELD(InteractionType, interactionType, InteractionType::Use);
    FIELD(ChangeType, changeType, ChangeType::Enable);
    FIELD(int, number);
    FACTORY(CreateNew, hotspot, changeType, interactionType, number)

    float Run() override;
};

class ActionInteractionCheck final : public ActionCheck {
public:
    ACTION(ActionInteractionCheck, Hotspot, "Check interaction enabled",
           "Checks the enabled state of individual Interactions on a Hotspot.")
    OBJECT(Hotspot, hotspot, constantID, parameterID, runtimeHotspot);
    // Together with number this addresses a button in the same way as in ActionInteraction, so
    // equal values refer to the same button in both.
    FIELD(InteractionType, interactionType, InteractionType::Use);
    FIELD(int, number);
    FACTORY(CreateNew, hotspot, interactionType, number)

    bool CheckCondition() override;
};

class ActionRename final : public Action, public ITranslatable {
public:
    ACTION(ActionRename, Hotspot, "Rename", "Renames a Hotspot, or an NPC with a Hotspot component.")
    OBJECT(Hotspot, hotspot, constantID, parameterID, runtimeHotspot);
    INPUT(std::string, newName, newNameParameterID);
    FIELD(int, lineID, -1);
    FACTORY(CreateNew, hotspot, newName, lineID)

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    bool ChangesScene() const override { return isForgotten(runtimeHotspot); }
    // The action has a single text, so the index is ignored here and in the two methods below.
    std::string GetTranslatableString(int /*index*/) const override { return newName; }
    int GetTranslationID(int /*index*/) const override { return lineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Hotspot; }

private:
    int runtimeLineID = -1;
};

}
