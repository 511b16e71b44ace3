#pragma once
#include <optional>
#include <string>
#include <vector>

#include "vekworks/core/CachedTranslation.h"
#include "vekworks/core/LerpUtils.h"
#include "vekworks/core/Registered.h"
#include "vekworks/interaction/Button.h"
#include "vekworks/interaction/CursorIcon.h"

namespace Engine {
class SpriteRenderer;
}

namespace Vek {

class _Camera;
class DetectHotspots;
class Highlight;
class InteractiveBoundary;
class InvItem;
class Marker;
class MatchingInvInteractionData;

ENUMERATION(InteractionType, Use, Examine, Inventory)
ENUMERATION(CentrePointOverrides, FacingAndIconPosition, FacingPositionOnly, IconPositionOnly)
/// IsRequiredToUse does the same as DoesNothing.
ENUMERATION(DoubleClickingHotspot, MakesPlayerRun, TriggersInteractionInstantly, DoesNothing, IsRequiredToUse)

/// An object in a scene that the player can interact with. Its clickable area is the object's collider, and it only
/// works while it is on. Where hotspots overlap, a tap uses the frontmost (PlayerInteraction::FindAt).
/// content/README.md explains how to add one to a scene.
class Hotspot : public Registered<Hotspot>, public ITranslatable {
public:
    COMPONENT(Hotspot)

    FIELD(InteractionSource, interactionSource, InteractionSource::InScene);
    FIELD(Engine::Ref<_Camera>, _limitToCamera);  // if set, the hotspot is only on while this camera is active
    FIELD(Engine::Ref<InteractiveBoundary>, interactiveBoundary);
    FIELD(std::string, hotspotName);  // "" uses the object's name
    FIELD(int, lineID, -1);
    FIELD(Engine::Ref<Highlight>, highlight);
    FIELD(Engine::Ref<Marker>, walkToMarker);
    FIELD(Engine::Ref<Engine::Transform>, centrePoint);
    FIELD(CentrePointOverrides, centrePointOverrides, CentrePointOverrides::FacingAndIconPosition);

    FIELD(bool, provideUseInteraction);
    FIELD(Button, useButton);  // not used; see `useButtons`
    FIELD(std::vector<Button>, useButtons);
    FIELD(bool, oneClick);  // if there is only one interaction, it runs without a menu
    FIELD(bool, provideLookInteraction);
    FIELD(Button, lookButton);
    FIELD(bool, provideInvInteraction);
    FIELD(std::vector<Button>, invButtons);
    FIELD(bool, provideUnhandledUseInteraction);
    FIELD(bool, provideUnhandledInvInteraction);
    FIELD(Button, unhandledUseButton);
    FIELD(Button, unhandledInvButton);

    FIELD(bool, canBeLowerCase);  // in the middle of a label
    FIELD(bool, drawGizmos, true);
    FIELD(int, lastInteractionIndex);  // where cycling through interactions continues
    FIELD(int, displayLineID, -1);     // for its current name
    FIELD(std::string, iconSortingLayer);
    FIELD(int, iconSortingOrder);
    FIELD(DoubleClickingHotspot, doubleClickingHotspot, DoubleClickingHotspot::MakesPlayerRun);
    FIELD(bool, playerTurnsHead, true);
    FIELD(bool, leadsAway);  // from this scene: keys and pads only offer it to who stands at it

    // ---- On and off

    void TurnOn() { TurnOn(true); }
    void TurnOff() { TurnOff(true); }
    /// `manualSet` is false if a camera or the distance turns it on or off. That never overrides a list or the
    /// game.
    virtual void TurnOn(bool manualSet);
    virtual void TurnOff(bool manualSet);
    virtual bool IsOn() const;  // as a list or the game has set it, even if the player can't find it now
    void LimitToActiveCamera(_Camera* camera);
    /// Hides the hotspot while another view of the scene is shown. Lists can still turn it on and off meanwhile.
    /// Not saved.
    void SetOutOfView(bool value);
    bool isRevealed = false;  // it can't be seen in the usual view, so in this one it is what the player looks for
    /// True if it can't be found at the moment, wherever the player stands.
    bool IsDeactivated() const;
    bool PlayerIsWithinBoundary() const;
    bool CanBeFound() const;  // by the player, from here and now

    // ---- Interactions

    void RunUseInteraction(int iconID = -1);            // -1 for the first one
    void RunUseInteraction(const std::string& iconID);  // icon id as text, "" for the first one
    void RunExamineInteraction();
    void RunInventoryInteraction(InvInstance* invInstance = nullptr);  // null for the selected item
    void RunInventoryInteraction(int itemID);
    void RunInteraction(Button* button);  // this one, even if others answer to the same icon or item
    void SetButtonState(Button* button, bool isEnabled);

    Button* GetFirstUseButton();  // that is enabled
    const Button* GetFirstUseButton() const { return const_cast<Hotspot*>(this)->GetFirstUseButton(); }
    bool IsSingleInteraction() const;
    bool HasContextUse() const;
    bool HasContextLook() const;
    bool HasInventoryInteraction(const InvInstance* invInstance) const;
    bool HasInventoryInteraction(const InvItem* invItem) const;  // in any select mode
    /// The interaction for this item in its select mode (use or give).
    const Button* FindInvButton(const InvInstance& invInstance, bool alsoDisabled = false) const;
    InteractionType GetButtonInteractionType(const Button* button) const;

    // Cycling through interactions: first the use interactions, then those with carried items.
    int GetNextInteraction(int i) { return StepInteraction(i, 1); }
    int GetPreviousInteraction(int i) { return StepInteraction(i, -1); }
    Button* GetInteraction(int i);  // null beyond the last
    /// The carried items that the hotspot has interactions for.
    const MatchingInvInteractionData* GetMatchingInvInteractionData(bool rebuild);
    int GetActiveInvButtonID();  // id of the item, or -1
    void RestoreInteraction();

    // ---- Selection. PlayerInteraction keeps track of the selected hotspot.

    void Select();
    void Deselect();
    void DeselectInstant();
    void Flash();

    // ---- Labels

    std::string GetName(int languageNumber) const { return Name(languageNumber); }
    void SetName(const std::string& newName, int newLineID);
    /// The name with the current interaction: "Talk to Mara".
    std::string GetFullLabel(int languageNumber, int cursorID = -1);
    /// The same, but writes into an existing string, because the label is updated every frame.
    void WriteFullLabel(std::string& label, int languageNumber, int cursorID = -1);
    /// The words before the name: "Talk to", "Use key on" or "Walk to". A cursorID below 0 means the selected icon.
    std::string GetLabelPrefix(int languageNumber, int cursorID = -1);
    /// Call it if code has changed the translation of its name.
    void UpdateLabel(int /*languageNumber*/) { translation = {}; }

    std::string GetTranslatableString(int index) const override;
    int GetTranslationID(int /*index*/) const override { return lineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Hotspot; }

    // ---- Positions. "In local space" means relative to the object's position, but not to its rotation.

    virtual Engine::Vector3 GetIconPosition(bool inLocalSpace = false) const;
    /// The point that characters look at when they face the hotspot.
    virtual Engine::Vector3 GetFacingPosition(bool inLocalSpace = false) const;
    Engine::Vector2 GetIconScreenPosition() const;  // in pixels from the lower left

    // ---- Icon and frame updates

    /// False if the hotspot is hidden because it has no interaction for the selected icon or item.
    bool UpdateUnhandledVisibility();
    bool IsUnhandled() const { return isUnhandled; }
    void UpdateIcon();
    void DrawHotspotIcon(bool inWorldSpace = false);
    /// Moves the hotspot to the layer for distant ones while the player character is too far away.
    void UpdateProximity(DetectHotspots* detectHotspots);
    /// Brightens the highlight the more, the nearer the pointer is.
    void SetProximity(bool isGameplay);
    void ResetMainIcon();
    /// For settings in which only scripts show the icons. A speed of 0 has an immediate effect.
    void SetIconVisibility(bool makeVisible, float speed);
    void SetIconVisibility(bool makeVisible) { SetIconVisibility(makeVisible, 5); }
    float IconAlpha() const { return iconAlpha; }

    void onCreated() override;
    void onEnabled() override;

private:
    void Place(bool canBeFound);
    void OnSwitchCamera(_Camera* fromCamera, _Camera* toCamera, float transitionTime);
    bool IsOwn(const Button* button) const;
    int StepInteraction(int i, int by);
    const std::string& Name(int languageNumber) const;
    std::string PrefixOfIcon(int languageNumber, int cursor);
    std::string PrefixOfMenu(int languageNumber);
    Engine::Vector3 Centre() const;
    CursorIconBase* GetMainIcon();
    float IconAlphaNow();
    bool IsHidden(Engine::Vector3 eye) const;
    void DrawIconInWorld(CursorIconBase& icon);

    bool isOn = true;                    // as set by the game, whatever its layer
    std::optional<bool> foundInItsView;  // only while another is shown: whether it can be found in its own
    bool isUnhandled = false, tooFarAway = false;
    bool isHighlightMissed = false;  // warned about a missing highlight
    float iconAlpha = 0;
    bool manuallyShowIcon = false;
    float manualShowIconSpeed = 5;
    LerpUtils::FloatLerp iconAlphaLerp{true};
    Engine::Ref<Engine::SpriteRenderer> iconRenderer;
    std::shared_ptr<CursorIconBase> mainIcon;
    std::shared_ptr<MatchingInvInteractionData> matchingInvInteractionData;
    mutable CachedTranslation translation;
    struct Written {
        std::string name;
        int lineID;
    };
    std::optional<Written> written;  // as it was before it got another name
};

}
