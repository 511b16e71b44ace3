#pragma once
#include "game/input/InputSourceSeeker.h"
#include "game/input/MenuInput.h"

class ConversationManager_Modify;
class ConversationNumberInput;
class ConversationQuestionInput;
class ConversationSentenceInput;
class SystemWindowUI;

/// Controls conversations with keys and pads, whatever the menu currently shows.
class ConversationInput : public MenuInput {
public:
    COMPONENT(ConversationInput)
    FIELD(Engine::Ref<Engine::SceneObject>, _closeImage);  // only for pointers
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
    void ShowFocus(bool isPointer) const;
    void CheckInputOnQuestion();
    void CheckInputOnSentence();
    void CheckInputOnNumLock();
    void CheckInputOnSystemWindow();
    void CheckInputOnNormal();
    int Way(std::string_view direction);

    // Times of the game
    double nextPush = 0;    // when a sentence may be left again, or covered by another screen
    std::string_view held;  // the last direction that was pushed,
    double repeatsAt = 0;   // and when it counts again
};
