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

/// Where the lists lie that follow what the player chooses.
ENUMERATION(InteractionSource, InScene, AssetFile, CustomScript)
/// What the player's figure does before an interaction runs.
ENUMERATION(PlayerAction, DoNothing, TurnToFace, WalkTo, WalkToMarker)

/// One thing that can be done with a hotspot. Which of the first three counts is for its hotspot to say.
class Button {
public:
    FIELD(Engine::Ref<Interaction>, interaction);
    FIELD(Engine::Ref<ActionListAsset>, assetFile);
    FIELD(Engine::Ref<Engine::SceneObject>, customScriptObject);
    FIELD(std::string, customScriptFunction);
    FIELD(bool, isDisabled);
    FIELD(int, invID);       // of the item it is the answer to
    FIELD(int, iconID, -1);  // of the cursor icon it is the answer to
    FIELD(SelectItemMode, selectItemMode, SelectItemMode::Use);
    FIELD(PlayerAction, playerAction, PlayerAction::DoNothing);
    FIELD(bool, setProximity);  // the next one says how near the figure goes, else two units
    FIELD(float, proximity, 1);
    FIELD(bool, faceAfter);          // the figure looks where the marker does
    FIELD(bool, isBlocking);         // nothing else can be done on the way
    FIELD(int, parameterID, -1);     // of the list, for the hotspot's object
    FIELD(int, invParameterID, -1);  // of the list, for the item

    /// All but how its item has to be selected.
    void CopyButton(const Button& other);
    /// It says more than a new one.
    bool IsButtonModified() const;
    /// What it does, and with what: "Use key on door".
    std::string GetFullLabel(const Hotspot* hotspot, const InvInstance* invInstance, int languageNumber) const;
};

}
