#pragma once

/// Moves the clocks of Time. For the loop alone.
namespace Engine::Clocks {

void begin();
void frame();
bool takePhysicsStep();  // true as long as one is due; Time::delta() is its length until this gives false

}
