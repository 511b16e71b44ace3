#pragma once
#include "game/input/InputSourceSeeker.h"
#include "game/input/MenuInput.h"

class ConversationManager_Modify;
class ConversationNumberInput;
class ConversationQuestionInput;
class ConversationSentenceInput;
class SystemWindowUI;

/// Conversations by keys and pads, in whichever way the menu shows them.
class ConversationInput : public MenuInput {
public:
    COMPONENT(ConversationInput)
    FIELD(Engine::Ref<Engine::SceneObject>, _closeImage);  // for pointers alone
    FIELD(Engine::Ref<ConversationManager_Modify>, manager);
    FIELD(Engine::Ref<ConversationQuestionInput>, questionInput);
    FIELD(Engine::Ref<ConversationSentenceInput>, sentenceInput);
    FIELD(Engine::Ref<ConversationNumberInput>, numberInput);
    FIELD(Engine::Ref<SystemWindowUI>, _systemWindowUI);

    void ChangeImage() const;

    void onEnabled() override;
    void onFrame() override;
    void FocusRecover() override;
    void OnUICancel() override;

private:
    void OnInputSourceChanged(InputSourceType source, InputSourceType previous);
    void CheckInputOnQuestion();
    void CheckInputOnSentence();
    void CheckInputOnNumLock();
    void CheckInputOnSystemWindow();
    void CheckInputOnNormal();
    void Push(float seconds);

    bool pushed = false;  // the next step has to wait
};
