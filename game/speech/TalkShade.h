#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/CanvasGroup.h"

/// The dark behind a talk. It stays from a question through the answer to the next question, whichever screen is on.
class TalkShade : public Engine::Component {
public:
    COMPONENT(TalkShade)
    FIELD(Engine::Ref<Engine::CanvasGroup>, group);
    FIELD(float, fadeTime, 0.25f);   // seconds, as is the next
    FIELD(float, longestGap, 0.8f);  // between two screens of one talk

    void onFrame() override;

private:
    float gap = 1000;
};
