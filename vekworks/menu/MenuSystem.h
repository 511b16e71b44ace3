#pragma once
#include "vekworks/actionlist/ActionListAsset.h"

namespace Vek {

class Menu;
class MenuElement;

/// Called when a menu is turned on, and for clicks that only the game's own code handles.
class MenuSystem : public Engine::Component {
public:
    COMPONENT(MenuSystem)

    /// Hides "SaveButton" in the menu "Pause" while saving is locked. Called before the menu's elements are informed.
    static void OnMenuEnable(Menu* menu);
    /// For elements of type CustomScript. Does nothing; games listen to EventManager::OnMenuElementClick instead.
    static void OnElementClick(Menu* /*menu*/, MenuElement* /*element*/, int /*slot*/, int /*buttonPressed*/) {}
};

/// The same as its base class. Authored data may use either name.
class MenuActionList : public ActionListAsset {
public:
    OBJECT_CLASS(MenuActionList)
};

/// Only marks an object for authoring tools.
class MenuPreview : public Engine::Component {
public:
    COMPONENT(MenuPreview)
};

}
