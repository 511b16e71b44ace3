#pragma once
#include "engine/ui/RectTransform.h"

/// Scrolls a long panel through its canvas, for credits.
class PanelScrollTop : public Engine::Component {
public:
    COMPONENT(PanelScrollTop)
    using NeedsTransform = Engine::RectTransform;
    FIELD(float, descTime, 1);
    FIELD(Engine::Ref<Engine::SceneObject>, end_target);  // where it ends,
    FIELD(bool, IsEndTarget);                             // if this is set
    FIELD(Engine::Ref<Engine::SceneObject>, _canvas);

    void ScrollStart();
    void StartAlpha();  // fades it in
    void AssistMenu();  // opens the menu "Msgbox", unless the camera is fading
    void onStart() override;

private:
    float height = 0, scroll_height = 0;
};

class StaffRollGenerator : public Engine::Component {
public:
    COMPONENT(StaffRollGenerator)
    FIELD(Engine::Ref<Engine::SceneObject>, contentParent);
    FIELD(Engine::Ref<Engine::SceneObject>, spaceTemplate);
    FIELD(Engine::Ref<Engine::SceneObject>, textTemplate);
    FIELD(Engine::Ref<Engine::SceneObject>, boldTextTemplate);
};
