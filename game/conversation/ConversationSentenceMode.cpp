// Sentences with blanks, in the conversation menu: their buttons and answers.
#include <algorithm>
#include <stdexcept>

#include "engine/motion/Tweens.h"
#include "engine/ui/EventTrigger.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/ConversationSentenceFocus.h"
#include "game/conversation/ConversationSentenceLine.h"
#include "game/conversation/ConversationSentenceSelectPanel.h"
#include "game/data/Variables.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/ui/Afterimage.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;
using Vek::GlobalVariables;

void ConversationManager_Modify::WireSentences() {
    for (const auto& line : sentenceLines) {
        const Ref<ConversationSentenceButton> blank = line ? line->btn : nullptr;
        if (!blank || !blank->BodyButton()) continue;
        Wire(blank->BodyButton(), [blank] { blank->OnClick(); });
        blank->onWanted.add(this, [this, blank] {
            if (!IsUILock) blank->OnClick();
        });
        EventTrigger& selection = EventTrigger::of(blank->BodyButton()->object());
        selection.onSelect.add(blank.get(), &ConversationSentenceButton::OnSelect);
        selection.onDeselect.add(blank.get(), &ConversationSentenceButton::OnDeselect);
    }
    for (const auto& word : sentenceSelects) {
        if (!word || !word->BodyButton()) continue;
        Wire(word->BodyButton(), [this, word] {
            PutWord(*word);
            playSeOnSentenceButtonFocused = false;
            VekSoundSupporter::PlayCue("BrainSelect");
            word->OnClick();
        });
        EventTrigger& selection = EventTrigger::of(word->BodyButton()->object());
        selection.onSelect.add(
            this, [this, word] { word->OnSelect(std::exchange(playSeOnSentenceButtonFocused, true)); });
        selection.onDeselect.add(word.get(), &ConversationSentenceSelectButton::DeSelect);
    }
    Wire(returnSentenceButton, [this] {
        if (_sentenceFocus) _sentenceFocus->OnSentence();
    });
    Wire(sentenceSubmit, [this] { SubmitSentence(); });
}

namespace {

/// Finds an option that isn't offered to the player: the list to run after an answer.
ConversationOption optionLabelled(Vek::Conversation& conversation, std::string_view label) {
    const auto option = std::ranges::find(conversation.options, label, &Vek::ButtonDialog::label);
    if (option == conversation.options.end())
        throw std::runtime_error(conversation.object().path() + " has no option '" + std::string(label) + "'");
    return {conversation, *option};
}

}

void ConversationManager_Modify::SetUpSentences(Vek::Conversation& conversation) {
    FillSentences(conversation, std::exchange(isGoingOn, true), leftInPlace);
    if (_sentenceFocus) _sentenceFocus->OnSentence();  // it may have been closed while a word was being chosen
    okDialogue = optionLabelled(conversation, "OK");
    ngDialogue = optionLabelled(conversation, "NG");
}

void ConversationManager_Modify::SubmitSentence() {
    if (!okDialogue.IsOffered()) return;  // the menu is closing
    const SentenceAnswer given = GivenAnswer();
    if (!given.isFull) {
        VekSoundSupporter::PlayCue("BrainNG");
        anchorTo(rectOf(*sentenceSubmit), {30, 0}, 0.3f).shake(30).onEnd([this] {
            if (sentenceSubmit) sentenceSubmit->select();
        });
        return;
    }
    isGoingOn = false;
    if (Vek::GVar* variable = GlobalVariables::GetVariable("ConversationSentenceText"))
        variable->SetStringValue(given.text);
    if (given.isRight) {
        IsUILock = true;
        VekSoundSupporter::PlayCue("BrainSubmit");
        ForgetSentences();
        if (_sentenceFocus) _sentenceFocus->Init();
        Succeed();
    } else {
        VekSoundSupporter::PlayCue("BrainSubmitNG");
        SetFlag(Variable::WasReadBefore, std::exchange(sentenceCheckPreserved, true));
        ngDialogue.Run();
    }
}

/// The sentences stay where they are while somebody says what is wrong, and so do the marks at the wrong words.
void ConversationManager_Modify::LeaveInPlace(Vek::Menu* menu, bool /*isInstant*/) {
    auto* group = get<CanvasGroup>();
    if (!group || !menu->runtimeCanvas || &menu->runtimeCanvas->object() != object().parent()) return;
    if (!IsSentence() || !ngDialogue.IsRunning()) return;
    std::vector<const ConversationSentenceButton*> marked;
    for (const auto& line : sentenceLines) {
        if (!line || !line->btn || line->idxSelect == line->idxClear) continue;
        line->btn->SetHintOn(false);
        if (line->btn->hintCanvasGroup) marked.push_back(line->btn);
    }
    leftInPlace = &Afterimage::Of(menu->runtimeCanvas->object(), sentenceSubmit->object());
    for (const ConversationSentenceButton* blank : marked)
        if (const SceneObject* mark = leftInPlace->CopyOf(blank->hintCanvasGroup->object()))
            blank->PutDown(mark->transform());
    group->alpha = 0;
}

void ConversationManager_Modify::ComeBackInPlace() {
    Vek::Menu* menu = leftInPlace ? Vek::PlayerMenus::GetMenuWithName("Conversation") : nullptr;
    if (!menu) return;
    menu->EndTransitionOn();
    menu->UpdateTransition();
    get<CanvasGroup>()->alpha = 1;
    std::exchange(leftInPlace, nullptr)->GiveWay();
}
