#pragma once
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/ConversationModeInput.h"

/// Turns the digits of a lock by keys and pads.
class ConversationNumberInput : public ConversationModeInput {
public:
    COMPONENT(ConversationNumberInput)
    virtual void PushUp() = 0;
    virtual void PushDown() = 0;
    virtual void SetNumber(int num) = 0;  // moves the focus so many digits to the right
    virtual void SetFocus() = 0;
    virtual void FocusOFF() = 0;
    virtual void Close() = 0;

protected:
    bool isShown() const override { return manager && manager->IsNumberLock(); }
};
