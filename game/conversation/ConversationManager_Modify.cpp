#include "game/conversation/ConversationManager_Modify.h"

#include "engine/frame/Stream.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/EventTrigger.h"
#include "game/common/Show.h"
#include "game/conversation/ConversationChoiceScroller.h"
#include "game/conversation/ConversationQuestionButton.h"
#include "game/conversation/ConversationSentenceFocus.h"
#include "game/conversation/SystemWindowUI.h"
#include "game/data/Variables.h"
#include "game/glasses/IntractIconManager.h"
#include "game/input/MenuState.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/text/LabelOfLanguage.h"
#include "game/text/ZevCommonFunc.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/Present.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/speech/ScreenShotWorkUtil.h"
#include "vekworks/variables/GVar.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;
using Qarn::ScreenShotWorks::ScreenShotWorkUtil;
using Vek::GlobalVariables;
using Vek::GVar;

namespace {

constexpr const char* menuName = "Conversation";

/// In the player's language.
std::string textOf(const char* variable) {
    const GVar* found = GlobalVariables::GetVariable(variable);
    return found ? ScreenShotWorkUtil::GetTranslationText(*found) : "";
}

Vek::Conversation* activeConversation() {
    const Vek::PlayerInput* input = Vek::KickStarter::playerInput();
    return input ? input->activeConversation.get() : nullptr;
}

std::vector<ConversationOption> shownOptions(Vek::Conversation& conversation) {
    std::vector<ConversationOption> shown;
    for (const Vek::ButtonDialog& option : conversation.options)
        if (option.CanShow()) shown.emplace_back(conversation, option);
    return shown;
}

void setGroup(CanvasGroup& group, bool isOn) {
    group.interactable = group.blocksPointer = isOn;
}

}

// ---- Modes

bool ConversationManager_Modify::IsSentenceSelecting() const {
    return IsSentence() && _sentenceFocus && _sentenceFocus->IsSelecting();
}

bool ConversationManager_Modify::InTransition() const {
    return mode == ShowingMode::InTransition || (scroller && scroller->InTransition());
}

ConversationChoiceScroller* ConversationManager_Modify::ShownWheel() const {
    return mode == ShowingMode::Normal ? scroller.get() : nullptr;
}

bool ConversationManager_Modify::IsTurning() const {
    const ConversationChoiceScroller* wheel = ShownWheel();
    return wheel && wheel->IsTurning();
}

void ConversationManager_Modify::SelectUpChoice() {
    if (auto* wheel = ShownWheel()) wheel->JumpToUp();
}
void ConversationManager_Modify::SelectDownChoice() {
    if (auto* wheel = ShownWheel()) wheel->JumpToDown();
}
void ConversationManager_Modify::SubmitChoice() {
    if (auto* wheel = ShownWheel()) wheel->SubmitChoice();
}

// ---- Opening

void ConversationManager_Modify::onCreated() {
    WireButtons();
    // These events are needed even while the menu is off.
    Vek::EventManager::OnBeforeLoading.add(this, [this](Vek::SaveFile*) { LeaveGame(); });
    Vek::EventManager::OnRestartGame.add(this, [this] { LeaveGame(); });
    // These must not carry over to the next conversation.
    Vek::EventManager::OnEndConversation.add(this, [this](Vek::Conversation* ended) {
        StayOpen();
        isGoingOn = false;
        if (ended->HasActionListOverride()) ForgetQuestion(true);  // its list is over, and can't do this itself
    });
}

void ConversationManager_Modify::onEnabled() {
    hear(Vek::EventManager::OnMenuTurnOn, &ConversationManager_Modify::OnMenuTurnOn);
    hear(Vek::EventManager::OnMenuTurnOff, &ConversationManager_Modify::LeaveInPlace);
    hear(Vek::EventManager::OnStartConversation, &ConversationManager_Modify::OnStartConversation);
    hear(Vek::EventManager::OnChangeLanguage, &ConversationManager_Modify::OnChangeLanguage);
    Reset();
}

void ConversationManager_Modify::Reset() {
    if (auto* group = get<CanvasGroup>()) group->alpha = 0;
    if (CanvasGroup* banner = Banner()) {
        setGroup(*banner, false);
        banner->alpha = 0;
    }
    if (RectTransform* figure = Figure()) figure->setAnchoredPosition({0, -100});
    IsUILock = false;
}

/// Clears everything that must not carry over to another game.
void ConversationManager_Modify::LeaveGame() {
    answer.kill();
    ForgetSentences();
    StayOpen();
    isGoingOn = false;
}

void ConversationManager_Modify::OnMenuTurnOn(Vek::Menu* menu, bool /*isInstant*/) {
    if (menu->title != menuName) return;
    stopAllRoutines();
    startRoutine(Open());
}

/// If one conversation directly follows another, the menu is still on.
void ConversationManager_Modify::OnStartConversation(Vek::Conversation* /*conversation*/) {
    isGoingOn = false;
    if (isActive()) startRoutine(OpenAnew());
}

Routine ConversationManager_Modify::OpenAnew() {
    co_await nextFrame();
    EventSystem::giveTimeToRead();
    co_await Open();
}

Routine ConversationManager_Modify::Open() {
    Reset();
    ChooseMode();
    if (!SetChoiceButtons(activeConversation())) co_return;
    SetDisplay();
    if (IsSentence()) {
        co_await FocusFirstBlank();
        ComeBackInPlace();
    }
    if (auto* group = get<CanvasGroup>()) co_await fadeTo(*group, 1, 0.2f);
    if (IntractIconManager::AreGlassesOn())
        VekSoundSupporter::PlayCue("ConversationMenuOpenInGlass");
    else if (!IsSentence())
        VekSoundSupporter::PlayCue("ConversationMenuOpen");
}

ConversationManager_Modify::ShowingMode ConversationManager_Modify::WantedMode() {
    if (IsSet("ConversationQuestionFlag")) return ShowingMode::Question;
    if (IsSet("ConversationSentenceFlag")) return ShowingMode::Sentence;
    if (IsSet("ConversationSystemWindowFlag")) return ShowingMode::SystemWindow;
    return NumberOf(lockPicture) > 0 ? ShowingMode::NumberLock : ShowingMode::Normal;
}

void ConversationManager_Modify::ChooseMode() {
    mode = WantedMode();

    const std::pair<ShowingMode, SceneObject*> panels[] = {{ShowingMode::Normal, panel_Normal},
                                                           {ShowingMode::Question, panel_Question},
                                                           {ShowingMode::Sentence, panel_Sentence},
                                                           {ShowingMode::NumberLock, panel_NumberLock},
                                                           {ShowingMode::SystemWindow, panel_SystemWindow}};
    for (const auto& [way, panel] : panels) Show(panel, false);  // so that each starts afresh
    for (const auto& [way, panel] : panels)
        if (way == mode) Show(panel, true);

    const bool hasDocuments = (IsQuestion() || IsSentence()) && IsSet("InGameDocButtonFlag");
    Show(docButton, hasDocuments);
    Show(logButton, hasDocuments);
    Show(optionPanel, hasDocuments && IsQuestion());

    if (auto* wheel = ShownWheel()) wheel->IsManagerInTransition = false;
    if (IsNumberLock()) ShowLock();
}

bool ConversationManager_Modify::SetChoiceButtons(Vek::Conversation* conversation) {
    if (!conversation) return false;
    const std::vector<ConversationOption> shown = shownOptions(*conversation);
    if (shown.empty() && mode != ShowingMode::NumberLock) {  // a lock's two options need not be shown
        EndConversation();
        return false;
    }
    switch (mode) {
        case ShowingMode::Question:
            FillAnswers(shown);
            return true;
        case ShowingMode::Sentence:
            SetUpSentences(*conversation);
            return true;
        case ShowingMode::NumberLock:
            return SetUpLock(*conversation);
        case ShowingMode::SystemWindow:
            SetUpSystemWindow(shown);
            return true;
        case ShowingMode::Normal:
        case ShowingMode::InTransition:
            if (FillWheel(*conversation, shown)) return true;
            EndConversation();
            return false;
    }
    return false;
}

void ConversationManager_Modify::ChooseAnswer(ConversationQuestionButton& chosen) {
    if (InTransition()) return;
    mode = ShowingMode::InTransition;
    if (!chosen.OnClick()) {
        mode = ShowingMode::Question;
        return;
    }
    FadeOthers(chosen);
}

void ConversationManager_Modify::SetUpSystemWindow(std::vector<ConversationOption> answers) {
    if (!_systemWindowUI) return;
    if (IsReadFromRight()) std::ranges::reverse(answers);  // the buttons stay in place
    _systemWindowUI->RewriteMessage(textOf("SystemWindowMessage"));
    _systemWindowUI->SetSelections(answers);
}

void ConversationManager_Modify::SetDisplay() {
    const std::string question = ZevCommonFunc::CustomTagReplace(textOf("ConversationQuestion"));
    switch (mode) {
        case ShowingMode::Question:
            return ShowQuestion(question, activeConversation());
        case ShowingMode::Sentence:
            if (Label* label = LabelOfLanguage(sentence_Text, sentence_TextAR)) label->text = question;
            return;
        case ShowingMode::NumberLock:
            return;
        case ShowingMode::SystemWindow:
            if (_systemWindowUI) _systemWindowUI->SelectFirstButton();
            return;
        case ShowingMode::Normal:
        case ShowingMode::InTransition:  // on purpose: whoever shows it again has ended that
            mode = ShowingMode::Normal;
            return ShowWheel();
    }
}

void ConversationManager_Modify::OnOptionsChanged() {
    constexpr std::string_view name = "ShowChangedOptions";
    stopRoutines(name);
    if (isActive()) startRoutine(ShowChangedOptions(), name);
}

Routine ConversationManager_Modify::ShowChangedOptions() {
    co_await endOfFrame();  // the next action may change another variable
    co_await until([this] { return !InTransition(); });
    if (mode != ShowingMode::Normal && mode != ShowingMode::Question) co_return;
    StayOpen();
    if (SetChoiceButtons(activeConversation())) SetDisplay();
}

void ConversationManager_Modify::OnChangeLanguage(int /*language*/) {
    if (!InTransition() && SetChoiceButtons(activeConversation())) SetDisplay();
}

// ---- Closing

void ConversationManager_Modify::EndConversation() {
    mode = ShowingMode::InTransition;
    if (Vek::PlayerInput* input = Vek::KickStarter::playerInput()) input->EndConversation();
}

void ConversationManager_Modify::Close() {
    if (InTransition()) return;
    VekSoundSupporter::PlayCue(IntractIconManager::AreGlassesOn() ? "ConversationMenuCloseInGlass"
                                                                  : "ConversationMenuClose");
    if (scroller) scroller->IsManagerInTransition = true;
    EndConversation();
}

void ConversationManager_Modify::ComeBackAfter(const ConversationOption& option) {
    startRoutine(ReopenAfter(option));
}

Routine ConversationManager_Modify::ReopenAfter(ConversationOption option) {
    co_await nextFrame();
    co_await until([&option] {  // its list may run another one
        return !option.IsRunning() && Vek::Present::state() != Vek::GameState::Cutscene;
    });
    Vek::Menu* menu = activeConversation() ? Vek::PlayerMenus::GetMenuWithName(menuName) : nullptr;
    if (!menu || !IsAnswered()) co_return;
    menu->TurnOff(false);
    menu->TurnOn(false);
}

// ---- Buttons

void ConversationManager_Modify::Wire(Button* button, std::function<void()> call, float interval) {
    if (button)
        Stream(button->onClick)
            .filter([this] { return !IsUILock; })
            .throttle(interval)
            .listen(this, std::move(call));
}

void ConversationManager_Modify::WireButtons() {
    for (const auto& button : {btnClose, backgroundCloseButton, question_Close})
        if (button) Stream(button->onClick).throttle(1).listen(this, [this] { Close(); });
    Wire(btnCloseNumlock, [this] { GiveUpLock(); });
    if (const Image* picture = shackle ? shackle->object().getBelow<Image>() : nullptr)
        EventTrigger::of(picture->object()).onDown.add(this, [this](PointerEvent&) { TugShackle(); });
    const float interval = scroller && scroller->turnsFreely ? 0 : 1;
    const auto up = [this] { SelectUpChoice(); };
    const auto down = [this] { SelectDownChoice(); };
    Wire(arrow_up, up, interval);
    Wire(arrow_down, down, interval);

    for (const auto& button : questionBtns) {
        if (!button) continue;
        button->Init();
        const auto choose = [this, button] { ChooseAnswer(*button); };
        Wire(button->bodyButton, choose, 0);  // it takes only one itself
    }
    if (scroller) scroller->onSubmitted.add(this, &ConversationManager_Modify::ComeBackAfter);
    WireSentences();
    if (_systemWindowUI) _systemWindowUI->InitButtons();

    Wire(docButton, [this] {
        if (Vek::Menu* documents = Vek::PlayerMenus::GetMenuWithName("Doc")) documents->TurnOn(true);
        playSeOnSentenceButtonFocused = false;
        VekSoundSupporter::PlayCue("TetyoMenuOpen");
    });
    Wire(logButton, [this] {  // at a lock, keys can open the log although there is no button for it
        if (IsNumberLock() || logButton->object().isActive()) OpenLog();
    });
    Wire(optionButton, [this] {
        if (optAction) optAction->Interact();
        playSeOnSentenceButtonFocused = false;
    });
}

void ConversationManager_Modify::OpenLog() {
    if (IsMenuOn("SpeechLog")) return;
    if (IsSentenceSelecting()) _sentenceFocus->OnSentence();
    if (_logActionList) _logActionList->Interact();
    playSeOnSentenceButtonFocused = false;
}

// ---- The lock

bool ConversationManager_Modify::SetUpLock(Vek::Conversation& conversation) {
    const std::vector<Vek::ButtonDialog>& options = conversation.options;
    if (options.size() < 2) {
        Vek::VekDebug::LogError("The lock '" + conversation.object().name() +
                                    "' needs two options: one with its number, and one for who gives up.",
                                &conversation);
        return false;
    }
    SetNumber(options[0].label, *this, std::exchange(isGoingOn, true));
    okDialogue = ConversationOption(conversation, options[0]);
    ngDialogue = ConversationOption(conversation, options[1]);
    return true;
}

void ConversationManager_Modify::CheckNumLock() {
    if (!IsNumberLock() || !okDialogue.IsOffered() || !TryLock()) return;  // too late after giving up
    isGoingOn = false;
    Succeed();
}

void ConversationManager_Modify::GiveUpLock() {
    if (IsAnswered()) return;
    GlobalVariables::SetIntegerValue(Variable::ConversationNumlockFlag, 0);
    Close();
    ngDialogue.Run();
}

// ---- Right answers

void ConversationManager_Modify::Succeed() {
    if (CanvasGroup* banner = Banner()) {
        setGroup(*banner, true);
        fadeTo(*banner, 1, 0.3f);
    }
    if (RectTransform* figure = Figure()) anchorTo(*figure, {0, 0}, 0.5f).jump(150).snapped().ease(Ease::OutSine);

    okDialogue.Decide();
    answer = callAfter(1.5f, this, [this, option = okDialogue] {
        const bool isStillHere = isActive() && option.IsOffered();
        option.Run();
        if (isStillHere) ComeBackAfter(option);
    });
}
