#pragma once
#include "vekworks/core/LerpUtils.h"
#include "vekworks/menu/MenuElement.h"

namespace Engine {
class Slider;
}

namespace Vek {

ENUMERATION(Vek_TimerType, Conversation, QuickTimeEventProgress, QuickTimeEventRemaining, LoadingProgress)

/// A progress bar for something that takes time.
class MenuTimer : public MenuElement {
public:
    OBJECT_CLASS(MenuTimer)
    MenuTimer() { slotSize = {20, 5}; }

    FIELD(Vek_TimerType, timerType, Vek_TimerType::Conversation);
    FIELD(bool, doInvert);
    FIELD(float, smoothingFactor);   // from 0 (instant) to 1 (slow)
    FIELD(bool, autoSetVisibility);  // for conversations: only visible if the conversation has a time limit
    FIELD(Engine::Ref<Engine::Texture>, timerTexture);  // for immediate-mode menus

    void LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) override;
    void OnMenuTurnOn(Menu* menu) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    void Display(const TextStyle& style, int slot, float zoom, bool isActive) override;
    void SetUIInteractableState(bool /*state*/) override {}  // it isn't interactive
    float Progress() const { return progress; }              // as displayed

private:
    float GetProgress() const;

    Engine::Ref<Engine::Slider> uiSlider;
    LerpUtils::FloatLerp progressSmoothing;
    float progress = -1;    // -1 until the first frame, like the next one
    float uninverted = -1;  // the progress before `doInvert`
};

}
