// Bodies that follow.
#include "vekworks/interaction/ArrowPrompt.h"
#include "vekworks/interaction/DetectHotspots.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/interaction/Vek_Trigger.h"
#include "vekworks/inventory/InvInstance.h"

namespace Vek {

// Gives the arrow prompt, the hotspot detector, the player's interaction and the trigger bodies
// with almost no effect. The actions return at once and leave their objects as they were, while
// the queries answer with null, false, zero or an empty list, so their callers must cope with
// nothing being found. Exceptions are the getters that pass on the selected hotspot, the setter of
// the interaction index, and the trigger's enabling and disabling, which go on to its base class.
void Arrow::Draw(Engine::Colour) const {}
void Arrow::Run(ActionListSource) const {}
void ArrowPrompt::TurnOn() {}
void ArrowPrompt::TurnOff() {}
void ArrowPrompt::DoUp() {}
void ArrowPrompt::DoDown() {}
void ArrowPrompt::DoLeft() {}
void ArrowPrompt::DoRight() {}
void ArrowPrompt::DrawArrows() {}

// CheckForHotspots passes this null on when the player is steered directly, so nothing is selected
// by vicinity in that case.
Hotspot* DetectHotspots::GetSelected() {
    return nullptr;
}
std::vector<Hotspot*> DetectHotspots::GetAllDetectedHotspots() const {
    return {};
}
// With this answer, CheckForHotspots drops whatever it finds under the pointer as long as the
// player has a detector.
bool DetectHotspots::IsHotspotInTrigger(const Hotspot*) const {
    return false;
}
void DetectHotspots::HighlightAll() {}
void DetectHotspots::CycleHotspots(bool) {}
void DetectHotspots::ForceRemoveHotspot(Hotspot*) {}
void DetectHotspots::_Update() {}
void DetectHotspots::onEnabled() {}
void DetectHotspots::onDisabled() {}
void DetectHotspots::onStart() {}
void DetectHotspots::onStay(Engine::TouchShape&) {}
void DetectHotspots::onExit(Engine::TouchShape&) {}

void PlayerInteraction::UpdateInteractionLabel() {}
void PlayerInteraction::UpdateInteraction() {}
void PlayerInteraction::UpdateInventory() {}
Hotspot* PlayerInteraction::GetActiveHotspot() const {
    return hotspot;
}
Hotspot* PlayerInteraction::GetLastOrActiveHotspot() {
    return hotspot;
}
void PlayerInteraction::SetActiveHotspot(Hotspot*) {}
void PlayerInteraction::DeselectHotspot(bool) {}
bool PlayerInteraction::IsMouseOverHotspot() const {
    return false;
}
Engine::Vector2 PlayerInteraction::GetHotspotScreenCentre() const {
    return {0, 0};
}
Engine::Vector2 PlayerInteraction::GetLastHotspotScreenCentre() const {
    return {0, 0};
}
bool PlayerInteraction::CanvasBlocksClick() const {
    return false;
}
void PlayerInteraction::UseHotspot(Hotspot*, int) {}
void PlayerInteraction::ExamineHotspot(Hotspot*) {}
void PlayerInteraction::UseInventoryOnHotspot(Hotspot*, InvInstance*, bool) {}
void PlayerInteraction::ClickInteractionIcon(Menu*, int) {}
Button* PlayerInteraction::GetActiveButton() const {
    return nullptr;
}
void PlayerInteraction::StopMovingToHotspot() {}
void PlayerInteraction::StopInteraction() {}
void PlayerInteraction::SetNextInteraction() {}
void PlayerInteraction::SetPreviousInteraction() {}
// Takes the index as it is, with no check of its range; -1 stands for the place before the first
// interaction.
void PlayerInteraction::SetInteractionIndex(int index) {
    interactionIndex = index;
}
int PlayerInteraction::GetActiveUseButtonIconID() {
    return -1;
}
bool PlayerInteraction::DoesHotspotHaveInventoryInteraction() const {
    return false;
}
bool PlayerInteraction::IsDroppingInventory() const {
    return false;
}
void PlayerInteraction::onEnabled() {}
void PlayerInteraction::onDisabled() {}

void Vek_Trigger::TurnOn() {}
void Vek_Trigger::TurnOff() {}
// The answer doesn't depend on TurnOn or TurnOff, which store nothing.
bool Vek_Trigger::IsOn() const {
    return true;
}
void Vek_Trigger::Interact(Engine::SceneObject*) {}
void Vek_Trigger::AddObjectToDetect(Engine::SceneObject*) {}
void Vek_Trigger::RemoveObjectToDetect(Engine::SceneObject*) {}
bool Vek_Trigger::CheckForPoint(Engine::Vector3) const {
    return false;
}
void Vek_Trigger::_Update() {}
// The override hides the base class's version, so it has to call it for the trigger to take part
// in what Registered does.
void Vek_Trigger::onEnabled() {
    Registered::onEnabled();
}
// Mirrors onEnabled, so that what the base class does on enabling is matched by its counterpart.
void Vek_Trigger::onDisabled() {
    Registered::onDisabled();
}
void Vek_Trigger::onEnter(Engine::TouchShape&) {}
void Vek_Trigger::onStay(Engine::TouchShape&) {}
void Vek_Trigger::onExit(Engine::TouchShape&) {}

}
