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

/// Finds the hotspot that the player is pointing at and runs interactions. If necessary, the player character first
/// walks to the hotspot and faces it.
class PlayerInteraction : public Engine::Component {
public:
    COMPONENT(PlayerInteraction)

    /// True while the character walks or turns to a hotspot and the player can't do anything else.
    bool inPreInteractionCutscene() const;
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
    Button* GetActiveButton() const { return use && use->target ? use->button : nullptr; }

    /// What keys or a pad would use, or null. The label tells it as if the pointer were on it.
    void SetHotspotAtKeys(Hotspot* selected);

    Hotspot* GetHotspotMovingTo() const { return hotspotMovingTo(); }
    Hotspot* hotspotMovingTo() const {
        return use && use->step == Use::Step::Walking ? use->target.get() : nullptr;
    }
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
    /// What the character is about to use. It is over as soon as the interaction runs.
    struct Use {
        enum class Step { Starting, Walking, Turning };
        Engine::Ref<Hotspot> target;
        Button* button;  // one of the target's, or null for an item that nothing answers
        Step step = Step::Starting;
        std::string label;       // the target's, while walking there
        bool isBlocked = false;  // by a cutscene or conversation; another one interrupts it
    };
    using UseRef = std::shared_ptr<Use>;

    static MouseState ClickState();
    static bool DoRightClicksCycle();  // between using and examining

    void OnInitialiseScene();
    void OnInventoryInteract(InvItem* invItem, int iconID);
    void OnInventoryCombine(InvItem* invItem, InvItem* invItem2);
    void OnEnterGameState(GameState gameState);
    void OnHotspotTurnOff(Hotspot* turnedOff);
    void OnSetPlayer(Player* player);

    // Detection (PlayerInteraction.cpp)
    void UpdateLayerMasks();
    void UpdateInGameplay();
    void RightClickSelectedItem();
    void HandleInteractionMenu();
    void TurnHead();
    Hotspot* CheckForHotspots();
    Hotspot* FindAtPointer() const;
    void Select(Hotspot* newHotspot);

    // Clicks (PlayerInteractionClicks.cpp)
    void ContextSensitiveClick();
    void PointAt(Hotspot* found);
    void ChooseHotspotThenInteractionClick();
    void ChangeHotspot(Engine::Ref<Hotspot> newHotspot);
    void ClickActiveHotspot(bool isFirstTap);
    void HandleInteraction();
    void HandleContextSensitive(MouseState mouseState);
    void HandleChosenInteraction(MouseState mouseState);
    void HandleChosenHotspot(MouseState mouseState);
    void DropSelectedItem();
    void UseSelectedItem();
    Button* GetCycledButton();
    void RunCycledInteraction();
    void ClickHotspotToWalk(Marker* marker);
    void StepInteraction(bool isForward);

    // Walking there and running the interaction (PlayerInteractionUse.cpp)
    void ClickButton(InteractionType interactionType, int selectedCursorID, InvInstance* invInstance,
                     Hotspot* clickedHotspot, Button* chosen = nullptr);
    void AdvanceChoice();
    Button* FindButton(InteractionType interactionType, int selectedCursorID, const InvInstance* invInstance) const;
    Engine::Routine UseObject(UseRef mine, std::shared_ptr<InvInstance> invInstance, bool isHurried);
    Engine::Task<bool> GoTo(UseRef mine, Engine::Ref<Player> player, bool staysHere, bool isHurried);
    Engine::Task<bool> Follow(UseRef mine, Engine::Ref<Player> player, float nearEnough, bool runs);
    Engine::Task<bool> WalkTo(UseRef mine, Engine::Ref<Player> player, float nearEnough, bool runs);
    Engine::Task<bool> TurnTo(UseRef mine, Engine::Ref<Player> player, Engine::Vector3 direction);
    bool Continues(const UseRef& mine);
    void Run(const Use& done, const InvInstance* invInstance);

    int hotspotLayerMask = 0, hotspotDistanceLayerMask = 0;
    std::string interactionLabel;
    Engine::Ref<Hotspot> hotspot;        // the selected one
    Engine::Ref<Hotspot> lastHotspot;    // the same, or the one before if there is none
    Engine::Ref<Hotspot> manualHotspot;  // chosen by code
    Engine::Ref<Hotspot> hotspotAtKeys;
    UseRef use;  // null if nothing is about to be used
    int64_t ignoredFrame = -1;
};

}
