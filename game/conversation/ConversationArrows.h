#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"

/// The arrows beside the wheel. They pulse while they are shown.
class ConversationArrows : public Engine::Component {
public:
    COMPONENT(ConversationArrows)
    FIELD(Engine::Ref<Engine::CanvasGroup>, group);
    FIELD(Engine::Ref<Engine::RectTransform>, rectTr);
    FIELD(Engine::Ref<Engine::RectTransform>, line);    // from one to the other; with it, they keep to the options
    FIELD(float, room, 100);                            // between the last option and the arrow
    FIELD(Engine::Ref<Engine::RectTransform>, corner);  // a button that may stand above them

    void Init();
    void Show();
    void Hide();
    /// Tells where the first and the last option are, seen from the middle.
    void Reach(float first, float last);

    void onAfterFrame() override;

private:
    bool initialized = false, isShown = false;
    Engine::Vector2 endSize{0, 0};
    float swelling = 1;
    Engine::Tween showSequence, loopSequence;
};
