#pragma once
#include "engine/scene/SceneObject.h"

class FadeUtil : public Engine::Component {
public:
    COMPONENT(FadeUtil)
    FIELD(Engine::Ref<Engine::SceneObject>, TargetObj);
    FIELD(float, endValue, 1);
    FIELD(float, duration, 0.5f);  // of StartFadeCanvasGroup; the others wait this long before they scale
    void StartFadeCanvasGroup();
    void StartScale();
    void StartScaleTitle();

private:
    Engine::Transform* target() const { return TargetObj ? &TargetObj->transform() : nullptr; }
};
