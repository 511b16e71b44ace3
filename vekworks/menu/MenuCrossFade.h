#pragma once
#include "engine/core/Ref.h"

namespace Vek {

class Menu;

/// One menu fades out, then another takes its place.
class MenuCrossFade {
public:
    /// Fades out what is on, then turns the menu on.
    void CrossFade(Menu* menuTo);
    void CheckCrossfade(const Menu* menu);  // which has just faded out
    bool IsCrossfading() const { return crossFadeTo; }
    void ForgetCrossfade() { crossFadeFrom = crossFadeTo = nullptr; }

private:
    Engine::Ref<Menu> crossFadeTo, crossFadeFrom;
};

}
