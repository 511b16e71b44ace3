/*
 * Checks a conversation whose options are sentences with a blank to fill. Options that aren't
 * results are numbered in order, and their wordings are sorted by language, because repeated words
 * and the joint between two lines matter only to somebody who reads one language. Each language is
 * then read by itself, and the words that it offers are measured against their box. At the end
 * come the "OK" and "NG" options and, if there is a menu, the room that it has for words and
 * sentences.
 */
#include "game/mistakes/talks/MistakesInSentences.h"

#include <algorithm>
#include <map>
#include <set>
#include <stdexcept>

#include "engine/core/Numbers.h"
#include "game/conversation/ConversationManager_Modify.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/Talks.h"
#include "game/mistakes/texts/TextBoxes.h"
#include "vekworks/speech/Conversation.h"

using Engine::textOfNumber;
using Vek::ButtonDialog;
using Vek::Conversation;

namespace {

// Adds the words of the sentence to those of its language, so that the caller can measure them
// later. A sentence that can't be parsed is told here and adds none, while the others are still
// read.
void readSentence(const Wording& wording, std::set<std::string>& words, const std::string& place) {
    const std::string sentence = "\"" + wording.text + "\"";
    try {
        const auto parts = ConversationManager_Modify::ParseInput(wording.text);
        if (!std::ranges::count(parts.words, parts.answer))
            Mistake::Tell(place, "nobody can answer " + sentence + ", for \"" + parts.answer +
                                     "\" is not among its words" + wording.In());
        // The search covers only the words before this one and returns the word's own position if
        // it finds none. So the first of two equal words passes and the second is told: in "a|b|a"
        // it is the third word.
        for (auto word = parts.words.begin(); word != parts.words.end(); ++word)
            if (std::find(parts.words.begin(), word, *word) != word)
                Mistake::Tell(place, "\"" + *word + "\" is twice among the words of " + sentence + wording.In());
        words.insert(parts.words.begin(), parts.words.end());
    } catch (const std::invalid_argument&) {
        Mistake::Tell(place, sentence +
                                 " is no sentence with a blank, such as \"It comes [at one|at two].[at two]\"" +
                                 wording.In());
    }
}

/// In these scripts, a blank stands between words.
bool isOfWords(char first) {
    // In UTF-8, first bytes below 0xe0 begin letters of one or two bytes, such as Latin, Cyrillic
    // and Arabic ones. Hangul and Chinese letters take three bytes or more and begin at 0xe0 or
    // above.
    return static_cast<unsigned char>(first) < 0xe0;
}

/// No blank stands before it, such as a comma.
bool isAttached(char first) {
    return std::string_view(" ,.;:!?)").find(first) != std::string_view::npos;
}

/// The lines are read as one text.
void readJoint(const std::string& line, const std::string& next, const std::string& place) {
    try {
        const auto before = ConversationManager_Modify::ParseInput(line),
                   after = ConversationManager_Modify::ParseInput(next);
        // If nothing follows the blank, the line ends with its answer, and if nothing precedes it,
        // the line begins with its answer. So the joint is judged as it reads once both are
        // answered rightly.
        const std::string end = before.after.empty() ? before.answer : before.after,
                          begin = after.before.empty() ? after.answer : after.before;
        if (end.empty() || begin.empty()) return;
        // Going backwards, this skips the bytes that continue a UTF-8 letter, which all have the
        // form 10xxxxxx. For "é", the bytes c3 a9, it passes a9 and stops at c3, which isOfWords
        // can judge.
        const auto last = std::ranges::find_if(end.rbegin(), end.rend(), [](char part) {
            return (static_cast<unsigned char>(part) & 0xc0) != 0x80;  // where the letter begins
        });
        if (last != end.rend() && isOfWords(*last) && isOfWords(begin.front()) && *last != ' ' &&
            !isAttached(begin.front()))
            Mistake::Tell(place,
                          "\"" + line + "\" runs into the next line, for it lacks a blank before its last [");
    } catch (const std::invalid_argument&) {
    }  // that is told already
}

void readResults(const Conversation& conversation, const std::string& place) {
    const ButtonDialog *right = ResultOf(conversation, "OK"), *wrong = ResultOf(conversation, "NG");
    const auto read = [&](const ButtonDialog* option, const char* label, const char* answer) {
        if (!option || option->isOn)
            Mistake::Tell(place, "sentences need an option \"" + std::string(label) +
                                     "\" with \"isOn\": false, for what follows a " + answer + " answer");
    };
    read(right, "OK", "right");
    read(wrong, "NG", "wrong");
    // The list must exist before the two are compared, or two options that both run nothing would
    // be told as the same.
    if (right && wrong && right->dialogueOption && right->dialogueOption == wrong->dialogueOption)
        Mistake::Tell(place, "a wrong answer counts as right, for \"OK\" and \"NG\" run the same list");
}

using Sentences = std::map<size_t, Wording>;  // by their numbers; some may have no translation

/// As players of one language read them.
void readWordings(const Sentences& sentences, const TextBox& box, const std::string& place) {
    std::set<std::string> words;
    for (const auto& [number, wording] : sentences) {
        readSentence(wording, words, place);
        // Sentences count from 1, so the first finds none before it. If the sentence before lacks
        // a wording in this language, the joint isn't judged, for the neighbour is looked up by
        // number and not by its position in the map.
        if (const auto before = sentences.find(number - 1); before != sentences.end())
            readJoint(before->second.text, wording.text, place);
    }
    for (const std::string& word : words) box.Measure(word, 0, place, "this word");
}

}

void TellMistakesOfSentences(const Conversation& conversation, const ConversationManager_Modify* menu,
                             const TextBoxes& boxes, const std::string& place) {
    std::map<std::string, Sentences> wordings;  // by language
    size_t count = 0, words = 0;
    for (const ButtonDialog& option : conversation.options) {
        if (IsResult(option)) continue;
        ++count;
        // One word more than there are bars: "[at one|at two]" counts as 2. The label itself is
        // counted, not its translations.
        words += size_t(1 + std::ranges::count(option.label, '|'));
        for (const Wording& wording : Wording::Of(option.label, option.lineID, boxes.isWholeCase))
            wordings[wording.language.name].emplace(count, wording);
    }
    for (const auto& [language, all] : wordings) readWordings(all, boxes.word, place);
    readResults(conversation, place);
    if (!menu) return;
    const size_t room = menu->sentences.blanks.sentenceLines.size(), places = menu->sentences.blanks.Words().size();
    if (words > places)
        Mistake::Tell(place, "there is room for " + textOfNumber(int(places)) + " words, not for " +
                                 textOfNumber(int(words)));
    if (count < room)
        Mistake::Tell(place, "nobody can answer fewer than " + textOfNumber(int(room)) + " sentences");
}
