#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/motion/Tween.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "game/conversation/ConversationOption.h"
#include "vekworks/menu/canvas/OptionsPanel.h"

namespace Vek {
class ActionListAsset;
class Menu;
}
class ConversationChoiceScroller;
class ConversationNumberScroller;
class ConversationQuestionButton;
class ConversationSentenceFocus;
class ConversationSentenceLine;
class ConversationSentenceSelectButton;
class ConversationSentenceSelectPanel;
class SystemWindowUI;

/// The menu "Conversation", which shows what can be said in one of five ways. Lists choose it by global variables
/// before they begin the conversation.
class ConversationManager_Modify : public Engine::Component, public Vek::OptionsPanel {
public:
    COMPONENT(ConversationManager_Modify)
    INNER_ENUMERATION(ShowingMode, Normal, Question, InTransition, Sentence, NumberLock, SystemWindow)

    FIELD(Engine::Ref<Engine::SceneObject>, panel_Normal);
    FIELD(Engine::Ref<Engine::SceneObject>, panel_Question);
    FIELD(Engine::Ref<Engine::SceneObject>, panel_Sentence);
    FIELD(Engine::Ref<Engine::SceneObject>, panel_NumberLock);
    FIELD(Engine::Ref<Engine::SceneObject>, panel_SystemWindow);

    // ---- The wheel
    FIELD(Engine::Ref<ConversationChoiceScroller>, scroller);
    FIELD(Engine::Ref<Engine::RectTransform>, scrollerPanel);
    FIELD(Engine::Ref<Engine::Button>, btnClose);
    FIELD(Engine::Ref<Engine::Button>, backgroundCloseButton);
    FIELD(Engine::Ref<Engine::Button>, arrow_up);
    FIELD(Engine::Ref<Engine::Button>, arrow_down);

    // ---- A question. Each text has a label of its own for the language that is read from the right.
    FIELD(Engine::Ref<Engine::RubyLabel>, question_Text);
    FIELD(Engine::Ref<Engine::RightToLeftLabel>, question_TextAR);
    FIELD(std::vector<Engine::Ref<ConversationQuestionButton>>, questionBtns);

    // ---- A sentence with blanks (ConversationSentences.cpp)
    FIELD(Engine::Ref<Engine::RubyLabel>, sentence_Text);
    FIELD(Engine::Ref<Engine::RightToLeftLabel>, sentence_TextAR);
    FIELD(std::vector<Engine::Ref<ConversationSentenceLine>>, sentenceLines);
    FIELD(std::vector<Engine::Ref<ConversationSentenceSelectButton>>, sentenceSelects);
    FIELD(Engine::Ref<ConversationSentenceSelectPanel>, sentenceSelectPanel);
    FIELD(Engine::Ref<ConversationSentenceFocus>, _sentenceFocus);
    FIELD(Engine::Ref<Engine::Button>, sentenceSubmit);
    FIELD(Engine::Ref<Engine::Button>, returnSentenceButton);
    FIELD(int, ngCountMax, 3);  // misses from which the pool of words helps

    // ---- A lock
    FIELD(std::vector<Engine::Ref<ConversationNumberScroller>>, numberScroller);
    FIELD(Engine::Ref<Engine::CanvasGroup>, lock1);
    FIELD(Engine::Ref<Engine::CanvasGroup>, lock2);
    FIELD(Engine::Ref<Engine::RectTransform>, shackle);  // of either
    FIELD(Engine::Ref<Engine::Button>, btnCloseNumlock);

    FIELD(Engine::Ref<SystemWindowUI>, _systemWindowUI);

    // ---- For all
    FIELD(Engine::Ref<Engine::Button>, docButton);
    FIELD(Engine::Ref<Engine::Button>, logButton);
    FIELD(Engine::Ref<Engine::Button>, optionButton);
    FIELD(Engine::Ref<Vek::ActionListAsset>, _logActionList);
    FIELD(Engine::Ref<Vek::ActionListAsset>, optAction);
    FIELD(Engine::Ref<Engine::RectTransform>, optionPanel);
    FIELD(Engine::Ref<Engine::SceneObject>, goodPanel);  // after a right answer
    FIELD(Engine::Ref<Engine::SceneObject>, goodAnimation);

    // ---- How it shows them now
    virtual bool IsQuestion() const { return mode == ShowingMode::Question; }
    virtual bool IsSentence() const { return mode == ShowingMode::Sentence; }
    virtual bool IsNumberLock() const { return mode == ShowingMode::NumberLock; }
    virtual bool IsSystemWindow() const { return mode == ShowingMode::SystemWindow; }
    bool IsSentenceSelecting() const;   // the pool of words is open
    virtual bool InTransition() const;  // it can't be used
    virtual const std::vector<Engine::Ref<ConversationQuestionButton>>& QuestionBtns() const {
        return questionBtns;
    }

    // The wheel, by keys and pads
    virtual void SelectUpChoice();
    virtual void SelectDownChoice();
    virtual void SubmitChoice();

    /// By each digit that has been turned.
    void CheckNumLock();
    bool isClear = false;  // the lock is open

    /// "before[some|words]after[the right one]". Another form is std::invalid_argument, "Invalid format".
    struct SentenceParts {
        std::string before, after;
        std::vector<std::string> words;
        std::string answer;
    };
    static SentenceParts ParseInput(const std::string& text);

    /// False when there is nothing to show.
    bool SetChoiceButtons(Vek::Conversation* conversation);
    void SetDisplay();
    void SetDisplayV2();  // with the question in the present language

    bool IsUILock = false;  // most buttons take no clicks
    bool playSeOnSentenceButtonFocused = true;

    /// By a view whose option's list has begun. Most lists turn the menu off; after one that didn't it starts anew.
    void ComeBackAfter(const ConversationOption& option);

    void OnOptionsChanged() override;
    void onEnabled() override;

private:
    Engine::Routine ShowChangedOptions();
    void Reset();
    void LeaveGame();
    void WireButtons();
    /// The first click in a second counts, and none while IsUILock.
    void OnClick(Engine::Button* button, std::function<void()> call);
    Engine::Routine Open();
    Engine::Routine OpenAnew();
    void OnStartConversation(Vek::Conversation* conversation);
    Engine::Routine ReopenAfter(ConversationOption option);
    void OnMenuTurnOn(Vek::Menu* menu, bool isInstant);
    void OnChangeLanguage(int language);
    void ChooseMode();
    bool SetUpLock(Vek::Conversation& conversation);
    void ShowQuestion(Engine::Label* label, Engine::Label* labelAR, bool isTranslated);
    void Display(bool isTranslated);
    bool CheckAutoClose(Vek::Conversation* conversation);
    void EndConversation();
    void Close();
    void GiveUpLock();
    void OpenLog();
    void ShowSuccess();  // the banner
    /// Begins the option's list after so many seconds, even if the menu goes off meanwhile.
    void RunLater(float seconds, const ConversationOption& option);

    // Sentences
    void WireSentences();
    void FillSentences(Vek::Conversation& conversation);
    Engine::Routine FocusFirstBlank();
    std::vector<SentenceParts> SentencesOf(
        const Vek::Conversation& conversation) const;  // of the lines that are shown
    void MarkWrongWords();
    void ForgetSentences();
    void PutWord(const ConversationSentenceSelectButton& word);
    void SubmitSentence();
    std::string sentenceConversation;     // whose words are in the blanks
    int currentLine = 0;                  // whose word is chosen
    bool sentenceCheckPreserved = false;  // there was a wrong answer since the last filling
    std::vector<bool> sentenceHintCache;  // the lines that it marked
    int ngCount = 0;                      // misses

    ShowingMode mode = ShowingMode::Normal;
    bool isInit = false;
    std::vector<ConversationOption> yetAskedOptions, alreadyAskedOptions;
    bool autoCloseOnEmpty = false;                    // the wheel still had something new when it was last opened,
    Engine::Ref<Vek::Conversation> lastConversation;  // for this conversation
    std::string numberLockAnswer;
    ConversationOption okDialogue, ngDialogue;  // run after a right and a wrong answer
    Engine::Tween answer;                       // one of them is about to run
};
