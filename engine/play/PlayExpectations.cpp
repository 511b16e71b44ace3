/*
 * Compares the game with what a step of the play expects. Play::expect strips a leading "no",
 * answers "log" from the play's own log and hands the rest to seenInsteadOf, which picks a
 * function from a shared map by its first word. Such a function returns "" if the expectation
 * holds, else what was found. Malformed steps throw std::invalid_argument, which isn't a
 * std::runtime_error, so that holds() turns only an unmet expectation into false.
 */
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>
#include <stdexcept>

#include "engine/core/Numbers.h"
#include "engine/play/Look.h"
#include "engine/play/Named.h"
#include "engine/play/Play.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Label.h"

namespace Engine {

namespace {

std::string compareObject(const Play::Words& words) {
    if (words.size() != 1) throw std::invalid_argument("expect object \"name\" is expected");
    return Scenes::findObject(words[0]) ? "" : "there is no active object \"" + words[0] + "\"";
}

std::string compareText(const Play::Words& words) {
    if (words.size() != 1) throw std::invalid_argument("expect text \"words\" is expected");
    try {
        Named::label(words[0]);
        return "";
    } catch (const std::runtime_error& error) {
        return error.what();
    }
}

std::string compareCount(const Play::Words& words) {
    // A wrong number of words and an unknown class both leave this null, and so end in the same
    // error.
    const Class* type = words.size() == 2 ? Classes::all().find(words[0]) : nullptr;
    if (!type) throw std::invalid_argument("expect count CLASS NUMBER is expected");
    const auto count = std::ranges::count_if(
        Scenes::findAll<Component>(), [&](Component* component) { return type->cast(component) != nullptr; });
    // The comparison is exact, so a number such as 1.5 never holds.
    return float(count) == Named::number(words[1]) ? "" : "there are " + std::to_string(count) + " of " + words[0];
}

std::string compareValue(const Play::Words& words) {
    if (words.size() < 3)
        throw std::invalid_argument("expect value OBJECT CLASS.FIELD NUMBER [TOLERANCE] is expected");
    const std::string seen = Named::value(words[0], words[1]);
    // Only if both sides parse as numbers does the tolerance count: 90.0004 passes for 90, as
    // 0.0004 is below 0.001. Otherwise the two are compared as texts.
    const auto number = numberOfText<float>(seen), expected = numberOfText<float>(words[2]);
    const float tolerance = words.size() > 3 ? Named::number(words[3]) : 0.001f;
    const bool isSo =
        number && expected ? std::abs(*number - *expected) <= tolerance : Named::isText(seen, words[2]);
    return isSo ? "" : words[0] + "'s " + words[1] + " is " + seen;
}

/// The selected element for keys and pads, given by a text on it.
std::string compareFocus(const Play::Words& words) {
    if (words.size() != 1) throw std::invalid_argument("expect focus \"text\" is expected");
    const EventSystem* events = EventSystem::current();
    const SceneObject* selected = events ? events->selected() : nullptr;
    if (!selected) return "the focus is on nothing";
    // One matching label anywhere below the selected element is enough.
    const bool isSo = std::ranges::any_of(selected->getAllBelow<Label>(),
                                          [&](Label* label) { return Named::isText(label->text, words[0]); });
    return isSo ? "" : "the focus is on " + selected->path();
}

std::string comparePicture(const Play::Words& words) {
    if (words.size() != 1) throw std::invalid_argument("expect picture file.png is expected");
    const float difference = Look::differenceFrom(words[0]);
    if (difference <= Look::negligible) return "";
    // The process id keeps plays that run at the same time apart. A later mismatch in the same
    // process gets the same name.
    const std::string name = "seen-" + std::to_string(getpid()) + ".png";
    const std::string seen = (std::filesystem::temp_directory_path() / name).string();
    Look::save(seen);
    // Rounds to a tenth of a percent: 0.0234 becomes 23.4, then 23, then 2.3 %.
    return textOfNumber(std::round(difference * 1000) / 10) + " % of the picture differ from " + words[0] +
           "; what was seen is in " + seen;
}

// A static within a function is built at its first use, so expectations can be added even while
// other globals are still being initialised.
std::map<std::string, Play::Expectation>& expectations() {
    static std::map<std::string, Play::Expectation> all{{"object", compareObject}, {"text", compareText},
                                                        {"count", compareCount},   {"value", compareValue},
                                                        {"focus", compareFocus},   {"picture", comparePicture}};
    return all;
}

}

void Play::addExpectation(std::string name, Expectation expectation) {
    // A name that is already known gets the new function instead.
    expectations()[std::move(name)] = std::move(expectation);
}

std::string Play::seenInsteadOf(const Words& words) {
    // Needs at least one word; expect() makes sure of that.
    const auto known = expectations().find(words[0]);
    if (known == expectations().end()) throw std::invalid_argument("there is no expectation \"" + words[0] + "\"");
    return known->second({words.begin() + 1, words.end()});
}

void Play::expect(const Words& words) {
    const bool no = words.size() > 1 && words[0] == "no";
    // `no` counts as 0 or 1 here: "no count Camera 1" becomes "count Camera 1". A lone "no" is
    // kept and looked up as a name.
    const Words expected(words.begin() + no, words.end());
    if (expected.empty()) throw std::invalid_argument("what is expected is missing");
    if (expected[0] == "log") return expectLog({expected.begin() + 1, expected.end()}, no);
    const std::string seen = seenInsteadOf(expected);
    if (!no && !seen.empty()) throw std::runtime_error(seen);
    if (no && seen.empty()) throw std::runtime_error("it holds, but it shouldn't");
}

/// What the play itself has wrong is thrown on, or a misspelt condition would never hold.
bool Play::holds(const Words& words) {
    try {
        expect(words);
        return true;
    } catch (const std::runtime_error&) {
        return false;
    }
}

// ---- The log

void Play::expectLog(const Words& words, bool no) const {
    if (words.size() != 1) throw std::invalid_argument("expect log \"text\" is expected");
    const size_t at = findInLog(words[0], 0);
    if (no && at < log.size()) {
        int more = 0;
        for (size_t next = at; (next = findInLog(words[0], next + 1)) < log.size();) ++more;
        throw std::runtime_error("the log has \"" + log[at] + "\"" +
                                 (more ? " and " + std::to_string(more) + " more like it" : ""));
    }
    if (!no && at == log.size()) throw std::runtime_error("the log has no \"" + words[0] + "\"; " + endOfLog());
}

size_t Play::findInLog(const std::string& text, size_t from) const {
    while (from < log.size() && log[from].find(text) == std::string::npos) ++from;
    // This is log.size() if nothing was found, which callers must check before they use it as an
    // index.
    return from;
}

std::string Play::endOfLog() const {
    if (log.empty()) return "the log is empty";
    std::string text = "the log ends with";
    // With 12 lines it starts at 7, with 3 at 0; without the minimum, the unsigned difference
    // would wrap around.
    for (size_t i = log.size() - std::min<size_t>(log.size(), 5); i < log.size(); ++i) text += "\n    " + log[i];
    return text;
}

}
