#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Class.h"
#include "engine/core/Object.h"
#include "vekworks/menu/MenuElement.h"

namespace Vek {

/// One screen or panel, found by its title.
class Menu : public Engine::Object {
public:
    OBJECT_CLASS(Menu)

    FIELD(std::string, title);
    FIELD(std::vector<std::shared_ptr<MenuElement>>, elements);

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
