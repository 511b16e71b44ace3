#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/motion/Curve.h"
#include "engine/ui/Canvas.h"
#include "vekworks/menu/MenuElement.h"

namespace Engine {
class Animator;
class CanvasGroup;
class CanvasScaler;
class Template;
class Texture;
}

namespace Vek {

class ActionListAsset;
class Button;
class Hotspot;
class InvInstance;

/// One screen or panel, found by its title. The menu manager has it as it was written; at run time the menus work
/// with copies of their own.
class Menu : public Engine::Object {
public:
    OBJECT_CLASS(Menu)

    FIELD(int, id);  // saves go by it
    FIELD(std::string, title);
    FIELD(MenuSource, menuSource, MenuSource::Vekworks);
    FIELD(bool, isLocked);  // it can't be turned on and counts as off
    FIELD(std::vector<std::shared_ptr<MenuElement>>, elements);

    // ---- When it is there, and what it does to the game
    FIELD(AppearType, appearType, AppearType::Manual);
    FIELD(bool, enabledOnStart);
    FIELD(std::string, toggleKey);
    FIELD(bool, pauseWhenEnabled);
    FIELD(bool, showWhenPaused);
    FIELD(bool, ignoreMouseClicks);
    FIELD(bool, canClickInCutscene);
    FIELD(bool, updateWhenFadeOut);
    FIELD(bool, hideDuringSaveScreenshots);
    FIELD(Engine::Ref<ActionListAsset>, actionListOnTurnOn);
    FIELD(Engine::Ref<ActionListAsset>, actionListOnTurnOff);
    FIELD(bool, autoSelectFirstVisibleElement);
    FIELD(std::string, firstSelectedElement);

    // ---- Its canvas
    FIELD(Engine::Ref<Engine::Template>, canvas);
    FIELD(std::string, canvasAssetKey);  // instead, loaded when it is first needed
    FIELD(int, canvasID);                // of one in the scene
    FIELD(int, rectTransformID);         // of its boundary, below the canvas
    FIELD(UITransition, uiTransitionType, UITransition::None);
    FIELD(UIPositionType, uiPositionType, UIPositionType::Manual);

    // ---- Which spoken lines it shows
    FIELD(SpeechMenuType, speechMenuType, SpeechMenuType::All);
    FIELD(SpeechMenuLimit, speechMenuLimit, SpeechMenuLimit::All);
    FIELD(std::string, limitToCharacters);  // names, with ";" between them
    FIELD(SpeechProximityLimit, speechProximityLimit, SpeechProximityLimit::NoLimit);
    FIELD(float, speechProximityDistance, 10);
    FIELD(bool, forceSubtitles);
    FIELD(bool, oneMenuPerSpeech);
    FIELD(bool, moveWithCharacter, true);

    // ---- Transition
    FIELD(float, fadeSpeed);  // seconds it takes
    FIELD(PanMovement, panMovement, PanMovement::Linear);
    FIELD(Engine::Curve, timeCurve);

    // ---- For one that draws itself. Places and sizes are in hundredths of the playable area.
    FIELD(MenuTransition, transitionType, MenuTransition::None);
    FIELD(PanDirection, panDirection, PanDirection::Up);
    FIELD(float, panDistance, 0.5f);
    FIELD(TextAnchor, zoomAnchor, TextAnchor::MiddleCentre);
    FIELD(bool, zoomElements);
    FIELD(Vek_PositionType, positionType, Vek_PositionType::Centred);
    FIELD(Engine::Vector2, manualPosition, 50, 50);
    FIELD(TextAnchor, alignment, TextAnchor::MiddleCentre);
    FIELD(float, positionSmoothing);  // of one that follows something, on a canvas too: 0 at once, up to 1
    FIELD(bool, fitWithinScreen, true);
    FIELD(Vek_SizeType, sizeType, Vek_SizeType::Automatic);
    FIELD(Engine::Vector2, manualSize, 20, 20);
    FIELD(bool, autoSizeEveryFrame);
    FIELD(MenuOrientation, orientation, MenuOrientation::Vertical);
    FIELD(float, spacing, 0.5f);
    FIELD(Engine::Ref<Engine::Texture>, backgroundTexture);

    // ---- The running menu

    Engine::Ref<Engine::Canvas> runtimeCanvas;
    Engine::Ref<Engine::RectTransform> rectTransform;
    std::vector<Engine::Ref<MenuElement>> visibleElements;
    float transitionProgress = 0;  // 0 is off, 1 is on
    GameState gameStateWhenTurnedOn = GameState::Normal;
    bool isDuplicate = false;          // made for one spoken line
    bool isBeingPlaced = false;        // in the next frame, once its canvas has its size
    bool deleteUIWhenTurnOff = false;  // see PlayerMenus::RegisterCustomMenu
    Engine::Ref<Speech> speech;
    // What it was opened for, if anything.
    std::shared_ptr<InvInstance> forInvInstance;
    Engine::Ref<Hotspot> forHotspot;
    // Chosen by keys, in a menu that draws itself.
    Engine::Ref<MenuElement> selected_element;
    int selected_slot = 0;

    Engine::Canvas* RuntimeCanvas() const { return runtimeCanvas; }
    InvInstance* TargetInvInstance() const { return forInvInstance.get(); }
    Hotspot* TargetHotspot() const { return forHotspot; }
    int NumElements() const { return int(elements.size()); }

    // ---- Its state. Locked, it is off. While it fades it is enabled, but neither on nor visible.

    bool IsOn() const { return !isLocked && isEnabled && !isFading; }
    bool IsOff() const { return isLocked || !isEnabled; }
    bool IsEnabled() const { return isLocked ? isEnabled && IsFadingOut() : isEnabled; }
    bool IsVisible() const { return isEnabled && transitionProgress >= 1; }
    bool IsFading() const { return isFading; }
    bool IsFadingIn() const { return isFading && fadeType == FadeType::fadeIn; }
    bool IsFadingOut() const { return isFading && fadeType == FadeType::fadeOut; }
    bool IsCanvasUI() const { return menuSource != MenuSource::Vekworks; }
    bool HasTransition() const;
    bool IsBlocking() const { return pauseWhenEnabled && CanPause(); }
    bool CanPause() const;
    bool IsManualControlled() const;
    bool ShouldTurnOffWhenLoading() const;
    bool GetsDuplicated() const;    // each spoken line gets a copy
    bool IsSpeechTemplate() const;  // what those are copies of, which itself is never seen
    bool IsClickable() const;
    bool CanBeUsedInCutscene() const;
    bool IsAwaitingCanvas() const { return awaited != Awaited::Nothing; }  // to be turned on with it
    static bool IsInGameplay(GameState state);
    /// In pixels from the upper left of the screen.
    bool IsPointInside(Engine::Vector2 point) const;
    Engine::Rect GetRect() const;  // likewise
    /// Where a part of it is while it zooms in or out.
    Engine::Rect ZoomRect(Engine::Rect part) const;

    // ---- Turning on and off

    /// False when it is on already.
    bool TurnOn(bool doFade = true);
    /// False when it is locked, or off already.
    bool TurnOff(bool doFade = true);
    /// At once, and whether it is locked or not.
    void ForceOff(bool ignoreActionList = false);
    void EnableOnStart();
    void EnableUI();
    void DisableUI();

    void HandleTransition();  // each frame
    void Draw();              // one that draws itself
    void UpdateTransition();
    void SetAnimState();
    void EndTransitionOn();
    void EndTransitionOff();
    float GetFadeProgress() const;  // 0 when it is on, 1 when it is off

    // ---- Elements and what they show

    MenuElement* GetElementWithName(const std::string& menuElementName) const;
    MenuElement* GetElementWithID(int elementID) const;
    MenuElement* GetFirstVisibleElement() const;
    void ResetVisibleElements();
    void Recalculate();  // sizes, places, and who is visible
    void SetSpeech(Speech* newSpeech);
    void ClearSpeechText();
    void RefreshDialogueOptions();

    // ---- Selection

    /// That of the element which is to have it first; none if no element is.
    Engine::SceneObject* GetObjectToSelect() const;
    void Select(const std::string& elementName, int slotIndex = 0);
    void Select(MenuElement* element, int slotIndex = 0);
    void AutoSelect();
    bool CanCurrentlyKeyboardControl(GameState gameState) const;
    void UpdateInteractability();
    void ChangeGameState();

    // ---- Where it is. Points are in pixels from the lower left of the screen.

    void SetCentre(Engine::Vector2 point);
    void SetCentre3D(Engine::Vector3 worldPoint);
    bool HasMoved() const { return hasMoved; }

    // ---- Life

    void Copy(const Menu& menu, bool fromEditor = false, bool forceUIFields = false);
    void DuplicateInGame(const Menu& menu);
    void Initalise();
    void LoadCanvasUI(bool addEventListeners = true);
    void AfterSceneChange();
    void ClearParent();  // before its scene goes
    void PreScreenshotBackup();
    void PostScreenshotBackup();

    // ---- What can be done with what it is for

    void MatchInteractions(Hotspot* hotspot, bool includeInventory);
    void MatchInteractions(InvInstance* invInstance, bool includeInventory);
    void MatchUseInteraction(const Button* button);
    void MatchLookInteraction();
    void HideInteractions();

private:
    friend class MenuDrag;
    friend class PlayerMenus;
    bool SwitchOn(bool doFade);
    bool Open(bool doFade);
    void BeginTransitionOn(bool doFade);
    void MakeCanvas(const Engine::Template& from);
    static Engine::Routine AwaitCanvas(Engine::Ref<Menu> menu);
    void LinkCanvas(bool addEventListeners);
    void Place(Engine::Vector2 centre);  // of one that draws itself, from the upper left
    Engine::Vector2 Smoothed(Engine::Vector2 from, Engine::Vector2 to) const;

    bool isEnabled = false;  // on, or on the way to or from it
    bool isFading = false;
    FadeType fadeType = FadeType::fadeIn;
    double fadeStartTime = 0;  // real time
    enum class Awaited { Nothing, TurnOn, TurnOnWithFade };
    Awaited awaited = Awaited::Nothing;  // what to do once the canvas has come
    bool isLoadingCanvas = false;

    Engine::Ref<Engine::CanvasScaler> canvasScaler;
    Engine::Ref<Engine::CanvasGroup> canvasGroup;
    Engine::Ref<Engine::Animator> canvasAnimator;
    bool hasMoved = false;
    bool isDisabledForScreenshot = false;
    std::optional<int> ownPlace;  // of its canvas, while that lies in front of where it belongs

    // Of one that draws itself, in pixels from the upper left.
    Engine::Rect rect;
    Engine::Vector2 panOffset{0, 0}, dragOffset{0, 0};
    float zoomAmount = 1;
};

}
