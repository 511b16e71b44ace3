#pragma once

// One explicit table a folder, in its own Classes.cpp, tells which classes authored data can name.
namespace Engine {

class Classes;

void registerScene(Classes& classes);

/// All of the engine's; the loop calls it before anything is read.
inline void registerEngine(Classes& classes) {
    registerScene(classes);
}

}
