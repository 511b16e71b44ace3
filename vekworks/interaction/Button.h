#pragma once
#include <string>

#include "engine/core/Field.h"
#include "engine/scene/SceneObject.h"
#include "vekworks/core/Enumerations.h"

namespace Vek {

class ActionListAsset;
class Hotspot;
class Interaction;
class InvInstance;

/// Where the action lists of interactions and options are stored.
ENUMERATION(InteractionSource, InScene, AssetFile, CustomScript)
/// What the player character does before an interaction runs.
ENUMERATION(PlayerAction, DoNothing, TurnToFace, WalkTo, WalkToMarker)

/// One interaction of a hotspot, whose interactionSource decides which of the first fields is used.
class Button {
public:
    FIELD(Engine::Ref<Interaction>, interaction);
    FIELD(Engine::Ref<ActionListAsset>, assetFile);
    FIELD(Engine::Ref<Engine::SceneObject>, customScriptObject);
    FIELD(std::string, customScriptFunction);
    FIELD(bool, isDisabled);
    FIELD(int, invID);       // the inventory item it is for
    FIELD(int, iconID, -1);  // the cursor icon it is for
    FIELD(SelectItemMode, selectItemMode, SelectItemMode::Use);
    FIELD(PlayerAction, playerAction, PlayerAction::DoNothing);
    FIELD(bool, setProximity);  // with WalkTo: stops at the distance `proximity`, otherwise at 2 units
    FIELD(float, proximity, 1);
    FIELD(float, staysWithin);       // with WalkToMarker: who is that near to the thing itself uses it from there
    FIELD(bool, faceAfter);          // face the same way as the marker
    FIELD(bool, isBlocking);         // the player can't do anything else on the way
    FIELD(int, parameterID, -1);     // list parameter that receives the hotspot's object
    FIELD(int, invParameterID, -1);  // list parameter that receives the item

    /// Copies everything except the select mode.
    void CopyButton(const Button& other);
    /// True if anything differs from the defaults, apart from the ids and the select mode.
    bool IsButtonModified() const;
    /// The action and its object: "Use key on door".
    std::string GetFullLabel(const Hotspot* hotspot, const InvInstance* invInstance, int languageNumber) const;
};

}
