#pragma once
#include "vekworks/character/Char.h"

namespace Vek {

/// A figure that follows others by itself.
class NPC : public Char {
public:
    COMPONENT(NPC)

    void StopFollowing() {}
};

}
