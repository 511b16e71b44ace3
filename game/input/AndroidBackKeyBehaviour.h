#pragma once
#include "engine/scene/Component.h"

namespace Qarn::Inputs {

/// What the device's own back key does, wherever no screen uses it itself.
class AndroidBackKeyBehaviour : public Engine::Component {
public:
    COMPONENT(AndroidBackKeyBehaviour)

    /// For screens that use the same press: it does nothing else in the next two frames.
    static void Block() { restBlockFrameCount_g_ = 2; }
    static bool IsBlocked() { return restBlockFrameCount_g_ > 0; }

    void onFrame() override {
        if (IsBlocked()) --restBlockFrameCount_g_;
    }

private:
    inline static int restBlockFrameCount_g_ = 0;
};

}
