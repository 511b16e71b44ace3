// The buttons and answers of ConversationSentences.
#include <algorithm>

#include "engine/motion/Tweens.h"
#include "engine/ui/EventTrigger.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/ConversationSentenceFocus.h"
#include "game/conversation/ConversationSentenceLine.h"
#include "game/conversation/ConversationSentenceSelectPanel.h"
#include "game/data/Variables.h"
#include "game/input/InputSourceSeeker.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/ui/Afterimage.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;

void ConversationSentences::Wire() {
    if (!_sentenceFocus) return;  // without it, no word can be chosen
    _sentenceFocus->sentences = this;
    for (const auto& line : sentenceLines)
        if (line && line->btn && line->btn->BodyButton()) WireBlank(line->btn);
    for (const auto& word : Words())
        if (word && word->BodyButton()) WireWord(word);
    menu.Wire(returnSentenceButton, [this] {
        if (_sentenceFocus) _sentenceFocus->OnSentence();
    });
    menu.Wire(sentenceSubmit, [this] { Submit(); });
}

void ConversationSentences::WireBlank(const Ref<ConversationSentenceButton>& blank) {
    menu.Wire(blank->BodyButton(), [blank] { blank->OnClick(); });
    // A request from the blank itself doesn't pass through the menu's wiring, so the UI lock is
    // checked here.
    blank->onWanted.add(&menu, [this, blank] {
        if (!menu.IsUILock()) blank->OnClick();
    });
    EventTrigger& selection = EventTrigger::of(blank->BodyButton()->object());
    selection.onSelect.add(blank.get(), &ConversationSentenceButton::OnSelect);
    selection.onDeselect.add(blank.get(), &ConversationSentenceButton::OnDeselect);
}

void ConversationSentences::WireWord(const Ref<ConversationSentenceSelectButton>& word) {
    // PutWord comes first, as it asks the focus for the selected line; OnClick then reports the
    // choice to that focus. Clearing the flag in between mutes the next selection of a word, and
    // the handler below sets it to true again.
    menu.Wire(word->BodyButton(), [this, word] {
        PutWord(*word);
        playSeOnSentenceButtonFocused = false;
        VekSoundSupporter::PlayCue("BrainSelect");
        word->OnClick();
    });
    EventTrigger& selection = EventTrigger::of(word->BodyButton()->object());
    selection.onSelect.add(&menu,
                           [this, word] { word->OnSelect(std::exchange(playSeOnSentenceButtonFocused, true)); });
    selection.onDeselect.add(word.get(), &ConversationSentenceSelectButton::DeSelect);
}

Routine ConversationSentences::Arrange() {
    co_await endOfFrame();
    for (const auto& line : sentenceLines)
        if (line && line->sentenceLayout) line->sentenceLayout->forgetSpots();
    co_await endOfFrame();  // they have their places now
    const ConversationSentenceLine* line = sentenceLines.empty() ? nullptr : sentenceLines[0].get();
    // With keys the start is the first line, with a pointer the one that FirstToFill returns. If
    // there is none, nothing is selected, but ComeBackInPlace still runs.
    if (InputSourceSeeker::DuringPointerInput()) line = FirstToFill();
    if (ConversationSentenceButton* first = line ? line->btn.get() : nullptr; first && first->BodyButton()) {
        first->BodyButton()->select();
        first->OnSelect();
    }
    ComeBackInPlace();
}

// ---- Putting in words

void ConversationSentences::PutWord(const ConversationSentenceSelectButton& word) const {
    ConversationSentenceLine* line = _sentenceFocus ? _sentenceFocus->SelectedLine() : nullptr;
    if (!line) return;
    const RectTransform* from = word.Place();
    // A word that leaves another line glides from that line's blank, not from the pool. Choosing
    // it again for the line it is already in empties nothing.
    if (ConversationSentenceLine* other = LineToLeave(word); other && other != line) {
        if (other->btn && other->btn->rectTr) from = other->btn->rectTr;
        other->Empty();
    }
    line->SetWord(word.Index(), word.Text(), from);
}

void ConversationSentences::MoveWord(ConversationSentenceLine& from, ConversationSentenceLine* to,
                                     const RectTransform& place) {
    if (to != &from) VekSoundSupporter::PlayCue("BrainSelect");
    if (!to) return from.Empty();
    // Copied before the line is overwritten below. With word 2 in from and word 5 in to, from ends
    // with 5 and to with 2. If both are the same line, the word only glides back from the given
    // place.
    const int index = from.idxSelect;
    const std::string word = from.btn->Word();
    if (to != &from) from.SetWord(to->idxSelect, to->btn->Word(), to->btn->rectTr);
    to->SetWord(index, word, &place);
}

ConversationSentenceLine* ConversationSentences::LineToLeave(const ConversationSentenceSelectButton& word) const {
    const auto isRight = [&](const auto& line) { return line && line->answer == word.Text(); };
    // A word that is the answer of two or more lines may stay in several of them, so no line has
    // to give it up. Texts are compared here, but indices below, so that of two equal words in the
    // pool only the chosen one is looked for.
    if (!usesWordsOnce || std::ranges::count_if(sentenceLines, isRight) > 1) return nullptr;
    const auto isIn = [&](const auto& line) { return line && line->idxSelect == word.Index(); };
    const auto line = std::ranges::find_if(sentenceLines, isIn);
    return line == sentenceLines.end() ? nullptr : line->get();
}

// ---- The answer

void ConversationSentences::Submit() {
    if (!menu.okDialogue.IsOffered()) return;  // something else has started
    if (!IsFull()) {
        VekSoundSupporter::PlayCue("BrainNG");
        // The answer is incomplete: the button shakes and is selected again at the end, if it
        // still exists by then.
        anchorTo(rectOf(*sentenceSubmit), {30, 0}, 0.3f).shake(30).onEnd([this] {
            if (sentenceSubmit) sentenceSubmit->select();
        });
        return;
    }
    std::string text;
    for (const auto& line : sentenceLines)
        if (line) text += line->Sentence();
    // Stored before the check, so the variable receives wrong sentences, too.
    if (Vek::GVar* variable = Vek::GlobalVariables::GetVariable("ConversationSentenceText"))
        variable->SetStringValue(text);
    if (std::ranges::any_of(sentenceLines, [](const auto& line) { return line && line->IsWrong(); }))
        Reject();
    else
        Accept();
}

void ConversationSentences::Accept() {
    VekSoundSupporter::PlayCue("BrainSubmit");
    Forget();
    if (_sentenceFocus) _sentenceFocus->Init();
    menu.Solve();
}

/// The sentences stay there, unless their list takes time.
void ConversationSentences::Reject() {
    VekSoundSupporter::PlayCue("BrainSubmitNG");
    // The flag gets the old value, which is true only if neither Fill nor Forget has cleared
    // sentenceCheckPreserved since the last rejection.
    SetFlag(Variable::WasReadBefore, std::exchange(sentenceCheckPreserved, true));
    for (const auto& line : sentenceLines)
        if (line && line->btn) line->IsWrong() ? line->btn->SetHintOn(false) : line->btn->SetHintOff();
    menu.ngDialogue.Run();
}

void ConversationSentences::Leave(const Vek::Menu& closed) {
    auto* group = menu.get<CanvasGroup>();
    // Only the canvas that directly holds this menu matters, and only if it closes while the list
    // after a wrong answer is running.
    if (!group || !closed.runtimeCanvas || &closed.runtimeCanvas->object() != menu.object().parent()) return;
    if (!menu.ngDialogue.IsRunning()) return;
    // The copy is taken before alpha drops to 0 below. It is seen in place of the menu until
    // ComeBackInPlace.
    leftInPlace = &Afterimage::Of(closed.runtimeCanvas->object(), sentenceSubmit->object());
    for (const auto& line : sentenceLines) {
        const ConversationSentenceButton* blank = line && line->IsWrong() ? line->btn.get() : nullptr;
        if (!blank || !blank->hintCanvasGroup) continue;
        if (const SceneObject* mark = leftInPlace->CopyOf(blank->hintCanvasGroup->object()))
            blank->PutDown(mark->transform());
    }
    group->alpha = 0;
}

void ConversationSentences::ComeBackInPlace() {
    Vek::Menu* opened = leftInPlace ? Vek::PlayerMenus::GetMenuWithName("Conversation") : nullptr;
    if (!opened) return;
    // The opening transition is ended and alpha restored before the afterimage gives way; in
    // another order, a gap could be seen between the two.
    opened->EndTransitionOn();
    opened->UpdateTransition();
    menu.get<CanvasGroup>()->alpha = 1;
    // leftInPlace is cleared in the same step, so a second call returns early.
    std::exchange(leftInPlace, nullptr)->GiveWay();
}
