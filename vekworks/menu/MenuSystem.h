#pragma once
#include "engine/scene/Component.h"

namespace Vek {

class Menu;
class MenuElement;

/// What the game hangs on each menu's turning on, and on clicks that mean something to its own code alone.
class MenuSystem : public Engine::Component {
public:
    COMPONENT(MenuSystem)

    /// Before its elements hear of it.
    static void OnMenuEnable(Menu* menu);
    /// Of a button or a cycle for custom scripts.
    static void OnElementClick(Menu* /*menu*/, MenuElement* /*element*/, int /*slot*/, int /*buttonPressed*/) {}
};

/// Shows a menu while it is being authored.
class MenuPreview : public Engine::Component {
public:
    COMPONENT(MenuPreview)
};

}
