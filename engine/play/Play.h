#pragma once

// A play is a text file that taps, waits and looks, a step a line:
//
//     wait 1.5                    # seconds of the game
//     frames 10
//     tap 640 360                 # pixels from the lower left
//     tap "Door"                  # an object or screen element, by name or slash path
//     tap text "Go on"            # whatever says this
//     tap at 2.4 -3               # a place in the scene, wherever a window of this size shows it; also with its depth
//     drag 100 100 400 100 0.5    # from, to, seconds
//     key space                   # with a number it is held for so many seconds
//     pad a                       # a pad's button, by the names in Pads.h; with a number it is held like a key
//     pad a down                  # until `pad a up`
//     pad dpright dpdown until focus "Tea"   # these in turn, until that can be expected
//     pad leftx -0.5              # a stick or trigger: there it stays
//     pad leftx -0.5 2            # for so many seconds
//     wild 60 7                   # taps, drags, keys and pad buttons at random for so many seconds, by a seed
//     wild 60 7 by pad            # with that alone: pad, keys or finger; or with each for a while: turns
//     wild 300 7 state Normal     # until that can be expected; fails if it never can
//     memory                      # fails if a tenth more is in use than at the last `memory`
//     move "Mara" 8 -1 2.5        # to a place in the scene, evenly, in seconds
//     size 960 720                # of the window
//     safe 132 0 1148 720         # what a notch leaves of it: left, lower edge, width, height
//     call "Door" Open            # an operation that data can call, with an argument if it takes one
//     until log "arrived" 10      # fails after 10 s; waits for a line after the last one it found
//     until count Camera 2 10     # or for anything else that can be expected
//     patience 30                 # from here on whoever presses or looks waits until the game is ready for it, as a player
//                                 # does, for so many seconds at most; what is tapped by its name has to be there, too
//     patience 0                  # presses and looks at once, as at the beginning
//     skip 5 object "Open door"   # passes over the next five steps if that can be expected
//     expect log "arrived"
//     expect no log "warning"
//     expect count Camera 1       # active components of a class
//     expect object "Door"        # that is active
//     expect text "Mind the rails."          # something says so now; after `until` it is waited for
//     expect picture stop.png     # a stored one; kept with `shot`, looked at, and committed
//     expect value "Door" Transform.rotation.z 90   # a number to a thousandth, or what is named last
//     shot stop.png
//     seed 7                      # from here on chance is the same, whatever was before
//     alive 10                    # fails if the picture stands still for two of these seconds
//     blinks                      # from here on warns of what is seen, or gone, for one to three frames
//     texts                       # warns of those that can be seen now and leave their place
//     disk full                   # nothing can be written any more; until `disk free`
//     restart                     # the process ends without a word; another goes on with the next step
//     restart away                # the same once the game has been put into the background
//     restart closed              # or once the player has closed its window
//
// "FILE:12" is the same play from line 12 on.
//
// Further steps and kinds of `expect` come from the layers above: Play::addExpectation("variable", …).
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/frame/Routine.h"
#include "engine/play/Hands.h"

namespace Engine {

class SceneObject;

class Play {
public:
    /// Throws std::runtime_error with the line for a step that makes no sense.
    explicit Play(const std::string& name);
    ~Play();

    void start();
    bool isOver() const;
    bool looks() const;  // whether a step needs the last picture at once
    void endGame();      // told that the game has ended, which only a tap or another action may bring about, as the
                         // last step
    /// What was expected and what was seen instead; "" as long as all is well.
    const std::string& failure() const { return failed; }

    using Words = std::vector<std::string>;
    /// Gets the words after `expect NAME`; gives "" when it holds, else what was seen instead.
    using Expectation = std::function<std::string(const Words& words)>;
    static void addExpectation(std::string name, Expectation expectation);
    /// What stands behind `expect`; "" when it is so.
    static std::string seenInsteadOf(const Words& words);

    /// Gets all words of the step; what it throws is what went wrong.
    using Action = std::function<Routine(const Words& words)>;
    /// Those of the play that runs.
    static Hands& hands() { return *present; }
    static void addStep(std::string name, size_t leastWords, size_t mostWords, Action action);

private:
    struct Step {
        int line;
        Words words;
    };
    struct Command;
    static std::vector<Command>& commands();

    Routine run();
    Routine awaitTurn(const Words& step);
    Routine becomeReady(const Words& step, float most);
    static SceneObject* tapped(const Words& words);
    static std::optional<Vector2> placeToTap(const Words& words);
    static std::string whyNotTap(const Words& words, std::optional<Vector2>& place);
    static void call(const Words& words);
    Routine tap(const Words& words);
    Routine usePad(const Words& words);
    Routine playWildly(const Words& words);
    static Routine move(const Words& words);
    Routine until(const Words& words);
    Routine shoot(const Words& words);
    static Routine watch(double seconds);
    static Routine tellBlinks();
    Routine compareMemory();
    void restart(const Words& words) const;
    void expect(const Words& words);
    void expectLog(const Words& words, bool no) const;
    bool holds(const Words& words);
    size_t findInLog(const std::string& text, size_t from) const;
    std::string endOfLog() const;

    std::string name;  // as it was given
    std::string file;
    int firstLine = 1;
    std::vector<Step> steps;
    size_t at = 0;  // the present step
    std::vector<std::string> log;
    size_t found = 0;  // the log up to here has been waited for
    float patience = 0;
    bool hasLooked = false;  // and done nothing since
    int listener;
    Hands own;
    inline static Hands* present = nullptr;
    RoutineHandle running, watching;
    std::string failed;
    size_t memory = 0;  // in use when it was last looked at
};

}
