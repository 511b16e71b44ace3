#pragma once
#include "engine/core/Ref.h"

namespace Vek {

class Menu;

/// Fades from one menu to another.
class MenuCrossFade {
public:
    /// Fades out the menus that are on, then turns this one on.
    void CrossFade(Menu* menuTo);
    void CheckCrossfade(const Menu* menu);  // called when a menu has faded out
    bool IsCrossfading() const { return crossFade.to; }
    void ForgetCrossfade() { crossFade = {}; }

private:
    struct {
        Engine::Ref<Menu> from, to;
        bool isFromGameplay = false;
    } crossFade;  // until the first has faded out
};

}
