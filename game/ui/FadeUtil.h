#pragma once
#include "engine/scene/SceneObject.h"

/// Fades or enlarges an object when a list, button or timeline calls it.
class FadeUtil : public Engine::Component {
public:
    COMPONENT(FadeUtil)
    FIELD(Engine::Ref<Engine::SceneObject>, TargetObj);
    FIELD(float, endValue, 1);
    FIELD(float, duration, 0.5f);  // of StartFadeCanvasGroup; the others wait this long before they scale
    void StartFadeCanvasGroup();
    void StartScale();       // bounces at the end
    void StartScaleTitle();  // grows a little too far, then returns

private:
    Engine::Transform* target() const { return TargetObj ? &TargetObj->transform() : nullptr; }
};
