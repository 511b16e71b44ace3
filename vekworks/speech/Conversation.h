#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// What the player can say to somebody.
class Conversation : public Engine::Component {
public:
    COMPONENT(Conversation)

    void Interact() {}
};

}
