#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "vekworks/core/Enumerations.h"

namespace Vek {

/// A button or an axis that is used as if by the player. It ends by itself in real time, since a menu that pauses the
/// game may have asked for it, but not before a whole frame has seen it.
class SimulatedInput {
public:
    void Start(SimulateInputType newType, std::string_view newName, float newValue);
    void Stop() { name.clear(); }
    bool IsOn() const;
    /// One press is read once.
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
