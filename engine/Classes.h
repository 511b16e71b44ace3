#pragma once

namespace Engine {

class Classes;

// Each folder has one table that registers the classes authored data can name.
void registerScene(Classes& classes);
void registerShapes(Classes& classes);
void registerBodies(Classes& classes);
void registerSound(Classes& classes);
void registerVideo(Classes& classes);
void registerInput(Classes& classes);
void registerMotion(Classes& classes);
void registerText(Classes& classes);
void registerUi(Classes& classes);
void registerPicture(Classes& classes);

/// Registers all of them. The loop calls this before any data is read.
inline void registerEngine(Classes& classes) {
    registerScene(classes);
    registerShapes(classes);
    registerBodies(classes);
    registerSound(classes);
    registerVideo(classes);
    registerInput(classes);
    registerMotion(classes);
    registerText(classes);
    registerUi(classes);
    registerPicture(classes);
}

}
