#pragma once
#include "vekworks/core/LerpUtils.h"
#include "vekworks/menu/MenuElement.h"

namespace Engine {
class Slider;
}

namespace Vek {

ENUMERATION(Vek_TimerType, Conversation, QuickTimeEventProgress, QuickTimeEventRemaining, LoadingProgress)

/// A bar that fills or empties with something that takes its time.
class MenuTimer : public MenuElement {
public:
    OBJECT_CLASS(MenuTimer)
    MenuTimer() { slotSize = {20, 5}; }

    FIELD(Vek_TimerType, timerType, Vek_TimerType::Conversation);
    FIELD(bool, doInvert);
    FIELD(float, smoothingFactor);                      // 0 follows at once, 1 slowly
    FIELD(bool, autoSetVisibility);                     // of a conversation: seen only if that one is timed
    FIELD(Engine::Ref<Engine::Texture>, timerTexture);  // in a menu that draws itself

    void LoadCanvasUI(Menu* menu, Engine::Canvas* canvas, bool addEventListeners) override;
    void OnMenuTurnOn(Menu* menu) override;
    void PreDisplay(int slot, int languageNumber, bool isActive) override;
    void Display(const TextStyle& style, int slot, float zoom, bool isActive) override;
    void SetUIInteractableState(bool /*state*/) override {}  // nobody pulls at it
    float Progress() const { return progress; }              // as it is shown

private:
    float GetProgress() const;

    Engine::Ref<Engine::Slider> uiSlider;
    LerpUtils::FloatLerp progressSmoothing;
    float progress = -1;
    float uninverted = -1;
};

}
