#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/files/Assets.h"
#include "vekworks/menu/Menu.h"

namespace Engine {
class Template;
class Texture;
}

namespace Vek {

/// The game's menus and their common settings.
class MenuManager : public Engine::Asset {
public:
    OBJECT_CLASS(MenuManager)

    FIELD(std::vector<std::shared_ptr<Menu>>, menus);
    FIELD(int, globalDepth);                            // for older data; has no effect
    FIELD(Engine::Ref<Engine::Texture>, pauseTexture);  // shown behind menus that pause the game
    FIELD(bool, scaleTextEffects);                      // outlines and shadows become wider on a larger screen
    FIELD(Engine::Ref<Engine::Template>, eventSystem);  // null uses the framework's own
    FIELD(bool, loadMenusByAddress);                    // canvases are loaded when first needed, by canvasAssetKey
    FIELD(bool, autoSelectValidRaycasts);               // controls under the framework's pointer get selected

    FIELD(bool, keyboardControlWhenPaused, true);
    FIELD(bool, keyboardControlWhenCutscene);
    FIELD(bool, keyboardControlWhenDialogOptions, true);
    FIELD(std::string, horizontalInputAxis, "Horizontal");
    FIELD(std::string, verticalInputAxis, "Vertical");

    /// Set it to keep the switches above as written. Otherwise the data counts as older than them and is converted.
    FIELD(bool, hasUpgraded);
    void Upgrade();
};

}
