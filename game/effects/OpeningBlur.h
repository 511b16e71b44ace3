#pragma once
#include "engine/ui/Graphic.h"

/// Blurs one picture and makes another one tremble.
class OpeningBlur : public Engine::Component {
public:
    COMPONENT(OpeningBlur)
    FIELD(Engine::Ref<Engine::Graphic>, blur);
    FIELD(Engine::Ref<Engine::Graphic>, jelly);
    void BlurStart();
    void JellyStart();
};
