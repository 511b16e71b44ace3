#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"

// What shows in the notebook which row or photo is chosen, or selected by keys and pads.

/// Whether it is selected by keys or a pad. When playing by touch, nothing is marked.
bool IsMarked(const Engine::SceneObject& object);

/// Grows and shrinks slightly forever. `seconds` is the time of one direction.
Engine::Tween Pulse(Engine::Transform& transform, float scale = 1.07f, float seconds = 0.8f);

/// Points at the chosen row of a list.
class DocCursor : public Engine::Component {
public:
    COMPONENT(DocCursor)
    FIELD(Engine::Ref<Engine::Image>, cursorImage);

    void ShowCursor();  // with a small movement
    void HideCursor();
    void StopTweenIfPlaying() { std::exchange(showCursorSequence, {}).kill(true); }

    void onCreated() override { HideCursor(); }

private:
    Engine::Tween showCursorSequence;
};

/// Two arrows beside a row, which pulse while they are visible.
class PulsingArrows : public Engine::Component {
public:
    FIELD(Engine::Ref<Engine::Transform>, _upTransform);
    FIELD(Engine::Ref<Engine::Transform>, _downTransform);

    void onCreated() override;
    void onDisabled() override { Pause(); }

protected:
    void Show(bool isShown);

private:
    void Pause();
    Engine::Tween up, down;
};

/// Shows a frame while its object is marked.
class DocFocusTransition : public Engine::Component {
public:
    COMPONENT(DocFocusTransition)
    FIELD(Engine::Ref<Engine::SceneObject>, _focusRectTransform);
    void SetFocusRectTransform(Engine::SceneObject* rect) { _focusRectTransform = rect; }
    void onFrame() override;
};

/// Pulses while it is switched on.
class DocFocusAnimation : public Engine::Component {
public:
    COMPONENT(DocFocusAnimation)
    FIELD(Engine::Ref<Engine::Transform>, _transform);
    void onCreated() override;
    void onEnabled() override { pulse.resume(); }
    void onDisabled() override { pulse.pause(); }

protected:
    Engine::Tween pulse;
};

/// The same, for a button that should attract attention.
class DocDiagramButtonAnimation : public DocFocusAnimation {
public:
    COMPONENT(DocDiagramButtonAnimation)
    void onCreated() override;
};
