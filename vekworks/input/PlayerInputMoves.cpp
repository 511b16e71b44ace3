// Directions that the player gives: to the figure, and to arrows on the screen.
#include <cmath>
#include <numbers>

#include "vekworks/character/Player.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/StateHandler.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/interaction/ArrowPrompt.h"
#include "vekworks/interaction/Highlight.h"
#include "vekworks/interaction/Hotspot.h"
#include "vekworks/interaction/PlayerInteraction.h"
#include "vekworks/managers/SettingsManager.h"
#include "vekworks/scene/SceneSettings.h"

namespace Vek {

using Engine::Vector2;

void PlayerInput::UpdateDirectInput(bool isInGameplay) {
    const SettingsManager& settings = KickStarter::settingsManager();
    if (!isInGameplay) {
        // Cleared so that the direction held when gameplay stopped isn't still in force when it
        // resumes.
        moveKeys = {0, 0};
        return;
    }
    // While a prompt takes the input, moveKeys keep their last value. UpdatePlayerMovement returns
    // before it reads them as long as the prompt is shown.
    if (activeArrows)
        PressArrows(settings);
    else if (settings.movementMethod != MovementMethod::PointAndClick)
        UpdateMoveKeys(settings);
    if (InputGetButtonDown("FlashHotspots")) FlashHotspots();
}

// ---- Arrows on the screen

void PlayerInput::PressArrows(const SettingsManager& settings) {
    const Engine::Ref<ArrowPrompt> arrows = activeArrows;
    const ArrowPromptType type = arrows->arrowPromptType;
    if (type != ArrowPromptType::ClickOnly) {
        Vector2 way{InputGetAxis("Horizontal"), -InputGetAxis("Vertical")};  // down the screen, like drags
        if (settings.inputMethod == InputMethod::TouchScreen && dragState == DragState::ScreenArrows) {
            const float whole = settings.dragRunThreshold * settings.dragWalkThreshold;
            way = whole > 0 ? dragVector / whole : dragVector;
        }
        // Leaves only the stronger axis to decide: (0.03, -0.8) with the keyboard calls DoUp. If x
        // is at least as strong, it is tested first, and y can't pass the threshold where x has
        // failed.
        if (std::abs(way.y) > std::abs(way.x)) way.x = 0;  // no hand goes straight up
        const float threshold = settings.inputMethod == InputMethod::MouseAndKeyboard ? 0.05f : 0.95f;
        if (way.x > threshold)
            arrows->DoRight();
        else if (way.x < -threshold)
            arrows->DoLeft();
        else if (way.y < -threshold)
            arrows->DoUp();
        else if (way.y > threshold)
            arrows->DoDown();
    }
    // Keys may already have answered the prompt above. A click then only counts if the same prompt
    // is still the active one.
    if (type == ArrowPromptType::KeyOnly || activeArrows != arrows || mouseState != MouseState::SingleClick) return;
    const Vector2 pointer = GetInvertedMouse();
    // The first rectangle that contains the pointer wins, so where arrows overlap, up comes before
    // down, left and right.
    if (arrows->upArrow.rect.contains(pointer))
        arrows->DoUp();
    else if (arrows->downArrow.rect.contains(pointer))
        arrows->DoDown();
    else if (arrows->leftArrow.rect.contains(pointer))
        arrows->DoLeft();
    else if (arrows->rightArrow.rect.contains(pointer))
        arrows->DoRight();
}

// ---- The figure

bool PlayerInput::CanDirectControlPlayer() const {
    const Player* player = KickStarter::player();
    // Without a player nothing is locked, so the answer is true.
    return !player || !player->AllDirectionsLocked();
}

void PlayerInput::UpdateMoveKeys(const SettingsManager& settings) {
    const bool isTouch = settings.inputMethod == InputMethod::TouchScreen;
    const bool isCustom = (settings.movementMethod == MovementMethod::FirstPerson &&
                           settings.firstPersonTouchScreen == FirstPersonTouchScreen::CustomInput) ||
                          (settings.movementMethod == MovementMethod::Direct &&
                           settings.directTouchScreen == DirectTouchScreen::CustomInput);
    Vector2 way{0, 0};
    // On a touch screen the axes are read only for custom input, and otherwise the drag gives the
    // direction. Its y is negated because drags count down the screen and move keys count up.
    if (isTouch ? isCustom : settings.movementMethod != MovementMethod::Drag)
        way = {InputGetAxisRaw("Horizontal"), InputGetAxisRaw("Vertical")};
    else if (dragState != DragState::None)
        way = {dragVector.x, -dragVector.y};

    Player* player = KickStarter::player();
    if (player) {
        // Each lock removes only its own direction, so a player with upMovementLocked can still go
        // down or sideways. A value of 0 falls to the down or left lock, where it stays 0 either
        // way.
        if (way.y > 0 ? player->upMovementLocked : player->downMovementLocked) way.y = 0;
        if (way.x > 0 ? player->rightMovementLocked : player->leftMovementLocked) way.x = 0;
    }
    playerIsControlledRunning = IsRunWanted(settings, player);
    moveKeys = CreateMoveKeys(way.x, way.y);
}

bool PlayerInput::IsRunWanted(const SettingsManager& settings, Player* player) const {
    bool runs = false;
    const PlayerMoveLock lock = player ? player->runningLocked : PlayerMoveLock::Free;
    if (lock != PlayerMoveLock::Free) {
        // Any lock other than AlwaysWalk means running, and the Run input isn't read at all.
        runs = lock != PlayerMoveLock::AlwaysWalk;
    } else if (settings.inputMethod == InputMethod::TouchScreen ||
               settings.movementMethod == MovementMethod::Drag) {
        // A start position of zero stands for no drag. With a run threshold of 5 the drag must be
        // faster than 50.
        runs = dragStartPosition != Vector2(0) && dragSpeed > 10 * settings.dragRunThreshold;
    } else {
        runs = InputGetAxis("Run") > 0.1f || InputGetButton("Run");
        // Flips a flag on the player rather than the local result, so one press lasts until the
        // next.
        if (player && InputGetButtonDown("ToggleRun")) player->toggleRun = !player->toggleRun;
    }
    // The toggle inverts the result. With it on, the player runs by default and holding Run makes
    // them walk.
    return runs != (player && player->toggleRun);
}

namespace {

/// To the nearest of so many directions, in steps that are as long as the input.
Vector2 limited(Vector2 way, LimitDirectMovement limit) {
    // Keeps the stronger axis with its strength: (0.8, 0.3) becomes (0.8, 0). Equal axes count as
    // vertical.
    if (limit == LimitDirectMovement::FourDirections)
        return std::abs(way.x) > std::abs(way.y) ? Vector2(way.x, 0) : Vector2(0, way.y);
    if (limit != LimitDirectMovement::EightDirections || way == Vector2(0)) return way;
    const float longest = std::max(std::abs(way.x), std::abs(way.y));
    // Rounds the angle to a multiple of 45 degrees. (0.8, 0.5) lies at about 32 degrees, which is
    // 0.71 eighths and rounds to 1, so the result is (0.8, 0.8). (0.9, 0.3) lies at about 18
    // degrees, rounds to 0 and gives (0.9, 0).
    const int eighth = int(std::round(std::atan2(way.y, way.x) / (std::numbers::pi_v<float> / 4)));
    // The cosine of a right angle isn't exactly 0 in floats. Without the cut at 0.1, copysign
    // would turn that tiny rest into a full sideways step.
    const auto side = [&](float part) { return std::abs(part) < 0.1f ? 0.0f : std::copysign(longest, part); };
    const float angle = float(eighth) * std::numbers::pi_v<float> / 4;
    return {side(std::cos(angle)), side(std::sin(angle))};
}

}

Vector2 PlayerInput::CreateMoveKeys(float h, float v) {
    const SettingsManager& settings = KickStarter::settingsManager();
    Vector2 way{h, v};
    if (settings.movementMethod == MovementMethod::Direct && settings.inputMethod != InputMethod::TouchScreen &&
        settings.directMovementType == DirectMovementType::RelativeToCamera)
        way = limited(way, settings.limitDirectMovement);
    if (cameraLockSnap) {
        // The squared length is compared, so 0.01 means a push of at least 0.1.
        const bool isPushed = glm::dot(way, way) >= 0.01f;
        const bool isSame = std::abs(AdvGame::SignedAngle(way, moveKeys)) <= settings.cameraLockSnapAngleThreshold;
        // Returns the held keys, not the new ones, so the next call compares with the same
        // direction again and small changes can't add up. Once the push ends or turns beyond the
        // threshold, the snap is over and the new way applies without smoothing.
        if (isPushed && isSame) return moveKeys;
        cameraLockSnap = false;
        return way;
    }
    // A responsiveness of 0 or less turns smoothing off and passes the way on directly.
    return directMovementResponsiveness > 0 ? directMoveLerp.Update(moveKeys, way, directMovementResponsiveness)
                                            : way;
}

void PlayerInput::BeginCameraLockSnap() {
    const SettingsManager& settings = KickStarter::settingsManager();
    const StateHandler& states = KickStarter::stateHandler();
    const Player* player = KickStarter::player();
    if (!player || SceneSettings::IsEngine2D() || !states.IsInGameplay()) return;
    // The snap lets the player go on in the same direction when the camera changes, although the
    // held keys would now mean another one. That only matters where keys are relative to the
    // camera, and a player locked to a path takes its direction from the path. A threshold of 0 or
    // less turns the snap off.
    if (settings.movementMethod == MovementMethod::Direct &&
        settings.directMovementType == DirectMovementType::RelativeToCamera &&
        settings.cameraLockSnapAngleThreshold > 0 && !player->IsTurning(90) &&
        !(player->activePath && player->IsLockedToPath()))
        cameraLockSnap = true;
}

// ---- A look around

void PlayerInput::FlashHotspots() {
    const StateHandler& states = KickStarter::stateHandler();
    // Passes over hotspots without a highlight, those whose boundary the player is outside, and
    // the one that is present already.
    for (Hotspot* hotspot : states.hotspots)
        if (hotspot->highlight && hotspot->IsOn() && hotspot->PlayerIsWithinBoundary() &&
            hotspot != Present::hotspot())
            hotspot->Flash();
}

}
