#pragma once
#include "engine/frame/Stream.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/input/BaseInput.h"
#include "game/input/InputSourceSeeker.h"
#include "game/speech/SpeechLogScroller.h"

namespace Vek {
class Menu;
}

/// Lets keys and pads press the buttons of the portrait window, one per frame. It works whatever screen is in
/// front.
class SubtitlesBGInput : public Engine::Component {
public:
    COMPONENT(SubtitlesBGInput)
    FIELD(Engine::Ref<Engine::Button>, _skipButton);
    FIELD(Engine::Ref<Engine::Button>, _logButton);
    FIELD(Engine::Ref<Engine::Button>, _autoButton);

    void onStart() override;

private:
    void PressWhen(std::function<bool()> isAsked, const Engine::Ref<Engine::Button>& button);

    int64_t pressedIn = 0;  // the frame of the last press
};

/// Enables the exploration input during a subtitle, or "Remark" over a menu that pauses the game, and lets keys and pads
/// press the subtitle's auto button.
class SubtitleInput : public BaseInput {
public:
    COMPONENT(SubtitleInput)
    FIELD(Engine::Ref<Engine::Button>, _autoButton);

    void onEnabled() override;

private:
    Engine::Listening listening;
};

/// Lets keys and pads scroll and close the menu "SpeechLog". The touch control for closing it is shown only for
/// pointers.
class SpeechLogInput : public Engine::Component {
public:
    COMPONENT(SpeechLogInput)
    FIELD(float, scrollSpeed, 1000);  // units per second
    FIELD(Engine::Ref<Engine::Button>, _closeButton);
    FIELD(Engine::Ref<Engine::Image>, _closeImage);
    FIELD(Engine::Ref<Engine::Image>, _closeIcon);
    FIELD(Engine::Ref<Engine::Graphic>, _closeText);
    FIELD(Engine::Ref<Engine::Graphic>, _closeTextAR);
    FIELD(Engine::Ref<SpeechLogScroller>, _speechLogScroller);

    void VerticalInput(float value);
    void Cancel();

    void onEnabled() override;
    void onStart() override;

private:
    void OnMenuTurnOn(Vek::Menu* menu, bool isInstant);
    void OnInputSourceChanged(InputSourceType source, InputSourceType previous);
    void ShowClose(bool isShown) const;
};
