#pragma once
#include "vekworks/core/Enumerations.h"
#include "vekworks/core/Registered.h"

namespace Vek {

/// Something in a scene that can be heard.
class Sound : public Registered<Sound> {
public:
    COMPONENT(Sound)

    FIELD(SoundType, soundType, SoundType::SFX);
    FIELD(bool, playWhilePaused);

    virtual void _Update() {}
    virtual void SetMaxVolume() {}
};

}
