#pragma once
#include "engine/ui/RectTransform.h"

/// Scrolls a long panel through its canvas, for credits.
class PanelScrollTop : public Engine::Component {
public:
    COMPONENT(PanelScrollTop)
    using NeedsTransform = Engine::RectTransform;
    FIELD(float, descTime, 1);                            // the seconds that scrolling or fading in takes
    FIELD(Engine::Ref<Engine::SceneObject>, end_target);  // ends in the middle of the canvas,
    FIELD(bool, IsEndTarget);                             // if this is set
    FIELD(Engine::Ref<Engine::SceneObject>, _canvas);

    void ScrollStart();  // until it has left at the top, unless it has an end_target
    void StartAlpha();   // fades it in
    void AssistMenu();   // opens the menu "Msgbox", unless the camera is fading
};

/// Does nothing; it only holds templates for rows of the credits.
class StaffRollGenerator : public Engine::Component {
public:
    COMPONENT(StaffRollGenerator)
    FIELD(Engine::Ref<Engine::SceneObject>, contentParent);
    FIELD(Engine::Ref<Engine::SceneObject>, spaceTemplate);
    FIELD(Engine::Ref<Engine::SceneObject>, textTemplate);
    FIELD(Engine::Ref<Engine::SceneObject>, boldTextTemplate);
};
