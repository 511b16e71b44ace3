/*
 * Turns hotspots and their buttons on or off, renames hotspots, and checks whether a button is
 * enabled. The two interaction actions share buttonOf, which finds the button by type and number.
 */
#include "vekworks/actions/HotspotActions.h"

namespace Vek {

// ---- The hotspot itself

void ActionHotspotEnable::DoChange(Hotspot& changed) const {
    if (changeType == ChangeType::Enable)
        changed.TurnOn();
    else
        changed.TurnOff();
}

float ActionHotspotEnable::Run() {
    const Engine::Ref<Hotspot> changed = runtimeHotspot;
    if (!changed) return 0;
    // The hotspots below are gathered before anything changes, and each reference is tested again
    // before use, in case an earlier change removed its hotspot.
    std::vector<Engine::Ref<Hotspot>> others;
    if (affectChildren)
        for (Hotspot* one : changed->object().getAllBelow<Hotspot>())
            if (one != changed) others.emplace_back(one);
    DoChange(*changed);
    for (Hotspot* one : others)
        if (one) DoChange(*one);
    return 0;
}

void ActionRename::AssignValues(ActionParameters* parameters) {
    Action::AssignValues(parameters);
    runtimeLineID = AssignLine(parameters, newNameParameterID, lineID, newName);
}

float ActionRename::Run() {
    // An empty name leaves the present one.
    if (runtimeHotspot && !newName.empty()) runtimeHotspot->SetName(newName, runtimeLineID);
    return 0;
}

// ---- Interactions

namespace {

/// The button with this number. If there is none, returns null and logs a warning that starts with `cannot`.
Button* buttonOf(Hotspot& hotspot, InteractionType type, int number, const Action& action, const char* cannot) {
    // A hotspot has one Examine button, so the number is ignored here.
    if (type == InteractionType::Examine) return &hotspot.lookButton;
    std::vector<Button>& buttons = type == InteractionType::Use ? hotspot.useButtons : hotspot.invButtons;
    // The sign is tested before the cast, and a number equal to the size is already too high: with
    // two buttons, 0 and 1 are valid.
    if (number >= 0 && size_t(number) < buttons.size()) return &buttons[size_t(number)];
    action.LogWarning(std::string(cannot) + " Hotspot " + hotspot.object().name() +
                          (type == InteractionType::Use ? "'s Use button " : "'s Inventory button ") +
                          std::to_string(number) + " because it doesn't exist!",
                      &hotspot);
    return nullptr;
}

}

float ActionInteraction::Run() {
    if (!runtimeHotspot) return 0;
    if (Button* button = buttonOf(*runtimeHotspot, interactionType, number, *this, "Cannot change"))
        runtimeHotspot->SetButtonState(button, changeType == ChangeType::Enable);
    // The reference is tested again after SetButtonState. The icon is reset even if no button was
    // found.
    if (runtimeHotspot) runtimeHotspot->ResetMainIcon();
    return 0;
}

bool ActionInteractionCheck::CheckCondition() {
    if (!runtimeHotspot) return false;
    const Button* button = buttonOf(*runtimeHotspot, interactionType, number, *this, "Cannot check");
    // A missing button counts as disabled, so the check fails after the warning.
    return button && !button->isDisabled;
}

}
