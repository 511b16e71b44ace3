/*
 * Reads a play, a text file with one step per line, and carries it out as a coroutine beside the
 * running game. The constructor splits and checks all lines, so a misspelt step fails before
 * anything runs; start() then makes this the current play and run() awaits its steps in order.
 * Steps are looked up by name in one table that all plays share, and their functions reach the
 * play through present(). A step fails by throwing, which ends the play and leaves the message
 * with file and line in `failed`. A restart replaces the whole process and goes on at the next
 * line.
 */
#include "engine/play/Play.h"

#include <linux/close_range.h>
#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstring>
#include <set>
#include <stdexcept>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Random.h"
#include "engine/core/Split.h"
#include "engine/files/Files.h"
#include "engine/frame/Job.h"
#include "engine/frame/Time.h"
#include "engine/input/Pads.h"
#include "engine/loop/Loop.h"
#include "engine/picture/GraphicsDevice.h"
#include "engine/platform/Screen.h"
#include "engine/play/Look.h"
#include "engine/play/Named.h"
#include "engine/scene/LifeCycle.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

using Named::number;

namespace {

/// Splits at blanks, except within quotation marks; # begins a comment. \" is a quotation mark within a word.
Play::Words split(std::string_view line) {
    Play::Words words;
    // A # counts only where a word would begin, so a#b stays one word. The line `tap "Red Door" #
    // now` gives the two words tap and Red Door.
    for (size_t at = 0; (at = line.find_first_not_of(" \t\r", at)) != line.npos && line[at] != '#';) {
        const bool quoted = line[at] == '"';
        std::string& word = words.emplace_back();
        for (at += quoted; at < line.size(); ++at) {
            // Steps over the backslash, so the quotation mark after it is added below like any
            // other character.
            if (line.substr(at, 2) == "\\\"")
                ++at;
            else if (quoted ? line[at] == '"' : line[at] == ' ' || line[at] == '\t' || line[at] == '\r')
                break;
            word += line[at];
        }
        // The inner loop stops at the closing mark or at the end of the line. The end means that
        // the mark is missing; otherwise the increment steps over it. Two marks with nothing
        // between give an empty word.
        if (quoted && at++ == line.size()) throw std::runtime_error("a quotation mark is missing");
    }
    return words;
}

/// A misspelt word would mean something else, and the play would show nothing.
void mustBeOneOf(std::initializer_list<std::string_view> known, const std::string& word) {
    if (std::ranges::find(known, word) == known.end())
        throw std::runtime_error("\"" + word + "\" means nothing here, but one of these: " + joined(known, ", "));
}

/// The steps that may end the game.
const std::set<std::string, std::less<>> actions{"tap", "click", "rightclick", "drag", "key", "pad", "call"};

}

/// A kind of step, with its smallest and largest number of arguments.
struct Play::Command {
    std::string name;
    // Counted without the name of the step, while `run` gets all words, with the name at index 0.
    size_t least, most;
    Action run;
};

std::vector<Play::Command>& Play::commands() {
    // Built at the first call and then kept, with the steps from addStep(). The words that a step
    // gets by reference belong to the play's list of steps, so they outlive its coroutine.
    static std::vector<Command> all{
        {"wait", 1, 1, [](const Words& w) -> Routine { co_await realSeconds(number(w[1])); }},
        {"frames", 1, 1,
         [](const Words& w) -> Routine {
             for (int left = int(number(w[1])); left > 0; --left) co_await nextFrame();
         }},
        {"tap", 1, 4, [](const Words& w) { return present().tap(w); }},
        {"point", 1, 4, [](const Words& w) { return present().tap(w); }},
        {"click", 1, 4, [](const Words& w) { return present().tap(w); }},
        {"rightclick", 1, 4, [](const Words& w) { return present().tap(w); }},
        {"drag", 5, 6,
         [](const Words& w) {
             // Seven words are the name and six arguments, so w[6] exists here. "down" leaves the
             // finger on the screen for the next drag.
             if (w.size() > 6) mustBeOneOf({"down"}, w[6]);
             return present().own.drag({number(w[1]), number(w[2])}, {number(w[3]), number(w[4])}, number(w[5]),
                                       w.size() > 6);
         }},
        {"key", 1, 20, [](const Words& w) { return present().useKeys(w); }},
        {"pad", 1, 20, [](const Words& w) { return present().usePad(w); }},
        {"wild", 2, 20, [](const Words& w) { return present().playWildly(w); }},
        {"move", 4, 4, [](const Words& w) { return move(w); }},
        {"size", 2, 2,
         [](const Words& w) -> Routine {
             Screen::setSize(int(number(w[1])), int(number(w[2])));
             co_await nextFrame();
             co_await nextFrame();
         }},
        {"safe", 4, 4,
         [](const Words& w) -> Routine {
             Screen::setSafeArea({number(w[1]), number(w[2]), number(w[3]), number(w[4])});
             co_await nextFrame();
             co_await nextFrame();
         }},
        {"call", 2, 3, [](const Words& w) -> Routine { co_return call(w); }},
        {"skip", 3, 20,
         [](const Words& w) -> Routine {
             // Counts steps, not lines. With `at` at 5, skip 2 makes it 7, and the loop in run()
             // goes on with 8, so steps 6 and 7 are left out.
             if (present().holds({w.begin() + 2, w.end()})) present().at += size_t(number(w[1]));
             co_return;
         }},
        {"until", 2, 20, [](const Words& w) { return present().until(w); }},
        {"patience", 1, 1,
         [](const Words& w) -> Routine {
             present().patience = number(w[1]);
             co_return;
         }},
        {"expect", 1, 20,
         [](const Words& w) -> Routine {
             co_return present().expect({w.begin() + 1, w.end()});
         }},
        {"texts", 0, 0,
         [](const Words&) -> Routine {
             for (const std::string& fault : Look::unreadable()) Log::warnOnce(fault);
             co_return;
         }},
        {"disk", 1, 1,
         [](const Words& w) -> Routine {
             mustBeOneOf({"full", "free"}, w[1]);
             // Writing beyond the limit raises this signal, which would end the process by
             // default. Ignored, it lets the write fail with an error that the game has to handle.
             std::signal(SIGXFSZ, SIG_IGN);
             rlimit limit{};
             getrlimit(RLIMIT_FSIZE, &limit);
             // Only the soft limit changes. The hard one stays as it was, so "free" can raise the
             // soft limit again without special rights.
             limit.rlim_cur = w[1] == "full" ? 0 : limit.rlim_max;
             setrlimit(RLIMIT_FSIZE, &limit);
             co_return;
         }},
        {"memory", 0, 0, [](const Words&) -> Routine { return present().compareMemory(); }},
        {"seed", 1, 1, [](const Words& w) -> Routine { co_return Random::seed(unsigned(number(w[1]))); }},
        {"alive", 1, 1, [](const Words& w) { return watch(number(w[1])); }},
        {"blinks", 0, 0,
         [](const Words&) -> Routine {
             // Started but not awaited, so it goes on beside the steps that follow, until the play
             // is destroyed at the latest.
             present().watching = Tasks::start(tellBlinks());
             co_return;
         }},
        {"shot", 1, 1, [](const Words& w) { return present().shoot(w); }},
        {"restart", 0, 1,
         [](const Words& w) -> Routine {
             // The line after this one, as the new process would otherwise restart again and
             // again.
             co_return present().restart(w.size() > 1 ? w[1] : "killed", present().steps[present().at].line + 1);
         }},
    };
    return all;
}

void Play::addStep(std::string name, size_t leastWords, size_t mostWords, Action action) {
    // Replaces a step of the same name. Names must stay unique, because run() doesn't stop at the
    // first match. Add steps before a Play is constructed, since its constructor rejects names it
    // doesn't find here.
    std::erase_if(commands(), [&](const Command& command) { return command.name == name; });
    commands().push_back({std::move(name), leastWords, mostWords, std::move(action)});
}

/// Empty for a line without a step.
Play::Words Play::wordsOf(std::string_view line) {
    Words words = split(line);
    if (words.empty()) return words;
    const auto known = std::ranges::find(commands(), words[0], &Command::name);
    if (known == commands().end()) throw std::runtime_error("\"" + words[0] + "\" is not a step of a play");
    if (words.size() - 1 < known->least || words.size() - 1 > known->most)
        throw std::runtime_error("\"" + words[0] + "\" does not take this");
    return words;
}

Play::Play(const std::string& name) : name(name), file(name) {
    const size_t colon = name.rfind(':');
    const auto from = colon == name.npos ? std::nullopt : numberOfText<int>(name.substr(colon + 1));
    if (from) {
        firstLine = *from;
        file.resize(colon);
    }
    const auto text = Files::readPath(file);
    if (!text) throw std::runtime_error(file + " cannot be read");
    constexpr std::string_view byteOrderMark = "\xef\xbb\xbf";  // some editors begin a file with it
    int line = 0;
    for (size_t at = text->starts_with(byteOrderMark) ? byteOrderMark.size() : 0; at < text->size(); ++line) {
        // The last line may have no line feed; find() then gives npos, and the size of the text is
        // used instead.
        const size_t end = std::min(text->find('\n', at), text->size());
        const std::string place = file + ":" + std::to_string(line + 1) + ": ";
        try {
            // Lines before firstLine are checked as well, so a mistake there is reported too.
            Words words = wordsOf(std::string_view(*text).substr(at, end - at));
            if (line + 1 < firstLine) {
                // Patience is a setting that later steps depend on, so it still applies when the
                // play begins further down, as after a restart.
                if (!words.empty() && words[0] == "patience") patience = number(words[1]);
            } else if (!words.empty()) {
                steps.push_back({line + 1, std::move(words)});
            }
        } catch (const std::exception& error) {
            throw std::runtime_error(place + error.what());
        }
        // Steps over the line feed. After a last line without one, this is one past the size,
        // which ends the loop.
        at = end + 1;
    }
    // The listener holds `this`, so the destructor must take it out of the log again.
    listener = Log::listen(
        [this](Log::Level level, std::string_view text) { log.push_back(Log::markOf(level) + std::string(text)); });
}

Play::~Play() {
    // These tasks may use this play, so they are stopped before its members go.
    running.stop();
    watching.stop();
    filming.stop();
    Log::stopListening(listener);
}

void Play::start() {
    // Set before the first step runs, because the steps find their play through present().
    current = this;
    running = Tasks::start(run());
}
bool Play::isOver() const {
    return !running.isRunning();
}

bool Play::looks() const {
    // Looks for the word anywhere in a step, not only at its beginning.
    return std::ranges::any_of(steps,
                               [](const Step& step) { return std::ranges::count(step.words, "picture") > 0; });
}

void Play::endGame() {
    // The game may end during the last step if that is one of the actions, such as a tap on a
    // button that quits. The index is compared first, so steps[at] isn't read once `at` has passed
    // the end.
    const bool mayEnd = at + 1 == steps.size() && actions.contains(steps[at].words[0]);
    if (!isOver() && !mayEnd)
        failed = file + ":" + std::to_string(steps[at].line) + ": the game ended here, before the play did";
}

Routine Play::run() {
    // `at` is a member because steps change and read it: skip moves it forward, restart takes the
    // line from it, and endGame() tells by it where the play stood.
    for (at = 0; at < steps.size(); ++at) {
        const Step& step = steps[at];
        for (const Command& command : commands()) {
            if (step.words[0] != command.name) continue;
            try {
                co_await awaitTurn(step.words);
                co_await command.run(step.words);
            } catch (const std::exception& error) {
                // Any exception of a step ends up here, also one thrown after it has waited for
                // frames. The remark, if one is set, is added to the message.
                failed = file + ":" + std::to_string(step.line) + ": " + error.what() + (remark ? remark() : "");
                co_return;
            }
        }
    }
}

// ---- Steps

void Play::call(const Words& words) {
    // The argument is the optional fourth word. The object may be inactive, as anyObject() finds
    // those too.
    const Argument argument = words.size() > 3 ? Argument(words[3]) : Argument();
    if (!Named::anyObject(words[1]).call(words[2], argument))
        throw std::runtime_error("\"" + words[1] + "\" has no \"" + words[2] + "\"");
}

Routine Play::tap(const Words& words) {
    const auto place = placeToTap(words);
    if (!place) throw std::runtime_error(nameOfTarget(words) + " is not on the screen");
    // A finger needs no pointing first. The mouse steps below move there before they press,
    // because click() takes no place of its own.
    if (words[0] == "tap") co_return co_await own.tap(*place);
    co_await own.point(*place);
    if (words[0] != "point") co_await own.click(words[0] == "rightclick" ? 1 : 0);
}

Routine Play::pressUntil(Words words, std::function<Routine(const std::string& button)> press) {
    // The callers have made sure that "until" is among the words; without it, the goal would begin
    // beyond the end. Words and function are taken by value, so they live in the coroutine after
    // useKeys() has returned.
    const auto until = std::ranges::find(words, "until");
    const Words buttons(words.begin() + 1, until), goal(until + 1, words.end());
    // The buttons take turns: with "down" and "return", presses 0 and 2 are down and press 1 is
    // return. The goal is tested before each press, so nothing is pressed if it holds already, and
    // after 20 presses this gives up.
    for (size_t presses = 0; presses < 20 && !buttons.empty() && !holds(goal); ++presses) {
        co_await press(buttons[presses % buttons.size()]);
        // Gives the game time to react before the goal is tested again.
        for (int i = 0; i < 10; ++i) co_await nextFrame();
    }
    expect(goal);
}

Routine Play::useKeys(const Words& words) {
    if (std::ranges::count(words, "until"))
        return pressUntil(words, [this](const std::string& name) { return own.key(name); });
    // Returned without awaiting, so this is no coroutine itself. The name stays valid because it
    // belongs to the step.
    return own.key(words[1], words.size() > 2 ? number(words[2]) : 0);
}

Routine Play::usePad(const Words& words) {
    if (std::ranges::count(words, "until")) {
        co_await pressUntil(words, [this](const std::string& button) { return own.press(button); });
        co_return;
    }
    const std::string how = words.size() > 2 ? words[2] : "";
    // One word after the name has three meanings: down or up holds or releases a button, a number
    // is the seconds to press a button, or how far to push a stick. So `pad a 0.5` presses for
    // half a second, and `pad leftx 0.5` pushes halfway and stays there.
    if (how == "down" || how == "up")
        co_await own.hold(words[1], how == "down");
    else if (Pad::axisOf(words[1]) < 0)
        co_await own.press(words[1], how.empty() ? 0 : number(how));
    else if (how.empty())
        throw std::runtime_error("pad " + words[1] + " NUMBER is expected");
    else
        co_await own.push(words[1], number(how));
    // A further number is for sticks: `pad leftx 1 0.5` pushes fully, waits half a second and
    // centres it again.
    if (words.size() > 3 && Pad::axisOf(words[1]) >= 0) {
        co_await realSeconds(number(words[3]));
        co_await own.push(words[1], 0);
    }
}

Routine Play::playWildly(const Words& words) {
    // The words are the step, the seconds, the seed, then perhaps "by" and a device, then the
    // goal. So the goal begins at 5 or 3, and it may be empty.
    const bool isByOne = words.size() > 4 && words[3] == "by";
    const std::string by = isByOne ? words[4] : "";
    if (isByOne) mustBeOneOf({"finger", "keys", "pad", "turns"}, by);
    const Words goal(words.begin() + (isByOne ? 5 : 3), words.end());
    bool isThere = false;  // it needs to hold only for a moment
    const double end = Time::real() + number(words[1]);
    const std::function<bool()> goesOn = [&] {
        // Asked before each move, so the result must be kept: the goal may no longer hold when the
        // moves are over.
        isThere = !goal.empty() && holds(goal);
        return Time::real() <= end && !isThere;
    };
    // The old function is kept and put back after the wild moves.
    const auto mayClose = std::exchange(Loop::mayClose, [] { return false; });  // there is a button for that
    co_await own.playWildly(unsigned(number(words[2])), by, goesOn);
    Loop::mayClose = mayClose;
    // A goal that was never seen gets its last test here, with the error of expect() if it fails.
    if (!goal.empty() && !isThere) expect(goal);
}

Routine Play::move(const Words& words) {
    // A Ref rather than a plain reference, because the game may destroy the object while it moves.
    const Ref<SceneObject> object = &Named::object(words[1]);
    // Only x and y are given; the object keeps its z.
    const Vector3 from = object->transform().position(), to(number(words[2]), number(words[3]), from.z);
    const float duration = number(words[4]);
    const double begun = Time::now();
    for (float done = 0; done < 1 && object;) {
        co_await nextFrame();
        // Zero seconds put it at its goal after one frame; otherwise the share of the time that
        // has passed, up to 1.
        done = duration > 0 ? std::min(float(Time::now() - begun) / duration, 1.0f) : 1;
        // Tested again, as the object may have gone during the frame just awaited.
        if (object) object->transform().setPosition(lerp(from, to, done));
    }
}

Routine Play::until(const Words& words) {
    // Checked first, as a forgotten limit would otherwise make the last word of the goal
    // disappear.
    if (!numberOfText<float>(words.back()))
        throw std::runtime_error("how many seconds it may take is missing at the end: 10, for instance");
    if (words[1] == "ready") co_await becomeReady(words, number(words.back()));
    // Taken after becomeReady(), so the time spent there doesn't count against this limit.
    const double latest = Time::real() + number(words.back());
    if (words[1] != "log") {
        const Words goal(words.begin() + 1, words.end() - 1);
        while (Time::real() < latest && !holds(goal)) co_await nextFrame();
        // Reached when the goal holds or the time is over; expect() decides which.
        co_return expect(goal);
    }
    if (words.size() != 4) throw std::runtime_error("until log \"text\" SECONDS is expected");
    size_t at;
    // findInLog() gives the size of the log as long as nothing fits. The log grows meanwhile, so
    // its size is read anew each time.
    while ((at = findInLog(words[2], found)) == log.size()) {
        if (Time::real() > latest)
            throw std::runtime_error("\"" + words[2] + "\" did not appear within " + words[3] + " s; " +
                                     endOfLog());
        co_await nextFrame();
    }
    // The next search begins behind this entry: after a match at 7 it starts at 8, so two equal
    // steps need two entries.
    found = at + 1;
}

Routine Play::shoot(const Words& words) {
    // Must be set before the end of the frame is awaited, so that it applies to the frame that is
    // saved.
    GraphicsDevice::fillsPixels = true;  // this frame will be looked at
    co_await endOfFrame();
    if (!Look::save(words[1])) throw std::runtime_error("the picture " + words[1] + " could not be written");
}

void Play::restart(const std::string& how, int line) {
    mustBeOneOf({"closed", "away", "killed"}, how);
    if (how == "closed") {
        // Going on without this check would hide that the game refused to close.
        Loop::close();
        if (!Loop::isQuitting()) throw std::runtime_error("the game did not end");
    } else if (how == "away") {
        LifeCycle::paused(true);
    }
    // execv() ends all other threads at once, so work that is still being written would be lost.
    Jobs::finishAll();  // headless time runs faster than the disk
    filming.stop();     // which saves the last sheet
    // Linux gives the arguments in one text, each ended by a zero byte, so strlen() plus one leads
    // to the next. The pointers collected below lead into this string, which must stay unchanged
    // until execv().
    const std::string given = Files::readPath("/proc/self/cmdline").value_or("");
    const std::string next = file + ":" + std::to_string(line);
    std::vector<const char*> arguments;
    // Only the argument that named this play changes, so "a.play:3" may become "a.play:41"; the
    // others are passed on as they are.
    for (size_t word = 0; word < given.size(); word += std::strlen(&given[word]) + 1)
        arguments.push_back(name == &given[word] ? next.c_str() : &given[word]);
    arguments.push_back(nullptr);
    // Begins at 3 to keep standard input, output and error. The files are only marked to be closed
    // by execv(), so they stay open if it fails.
    close_range(3, ~0u, CLOSE_RANGE_CLOEXEC);  // the new process must not inherit open files
    // Doesn't return if it succeeds, so the line below is reached only after a failure. No
    // destructors run, which is why the film had to be stopped above.
    execv("/proc/self/exe", const_cast<char* const*>(arguments.data()));
    throw std::runtime_error("no other process could be started");
}

}
