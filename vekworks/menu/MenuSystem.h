#pragma once
#include "engine/scene/Component.h"

namespace Vek {

/// What a game may hang on to each menu's turning on and each element's click.
class MenuSystem : public Engine::Component {
public:
    COMPONENT(MenuSystem)
};

/// Shows a menu while it is being authored.
class MenuPreview : public Engine::Component {
public:
    COMPONENT(MenuPreview)
};

}
