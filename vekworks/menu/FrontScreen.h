#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"

namespace Vek {

class Menu;

/// Keeps track of the open screens. Only the frontmost one gets touches, keys and the focus. A screen registers by
/// setting its key map when it opens. The map applies while the screen is in front, and is dropped when it closes.
///
/// A screen is a menu's canvas, a canvas in the scene, or an object without a canvas, which is behind all others.
/// Screens are identified by any of their components.
class FrontScreen {
public:
    /// Sets the name of the screen's key map, as the game defines it. "" means no keys.
    static void SetKeys(const Engine::Component& part, std::string_view keys);
    static std::string_view Keys();          // of the front screen
    static bool IsAny() { return Front(); }  // whether one is open
    /// True if the screen is in front, or if no screen is open.
    static bool Is(const Engine::Component& part);
    /// True if the front screen is drawn in front of this one, which needn't be registered.
    static bool Covers(const Engine::Component& part);
    /// Call it every frame. Keeps the focus in the front screen, where it last was. If it isn't needed, only
    /// removes it from other screens.
    static void KeepFocus(bool isNeeded);
    static void Clear() { screens.clear(); }  // for a new game

    static int Place();  // sorting order of the front screen's canvas, or -1

private:
    struct Screen {
        Engine::Ref<Engine::SceneObject> object;
        Engine::Ref<Menu> menu;  // null for a screen of the scene
        bool isOpen = false;
        std::string keys;
        Engine::Ref<Engine::SceneObject> focus;

        bool IsUsed();
    };
    static Screen* Front();

    inline static std::vector<Screen> screens;  // in the order they were opened
};

}
