#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"

/// What a hint has once it can be solved: an exclamation mark, and a button that covers it.
class HintMark {
public:
    FIELD(Engine::Ref<Engine::Button>, button);  // its object is active only with the mark
    FIELD(Engine::Ref<Engine::CanvasGroup>, exclamationCanvasGroup);
    FIELD(Engine::Ref<Engine::RectTransform>, exclamationRect);

    void OnExclamation(bool isShown);
    void Blink();  // a few times
    // Lets the player choose the hint, or not. Called in each frame, since that follows the panel.
    void ShowInfo();
    void HideInfo();
    void LieBeyond(float width);  // of the hint, which has gone behind the panel's edge

private:
    void Place(float x);
};
