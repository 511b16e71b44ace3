#pragma once
#include <functional>

#include "engine/motion/Tween.h"
#include "engine/ui/CanvasGroup.h"
#include "game/conversation/ConversationLock.h"
#include "game/conversation/ConversationMessage.h"
#include "game/conversation/ConversationQuestion.h"
#include "game/conversation/ConversationSentences.h"
#include "game/conversation/ConversationWheel.h"
#include "vekworks/menu/canvas/OptionsPanel.h"

namespace Vek {
class ActionListAsset;
class Menu;
}

/// The menu "Conversation". It shows the options in one of five forms, chosen by global variables that lists set
/// before they start the conversation. The first that is set counts:
/// - ConversationQuestionFlag: a question with a button for each answer
/// - ConversationSentenceFlag: sentences with blanks to fill
/// - ConversationSystemWindowFlag: a message, and buttons for what to do about it
/// - ConversationNumlockFlag: a lock with a number
/// - otherwise, Normal: a wheel of things to talk about
class ConversationManager_Modify : public Engine::Component, public Vek::OptionsPanel {
public:
    COMPONENT(ConversationManager_Modify)
    INNER_ENUMERATION(ShowingMode, Normal, Question, InTransition, Sentence, NumberLock, SystemWindow)

    ConversationWheel wheel{*this};
    ConversationQuestion question{*this};
    ConversationSentences sentences{*this};
    ConversationLock lock{*this};
    ConversationMessage message{*this};

    FIELD(Engine::Ref<Engine::Button>, btnClose);
    FIELD(Engine::Ref<Engine::Button>, backgroundCloseButton);
    FIELD(Engine::Ref<Engine::Button>, docButton);
    FIELD(Engine::Ref<Engine::Button>, logButton);
    FIELD(Engine::Ref<Engine::Button>, optionButton);
    FIELD(Engine::Ref<Vek::ActionListAsset>, _logActionList);
    FIELD(Engine::Ref<Vek::ActionListAsset>, optAction);
    FIELD(Engine::Ref<Engine::RectTransform>, optionPanel);
    FIELD(Engine::Ref<Engine::SceneObject>, goodPanel);  // shown after a right answer
    FIELD(Engine::Ref<Engine::SceneObject>, goodAnimation);

    // ---- The present form
    static ShowingMode WantedMode();  // as the variables say
    virtual bool IsQuestion() const { return IsShown(question); }
    virtual bool IsSentence() const { return IsShown(sentences); }
    virtual bool IsNumberLock() const { return IsShown(lock); }
    virtual bool IsSystemWindow() const { return IsShown(message); }
    bool IsSentenceSelecting() const;  // the word pool is open
    virtual const std::vector<Engine::Ref<ConversationQuestionButton>>& QuestionBtns() const {
        return question.questionBtns;
    }
    static ConversationSentences::SentenceParts ParseInput(const std::string& text) {
        return ConversationSentences::ParseInput(text);
    }

    // ---- Where the talk stands
    TalkCourse course{*this};
    bool IsChoosing() const { return course.Stage() == TalkStage::Choosing; }
    bool IsUILock() const { return !IsChoosing(); }  // all buttons but those that close the menu ignore clicks
    bool isClear() const;                            // the lock is open
    virtual bool InTransition() const;               // it can't be used now, nor closed
    bool IsTurning() const;                          // only the wheel can be used: it turns further
    ConversationOption okDialogue, ngDialogue;  // run after a right or a wrong answer; the latter also by giving up

    // ---- Moving the wheel with keys and pads
    virtual void SelectUpChoice();
    virtual void SelectDownChoice();
    virtual void SubmitChoice();

    // ---- For the forms
    /// Its clicks are ignored for `interval` seconds after each, and unless the player is choosing.
    void Wire(Engine::Button* button, std::function<void()> call, float interval = 1);
    void Solve();  // the answer was right: shows the banner, and then runs the list
    void Close();

    void CheckNumLock() { lock.Try(); }  // called by each wheel that was turned
    /// Shows the conversation's options in the present form. False if there is nothing to show; then the conversation ends.
    /// Of options with a mistake, nothing is seen: the log tells it, and the player can leave.
    bool SetChoiceButtons(Vek::Conversation* conversation);
    void SetDisplay() { form->SetDisplay(); }

    void OnOptionsChanged() override;
    void onCreated() override;
    void onEnabled() override;

private:
    void OnMenuTurnOn(Vek::Menu* menu, bool isInstant);
    void OnMenuTurnOff(Vek::Menu* menu, bool isInstant);
    void OnStartConversation(Vek::Conversation* conversation);
    void OnChangeLanguage(int language);
    void LeaveGame();

    void Reset() const;
    Engine::Routine Open();
    Engine::Routine OpenAnew();
    Engine::Routine ShowChangedOptions();
    void ChooseForm();
    bool IsShown(const ConversationForm& one) const;

    void WireButtons();
    void OpenLog();

    const std::pair<ShowingMode, ConversationForm*> forms[5] = {{ShowingMode::Normal, &wheel},
                                                                {ShowingMode::Question, &question},
                                                                {ShowingMode::Sentence, &sentences},
                                                                {ShowingMode::NumberLock, &lock},
                                                                {ShowingMode::SystemWindow, &message}};
    ConversationForm* form = &wheel;  // the one that is shown, or was last
};
