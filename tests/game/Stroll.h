#pragma once
#include <memory>
#include <random>
#include <string>
#include <vector>

#include "OwnFolder.h"
#include "engine/core/Math.h"
#include "engine/loop/Loop.h"

/// Plays a case by tapping at random. The same seed gives the same session.
class Stroll {
public:
    using Lines = std::vector<std::string>;

    explicit Stroll(std::string content);
    ~Stroll();

    /// Starts a new process.
    void begin();

    // ---- Playing

    int below(int count) { return int(random() % unsigned(count)); }
    void frames(int count) { loop->frames(count); }
    void tap(Engine::Vector2 place);
    /// Makes this many steps; the last one may still be in progress.
    void play(int steps);
    static bool isFree();
    /// Waits until all characters have arrived. Skips a talk at the start of the scene.
    void settle();

    // ---- Looking

    void save(int id);
    /// Everything that a save would contain, what is visible, and what taps and keys do.
    Lines state(bool looksIntoScenes = true);
    /// "" if both are the same. A character who follows another may be a step ahead.
    static std::string difference(const Lines& expected, const Lines& seen);

    std::mt19937 random{25};

private:
    /// Whether she walks to a tapped place on the floor.
    bool answersToTouch();
    /// Starts something directly, without walking there: a scene, or one of this scene's longer lists.
    void beginSomething();
    void tapSomething();

    const std::string content;
    const OwnFolder data;
    std::unique_ptr<Engine::Loop> loop;
};
