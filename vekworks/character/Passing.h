#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// Where all walk on one line, takes a character's picture around whoever it passes. It belongs on the same object as
/// the picture. In scenes with a sorting map, ways lead around others.
class Passing : public Engine::Component {
public:
    COMPONENT(Passing)
    static constexpr int order = 3;  // after Gait has placed the picture

    FIELD(float, aside, -0.2f);  // how far up: behind the other one, or before them if negative

    void onAfterFrame() override;

private:
    float shift = 0;
    float last = 0;  // where the character was
};

}
