#pragma once
#include "vekworks/core/Registered.h"

namespace Engine {
class Texture;
}

namespace Vek {

class ActionListAsset;
class Cutscene;

ENUMERATION(ArrowPromptType, KeyOnly, ClickOnly, KeyAndClick)

/// One direction of a prompt and what it runs.
class Arrow {
public:
    FIELD(bool, isPresent);
    FIELD(Engine::Ref<Cutscene>, linkedCutscene);
    FIELD(Engine::Ref<ActionListAsset>, linkedActionList);
    FIELD(Engine::Ref<Engine::Texture>, texture);
    Engine::Rect rect;  // where it was last drawn, in pixels from the upper left

    void Draw(Engine::Colour tint = {}) const;
    void Run(ActionListSource actionListSource) const;
};

/// On-screen arrows for choosing a direction. Only one prompt can be active; PlayerInput knows which.
class ArrowPrompt : public Registered<ArrowPrompt> {
public:
    COMPONENT(ArrowPrompt)

    FIELD(ActionListSource, source, ActionListSource::InScene);
    FIELD(ArrowPromptType, arrowPromptType, ArrowPromptType::KeyAndClick);
    FIELD(Arrow, upArrow);
    FIELD(Arrow, downArrow);
    FIELD(Arrow, leftArrow);
    FIELD(Arrow, rightArrow);
    FIELD(bool, disableHotspots, true);  // while the prompt is active
    FIELD(float, positionFactor, 1);     // distance from the screen's edge, in tenths of the screen
    FIELD(float, scaleFactor, 1);

    /// If its object is switched off, the arrows appear once that is on.
    void TurnOn();
    void TurnOff();

    // Called for a key, click or drag in that direction.
    void DoUp();
    void DoDown();
    void DoLeft();
    void DoRight();
    /// Runs the direction of the push, if it is longer than the threshold. Y points down.
    void Push(Engine::Vector2 way, float threshold);
    /// Runs the arrow under the pointer.
    void Click(Engine::Vector2 pointer);

    void DrawArrows();
    // In pixels from the upper left, for an arrow whose short side is this fraction of the screen
    Engine::Rect GetUpRect(float scale) const;
    Engine::Rect GetDownRect(float scale) const;
    Engine::Rect GetLeftRect(float scale) const;
    Engine::Rect GetRightRect(float scale) const;
    float LargeSize() const { return arrowSize * 2 * scaleFactor; }
    float SmallSize() const { return arrowSize * scaleFactor; }

    void onEnabled() override;
    void onDisabled() override;

private:
    enum class Direction { None, Up, Down, Left, Right };

    void Do(Arrow& arrow, Direction direction);
    void Disable();
    Engine::Routine FadeIn();
    Engine::Routine FadeOut(Direction direction);
    Engine::Rect RectOf(Direction direction, float scale) const;

    static constexpr float ordinarySize = 0.05f;  // of the screen
    // In each physics step while the arrows appear or disappear
    static constexpr float fadeStep = 0.05f, growth = 0.005f;

    bool isOn = false;
    Direction directionToAnimate = Direction::None;
    float alpha = 0;
    float arrowSize = ordinarySize;
};

}
