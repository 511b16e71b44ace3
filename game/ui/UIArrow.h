#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"

/// Points at the selected control. A SelectCursor surrounds it instead.
class UIArrow : public Engine::Component {
public:
    COMPONENT(UIArrow)
    using NeedsTransform = Engine::RectTransform;
    FIELD(Engine::Vector2, arrowOffset, 0, 0);  // relative to the control
    FIELD(float, moveTweenDuration, 0.1f);
    FIELD(bool, wavingAnimation, true);
    FIELD(Engine::Ref<Engine::Image>, arrowImage);

    void onEnabled() override;
    void onFrame() override;
    void onDisabled() override;

private:
    void PointAt(Engine::SceneObject* target, bool isInstant);

    Engine::Ref<Engine::SceneObject> pointedAt;
    Engine::Tween way, waving;
};
