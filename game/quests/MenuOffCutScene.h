#pragma once
#include <string>

#include "engine/scene/Component.h"

namespace Vek {
class Cutscene;
class Menu;
}

/// Runs a list when a certain menu is closed.
class MenuOffCutScene : public Engine::Component {
public:
    COMPONENT(MenuOffCutScene)
    FIELD(std::string, menuName, "Doc");
    FIELD(Engine::Ref<Vek::Cutscene>, cutScene);
    void onEnabled() override;

private:
    void OnMenuTurnOff(Vek::Menu* menu, bool isInstant);
};
