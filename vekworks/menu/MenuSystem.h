#pragma once
#include "vekworks/actionlist/ActionListAsset.h"

namespace Vek {

class Menu;
class MenuElement;

/// Hooks for the game's own code: called when a menu is turned on, and for clicks that only the game handles.
class MenuSystem : public Engine::Component {
public:
    COMPONENT(MenuSystem)

    /// Called before the menu's elements are informed.
    static void OnMenuEnable(Menu* menu);
    /// For buttons and cycles of type CustomScript.
    static void OnElementClick(Menu* /*menu*/, MenuElement* /*element*/, int /*slot*/, int /*buttonPressed*/) {}
};

/// A list asset for menus.
class MenuActionList : public ActionListAsset {
public:
    OBJECT_CLASS(MenuActionList)
};

/// Displays a menu in authoring tools.
class MenuPreview : public Engine::Component {
public:
    COMPONENT(MenuPreview)
};

}
