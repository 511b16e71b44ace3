#pragma once
#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "vekworks/core/Enumerations.h"
#include "vekworks/interaction/Button.h"
#include "vekworks/interaction/HotspotUse.h"

namespace Vek {

class InvItem;
class Menu;
enum class InteractionType : int;

/// Finds the hotspot that the player is pointing at, and turns clicks into its interactions. Each is a HotspotUse, one at a
/// time, for which the player character may first have to walk there.
class PlayerInteraction : public Engine::Component {
public:
    COMPONENT(PlayerInteraction)

    /// True while the character walks or turns to a hotspot and the player can't do anything else.
    bool inPreInteractionCutscene() const { return use && use->IsBlocking(); }
    int interactionIndex = -1;  // when cycling through interactions; -1 before the first

    // ---- Steps of the frame

    void UpdateInteractionLabel();
    void UpdateInteraction();
    void UpdateInventory();

    // ---- Selection

    Hotspot* GetActiveHotspot() const { return hotspot; }
    Hotspot* GetLastOrActiveHotspot() const { return lastHotspot; }  // if none is selected, the one before
    /// For games that choose the active hotspot themselves, if the settings say so.
    void SetActiveHotspot(Hotspot* newHotspot);
    void DeselectHotspot(bool isInstant = false);
    /// True if there is a hotspot under the pointer, whether selected or not.
    bool IsMouseOverHotspot() const;
    /// Also one that can't be used now. Where hotspots overlap, the frontmost (see Shapes::at), but distant ones first.
    /// In space, one whose boundary the player is outside doesn't hide what is behind it.
    Hotspot* FindAt(Engine::Vector2 screenPosition) const;
    Hotspot* CheckHotspotValid(Hotspot* found) const;  // null if the player can't use it from here, or now
    Engine::Vector2 GetHotspotScreenCentre() const;    // in fractions of the screen, from the upper left
    Engine::Vector2 GetLastHotspotScreenCentre() const;
    virtual bool CanvasBlocksClick() const;
    /// Describes what a click would do.
    const std::string& InteractionLabel() const { return interactionLabel; }

    // ---- Interactions

    void UseHotspot(Hotspot* clickedHotspot, int selectedCursor_ID = -1);
    void ExamineHotspot(Hotspot* clickedHotspot);
    void UseInventoryOnHotspot(Hotspot* clickedHotspot, InvInstance* invInstance, bool requireCarry = true);
    /// Runs this interaction of the hotspot, for use or an item. The functions above run the first that answers.
    void RunButton(Hotspot& clickedHotspot, Button& chosen);
    /// Called when an icon of an interaction menu is clicked.
    void ClickInteractionIcon(Menu* menu, int iconID);
    /// Ignores clicks for the rest of this frame.
    void IgnoreInputThisFrame();
    /// The current interaction, or null.
    Button* GetActiveButton() const { return use ? use->ChosenButton() : nullptr; }

    /// What keys or a pad would use, or null. The label tells it as if the pointer were on it.
    void SetHotspotAtKeys(Hotspot* selected);

    Hotspot* GetHotspotMovingTo() const { return hotspotMovingTo(); }
    Hotspot* hotspotMovingTo() const { return use ? use->MovingTo() : nullptr; }
    const std::string& MovingToHotspotLabel() const { return movingToHotspotLabel(); }
    const std::string& movingToHotspotLabel() const;
    void StopMovingToHotspot();  // also stops the character
    /// Cancels the interaction but lets the character walk on.
    void GiveUpHotspot();
    /// The same, but raises no event and keeps the hotspot selected. A list that has already started runs on.
    void StopInteraction();

    // ---- Cycling through interactions

    void SetNextInteraction() { StepInteraction(true); }
    void SetPreviousInteraction() { StepInteraction(false); }
    /// Also selects the matching item, if cycling includes items.
    void SetInteractionIndex(int index);
    void ResetInteractionIndex() { interactionIndex = -1; }
    int GetActiveUseButtonIconID();  // -1 for an interaction with an item
    bool DoesHotspotHaveInventoryInteraction() const;
    /// True if a click now would deselect the item.
    bool IsDroppingInventory() const;

    // These are set from the settings again in each frame.
    int HotspotLayerMask() const { return hotspotLayerMask; }
    void setHotspotLayerMask(int value) { hotspotLayerMask = value; }
    int HotspotDistanceLayerMask() const { return hotspotDistanceLayerMask; }
    void setHotspotDistanceLayerMask(int value) { hotspotDistanceLayerMask = value; }

    void onEnabled() override;
    void onDisabled() override;

private:
    void OnInitialiseScene();
    void OnItemUsed();
    void OnEnterGameState(GameState gameState);
    void OnHotspotTurnOff(Hotspot* turnedOff);
    void OnSetPlayer(Player* player);

    void UpdateLayerMasks();
    void UpdateInGameplay();
    Hotspot* CheckForHotspots() const;
    void Select(Hotspot* newHotspot);

    // ---- Clicks (PlayerInteractionClicks.cpp)

    void RightClickSelectedItem();
    void HandlePointer();
    void PointAt(Hotspot* found);
    /// Runs what a click on the selected hotspot means. The first of two taps doesn't yet.
    void ClickHotspot(bool isFirstTap);
    /// Opens the menu with the selected hotspot's icons, if the player wants it.
    void ShowIcons(bool isNew, bool isFirstTap);

    // ---- Cycling (PlayerInteractionCycles.cpp)

    void RunCycledInteraction();
    Button* GetCycledButton();
    void StepInteraction(bool isForward);

    // ---- Uses (PlayerInteractionUse.cpp)

    void ClickButton(InteractionType interactionType, int selectedCursorID, InvInstance* invInstance,
                     Hotspot* clickedHotspot, Button* chosen = nullptr);
    Engine::Routine UseObject(std::shared_ptr<HotspotUse> mine, bool isHurried);

    int hotspotLayerMask = 0, hotspotDistanceLayerMask = 0;
    std::string interactionLabel;
    Engine::Ref<Hotspot> hotspot;        // the selected one
    Engine::Ref<Hotspot> lastHotspot;    // the same, or the one before if there is none
    Engine::Ref<Hotspot> manualHotspot;  // chosen by code
    Engine::Ref<Hotspot> hotspotAtKeys;
    std::shared_ptr<HotspotUse> use;  // over as soon as its interaction runs
    int64_t ignoredFrame = -1;
};

}
