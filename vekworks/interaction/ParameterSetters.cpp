/*
 * Fills in the parameters of action lists when an event reports that a trigger or hotspot is used.
 * Both setters start to listen when enabled, ignore events that aren't meant for them, and hand
 * the list concerned to AssignParameterValues.
 */
#include "vekworks/interaction/ParameterSetters.h"

#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/Vek_Trigger.h"

namespace Vek {

// ---- Triggers

void SetTriggerParameters::onEnabled() {
    ownTrigger = get<Vek_Trigger>();
    hear(EventManager::OnRunTrigger, &SetTriggerParameters::OnRunTrigger);
}

void SetTriggerParameters::OnRunTrigger(Vek_Trigger* trigger, Engine::SceneObject* /*collidingObject*/) {
    if (!trigger || &trigger->object() != &object() || trigger->source != ActionListSource::AssetFile) return;
    if (!trigger->assetFile || trigger->assetFile->parameters.empty()) return;
    // Another trigger on the same object is served too, unless its list has a different number of
    // parameters: with 2 in the own list, one with 3 is skipped.
    if (trigger != ownTrigger && ownTrigger && ownTrigger->assetFile &&
        ownTrigger->assetFile->parameters.size() != trigger->assetFile->parameters.size())
        return;
    AssignParameterValues(*trigger);
}

// ---- Interactions

void SetInteractionParameters::onEnabled() {
    hear(EventManager::OnHotspotInteract, &SetInteractionParameters::OnInteractHotspot);
}

const Button* SetInteractionParameters::ChosenButton() const {
    const auto at = [&](const std::vector<Button>& buttons) {
        // An index outside the list gives null, which matches no button.
        return buttonIndex >= 0 && size_t(buttonIndex) < buttons.size() ? &buttons[size_t(buttonIndex)] : nullptr;
    };
    switch (interactionType) {
        case InteractionType::Use:
            return hotspot->provideUseInteraction ? at(hotspot->useButtons) : nullptr;
        case InteractionType::Examine:
            return hotspot->provideLookInteraction ? &hotspot->lookButton : nullptr;
        case InteractionType::Inventory:
            return hotspot->provideInvInteraction ? at(hotspot->invButtons) : nullptr;
        case InteractionType::UnhandledInventory:
            return hotspot->provideUnhandledInvInteraction ? &hotspot->unhandledInvButton : nullptr;
    }
    return nullptr;
}

void SetInteractionParameters::OnInteractHotspot(Hotspot* usedHotspot, Button* button) {
    // Buttons are compared by address, not by content. The hotspot is compared before ChosenButton
    // reads it, so it can't be null there.
    if (!usedHotspot || usedHotspot != hotspot || !button || button != ChosenButton()) return;
    // An interaction that is a custom script has no list and gets no values.
    if (hotspot->interactionSource == InteractionSource::InScene && button->interaction)
        AssignParameterValues(*button->interaction);
    else if (hotspot->interactionSource == InteractionSource::AssetFile && button->assetFile)
        AssignParameterValues(*button->assetFile);
}

}
