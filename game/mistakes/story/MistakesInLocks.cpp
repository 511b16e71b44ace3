/*
 * Checks that players can learn the numbers of locks. Read has to collect the locks first; Tell
 * then goes through the JSON files, where ReadFile looks for each number and notes in the story
 * who can know it, as a thing of kind Number that becomes 1. Last, Tell lets players know from the
 * start what they couldn't learn otherwise, and warns of locks that no text mentions and of
 * translations with another number.
 */
#include "game/mistakes/story/MistakesInLocks.h"

#include <algorithm>
#include <map>
#include <string>
#include <utility>

#include "engine/core/Numbers.h"
#include "engine/files/Assets.h"
#include "engine/files/Files.h"
#include "engine/scene/Place.h"
#include "game/mistakes/Mistakes.h"
#include "game/mistakes/reading/Talks.h"
#include "vekworks/core/KickStarter.h"
#include "vekworks/core/VekDebug.h"
#include "vekworks/managers/InventoryManager.h"
#include "vekworks/managers/SpeechManager.h"
#include "vekworks/speech/Conversation.h"

namespace {

/// Without those of colours, such as "#f2e6cf".
std::string digitsOf(const std::string& text) {
    // Digits are joined across whatever stands between them, so "12 and 34" gives 1234.
    std::string digits;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] >= '0' && text[i] <= '9') digits += text[i];
        if (text[i] != '#') continue;
        // A colour is a # with at least six hex digits: for "#f2e6cf" end is 7, and i goes to 6,
        // as the loop adds one. "#1234" is too short for one, so its digits count.
        const size_t end = std::min(text.find_first_not_of("0123456789abcdefABCDEF", i + 1), text.size());
        if (end - i > 6) i = end - 1;
    }
    return digits;
}

/// Also reads files with mistakes, which the game reads in part.
std::vector<std::string> textsIn(const std::string& file) {
    std::vector<std::string> texts;
    // Comments are passed over to the end of their line, so that a quote in them doesn't begin a
    // text. A slash within a text does no harm, for the text is read as a whole.
    for (size_t begin = 0; (begin = file.find_first_of("\"/", begin)) != file.npos; ++begin) {
        const char end = file[begin] == '"' ? '"' : '\n';  // of a text, or of a comment
        const size_t first = ++begin;
        while (begin < file.size() && file[begin] != end) begin += file[begin] == '\\' ? 2 : 1;
        if (end == '"') texts.push_back(file.substr(first, begin - first));
    }
    return texts;
}

/// Whoever plays in another language must learn the same number.
void readTranslations(const std::string& number) {
    const Vek::SpeechManager& texts = Vek::KickStarter::speechManager();
    for (const Vek::SpeechLine& line : texts.lines) {
        if (digitsOf(line.text) != number) continue;
        // A translation with more or fewer digits is let pass; only one with as many, but
        // different ones, is told of.
        for (const std::string& translation : line.translationText)
            if (const std::string other = digitsOf(translation); other.size() == number.size() && other != number)
                Mistake::Tell(Vek::VekDebug::PlaceOf(&texts),
                              "line " + Engine::textOfNumber(line.lineID) + " has the number \"" + number +
                                  "\" of a lock, but its translation \"" + translation + "\" has another one");
    }
}

}

void MistakesInLocks::Read(const Components& components) {
    for (const auto* lock : AllOf<Vek::Conversation>(components))
        if (IsLock(*lock)) locks.push_back({lock->options.front().label, placeOf(lock->object())});
}

std::vector<Thing> MistakesInLocks::NumbersIn(const std::string& text) {
    const std::string digits = digitsOf(text);
    std::vector<Thing> numbers;
    // Each run of four counts: 12345 gives 1234 and 2345, 0042 gives 42, and fewer than four
    // digits give nothing. Adding 4 to i avoids subtracting from an unsigned size, which would
    // wrap around for short texts.
    for (size_t i = 0; i + 4 <= digits.size(); ++i)
        numbers.push_back({Thing::Number, std::stoi(digits.substr(i, 4))});
    return numbers;
}

/// Notes who can know the numbers: whoever has come to the scene that shows them, unless a line or an item does. The story has
/// these already.
void MistakesInLocks::ReadFile(const std::string& address, const std::string& content, Story& story) {
    const bool isScene = address.starts_with("scenes/");
    const bool isOfItems = address == Vek::KickStarter::inventoryManager().address();
    std::string before;
    for (const std::string& text : textsIn(content)) {
        // In JSON the name of a field stands before its value, so the text before this one tells
        // what it is.
        const std::string field = std::exchange(before, text);
        if (text.starts_with("[line:")) continue;  // these numbers aren't read
        const std::string digits = digitsOf(text);
        const bool isSaid =
            (field == "messageText" || field == "commentText") && (isScene || address.starts_with("lists/"));
        for (Lock& lock : locks) {
            // The lock's own label holds the number but doesn't show it to players.
            const bool isOwn = field == "label" && text == lock.number;
            if (isOwn || digits.find(lock.number) == digits.npos) continue;
            // Set even if the story has the number already, for Tell warns of every lock without
            // it.
            lock.isMentioned = true;
            if ((isSaid || isOfItems) && !text.starts_with("pictures/")) continue;
            // Taking the front needs a lock number of at least four digits, as NumbersIn gives
            // nothing for fewer.
            const Thing number = NumbersIn(lock.number).front();
            if (isScene)
                story.Change(story.Scene(address), {number, 1});
            else
                story.SetFirst(number, 1);
        }
    }
}

void MistakesInLocks::Tell(Story& story) {
    if (locks.empty()) return;
    const Vek::SpeechManager& texts = Vek::KickStarter::speechManager();
    for (const std::string& address : Engine::Assets::addressesBelow("")) {
        const std::string file = Engine::Assets::fileOf(address);
        const auto content = file.ends_with(".json") ? Engine::Files::readPath(file) : std::nullopt;
        // The first has thousands of digits by chance, and the others translations, also of other cases.
        const bool isOther =
            address == "backupSaveData" || address == texts.address() ||
            std::ranges::any_of(texts.languages, [&](const auto& one) { return one.code == address; });
        if (content && !isOther) ReadFile(address, *content, story);
    }
    for (const Lock& lock : locks) {
        const Thing number = NumbersIn(lock.number).front();
        // Has to come after all files are read, when the story has whatever tells the number.
        // Knowing it from the start keeps the story behind the lock open to the checks that follow
        // it.
        if (!story.CanMeet({number})) story.SetFirst(number, 1);
        readTranslations(lock.number);
        if (!lock.isMentioned)
            Mistake::Tell(lock.place, "nobody can know the number \"" + lock.number +
                                          "\", for no text has it; if a picture shows it, or players work it out, "
                                          "add an ActionComment with the number where they do");
    }
}
