#pragma once
#include "engine/core/Curve.h"
#include "engine/scene/Transform.h"

namespace Vek {

/// How much a view looks at an object. That begins and ends gradually.
class LookAt {
public:
    void Begin(Engine::Transform* newObject, float seconds);
    void End(float seconds);
    /// The next frame of the change, which the curve shapes.
    void Update(const Engine::Curve& curve);
    void Complete(const Engine::Curve& curve);  // jumps to its end

    Engine::Transform* Object() const { return object; }
    bool IsEnding() const { return isEnding; }
    bool IsChanging() const { return object && timeLeft > 0; }
    float Influence() const { return influence; }  // from 0 to 1

private:
    Engine::Ref<Engine::Transform> object;
    bool isEnding = false;
    float timeLeft = 0, duration = 0;
    float influence = 0, influenceBefore = 0;  // before it ends
};

}
