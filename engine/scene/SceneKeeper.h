#pragma once
#include <string>
#include <vector>

#include "engine/scene/Scenes.h"

namespace Engine {

/// Carries out what was requested through Scenes. Only for the loop.
struct SceneKeeper {
    static void begin(std::vector<std::string> buildTable);
    static void step();
    static void end();
    static void move(SceneObject& object, Scene& to);

    static inline int loadingFrames = 3;  // that openAsync() takes in headless runs; else only an estimate

private:
    static void open(SceneLoad::State& load);
    static void close(SceneLoad::State& load);
};

}
