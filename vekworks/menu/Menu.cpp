/*
 * Decides what a menu may do in its present state, and keeps its elements, speech and selection in
 * step. The state tests combine the authored appearType with flags such as pauseWhenEnabled and
 * with the current game state, and later tests build on earlier ones, so a change to CanPause also
 * reaches blocking and keyboard control. Canvas and drawn menus share the functions but part ways
 * inside them: a canvas menu passes its selection to PlayerMenus, while a drawn one keeps it in
 * selected_element and selected_slot. visibleElements is a snapshot that holds as of the last
 * ResetVisibleElements.
 */
#include "vekworks/menu/Menu.h"

#include <algorithm>

#include "engine/platform/Screen.h"
#include "engine/ui/CanvasGroup.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/managers/MenuManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/menu/canvas/OptionsPanel.h"
#include "vekworks/menu/elements/MenuDialogList.h"
#include "vekworks/menu/elements/MenuSavesList.h"
#include "vekworks/speech/Speech.h"

namespace Vek {

using Engine::Vector2;

// ---- State

bool Menu::HasTransition() const {
    // fadeSpeed is a duration, so at 0 the menu counts as having no transition, whatever type is
    // set.
    if (fadeSpeed <= 0) return false;
    return IsCanvasUI() ? uiTransitionType != UITransition::None : transitionType != MenuTransition::None;
}

bool Menu::CanPause() const {
    // For the types not listed, pauseWhenEnabled has no effect on IsBlocking, which needs both.
    switch (appearType) {
        case AppearType::Manual:
        case AppearType::MouseOver:
        case AppearType::OnInputKey:
        case AppearType::OnInteraction:
        case AppearType::OnContainer:
        case AppearType::OnViewDocument:
            return true;
        default:
            return false;
    }
}

bool Menu::IsManualControlled() const {
    return appearType == AppearType::Manual || appearType == AppearType::OnInputKey ||
           appearType == AppearType::OnContainer || appearType == AppearType::OnViewDocument;
}

bool Menu::ShouldTurnOffWhenLoading() const {
    // The cast gives null for other kinds of element, so a single saves list is enough, even a
    // hidden one.
    return IsManualControlled() && std::ranges::any_of(elements, [](const auto& element) {
               return dynamic_cast<const MenuSavesList*>(element.get());
           });
}

bool Menu::GetsDuplicated() const {
    // A canvas in the scene is found by its ID, so copies would all end up sharing that one
    // canvas.
    return menuSource != MenuSource::CanvasInScene && oneMenuPerSpeech && appearType == AppearType::WhenSpeechPlays;
}

bool Menu::IsSpeechTemplate() const {
    // Copies inherit the fields tested by GetsDuplicated, so isDuplicate is what tells them from
    // the original.
    return GetsDuplicated() && !isDuplicate;
}

bool Menu::CanBeUsedInCutscene() const {
    return canClickInCutscene &&
           (appearType == AppearType::Manual || appearType == AppearType::DuringConversation ||
            appearType == AppearType::WhenSpeechPlays || appearType == AppearType::DuringCutscene ||
            appearType == AppearType::ExceptWhenPaused);
}

bool Menu::IsClickable() const {
    if (ignoreMouseClicks) return false;
    return Present::state() != GameState::Cutscene || CanBeUsedInCutscene();
}

bool Menu::IsInGameplay(GameState state) {
    return state == GameState::Normal ||
           (state == GameState::DialogOptions && KickStarter::settingsManager().allowGameplayDuringConversations);
}

bool Menu::IsPointInside(Vector2 point) const {
    if (!IsCanvasUI()) return GetRect().contains(point);
    if (!rectTransform || !runtimeCanvas) return false;
    if (ignoreMouseClicks && canvasGroup && !canvasGroup->interactable) return false;
    // The point is measured from the top but the canvas counts from the bottom: on a screen 1080
    // pixels high, a y of 100 becomes 980.
    const Vector2 onScreen{point.x, float(Engine::Screen::height()) - point.y};
    const std::optional<Vector2> inside = rectTransform->localPoint(onScreen, runtimeCanvas->viewer());
    return inside && rectTransform->rect().contains(*inside);
}

// ---- Elements

MenuElement* Menu::GetElementWithName(const std::string& menuElementName) const {
    // If titles are repeated, the first element in the list wins.
    const auto found = std::ranges::find(elements, menuElementName, &MenuElement::title);
    return found == elements.end() ? nullptr : found->get();
}

MenuElement* Menu::GetElementWithID(int elementID) const {
    const auto found = std::ranges::find(elements, elementID, &MenuElement::ID);
    return found == elements.end() ? nullptr : found->get();
}

MenuElement* Menu::GetFirstVisibleElement() const {
    const auto found = std::ranges::find_if(elements, [](const auto& element) { return element->IsVisible(); });
    return found == elements.end() ? nullptr : found->get();
}

void Menu::ResetVisibleElements() {
    visibleElements.clear();
    for (const auto& element : elements) {
        // Hidden elements are recalculated too, and before IsVisible is asked, so the list
        // reflects their updated state.
        element->RecalculateSize(menuSource);
        if (element->IsVisible()) visibleElements.emplace_back(element.get());
    }
}

void Menu::SetSpeech(Speech* newSpeech) {
    speech = newSpeech;
    for (const auto& element : elements) element->SetSpeech(newSpeech);
}

void Menu::ClearSpeechText() {
    // The menu's own speech reference stays set.
    for (const auto& element : elements) element->ClearSpeech();
}

void Menu::RefreshDialogueOptions() {
    // A menu still waiting for its canvas counts as off here as well.
    if (IsOff()) return;
    if (auto* panel = runtimeCanvas ? runtimeCanvas->object().getBelow<OptionsPanel>() : nullptr)
        panel->OnOptionsChanged();
    const bool hasOptions = std::ranges::any_of(elements, [](const auto& element) {
        return element->IsVisible() && dynamic_cast<const MenuDialogList*>(element.get());
    });
    if (hasOptions) Recalculate();
}

// ---- Keyboard, pads and clicks

namespace {

bool isSelectedFirst(const MenuElement& element, const Menu& menu) {
    // An empty firstSelectedElement selects nothing; without that test it would match an element
    // with no title.
    return menu.autoSelectFirstVisibleElement
               ? element.IsVisible() && element.isClickable
               : !menu.firstSelectedElement.empty() && element.title == menu.firstSelectedElement;
}

}

Engine::SceneObject* Menu::GetObjectToSelect() const {
    // A matching element that has no object to select is passed over, and the search goes on.
    for (const auto& element : elements)
        if (isSelectedFirst(*element, *this))
            if (Engine::SceneObject* object = element->GetObjectToSelect()) return object;
    return nullptr;
}

void Menu::Select(const std::string& elementName, int slotIndex) {
    Select(GetElementWithName(elementName), slotIndex);
}

void Menu::Select(MenuElement* element, int slotIndex) {
    if (!element) return;
    if (!IsCanvasUI()) {
        selected_element = element;
        selected_slot = slotIndex;
    } else {
        KickStarter::playerMenus().SelectUIElement(element->GetObjectToSelect(slotIndex));
    }
}

void Menu::AutoSelect() {
    // An existing selection is kept. Canvas menus get their first object through GetObjectToSelect
    // instead.
    if (IsCanvasUI() || selected_element) return;
    const auto first =
        std::ranges::find_if(elements, [this](const auto& one) { return isSelectedFirst(*one, *this); });
    if (first != elements.end()) Select(first->get());
}

bool Menu::CanCurrentlyKeyboardControl(GameState gameState) const {
    const MenuManager& manager = KickStarter::menuManager();
    if (ignoreMouseClicks) return false;
    if (!IsCanvasUI() && KickStarter::settingsManager().inputMethod == InputMethod::TouchScreen) return false;
    // During normal gameplay this is the one way for a blocking menu to get the keys, since the
    // last return turns down pauseWhenEnabled.
    if ((gameState == GameState::Paused || IsBlocking()) && manager.keyboardControlWhenPaused) return true;
    if (gameState == GameState::Cutscene && manager.keyboardControlWhenCutscene && CanBeUsedInCutscene())
        return true;
    if (gameState == GameState::DialogOptions && manager.keyboardControlWhenDialogOptions &&
        appearType == AppearType::DuringConversation)
        return true;
    const PlayerInput* input = KickStarter::playerInput();
    // CanPause serves as a filter on the type here, which keeps speech menus, for example, from
    // taking the keys during gameplay.
    return IsInGameplay(gameState) && input && input->CanKeyboardControlMenusDuringGameplay() && CanPause() &&
           !pauseWhenEnabled;
}

void Menu::UpdateInteractability() {
    // The answer depends on the game state, so this has to run again when that changes.
    const bool isClickable = IsClickable();
    for (const auto& element : elements) element->SetUIInteractableState(isClickable);
}

void Menu::ChangeGameState() {
    PlayerInteraction* interaction = KickStarter::playerInteraction();
    // A menu of type OnInteraction shows the interactions of a hotspot, so opening it must not
    // deselect that hotspot.
    if (IsBlocking() && appearType != AppearType::OnInteraction && interaction) interaction->DeselectHotspot(true);
}

}
