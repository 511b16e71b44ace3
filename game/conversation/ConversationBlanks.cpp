#include "game/conversation/ConversationBlanks.h"

#include <algorithm>

#include "game/conversation/ConversationSentenceLine.h"
#include "game/conversation/ConversationSentenceSelectPanel.h"
#include "game/sound/VekSoundSupporter.h"

using Engine::RectTransform, Engine::Ref;

const std::vector<Engine::Ref<ConversationSentenceSelectButton>>& ConversationBlanks::Words() const {
    static const std::vector<Engine::Ref<ConversationSentenceSelectButton>> none;
    return sentenceSelectPanel ? sentenceSelectPanel->_sentenceSelects : none;
}

std::vector<ConversationSentenceLine*> ConversationBlanks::LinesInUse() const {
    std::vector<ConversationSentenceLine*> lines(sentenceLines.begin(), sentenceLines.end());
    std::erase_if(lines, [](const auto* line) { return !line || !line->isActive() || !line->btn; });
    return lines;
}

bool ConversationBlanks::IsFull() const {
    return std::ranges::none_of(sentenceLines, [](const auto& line) { return line && line->idxSelect < 0; });
}

ConversationSentenceLine* ConversationBlanks::FirstToFill() const {
    const auto lines = LinesInUse();
    const auto first = std::ranges::find_if(lines, &ConversationSentenceLine::WantsWord);
    if (first != lines.end()) return *first;
    return lines.empty() ? nullptr : lines.front();
}

ConversationSentenceLine* ConversationBlanks::NextToFill(const ConversationSentenceLine* last,
                                                         bool isCorrecting) const {
    ConversationSentenceLine* wrong = nullptr;
    for (ConversationSentenceLine* line : LinesInUse()) {
        if (line == last) continue;
        if (line->idxSelect < 0) return line;
        if (!wrong && isCorrecting && line->WantsWord()) wrong = line;
    }
    return wrong;
}

void ConversationBlanks::ShowTakenWords() const {
    std::vector<int> taken;
    for (const auto& line : sentenceLines)
        if (line && line->idxSelect >= 0) taken.push_back(line->idxSelect);
    if (sentenceSelectPanel) sentenceSelectPanel->ShowTaken(taken);
}

// ---- Moving words

void ConversationBlanks::PutWord(const ConversationSentenceSelectButton& word,
                                 ConversationSentenceLine& line) const {
    const RectTransform* from = word.Place();
    if (ConversationSentenceLine* other = LineToLeave(word); other && other != &line) {
        if (other->btn && other->btn->rectTr) from = other->btn->rectTr;
        other->Empty();
    }
    line.SetWord(word.Index(), word.Text(), from);
}

ConversationSentenceLine* ConversationBlanks::LineToLeave(const ConversationSentenceSelectButton& word) const {
    const auto isRight = [&](const auto& line) { return line && line->answer == word.Text(); };
    if (!usesWordsOnce || std::ranges::count_if(sentenceLines, isRight) > 1) return nullptr;
    const auto isIn = [&](const auto& line) { return line && line->idxSelect == word.Index(); };
    const auto line = std::ranges::find_if(sentenceLines, isIn);
    return line == sentenceLines.end() ? nullptr : line->get();
}

void ConversationBlanks::MoveWord(ConversationSentenceLine& from, ConversationSentenceLine* to,
                                  const RectTransform& place) {
    if (to != &from) VekSoundSupporter::PlayCue("BrainSelect");
    if (!to) return from.Empty();
    const int index = from.idxSelect;
    const std::string word = from.btn->Word();
    if (to != &from) from.SetWord(to->idxSelect, to->btn->Word(), to->btn->rectTr);
    to->SetWord(index, word, &place);
}
