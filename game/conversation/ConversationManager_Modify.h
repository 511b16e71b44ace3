#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/motion/Tween.h"
#include "engine/scene/SceneObject.h"
#include "game/conversation/ConversationLock.h"
#include "game/conversation/ConversationQuestion.h"
#include "game/conversation/ConversationSentences.h"
#include "game/conversation/ConversationWheel.h"
#include "vekworks/menu/canvas/OptionsPanel.h"

namespace Vek {
class ActionListAsset;
class Menu;
}
class SystemWindowUI;
class Afterimage;

/// The menu "Conversation". It shows the options in one of five ways, chosen by global variables that lists set
/// before they start the conversation. The first that is set counts:
/// - ConversationQuestionFlag: a question with a button for each answer (ConversationQuestion)
/// - ConversationSentenceFlag: sentences with blanks to fill (ConversationSentences)
/// - ConversationSystemWindowFlag: a message, and buttons for what to do about it (SystemWindowUI)
/// - ConversationNumlockFlag: a lock with a number (ConversationLock)
/// - otherwise, Normal: a wheel of things to talk about (ConversationWheel)
class ConversationManager_Modify : public Engine::Component,
                                   public Vek::OptionsPanel,
                                   public ConversationWheel,
                                   public ConversationQuestion,
                                   public ConversationSentences,
                                   public ConversationLock {
public:
    COMPONENT(ConversationManager_Modify)
    INNER_ENUMERATION(ShowingMode, Normal, Question, InTransition, Sentence, NumberLock, SystemWindow)

    FIELD(Engine::Ref<Engine::SceneObject>, panel_Normal);
    FIELD(Engine::Ref<Engine::SceneObject>, panel_Question);
    FIELD(Engine::Ref<Engine::SceneObject>, panel_Sentence);
    FIELD(Engine::Ref<Engine::SceneObject>, panel_NumberLock);
    FIELD(Engine::Ref<Engine::SceneObject>, panel_SystemWindow);

    FIELD(Engine::Ref<Engine::Button>, btnClose);
    FIELD(Engine::Ref<Engine::Button>, backgroundCloseButton);
    FIELD(Engine::Ref<SystemWindowUI>, _systemWindowUI);
    FIELD(Engine::Ref<Engine::Button>, btnCloseNumlock);  // gives the lock up
    FIELD(Engine::Ref<Engine::Button>, docButton);
    FIELD(Engine::Ref<Engine::Button>, logButton);
    FIELD(Engine::Ref<Engine::Button>, optionButton);
    FIELD(Engine::Ref<Vek::ActionListAsset>, _logActionList);
    FIELD(Engine::Ref<Vek::ActionListAsset>, optAction);
    FIELD(Engine::Ref<Engine::RectTransform>, optionPanel);
    FIELD(Engine::Ref<Engine::SceneObject>, goodPanel);  // shown after a right answer
    FIELD(Engine::Ref<Engine::SceneObject>, goodAnimation);

    // ---- The current mode
    static ShowingMode WantedMode();  // as the variables say
    virtual bool IsQuestion() const { return mode == ShowingMode::Question; }
    virtual bool IsSentence() const { return mode == ShowingMode::Sentence; }
    virtual bool IsNumberLock() const { return mode == ShowingMode::NumberLock; }
    virtual bool IsSystemWindow() const { return mode == ShowingMode::SystemWindow; }
    bool IsSentenceSelecting() const;   // the word pool is open
    virtual bool InTransition() const;  // it can't be used now
    bool IsTurning() const;             // only the wheel can be used: it turns further
    virtual const std::vector<Engine::Ref<ConversationQuestionButton>>& QuestionBtns() const {
        return questionBtns;
    }

    // Moving the wheel with keys and pads
    virtual void SelectUpChoice();
    virtual void SelectDownChoice();
    virtual void SubmitChoice();

    /// Called by each wheel that was turned.
    void CheckNumLock();

    /// Shows the conversation's options in the current mode. False if there is nothing to show; if only options are
    /// missing, this also ends the conversation. On purpose, a lock that lacks one stays, with an error in the log.
    bool SetChoiceButtons(Vek::Conversation* conversation);
    void SetDisplay();  // shows what the current mode needs, in the player's language

    bool IsUILock = false;                      // most buttons ignore clicks
    bool playSeOnSentenceButtonFocused = true;  // false: the next word to be selected makes no sound

    /// Called when an option's list has started. Most lists turn the menu off; if this one doesn't, the menu starts
    /// again afterwards.
    void ComeBackAfter(const ConversationOption& option);

    void OnOptionsChanged() override;
    void onCreated() override;
    void onEnabled() override;

private:
    // ---- Opening and closing
    void OnMenuTurnOn(Vek::Menu* menu, bool isInstant);
    void OnStartConversation(Vek::Conversation* conversation);
    Engine::Routine Open();
    Engine::Routine OpenAnew();
    Engine::Routine ReopenAfter(ConversationOption option);
    void Reset();
    void LeaveGame();
    void EndConversation();
    void Close();
    /// It only waits for what follows the answer.
    bool IsAnswered() const { return InTransition() || IsUILock || (IsNumberLock() && isClear); }

    // ---- Content
    void ChooseMode();
    Engine::Routine ShowChangedOptions();
    void OnChangeLanguage(int language);
    void ChooseAnswer(ConversationQuestionButton& chosen);
    void SetUpSystemWindow(std::vector<ConversationOption> answers);
    ConversationChoiceScroller* ShownWheel() const;  // null in the other modes
    ShowingMode mode = ShowingMode::Normal;

    // ---- Buttons
    void WireButtons();
    /// Its clicks are ignored for `interval` seconds after each, and during IsUILock.
    void Wire(Engine::Button* button, std::function<void()> call, float interval = 1);
    void OpenLog();

    // ---- A lock
    bool SetUpLock(Vek::Conversation& conversation);  // false if options are missing
    void GiveUpLock();

    // ---- Right and wrong answers, of locks and sentences
    /// Shows the banner, and then runs the list for a right answer, even if the menu is switched off by then.
    void Succeed();
    bool isGoingOn = false;                     // there is no right or wrong answer yet
    ConversationOption okDialogue, ngDialogue;  // run after a right or a wrong answer; the latter also by giving up
    Engine::Tween answer;                       // waits to run okDialogue
    Engine::CanvasGroup* Banner() const { return goodPanel ? goodPanel->get<Engine::CanvasGroup>() : nullptr; }
    Engine::RectTransform* Figure() const {
        return goodAnimation ? goodAnimation->get<Engine::RectTransform>() : nullptr;
    }

    // ---- Sentences (ConversationSentenceMode.cpp)
    void WireSentences();
    void SetUpSentences(Vek::Conversation& conversation);
    void SubmitSentence();
    void LeaveInPlace(Vek::Menu* menu, bool isInstant);
    void ComeBackInPlace();
    Engine::Ref<Afterimage> leftInPlace;  // during the remark about a wrong answer
};
