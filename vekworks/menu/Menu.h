#pragma once
#include <string>

#include "engine/core/Class.h"
#include "engine/core/Object.h"

namespace Vek {

class Hotspot;

/// One screen or panel, found by its title.
class Menu : public Engine::Object {
public:
    OBJECT_CLASS(Menu)

    FIELD(std::string, title);

    bool IsOn() const { return false; }
    bool IsEnabled() const { return false; }
    bool IsVisible() const { return false; }
    bool IsBlocking() const { return false; }
    bool TurnOn(bool /*doFade*/ = true) { return false; }
    bool TurnOff(bool /*doFade*/ = true) { return false; }
    void ForceOff(bool /*ignoreActionList*/ = false) {}
    void Recalculate() {}
};

}
