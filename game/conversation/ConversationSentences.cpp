#include "game/conversation/ConversationSentences.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/Split.h"
#include "engine/scene/Scenes.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/conversation/ConversationSentenceFocus.h"
#include "game/conversation/ConversationSentenceLine.h"
#include "game/conversation/ConversationSentenceSelectPanel.h"
#include "game/sound/VekSoundSupporter.h"
#include "game/text/LabelOfLanguage.h"
#include "game/text/ZevCommonFunc.h"
#include "vekworks/core/VekDebug.h"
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
    std::string name = conversation.object().scene().name() + "/" + conversation.object().path();
    std::vector<SentenceParts> sentences;
    for (const Vek::ButtonDialog& option : conversation.options) {
        if (!option.CanShow() || sentences.size() >= sentenceLines.size()) continue;
        sentences.push_back(partsOf(option, conversation));
        name += " " + std::to_string(option.ID);
    }
    if (sentences.empty()) return false;
    if (std::exchange(sentenceConversation, name) != name) Forget();
    if (sentenceSelectPanel) {
        sentenceSelectPanel->Clear();
        for (size_t i = 0; i < sentences.size(); ++i) sentenceSelectPanel->Init(sentences[i].words, int(i));
    }
    for (size_t i = 0; i < sentenceLines.size(); ++i) {
        ConversationSentenceLine* line = sentenceLines[i];
        if (!line) continue;
        const bool isUsed = i < sentences.size();
        line->object().setActive(isUsed);
        if (isUsed)
            FillLine(*line, int(i), sentences[i]);
        else
            line->Empty();
    }
    const bool isAnswered = std::exchange(sentenceCheckPreserved, false);
    if (isAnswered)
        CountMiss();
    else
        VekSoundSupporter::PlayCue("ConversationMenuOpen");
    if (sentenceSelectPanel)
        sentenceSelectPanel->OnInputPanel(ngCount >= ngCountMax, before == TalkStage::Choosing && !isAnswered);
    if (_sentenceFocus) _sentenceFocus->OnSentence();  // it may have been closed while a word was being chosen
    menu.okDialogue = optionLabelled(conversation, "OK");
    menu.ngDialogue = optionLabelled(conversation, "NG");
    return true;
}

void ConversationSentences::SetDisplay() {
    if (Engine::Label* label = LabelOfLanguage(sentence_Text, sentence_TextAR))
        label->text = ZevCommonFunc::CustomTagReplace(TextOf("ConversationQuestion"));
}

void ConversationSentences::FillLine(ConversationSentenceLine& line, int i, const SentenceParts& parts) {
    line.answer = parts.answer;
    line.SetTexts(parts.before, parts.after);
    if (line.btn) line.btn->SetButton(i);
    const std::string* word = sentenceSelectPanel ? sentenceSelectPanel->Word(line.idxSelect) : nullptr;
    if (word)
        line.SetWord(line.idxSelect, *word);  // the language may have changed
    else
        line.Empty();
}

// ---- What is in the lines

const std::vector<Engine::Ref<ConversationSentenceSelectButton>>& ConversationSentences::Words() const {
    static const std::vector<Engine::Ref<ConversationSentenceSelectButton>> none;
    return sentenceSelectPanel ? sentenceSelectPanel->_sentenceSelects : none;
}

std::vector<ConversationSentenceLine*> ConversationSentences::LinesInUse() const {
    std::vector<ConversationSentenceLine*> lines(sentenceLines.begin(), sentenceLines.end());
    std::erase_if(lines, [](const auto* line) { return !line || !line->isActive() || !line->btn; });
    return lines;
}

bool ConversationSentences::IsFull() const {
    return std::ranges::none_of(sentenceLines, [](const auto& line) { return line && line->idxSelect < 0; });
}

ConversationSentenceLine* ConversationSentences::FirstToFill() const {
    const auto lines = LinesInUse();
    const auto first = std::ranges::find_if(lines, &ConversationSentenceLine::WantsWord);
    if (first != lines.end()) return *first;
    return lines.empty() ? nullptr : lines.front();
}

ConversationSentenceLine* ConversationSentences::NextToFill(const ConversationSentenceLine* last,
                                                            bool isCorrecting) const {
    ConversationSentenceLine* wrong = nullptr;
    for (ConversationSentenceLine* line : LinesInUse()) {
        if (line == last) continue;
        if (line->idxSelect < 0) return line;
        if (!wrong && isCorrecting && line->WantsWord()) wrong = line;
    }
    return wrong;
}

void ConversationSentences::ShowTakenWords() const {
    std::vector<int> taken;
    for (const auto& line : sentenceLines)
        if (line && line->idxSelect >= 0) taken.push_back(line->idxSelect);
    if (sentenceSelectPanel) sentenceSelectPanel->ShowTaken(taken);
}

void ConversationSentences::Forget() {
    for (const auto& line : sentenceLines)
        if (line) line->Forget();
    sentenceCheckPreserved = false;
    ngCount = 0;
}

/// A word that was put in since the answer isn't marked.
void ConversationSentences::CountMiss() {
    int empty = 0, wrong = 0;
    for (const auto& line : sentenceLines) {
        if (!line || !line->btn) continue;
        empty += int(line->idxSelect < 0);
        wrong += int(line->IsWrong());
        if (line->IsWrong() && line->idxSelect == line->idxWrong)
            line->btn->SetHintOn(leftInPlace);  // at once if the player has seen the marks
        else
            line->btn->SetHintOff();
    }
    if (empty >= 3) ngCount = 0;  // nearly everything is still to be filled in
    if (wrong == 0) return;
    ++ngCount;
    VekSoundSupporter::PlayCue("BrainNG");
}
