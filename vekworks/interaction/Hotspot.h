#pragma once
#include <string>
#include <vector>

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
ENUMERATION(DoubleClickingHotspot, MakesPlayerRun, TriggersInteractionInstantly, DoesNothing, IsRequiredToUse)

/// A thing in a scene that something can be done with. It is found where its object's shape lies, and only while it
/// is on. How to put one into a scene stands in content/README.md.
class Hotspot : public Registered<Hotspot>, public ITranslatable {
public:
    COMPONENT(Hotspot)

    FIELD(InteractionSource, interactionSource, InteractionSource::InScene);
    FIELD(Engine::Ref<_Camera>, _limitToCamera);  // it is on only while this one shows the scene
    FIELD(Engine::Ref<InteractiveBoundary>, interactiveBoundary);
    FIELD(std::string, hotspotName);  // "" for its object's
    FIELD(int, lineID, -1);
    FIELD(Engine::Ref<Highlight>, highlight);
    FIELD(Engine::Ref<Marker>, walkToMarker);
    FIELD(Engine::Ref<Engine::Transform>, centrePoint);
    FIELD(CentrePointOverrides, centrePointOverrides, CentrePointOverrides::FacingAndIconPosition);

    FIELD(bool, provideUseInteraction);
    FIELD(Button, useButton);
    FIELD(std::vector<Button>, useButtons);
    FIELD(bool, oneClick);  // its only interaction runs without being chosen
    FIELD(bool, provideLookInteraction);
    FIELD(Button, lookButton);
    FIELD(bool, provideInvInteraction);
    FIELD(std::vector<Button>, invButtons);
    FIELD(bool, provideUnhandledUseInteraction);
    FIELD(bool, provideUnhandledInvInteraction);
    FIELD(Button, unhandledUseButton);
    FIELD(Button, unhandledInvButton);

    FIELD(bool, canBeLowerCase);  // inside a label
    FIELD(bool, drawGizmos, true);
    FIELD(int, lastInteractionIndex);
    FIELD(int, displayLineID, -1);  // of its present name
    FIELD(std::string, iconSortingLayer);
    FIELD(int, iconSortingOrder);
    FIELD(DoubleClickingHotspot, doubleClickingHotspot, DoubleClickingHotspot::MakesPlayerRun);
    FIELD(bool, playerTurnsHead, true);

    // ---- On and off

    void TurnOn() { TurnOn(true); }
    void TurnOff() { TurnOff(true); }
    /// Not `manualSet`: by a camera or by distance, which never undo what a list or the game said.
    virtual void TurnOn(bool manualSet);
    virtual void TurnOff(bool manualSet);
    virtual bool IsOn() const;
    void LimitToActiveCamera(_Camera* camera);
    /// Nobody finds it while another side of the scene is shown. Lists can turn it on and off meanwhile, and what
    /// is saved knows nothing of it.
    void SetOutOfView(bool value);
    /// It can't be found now, whatever the reason.
    bool IsDeactivated() const;
    bool PlayerIsWithinBoundary() const;

    // ---- Interactions

    void RunUseInteraction(int iconID = -1);            // -1 for the first one
    void RunUseInteraction(const std::string& iconID);  // as data calls it, "" for the first one
    void RunExamineInteraction();
    void RunInventoryInteraction(InvInstance* invInstance = nullptr);  // none for the selected one
    void RunInventoryInteraction(int itemID);
    void RunInteraction(Button* button);
    void SetButtonState(Button* button, bool isEnabled);

    Button* GetFirstUseButton();  // that is not disabled
    const Button* GetFirstUseButton() const { return const_cast<Hotspot*>(this)->GetFirstUseButton(); }
    bool IsSingleInteraction() const;
    bool HasContextUse() const;
    bool HasContextLook() const;
    bool HasInventoryInteraction(const InvInstance* invInstance) const;
    bool HasInventoryInteraction(const InvItem* invItem) const;
    /// The answer to the item as it is selected, to use it or to give it.
    const Button* FindInvButton(const InvInstance& invInstance, bool alsoDisabled = false) const;
    InteractionType GetButtonInteractionType(const Button* button) const;

    // Where one interaction after another is offered: first those that use it, then those with carried items.
    int GetNextInteraction(int i) { return StepInteraction(i, 1); }
    int GetPreviousInteraction(int i) { return StepInteraction(i, -1); }
    /// The carried items that mean something to it.
    const MatchingInvInteractionData* GetMatchingInvInteractionData(bool rebuild);
    int GetActiveInvButtonID();  // the item's, -1 for none
    void RestoreInteraction();

    // ---- Selection. PlayerInteraction says which one is selected.

    void Select();
    void Deselect();
    void DeselectInstant();
    void Flash();

    // ---- Words

    std::string GetName(int languageNumber) const;
    void SetName(const std::string& newName, int newLineID);
    /// With what would be done to it now: "Talk to Mara".
    std::string GetFullLabel(int languageNumber, int cursorID = -1);
    /// The same into a text that exists: the label is written anew in every frame.
    void WriteFullLabel(std::string& label, int languageNumber, int cursorID = -1);
    std::string GetLabelPrefix(int languageNumber, int cursorID = -1);
    void UpdateLabel(int languageNumber) { cachedLabel = Translate(languageNumber); }

    std::string GetTranslatableString(int index) const override;
    int GetTranslationID(int /*index*/) const override { return lineID; }
    Vek_TextType GetTranslationType(int /*index*/) const override { return Vek_TextType::Hotspot; }

    // ---- Places

    virtual Engine::Vector3 GetIconPosition(bool inLocalSpace = false) const;
    /// Where figures look that turn to it.
    virtual Engine::Vector3 GetFacingPosition(bool inLocalSpace = false) const;
    Engine::Vector2 GetIconScreenPosition() const;  // in pixels from the lower left

    // ---- Its icon, and what the frame loop does for it

    /// False when it is hidden as long as the chosen interaction means nothing to it.
    bool UpdateUnhandledVisibility();
    bool IsUnhandled() const { return isUnhandled; }
    void UpdateIcon();
    void DrawHotspotIcon(bool inWorldSpace = false);
    void UpdateProximity(DetectHotspots* detectHotspots);
    void SetProximity(bool isGameplay);
    void ResetMainIcon();
    /// Where icons show by script alone. A speed of 0 shows or hides it at once.
    void SetIconVisibility(bool makeVisible, float speed);
    void SetIconVisibility(bool makeVisible) { SetIconVisibility(makeVisible, 5); }
    float IconAlpha() const { return iconAlpha; }

    void onCreated() override;
    void onEnabled() override;

private:
    void Place(bool canBeFound);
    void OnChangeLanguage(int /*language*/) { cachedLabel.clear(); }
    void OnSwitchCamera(_Camera* fromCamera, _Camera* toCamera, float transitionTime);
    bool IsOwn(const Button* button) const;
    int StepInteraction(int i, int by);
    std::string Translate(int languageNumber) const;
    std::string PrefixOfMenu(int languageNumber);
    Engine::Vector3 Centre() const;
    CursorIconBase* GetMainIcon();
    float IconAlphaNow();
    bool IsHidden(Engine::Vector3 eye) const;
    void DrawIconInWorld(CursorIconBase& icon);

    bool isOn = true;  // says the game, whatever its layer
    bool tooFarAway = false;
    bool isOutOfView = false;
    bool isDeactivatedInView = false;  // once it is back in view
    bool isUnhandled = false;
    bool isHighlightMissed = false;  // it has been said once
    float iconAlpha = 0;
    bool manuallyShowIcon = false;
    float manualShowIconSpeed = 5;
    LerpUtils::FloatLerp iconAlphaLerp{true};
    Engine::Ref<Engine::SpriteRenderer> iconRenderer;
    std::shared_ptr<CursorIconBase> mainIcon;
    std::shared_ptr<MatchingInvInteractionData> matchingInvInteractionData;
    mutable std::string cachedLabel;  // in the present language; "" until it is asked for
};

}
