#pragma once
#include "vekworks/actionlist/SetParametersBase.h"

namespace Vek {

class Button;
class Hotspot;
class Vek_Trigger;

/// Sets the parameters of the trigger on the same object each time before it runs.
class SetTriggerParameters : public SetParametersBase {
public:
    COMPONENT(SetTriggerParameters)

    void onEnabled() override;

private:
    void OnRunTrigger(Vek_Trigger* trigger, Engine::SceneObject* collidingObject);

    Engine::Ref<Vek_Trigger> ownTrigger;
};

/// The same for one of the hotspot's interactions.
class SetInteractionParameters : public SetParametersBase {
public:
    COMPONENT(SetInteractionParameters)
    INNER_ENUMERATION(InteractionType, Use, Examine, Inventory, UnhandledInventory)

    FIELD(Engine::Ref<Hotspot>, hotspot);
    FIELD(InteractionType, interactionType, InteractionType::Use);
    FIELD(int, buttonIndex);

    void onEnabled() override;

private:
    void OnInteractHotspot(Hotspot* usedHotspot, Button* button);
    const Button* ChosenButton() const;
};

}
