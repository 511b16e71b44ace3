/*
 * Declares the actions that alter an object's look or call its functions, and the checks that ask
 * about its state. The actions do their work in Run(), while the checks only supply
 * CheckCondition() and leave the rest to ActionCheck. Targets are named by OBJECT(), sometimes
 * with the player as an alternative, and reach the code as runtime pointers that may be null.
 * ChangesScene() is either fixed at true or worked out from the kind of change and whether the
 * target is forgotten.
 */
#pragma once
#include "vekworks/actionlist/ActionCheck.h"
#include "vekworks/interaction/Highlight.h"
#include "vekworks/navigation/FollowTintMap.h"
#include "vekworks/save/remember/Remember.h"

namespace Engine {
// Enough for the reference in ActionChangeMaterial; code that looks inside a material needs its
// full header.
class Material;
}

// Actions that change or check how objects look and what they do.
namespace Vek {

// The order of MessageToSend matters, because ActionSendMessage::Run() turns the value into an
// index. A new ready-made message goes directly before Custom, with its name at the end of the
// table there.
ENUMERATION(VisState, Visible, Invisible)
ENUMERATION(TintMapMethod, ChangeTintMap, ChangeIntensity)
ENUMERATION(WhatToHighlight, SceneObject, InventoryItem)
ENUMERATION(MessageToSend, TurnOn, TurnOff, Interact, Kill, Custom)
ENUMERATION(CheckVisState, InScene, InCamera)

class ActionVisible final : public Action {
public:
    ACTION(ActionVisible, Object, "Visibility", "Shows or hides an object and, optionally, its children.")
    OBJECT(Engine::SceneObject, obToAffect, constantID, parameterID, runtimeObToAffect);
    FIELD(VisState, visState, VisState::Visible);
    FIELD(bool, affectChildren);
    FACTORY(CreateNew, obToAffect, visState, affectChildren)

    float Run() override;
    // True whatever the object, without asking isForgotten() as the highlight and message actions
    // do.
    bool ChangesScene() const override { return true; }
};

// Has two modes that share a target. Changing the map takes effect at once and ignores willWait;
// changing the intensity can fade, and only then can the action wait.
class ActionTintMap final : public Action {
public:
    ACTION(ActionTintMap, Object, "Change Tint map",
           "Changes which Tint map a Follow Tint Map component uses, and the intensity of the effect.")
    OBJECT(FollowTintMap, followTintMap, followTintMapConstantID, followTintMapParameterID, runtimeFollowTintMap);
    // If set, AssignValues() looks up the component on the player's sprite child and followTintMap
    // no longer counts.
    FIELD(bool, isPlayer);  // use the player's sprite
    FIELD(int, playerID, -1);
    FIELD(int, playerParameterID, -1);
    FIELD(TintMapMethod, tintMapMethod, TintMapMethod::ChangeTintMap);
    // ---- For ChangeTintMap
    FIELD(bool, followDefault);  // use the scene's default tint map instead of newTintMap
    OBJECT(TintMap, newTintMap, newTintMapConstantID, newTintMapParameterID, runtimeNewTintMap);
    // ---- For ChangeIntensity
    FIELD(float, newIntensity, 1);  // 0 to 1
    // Wins over timeToChange: with both isInstant and a time of 2, the intensity changes in 0
    // seconds. Setting a time alone therefore has no visible effect.
    FIELD(bool, isInstant, true);   // otherwise over timeToChange, in seconds
    FIELD(float, timeToChange);
    // Relies on the defaults of tintMapMethod and followDefault. The new map must not be null, or
    // the action only logs a warning.
    FACTORY(CreateNew_ChangeTintMap, followTintMap, newTintMap)
    static std::shared_ptr<ActionTintMap> CreateNew_ChangeIntensity(FollowTintMap* followTintMap,
                                                                    float newIntensity, float transitionTime = 0,
                                                                    bool waitUntilFinish = false);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    Ongoing GoesOn() const override;
    bool ChangesScene() const override { return true; }

private:
    void ChangeMap();
};

// Swaps the material on the object's renderer. It does nothing if the object, the new material or
// the renderer is missing.
class ActionChangeMaterial final : public Action {
public:
    ACTION(ActionChangeMaterial, Object, "Change material", "Changes the material on any scene-based mesh object.")
    OBJECT(Engine::SceneObject, obToAffect, constantID, parameterID, runtimeObToAffect);
    // The parameter is the same as for an object, so isPlayer decides how it is read. It also
    // decides where Run() searches for the renderer.
    OR_PLAYER(runtimeObToAffect, isPlayer, playerID, parameterID);
    FIELD(int, materialIndex);  // must be 0, since sprites and meshes have only one
    INPUT(Engine::Ref<Engine::Material>, newMaterial, newMaterialParameterID);
    FACTORY(CreateNew, obToAffect, materialIndex, newMaterial)

    float Run() override;
    bool ChangesScene() const override { return true; }
};

// Works on one of two targets, chosen by whatToHighlight: a component in the scene or an item in
// the runtime inventory. Both accept every HighlightType.
class ActionHighlight final : public Action {
public:
    ACTION(ActionHighlight, Object, "Highlight",
           "Highlights an object or an inventory item permanently, briefly or with a pulse.")
    FIELD(WhatToHighlight, whatToHighlight, WhatToHighlight::SceneObject);
    FIELD(HighlightType, highlightType, HighlightType::Enable);
    FIELD(bool, isInstant);  // for Enable and Disable
    // Only for SceneObject. Its parameterID is shared with invID, which AssignValues() fills when
    // the target is an item.
    OBJECT(Highlight, highlightObject, constantID, parameterID, runtimeHighlightObject);
    FIELD(int, invID);      // for InventoryItem; parameterID can supply it too
    FIELD(int, invNumber);  // the item's old position in the editor's list
    static std::shared_ptr<ActionHighlight> CreateNew_SceneObject(Highlight* objectToAffect,
                                                                  HighlightType highlightType,
                                                                  bool isInstant = false);
    static std::shared_ptr<ActionHighlight> CreateNew_InventoryItem(int itemIDToAffect, HighlightType highlightType,
                                                                    bool isInstant = false);

    void AssignValues(ActionParameters* parameters) override;
    float Run() override;
    // A single flash leaves nothing behind, so it never counts. The other types leave the object
    // lit, pulsing or switched off, which matters if its state is forgotten.
    bool ChangesScene() const override {
        return highlightType != HighlightType::PulseOnce && isForgotten(runtimeHighlightObject);
    }
};

class ActionSendMessage final : public Action {
public:
    ACTION(ActionSendMessage, Object, "Send message",
           "Calls a function by name on all components of an object and, optionally, on its children.")
    FIELD(int, playerParameterID, -1);
    OBJECT(Engine::SceneObject, linkedObject, constantID, parameterID, runtimeLinkedObject);
    OR_PLAYER(runtimeLinkedObject, isPlayer, playerID, playerParameterID);
    FIELD(bool, affectChildren);
    // TurnOn and TurnOff are also the only messages that ChangesScene() can report.
    FIELD(MessageToSend, messageToSend, MessageToSend::TurnOn);
    INPUT(std::string, customMessage, customMessageParameterID);  // for Custom: the function's name
    // Read only for Custom. If it is off, customValue is ignored and the function gets no
    // argument.
    FIELD(bool, sendValue);                                       // passes customValue to it
    INPUT(int, customValue, customValueParameterID);
    // Suits messages that make sense only while the list really plays: Skip() then does nothing.
    FIELD(bool, ignoreWhenSkipping);
    static std::shared_ptr<ActionSendMessage> CreateNew(Engine::SceneObject* receivingObject,
                                                        MessageToSend messageToSend, bool affectChildren = false,
                                                        bool ignoreWhenSkipping = false);
    // The value comes before affectChildren, so a lone true after the message would be taken as
    // the value 1. Pass {} first to reach the children without sending a value.
    static std::shared_ptr<ActionSendMessage> CreateNew(Engine::SceneObject* receivingObject,
                                                        const std::string& customMessage,
                                                        std::optional<int> value = {}, bool affectChildren = false,
                                                        bool ignoreWhenSkipping = false);

    float Run() override;
    void Skip() override;
    bool ChangesScene() const override;
};

class ActionObjectCheck final : public ActionCheck {
public:
    ACTION(ActionObjectCheck, Object, "Check presence", "Queries whether an object is in the scene and active.")
    OBJECT(Engine::SceneObject, sceneObject, constantID, parameterID, runtimeSceneObject);
    FACTORY(CreateNew, sceneObject)

    bool CheckCondition() override;
};

// Passes if the object's tag is one of those listed. An object has a single tag, so it can't be
// asked to match several at once.
class ActionTagCheck final : public ActionCheck {
public:
    ACTION(ActionTagCheck, Object, "Check tag", "Queries whether an object has one of several tags.")
    OBJECT(Engine::SceneObject, objectToCheck, objectToCheckConstantID, objectToCheckParameterID,
           runtimeObjectToCheck);
    // The text needs no separator at either end, since the check adds them itself.
    INPUT(std::string, tagsToCheck, tagsToCheckParameterID);  // separated by ";"
    FACTORY(CreateNew, objectToCheck, tagsToCheck)
    static std::shared_ptr<ActionTagCheck> CreateNew(Engine::SceneObject* objectToCheck,
                                                     const std::vector<std::string>& tags);

    bool CheckCondition() override;
};

// Needs a renderer on the object itself, not on a child; without one it warns and answers false.
class ActionVisibleCheck final : public ActionCheck {
public:
    ACTION(ActionVisibleCheck, Object, "Check visibility",
           "Queries whether an object is visible, or whether a camera can currently see it.")
    OBJECT(Engine::SceneObject, obToAffect, constantID, parameterID, runtimeObToAffect);
    // InScene asks only whether the renderer is enabled, so it can be true for something far out
    // of view. InCamera also needs some camera to have it in view.
    FIELD(CheckVisState, checkVisState, CheckVisState::InScene);
    FACTORY(CreateNew, obToAffect, checkVisState)

    bool CheckCondition() override;
};

}
