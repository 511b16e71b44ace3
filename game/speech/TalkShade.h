#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/CanvasGroup.h"

/// The dark background of a talk. It stays from a question through the answer to the next question, even if the
/// screens in between change, and under the menus that pause the game. The room is also blurred, but not beside a
/// question with answers, which it may help with.
class TalkShade : public Engine::Component {
public:
    COMPONENT(TalkShade)
    FIELD(Engine::Ref<Engine::CanvasGroup>, group);
    FIELD(float, askingAlpha, 1);    // of the group beside a question with answers
    FIELD(float, fadeTime, 0.25f);   // seconds, like the next one
    FIELD(float, longestGap, 0.8f);  // between two screens of the same talk; after its end, a third of that

    void onFrame() override;
    void onDisabled() override;

private:
    float gap = 1000;
    bool needsRoom = false;
};
