#pragma once
#include "engine/core/Ref.h"

namespace Vek {

class Menu;

/// Fades one menu out, then turns another one on.
class MenuCrossFade {
public:
    /// Fades out the menus that are on, then turns this one on.
    void CrossFade(Menu* menuTo);
    void CheckCrossfade(const Menu* menu);  // called when a menu has faded out
    bool IsCrossfading() const { return crossFadeTo; }
    void ForgetCrossfade() { crossFadeFrom = crossFadeTo = nullptr; }

private:
    Engine::Ref<Menu> crossFadeTo, crossFadeFrom;
};

}
