#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"

namespace Vek {

class Menu;

/// Of all screens that are open the one that is drawn in front of the others has the finger, the keys and the focus.
/// A screen says what keys mean on it when it opens and whenever that changes, and need not care who else is open:
/// it counts while the screen is in front, and ends when it closes.
///
/// A screen is a canvas, of a menu or of the scene, or an object that has none, which lies behind all of them. Any
/// component of it will do.
class FrontScreen {
public:
    /// A name that the game has for them; an empty one is none at all.
    static void SetKeys(const Engine::Component& part, std::string_view keys);
    static std::string_view Keys();  // of the one in front
    /// Also where no screen has said anything.
    static bool Is(const Engine::Component& part);
    static bool Covers(const Engine::Component& part);
    /// For each frame in which there is to be one: it lies in the screen in front, where it was last, and while the
    /// player doesn't need it nowhere else.
    static void KeepFocus(bool isNeeded);
    static void Clear() { screens.clear(); }  // for a game that begins

    static int Place();  // that of its canvas among the others; -1 where there is none

private:
    struct Screen {
        Engine::Ref<Engine::SceneObject> object;
        Engine::Ref<Menu> menu;  // none for one of the scene
        bool isOpen = false;
        std::string keys;
        Engine::Ref<Engine::SceneObject> focus;

        bool IsUsed();
    };
    static Screen* Front();

    inline static std::vector<Screen> screens;  // in the order in which they were opened
};

}
