#pragma once

// A play is a text file that taps, waits and checks, with one step per line:
//
//     wait 1.5                    # seconds of game time
//     frames 10
//     tap 640 360                 # pixels from the lower left
//     tap "Door"                  # an object or screen element, by name or slash path
//     tap text "Go on"            # whatever shows this text; a quotation mark in it is written \"
//     tap at 2.4 -3               # scene coordinates x and y, optionally z
//     point "Door"                # moves the mouse there, in the same words as `tap`; so do `click` and `rightclick`
//     drag 100 100 400 100 0.5    # from, to, seconds
//     drag 100 100 400 100 0.5 down            # the finger stays there until the next `drag`
//     key space                   # with a number, it is held for that many seconds
//     pad a                       # a gamepad button, named as in Pads.h; with a number it is held like a key
//     pad a down                  # held until `pad a up`
//     pad dpright dpdown until focus "Tea"   # alternates between these until the expectation holds; keys can, too
//     pad leftx -0.5              # moves a stick or trigger, which stays there
//     pad leftx -0.5 2            # for that many seconds
//     wild 60 7                   # random taps, drags, keys and pad buttons: seconds, seed
//     wild 60 7 by pad            # only pad, keys or finger; turns: one after the other
//     wild 300 7 state Normal     # until the expectation holds; fails if it never does
//     memory                      # fails if 10 % more is in use than at the last `memory`
//     move "Mara" 8 -1 2.5        # moves an object evenly: x, y, seconds
//     size 960 720                # of the window
//     safe 132 0 1148 720         # the area without the notch: left, bottom, width, height
//     call "Door" Open            # any operation that data can call, with its argument
//     until log "arrived" 10      # waits for a new line in the log; fails after 10 s
//     until count Camera 2 10     # or for any other expectation
//     patience 30                 # from now on, taps and checks first wait until the game is ready, 30 s at most,
//                                 # as a player would; something that is tapped by name must be there, too
//     patience 0                  # acts and checks at once again; this is the default
//     skip 5 object "Open door"   # skips the next five steps if the expectation holds
//     expect log "arrived"        # anywhere in the log since the start, unlike `until log`
//     expect no log "warning"
//     expect count Camera 1       # active components of a class
//     expect object "Door"        # it exists and is active
//     expect text "Mind the rails."          # this text is visible
//     expect picture stop.png     # matches a reference image: make it with `shot`, check and commit it
//     expect value "Door" Transform.rotation.z 90   # numbers are compared to 0.001
//     shot stop.png
//     seed 7                      # restarts the random numbers
//     alive 10                    # for 10 s; fails if the picture freezes for two of them
//     blinks                      # from now on warns of things that flicker: seen or gone for 1 to 3 frames
//     texts                       # warns of visible texts that overflow their box
//     disk full                   # all writing fails until `disk free`
//     restart                     # kills the game; a new process continues with the next step
//     restart away                # the same, but first puts the game into the background
//     restart closed              # or lets the player close its window
//
// "FILE:12" starts the same play at line 12.
//
// The layers above add more steps and kinds of `expect`: Play::addExpectation("variable", …).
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
    /// Throws std::runtime_error, with the line, if a step makes no sense.
    explicit Play(const std::string& name);
    ~Play();

    void start();
    bool isOver() const;
    bool looks() const;  // whether a step needs the current picture
    /// From now on, lays what moves on sheets of small pictures, with the time and the present step.
    void film(const std::string& folder) { filming = Tasks::start(fillSheets(folder)); }
    /// Called when the game has ended. That is a failure unless the last step, a tap or another action, caused it.
    void endGame();
    /// What was expected and what was found instead; "" if all is well.
    const std::string& failure() const { return failed; }

    using Words = std::vector<std::string>;
    /// Gets the words after `expect NAME`. Returns "" if it holds, else what was found instead.
    using Expectation = std::function<std::string(const Words& words)>;
    static void addExpectation(std::string name, Expectation expectation);
    /// Checks the words after `expect`, as above.
    static std::string seenInsteadOf(const Words& words);

    /// Gets all words of the step. If it throws, the play fails with that message.
    using Action = std::function<Routine(const Words& words)>;
    /// The running play.
    static Play& present() { return *current; }
    static Hands& hands() { return present().own; }
    /// For steps that act like a player: with `patience`, waits until the game is ready for it.
    Routine awaitReady();
    /// Ends the game as the step `restart` does. A new process goes on with the same play, from this line.
    void restart(const std::string& how, int line = 1);
    /// What the game adds to a failure: why the last steps may not have done what was meant. "" for nothing.
    inline static std::function<std::string()> remark;
    static void addStep(std::string name, size_t leastWords, size_t mostWords, Action action);

private:
    struct Step {
        int line;
        Words words;
    };
    /// What is about to be tapped, as it was in the last frame.
    struct Aim {
        std::optional<Vector2> place;  // on the screen
        Vector3 position{0};           // in its scene
    };
    struct Command;
    static std::vector<Command>& commands();
    static Words wordsOf(std::string_view line);

    Routine run();
    Routine awaitTurn(const Words& step);
    Routine becomeReady(const Words& step, float most);
    static SceneObject* tapped(const Words& words);
    static std::string nameOfTarget(const Words& words);
    static std::optional<Vector2> placeToTap(const Words& words);
    static std::string whyNotTap(const Words& words, Aim& aim);
    static void call(const Words& words);
    Routine tap(const Words& words);  // or points there
    Routine pressUntil(Words words, std::function<Routine(const std::string& button)> press);
    Routine useKeys(const Words& words);
    Routine usePad(const Words& words);
    Routine playWildly(const Words& words);
    static Routine move(const Words& words);
    Routine until(const Words& words);
    Routine shoot(const Words& words);
    static Routine watch(double seconds);
    static Routine tellBlinks();
    Routine fillSheets(std::string folder);
    Routine compareMemory();
    void expect(const Words& words);
    void expectLog(const Words& words, bool no) const;
    bool holds(const Words& words);
    size_t findInLog(const std::string& text, size_t from) const;
    std::string endOfLog() const;

    std::string name;  // as given to the constructor
    std::string file;
    int firstLine = 1;
    std::vector<Step> steps;
    size_t at = 0;  // index of the current step
    std::vector<std::string> log;
    size_t found = 0;  // `until log` has searched the log up to here
    float patience = 0;
    bool hasLooked = false;  // and has done nothing since
    int listener;
    Hands own;
    inline static Play* current = nullptr;
    RoutineHandle running, watching, filming;
    std::string failed;
    size_t memory = 0;  // bytes in use at the last `memory`
};

}
