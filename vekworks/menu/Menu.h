#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Curve.h"
#include "engine/ui/Canvas.h"
#include "vekworks/menu/DrawnMenu.h"
#include "vekworks/menu/MenuElement.h"

namespace Engine {
class Animator;
class CanvasGroup;
class Template;
}

namespace Vek {

class ActionListAsset;
class Button;
class Hotspot;
class InvInstance;

/// A menu: one screen or panel, identified by its title. It is shown on a canvas, or else drawn as its base class says.
/// The menu manager holds the authored menus; the running game uses copies of them.
class Menu : public Engine::Object, public DrawnMenu {
public:
    OBJECT_CLASS(Menu)

    FIELD(int, id);  // used in saves
    FIELD(std::string, title);
    FIELD(MenuSource, menuSource, MenuSource::Vekworks);
    FIELD(bool, isLocked);  // can't be turned on and counts as off
    FIELD(std::vector<std::shared_ptr<MenuElement>>, elements);

    // ---- When it appears, and its effect on the game
    FIELD(AppearType, appearType, AppearType::Manual);
    FIELD(bool, enabledOnStart);
    FIELD(std::string, toggleKey);  // for OnInputKey
    FIELD(bool, pauseWhenEnabled);  // only types for which CanPause() is true
    FIELD(bool, showWhenPaused);    // for WhenSpeechPlays
    FIELD(bool, ignoreMouseClicks);
    FIELD(bool, canClickInCutscene);
    FIELD(bool, updateWhenFadeOut);
    FIELD(bool, hideDuringSaveScreenshots);
    FIELD(Engine::Ref<ActionListAsset>, actionListOnTurnOn);
    FIELD(Engine::Ref<ActionListAsset>, actionListOnTurnOff);
    FIELD(bool, autoSelectFirstVisibleElement);  // for keyboard and pad
    FIELD(std::string, firstSelectedElement);    // otherwise this one

    // ---- Canvas
    FIELD(Engine::Ref<Engine::Template>, canvas);
    FIELD(std::string, canvasAssetKey);  // in its place if the menu manager has loadMenusByAddress set
    FIELD(int, canvasID);                // constant ID of a canvas in the scene
    FIELD(int, rectTransformID);         // constant ID of the menu's boundary, on the canvas
    FIELD(UITransition, uiTransitionType, UITransition::None);
    FIELD(UIPositionType, uiPositionType, UIPositionType::Manual);

    // ---- Which speech it shows
    FIELD(SpeechMenuType, speechMenuType, SpeechMenuType::All);
    FIELD(SpeechMenuLimit, speechMenuLimit, SpeechMenuLimit::All);
    FIELD(std::string, limitToCharacters);  // names, separated by ";"
    FIELD(SpeechProximityLimit, speechProximityLimit, SpeechProximityLimit::NoLimit);
    FIELD(float, speechProximityDistance, 10);
    FIELD(bool, forceSubtitles);
    FIELD(bool, oneMenuPerSpeech);
    FIELD(bool, moveWithCharacter, true);

    // ---- Movement
    FIELD(float, fadeSpeed);  // duration in seconds
    FIELD(PanMovement, panMovement, PanMovement::Linear);
    FIELD(Engine::Curve, timeCurve);  // for CustomCurve; must begin at time 0
    FIELD(float, positionSmoothing);  // if it follows something: from 0 (instantly) to 1

    // ---- Run-time state

    Engine::Ref<Engine::Canvas> runtimeCanvas;
    Engine::Ref<Engine::RectTransform> rectTransform;
    std::vector<Engine::Ref<MenuElement>> visibleElements;
    float transitionProgress = 0;  // 0 is off, 1 is on
    GameState gameStateWhenTurnedOn = GameState::Normal;
    bool isDuplicate = false;          // created for one line of speech
    bool isBeingPlaced = false;        // waits a frame until its canvas has its size
    bool isLayoutDue = false;          // a text has changed; PlayerMenus then recalculates the menu
    bool deleteUIWhenTurnOff = false;  // see PlayerMenus::RegisterCustomMenu
    Engine::Ref<Speech> speech;
    // What it was opened for, or null.
    std::shared_ptr<InvInstance> forInvInstance;
    Engine::Ref<Hotspot> forHotspot;
    // The keyboard selection in an immediate-mode menu.
    Engine::Ref<MenuElement> selected_element;
    int selected_slot = 0;
    Engine::Ref<MenuElement> wayOn;  // led to another menu; is selected when this one comes back

    Engine::Canvas* RuntimeCanvas() const { return runtimeCanvas; }
    InvInstance* TargetInvInstance() const { return forInvInstance.get(); }
    Hotspot* TargetHotspot() const { return forHotspot; }
    int NumElements() const { return int(elements.size()); }

    // ---- State. A locked menu is off. A fading menu is enabled, but IsOn() and IsVisible() return false.

    bool IsOn() const { return !isLocked && (phase == Phase::On || phase == Phase::Closing); }
    bool IsOff() const { return isLocked || !IsShown(); }
    bool IsEnabled() const { return isLocked ? IsFadingOut() : IsShown(); }
    bool IsVisible() const { return IsShown() && transitionProgress >= 1; }
    bool IsFading() const { return IsFadingIn() || IsFadingOut(); }
    bool IsFadingIn() const { return phase == Phase::FadingIn; }
    bool IsFadingOut() const { return phase == Phase::FadingOut; }
    bool isFading() const { return IsFading(); }
    FadeType fadeType() const { return IsFadingOut() ? FadeType::fadeOut : FadeType::fadeIn; }
    bool IsCanvasUI() const { return menuSource != MenuSource::Vekworks; }
    bool HasTransition() const;
    bool IsBlocking() const { return pauseWhenEnabled && CanPause(); }
    bool CanPause() const;
    bool IsManualControlled() const;
    bool ShouldTurnOffWhenLoading() const;
    bool GetsDuplicated() const;    // a copy is created for each line of speech
    bool IsSpeechTemplate() const;  // the original of those copies, which is never shown
    bool IsClickable() const;
    bool CanBeUsedInCutscene() const;
    /// True if it turns on as soon as its canvas has loaded.
    bool IsAwaitingCanvas() const { return phase == Phase::WillBeOn || phase == Phase::WillFadeIn; }
    static bool IsInGameplay(GameState state);
    /// `point` is in pixels from the upper left of the screen.
    bool IsPointInside(Engine::Vector2 point) const;

    // ---- Turning on and off

    /// False if it was already on.
    bool TurnOn(bool doFade = true);
    /// False if it is locked or was already off.
    bool TurnOff(bool doFade = true);
    /// Turns it off without a transition, even if it is locked.
    void ForceOff(bool ignoreActionList = false);
    void EnableOnStart();
    void EnableUI();  // only switches the canvas, like DisableUI; see TurnOn
    void DisableUI();

    void HandleTransition();  // every frame
    void Draw();              // for immediate-mode menus
    void UpdateTransition();  // applies transitionProgress
    void SetAnimState();      // the same for a canvas with its own animation
    void EndTransitionOn();
    void EndTransitionOff();
    float GetFadeProgress() const;  // 0 when it is on, 1 when it is off

    // ---- Elements

    MenuElement* GetElementWithName(const std::string& menuElementName) const;
    MenuElement* GetElementWithID(int elementID) const;
    MenuElement* GetFirstVisibleElement() const;
    void ResetVisibleElements();  // also updates their slots
    void Recalculate();           // sizes, positions and visibility
    void SetSpeech(Speech* newSpeech);
    void ClearSpeechText();
    void RefreshDialogueOptions();

    // ---- Selection

    /// The object of the element that is selected first, or null.
    Engine::SceneObject* GetObjectToSelect() const;
    void Select(const std::string& elementName, int slotIndex = 0);
    void Select(MenuElement* element, int slotIndex = 0);
    void AutoSelect();
    bool CanCurrentlyKeyboardControl(GameState gameState) const;
    void UpdateInteractability();
    void ChangeGameState();

    // ---- Position. Points are in pixels from the lower left of the screen.

    void SetCentre(Engine::Vector2 point);
    void SetCentre3D(Engine::Vector3 worldPoint);
    bool HasMoved() const { return hasMoved; }

    // ---- Setup

    void Copy(const Menu& menu, bool fromEditor = false, bool forceUIFields = false);
    void DuplicateInGame(const Menu& menu);  // for one line of speech
    void Initalise();
    void LoadCanvasUI(bool addEventListeners = true);
    void AfterSceneChange();
    void AfterSubScene();  // once one was added
    void ClearParent();    // before its scene is destroyed
    void PreScreenshotBackup();
    void PostScreenshotBackup();

    // ---- Matching interaction icons to the hotspot or item

    void MatchInteractions(Hotspot* hotspot, bool includeInventory);
    void MatchInteractions(InvInstance* invInstance, bool includeInventory);
    void MatchUseInteraction(const Button* button);
    void MatchLookInteraction();
    void HideInteractions();

private:
    friend class MenuCrossFade;
    friend class PlayerMenus;
    bool SwitchOn(bool doFade);
    bool Open(bool doFade);
    void GiveTimeToRead() const;
    void BeginTransitionOn(bool doFade);
    void TellOff(bool isInstant);
    void Close(bool keepsCanvas = false);
    void HideCanvas();
    void CloseContent() const;
    bool HasCanvasToLoad() const;  // by its address
    void MakeCanvas(const Engine::Template& from);
    static Engine::Routine AwaitCanvas(Engine::Ref<Menu> menu);
    void LinkCanvas(bool addEventListeners);
    Engine::Vector2 Smoothed(Engine::Vector2 from, Engine::Vector2 to);

    /// The second and third are waiting for the canvas to load. While it is Closing, listeners hear that it turns off. A
    /// menu that is locked stays in its phase.
    enum class Phase { Off, WillBeOn, WillFadeIn, FadingIn, On, Closing, FadingOut };
    Phase phase = Phase::Off;
    bool IsOpen() const { return phase == Phase::FadingIn || phase == Phase::On; }
    bool IsShown() const { return phase >= Phase::FadingIn; }
    double fadeStartTime = 0;  // in real time

    Engine::Ref<Engine::CanvasGroup> canvasGroup;
    Engine::Ref<Engine::Animator> canvasAnimator;
    bool hasMoved = false;
    double moveTime = 0;  // in real time
    bool isDisabledForScreenshot = false;
    std::optional<int> ownPlace;  // the canvas's normal sorting order, while it is temporarily in front
};

}
