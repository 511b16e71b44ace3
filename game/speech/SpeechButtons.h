#pragma once
#include "game/speech/AutoButton.h"

namespace Vek {
class ActionListAsset;
}

/// The portrait window's buttons: skip (fast-forward through talk), log and auto. Sprites: 0 for skip off, 1 for on, 2 for
/// auto off.
class SpeechButtons : public AutoButton {
public:
    SpeechButtons() : AutoButton(1) {}
    FIELD(Engine::Ref<Engine::Button>, btnSkip);
    FIELD(Engine::Ref<Engine::Image>, skipIcon);
    FIELD(Engine::Ref<Engine::Image>, skipText);
    FIELD(Engine::Ref<Engine::CanvasGroup>, skipCanvasGroup);
    FIELD(Engine::Ref<Engine::Button>, logButton);
    FIELD(Engine::Ref<Engine::CanvasGroup>, logCanvasGroup);
    FIELD(Engine::Ref<Vek::ActionListAsset>, _logActionList);

    static constexpr const char* logMenu = "SpeechLog";  // the menu is optional

    void Connect(Engine::Component& window, std::function<void()> onAutoChange);  // once
    void Show() const;  // what is on, and what can be pressed meanwhile

private:
    void ClickSkip() const;
};
