#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "vekworks/core/Enumerations.h"

namespace Vek {

/// A simulated button press or axis value. It ends by itself in real time, because a menu that pauses the game may
/// have started it, but not before it has lasted one whole frame.
class SimulatedInput {
public:
    void Start(SimulateInputType newType, std::string_view newName, float newValue);
    void Stop() { name.clear(); }
    bool IsOn() const;
    /// True only once per press.
    bool TakeButton(std::string_view button);
    float Axis(std::string_view axis) const;

private:
    bool Is(SimulateInputType asked, std::string_view askedName) const;

    std::string name;
    SimulateInputType type = SimulateInputType::Button;
    float value = 0;
    double end = 0;
    int64_t startFrame = 0;
};

}
