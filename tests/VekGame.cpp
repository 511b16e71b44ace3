#include "vekworks/VekGame.h"

#include <nlohmann/json.hpp>

#include "engine/picture/Bitmap.h"
#include "engine/picture/GraphicsDevice.h"

namespace Vek {

VekGame::VekGame(const Content& more, const std::string& settings) : TestGame(withFramework(more, settings)) {
    Engine::GraphicsDevice::fillsPixels = false;  // tests that check the picture turn it on
}

VekGame::~VekGame() {
    EventManager::OnDebugLog.remove(listener);
    Engine::GraphicsDevice::fillsPixels = true;
}

std::string VekGame::record(const std::string& fields) {
    return Engine::Json::parse("{" + fields + "}").dump();
}

std::string VekGame::scene(const std::string& more, const std::string& components) {
    return filled(
        R"({"objects": [{"name": "Engine", "components": [{"class": "KickStarter"},
        {"class": "MultiSceneChecker"}, $1, {"class": "SceneSettings"}, {"class": "EventManager"}, {"class": "PlayerInput"},
        {"class": "PlayerInteraction"}, {"class": "ActionListManager"}, {"class": "LocalVariables"}]},
        {"name": "Camera", "tag": "MainCamera", "components": [{"class": "Camera"},
            {"class": "MainCamera", "fadeTexture": "curtain"}]}, $2]})",
        components, more);
}

VekGame::Content VekGame::withFramework(const Content& more, const std::string& settings) {
    registerClasses();
    Content content{
        {"References.json", R"({"class": "References", "sceneManager": "managers/scene",
            "settingsManager": "managers/settings", "actionsManager": "managers/actions",
            "variablesManager": "managers/variables", "inventoryManager": "managers/inventory",
            "speechManager": "managers/speech", "cursorManager": "managers/cursor",
            "menuManager": "managers/menu"})"},
        {"managers/scene.json", R"({"class": "SceneManager"})"},
        {"managers/settings.json",
         record(listed({R"("class": "SettingsManager", "spawnPersistentEngine": false, "movementMethod": "None",
                         "cameraPerspective": "TwoD")",
                        settings}))},
        {"managers/actions.json", R"({"class": "ActionsManager"})"},
        {"managers/variables.json", R"({"class": "VariablesManager"})"},
        {"managers/inventory.json", R"({"class": "InventoryManager"})"},
        {"managers/speech.json", R"({"class": "SpeechManager"})"},
        {"managers/cursor.json", R"({"class": "CursorManager"})"},
        {"managers/menu.json", R"({"class": "MenuManager"})"},
        {"curtain.png", Engine::Bitmap{1, 1, {0, 0, 0, 255}}.png()},
        {"scenes/Room.json", scene()}};
    for (const auto& [name, text] : more) {  // replaces files of the same name
        std::erase_if(content, [&](const auto& file) { return file.first == name; });
        if (!text.empty()) content.emplace_back(name, text);
    }
    return content;
}

}
