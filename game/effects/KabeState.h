#pragma once
#include "engine/scene/Component.h"

/// A wall that dissolves. Its picture is on the child object "Sprite", with a material whose shader can do that.
class KabeState : public Engine::Component {
public:
    COMPONENT(KabeState)
    FIELD(bool, isDead);
    FIELD(float, dest, 1.5f);  // seconds

    void SetDead();
};
