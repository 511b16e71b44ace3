#include "vekworks/menu/elements/MenuTimer.h"

#include "engine/picture/Immediate.h"
#include "engine/picture/Texture.h"
#include "engine/ui/Slider.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/input/PlayerQTE.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/scene/SceneChanger.h"
#include "vekworks/speech/Conversation.h"

namespace Vek {

namespace {

const Conversation* activeConversation() {
    const PlayerInput* input = KickStarter::playerInput();
    return input ? input->activeConversation.get() : nullptr;
}

}

void MenuTimer::LoadCanvasUI(Menu* /*menu*/, Engine::Canvas* canvas, bool /*addEventListeners*/) {
    uiSlider = LinkUIElement<Engine::Slider>(canvas);
    LinkSlot(uiSlider);
    if (!uiSlider) return;
    uiSlider->least = 0;
    uiSlider->most = uiSlider->value = 1;
    uiSlider->wholeNumbers = uiSlider->interactable = false;
}

void MenuTimer::OnMenuTurnOn(Menu* menu) {
    MenuElement::OnMenuTurnOn(menu);
    progress = uninverted = -1;
    progressSmoothing.Reset();
    const Conversation* conversation = activeConversation();
    if (timerType == Vek_TimerType::Conversation && autoSetVisibility && conversation)
        setIsVisible(conversation->isTimed);
}

float MenuTimer::GetProgress() const {
    PlayerQTE* quickTime = KickStarter::playerQTE();
    const Conversation* conversation = activeConversation();
    switch (timerType) {
        case Vek_TimerType::Conversation:
            return conversation && conversation->isTimed ? conversation->GetTimeRemaining() : 0;
        case Vek_TimerType::QuickTimeEventProgress:
            return quickTime && quickTime->QTEIsActive() ? quickTime->GetProgress() : 0;
        case Vek_TimerType::QuickTimeEventRemaining:
            return quickTime && quickTime->QTEIsActive() ? quickTime->GetRemainingTimeFactor() : 0;
        case Vek_TimerType::LoadingProgress:
            return KickStarter::sceneChanger().GetLoadingProgress();
    }
    return 0;
}

void MenuTimer::PreDisplay(int /*slot*/, int /*languageNumber*/, bool /*isActive*/) {
    const float target = GetProgress(), current = uninverted;
    const float speed = 10 - 9.5f * smoothingFactor;  // takes from 0.2 to 4 seconds, see Smoother
    if (timerType == Vek_TimerType::LoadingProgress && current < 0)
        uninverted = 0;
    else if (current >= 0 && smoothingFactor > 0)
        uninverted = progressSmoothing.Update(current, target, speed);
    else
        uninverted = target;
    progress = doInvert ? 1 - uninverted : uninverted;
    if (!uiSlider) return;
    uiSlider->value = progress;
    UpdateUISelectable(uiSlider, uiSelectableHideStyle);
}

void MenuTimer::Display(const TextStyle& style, int slot, float zoom, bool isActive) {
    Engine::Rect bar = GetSlotRectRelative(slot);
    bar.width *= std::max(progress, 0.0f);
    if (timerTexture && parentMenu)
        Engine::Immediate::picture(parentMenu->ZoomRect(bar), *timerTexture, {1, 1, 1, style.colour.a});
    MenuElement::Display(style, slot, zoom, isActive);
}

}
