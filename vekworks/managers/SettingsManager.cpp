/*
 * Answers questions about the game's settings for the rest of the program. Many settings only
 * count in certain modes, so the methods combine the authored fields with the interaction, input
 * and movement method and return what applies. They build on each other: SelectInteractionMethod
 * decides CanSelectItems, which in turn decides giving, dragging and right-clicking items. The
 * static methods ask the settings that are in use, the others their own object. Except for
 * SavePrefix, which stores the name it finds, the methods here leave the settings unchanged.
 */
#include "vekworks/managers/SettingsManager.h"

#include <algorithm>
#include <filesystem>

#include "engine/scene/SceneReader.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/camera/_Camera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/Ids.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/scene/SceneChanger.h"

namespace Vek {

const std::string& SettingsManager::SavePrefix() {
    // Uses the name of the game's folder but not its path, so that it stays the same if the game is moved.
    if (saveFileName.empty()) {
        // The added slash makes the first parent_path remove only the slash. For a content folder
        // /games/ticket/content, the steps give /games/ticket/content, then /games/ticket, then
        // "ticket". Without it, the result would be "games". A doubled slash is removed by
        // lexically_normal.
        const std::filesystem::path content = std::filesystem::absolute(Engine::Assets::folder() + "/");
        saveFileName = content.lexically_normal().parent_path().parent_path().filename().string();
    }
    return saveFileName;
}

// ---- Players

bool SettingsManager::CanSwitchPlayers() {
    return KickStarter::settingsManager().playerSwitching == PlayerSwitching::Allow;
}

bool SettingsManager::InventoryIsPerPlayer() {
    return CanSwitchPlayers() && !KickStarter::settingsManager().shareInventory;
}

// The result 0 can also mean that switching is off or that no entry is marked as default, so it
// doesn't prove that a player with ID 0 exists.
int SettingsManager::GetDefaultPlayerID() const {
    if (playerSwitching == PlayerSwitching::DoNotAllow) return 0;
    for (const PlayerPrefab& entry : players)
        if (entry.isDefault) return entry.ID;
    return 0;
}

// Finds the first entry without a template. Like above, 0 is also the answer if there is none.
int SettingsManager::GetEmptyPlayerID() const {
    if (playerSwitching == PlayerSwitching::DoNotAllow) return 0;
    for (const PlayerPrefab& entry : players)
        if (!entry.playerOb) return entry.ID;
    return 0;
}

PlayerPrefab* SettingsManager::GetPlayerPrefab(int id) {
    // Without switching, the list of players doesn't count, even if it has an entry with this ID.
    if (playerSwitching == PlayerSwitching::DoNotAllow) return nullptr;
    return firstWith(players, id, &PlayerPrefab::ID);
}

PlayerPrefab* SettingsManager::GetDefaultPlayerPrefab() {
    // Unlike GetPlayerPrefab, this looks through the list whether or not switching is allowed.
    for (PlayerPrefab& entry : players)
        if (entry.isDefault) return &entry;
    return nullptr;
}

Player* SettingsManager::GetDefaultPlayer(bool showError) const {
    // Gives the Player on the template's own object and makes no new one. It is null if the
    // template is missing or has no such component.
    const auto playerOf = [](const Engine::Template* original) {
        return original ? original->object().get<Player>() : nullptr;
    };
    if (playerSwitching == PlayerSwitching::DoNotAllow) return playerOf(player);
    for (const PlayerPrefab& entry : players) {
        if (!entry.isDefault) continue;
        if (!entry.playerOb && showError) VekDebug::LogWarning("The default player has no template.");
        // The first default entry settles it: if its template is missing, the result is null and
        // later entries aren't tried.
        return playerOf(entry.playerOb);
    }
    if (showError) VekDebug::LogWarning("Cannot find default player!");
    return nullptr;
}

// ---- Current state

bool SettingsManager::IsInLoadingScene() const {
    if (!useLoadingScreen) return false;
    return loadingSceneIs == ChooseSceneBy::Number ? SceneChanger::CurrentSceneIndex() == loadingScene
                                                   : SceneChanger::CurrentSceneName() == loadingSceneName;
}

bool SettingsManager::IsMovedByPointer() const {
    return movementMethod == MovementMethod::PointAndClick || movementMethod == MovementMethod::Drag ||
           movementMethod == MovementMethod::StraightToCursor;
}

bool SettingsManager::IsInFirstPerson() const {
    if (movementMethod == MovementMethod::FirstPerson) return true;
    const Player* present = KickStarter::player();
    const MainCamera* camera = KickStarter::mainCamera();
    // Compares addresses, so the attached camera must be the player's own first-person camera.
    // Another camera at the same position doesn't count.
    return present && camera && camera->attachedCamera && present->firstPersonCameraTransform &&
           &camera->attachedCamera->transform() == present->firstPersonCameraTransform;
}

float SettingsManager::GetDestinationThreshold(float offset) const {
    // An accuracy of 0.8 with an offset of 0.1 gives about 0.3. An accuracy above 1 counts as 1,
    // but the offset is added afterwards, so a negative one can take the result below 0.
    return std::max(1 - destinationAccuracy, 0.0f) + offset;
}

// ---- Effective settings. Some modes exclude each other, but the fields of inactive modes keep their authored
// values. Use these functions to find out what applies.

InventoryInteractions SettingsManager::InventoryInteractions() const {
    // Within the class, InventoryInteractions names this method, so the enumeration needs its
    // Vek:: in front. The same goes for the similar methods below.
    return interactionMethod == Vek_InteractionMethod::ContextSensitive ? Vek::InventoryInteractions::Single
                                                                        : inventoryInteractions;
}

SelectInteractions SettingsManager::SelectInteractionMethod() const {
    // Other ways of selecting need both this interaction method and an input other than a touch
    // screen. In all other cases, the authored choice is ignored.
    const bool canChoose = interactionMethod == Vek_InteractionMethod::ChooseHotspotThenInteraction &&
                           inputMethod != InputMethod::TouchScreen;
    return canChoose ? selectInteractions : SelectInteractions::ClickingMenu;
}

bool SettingsManager::CanSelectItems(bool showError) const {
    // Asks for the effective method and not the field. On a touch screen that is ClickingMenu, so
    // items can be selected there even if cycleInventoryCursors is set.
    const bool areInCycles = interactionMethod == Vek_InteractionMethod::ChooseHotspotThenInteraction &&
                             SelectInteractionMethod() != SelectInteractions::ClickingMenu && cycleInventoryCursors;
    if (areInCycles && showError)
        VekDebug::LogWarning(
            "Inventory items cannot be selected with this combination of settings - they are included "
            "in Interaction cycles instead.");
    return !areInCycles;
}

/// Requires a mode in which the player can choose between using and giving.
bool SettingsManager::CanGiveItems() const {
    // Passes false, as do the methods below, because a mere question about the settings shouldn't
    // log a warning.
    return interactionMethod != Vek_InteractionMethod::ContextSensitive && CanSelectItems(false);
}

/// Only items that can be selected can be dragged.
bool SettingsManager::InventoryDragDrop() const {
    return inventoryDragDrop && CanSelectItems(false);
}

/// Only applies to a selected item.
RightClickInventory SettingsManager::RightClickInventory() const {
    return CanSelectItems(false) ? rightClickInventory : Vek::RightClickInventory::DoesNothing;
}

/// With a touch screen, the pointer can't hover over a hotspot without touching it.
SeeInteractions SettingsManager::SeeInteractions() const {
    const bool cannotHover = inputMethod == InputMethod::TouchScreen;
    return cannotHover && seeInteractions == Vek::SeeInteractions::CursorOverHotspot
               ? Vek::SeeInteractions::ClickOnHotspot
               : seeInteractions;
}

/// If so, a finger moves the cursor by dragging, instead of placing it where it touches.
bool SettingsManager::CanDragCursor() const {
    return offsetTouchCursor && inputMethod == InputMethod::TouchScreen &&
           movementMethod != MovementMethod::FirstPerson;
}

bool SettingsManager::IsFirstPersonDragComplex() const {
    // Differs from IsFirstPersonDragMovement only in the gesture that it asks for, so at most one
    // of the two is true.
    return inputMethod == InputMethod::TouchScreen && movementMethod == MovementMethod::FirstPerson &&
           firstPersonTouchScreen == FirstPersonTouchScreen::OneTouchToTurnAndTwoTouchesToMove;
}

bool SettingsManager::IsFirstPersonDragMovement() const {
    return inputMethod == InputMethod::TouchScreen && movementMethod == MovementMethod::FirstPerson &&
           firstPersonTouchScreen == FirstPersonTouchScreen::OneTouchToMoveAndTurn;
}

bool SettingsManager::CanClickOffInteractionMenu() const {
    if (cancelInteractions == CancelInteractions::ClickOffMenu) return true;
    // On a touch screen, this part is the exact opposite of CanDragCursor: clicking off the menu
    // works when a touch isn't used to drag the cursor.
    return inputMethod == InputMethod::TouchScreen &&
           (!offsetTouchCursor || movementMethod == MovementMethod::FirstPerson);
}

bool SettingsManager::MouseOverForInteractionMenu() const {
    // Never true with a touch screen, because SeeInteractions then turns CursorOverHotspot into
    // ClickOnHotspot.
    return interactionMethod == Vek_InteractionMethod::ChooseHotspotThenInteraction &&
           SelectInteractionMethod() == SelectInteractions::ClickingMenu &&
           SeeInteractions() == Vek::SeeInteractions::CursorOverHotspot;
}

/// If so, the interaction under the pointer runs when the button that opened the menu is released.
bool SettingsManager::ReleaseClickInteractions() const {
    // The authored releaseClickInteractions only counts while interactions are chosen by clicking
    // in a menu, which includes touch screens whatever selectInteractions says.
    return interactionMethod == Vek_InteractionMethod::ChooseHotspotThenInteraction &&
           SelectInteractionMethod() == SelectInteractions::ClickingMenu && releaseClickInteractions;
}

bool SettingsManager::AutoDisableUnhandledHotspots() const {
    return autoDisableUnhandledHotspots;
}

}
