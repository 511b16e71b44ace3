#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// What the player can say to somebody.
class Conversation : public Engine::Component {
public:
    COMPONENT(Conversation)

    FIELD(bool, isTimed);

    void Interact() {}
    bool HasActionListOverride() const { return false; }
    float GetTimeRemaining() const { return 0; }  // the part of its time, from 1 to 0
};

}
