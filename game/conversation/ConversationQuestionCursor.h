#pragma once
#include "engine/frame/Event.h"
#include "engine/motion/Tween.h"
#include "engine/ui/CanvasGroup.h"

/// Opens around what keys and pads have selected.
class ConversationQuestionCursor : public Engine::Component {
public:
    COMPONENT(ConversationQuestionCursor)
    FIELD(Engine::Vector2, endSize, 100, 100);
    FIELD(Engine::Ref<Engine::RectTransform>, rectTr);
    FIELD(Engine::Ref<Engine::CanvasGroup>, group);

    void ShowCursor(Engine::Vector3 pos);  // in the world
    void HideCursor();
    Engine::Event<> onHidden;  // also before it opens elsewhere

    void onCreated() override { HideCursor(); }

private:
    Engine::Tween showCursorSequence;
};
