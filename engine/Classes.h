#pragma once

namespace Engine {

class Classes;

// A table a folder tells which classes authored data can name.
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

/// All of them; the loop does so before anything is read.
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
