/*
 * Holds one simulated input at a time; a new Start replaces it, and an empty name means there is
 * none.
 */
#include "vekworks/input/SimulatedInput.h"

#include "engine/frame/Time.h"

namespace Vek {

void SimulatedInput::Start(SimulateInputType newType, std::string_view newName, float newValue) {
    if (newName.empty()) return;
    type = newType;
    name = newName;
    value = newValue;
    constexpr double duration = 0.1;  // seconds
    end = Engine::Time::unscaled() + duration;
    startFrame = Engine::Time::frame();
}

bool SimulatedInput::IsOn() const {
    // An input started in frame 10 is still on in frame 11, even if more than 0.1 seconds have
    // passed, so code that ran before Start gets to see it.
    return !name.empty() && (Engine::Time::unscaled() < end || Engine::Time::frame() <= startFrame + 1);
}

bool SimulatedInput::Is(SimulateInputType asked, std::string_view askedName) const {
    return type == asked && name == askedName && IsOn();
}

bool SimulatedInput::TakeButton(std::string_view button) {
    if (!Is(SimulateInputType::Button, button)) return false;
    Stop();
    return true;
}

float SimulatedInput::Axis(std::string_view axis) const {
    return Is(SimulateInputType::Axis, axis) ? value : 0;
}

}
