#pragma once
#include "vekworks/core/Registered.h"

namespace Engine {
class Texture;
}

namespace Vek {

class ActionListAsset;
class Cutscene;

ENUMERATION(ArrowPromptType, KeyOnly, ClickOnly, KeyAndClick)

/// One direction of a prompt, and what lies there.
class Arrow {
public:
    FIELD(bool, isPresent);
    FIELD(Engine::Ref<Cutscene>, linkedCutscene);
    FIELD(Engine::Ref<ActionListAsset>, linkedActionList);
    FIELD(Engine::Ref<Engine::Texture>, texture);
    Engine::Rect rect;  // where it was drawn last, in pixels from the upper left

    void Draw(Engine::Colour tint = {}) const;
    void Run(ActionListSource actionListSource) const;
};

/// Arrows on the screen that ask the player for a direction. Only one prompt is on at a time: the player input
/// holds it.
class ArrowPrompt : public Registered<ArrowPrompt> {
public:
    COMPONENT(ArrowPrompt)

    FIELD(ActionListSource, source, ActionListSource::InScene);
    FIELD(ArrowPromptType, arrowPromptType, ArrowPromptType::KeyAndClick);
    FIELD(Arrow, upArrow);
    FIELD(Arrow, downArrow);
    FIELD(Arrow, leftArrow);
    FIELD(Arrow, rightArrow);
    FIELD(bool, disableHotspots, true);  // while it is on
    FIELD(float, positionFactor, 1);
    FIELD(float, scaleFactor, 1);

    void TurnOn();
    void TurnOff();

    // What a key, a click or a drag in that direction does.
    void DoUp();
    void DoDown();
    void DoLeft();
    void DoRight();
    /// What a push does that is farther than the threshold. Y goes down the screen.
    void Push(Engine::Vector2 way, float threshold);
    /// What a click does on the arrow that was drawn there.
    void Click(Engine::Vector2 pointer);

    void DrawArrows();
    Engine::Rect GetUpRect(float scale) const;
    Engine::Rect GetDownRect(float scale) const;
    Engine::Rect GetLeftRect(float scale) const;
    Engine::Rect GetRightRect(float scale) const;
    float LargeSize() const { return arrowSize * 2 * scaleFactor; }
    float SmallSize() const { return arrowSize * scaleFactor; }

    void onDisabled() override;

private:
    enum class Direction { None, Up, Down, Left, Right };

    void Do(Arrow& arrow, Direction direction);
    void Disable();
    Engine::Routine FadeIn();
    Engine::Routine FadeOut(Direction direction);
    Engine::Rect RectOf(Direction direction, float scale) const;

    static constexpr float ordinarySize = 0.05f;  // of the screen

    bool isOn = false;
    Direction directionToAnimate = Direction::None;
    float alpha = 0;
    float arrowSize = ordinarySize;
};

}
