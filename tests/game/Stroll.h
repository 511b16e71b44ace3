#pragma once
#include <memory>
#include <random>
#include <string>
#include <vector>

#include "OwnFolder.h"
#include "engine/core/Math.h"
#include "engine/frame/Loop.h"

/// A case in the hands of somebody who taps whatever there is. The same seed takes the same way.
class Stroll {
public:
    using Lines = std::vector<std::string>;

    explicit Stroll(std::string content);
    ~Stroll();

    /// In a new process.
    void begin();

    // ---- Playing

    int below(int count) { return int(random() % unsigned(count)); }
    void frames(int count) { loop->frames(count); }
    void tap(Engine::Vector2 place);
    /// So many steps, to somewhere in the middle of what follows.
    void play(int steps);
    static bool isFree();
    /// Until everybody has arrived. Nobody hears out a talk that the scene begins with.
    void settle();

    // ---- Looking

    void save(int id);
    /// All that a save would hold, what can be seen, and what taps and keys mean.
    Lines state(bool looksIntoScenes = true);
    /// "" when both are alike. Whoever follows somebody may be a step further.
    static std::string difference(const Lines& expected, const Lines& seen);

    std::mt19937 random{25};

private:
    /// Whether she goes where the floor is touched.
    bool answersToTouch();
    /// Without the way there: a scene, or what the longer lists of this one do.
    void beginSomething();
    void tapSomething();

    const std::string content;
    const OwnFolder data;
    std::unique_ptr<Engine::Loop> loop;
};
