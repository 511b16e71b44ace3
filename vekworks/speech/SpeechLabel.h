#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// Shows on the label beside it what was begun to say last, as far as it has been said: for scenes that have no
/// menus for speech.
class SpeechLabel : public Engine::Component {
public:
    COMPONENT(SpeechLabel)

    void onAfterFrame() override;
};

}
