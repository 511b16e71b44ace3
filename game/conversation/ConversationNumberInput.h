#pragma once
#include "engine/ui/Image.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/ConversationModeInput.h"
#include "game/input/InputSourceSeeker.h"

/// The frame around the wheel that keys and pads turn.
class ConversationNumberFocus : public Engine::Component {
public:
    COMPONENT(ConversationNumberFocus)
    FIELD(Engine::Ref<Engine::RectTransform>, _rectTransform);
    void onEnabled() override;  // comes to the front
};

/// Turns the wheels of a lock by keys and pads. Fingers have a button that gives up instead of a frame.
class ConversationNumberInput : public ConversationModeInput {
public:
    COMPONENT(ConversationNumberInput)
    FIELD(int, _maxNum, 3);  // the last wheel; each has a frame and two buttons here
    FIELD(Engine::Ref<Engine::Button>, _closeButton);
    FIELD(std::vector<Engine::Ref<Engine::Image>>, _focuss);
    FIELD(std::vector<Engine::Ref<Engine::Button>>, _upButtons);
    FIELD(std::vector<Engine::Ref<Engine::Button>>, _downButtons);

    virtual void PushUp();
    virtual void PushDown();
    virtual void SetNumber(int num);  // goes so many wheels to the right
    virtual void SetFocus();
    virtual void FocusOFF();
    virtual void Close();

    void onEnabled() override;
    void onDisabled() override;

protected:
    bool isShown() const override { return manager && manager->IsNumberLock(); }

private:
    void OnMenuTurnOn(Vek::Menu* menu, bool isInstant);
    void OnInputSourceChanged(InputSourceType source, InputSourceType previous);
    void Follow(bool isTouched);

    int _currentNum = 0;
};
