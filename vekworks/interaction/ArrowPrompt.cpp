/*
 * Fades a prompt's arrows in, then runs the chosen arrow's action list while they fade out. TurnOn
 * claims activeArrows in PlayerInput, and Do gives it up again before the action runs. Push and
 * Click both lead to Do, which accepts one choice, and only after the fade-in. DrawArrows also
 * stores the rectangles that Click tests, so an arrow must have been drawn before it can be
 * clicked.
 */
#include "vekworks/interaction/ArrowPrompt.h"

#include <algorithm>

#include "engine/picture/Immediate.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/camera/MainCamera.h"
#include "vekworks/core/AdvGame.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/screen/VekScreen.h"

namespace Vek {

using Engine::Rect;

// ---- Arrows

void Arrow::Run(ActionListSource actionListSource) const {
    if (actionListSource == ActionListSource::AssetFile)
        AdvGame::RunActionListAsset(linkedActionList);
    else if (linkedCutscene)
        linkedCutscene->Interact();
}

void Arrow::Draw(Engine::Colour tint) const {
    if (texture) Engine::Immediate::picture(rect, *texture, tint);
}

// ---- The prompt

void ArrowPrompt::TurnOn() {
    if (!upArrow.isPresent && !downArrow.isPresent && !leftArrow.isPresent && !rightArrow.isPresent) return;
    PlayerInput* input = KickStarter::playerInput();
    if (!input) return;
    input->RemoveActiveArrows();
    // TurnOff gives up activeArrows if this prompt already holds it, so the claim has to come
    // afterwards. The direction is cleared because Do refuses a choice while one is set.
    TurnOff();
    input->activeArrows = this;
    directionToAnimate = Direction::None;
    if (isActive()) startRoutine(FadeIn());
}

void ArrowPrompt::TurnOff() {
    Disable();
    stopAllRoutines();
    alpha = 0;
}

void ArrowPrompt::onEnabled() {
    Registered::onEnabled();
    const PlayerInput* input = KickStarter::playerInput();
    if (input && input->activeArrows == this) startRoutine(FadeIn());
}

void ArrowPrompt::onDisabled() {
    TurnOff();  // an active prompt blocks the player
    Registered::onDisabled();
}

void ArrowPrompt::Disable() {
    PlayerInput* input = KickStarter::playerInput();
    if (input && input->activeArrows == this) input->activeArrows = nullptr;
    isOn = false;
}

Engine::Routine ArrowPrompt::FadeIn() {
    // Takes about 20 physics steps. Alpha is then set to exactly 1, as the sum of the small steps
    // may miss it.
    while (alpha < 1 - fadeStep) {
        alpha += fadeStep;
        co_await Engine::physicsStep();
    }
    alpha = 1;
    isOn = true;
}

Engine::Routine ArrowPrompt::FadeOut(Direction direction) {
    alpha = 1;
    arrowSize = ordinarySize;
    directionToAnimate = direction;
    // In about 20 steps the arrow grows from 0.05 to roughly 0.15 of the screen.
    while (alpha > fadeStep) {
        arrowSize += growth;
        alpha -= fadeStep;
        co_await Engine::physicsStep();
    }
    alpha = 0;
}

void ArrowPrompt::Do(Arrow& arrow, Direction direction) {
    if (!arrow.isPresent || !isOn || directionToAnimate != Direction::None) return;
    startRoutine(FadeOut(direction));
    // TurnOff would stop the fade-out that has just started, so only Disable is called. It comes
    // before Run because it would otherwise undo a TurnOn of this prompt by the action list.
    Disable();
    arrow.Run(source);
}

void ArrowPrompt::DoUp() {
    Do(upArrow, Direction::Up);
}
void ArrowPrompt::DoDown() {
    Do(downArrow, Direction::Down);
}
void ArrowPrompt::DoLeft() {
    Do(leftArrow, Direction::Left);
}
void ArrowPrompt::DoRight() {
    Do(rightArrow, Direction::Right);
}

void ArrowPrompt::Push(Engine::Vector2 way, float threshold) {
    // A push of (30, -40) with a threshold of 20 becomes (0, -40) and means up. If both parts are
    // equally long, the horizontal one wins.
    if (std::abs(way.y) > std::abs(way.x)) way.x = 0;  // it is mostly vertical
    if (way.x > threshold)
        DoRight();
    else if (way.x < -threshold)
        DoLeft();
    else if (way.y < -threshold)
        DoUp();
    else if (way.y > threshold)
        DoDown();
}

void ArrowPrompt::Click(Engine::Vector2 pointer) {
    if (upArrow.rect.contains(pointer))
        DoUp();
    else if (downArrow.rect.contains(pointer))
        DoDown();
    else if (leftArrow.rect.contains(pointer))
        DoLeft();
    else if (rightArrow.rect.contains(pointer))
        DoRight();
}

// ---- Drawing

Rect ArrowPrompt::RectOf(Direction direction, float scale) const {
    const bool isVertical = direction == Direction::Up || direction == Direction::Down;
    // With both factors at 1 and a scale of 0.05, the up arrow is centred at (0.5, 0.1) and
    // measures 0.1 by 0.05. In a safe area of 1000 by 800 pixels that is 100 by 40 pixels at (450,
    // 60).
    const float margin = 0.1f * positionFactor;
    const float along = direction == Direction::Up || direction == Direction::Left ? margin : 1 - margin;
    const Engine::Vector2 centre = isVertical ? Engine::Vector2(0.5f, along) : Engine::Vector2(along, 0.5f);
    const float narrow = scale * scaleFactor, wide = 2 * narrow;
    const Engine::Vector2 size = isVertical ? Engine::Vector2(wide, narrow) : Engine::Vector2(narrow, wide);
    const Rect screen = VekScreen::safeArea();
    const Rect rect{(centre.x - size.x / 2) * screen.width, (centre.y - size.y / 2) * screen.height,
                    size.x * screen.width, size.y * screen.height};
    const MainCamera* camera = KickStarter::mainCamera();
    return camera ? camera->LimitMenuToAspect(rect) : rect;
}

Rect ArrowPrompt::GetUpRect(float scale) const {
    return RectOf(Direction::Up, scale);
}
Rect ArrowPrompt::GetDownRect(float scale) const {
    return RectOf(Direction::Down, scale);
}
Rect ArrowPrompt::GetLeftRect(float scale) const {
    return RectOf(Direction::Left, scale);
}
Rect ArrowPrompt::GetRightRect(float scale) const {
    return RectOf(Direction::Right, scale);
}

void ArrowPrompt::DrawArrows() {
    if (alpha <= 0) return;
    const Engine::Colour tint{1, 1, 1, alpha};
    const auto draw = [&](Arrow& arrow, Direction direction) {
        if (!arrow.isPresent) return;
        // Once a direction is chosen, only its arrow grows; the others keep their last rectangles
        // and just fade.
        if (directionToAnimate == Direction::None)
            arrow.rect = RectOf(direction, ordinarySize);
        else if (directionToAnimate == direction)
            arrow.rect = RectOf(direction, arrowSize);
        arrow.Draw(tint);
    };
    draw(upArrow, Direction::Up);
    draw(downArrow, Direction::Down);
    draw(leftArrow, Direction::Left);
    draw(rightArrow, Direction::Right);
}

}
