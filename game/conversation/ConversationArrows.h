#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/CanvasGroup.h"

/// The arrows beside the wheel. They pulse while they are shown.
class ConversationArrows : public Engine::Component {
public:
    COMPONENT(ConversationArrows)
    FIELD(Engine::Ref<Engine::CanvasGroup>, group);
    FIELD(Engine::Ref<Engine::RectTransform>, rectTr);

    void Init();
    void Show();
    void Hide();

private:
    bool initialized = false;
    Engine::Vector2 endSize{0, 0};
    Engine::Tween showSequence, loopSequence;
};
