#pragma once

/// Advances the clocks of Time. Only for the loop.
namespace Engine::Clocks {

void begin(bool isStepped);
void frame();
void setStopped(bool stopped);  // in the meantime there are no frames
bool takePhysicsStep();  // true while a step is due; until it returns false, Time::delta() is the length of a step

}
