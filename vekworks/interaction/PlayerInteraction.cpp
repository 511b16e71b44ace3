// Finds the hotspot that the player is pointing at.
#include "vekworks/interaction/PlayerInteraction.h"

#include "engine/frame/Time.h"
#include "engine/shapes/Shapes.h"
#include "engine/ui/EventSystem.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerCursor.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/DetectHotspots.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/inventory/InvInstance.h"
#include "vekworks/inventory/RuntimeInventory.h"
#include "vekworks/managers/CursorManager.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"
#include "vekworks/scene/SceneSettings.h"
#include "vekworks/screen/ScreenRay.h"
#include "vekworks/screen/VekScreen.h"

namespace Vek {

using Engine::Vector2;

// ---- Events

void PlayerInteraction::onEnabled() {
    hear(EventManager::OnInitialiseScene, &PlayerInteraction::OnInitialiseScene);
    // The three item events differ in their arguments, but OnItemUsed looks at the settings and
    // the current approach alone, so the lambdas drop them.
    hear(EventManager::OnInventoryInteract, [this](InvItem*, int) { OnItemUsed(); });
    hear(EventManager::OnInventoryCombine, [this](InvItem*, InvItem*) { OnItemUsed(); });
    hear(EventManager::OnCraftingSucceed, [this](Recipe*) { OnItemUsed(); });
    hear(EventManager::OnEnterGameState, &PlayerInteraction::OnEnterGameState);
    hear(EventManager::OnHotspotTurnOff, &PlayerInteraction::OnHotspotTurnOff);
    // A hotspot that is unregistered is let go like one that is turned off, so neither the
    // selection nor the approach keeps pointing at it.
    hear(EventManager::OnUnregisterHotspot, &PlayerInteraction::OnHotspotTurnOff);
    hear(EventManager::OnSetPlayer, &PlayerInteraction::OnSetPlayer);
}

void PlayerInteraction::onDisabled() {
    StopInteraction();
}

void PlayerInteraction::OnInitialiseScene() {
    UpdateLayerMasks();
    // StopInteraction keeps the hotspot selected, so the selection has to be cleared separately.
    StopInteraction();
    DeselectHotspot(true);
}

/// It interrupts the current interaction, which may need the same item.
void PlayerInteraction::OnItemUsed() {
    const bool halts = KickStarter::settingsManager().inventoryInteractionsHaltPlayer;
    // With an approach under way, the setting decides between stopping the character too and just
    // cancelling the interaction while the walk goes on. Without one, there is at most a path to
    // end.
    if (GetHotspotMovingTo()) return halts ? StopMovingToHotspot() : StopInteraction();
    if (Player* player = KickStarter::player(); player && halts) player->EndPath();
}

void PlayerInteraction::OnEnterGameState(GameState gameState) {
    // The selection can outlast a cutscene or a pause, so the hotspot is told again that it is
    // selected once normal play returns.
    if (gameState == GameState::Normal && hotspot) hotspot->Select();
}

/// The character was on its way there, or a first tap had chosen it.
void PlayerInteraction::OnHotspotTurnOff(Hotspot* turnedOff) {
    // The same hotspot can be both the target of the approach and the selected one, so both tests
    // run. The target stays in use until the interaction runs, even when the pointer has moved to
    // another hotspot.
    if (turnedOff && use && turnedOff == use->Target()) StopMovingToHotspot();
    if (turnedOff && turnedOff == hotspot) DeselectHotspot(false);
}

/// Whoever was on the way isn't played any more.
void PlayerInteraction::OnSetPlayer(Player* /*player*/) {
    if (use) GiveUpHotspot();
}

// ---- Frame updates

void PlayerInteraction::UpdateLayerMasks() {
    // This runs in each UpdateInteraction, so a mask set from outside lasts until then. The masks
    // are kept as int and turned back into unsigned bits when FindAt searches.
    const SettingsManager& settings = KickStarter::settingsManager();
    hotspotLayerMask = int(Engine::Layers::mask({settings.hotspotLayer}));
    hotspotDistanceLayerMask = int(Engine::Layers::mask({settings.distantHotspotLayer}));
}

void PlayerInteraction::UpdateInteraction() {
    const SettingsManager& settings = KickStarter::settingsManager();
    const StateHandler& states = KickStarter::stateHandler();
    // UpdateInGameplay, HandlePointer and CheckForHotspots use the player input without testing
    // it, and rely on this check.
    if (!KickStarter::playerInput()) return;
    UpdateLayerMasks();
    // In a pause the pointer still works if an interaction menu caused the pause and the icons are
    // chosen in it. Head turning and the right click on an item are left out then.
    if (states.IsInGameplay())
        UpdateInGameplay();
    else if (states.gameState() == GameState::Paused && KickStarter::playerMenus().IsPausingInteractionMenuOn() &&
             settings.interactionMethod == Vek_InteractionMethod::ChooseHotspotThenInteraction &&
             settings.SelectInteractionMethod() != SelectInteractions::CyclingCursorAndClickingHotspot)
        HandlePointer();
}

namespace {

/// Turns the player's head to the hotspot under the pointer, depending on the settings.
void turnHead(const PlayerInteraction& interaction) {
    const SettingsManager& settings = KickStarter::settingsManager();
    Player* player = KickStarter::player();
    const Hotspot* hotspot = interaction.GetActiveHotspot();
    if (!player || !settings.playerFacesHotspots) return;
    // In this mode the head turns when the hotspot is clicked, in turnHeadOnceClicked, so pointing
    // alone must not turn it.
    const bool isClicked = settings.interactionMethod == Vek_InteractionMethod::ChooseHotspotThenInteraction &&
                           settings.onlyFaceHotspotOnSelect;
    const bool isBusy = interaction.GetActiveButton() || KickStarter::playerMenus().IsInteractionMenuOn();
    // Without a hotspot the head is released, unless it was turned by a click and that interaction
    // or its menu is still open. With a hotspot in click mode neither branch applies, and the head
    // stays as it is.
    if (!hotspot && !(isClicked && isBusy))
        player->ClearHeadTurnTarget(false, HeadFacing::Hotspot);
    else if (hotspot && !isClicked && hotspot->playerTurnsHead)
        player->SetHeadTurnTarget(&hotspot->transform(), hotspot->GetFacingPosition(true), false,
                                  HeadFacing::Hotspot);
}

}

void PlayerInteraction::UpdateInGameplay() {
    const SettingsManager& settings = KickStarter::settingsManager();
    const PlayerInput& input = *KickStarter::playerInput();
    if (input.GetDragState() == DragState::Moveable) return DeselectHotspot(true);
    // After a touch nothing else points at it, and it can vanish with the view or the player's place.
    if (hotspot && !use && !hotspot->CanBeFound()) DeselectHotspot(false);
    // This comes before HandlePointer because it can reset the click, which keeps one right click
    // from acting on both the item and the hotspot. It also needs the hotspot selected in the
    // frame before.
    RightClickSelectedItem();
    if ((settings.onlyInteractWhenCursorUnlocked && input.IsCursorLocked() && settings.IsInFirstPerson()) ||
        CanvasBlocksClick())
        return DeselectHotspot(true);
    // With an unreadable cursor the selection isn't renewed; at most the hotspots near the player
    // are highlighted.
    if (input.IsCursorReadable()) {
        HandlePointer();
        turnHead(*this);
    } else if (const Player* player = KickStarter::player();
               player && player->hotspotDetector && settings.hotspotDetection == HotspotDetection::PlayerVicinity) {
        player->hotspotDetector->HighlightAll();
    }
}

// ---- Detection

/// The one that the player points at, if it can be used now.
Hotspot* PlayerInteraction::CheckForHotspots() const {
    const SettingsManager& settings = KickStarter::settingsManager();
    const PlayerInput& input = *KickStarter::playerInput();
    if (!input.IsMouseOnScreen() || input.GetDragState() == DragState::_Camera) return nullptr;
    if (settings.InventoryDragDrop() && input.GetMousePosition() == Vector2(0)) return nullptr;
    // The pointer plays no part here. The hotspot given to SetActiveHotspot is returned again in
    // each frame, which keeps it selected until it can't be found any more. It also skips
    // CheckHotspotValid, so the item in hand doesn't rule it out.
    if (settings.hotspotDetection == HotspotDetection::CustomScript)
        return manualHotspot && manualHotspot->CanBeFound() ? manualHotspot.get() : nullptr;

    DetectHotspots* detector = nullptr;
    if (settings.hotspotDetection == HotspotDetection::PlayerVicinity) {
        const Player* player = KickStarter::player();
        detector = player ? player->hotspotDetector.get() : nullptr;
        if (!detector) {
            VekDebug::LogWarning(
                "Both a Player and a Hotspot Detector on that Player are required for Hotspots to be detected by "
                "'Player Vicinity'");
            return nullptr;
        }
        const bool isSteered = settings.movementMethod == MovementMethod::Direct || settings.IsInFirstPerson();
        // A steered player needs no pointer, so the detector's own choice is returned without
        // FindAt or CheckHotspotValid.
        if (isSteered && settings.hotspotsInVicinity != HotspotsInVicinity::ShowAll) return detector->GetSelected();
        detector->HighlightAll();
    }
    Hotspot* found = FindAt(input.GetMousePosition());
    // With a detector, a hotspot must be both under the pointer and within the detector's reach.
    // Without one, the second test is skipped. A null result goes through CheckHotspotValid, which
    // returns null again.
    return found && detector && !detector->IsHotspotInTrigger(found) ? nullptr : CheckHotspotValid(found);
}

Hotspot* PlayerInteraction::FindAt(Vector2 screenPosition) const {
    const Engine::Camera* camera = KickStarter::CameraMain();
    if (!camera) return nullptr;
    if (SceneSettings::CameraPerspective() != CameraPerspective::TwoD) {
        const float length = KickStarter::settingsManager().hotspotRaycastLength;
        // The first hit that isn't a hotspot out of bounds decides. If the player is outside the
        // boundary of A but inside that of B behind it, B is found. A shape on this layer without
        // a Hotspot ends the search with null, so it hides what is behind it.
        for (const Engine::Bodies::Hit& hit : ScreenRay::all(screenPosition, length, uint32_t(hotspotLayerMask))) {
            auto* found = hit.shape->object().get<Hotspot>();
            if (!found || found->PlayerIsWithinBoundary()) return found;
        }
        return nullptr;
    }
    // A camera at z = -10 gives a depth of 10, which puts the point on the plane z = 0 if the
    // camera looks straight along z.
    const float depth = std::abs(camera->transform().position().z);  // the distance to the scene
    const Vector2 point(camera->screenToWorld({screenPosition, depth}));
    const auto findOn = [&](int layers) {
        const Engine::Shapes::Hit hit = Engine::Shapes::at(point, uint32_t(layers));
        return hit ? hit.shape->object().get<Hotspot>() : nullptr;
    };
    // The distant layer is searched for orthographic cameras alone. A distant hotspot that is
    // unhandled doesn't count, and the search goes on in the normal layer.
    if (camera->orthographic)
        if (Hotspot* distant = findOn(hotspotDistanceLayerMask); distant && !distant->IsUnhandled()) return distant;
    return findOn(hotspotLayerMask);
}

Hotspot* PlayerInteraction::CheckHotspotValid(Hotspot* found) const {
    if (!found || !found->CanBeFound()) return nullptr;
    const InvInstance* selected = Present::inHand();
    // With an item in hand and this setting on, a hotspot without an interaction for that item is
    // treated as if nothing were there. With empty hands the setting has no effect.
    const bool isAnswerAsked = selected && KickStarter::settingsManager().AutoDisableUnhandledHotspots();
    return isAnswerAsked && !found->HasInventoryInteraction(selected) ? nullptr : found;
}

bool PlayerInteraction::IsMouseOverHotspot() const {
    const SettingsManager& settings = KickStarter::settingsManager();
    const PlayerInput* input = KickStarter::playerInput();
    const PlayerCursor* cursor = KickStarter::playerCursor();
    // With a controller the pointer says nothing about what the player means.
    if (!input || input->LastInput() == PlayerInput::InputSwitchType::Controller) return false;
    if (settings.interactionMethod == Vek_InteractionMethod::ChooseInteractionThenHotspot && cursor &&
        cursor->IsInWalkMode())
        return false;
    if (input->DraggableAtPointer()) return true;  // clicking a draggable object doesn't move the player either
    const Hotspot* found = FindAt(input->GetMousePosition());
    // In 2D, FindAt doesn't look at the boundary, so it is tested here. CanBeFound isn't asked, so
    // this can be true where CheckForHotspots finds nothing.
    return found && found->PlayerIsWithinBoundary();
}

bool PlayerInteraction::CanvasBlocksClick() const {
    const SettingsManager& settings = KickStarter::settingsManager();
    PlayerInput* input = KickStarter::playerInput();
    const Engine::EventSystem* events = Engine::EventSystem::current();
    if (!input || !events) return false;
    if (!settings.uiClicksAlwaysBlock || settings.hotspotDetection != HotspotDetection::MouseOver) return false;
    // A touch blocks in the frame in which it begins, and not later. The count is tested first
    // because phase 0 needs a touch to exist. For the time after that frame, isBehindScreen keeps
    // the resting pointer from selecting something new.
    if (settings.inputMethod != InputMethod::TouchScreen || input->IsHovering()) return events->isPointerOver();
    return input->InputTouchCount() > 0 && input->InputTouchPhase(0) == Engine::Touch::Phase::Began &&
           events->isPointerOver();
}

// ---- Selection

void PlayerInteraction::Select(Hotspot* newHotspot) {
    // The old hotspot is deselected before the new one is selected, so two are not selected at
    // once. The last hotspot is set here and not cleared by DeselectHotspot, which is how it
    // outlives the selection. The argument must not be null.
    DeselectHotspot(false);
    hotspot = lastHotspot = newHotspot;
    newHotspot->Select();
}

void PlayerInteraction::IgnoreInputThisFrame() {
    // Storing the frame's number instead of a flag lets the effect end by itself when the next
    // frame begins.
    ignoredFrame = Engine::Time::frame();
}

void PlayerInteraction::SetActiveHotspot(Hotspot* newHotspot) {
    // It is remembered even under another detection method, but then the next pointer update can
    // replace the selection, hence the warning below.
    manualHotspot = newHotspot;
    if (!newHotspot)
        DeselectHotspot(false);
    else if (newHotspot != hotspot)
        Select(newHotspot);
    if (KickStarter::settingsManager().hotspotDetection != HotspotDetection::CustomScript)
        VekDebug::LogWarning(
            "The 'Hotspot detection method' setting must be set to 'Custom Script' in order for Hotspots to be set "
            "active manually.");
}

void PlayerInteraction::DeselectHotspot(bool isInstant) {
    // The member is cleared before the hotspot is told, so whatever the call sets off already sees
    // no selection, and a repeated call does nothing.
    const Engine::Ref<Hotspot> old = std::exchange(hotspot, nullptr);
    if (old && isInstant)
        old->DeselectInstant();
    else if (old)
        old->Deselect();
}

namespace {

Vector2 screenCentre(const Hotspot* hotspot) {
    if (!hotspot) return {0, 0};
    const Vector2 place = hotspot->GetIconScreenPosition();
    // Turns pixels into fractions and flips the height. On a screen of 1920 by 1080, the place
    // (480, 810) gives (0.25, 0.25). Without a hotspot the result is (0, 0), which looks the same
    // as the upper left corner.
    return {place.x / float(VekScreen::width()), 1 - place.y / float(VekScreen::height())};
}

}

Vector2 PlayerInteraction::GetHotspotScreenCentre() const {
    return screenCentre(hotspot);
}
Vector2 PlayerInteraction::GetLastHotspotScreenCentre() const {
    return screenCentre(lastHotspot);
}

// ---- Label

void PlayerInteraction::SetHotspotAtKeys(Hotspot* selected) {
    hotspotAtKeys = selected;
}

void PlayerInteraction::UpdateInteractionLabel() {
    const PlayerCursor* cursor = KickStarter::playerCursor();
    CursorManager& cursors = KickStarter::cursorManager();
    interactionLabel.clear();  // keeps its memory
    const GameState state = KickStarter::stateHandler().gameState();
    const int language = Options::GetLanguage();
    if (state == GameState::Cutscene || !Present::canReachThings()) return;
    // A hotspot chosen by keys goes before the one under the pointer, and either goes before the
    // labels of the item and the cursor.
    if (Hotspot* named = hotspotAtKeys ? hotspotAtKeys.get() : hotspot.get())
        return named->WriteFullLabel(interactionLabel, language);
    const int cursorID = cursor ? cursor->GetSelectedCursorID() : -1;
    // An item in hand ends the choice even if it isn't named. The label then stays empty and
    // doesn't fall back to the cursor's icon or the walk prefix.
    if (const InvInstance* selected = Present::inHand()) {
        if (Present::isItemNamed() && !cursors.onlyShowInventoryLabelOverHotspots)
            interactionLabel = selected->GetHotspotPrefixLabel(language, true);
    } else if (KickStarter::settingsManager().interactionMethod ==
                   Vek_InteractionMethod::ChooseInteractionThenHotspot &&
               cursorID >= 0 && !cursors.onlyShowCursorLabelOverHotspots) {
        interactionLabel = cursors.GetLabelFromID(cursorID, language);
    } else if (cursor && cursors.addWalkPrefix && cursor->IsInWalkMode()) {
        interactionLabel = cursors.walkPrefix.GetLabel(language);
    }
}

}
