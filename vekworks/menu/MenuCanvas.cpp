// A menu's canvas, from where it is found to where it moves.
#include <cmath>

#include "engine/core/Labels.h"
#include "engine/frame/Time.h"
#include "engine/motion/Animator.h"
#include "engine/platform/Screen.h"
#include "engine/scene/SceneReader.h"
#include "engine/ui/CanvasGroup.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/MenuManager.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/save/Serializer.h"
#include "vekworks/scene/SceneChanger.h"

namespace Vek {

using Engine::Canvas;
using Engine::SceneObject;

namespace {

/// Prefers the canvas in the current scene. Includes inactive ones.
Canvas* canvasInScene(int canvasID) {
    Canvas* elsewhere = nullptr;
    if (!canvasID) return nullptr;
    for (Canvas* canvas : Engine::Scenes::findAll<Canvas>(true)) {
        if (Serializer::GetConstantID(&canvas->object(), false) != canvasID) continue;
        // A match in the current scene ends the search; otherwise the first match from another
        // scene is returned, or null.
        if (&canvas->object().scene() == &SceneChanger::CurrentScene()) return canvas;
        if (!elsewhere) elsewhere = canvas;
    }
    return elsewhere;
}

}

// ---- Copies of menus

void Menu::Copy(const Menu& menu, bool fromEditor, bool forceUIFields) {
    // Goes through the declared fields, so a new FIELD is copied without a change here, while
    // plain members such as phase and runtimeCanvas are not. The elements are left out because
    // assigning them would make both menus share the same objects.
    for (const Engine::Field& field : type().fields())
        if (field.name != std::string_view("elements"))
            field.type()->assign(field.in(static_cast<void*>(this)), field.in(static_cast<const void*>(&menu)));
    if (!menu.IsCanvasUI() && !forceUIFields) {
        canvas = nullptr;
        canvasAssetKey.clear();
        canvasID = rectTransformID = 0;
    }
    elements.clear();
    for (const auto& element : menu.elements)
        if (element) elements.push_back(element->DuplicateSelf(fromEditor, !fromEditor && !menu.IsCanvasUI()));
    // These still refer to the elements that were just replaced.
    visibleElements.clear();
    transitionProgress = 0;
    selected_element = nullptr;
    selected_slot = 0;
}

void Menu::DuplicateInGame(const Menu& menu) {
    // Not a declared field, so Copy leaves it set.
    isDuplicate = true;
    Copy(menu);
}

void Menu::Initalise() {
    // Comes first because HideCanvas may apply the animation state, which has to be that of a
    // closed menu. For a menu with a canvas, HideCanvas already sets the phase to Off, so TurnOff
    // matters mainly for drawn menus.
    transitionProgress = 0;
    HideCanvas();
    TurnOff(false);
    for (const auto& element : elements) element->Initialise(this);
    SetAnimState();
    UpdateTransition();
}

// ---- The canvas

bool Menu::HasCanvasToLoad() const {
    return menuSource == MenuSource::CanvasTemplate && KickStarter::menuManager().loadMenusByAddress &&
           !canvasAssetKey.empty();
}

void Menu::LoadCanvasUI(bool addEventListeners) {
    if (!IsCanvasUI()) return;
    // A scene canvas is looked up again on each call, and the earlier one stays if none is found.
    // A template canvas is made just once, and a loadable address takes precedence over the linked
    // template.
    if (menuSource == MenuSource::CanvasInScene) {
        if (Canvas* found = canvasInScene(canvasID)) runtimeCanvas = found;
    } else if (!runtimeCanvas && HasCanvasToLoad()) {
        // AwaitCanvas calls LinkCanvas itself once the canvas is there.
        KickStarter::playerMenus().startRoutine(AwaitCanvas(this));
        return;
    } else if (!runtimeCanvas && canvas) {
        MakeCanvas(*canvas);
    }
    LinkCanvas(addEventListeners);
}

void Menu::MakeCanvas(const Engine::Template& from) {
    SceneObject& made = from.make();
    // AfterSceneChange doesn't make a template canvas again, so this one has to outlive the scene
    // it was made in.
    Engine::Scenes::keep(made);
    runtimeCanvas = made.get<Canvas>();
}

Engine::Routine Menu::AwaitCanvas(Engine::Ref<Menu> menu) {
    Engine::AssetLoad load = Engine::Assets::loadAsync(menu->canvasAssetKey);
    co_await Engine::until([&load] { return load.isDone(); });
    if (!menu || menu->runtimeCanvas) co_return;  // an earlier load has brought it
    // Both are read before the phase is reset, here and by HideCanvas within LinkCanvas.
    const bool isAwaited = menu->IsAwaitingCanvas(), fades = menu->phase == Phase::WillFadeIn;
    if (isAwaited) menu->phase = Phase::Off;
    // Without a result runtimeCanvas stays null, which LinkCanvas reports.
    if (const auto* found = load.result<Engine::Template>()) menu->MakeCanvas(*found);
    menu->LinkCanvas(true);
    if (!isAwaited) co_return;
    menu->SwitchOn(fades);
    if (menu->isDuplicate) KickStarter::playerMenus().PresentSpeech(*menu);
}

void Menu::LinkCanvas(bool addEventListeners) {
    // The canvas is active while its elements are linked, and is hidden again at the end unless it
    // belongs to a copy for a line of speech. A speech template isn't activated at all.
    EnableUI();
    if (!runtimeCanvas) {
        VekDebug::LogWarning("The Menu '" + title + "' has its Source set to " + Engine::labelOf(menuSource) +
                             ", but no Linked Canvas can be found!");
        return;
    }
    const SceneObject& object = runtimeCanvas->object();
    rectTransform = Serializer::GetSceneObjectComponent<Engine::RectTransform>(rectTransformID, &object);
    if (rectTransform && &rectTransform->object() == &object)
        VekDebug::LogWarning("The menu '" + title +
                             "' uses its Canvas for its RectTransform boundary. The RectTransform boundary should "
                             "instead be a child object of the Canvas.");
    if (!runtimeCanvas->camera) runtimeCanvas->camera = KickStarter::CameraMain();
    canvasGroup = object.get<Engine::CanvasGroup>();
    canvasAnimator = object.get<Engine::Animator>();
    if (canvasAnimator && uiTransitionType == UITransition::CustomAnimation) canvasAnimator->unscaled = true;
    if (uiTransitionType == UITransition::CanvasGroupFade) {
        if (!canvasGroup)
            VekDebug::LogWarning("The Canvas '" + object.name() + "' of menu '" + title +
                                 "' can't fade, because it has no CanvasGroup component.");
        else if (fadeSpeed > 0 && !IsOn())
            canvasGroup->alpha = 0;
    }
    for (const auto& element : elements) element->LoadCanvasUI(this, runtimeCanvas, addEventListeners);
    if (!isDuplicate) HideCanvas();
}

void Menu::EnableUI() {
    if (!runtimeCanvas || IsSpeechTemplate()) return;
    runtimeCanvas->object().setActive(true);
    runtimeCanvas->setEnabled(true);
    // Starts the fade from transparent. When LinkCanvas first calls this, canvasGroup isn't known
    // yet, so LinkCanvas clears the alpha itself.
    if (isDuplicate && uiTransitionType == UITransition::CanvasGroupFade && canvasGroup && fadeSpeed > 0)
        canvasGroup->alpha = 0;
}

void Menu::DisableUI() {
    HideCanvas();
    if (!deleteUIWhenTurnOff || !runtimeCanvas) return;
    Engine::destroy(&runtimeCanvas->object());
    // Comes last, so that nothing here touches the menu once it is unregistered.
    KickStarter::playerMenus().UnregisterCustomMenu(this, false);
}

void Menu::HideCanvas() {
    if (!runtimeCanvas) return;
    // Sets the phase directly, so no transition runs.
    phase = Phase::Off;
    PlayerMenus& menus = KickStarter::playerMenus();
    SceneObject& object = runtimeCanvas->object();
    const bool hadSelection = menus.DeselectEventSystemMenu(this);
    if (object.isActive()) {
        SetAnimState();
        object.setActive(false);
    }
    // Looks for a new selection only after this menu is off and its canvas inactive, and only if
    // it held the selection.
    if (hadSelection) menus.FindFirstSelectedElement(this);
}

// ---- Scene changes

void Menu::AfterSceneChange() {
    if (menuSource == MenuSource::CanvasInScene) {
        // Linking leaves the phase at Off, so the menu starts afresh: its elements are initialised
        // before EnableOnStart may show it.
        LoadCanvasUI();
        Initalise();
        EnableOnStart();
    } else if (runtimeCanvas && !runtimeCanvas->camera) {
        runtimeCanvas->camera = KickStarter::CameraMain();
    }
    if (IsOn()) ChangeGameState();
}

/// Only a menu whose canvas has come with that scene begins anew.
void Menu::AfterSubScene() {
    // With several scenes loaded, this also catches a canvas in the current scene that now takes
    // precedence over the one in use.
    if (menuSource == MenuSource::CanvasInScene && canvasInScene(canvasID) != runtimeCanvas) AfterSceneChange();
}

void Menu::ClearParent() {
    if (GetsDuplicated() || !runtimeCanvas) return;
    SceneObject& object = runtimeCanvas->object();
    // Only a direct child of "_UI" is detached, as it would otherwise be destroyed along with that
    // parent.
    if (!object.parent() || object.parent()->name() != "_UI") return;
    object.setParent(nullptr);
    Engine::Scenes::keep(object);
}

void Menu::PreScreenshotBackup() {
    // The flag is set only if the canvas was showing, so PostScreenshotBackup won't reveal one
    // that was already hidden.
    if (!hideDuringSaveScreenshots || !runtimeCanvas || !runtimeCanvas->object().isActive()) return;
    isDisabledForScreenshot = true;
    runtimeCanvas->object().setActive(false);
}

/// Unless it was turned off meanwhile, for example by the list that has saved.
void Menu::PostScreenshotBackup() {
    if (std::exchange(isDisabledForScreenshot, false) && runtimeCanvas && IsShown())
        runtimeCanvas->object().setActive(true);
}

// ---- Position

/// Applies the smoothing for this frame, in which it may be called more than once. The first position is set
/// without smoothing.
Engine::Vector2 Menu::Smoothed(Engine::Vector2 from, Engine::Vector2 to) {
    const double now = Engine::Time::real();
    // A second call in the same frame sees almost no time passed and so hardly moves the menu
    // again. After a long gap, the step is limited to one frame's time.
    const float seconds = std::min(float(now - std::exchange(moveTime, now)), Engine::Time::unscaledDelta());
    if (positionSmoothing <= 0 || !hasMoved) return to;
    // The share of the distance that remains, independent of frame rate. With a smoothing of 0.9,
    // a frame of 1/60 s leaves 0.9 and one of 1/30 s leaves 0.81, the same as two short ones. The
    // cap of 0.99 matters because at 1 the menu would never move.
    const float left = std::pow(std::min(positionSmoothing, 0.99f), 60 * seconds);
    return to + (from - to) * left;
}

void Menu::SetCentre(Engine::Vector2 point) {
    if (!IsCanvasUI()) {
        const Engine::Vector2 to{point.x, float(Engine::Screen::height()) - point.y};
        PlaceAt(Smoothed(Centre(), to));
        hasMoved = true;
        return;
    }
    if (!rectTransform) return;
    // Centres the boundary on the point, regardless of its pivot and parent.
    const auto* above = rectTransform->parent();
    const std::optional<Engine::Vector2> to =
        above ? above->localPoint(point, runtimeCanvas->viewer()) : std::nullopt;
    // hasMoved stays as it was, so a first position is still set without smoothing later.
    if (!to) return;
    const Engine::Vector3 middle = rectTransform->toWorld({rectTransform->rect().centre(), 0});
    const Engine::Vector2 from(above->toLocal(middle));
    // Smoothing happens in the parent's space, then the difference is applied in world space. If
    // the middle is at x 100 and should be at 110, a pivot at 80 moves to 90.
    const Engine::Vector3 move = above->toWorld({Smoothed(from, *to), 0}) - middle;
    rectTransform->setPosition(rectTransform->position() + move);
    hasMoved = true;
}

void Menu::SetCentre3D(Engine::Vector3 worldPoint) {
    if (!rectTransform) return;
    rectTransform->setPosition(worldPoint);
    // No smoothing here, but a later SetCentre will start from this position.
    hasMoved = true;
}

}
