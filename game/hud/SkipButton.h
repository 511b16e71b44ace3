#pragma once
#include "engine/ui/Button.h"

/// Skips the running cutscene.
class SkipButton : public Engine::Component {
public:
    COMPONENT(SkipButton)
    void onStart() override;
};

/// Shows that button only for cutscenes that the player has seen before, or always once the case has been finished.
class SkipIndicator : public Engine::Component {
public:
    COMPONENT(SkipIndicator)
    FIELD(Engine::Ref<Engine::Button>, _button);

    void ShowSkip() { Show(true); }
    void HideSkip() { Show(false); }
    void onStart() override;
    void onDestroyed() override;

private:
    void Show(bool isOffered);
};
