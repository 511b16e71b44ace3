#pragma once
#include <string>

#include "engine/scene/Component.h"

namespace Engine {
class SceneLabel;
}

namespace Vek {

class Menu;
class MenuElement;

/// A thing in the scene that stands for a menu's element: it shows that one's text, and Interact() clicks it.
class MenuLink : public Engine::Component {
public:
    COMPONENT(MenuLink)
    FIELD(std::string, menuName);
    FIELD(std::string, elementName);
    FIELD(int, slot);
    FIELD(bool, setTextLabels);

    bool IsVisible() const;
    void Interact();

    void onStart() override;
    void onPhysicsStep() override;

private:
    Engine::Ref<Menu> menu;
    Engine::Ref<MenuElement> element;
    Engine::Ref<Engine::SceneLabel> textMesh;
};

}
