/*
 * Turns the options of a conversation into sentences with blanks and checks what the player puts
 * in. Fill parses the options that can be shown, gives their words to the pool and their texts to
 * the lines, and keeps the chosen words if the same options come again. Submit leads to Accept,
 * which forgets everything, or to Reject, which sets sentenceCheckPreserved and runs the "NG"
 * list, so that the next Fill counts a miss. In between, Leave hides the menu behind an
 * afterimage, and Arrange ends with ComeBackInPlace, which removes it.
 */
#include "game/conversation/ConversationSentences.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/Split.h"
#include "engine/motion/Tweens.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/EventTrigger.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/ConversationSentenceFocus.h"
#include "game/conversation/ConversationSentenceInput.h"
#include "game/conversation/ConversationSentenceLine.h"
#include "game/conversation/ConversationSentenceSelectPanel.h"
#include "game/data/Variables.h"
#include "game/input/InputSourceSeeker.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/text/LabelOfLanguage.h"
#include "game/text/ZevCommonFunc.h"
#include "game/ui/Afterimage.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/menu/Menu.h"
#include "vekworks/menu/PlayerMenus.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;

ConversationSentences::SentenceParts ConversationSentences::ParseInput(const std::string& text) {
    // "I [am|is] here.[am]" has its brackets at 2, 8 and 15. It gives "I " before the blank, the
    // words "am" and "is", " here." after it, and the answer "am".
    const size_t words = text.find('['), after = text.find(']', words), answer = text.find('[', after);
    // A search that starts at npos finds nothing, so a bracket missing earlier also ends with
    // answer at npos. That is why one comparison is enough, and why back() is never called on an
    // empty text.
    if (answer == text.npos || text.back() != ']' || text.find('\n') != text.npos)
        throw std::invalid_argument("Invalid format");
    SentenceParts parts;
    parts.before = text.substr(0, words);
    for (const std::string_view word : split(std::string_view(text).substr(words + 1, after - words - 1), '|'))
        parts.words.emplace_back(word);
    parts.after = text.substr(after + 1, answer - after - 1);
    parts.answer = text.substr(answer + 1, text.size() - answer - 2);
    return parts;
}

namespace {

ConversationSentences::SentenceParts parse(const std::string& label, const Vek::Conversation& conversation) {
    try {
        return ConversationSentences::ParseInput(label);
    } catch (const std::invalid_argument& error) {
        throw std::invalid_argument(conversation.object().path() + ": " + error.what() + ": " + label);
    }
}

/// With a slip in its translation, it is shown in the first language.
ConversationSentences::SentenceParts partsOf(const Vek::ButtonDialog& option,
                                             const Vek::Conversation& conversation) {
    const std::string translation = Vek::RuntimeLanguages::Translated(
        option.label, option.lineID, Vek::Options::GetLanguage(), Vek::Vek_TextType::DialogueOption);
    // An untranslated label is parsed only once, below. A slip in the label itself isn't caught
    // here, so the exception leaves Fill.
    try {
        if (translation != option.label) return parse(translation, conversation);
    } catch (const std::invalid_argument& slip) {
        Vek::VekDebug::LogError(slip.what());
    }
    return parse(option.label, conversation);
}

/// Finds an option that isn't offered to the player: the list to run after an answer.
ConversationOption optionLabelled(Vek::Conversation& conversation, std::string_view label) {
    const auto option = std::ranges::find(conversation.options, label, &Vek::ButtonDialog::label);
    if (option == conversation.options.end())
        throw std::runtime_error(conversation.object().path() + " has no option '" + std::string(label) + "'");
    return {conversation, *option};
}

}

bool ConversationSentences::Fill(Vek::Conversation& conversation, TalkStage before) {
    // Scene, path and option IDs identify this set of sentences, as in "Town/Guide 3 5". If other
    // options can be shown next time, the name differs.
    std::string name = conversation.object().scene().name() + "/" + conversation.object().path();
    std::vector<SentenceParts> sentences;
    for (const Vek::ButtonDialog& option : conversation.options) {
        // Options beyond the number of lines are left out. "OK" and "NG" must not be showable, as
        // they have no brackets and wouldn't parse.
        if (!option.CanShow() || sentences.size() >= blanks.sentenceLines.size()) continue;
        sentences.push_back(partsOf(option, conversation));
        name += " " + std::to_string(option.ID);
    }
    if (sentences.empty()) return false;
    // Must come before the lines are filled: it sets each idxSelect to -1 and clears
    // sentenceCheckPreserved, so new sentences start empty and unanswered.
    if (std::exchange(sentenceConversation, name) != name) Forget();
    // The pool is refilled before FillLine looks up words in it. Adding the lines in the same
    // order gives the words their old indices, so idxSelect stays valid in another language, as
    // long as each line has as many words there.
    if (blanks.sentenceSelectPanel) {
        blanks.sentenceSelectPanel->Clear();
        for (size_t i = 0; i < sentences.size(); ++i) blanks.sentenceSelectPanel->Init(sentences[i].words, int(i));
    }
    for (size_t i = 0; i < blanks.sentenceLines.size(); ++i) {
        ConversationSentenceLine* line = blanks.sentenceLines[i];
        if (!line) continue;
        const bool isUsed = i < sentences.size();
        line->object().setActive(isUsed);
        if (isUsed)
            FillLine(*line, int(i), sentences[i]);
        else
            line->Empty();
    }
    // True only for the first Fill after a rejection. CountMiss needs the lines filled above, and
    // must run before OnInputPanel, which depends on ngCount.
    const bool isAnswered = std::exchange(sentenceCheckPreserved, false);
    if (isAnswered)
        CountMiss();
    else
        VekSoundSupporter::PlayCue("ConversationMenuOpen");
    // With an ngCountMax of 2, the hint is on from the second miss. The words keep their order
    // only on a return without an answer; after a miss they are shuffled again.
    if (blanks.sentenceSelectPanel)
        blanks.sentenceSelectPanel->OnInputPanel(ngCount >= ngCountMax,
                                                 before == TalkStage::Choosing && !isAnswered);
    if (_sentenceFocus) _sentenceFocus->OnSentence();  // it may have been closed while a word was being chosen
    menu.okDialogue = optionLabelled(conversation, "OK");
    menu.ngDialogue = optionLabelled(conversation, "NG");
    return true;
}

void ConversationSentences::SetDisplay() {
    if (Label* label = LabelOfLanguage(sentence_Text, sentence_TextAR))
        label->text = ZevCommonFunc::CustomTagReplace(TextOf("ConversationQuestion"));
}

void ConversationSentences::FillLine(ConversationSentenceLine& line, int i, const SentenceParts& parts) {
    line.answer = parts.answer;
    line.SetTexts(parts.before, parts.after);
    if (line.btn) line.btn->SetButton(i);
    // An empty blank has the index -1, for which Word returns null, so it is emptied again, as is
    // one whose index is no longer in the pool.
    const std::string* word =
        blanks.sentenceSelectPanel ? blanks.sentenceSelectPanel->Word(line.idxSelect) : nullptr;
    if (word)
        line.SetWord(line.idxSelect, *word);  // the language may have changed
    else
        line.Empty();
}

// After this, the next Fill counts no miss, and the hint needs a new run of misses.
void ConversationSentences::Forget() {
    for (const auto& line : blanks.sentenceLines)
        if (line) line->Forget();
    sentenceCheckPreserved = false;
    ngCount = 0;
}

/// A word that was put in since the answer isn't marked.
void ConversationSentences::CountMiss() {
    int empty = 0, wrong = 0;
    for (const auto& line : blanks.sentenceLines) {
        if (!line || !line->btn) continue;
        empty += int(line->idxSelect < 0);
        wrong += int(line->IsWrong());
        // If word 4 was wrong and is still there, it is marked. If word 6 has replaced it and is
        // wrong as well, it counts below but gets no mark.
        if (line->IsWrong() && line->idxSelect == line->idxWrong)
            line->btn->SetHintOn(leftInPlace);  // at once if the player has seen the marks
        else
            line->btn->SetHintOff();
    }
    // If a wrong word remains, the count goes on to 1 below. A miss adds 1, however many blanks
    // are wrong.
    if (empty >= 3) ngCount = 0;  // nearly everything is still to be filled in
    if (wrong == 0) return;
    ++ngCount;
    VekSoundSupporter::PlayCue("BrainNG");
}

// ---- The buttons

void ConversationSentences::Wire() {
    if (!_sentenceFocus) return;  // without it, no word can be chosen
    _sentenceFocus->blanks = &blanks;
    for (const auto& line : blanks.sentenceLines)
        if (line && line->btn && line->btn->BodyButton()) WireBlank(line->btn);
    for (const auto& word : blanks.Words())
        if (word && word->BodyButton()) WireWord(word);
    menu.Wire(returnSentenceButton, [this] {
        if (_sentenceFocus) _sentenceFocus->OnSentence();
    });
    menu.Wire(sentenceSubmit, [this] { Submit(); });
}

void ConversationSentences::WireBlank(const Ref<ConversationSentenceButton>& blank) {
    menu.Wire(blank->BodyButton(), [blank] { blank->OnClick(); });
    blank->onWanted.add(&menu, [this, blank] {
        if (!menu.IsUILock()) blank->OnClick();
    });
    EventTrigger& selection = EventTrigger::of(blank->BodyButton()->object());
    selection.onSelect.add(blank.get(), &ConversationSentenceButton::OnSelect);
    selection.onDeselect.add(blank.get(), &ConversationSentenceButton::OnDeselect);
}

void ConversationSentences::WireWord(const Ref<ConversationSentenceSelectButton>& word) {
    menu.Wire(word->BodyButton(), [this, word] {
        // The line is looked up at the click, since it changes with the focus. Without one, the
        // word isn't put in, but sound and OnClick follow all the same.
        if (ConversationSentenceLine* line = _sentenceFocus->SelectedLine()) blanks.PutWord(*word, *line);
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
    for (const auto& line : blanks.sentenceLines)
        if (line && line->sentenceLayout) line->sentenceLayout->forgetSpots();
    co_await endOfFrame();  // they have their places now
    const ConversationSentenceLine* line = blanks.sentenceLines.empty() ? nullptr : blanks.sentenceLines[0].get();
    const auto* keys = panel_Sentence ? panel_Sentence->get<ConversationSentenceInput>() : nullptr;
    // Keys, too, start at the line from FirstToFill if goesOn is set, otherwise at the first line.
    if (InputSourceSeeker::DuringPointerInput() || (keys && keys->goesOn)) line = blanks.FirstToFill();
    if (ConversationSentenceButton* first = line ? line->btn.get() : nullptr; first && first->BodyButton()) {
        first->BodyButton()->select();
        first->OnSelect();
    }
    ComeBackInPlace();
}

// ---- The answer

void ConversationSentences::Submit() {
    if (!menu.okDialogue.IsOffered()) return;  // something else has started
    if (!blanks.IsFull()) {
        VekSoundSupporter::PlayCue("BrainNG");
        anchorTo(rectOf(*sentenceSubmit), {30, 0}, 0.3f).shake(30).onEnd([this] {
            if (sentenceSubmit) sentenceSubmit->select();
        });
        return;
    }
    std::string text;
    // Nothing is put between the lines, so a space there has to be part of their texts.
    for (const auto& line : blanks.sentenceLines)
        if (line) text += line->Sentence();
    if (Vek::GVar* variable = Vek::GlobalVariables::GetVariable("ConversationSentenceText"))
        variable->SetStringValue(text);
    if (std::ranges::any_of(blanks.sentenceLines, [](const auto& line) { return line && line->IsWrong(); }))
        Reject();
    else
        Accept();
}

void ConversationSentences::Accept() {
    VekSoundSupporter::PlayCue("BrainSubmit");
    // Clears the miss count and sentenceCheckPreserved, so that a later Fill doesn't take this
    // answer for a wrong one.
    Forget();
    if (_sentenceFocus) _sentenceFocus->Init();
    menu.Solve();
}

/// The sentences stay there, unless their list takes time.
void ConversationSentences::Reject() {
    VekSoundSupporter::PlayCue("BrainSubmitNG");
    // Set before the list runs, because the next Fill uses it to tell a return after a wrong
    // answer from a new start.
    SetFlag(Variable::WasReadBefore, std::exchange(sentenceCheckPreserved, true));
    for (const auto& line : blanks.sentenceLines)
        if (line && line->btn) line->IsWrong() ? line->btn->SetHintOn(false) : line->btn->SetHintOff();
    menu.ngDialogue.Run();
}

void ConversationSentences::Leave(const Vek::Menu& closed) {
    auto* group = menu.get<CanvasGroup>();
    if (!group || !closed.runtimeCanvas || &closed.runtimeCanvas->object() != menu.object().parent()) return;
    // If the menu closes for another reason, no afterimage is made and alpha stays as it is.
    if (!menu.ngDialogue.IsRunning()) return;
    leftInPlace = &Afterimage::Of(closed.runtimeCanvas->object(), sentenceSubmit->object());
    for (const auto& line : blanks.sentenceLines) {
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
    opened->EndTransitionOn();
    opened->UpdateTransition();
    // Leave has found this CanvasGroup before it sets leftInPlace, so it is used without a check.
    menu.get<CanvasGroup>()->alpha = 1;
    std::exchange(leftInPlace, nullptr)->GiveWay();
}
