#include "game/conversation/ConversationManager_Modify.h"

#include "engine/frame/Stream.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/EventSystem.h"
#include "game/common/Show.h"
#include "game/conversation/ConversationChoiceScroller.h"
#include "game/conversation/ConversationSentenceFocus.h"
#include "game/data/Variables.h"
#include "game/glasses/IntractIconManager.h"
#include "game/input/MenuState.h"
#include "game/sound/VekSoundSupporter.h"
#include "vekworks/actionlist/ActionListAsset.h"
#include "vekworks/core/EventManager.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/input/PlayerInput.h"
#include "vekworks/speech/Conversation.h"

using namespace Engine;

namespace {

constexpr const char* menuName = "Conversation";

Vek::Conversation* activeConversation() {
    const Vek::PlayerInput* input = Vek::KickStarter::playerInput();
    return input ? input->activeConversation.get() : nullptr;
}

void endTalk() {
    if (Vek::PlayerInput* input = Vek::KickStarter::playerInput()) input->EndConversation();
}

void setGroup(CanvasGroup& group, bool isOn) {
    group.interactable = group.blocksPointer = isOn;
}

}

// ---- Where it stands

bool ConversationManager_Modify::IsShown(const ConversationForm& one) const {
    return form == &one && (IsChoosing() || course.Stage() == TalkStage::Solved);
}

bool ConversationManager_Modify::InTransition() const {
    return !IsShown(*form) || (wheel.scroller && wheel.scroller->InTransition());
}

bool ConversationManager_Modify::isClear() const {
    return form == &lock && (course.Stage() == TalkStage::Solved || course.Stage() == TalkStage::Answered);
}

bool ConversationManager_Modify::IsTurning() const {
    return IsShown(wheel) && wheel.scroller && wheel.scroller->IsTurning();
}

bool ConversationManager_Modify::IsSentenceSelecting() const {
    return IsSentence() && sentences._sentenceFocus && sentences._sentenceFocus->IsSelecting();
}

void ConversationManager_Modify::SelectUpChoice() {
    if (IsShown(wheel) && wheel.scroller) wheel.scroller->JumpToUp();
}
void ConversationManager_Modify::SelectDownChoice() {
    if (IsShown(wheel) && wheel.scroller) wheel.scroller->JumpToDown();
}
void ConversationManager_Modify::SubmitChoice() {
    if (IsShown(wheel) && wheel.scroller) wheel.scroller->SubmitChoice();
}

// ---- Events

void ConversationManager_Modify::onCreated() {
    WireButtons();
    course.Listen();
    Vek::EventManager::OnBeforeLoading.add(this, [this](Vek::SaveFile*) { LeaveGame(); });
    Vek::EventManager::OnRestartGame.add(this, [this] { LeaveGame(); });
}

void ConversationManager_Modify::onEnabled() {
    hear(Vek::EventManager::OnMenuTurnOn, &ConversationManager_Modify::OnMenuTurnOn);
    hear(Vek::EventManager::OnMenuTurnOff, &ConversationManager_Modify::OnMenuTurnOff);
    hear(Vek::EventManager::OnStartConversation, &ConversationManager_Modify::OnStartConversation);
    hear(Vek::EventManager::OnChangeLanguage, &ConversationManager_Modify::OnChangeLanguage);
    Reset();
}

/// Clears everything that must not carry over to another game.
void ConversationManager_Modify::LeaveGame() {
    course.Forget();
    sentences.Forget();
}

void ConversationManager_Modify::OnMenuTurnOn(Vek::Menu* menu, bool /*isInstant*/) {
    if (menu->title != menuName) return;
    stopAllRoutines();
    startRoutine(Open());
}

void ConversationManager_Modify::OnMenuTurnOff(Vek::Menu* menu, bool /*isInstant*/) {
    form->Leave(*menu);
}

/// If one conversation directly follows another, the menu is still on.
void ConversationManager_Modify::OnStartConversation(Vek::Conversation* /*conversation*/) {
    if (isActive()) startRoutine(OpenAnew());
}

void ConversationManager_Modify::OnOptionsChanged() {
    constexpr std::string_view name = "ShowChangedOptions";
    stopRoutines(name);
    if (isActive()) startRoutine(ShowChangedOptions(), name);
}

void ConversationManager_Modify::OnChangeLanguage(int /*language*/) {
    if (IsChoosing() && !InTransition() && SetChoiceButtons(activeConversation())) SetDisplay();
}

// ---- Opening and closing

void ConversationManager_Modify::Reset() const {
    if (auto* group = get<CanvasGroup>()) group->alpha = 0;
    if (auto* banner = goodPanel ? goodPanel->get<CanvasGroup>() : nullptr) {
        setGroup(*banner, false);
        banner->alpha = 0;
    }
    if (auto* figure = goodAnimation ? goodAnimation->get<RectTransform>() : nullptr)
        figure->setAnchoredPosition({0, -100});
}

Routine ConversationManager_Modify::OpenAnew() {
    co_await nextFrame();
    EventSystem::giveTimeToRead();
    co_await Open();
}

Routine ConversationManager_Modify::Open() {
    Reset();
    ChooseForm();
    if (!SetChoiceButtons(activeConversation())) co_return;
    SetDisplay();
    co_await form->Arrange();
    if (auto* group = get<CanvasGroup>()) co_await fadeTo(*group, 1, 0.2f);
    if (IntractIconManager::AreGlassesOn())
        VekSoundSupporter::PlayCue("ConversationMenuOpenInGlass");
    else if (!form->HasOwnOpeningCue())
        VekSoundSupporter::PlayCue("ConversationMenuOpen");
}

ConversationManager_Modify::ShowingMode ConversationManager_Modify::WantedMode() {
    if (IsSet("ConversationQuestionFlag")) return ShowingMode::Question;
    if (IsSet("ConversationSentenceFlag")) return ShowingMode::Sentence;
    if (IsSet("ConversationSystemWindowFlag")) return ShowingMode::SystemWindow;
    return NumberOf(ConversationLock::picture) > 0 ? ShowingMode::NumberLock : ShowingMode::Normal;
}

void ConversationManager_Modify::ChooseForm() {
    const ShowingMode wanted = WantedMode();
    for (const auto& [mode, one] : forms) {
        Show(one->Panel(), false);  // so that each starts afresh
        if (mode == wanted) form = one;
    }
    Show(form->Panel(), true);

    const bool hasNotebook = form->HasNotebook() && IsSet("InGameDocButtonFlag");
    Show(docButton, hasNotebook);
    Show(logButton, hasNotebook);
    Show(optionPanel, hasNotebook && form == &question);
}

bool ConversationManager_Modify::SetChoiceButtons(Vek::Conversation* conversation) {
    if (!conversation) return false;
    const TalkStage before = course.Ask(*conversation);  // first: the player must be able to leave
    if (form->Fill(*conversation, before)) return true;
    endTalk();
    return false;
}

Routine ConversationManager_Modify::ShowChangedOptions() {
    co_await endOfFrame();  // the next action may change another variable
    co_await until([this] { return !InTransition() && (!wheel.scroller || wheel.scroller->IsAtRest()); });
    if (!IsShown(wheel) && !IsShown(question)) co_return;
    if (SetChoiceButtons(activeConversation())) SetDisplay();
}

void ConversationManager_Modify::Close() {
    if (InTransition()) return;
    VekSoundSupporter::PlayCue(IntractIconManager::AreGlassesOn() ? "ConversationMenuCloseInGlass"
                                                                  : "ConversationMenuClose");
    endTalk();
}

void ConversationManager_Modify::Solve() {
    if (auto* banner = goodPanel ? goodPanel->get<CanvasGroup>() : nullptr) {
        setGroup(*banner, true);
        fadeTo(*banner, 1, 0.3f);
    }
    if (auto* figure = goodAnimation ? goodAnimation->get<RectTransform>() : nullptr)
        anchorTo(*figure, {0, 0}, 0.5f).jump(150).snapped().ease(Ease::OutSine);
    course.Solve(okDialogue);
}

// ---- Buttons

void ConversationManager_Modify::Wire(Button* button, std::function<void()> call, float interval) {
    if (button)
        Stream(button->onClick)
            .filter([this] { return !IsUILock(); })
            .throttle(interval)
            .listen(this, std::move(call));
}

void ConversationManager_Modify::WireButtons() {
    for (const auto& [mode, one] : forms) one->Wire();
    for (const auto& button : {btnClose, backgroundCloseButton, question.question_Close})
        if (button) Stream(button->onClick).throttle(1).listen(this, [this] { Close(); });

    Wire(docButton, [this] {
        if (Vek::Menu* documents = Vek::PlayerMenus::GetMenuWithName("Doc")) documents->TurnOn(true);
        sentences.playSeOnSentenceButtonFocused = false;
        VekSoundSupporter::PlayCue("TetyoMenuOpen");
    });
    Wire(logButton, [this] { OpenLog(); });
    Wire(optionButton, [this] {
        if (optAction) optAction->Interact();
        sentences.playSeOnSentenceButtonFocused = false;
    });
}

/// At a lock, keys can open it although there is no button for it.
void ConversationManager_Modify::OpenLog() {
    if (IsMenuOn("SpeechLog") || !(IsNumberLock() || logButton->object().isActive())) return;
    if (IsSentenceSelecting()) sentences._sentenceFocus->OnSentence();
    if (_logActionList) _logActionList->Interact();
    sentences.playSeOnSentenceButtonFocused = false;
}
