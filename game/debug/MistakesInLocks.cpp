#include "game/debug/MistakesInLocks.h"

#include <algorithm>
#include <map>
#include <string>

#include "engine/files/Assets.h"
#include "engine/files/Files.h"
#include "engine/scene/Place.h"
#include "game/debug/Mistakes.h"
#include "vekworks/speech/Conversation.h"

namespace {

struct Lock {
    std::string number, place;
    int mentions = 0;
};
std::vector<Lock> locks;

std::string digitsOf(const std::string& text) {
    std::string digits;
    std::ranges::copy_if(text, std::back_inserter(digits), [](char one) { return one >= '0' && one <= '9'; });
    return digits;
}

/// Also reads files with mistakes, which the game reads in part.
std::vector<std::string> textsIn(const std::string& file) {
    std::vector<std::string> texts;
    for (size_t begin = 0; (begin = file.find_first_of("\"/", begin)) != file.npos; ++begin) {
        const char end = file[begin] == '"' ? '"' : '\n';  // of a text, or of a comment
        const size_t first = ++begin;
        while (begin < file.size() && file[begin] != end) begin += file[begin] == '\\' ? 2 : 1;
        if (end == '"') texts.push_back(file.substr(first, begin - first));
    }
    return texts;
}

}

void MistakesInLocks::Read(const std::vector<Engine::Component*>& components) {
    for (const Engine::Component* component : components) {
        const auto* lock = dynamic_cast<const Vek::Conversation*>(component);
        const std::string number = lock && !lock->options.empty() ? lock->options.front().label : "";
        if (number.size() == 4 && digitsOf(number) == number) locks.push_back({number, placeOf(lock->object())});
    }
}

void MistakesInLocks::Tell() {
    if (locks.empty()) return;
    for (const std::string& address : Engine::Assets::addressesBelow("")) {
        const std::string file = Engine::Assets::fileOf(address);
        const auto content = file.ends_with(".json") ? Engine::Files::readPath(file) : std::nullopt;
        if (!content) continue;
        for (const std::string& text : textsIn(*content)) {
            const std::string digits = digitsOf(text);
            for (Lock& lock : locks) lock.mentions += digits.find(lock.number) != digits.npos;
        }
    }
    for (const Lock& lock : locks)  // each of them mentions its own number
        if (lock.mentions <= std::ranges::count(locks, lock.number, &Lock::number))
            Mistake::Tell(lock.place, "nobody can know the number \"" + lock.number +
                                          "\", for no text has it; if a picture shows it, or players work it out, "
                                          "add an ActionComment that says so, with the number");
}
