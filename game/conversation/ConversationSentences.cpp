// Sentences with blanks, in the conversation menu.
#include <algorithm>
#include <stdexcept>

#include "engine/core/Split.h"
#include "engine/motion/Tweens.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/EventTrigger.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/ConversationSentenceFocus.h"
#include "game/conversation/ConversationSentenceLine.h"
#include "game/conversation/ConversationSentenceSelectPanel.h"
#include "game/data/Variables.h"
#include "game/sound/VekSoundSupporter.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/speech/RuntimeLanguages.h"
#include "vekworks/variables/GlobalVariables.h"

using namespace Engine;
using Vek::GlobalVariables;

namespace {

/// Finds an option that isn't offered to the player: the list to run after an answer.
ConversationOption optionLabelled(Vek::Conversation& conversation, std::string_view label) {
    const auto option = std::ranges::find(conversation.options, label, &Vek::ButtonDialog::label);
    if (option == conversation.options.end())
        throw std::runtime_error(conversation.object().path() + " has no option '" + std::string(label) + "'");
    return {conversation, *option};
}

}

void ConversationManager_Modify::WireSentences() {
    for (const auto& line : sentenceLines) {
        const Ref<ConversationSentenceButton> blank = line ? line->btn : nullptr;
        if (!blank || !blank->BodyButton()) continue;
        OnClick(blank->BodyButton(), [this, blank] {
            currentLine = blank->line;
            blank->OnClick();
        });
        EventTrigger& selection = EventTrigger::of(blank->BodyButton()->object());
        selection.onSelect.add(blank.get(), &ConversationSentenceButton::OnSelect);
        selection.onDeselect.add(blank.get(), &ConversationSentenceButton::OnDeselect);
    }
    for (const auto& word : sentenceSelects) {
        if (!word || !word->BodyButton()) continue;
        OnClick(word->BodyButton(), [this, word] {
            PutWord(*word);
            word->OnClick();
        });
        EventTrigger& selection = EventTrigger::of(word->BodyButton()->object());
        selection.onSelect.add(
            this, [this, word] { word->OnSelect(std::exchange(playSeOnSentenceButtonFocused, true)); });
        selection.onDeselect.add(word.get(), &ConversationSentenceSelectButton::DeSelect);
    }
    OnClick(returnSentenceButton, [this] {
        if (_sentenceFocus) _sentenceFocus->OnSentence();
    });
    OnClick(sentenceSubmit, [this] { SubmitSentence(); });
}

// ---- Filling

ConversationManager_Modify::SentenceParts ConversationManager_Modify::ParseInput(const std::string& text) {
    const size_t words = text.find('['), after = text.find(']', words), answer = text.find('[', after);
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

std::vector<ConversationManager_Modify::SentenceParts> ConversationManager_Modify::SentencesOf(
    const Vek::Conversation& conversation) const {
    std::vector<SentenceParts> sentences;
    for (const Vek::ButtonDialog& option : conversation.options) {
        if (!option.CanShow() || sentences.size() == sentenceLines.size()) continue;
        const std::string label = Vek::RuntimeLanguages::Translated(
            option.label, option.lineID, Vek::Options::GetLanguage(), Vek::Vek_TextType::DialogueOption);
        try {
            sentences.push_back(ParseInput(label));
        } catch (const std::invalid_argument& error) {
            throw std::invalid_argument(conversation.object().path() + ": " + error.what() + ": " + label);
        }
    }
    return sentences;
}

void ConversationManager_Modify::FillSentences(Vek::Conversation& conversation) {
    const std::string name = conversation.object().scene().name() + "/" + conversation.object().path();
    if (std::exchange(sentenceConversation, name) != name) ForgetSentences();

    const std::vector<SentenceParts> sentences = SentencesOf(conversation);
    std::vector<std::string> words;  // of all lines
    for (const SentenceParts& parts : sentences) words.insert(words.end(), parts.words.begin(), parts.words.end());

    if (sentenceSelectPanel) sentenceSelectPanel->Clear();
    for (size_t i = 0; i < sentenceLines.size(); ++i) {
        ConversationSentenceLine* line = sentenceLines[i];
        if (!line) continue;
        const bool isUsed = i < sentences.size();
        line->object().setActive(isUsed);
        if (isUsed)
            FillLine(*line, int(i), sentences[i], words);
        else
            line->Empty();
    }
    if (std::exchange(sentenceCheckPreserved, false)) {
        MarkWrongWords();
    } else {
        VekSoundSupporter::PlayCue("ConversationMenuOpen");
        RestoreMarks();
    }
    if (sentenceSelectPanel) sentenceSelectPanel->OnInputPanel(ngCount >= ngCountMax);
    if (_sentenceFocus) _sentenceFocus->OnSentence();  // it may have been closed while a word was being chosen

    okDialogue = optionLabelled(conversation, "OK");
    ngDialogue = optionLabelled(conversation, "NG");
}

/// `words` are those of all lines.
void ConversationManager_Modify::FillLine(ConversationSentenceLine& line, int i, const SentenceParts& parts,
                                          const std::vector<std::string>& words) {
    const auto right = std::ranges::find(words, parts.answer);
    line.idxClear = right == words.end() ? -1 : int(right - words.begin());
    line.SetTexts(parts.before, parts.after);
    if (line.btn) line.btn->SetButton(i);
    if (line.idxSelect >= 0 && line.idxSelect < int(words.size()))
        line.SetWord(line.idxSelect, words[size_t(line.idxSelect)]);  // updates the language
    else
        line.Empty();
    if (sentenceSelectPanel) sentenceSelectPanel->Init(parts.words, i);
}

void ConversationManager_Modify::ForgetSentences() {
    for (const auto& line : sentenceLines) {
        if (!line) continue;
        line->Forget();
        if (line->btn) line->btn->SetHintOff();
    }
    sentenceCheckPreserved = false;
    sentenceHintCache.clear();
    ngCount = 0;
}

void ConversationManager_Modify::MarkWrongWords() {
    int empty = 0, wrong = 0;
    sentenceHintCache.assign(sentenceLines.size(), false);
    for (size_t i = 0; i < sentenceLines.size(); ++i) {
        const ConversationSentenceLine* line = sentenceLines[i];
        if (!line || !line->btn) continue;
        if (line->idxSelect < 0) {
            ++empty;
        } else if (line->idxSelect == line->idxClear) {
            line->btn->SetHintOff();
        } else {
            ++wrong;
            sentenceHintCache[i] = true;
            line->btn->SetHintOn(false);
        }
    }
    if (empty >= 3) ngCount = 0;  // nearly everything is still to be filled in
    if (wrong == 0) return;
    ++ngCount;
    VekSoundSupporter::PlayCue("BrainNG");
}

void ConversationManager_Modify::RestoreMarks() const {
    for (size_t i = 0; i < sentenceHintCache.size(); ++i) {
        const ConversationSentenceLine* line = sentenceLines[i];
        if (!line || !line->btn) continue;
        if (sentenceHintCache[i])
            line->btn->SetHintOn(true);
        else
            line->btn->SetHintOff();
    }
}

Routine ConversationManager_Modify::FocusFirstBlank() {
    co_await endOfFrame();
    for (const auto& line : sentenceLines)
        if (line && line->sentenceLayout) line->sentenceLayout->forgetSpots();
    co_await endOfFrame();
    ConversationSentenceButton* first =
        !sentenceLines.empty() && sentenceLines[0] ? sentenceLines[0]->btn : nullptr;
    if (!first || !first->BodyButton()) co_return;
    first->BodyButton()->select();
    first->OnSelect();
}

// ---- Answering

void ConversationManager_Modify::PutWord(const ConversationSentenceSelectButton& word) {
    if (currentLine >= int(sentenceLines.size()) || !sentenceLines[size_t(currentLine)]) return;
    sentenceLines[size_t(currentLine)]->SetWord(word.Index(), word.Text());
    playSeOnSentenceButtonFocused = false;
    VekSoundSupporter::PlayCue("BrainSelect");
}

void ConversationManager_Modify::SubmitSentence() {
    if (!okDialogue.IsOffered()) return;  // the menu is closing
    std::string text;
    bool isFull = true, isRight = true;
    for (const auto& line : sentenceLines) {
        if (!line) continue;
        text += line->Sentence();
        isFull &= line->idxSelect >= 0;
        isRight &= line->idxSelect == line->idxClear;
    }
    if (!isFull) {
        VekSoundSupporter::PlayCue("BrainNG");
        anchorTo(static_cast<RectTransform&>(sentenceSubmit->transform()), {30, 0}, 0.3f).shake(30).onEnd([this] {
            if (sentenceSubmit) sentenceSubmit->select();
        });
        return;
    }
    if (Vek::GVar* variable = GlobalVariables::GetVariable("ConversationSentenceText"))
        variable->SetStringValue(text);
    if (isRight) {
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
