#pragma once
#include "engine/ui/Image.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/ConversationModeInput.h"
#include "game/input/InputSourceSeeker.h"

/// The frame around the wheel that keys and pads currently turn.
class ConversationNumberFocus : public Engine::Component {
public:
    COMPONENT(ConversationNumberFocus)
    FIELD(Engine::Ref<Engine::RectTransform>, _rectTransform);
    void onEnabled() override;  // moves it to the front
};

/// Turns the wheels of a lock with keys and pads. When playing by touch, there is a button for giving up instead of
/// a frame.
class ConversationNumberInput : public ConversationModeInput {
public:
    COMPONENT(ConversationNumberInput)
    FIELD(int, _maxNum, 3);  // index of the last wheel; each wheel has a frame and two buttons here
    FIELD(Engine::Ref<Engine::Button>, _closeButton);
    FIELD(std::vector<Engine::Ref<Engine::Image>>, _focuss);
    FIELD(std::vector<Engine::Ref<Engine::Button>>, _upButtons);
    FIELD(std::vector<Engine::Ref<Engine::Button>>, _downButtons);

    virtual void PushUp();
    virtual void PushDown();
    virtual void SetNumber(int num);  // moves by this many wheels to the right
    void Type(int digit);             // on this wheel, and goes on to the next
    virtual void SetFocus();
    virtual void FocusOFF();
    virtual void Close();

    void onStart() override;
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
