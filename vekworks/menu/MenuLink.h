#pragma once
#include <string>

#include "engine/scene/Component.h"

namespace Engine {
class SceneLabel;
}

namespace Vek {

class Menu;
class MenuElement;

/// Represents a menu element by an object in the scene: Interact() clicks the element.
class MenuLink : public Engine::Component {
public:
    COMPONENT(MenuLink)
    FIELD(std::string, menuName);
    FIELD(std::string, elementName);
    FIELD(int, slot);
    FIELD(bool, setTextLabels);  // shows the element's text on the object's SceneLabel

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
