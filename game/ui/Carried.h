#pragma once
#include "engine/ui/EventSystem.h"
#include "engine/ui/RectTransform.h"

/// A copy of something that was dragged from its place. It follows the finger, in front of all else on the canvas.
class Carried {
public:
    void Lift(const Engine::SceneObject& original, const Engine::PointerEvent& event);
    void Follow(const Engine::PointerEvent& event) const;
    void LetGo();
    explicit operator bool() const { return bool(copy); }
    const Engine::RectTransform& Place() const { return *copy; }

private:
    Engine::Ref<Engine::RectTransform> copy;
};
