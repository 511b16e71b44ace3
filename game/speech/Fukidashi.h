#pragma once
#include <string>

#include "engine/motion/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"

/// A speaker's bubble in the portrait window. Each text also has a label for the right-to-left language.
class Fukidashi : public Engine::Component {
public:
    COMPONENT(Fukidashi)
    FIELD(Engine::Ref<Engine::Label>, fukiname);
    FIELD(Engine::Ref<Engine::Label>, fukiname_AR);
    FIELD(Engine::Ref<Engine::CanvasGroup>, canvasGroup);

    void SetName(const std::string& name) const;

    /// Puts it out of view. It comes in to `place`, and leaves to the left (-1, 0), to the right (1, 0) or downwards (0, -1).
    void StandBy(Engine::Vector2 place, Engine::Vector2 wayOut);
    void Come();
    void Leave();
    Engine::Tween SlideOut() const;  // without fading
    void FadeTo(float alpha, float seconds) const;

private:
    Engine::Tween SlideTo(Engine::Vector2 to, Engine::Ease ease) const;

    Engine::Vector2 place{0, 0}, wayOut{0, 0};
    Engine::Tween moving;
};
