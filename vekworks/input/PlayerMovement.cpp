/*
 * Turns the player's input into the state, facing and direction of the character.
 * UpdatePlayerMovement is the entry: it advances the timers, returns early where prompts, menus or
 * UI take the input, and then lets MoveByMethod choose between pointer, drag, first-person, direct
 * and path control. Those methods rely on its check that a player exists. StayOnGround runs last,
 * because it corrects the direction they have just set. The move keys of the last frame and the
 * last direction relative to the camera are kept between calls, so the order of calls within a
 * frame matters.
 */
#include "vekworks/input/PlayerMovement.h"

#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "vekworks/camera/FirstPersonCamera.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/character/Player.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector2;
using Engine::Vector3;

namespace {

bool isZero(Vector2 way) {
    // Compares the squared length, so a push shorter than about 0.00001 counts as none.
    return glm::dot(way, way) < 1e-10f;
}

bool isWalkingToHotspot() {
    const PlayerInteraction* interaction = KickStarter::playerInteraction();
    return interaction && interaction->GetHotspotMovingTo();
}

/// Directions on the ground that correspond to up and right on the screen.
struct Ground {
    Vector3 forward, right;
    static Ground OfCamera() { return {MainCamera::ForwardVector(), MainCamera::RightVector()}; }
    // Seen from above, the directions are fixed to the world: up on the screen is +z and right is
    // +x, however the camera is turned. Otherwise they follow the camera.
    static Ground OfScene() { return SceneSettings::IsTopDown() ? Ground{{0, 0, 1}, {1, 0, 0}} : OfCamera(); }
    Vector3 at(Vector2 way) const { return forward * way.y + right * way.x; }
};

void go(Player& player) {
    // Running was decided in UpdateMoveKeys, so the input has to be updated before the movement
    // for the pace to fit this frame's keys.
    player.isRunning = KickStarter::playerInput()->IsPlayerControlledRunning();
    player.charState = CharState::Move;
}

}

void PlayerMovement::Brake(Player& player) {
    // Only a moving character is slowed down, so calling this on each idle frame doesn't disturb
    // its other states.
    if (player.charState == CharState::Move) player.StartDecelerating();
}

void PlayerMovement::UpdatePlayerMovement() {
    const SettingsManager& settings = KickStarter::settingsManager();
    PlayerInput* input = KickStarter::playerInput();
    Player* player = KickStarter::player();
    if (!input || !player) return;
    // Both timers advance before the first return that depends on prompts or menus, so they keep
    // time even while movement is blocked. heldFor restarts at 0 once the button is up, and
    // nextWayIn stops at 0.
    heldFor = input->GetMouseState() == MouseState::Normal ? 0 : heldFor + Engine::Time::delta();
    nextWayIn = std::max(nextWayIn - Engine::Time::delta(), 0.0f);
    if (input->ShownArrows()) return;
    if (settings.IsMovedByPointer() && !input->IsMouseOnScreen()) return;

    const PlayerMenus& menus = KickStarter::playerMenus();
    const bool isChoosing = menus.IsInteractionMenuOn();
    // Halts instead of just returning, because the player would otherwise keep the state and
    // direction of the last frame while the menu is open.
    if (isChoosing && settings.disableMovementWhenInterationMenusAreOpen &&
        settings.movementMethod != MovementMethod::PointAndClick &&
        settings.interactionMethod == Vek_InteractionMethod::ChooseHotspotThenInteraction &&
        settings.SelectInteractionMethod() != SelectInteractions::CyclingCursorAndClickingHotspot)
        return player->Halt();
    if (IsClickOnUI()) return;

    PlayerInteraction* interaction = KickStarter::playerInteraction();
    // A click on free ground gives up the walk to a hotspot. This comes before MoveByMethod, so it
    // can't cancel a movement which the same click starts there.
    if (interaction && IsClick(input->GetMouseState()) && !isChoosing && !menus.IsMouseOverMenu() &&
        !interaction->IsMouseOverHotspot()) {
        if (interaction->GetHotspotMovingTo()) interaction->StopMovingToHotspot();
        interaction->DeselectHotspot();
    }

    MoveByMethod(settings, input->GetMoveKeys());
    // A player on a path is guided by that path, so only free movement is corrected.
    if (!player->activePath) StayOnGround(*player);
}

void PlayerMovement::MoveByMethod(const SettingsManager& settings, Vector2 moveKeys) {
    const Player* player = KickStarter::player();
    const bool isTouch = settings.inputMethod == InputMethod::TouchScreen;
    switch (settings.movementMethod) {
        case MovementMethod::PointAndClick:
            return PointControlPlayer();
        case MovementMethod::Drag:
            return DragPlayer(true, moveKeys);
        case MovementMethod::StraightToCursor:
            return MoveStraightToCursor();
        case MovementMethod::FirstPerson:
            return FirstPersonControl(settings, moveKeys);
        case MovementMethod::Direct:
        case MovementMethod::None:  // only turns pointer control off
            // Tested before the path lock, so drag-based touch control goes to DragPlayer even for
            // a player locked to a path.
            if (isTouch && settings.directTouchScreen == DirectTouchScreen::DragBased)
                DragPlayer(true, moveKeys);
            else if (player->IsLockedToPath())
                DirectControlPlayerPath(moveKeys);
            else
                DirectControlPlayer(false, moveKeys);
    }
}

/// Clicks on the game's screens don't reach the scene, if the settings say so.
bool PlayerMovement::IsClickOnUI() const {
    const SettingsManager& settings = KickStarter::settingsManager();
    const Engine::EventSystem* events = Engine::EventSystem::current();
    if (!settings.uiClicksAlwaysBlock || !events) return false;
    if (settings.inputMethod == InputMethod::TouchScreen) {
        const std::vector<Engine::Touch>& touches = Engine::Input::touches();
        // Only the frame in which the first touch begins can block. A drag that started on the
        // scene therefore goes on when the finger slides over a UI element, while a mouse pointer
        // blocks for as long as it is over one.
        return !touches.empty() && touches.front().phase == Engine::Touch::Phase::Began &&
               events->isPointerOver(touches.front().finger);
    }
    return settings.IsMovedByPointer() && events->isPointerOver();
}

// ---- Dragging

/// `direction` is on the ground, so x and z. In 2D scenes, z becomes up on the screen for moving, but not for facing.
void PlayerMovement::Steer(Player& player, Vector3 direction, bool isInstant) {
    player.SetLookDirection(direction, isInstant);
    player.SetMoveDirectionAsForward();
    // Has to follow SetMoveDirectionAsForward, whose direction it replaces. For (2, 0, 1) the
    // character faces (2, 0, 1) but moves along (2, 1, 0).
    if (SceneSettings::IsEngine2D()) player.SetMoveDirection({direction.x, direction.z, 0}, false);
}

/// Direct control doesn't use pathfinding. At the edge of the ground the character moves along it or stops.
void PlayerMovement::StayOnGround(Player& player) {
    // A character that is slowing down is still corrected, as it could slide off the ground before
    // it stands.
    if (!SceneSettings::IsEngine2D() || (player.charState != CharState::Move && player.MoveSpeed() <= 0)) return;
    constexpr float ahead = 0.1f;
    const Vector2 place(player.transform().position()), direction(player.GetMoveDirection());
    const auto ground = NearestGround(place + direction * ahead);
    if (!ground) return;
    // Compares the step that the ground allows with the wanted one, for a direction of length 1.
    // Going along (1, 0), open ground allows (0.1, 0) and changes nothing. A slanted edge allowing
    // (0.05, 0.05) still gains 0.05, so the character follows it. A wall allowing (0, 0) gains
    // less than 0.025, so it halts.
    const Vector2 way = *ground - place;
    if (glm::dot(way, direction) < ahead / 4)
        player.Halt(false);
    else
        player.SetMoveDirection({way, 0}, false);
}

void PlayerMovement::DragPlayer(bool doRotation, Vector2 moveKeys) {
    PlayerInput* input = KickStarter::playerInput();
    Player* player = KickStarter::player();
    if (input->GetDragState() == DragState::None) {
        input->ResetDragMovement();
        // A walk to a hotspot isn't driven by the drag, so the end of a drag mustn't slow it down.
        if (!isWalkingToHotspot()) Brake(*player);
    } else if (input->GetDragState() == DragState::Player) {
        if (!input->IsDragMoveSpeedOverWalkThreshold()) {
            if (!isWalkingToHotspot()) Brake(*player);
            return;
        }
        go(*player);
        // Without rotation only the sign of the vertical drag counts. Up the screen is negative
        // and means forward; anything else, including a purely sideways drag, means backward. The
        // turning is then done by FirstPersonControlPlayer.
        if (doRotation) {
            Steer(*player, Ground::OfScene().at(moveKeys), false);
        } else if (input->GetDragVector().y < 0) {
            player->SetMoveDirectionAsForward();
        } else {
            player->SetMoveDirectionAsBackward();
        }
    }
}

void PlayerMovement::DragPlayerTouch(Vector2 moveKeys) {
    PlayerInput* input = KickStarter::playerInput();
    Player* player = KickStarter::player();
    if (input->GetDragState() == DragState::None) {
        input->ResetDragMovement();
        Brake(*player);
    } else if (input->GetDragState() == DragState::Player) {
        if (input->IsDragMoveSpeedOverWalkThreshold()) {
            go(*player);
            // Sets the direction of movement but not the facing, so the player can step sideways
            // or back while looking ahead.
            player->SetMoveDirection(Ground::OfCamera().at(moveKeys), false);
        } else if (!isWalkingToHotspot()) {
            Brake(*player);
        }
    }
}

// ---- First person

void PlayerMovement::FirstPersonControl(const SettingsManager& settings, Vector2 moveKeys) {
    PlayerInput* input = KickStarter::playerInput();
    if (settings.inputMethod != InputMethod::TouchScreen) {
        FirstPersonControlPlayer();
        // First person passes true, so that the keys change only where the player moves, and the
        // view alone decides where they look.
        return DirectControlPlayer(true, moveKeys);
    }
    switch (settings.firstPersonTouchScreen) {
        case FirstPersonTouchScreen::TouchControlsTurningOnly:
            FirstPersonControlPlayer();
            return DragPlayerLook();
        case FirstPersonTouchScreen::OneTouchToMoveAndTurn:
            FirstPersonControlPlayer();
            return DragPlayer(false, moveKeys);
        case FirstPersonTouchScreen::OneTouchToTurnAndTwoTouchesToMove:
            // Any count other than 1 goes on to DragPlayerTouch, zero included. That way the
            // player brakes after the last finger is lifted, once the drag state is None.
            if (input->InputTouchCount() == 1) {
                FirstPersonControlPlayer();
                return DragPlayerLook();
            }
            return DragPlayerTouch(moveKeys);
        case FirstPersonTouchScreen::CustomInput:
            return FirstPersonControlPlayer();
    }
}

void PlayerMovement::DragPlayerLook() {
    const PlayerInput* input = KickStarter::playerInput();
    const PlayerMenus& menus = KickStarter::playerMenus();
    PlayerInteraction* interaction = KickStarter::playerInteraction();
    const MouseState click = input->GetMouseState();
    // The view itself is turned by FirstPersonControlPlayer. What is left here is that a click
    // drops the selected hotspot, unless a menu or a hotspot lies under the pointer. A right click
    // does so even over a hotspot.
    if (!interaction || KickStarter::player()->AllDirectionsLocked() || click == MouseState::Normal ||
        menus.IsMouseOverMenu() || menus.IsInteractionMenuOn() ||
        (click != MouseState::RightClick && interaction->IsMouseOverHotspot()))
        return;
    if (IsClick(click)) interaction->DeselectHotspot();
}

void PlayerMovement::FirstPersonControlPlayer() {
    Player* player = KickStarter::player();
    Vector2 aim = KickStarter::playerInput()->GetFreeAim();
    // On purpose, the threshold for drags also limits how fast the view turns.
    const float longest = KickStarter::settingsManager().dragWalkThreshold * 30 * Engine::Time::delta();
    // Shortens the aim but keeps its direction. With a threshold of 5 and a frame of 0.02 s the
    // limit is 3, so (6, 8) of length 10 becomes (1.8, 2.4). The limit grows with the frame time,
    // so the fastest turn per second doesn't depend on the frame rate.
    if (const float length = glm::length(aim); length > longest) aim *= longest / length;
    if (aim == Vector2(0)) return;  // an action list may be turning the player
    FirstPersonCamera* eyes = player->firstPersonCamera;
    if (eyes) eyes->IncreasePitch(-aim.y);
    constexpr float defaultSensitivity = 15;
    // The player's body turns sideways and only the camera pitches, so the default sensitivity
    // serves players that have no first-person camera.
    player->TurnBy(aim.x * (eyes ? eyes->sensitivity.x : defaultSensitivity));
    player->turnFloat = 2 * aim.x;
}

// ---- Direct control

void PlayerMovement::DirectControlPlayer(bool isFirstPerson, Vector2 moveKeys) {
    const SettingsManager& settings = KickStarter::settingsManager();
    Player* player = KickStarter::player();
    // Stores this frame's keys and keeps the former ones, which are needed to tell a fresh press
    // from a held key and to notice a released one.
    const Vector2 before = std::exchange(lastFrameMoveKeys, moveKeys);
    // Only a press that follows a frame without keys gives up the walk to a hotspot. Keys still
    // held from before the walk began don't cancel it.
    if (before == Vector2(0) && moveKeys != Vector2(0) && isWalkingToHotspot())
        KickStarter::playerInteraction()->StopMovingToHotspot();
    player->CancelPathfindRecalculations();
    if (settings.directMovementType == DirectMovementType::TankControls)
        SteerTank(*player, settings, isFirstPerson, moveKeys);
    else if (moveKeys != Vector2(0))
        MoveRelativeToCamera(*player, settings, isFirstPerson, moveKeys, before);
    else if (player->charState == CharState::Move && !isWalkingToHotspot() && !player->IsPathfinding()) {
        if (settings.stopTurningWhenReleaseInput && !isFirstPerson) {
            // Looking where the character faces already ends a turn that is still under way, so it
            // stops at this angle instead of completing the turn.
            player->SetLookDirection(player->TransformForward(), false);
            if (!SceneSettings::IsEngine2D()) player->SetMoveDirectionAsForward();
        }
        player->StartDecelerating();
    }
}

void PlayerMovement::MoveRelativeToCamera(Player& player, const SettingsManager& settings, bool isFirstPerson,
                                          Vector2 moveKeys, Vector2 before) {
    // Keys are never released at exactly the same time, so the last combined direction is kept for one frame.
    if ((moveKeys.x == 0 && before.x != 0) || (moveKeys.y == 0 && before.y != 0)) return;

    // While the snap is on, cameraAlignedInput keeps its former value, so a new camera angle
    // doesn't bend the way.
    if (!KickStarter::playerInput()->IsCameraLockSnapped()) {
        Ground ground = Ground::OfScene();
        const Engine::Transform* camera = KickStarter::CameraMainTransform();
        if (!SceneSettings::IsTopDown() && !isFirstPerson && settings.directMovementPerspective && camera &&
            SceneSettings::CameraPerspective() == CameraPerspective::ThreeD) {
            // Up leads away from the camera along the line to the player, not along the camera's
            // own axis. A player near the edge of the picture therefore moves towards the
            // vanishing point.
            ground.forward = Engine::unitOf(player.transform().position() - camera->position());
            // The order of the operands sets the sign: (0, 1, 0) x (0, 0, 1) gives (1, 0, 0), the
            // same right as in the view from above. Swapped, left and right would be exchanged.
            ground.right = glm::cross(camera->up(), ground.forward);
        }
        cameraAlignedInput = ground.at(moveKeys);
    }
    go(player);
    if (isFirstPerson) {
        player.SetMoveDirection(cameraAlignedInput, settings.firstPersonMovementSmoothing);
    } else {
        Steer(player, cameraAlignedInput, true);
    }
}

void PlayerMovement::SteerTank(Player& player, const SettingsManager& settings, bool isFirstPerson,
                               Vector2 moveKeys) {
    constexpr float deadZone = 0.3f;
    float turn = moveKeys.x;
    // Without magnitude a push either turns fully or not at all: 0.5 becomes 1, -0.5 becomes -1
    // and 0.2 becomes 0. In first person, or if magnitude counts, the raw value is passed on.
    if (!settings.magnitudeAffectsDirect && !isFirstPerson)
        turn = std::abs(turn) > deadZone ? std::copysign(1.0f, turn) : 0;
    if (turn < 0)
        player.TankTurnLeft(-turn);
    else if (turn > 0)
        player.TankTurnRight(turn);
    else
        player.StopTankTurning();

    // A character that was reversing stays backwards while it slows down with the keys released.
    // Otherwise it would slide forwards for the last steps.
    const bool isBackwards = moveKeys.y < 0 || (moveKeys.y == 0 && player.isReversing);
    if (moveKeys.y != 0)
        go(player);
    else if (player.charState == CharState::Move)
        player.StartDecelerating();
    else
        return;
    if (isBackwards)
        player.SetMoveDirectionAsBackward();
    else
        player.SetMoveDirectionAsForward();
}

void PlayerMovement::DirectControlPlayerPath(Vector2 moveKeys) {
    Player* player = KickStarter::player();
    if (!player->activePath) player->ResumeLastPath();  // something has stopped it
    // Comes after the path is resumed, so the path is active even on frames without input.
    if (isZero(moveKeys)) return Brake(*player);
    const bool is2D = SceneSettings::IsEngine2D();
    Vector3 wanted = Ground::OfScene().at(moveKeys);
    // Camera axes give up as (0, 0, 1) when the camera looks along z, but a 2D scene has its
    // height in y. The swap makes it (0, 1, 0), so it can be compared with the way to the target,
    // whose z is dropped below.
    if (is2D && !SceneSettings::IsTopDown()) std::swap(wanted.y, wanted.z);
    Vector3 way = player->GetTargetPosition() - player->transform().position();
    if (is2D) way.z = 0;
    const float length = glm::length(way);
    // Measures how far the push points along the path: 1 for a full push towards the next target,
    // -1 for one away from it. The strength counts too, so 0.4 straight ahead isn't enough to go.
    // At the target itself the length is 0, and the test avoids dividing by it.
    const float likeness = length > 0 ? glm::dot(wanted, way / length) : 0;
    if (likeness > 0.5f)
        go(*player);
    else if (likeness < -0.5f)
        player->ReverseDirectPathDirection();
}

}
