#include "game/conversation/ConversationSentences.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/Split.h"
#include "engine/scene/Scenes.h"
#include "game/conversation/ConversationSentenceFocus.h"
#include "game/conversation/ConversationSentenceLine.h"
#include "game/conversation/ConversationSentenceSelectPanel.h"
#include "game/input/InputSourceSeeker.h"
#include "game/sound/VekSoundSupporter.h"
#include "vekworks/options/Options.h"
#include "vekworks/speech/Conversation.h"
#include "vekworks/speech/RuntimeLanguages.h"

using Engine::split;

ConversationSentences::SentenceParts ConversationSentences::ParseInput(const std::string& text) {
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

std::vector<ConversationSentences::SentenceParts> ConversationSentences::SentencesOf(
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

void ConversationSentences::FillSentences(const Vek::Conversation& conversation, bool isBack, bool isMarked) {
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
    if (std::exchange(sentenceCheckPreserved, false))
        MarkWrongWords(isMarked);
    else
        VekSoundSupporter::PlayCue("ConversationMenuOpen");
    if (sentenceSelectPanel) sentenceSelectPanel->OnInputPanel(ngCount >= ngCountMax, isBack);
}

/// `words` are those of all lines.
void ConversationSentences::FillLine(ConversationSentenceLine& line, int i, const SentenceParts& parts,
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

void ConversationSentences::ForgetSentences() {
    for (const auto& line : sentenceLines)
        if (line) line->Forget();
    sentenceCheckPreserved = false;
    ngCount = 0;
}

void ConversationSentences::MarkWrongWords(bool immediate) {
    int empty = 0, wrong = 0;
    for (const auto& line : sentenceLines) {
        if (!line || !line->btn) continue;
        if (line->idxSelect < 0) ++empty;
        if (line->idxSelect < 0 || line->idxSelect == line->idxClear) {
            line->btn->SetHintOff();
        } else {
            ++wrong;
            line->btn->SetHintOn(immediate);
        }
    }
    if (empty >= 3) ngCount = 0;  // nearly everything is still to be filled in
    if (wrong == 0) return;
    ++ngCount;
    VekSoundSupporter::PlayCue("BrainNG");
}

Engine::Routine ConversationSentences::FocusFirstBlank() {
    co_await Engine::endOfFrame();
    for (const auto& line : sentenceLines)
        if (line && line->sentenceLayout) line->sentenceLayout->forgetSpots();
    co_await Engine::endOfFrame();
    const ConversationSentenceLine* line = sentenceLines.empty() ? nullptr : sentenceLines[0].get();
    if (_sentenceFocus && InputSourceSeeker::DuringPointerInput()) line = _sentenceFocus->FirstLineToFill();
    ConversationSentenceButton* first = line ? line->btn.get() : nullptr;
    if (!first || !first->BodyButton()) co_return;
    first->BodyButton()->select();
    first->OnSelect();
}

// ---- Answering

void ConversationSentences::PutWord(const ConversationSentenceSelectButton& word) {
    const size_t selected = _sentenceFocus ? size_t(_sentenceFocus->SelectedLine()) : sentenceLines.size();
    ConversationSentenceLine* line = selected < sentenceLines.size() ? sentenceLines[selected].get() : nullptr;
    if (!line) return;
    const Engine::RectTransform* from = word.Place();
    if (ConversationSentenceLine* other = LineToLeave(word.Index()); other && other != line) {
        if (other->btn && other->btn->rectTr) from = other->btn->rectTr;
        other->Empty();
    }
    line->SetWord(word.Index(), word.Text());
    if (line->btn && from) line->btn->GlideFrom(*from);
}

ConversationSentenceLine* ConversationSentences::LineToLeave(int word) const {
    const auto isRight = [word](const auto& line) { return line && line->idxClear == word; };
    if (!usesWordsOnce || std::ranges::count_if(sentenceLines, isRight) > 1) return nullptr;
    const auto line =
        std::ranges::find_if(sentenceLines, [word](const auto& one) { return one && one->idxSelect == word; });
    return line == sentenceLines.end() ? nullptr : line->get();
}

ConversationSentences::SentenceAnswer ConversationSentences::GivenAnswer() const {
    SentenceAnswer answer;
    for (const auto& line : sentenceLines) {
        if (!line) continue;
        answer.text += line->Sentence();
        answer.isFull &= line->idxSelect >= 0;
        answer.isRight &= line->idxSelect == line->idxClear;
    }
    return answer;
}
