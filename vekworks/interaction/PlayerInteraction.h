#pragma once
#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/interaction/Button.h"

namespace Vek {

class Hotspot;
class InvInstance;
class InvItem;
class Marker;
class Menu;
enum class InteractionType : int;

/// Finds the hotspot that the player points at, and does with it what was asked for: the player's figure goes
/// there, turns to it, and the chosen interaction runs.
class PlayerInteraction : public Engine::Component {
public:
    COMPONENT(PlayerInteraction)

    /// The figure walks to a hotspot, and nothing else can be done meanwhile.
    bool inPreInteractionCutscene = false;
    int interactionIndex = -1;  // of those that are gone through one by one; -1 before the first

    // ---- Steps of the frame

    void UpdateInteractionLabel();
    void UpdateInteraction();
    void UpdateInventory();

    // ---- What is pointed at

    Hotspot* GetActiveHotspot() const;
    Hotspot* GetLastOrActiveHotspot();
    /// Where the settings leave the choice to the game.
    void SetActiveHotspot(Hotspot* hotspot);
    void DeselectHotspot(bool isInstant = false);
    /// There is one under the pointer at this moment, selected or not.
    bool IsMouseOverHotspot() const;
    Engine::Vector2 GetHotspotScreenCentre() const;      // in fractions of the screen, from its upper left
    Engine::Vector2 GetLastHotspotScreenCentre() const;  // of the last or active one
    virtual bool CanvasBlocksClick() const;
    /// What would be done now, as a text beside the pointer.
    const std::string& InteractionLabel() const { return interactionLabel; }

    // ---- Interactions

    void UseHotspot(Hotspot* hotspot, int selectedCursor_ID = -1);
    void ExamineHotspot(Hotspot* hotspot);
    void UseInventoryOnHotspot(Hotspot* hotspot, InvInstance* invInstance, bool requireCarry = true);
    /// The icon of an interaction menu.
    void ClickInteractionIcon(Menu* menu, int iconID);
    /// For the rest of this frame.
    void IgnoreInputThisFrame() { ignoreInputThisFrame = true; }
    Button* GetActiveButton() const;  // the interaction that is under way

    Hotspot* GetHotspotMovingTo() const { return hotspotMovingTo; }
    const std::string& MovingToHotspotLabel() const { return movingToHotspotLabel; }
    void StopMovingToHotspot();
    /// Ends what is under way before its list has begun; the figure walks on.
    void StopInteraction();

    // ---- Where one interaction after another is offered

    void SetNextInteraction();
    void SetPreviousInteraction();
    /// With its item selected, where the items are among the choices.
    void SetInteractionIndex(int index);
    void ResetInteractionIndex() { interactionIndex = -1; }
    int GetActiveUseButtonIconID();
    bool DoesHotspotHaveInventoryInteraction() const;
    /// The selected item is let go of.
    bool IsDroppingInventory() const;

    int HotspotLayerMask() const { return hotspotLayerMask; }
    void setHotspotLayerMask(int value) { hotspotLayerMask = value; }
    int HotspotDistanceLayerMask() const { return hotspotDistanceLayerMask; }
    void setHotspotDistanceLayerMask(int value) { hotspotDistanceLayerMask = value; }

    void onEnabled() override;
    void onDisabled() override;

private:
    int hotspotLayerMask = 0, hotspotDistanceLayerMask = 0;
    std::string interactionLabel, movingToHotspotLabel;
    Engine::Ref<Hotspot> hotspot, lastHotspot, hotspotMovingTo, manualHotspot;
    bool ignoreInputThisFrame = false;
    int lastClickedCursorID = -1;
};

}
