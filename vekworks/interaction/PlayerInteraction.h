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
class Player;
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

    Hotspot* GetActiveHotspot() const { return hotspot; }
    Hotspot* GetLastOrActiveHotspot();
    /// Where the settings leave the choice to the game.
    void SetActiveHotspot(Hotspot* newHotspot);
    void DeselectHotspot(bool isInstant = false);
    /// There is one under the pointer at this moment, selected or not.
    bool IsMouseOverHotspot() const;
    Engine::Vector2 GetHotspotScreenCentre() const;  // in fractions of the screen, from its upper left
    Engine::Vector2 GetLastHotspotScreenCentre() const;
    virtual bool CanvasBlocksClick() const;
    /// What a click would do now, as a text beside the pointer.
    const std::string& InteractionLabel() const { return interactionLabel; }

    // ---- Interactions

    void UseHotspot(Hotspot* clickedHotspot, int selectedCursor_ID = -1);
    void ExamineHotspot(Hotspot* clickedHotspot);
    void UseInventoryOnHotspot(Hotspot* clickedHotspot, InvInstance* invInstance, bool requireCarry = true);
    /// The icon of an interaction menu.
    void ClickInteractionIcon(Menu* menu, int iconID);
    /// For the rest of this frame.
    void IgnoreInputThisFrame() { ignoreInputThisFrame = true; }
    /// The interaction that is under way.
    Button* GetActiveButton() const { return buttonOwner ? button : nullptr; }

    Hotspot* GetHotspotMovingTo() const { return hotspotMovingTo; }
    const std::string& MovingToHotspotLabel() const { return movingToHotspotLabel; }
    void StopMovingToHotspot();
    /// The figure goes on as it does, but no longer to use anything.
    void GiveUpHotspot();
    /// Ends what is under way before its list has begun; the figure walks on.
    void StopInteraction();

    // ---- Where one interaction after another is offered

    void SetNextInteraction() { StepInteraction(true); }
    void SetPreviousInteraction() { StepInteraction(false); }
    /// With its item selected, where items are among the choices.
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
    static MouseState ClickState();
    static bool DoRightClicksCycle();  // between using and looking

    void OnInitialiseScene();
    void OnInventoryInteract(InvItem* invItem, int iconID);
    void OnInventoryCombine(InvItem* invItem, InvItem* invItem2);
    void OnEnterGameState(GameState gameState);
    void OnHotspotTurnOff(Hotspot* turnedOff);

    // Finding (PlayerInteraction.cpp)
    void UpdateLayerMasks();
    void UpdateInGameplay();
    void RightClickSelectedItem();
    void HandleInteractionMenu();
    void TurnHead();
    Hotspot* CheckForHotspots();
    Hotspot* FindAtPointer() const;
    Hotspot* CheckHotspotValid(Hotspot* found) const;
    void Select(Hotspot* newHotspot);

    // Clicks (PlayerInteractionClicks.cpp)
    void ContextSensitiveClick();
    void ContextSensitiveClick_Process(bool doubleTap, Hotspot* newHotspot);
    void ChooseHotspotThenInteractionClick();
    void ChooseHotspotThenInteractionClick_Process(bool doubleTap);
    void ClickActiveHotspot(bool isFirstTap);
    void HandleInteraction();
    void HandleContextSensitive(MouseState mouseState);
    void HandleChosenInteraction(MouseState mouseState);
    void HandleChosenHotspot(MouseState mouseState);
    void DropSelectedItem();
    void UseSelectedItem();
    void ClickHotspotToInteract(Hotspot* clickedHotspot);
    void ClickHotspotToWalk(Marker* marker);
    bool CanDoDoubleTap() const;
    void StepInteraction(bool isForward);

    // Going there and doing it (PlayerInteractionUse.cpp)
    void ClickButton(InteractionType interactionType, int selectedCursorID, InvInstance* invInstance,
                     Hotspot* clickedHotspot);
    void AdvanceChoice();
    Button* FindButton(InteractionType interactionType, int selectedCursorID, const InvInstance* invInstance) const;
    bool RunUnhandledIcon(int selectedCursorID);
    Engine::Routine UseObject(Engine::Ref<Hotspot> target, std::shared_ptr<InvInstance> invInstance,
                              bool isHurried);
    Engine::Task<bool> GoTo(Engine::Ref<Hotspot> target, Engine::Ref<Player> player, bool isHurried);
    Engine::Task<bool> TurnTo(Engine::Ref<Player> player, Engine::Vector3 direction);
    void Walk(const Hotspot& target, Player& player, Engine::Vector3 destination, bool runs);
    bool HasCutsceneBegun();
    bool Continues(const Engine::Ref<Hotspot>& target);
    void Run(Hotspot& target, const InvInstance* invInstance);
    void RunButton(Hotspot& target, const Button& chosen, int itemID);
    void RunUnhandledItem(Hotspot& target, const InvInstance& invInstance, bool isGiven);

    int hotspotLayerMask = 0, hotspotDistanceLayerMask = 0;
    std::string interactionLabel, movingToHotspotLabel;
    Engine::Ref<Hotspot> hotspot, lastHotspot, hotspotMovingTo, manualHotspot;
    Engine::Ref<Hotspot> buttonOwner;
    Button* button = nullptr;  // lies in its owner
    bool ignoreInputThisFrame = false;
    int lastClickedCursorID = -1;
    bool wasGameplayBlocked = false;  // when it was asked last
};

}
