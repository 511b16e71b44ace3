#pragma once
#include "engine/ui/Button.h"

/// Ends the running cutscene.
class SkipButton : public Engine::Component {
public:
    COMPONENT(SkipButton)
    void onStart() override;
};

/// Offers that button only for what the player has seen before.
class SkipIndicator : public Engine::Component {
public:
    COMPONENT(SkipIndicator)
    FIELD(Engine::Ref<Engine::Button>, _button);

    void ShowSkip() { show(true); }
    void HideSkip() { show(false); }
    void onStart() override;
    void onDestroyed() override;

private:
    void show(bool isOffered);
};
